/*
 * Loads Ogg Vorbis clips and mixes the voices that play them. Each voice puts its track into a
 * deck, which the device's thread asks for sound; the tracks are resampled, added up and limited
 * there. With no device open, the same tracks are moved on by the clock whenever somebody asks for
 * or changes their state. The deck's mutex guards the tracks, so a call that waits for the
 * device's thread must be made without it. Voices share the deck and may outlive the mixer.
 */
#include "host/desktop/sound.h"

#include <SDL2/SDL.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>

#include "host/desktop/report.h"

namespace host {

namespace {

constexpr int HIGHEST_RATE = 192'000;  // samples a second; a damaged file may name billions
// Only the rate wished for: the device may choose another, and the deck then mixes at that one.
constexpr int DEVICE_RATE = 44100, DEVICE_SAMPLES = 1024;
constexpr int64_t DECODED_WHOLE = 10;  // seconds; longer clips are streamed

}  // namespace

// Decodes a file that lies in memory, one sample at a time. The bytes aren't copied, so they must
// outlive the stream.
class OggStream {
public:
    explicit OggStream(View file) : file_(file) {
        // Vorbisfile expects the manners of fread: the result counts items, not bytes. There is no
        // function for closing, as the stream doesn't own the file.
        ov_callbacks calls{[](void* to, size_t size, size_t count, void* self) {
                               return static_cast<OggStream*>(self)->read(to, size * count) /
                                      std::max<size_t>(size, 1);
                           },
                           [](void* self, ogg_int64_t offset, int from) {
                               return static_cast<OggStream*>(self)->seek(offset, from);
                           },
                           nullptr,
                           [](void* self) { return long(static_cast<OggStream*>(self)->at_); }};
        if (ov_open_callbacks(this, &ogg_, nullptr, 0, calls) != 0)
            throw std::runtime_error("not Ogg Vorbis");
    }
    ~OggStream() { ov_clear(&ogg_); }
    // Vorbisfile keeps a pointer to this object, so it must stay where it is.
    OggStream(const OggStream&) = delete;
    OggStream& operator=(const OggStream&) = delete;

    int rate() { return int(ov_info(&ogg_, -1)->rate); }
    // Negative when the length can't be told; OggClip refuses that.
    int64_t samples() { return ov_pcm_total(&ogg_, -1); }
    void rewind() {
        ov_pcm_seek(&ogg_, 0);
        // Drops what was already decoded, or the old position would be heard for a moment.
        count_ = used_ = 0;
    }

    bool next(Sample& sample) {
        while (used_ == count_) {
            int section = 0;
            long got = ov_read_float(&ogg_, &parts_, 1024, &section);
            if (got == OV_HOLE) continue;  // a damaged packet: a click, no end
            // Zero is the end of the file. Other errors are negative and end the clip as well.
            if (got <= 0) return false;
            count_ = got;
            used_ = 0;
            // Asked again after each read, since a file may chain parts with different channels.
            stereo_ = ov_info(&ogg_, -1)->channels > 1;
        }
        // The flag picks the list: in a mono file both sides read list 0. Channels after the
        // second aren't heard.
        sample = {parts_[0][used_], parts_[stereo_][used_]};
        ++used_;
        return true;
    }

private:
    size_t read(void* to, size_t bytes) {
        // Near the end fewer bytes are given, and at the end 0, which the decoder takes for the
        // end of the file.
        bytes = std::min(bytes, file_.size() - at_);
        if (bytes) std::memcpy(to, file_.data() + at_, bytes);
        at_ += bytes;
        return bytes;
    }
    int seek(int64_t offset, int from) {
        int64_t base = from == SEEK_SET   ? 0
                       : from == SEEK_CUR ? int64_t(at_)
                                          : int64_t(file_.size());
        // The position right behind the last byte is allowed; Vorbisfile goes there to learn the
        // size.
        if (base + offset < 0 || base + offset > int64_t(file_.size())) return -1;
        at_ = size_t(base + offset);
        return 0;
    }

    View file_;
    size_t at_ = 0;
    OggVorbis_File ogg_{};
    float** parts_ = nullptr;  // one list a channel
    long count_ = 0, used_ = 0;
    bool stereo_ = false;
};

void Limiter::apply(std::span<Sample> mixed, int rate) {
    constexpr float RECOVERY = 0.08f;  // seconds
    for (Sample& sample : mixed) {
        // Closes a small part of the gap to 1 with each sample, at 44100 a second 1/3528 of it.
        // After 0.08 seconds about 37% of the gap is left.
        gain_ += (1 - gain_) / (RECOVERY * float(rate));
        float peak = std::max(std::abs(sample.left), std::abs(sample.right));
        // A peak of 2 at full gain sets the gain to 0.5 and comes out as 1. Both sides share the
        // gain, so the balance stays.
        if (peak * gain_ > 1) gain_ = 1 / peak;
        sample.left *= gain_;
        sample.right *= gain_;
    }
}

OggClip::OggClip(std::string name, Mapping file) : name_(std::move(name)), file_(std::move(file)) {
    // Opened only to read the header and the length; playing opens its own stream.
    OggStream stream(*file_);
    rate_ = stream.rate();
    samples_ = stream.samples();
    // Others divide by the rate and by the number of samples, so neither may be 0.
    if (rate_ < 1 || rate_ > HIGHEST_RATE || samples_ < 1)
        throw std::runtime_error("no clip that can be played");
}

// Decodes once, on the first call, whichever thread makes it. At 44100 a second up to 441000
// samples are kept; a longer clip leaves the list empty, and Track then streams it.
const std::vector<Sample>& OggClip::decoded() const {
    std::call_once(once_, [&] {
        if (samples_ > DECODED_WHOLE * rate_) return;
        OggStream stream(*file_);
        decoded_.reserve(size_t(samples_));
        for (Sample sample; stream.next(sample);) decoded_.push_back(sample);
    });
    return decoded_;
}

Track::Track() = default;
Track::~Track() = default;

// The stream reads from the old clip's file, so it must go before that clip is released.
void Track::clip(std::shared_ptr<const OggClip> clip) {
    stream_ = nullptr;
    clip_ = std::move(clip);
    running = false;
    rewind();
}

void Track::rewind() {
    at_ = 0;
    // A full step is due at once: at step 1 the first output sample draws two from the clip and is
    // exactly the first of them.
    between_ = 1;
    last_ = now_ = {};
    if (stream_) stream_->rewind();
}

// Gets the next sample from the decoded list or from the stream, which is opened on first use. A
// loop starts over here, so mix() doesn't notice the seam.
bool Track::next(Sample& sample) {
    const std::vector<Sample>& whole = clip_->decoded();
    if (whole.empty() && !stream_) stream_ = std::make_unique<OggStream>(clip_->file());
    // Two tries are enough to start over once. A loop that yields nothing even from its start ends
    // instead of spinning for ever.
    for (int tries = 0; tries < 2; ++tries) {
        if (!whole.empty() ? at_ < int64_t(whole.size()) : stream_->next(sample)) {
            if (!whole.empty()) sample = whole[size_t(at_)];
            ++at_;
            return true;
        }
        if (!loop) return false;
        at_ = 0;
        if (stream_) stream_->rewind();
    }
    return false;
}

void Track::mix(std::span<Sample> out, int rate) {
    if (!running || !clip_) return;
    // How many clip samples pass for one output sample. A clip of 22050 on a device of 44100 at
    // pitch 1 gives 0.5, so each clip sample lasts for two.
    double step = double(clip_->rate()) * pitch / rate;
    for (Sample& to : out) {
        for (between_ += step; between_ >= 1; between_ -= 1) {
            last_ = now_;
            if (!next(now_)) {
                // The rest of the buffer keeps what other tracks have added. After the rewind the
                // next play begins at the start.
                running = false;
                rewind();
                return;
            }
        }
        // A straight line between two neighbours: at 0.25 the result is three quarters of the last
        // and one quarter of the current sample.
        float share = float(between_);
        to.left += (last_.left + (now_.left - last_.left) * share) * volume;
        to.right += (last_.right + (now_.right - last_.right) * share) * volume;
    }
}

void Track::skip(double seconds) {
    if (!running || !clip_) return;
    between_ += seconds * clip_->rate() * pitch;
    // Whole samples move the position, and the fraction is kept for the next time, so many short
    // skips add up to the same as one long skip.
    at_ += int64_t(between_);
    between_ -= std::floor(between_);
    if (at_ < clip_->samples()) return;
    if (loop) {
        // May pass the end several times in one skip; the remainder is the place in the last
        // round.
        at_ %= clip_->samples();
    } else {
        running = false;
        rewind();
    }
}

// What the voices and the device's thread share. Shared ownership keeps it valid for voices that
// are left when the mixer has gone.
struct Mixer::Deck {
    std::mutex mutex;  // held for moments only: the device's thread waits for it
    std::vector<Track*> tracks;
    Clock* clock = nullptr;  // null: the program has ended
    SDL_AudioDeviceID device = 0;
    int rate = DEVICE_RATE;
    int64_t last = 0;  // when the silent tracks were last moved on
    bool held = false;
    Limiter limiter;

    void mix(std::span<Sample> out) {
        // The tracks add to the buffer, so it must start out silent.
        std::ranges::fill(out, Sample{});
        std::lock_guard lock(mutex);
        for (Track* track : tracks) track->mix(out, rate);
        limiter.apply(out, rate);
    }

    // Moves the silent tracks on by the time since the last call. With a device its own thread
    // does that, and after the mixer's end nothing moves.
    void catchUp() {  // without a device, under the lock
        if (device || !clock) return;
        int64_t now = clock->steady();
        // The time is marked as used even while held, so a pause isn't made up for afterwards.
        double seconds = double(now - std::exchange(last, now)) / 1000;
        if (held) return;
        for (Track* track : tracks) track->skip(seconds);
    }
};

class Mixer::Channel final : public Voice {
public:
    explicit Channel(std::shared_ptr<Deck> deck) : deck_(std::move(deck)) {
        std::lock_guard lock(deck_->mutex);
        // The deck keeps a plain pointer to the track; the destructor takes it out under the lock,
        // so the device's thread can't meet a dead one.
        deck_->tracks.push_back(&track_);
    }
    ~Channel() override {
        std::lock_guard lock(deck_->mutex);
        std::erase(deck_->tracks, &track_);
    }

    void clip(std::shared_ptr<const Clip> clip) override {
        // Takes for granted that the clip came from Mixer::load(), which makes only this type.
        clip_ = std::static_pointer_cast<const OggClip>(std::move(clip));
        if (clip_ && deck_->device) clip_->decoded();  // here, not in the device's thread
        change([&] { track_.clip(clip_); });
    }
    void play() override {
        if (!clip_) return;
        change([&] { track_.running = true; });
        note("sound", clip_->name() + (track_.loop ? " loop" : ""));
    }
    // The position stays, so the next play goes on from here.
    void stop() override {
        change([&] { track_.running = false; });
    }
    void rewind() override {
        change([&] { track_.rewind(); });
    }
    bool playing() const override {
        std::lock_guard lock(deck_->mutex);
        // Otherwise a silent clip that has run out since the last call would still count as
        // playing.
        deck_->catchUp();
        return track_.running;
    }
    void set(float volume, float pitch, bool loop) override {
        change([&] {
            track_.volume = std::clamp(volume, 0.0f, 1.0f);
            // Stays above 0, so a clip keeps moving and can reach its end.
            track_.pitch = std::clamp(pitch, 0.01f, 100.0f);
            track_.loop = loop;
        });
    }

private:
    // Time that has passed is settled first, under the old volume, pitch and clip; only then does
    // the change apply.
    template <class Change>
    void change(Change&& call) {
        std::lock_guard lock(deck_->mutex);
        deck_->catchUp();
        call();
    }

    std::shared_ptr<Deck> deck_;
    std::shared_ptr<const OggClip> clip_;
    Track track_;
};

Mixer::Mixer(const Files& files, Clock& clock, bool silent)
    : files_(files), deck_(std::make_shared<Deck>()) {
    deck_->clock = &clock;
    deck_->last = clock.steady();
    // The driver's name stays empty here and after a failed start, and revive() then leaves the
    // silent tracks alone.
    if (silent) return;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || !open()) {
        note("sound", std::string("no device: ") + SDL_GetError());
        return;
    }
    driver_ = SDL_GetCurrentAudioDriver();
}

bool Mixer::open() {
    SDL_AudioSpec wanted{}, got{};
    wanted.freq = DEVICE_RATE;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = DEVICE_SAMPLES;
    // SDL gets a plain pointer, so the device must be closed before the deck goes.
    wanted.userdata = deck_.get();
    wanted.callback = [](void* deck, Uint8* out, int bytes) {
        // A Sample is laid out like SDL's stereo frame, two floats side by side: 8192 bytes are
        // 1024 samples.
        static_cast<Deck*>(deck)->mix(
            {reinterpret_cast<Sample*>(out), size_t(bytes) / sizeof(Sample)});
    };
    // Only the rate may differ from the wish; SDL converts the rest itself.
    const SDL_AudioDeviceID device =
        SDL_OpenAudioDevice(nullptr, 0, &wanted, &got, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE);
    if (!device) return false;
    {
        std::lock_guard lock(deck_->mutex);
        // Must come before the device is entered, because from then on catchUp() does nothing and
        // the silent time would be lost.
        deck_->catchUp();
        deck_->device = device;
        deck_->rate = got.freq;
    }
    // SDL opens a device paused. It starts now, unless the program itself is being held.
    SDL_PauseAudioDevice(device, deck_->held);
    return true;
}

// With the driver it had before: another one might take the device away from the server that is starting.
void Mixer::revive() {
    constexpr int64_t PAUSE = 2000;  // ms between two tries
    if (driver_.empty()) return;
    if (deck_->device) {
        if (SDL_GetAudioDeviceStatus(deck_->device) != SDL_AUDIO_STOPPED) return;
        note("sound", "the device has gone");
        // Closing waits for the device's thread, which may want the deck's lock, so the lock is
        // taken only afterwards.
        SDL_CloseAudioDevice(deck_->device);
        std::lock_guard lock(deck_->mutex);
        deck_->device = 0;
        // The silent clock starts now; the time the device had already played would otherwise be
        // skipped a second time.
        deck_->last = deck_->clock->steady();
    }
    const int64_t now = deck_->clock->steady();
    if (now < nextTry_) return;
    // Set before the try, so a failed one has to wait, too.
    nextTry_ = now + PAUSE;
    if (SDL_AudioInit(driver_.c_str()) == 0 && open()) note("sound", "the device is back");
}

Mixer::~Mixer() {
    // Closed first and without the lock: after this no thread of SDL's uses the deck any more.
    if (deck_->device) SDL_CloseAudioDevice(deck_->device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    std::lock_guard lock(deck_->mutex);
    deck_->device = 0;
    // Tells voices that live on that the clock may be gone; their tracks stand still from here.
    deck_->clock = nullptr;
}

// Gives null for a file that is missing and for one that can't be played; only the second is
// noted. The clip takes over the mapping, so the bytes stay as long as it does.
std::shared_ptr<const Clip> Mixer::load(Str asset) {
    Mapping file = files_.map(asset);
    if (!file) return nullptr;
    try {
        return std::make_shared<OggClip>(std::string(asset), std::move(file));
    } catch (const std::exception& e) {
        note("damaged", std::string(asset) + ": " + e.what());
        return nullptr;
    }
}

std::unique_ptr<Voice> Mixer::voice() { return std::make_unique<Channel>(deck_); }

void Mixer::hold(bool on) {
    if (deck_->device)
        SDL_PauseAudioDevice(deck_->device, on);  // waits for its thread: not under the lock
    std::lock_guard lock(deck_->mutex);
    // Settles the time under the old state: what ran before the hold still counts, and what passed
    // during it doesn't.
    deck_->catchUp();
    deck_->held = on;
}

}  // namespace host
