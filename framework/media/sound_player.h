// Music and sound effects. Four ports can sound at once; the player owns them and the volumes of the two types.
// Sounds belong to their resource set, ports only look at them.
#pragma once
#include <array>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "framework/names.h"
#include "host/audio.h"

namespace tovan::orrin::ui {

/// A clip with the way it is played.
class SoundBase {
public:
    static constexpr int NO_DATA = 0, READY = 1, PLAYING = 2, PAUSED = 3;  // PAUSED: also finished
    static constexpr int MIN_PRIORITY = 0, NORM_PRIORITY = 1, MAX_PRIORITY = 2;
    static constexpr int MAX_VOLUME_SPF = 127, EVENT_END = -1, EVENT_LOOP = -2, EVENT_PAUSE = -3;

    SoundBase(std::shared_ptr<const host::Clip> clip, int32_t type, int32_t loop);
    virtual ~SoundBase();
    SoundBase(const SoundBase&) = delete;
    SoundBase& operator=(const SoundBase&) = delete;

    static std::vector<SoundBase*> All();  // made and not disposed of, the oldest first

    /// From its beginning; `volume` is 0 to 255. Nothing happens when sounds of higher priority hold all ports.
    /// A failure of the device is only logged, and ends the sound.
    virtual void Play(int32_t volume, bool mute) = 0;
    virtual void SetVolume(int32_t volume, bool mute) = 0;
    virtual void Stop() = 0;
    virtual void Dispose();
    virtual int32_t GetState() const = 0;

    std::string ToString() const;
    const std::string& GetName() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    int32_t GetSoundType() const { return type_; }
    void SetSoundType(int32_t type) { type_ = type; }
    int32_t GetLoop() const { return loop_; }
    /// Counts are not counted: the next play loops without end, while what plays now ends with this round.
    /// LOOP_INFINITY lets that go on too.
    void SetLoop(int32_t loop);
    float GetPitch() const { return pitch_; }
    void SetPitch(float pitch);
    int32_t GetPriority() const { return priority_; }
    const std::shared_ptr<const host::Clip>& GetData() const { return data_; }

protected:
    std::shared_ptr<const host::Clip> data_;
    int32_t type_, loop_, priority_ = NORM_PRIORITY;
    float pitch_ = 1, loudness_ = 0;  // 0 to 1
    bool looping_ = false;            // as it plays now
    std::string name_;

    void Tune();  // hands pitch, loudness and looping to the port, if it holds one
};

/// A packaged clip.
class SoundOGG : public SoundBase {
public:
    using SoundBase::SoundBase;
    ~SoundOGG() override;

    /// An effect without loop; its state is NO_DATA when the clip is missing. The extension doesn't matter.
    static Ref<SoundOGG> Load(const std::string& file);
    // Only packaged clips can be played: these two throw.
    static Ref<SoundOGG> Load(java::io::InputStream& stream);
    static Ref<SoundOGG> Load(std::span<const uint8_t> data);

    void Play(int32_t volume, bool mute) override;
    void SetVolume(int32_t volume, bool mute) override;
    void Stop() override;
    void Dispose() override;
    int32_t GetState() const override;

private:
    void Begin(int32_t volume, bool mute);
    void SetLoudness(int32_t volume, bool mute);
};

class SoundPlayer {
public:
    static constexpr int TYPE_BGM = 0, TYPE_SE = 1, TYPE_MAX = 2;
    static constexpr int LOOP_NONE = 0, LOOP_INFINITY = -1, LOOP_MAX = 255;
    static constexpr int MAX_VOLUME = 255, MAX_PRIO = 255;

    static SoundPlayer* GetInstance();
    static void Init(int32_t usePort);  // a new player; the number has no meaning
    static void Dispose();              // before the host ends

    void Play(SoundBase& sound);  // at the volume of its type
    void Play(const Ref<SoundBase>& sound) { Play(*sound); }
    void Stop(SoundBase& sound) { sound.Stop(); }
    void Stop(const Ref<SoundBase>& sound) { sound->Stop(); }
    void StopAll();  // the looping ones

    // Changes reach looping sounds at once; a short effect keeps the volume it began with.
    void SetVolume(int32_t type, int32_t volume);
    int32_t GetVolume(int32_t type) const;
    void SetMute(int32_t type, bool mute);
    bool IsMute(int32_t type) const;
    void SetMasterVolume(int32_t type, int32_t volume);  // a switch: 0 is off
    void ReflectVolumeAndMute();

    /// Silences the music while the sound plays and for a second after it. None: the music returns now.
    void PlayJingle(Ref<SoundBase> sound);
    void UpdateJingle();  // once a frame

    void Suspend() {}  // the host is silent while the window is away
    void Resume() {}
    static bool IsSilentMode() { return false; }
    static bool IsOtherAudioPlay() { return false; }
    static void UpdateOtherAudioPlay() {}
    /// News of a phone's audio system.
    void OnReceive(const void* /*context*/, const void* /*intent*/) {}

    // ---- For the sounds. A sound takes a port from one of the same or a lower priority, the lowest first.

    host::Voice* GetPortSource(const SoundBase& sound) const;  // null: it holds no port
    int32_t GetPort(int32_t priority);                         // -1: none for this priority
    void SetPort(int32_t port, SoundBase& sound);
    void RemovePort(int32_t port);
    void RemovePort(const SoundBase& sound);
    int32_t GetPortMax() const { return static_cast<int32_t>(port_.size()); }
    void SetPortMax(int32_t max);

    // The looping sounds that were started and not stopped: those that volumes and mutes reach.
    void AddPlayingList(SoundBase& sound);
    void RemovePlayingList(const SoundBase& sound);
    const Vector<SoundBase*>& GetPlayingList() const { return playingList_; }

private:
    friend SoundOGG::~SoundOGG();
    enum class JingleState { None, Play, End };
    struct Port {
        std::unique_ptr<host::Voice> component;  // null on a machine without sound
        SoundBase* sound = nullptr;
    };

    SoundPlayer();

    static SoundPlayer* instance_;  // lives until Dispose, so that no sound outlives it by chance
    std::vector<Port> port_;
    Vector<SoundBase*> playingList_;
    std::array<int32_t, TYPE_MAX> volume_{127, 127}, masterVolume_{1, 1};
    std::array<bool, TYPE_MAX> mute_{};

    JingleState jingleState_ = JingleState::None;
    Ref<SoundBase> jingle_;
    int64_t jingleEndTime_ = 0;
    int32_t jingleBgmVolume_ = -1;  // of the music while it is silenced
    bool playJingleNow_ = false;
};

}  // namespace tovan::orrin::ui
