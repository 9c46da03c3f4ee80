/*
 * Shares a few ports, each with a voice of the host, among all sounds, and keeps volume and mute
 * for each type. Play hands a sound its volume; the sound then asks for a port with GetPort,
 * claims it with SetPort and returns it with RemovePort. Changes of volume and mute go through
 * SetMute to the sounds in the playing list. PlayJingle and UpdateJingle form a small state
 * machine that silences the music and brings it back.
 */
#include "framework/media/sound_player.h"

#include "host/host.h"

namespace tovan::orrin::ui {

SoundPlayer* SoundPlayer::instance_ = nullptr;

SoundPlayer* SoundPlayer::GetInstance() {
    if (!instance_) instance_ = new SoundPlayer();
    return instance_;
}

SoundPlayer::SoundPlayer() { SetPortMax(4); }

void SoundPlayer::Init(int32_t) {
    Dispose();
    GetInstance();
}

void SoundPlayer::Dispose() {
    if (!instance_) return;
    // Stopping needs the player, since the sounds fetch it through GetInstance. The pointer is
    // cleared before the delete, so a jingle that is destroyed along with the player finds no
    // instance and skips its Stop.
    instance_->StopAll();
    delete std::exchange(instance_, nullptr);
}

void SoundPlayer::Play(SoundBase& sound) {
    const auto type = static_cast<size_t>(sound.GetSoundType());
    // The master volume is 0 or 1 and so only switches the type's volume off or on. An unknown
    // type throws from at.
    sound.Play(volume_.at(type) * masterVolume_.at(type), mute_.at(type));
}

void SoundPlayer::StopAll() {
    // Walks a copy, because Stop takes each sound out of the list.
    for (SoundBase* sound : Vector<SoundBase*>(playingList_)) sound->Stop();
    playingList_.Clear();
}

void SoundPlayer::SetVolume(int32_t type, int32_t volume) {
    // Music that the player sets during a jingle keeps its new volume after it.
    if (type == TYPE_BGM && !playJingleNow_) jingleBgmVolume_ = -1;
    volume_.at(static_cast<size_t>(type)) = volume;
    // Setting the mute again to what it was passes the new volume on to the playing sounds.
    SetMute(type, IsMute(type));
}

int32_t SoundPlayer::GetVolume(int32_t type) const { return volume_.at(static_cast<size_t>(type)); }

void SoundPlayer::SetMute(int32_t type, bool mute) {
    const auto index = static_cast<size_t>(type);
    mute_.at(index) = mute;
    // Going backwards, a removal at i doesn't shift the entries still to come.
    for (int i = playingList_.Size() - 1; i >= 0; --i) {  // one that fails leaves the list
        SoundBase& sound = *playingList_.ElementAt(i);
        if (sound.GetSoundType() == type)
            sound.SetVolume(volume_[index] * masterVolume_[index], mute);
    }
}

bool SoundPlayer::IsMute(int32_t type) const { return mute_.at(static_cast<size_t>(type)); }

void SoundPlayer::SetMasterVolume(int32_t type, int32_t volume) {
    // Any volume above 0 is stored as 1. The type wraps around, so 3 counts as 1.
    masterVolume_.at(static_cast<size_t>(type % TYPE_MAX)) = volume > 0;
    SetVolume(type % TYPE_MAX, GetVolume(type % TYPE_MAX));
}

void SoundPlayer::ReflectVolumeAndMute() {
    for (int32_t type = 0; type < TYPE_MAX; type++) SetVolume(type, GetVolume(type));
}

void SoundPlayer::PlayJingle(Ref<SoundBase> sound) {
    // Marks the volume changes made in here, so that SetVolume doesn't take them for the player's.
    // The destructor clears the mark even when something throws.
    struct Now {
        bool& now;
        explicit Now(bool& flag) : now(flag) { now = true; }
        ~Now() { now = false; }
    } const now(playJingleNow_);
    if (sound) {
        // Only the first of several jingles saves the volume. With music at 127, a second jingle
        // would otherwise save the 0 set by the first, and the music would never return.
        if (jingleBgmVolume_ == -1) jingleBgmVolume_ = GetVolume(TYPE_BGM);
        jingleState_ = JingleState::Play;
        // The reference keeps the sound alive while it plays, as ports don't own sounds.
        jingle_ = sound;
        SetVolume(TYPE_BGM, 0);
        Play(*sound);
        return;
    }
    jingleState_ = JingleState::None;
    if (jingle_) jingle_->Stop();
    jingle_ = nullptr;
    if (jingleBgmVolume_ != -1) SetVolume(TYPE_BGM, std::exchange(jingleBgmVolume_, -1));
}

void SoundPlayer::UpdateJingle() {
    if (jingleState_ == JingleState::Play) {
        // A jingle that got no port isn't PLAYING either, so it moves on to the pause at the next
        // update.
        if (jingle_ && jingle_->GetState() == SoundBase::PLAYING) return;
        jingleState_ = JingleState::End;
        jingle_ = nullptr;
        jingleEndTime_ = host::get().clock->steady();
    } else if (jingleState_ == JingleState::End &&
               host::get().clock->steady() - jingleEndTime_ > 999) {
        PlayJingle(nullptr);
    }
}

host::Voice* SoundPlayer::GetPortSource(const SoundBase& sound) const {
    for (const Port& port : port_)
        if (port.sound == &sound) return port.component.get();
    return nullptr;
}

// Frees the ports whose sounds have finished, then looks for an empty one, then for one to take
// over, the lowest priority first. If the ports hold priorities 2, 1, 0 and 1, a sound of priority
// 1 gets index 2; if all hold 2, it gets -1. The old sound stays in place until SetPort removes
// it.
int32_t SoundPlayer::GetPort(int32_t priority) {
    for (int32_t i = 0; i < GetPortMax(); i++) {
        const Port& port = port_[static_cast<size_t>(i)];
        if (port.sound && !(port.component && port.component->playing())) RemovePort(i);
    }
    for (int32_t i = 0; i < GetPortMax(); i++)
        if (!port_[static_cast<size_t>(i)].sound) return i;
    for (int32_t p = 0; p <= priority; p++)
        for (int32_t i = 0; i < GetPortMax(); i++)
            if (port_[static_cast<size_t>(i)].sound->GetPriority() == p) return i;
    return -1;
}

void SoundPlayer::SetPort(int32_t port, SoundBase& sound) {
    RemovePort(port);
    Port& free = port_.at(static_cast<size_t>(port));
    free.sound = &sound;
    if (free.component) free.component->clip(sound.GetData());
}

void SoundPlayer::RemovePort(int32_t port) {
    Port& used = port_.at(static_cast<size_t>(port));
    if (used.sound && used.component) used.component->clip(nullptr);
    used.sound = nullptr;
}

void SoundPlayer::RemovePort(const SoundBase& sound) {
    for (int32_t i = 0; i < GetPortMax(); i++)
        if (port_[static_cast<size_t>(i)].sound == &sound) RemovePort(i);
}

// New ports get a voice if there is an audio device and stay without one otherwise. A smaller
// number drops the last ports together with their voices.
void SoundPlayer::SetPortMax(int32_t max) {
    const int32_t before = GetPortMax();
    port_.resize(static_cast<size_t>(max));
    host::Audio* audio = host::get().audio;
    for (int32_t i = before; audio && i < max; i++)
        port_[static_cast<size_t>(i)].component = audio->voice();
}

void SoundPlayer::AddPlayingList(SoundBase& sound) {
    if (!playingList_.Contains(&sound)) playingList_.Add(&sound);
}

void SoundPlayer::RemovePlayingList(const SoundBase& sound) { playingList_.Remove(&sound); }

}  // namespace tovan::orrin::ui
