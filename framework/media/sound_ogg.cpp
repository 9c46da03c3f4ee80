// A single sound: its clip, and what it asks of the port that it holds.
#include <mutex>

#include "framework/core/config.h"
#include "framework/core/java/exceptions.h"
#include "framework/core/log.h"
#include "framework/core/upcalls.h"
#include "framework/media/sound_player.h"
#include "host/host.h"

namespace tovan::orrin::ui {

namespace {

constexpr int32_t EDITOR_VOLUME = 10;  // percent: a developer hears the same tune all day

/// Sounds are also made by the thread that loads.
class SoundList {
public:
    static SoundList& Get() {
        static SoundList* const list = new SoundList;  // static resource sets end after it would
        return *list;
    }
    void Add(SoundBase* sound) {
        std::lock_guard lock(lock_);
        sounds_.push_back(sound);
    }
    void Remove(SoundBase* sound) {
        std::lock_guard lock(lock_);
        std::erase(sounds_, sound);
    }
    // A copy lets the caller walk the list without the lock, while sounds come and go. It doesn't
    // keep the sounds alive.
    std::vector<SoundBase*> Copy() {
        std::lock_guard lock(lock_);
        return sounds_;
    }

private:
    std::mutex lock_;
    std::vector<SoundBase*> sounds_;
};

/// No game ends over a sound. False: the work has failed.
bool TryOnMain(const std::function<void()>& work) {
    try {
        Upcalls::Get().onMain(work);
        return true;
    } catch (const std::exception& error) {
        Log::Info(error);
        return false;
    }
}

}  // namespace

SoundBase::SoundBase(std::shared_ptr<const host::Clip> clip, int32_t type, int32_t loop)
    : data_(std::move(clip)), type_(type), loop_(loop) {
    SoundList::Get().Add(this);
}

SoundBase::~SoundBase() { SoundList::Get().Remove(this); }

std::vector<SoundBase*> SoundBase::All() { return SoundList::Get().Copy(); }

std::string SoundBase::ToString() const { return "[" + name_ + "] " + ClassName(typeid(*this)); }

// The object stays usable without its clip: GetState then gives NO_DATA and Begin starts nothing.
void SoundBase::Dispose() {
    SoundList::Get().Remove(this);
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

// Without a port nothing is sent. The values stay in the fields and reach the voice with the next
// Begin, which calls SetLoudness and so Tune.
void SoundBase::Tune() {
    Upcalls::Get().onMain([this] {
        if (host::Voice* voice = SoundPlayer::GetInstance()->GetPortSource(*this))
            voice->set(loudness_, pitch_, looping_);
    });
}

SoundOGG::~SoundOGG() {
    // Stop goes through GetInstance, which would make a new player after the old one is gone.
    if (SoundPlayer::instance_) SoundOGG::Stop();
}

Ref<SoundOGG> SoundOGG::Load(const std::string& file) {
    std::shared_ptr<const host::Clip> clip;
    Upcalls::Get().onMain([&] {
        // The extension is replaced, so "hit.wav" and "hit" both load "hit.ogg". Without an audio
        // device the clip stays null, and the caller still gets a sound.
        if (host::Audio* audio = host::get().audio)
            clip = audio->load(file.substr(0, file.rfind('.')) + ".ogg");
    });
    return MakeRef<SoundOGG>(std::move(clip), SoundPlayer::TYPE_SE, SoundPlayer::LOOP_NONE);
}

Ref<SoundOGG> SoundOGG::Load(java::io::InputStream&) {
    throw Exception("load:ストリームからのロードは対応していません。");
}

Ref<SoundOGG> SoundOGG::Load(std::span<const uint8_t>) {
    throw Exception("load:バイナリからのロードは対応していません。");
}

void SoundOGG::Play(int32_t volume, bool mute) {
    // After a failure Stop gives back the port and the place in the playing list that Begin may
    // already have taken.
    if (!TryOnMain([&] { Begin(volume, mute); })) Stop();
}

void SoundOGG::Begin(int32_t volume, bool mute) {
    SoundPlayer& player = *SoundPlayer::GetInstance();
    host::Voice* voice = player.GetPortSource(*this);
    // A sound that is still playing keeps its port and starts over, so one sound never occupies
    // two ports.
    if (voice && voice->playing()) {
        SetLoudness(volume, mute);
        voice->rewind();
        return;
    }
    Stop();
    // A muted effect takes no port. Muted music does start, silently, so that it can be heard once
    // the mute ends.
    if (!data_ || (mute && type_ == SoundPlayer::TYPE_SE)) return;

    priority_ = loop_ != SoundPlayer::LOOP_NONE  ? MAX_PRIORITY
                : type_ == SoundPlayer::TYPE_BGM ? NORM_PRIORITY
                                                 : MIN_PRIORITY;
    const int32_t port = player.GetPort(priority_);
    if (port < 0) return;
    // The port must be set before SetLoudness, because Tune finds the voice only through it. The
    // same goes for looping_, which Tune hands over.
    player.SetPort(port, *this);
    looping_ = loop_ != SoundPlayer::LOOP_NONE;
    // Only looping sounds are listed, so later volume changes don't reach a short effect.
    if (looping_) player.AddPlayingList(*this);
    SetLoudness(volume, mute);
    if ((voice = player.GetPortSource(*this))) voice->play();
}

void SoundOGG::SetVolume(int32_t volume, bool mute) {
    if (!TryOnMain([&] { SetLoudness(volume, mute); })) Stop();
}

void SoundOGG::SetLoudness(int32_t volume, bool mute) {
    // Whole numbers: 127 becomes 12, and anything below 10 becomes 0.
    if (Config::ORRIN_EDITOR) volume = volume * EDITOR_VOLUME / 100;
    loudness_ = mute ? 0 : static_cast<float>(volume) / SoundPlayer::MAX_VOLUME;
    Tune();
}

void SoundOGG::Stop() {
    TryOnMain([this] {
        SoundPlayer& player = *SoundPlayer::GetInstance();
        player.RemovePlayingList(*this);
        // The voice is stopped before the port is given up, as afterwards GetPortSource wouldn't
        // find it. Leaving the playing list comes first, so it happens even if the device fails.
        if (host::Voice* voice = player.GetPortSource(*this)) voice->stop();
        player.RemovePort(*this);
    });
}

void SoundOGG::Dispose() {
    // Must come before the base class drops the clip, while the port is still held.
    Stop();
    SoundBase::Dispose();
}

int32_t SoundOGG::GetState() const {
    // A sound with a clip but no port counts as PAUSED, just like one that has finished.
    if (!data_) return NO_DATA;
    bool playing = false;
    Upcalls::Get().onMain([&] {
        const host::Voice* voice = SoundPlayer::GetInstance()->GetPortSource(*this);
        playing = voice && voice->playing();
    });
    return playing ? PLAYING : PAUSED;
}

}  // namespace tovan::orrin::ui
