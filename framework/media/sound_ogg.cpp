#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/core/upcalls.h"
#include "framework/media/sound_player.h"
#include "host/host.h"

namespace tovan::orrin::ui {

void SoundBase::Dispose() {
    data_ = nullptr;
    type_ = SoundPlayer::TYPE_BGM;
}

void SoundBase::SetLoop(int32_t loop) {
    loop_ = loop;
    looping_ = loop == SoundPlayer::LOOP_INFINITY;
    Tune();
}

void SoundBase::SetPitch(float pitch) {
    pitch_ = pitch;
    Tune();
}

void SoundBase::Tune() {
    Upcalls::Get().onMain([this] {
        if (host::Voice* voice = SoundPlayer::GetInstance()->GetPortSource(*this))
            voice->set(loudness_, pitch_, looping_);
    });
}

SoundOGG::~SoundOGG() {
    if (SoundPlayer::instance_) SoundOGG::Stop();
}

Ref<SoundOGG> SoundOGG::Load(const std::string& file) {
    std::shared_ptr<const host::Clip> clip;
    Upcalls::Get().onMain([&] {
        if (host::Audio* audio = host::get().audio)
            clip = audio->load(file.substr(0, file.rfind('.')) + ".ogg");
    });
    return MakeRef<SoundOGG>(std::move(clip), SoundPlayer::TYPE_SE, SoundPlayer::LOOP_NONE);
}

void SoundOGG::Play(int32_t volume, bool mute) {
    Upcalls::Get().onMain([&] {
        SoundPlayer& player = *SoundPlayer::GetInstance();
        host::Voice* voice = player.GetPortSource(*this);
        if (voice && voice->playing()) {
            SetVolume(volume, mute);
            voice->rewind();
            return;
        }
        Stop();
        if (!data_ || (mute && type_ == SoundPlayer::TYPE_SE)) return;

        priority_ = loop_ != SoundPlayer::LOOP_NONE  ? MAX_PRIORITY
                    : type_ == SoundPlayer::TYPE_BGM ? NORM_PRIORITY
                                                     : MIN_PRIORITY;
        const int32_t port = player.GetPort(priority_);
        if (port < 0) return;
        player.SetPort(port, *this);
        looping_ = loop_ != SoundPlayer::LOOP_NONE;
        if (looping_) player.AddPlayingList(*this);
        SetVolume(volume, mute);
        if ((voice = player.GetPortSource(*this))) voice->play();
    });
}

void SoundOGG::SetVolume(int32_t volume, bool mute) {
    loudness_ = mute ? 0 : static_cast<float>(volume) / SoundPlayer::MAX_VOLUME;
    Tune();
}

void SoundOGG::Stop() {
    Upcalls::Get().onMain([this] {
        SoundPlayer& player = *SoundPlayer::GetInstance();
        if (host::Voice* voice = player.GetPortSource(*this)) voice->stop();
        player.RemovePort(*this);
        player.RemovePlayingList(*this);
    });
}

void SoundOGG::Dispose() {
    Stop();
    SoundBase::Dispose();
}

int32_t SoundOGG::GetState() const {
    if (!data_) return NO_DATA;
    bool playing = false;
    Upcalls::Get().onMain([&] {
        const host::Voice* voice = SoundPlayer::GetInstance()->GetPortSource(*this);
        playing = voice && voice->playing();
    });
    return playing ? PLAYING : PAUSED;
}

}  // namespace tovan::orrin::ui
