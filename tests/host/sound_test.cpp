/*
 * Encodes its own Ogg Vorbis tones and checks how they load, play, mix and are limited. ogg()
 * returns a sine as the bytes of a file, which a test writes into the assets for Mixer::load() or
 * gives straight to a Track. Voices are judged by the clock, which sleep() moves on; Track and
 * Limiter are judged by their samples.
 */
#include "host/desktop/sound.h"

#include <gtest/gtest.h>
#include <vorbis/vorbisenc.h>

#include <cmath>

#include "tests/test_host.h"

namespace {

using namespace host;

constexpr int RATE = 8000;

// A tone of so many ms.
Bytes ogg(int ms) {
    Bytes file;
    vorbis_info info;
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, 1, RATE, 0.1f);
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);
    ogg_packet packets[3];
    vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& packet : packets) ogg_stream_packetin(&stream, &packet);
    ogg_page page;
    auto write = [&](auto next) {
        while (next(&stream, &page)) {
            file.insert(file.end(), page.header, page.header + page.header_len);
            file.insert(file.end(), page.body, page.body + page.body_len);
        }
    };
    // Ends the page after the three headers, because sound in Ogg Vorbis has to begin on a new
    // one.
    write(ogg_stream_flush);
    int samples = RATE * ms / 1000;
    float* tone = vorbis_analysis_buffer(&state, samples)[0];
    for (int i = 0; i < samples; ++i) tone[i] = 0.5f * std::sin(float(i) * 0.3f);
    vorbis_analysis_wrote(&state, samples);
    // Zero samples mark the end of the stream; without them the encoder would keep back the last
    // of the tone.
    vorbis_analysis_wrote(&state, 0);
    while (vorbis_analysis_blockout(&state, &block)) {
        vorbis_analysis(&block, nullptr);
        vorbis_bitrate_addblock(&block);
        for (ogg_packet packet; vorbis_bitrate_flushpacket(&state, &packet);)
            ogg_stream_packetin(&stream, &packet);
    }
    write(ogg_stream_flush);
    // Taken down in reverse, as the block leans on the state and the state on the info.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return file;
}

TEST(Sound, ClipsEndByTheClock) {
    TestHost host;
    writeFile(host.assets / "tone.ogg", ogg(1000));
    Mixer mixer(*get().files, *get().clock, true);
    std::shared_ptr<const Clip> clip = mixer.load("tone.ogg");
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->length(), 1000);
    std::unique_ptr<Voice> voice = mixer.voice(), music = mixer.voice();
    voice->clip(clip);
    voice->set(0, 2, false);  // twice as fast
    music->clip(clip);
    music->set(1, 1, true);
    voice->play();
    music->play();
    get().clock->sleep(450);
    EXPECT_TRUE(voice->playing());
    // At double speed the 1000 ms last 500, of which 450 are over. The 5000 ms on hold must not
    // count; 60 more make 510, so the voice is done while the music, at normal speed, plays on.
    mixer.hold(true);
    get().clock->sleep(5000);
    mixer.hold(false);
    EXPECT_TRUE(voice->playing());
    get().clock->sleep(60);
    EXPECT_FALSE(voice->playing());
    EXPECT_TRUE(music->playing());
    voice->play();  // from the beginning
    get().clock->sleep(450);
    EXPECT_TRUE(voice->playing());
}

TEST(Sound, MixesWholeAndStreamedClipsAlike) {
    for (int ms : {500, 11'000}) {
        Track track;
        Bytes file = ogg(ms);
        track.clip(std::make_shared<OggClip>("tone", std::make_shared<const View>(file)));
        track.running = true;
        track.volume = 0.5f;
        std::vector<Sample> out(4000);
        int64_t samples = 0;
        double energy = 0;
        while (track.running) {
            std::ranges::fill(out, Sample{});
            track.mix(out, 2 * RATE);
            for (Sample s : out) {
                EXPECT_EQ(s.left, s.right);
                samples += s.left != 0;
                energy += double(s.left) * s.left;
            }
        }
        // Mixed at twice the clip's rate, 500 ms make 8000 samples. Samples that are exactly 0 are
        // not counted, hence some room.
        EXPECT_NEAR(double(samples), 2.0 * RATE * ms / 1000, 100);
        // The tone's height 0.5 times the volume 0.5 is 0.25, and a sine's root mean square is its
        // height divided by the root of 2, about 0.177.
        EXPECT_NEAR(std::sqrt(energy / double(samples)), 0.25 / std::sqrt(2), 0.02);
    }
}

TEST(Sound, DamagedClipsAreMissing) {
    TestHost host;
    Bytes whole = ogg(300);
    Mixer mixer(*get().files, *get().clock, true);
    for (size_t length : {size_t(0), size_t(40), size_t(2000)}) {
        writeFile(host.assets / "cut.ogg", View(whole).first(std::min(length, whole.size())));
        EXPECT_FALSE(mixer.load("cut.ogg")) << length;
    }
    // The first page: 27 bytes and one length entry, then the 30 bytes of the first header, whose
    // sample rate starts at byte 12.
    ogg_page first{whole.data(), 28, whole.data() + 28, 30};
    std::fill_n(first.body + 12, 3, 0xFF);  // 16 million samples a second
    // Without a new checksum the page would be refused for that, and the rate would never be
    // looked at.
    ogg_page_checksum_set(&first);
    writeFile(host.assets / "fast.ogg", whole);
    EXPECT_FALSE(mixer.load("fast.ogg"));
    EXPECT_FALSE(mixer.load("none.ogg"));
    std::unique_ptr<Voice> voice = mixer.voice();
    voice->clip(nullptr);
    voice->play();
    EXPECT_FALSE(voice->playing());
}

TEST(Limiter, TurnsDownWhatIsTooLoudWithoutFlatteningItsWaves) {
    std::vector<Sample> sound(2 * RATE);
    auto wave = [](size_t i) { return (i < RATE ? 1.8f : 0.5f) * std::sin(float(i) * 0.3f); };
    for (size_t i = 0; i < sound.size(); ++i) sound[i] = {wave(i), 0};
    Limiter().apply(sound, RATE);
    for (size_t i = 0; i < sound.size(); ++i) {
        ASSERT_LE(std::abs(sound[i].left), 1.0001f) << i;
        // Loud parts must be scaled as a whole: a wave of 0.9 becomes 0.5, where mere cutting at 1
        // would leave it at 0.9. The first samples are left out.
        if (i > 20 && i < RATE) { ASSERT_NEAR(sound[i].left, wave(i) / 1.8f, 0.03f) << i; }
    }
    // A second after the loud part the sound must be back at its full height.
    EXPECT_NEAR(sound.back().left, wave(sound.size() - 1), 0.001f);
}

}  // namespace
