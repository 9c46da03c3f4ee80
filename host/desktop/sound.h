// Ogg Vorbis clips and the mixing of everything that sounds. Without a device, and in headless runs, the
// same tracks run silently by the clock, so that a clip ends when it would end for the player.
#pragma once
#include <mutex>

#include "host/audio.h"
#include "host/system.h"

namespace host {

struct Sample {
    float left = 0, right = 0;
};

// Voices that together are too loud are turned down at once, and up again gently: cutting their peaks would crackle.
class Limiter {
public:
    void apply(std::span<Sample> mixed, int rate);

private:
    float gain_ = 1;
};

class OggClip final : public Clip {
public:
    OggClip(std::string name, Mapping file);  // throws when it isn't Ogg Vorbis
    int64_t length() const override { return samples_ * 1000 / rate_; }
    const std::string& name() const { return name_; }
    int rate() const { return rate_; }
    int64_t samples() const { return samples_; }
    View file() const { return *file_; }
    const std::vector<Sample>& decoded() const;  // short clips only; empty: to be streamed

private:
    std::string name_;
    Mapping file_;
    int rate_ = 0;
    int64_t samples_ = 0;
    mutable std::once_flag once_;
    mutable std::vector<Sample> decoded_;
};

class OggStream;

// What one voice plays, and how far it is.
class Track {
public:
    Track();
    ~Track();
    void clip(std::shared_ptr<const OggClip> clip);
    void rewind();
    void mix(std::span<Sample> out, int rate);  // adds the next part
    void skip(double seconds);                  // the same without a sound

    float volume = 1, pitch = 1;
    bool loop = false, running = false;

private:
    bool next(Sample& sample);

    std::shared_ptr<const OggClip> clip_;
    std::unique_ptr<OggStream> stream_;
    int64_t at_ = 0;      // the next sample
    double between_ = 1;  // from `last_` (0) to `now_` (1)
    Sample last_, now_;
};

class Mixer final : public Audio {
public:
    Mixer(const Files& files, Clock& clock, bool silent);
    ~Mixer() override;
    std::shared_ptr<const Clip> load(Str asset) override;
    std::unique_ptr<Voice> voice() override;
    void hold(bool on);  // everything stands still while the program is paused
    void revive();       // once a frame: a sound server that has gone may be back

private:
    class Channel;
    bool open();

    struct Deck;  // shared with the device's thread, and with voices that outlive the mixer

    const Files& files_;
    std::shared_ptr<Deck> deck_;
    std::string driver_;   // of the device; empty: there never was one
    int64_t nextTry_ = 0;  // ms
};

}  // namespace host
