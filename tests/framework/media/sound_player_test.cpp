// Ports, volumes and jingles, on voices that finish by the clock.
#include "framework/media/sound_player.h"

#include <gtest/gtest.h>

#include "framework/core/java/exceptions.h"
#include "framework/core/java/j_system.h"
#include "tests/test_host.h"

namespace tovan::orrin::ui {
namespace {

struct TestClip : host::Clip {
    int64_t length() const override { return 500; }
};

struct TestVoice : host::Voice {
    void clip(std::shared_ptr<const host::Clip> next) override { clip_ = next, playing_ = false; }
    void play() override {
        if (broken) throw Exception("no device");
        playing_ = true, rewind();
    }
    void stop() override { playing_ = false; }
    void rewind() override { began_ = JSystem::CurrentTimeMillis(); }
    // A looping voice never finishes. Any other ends at exactly 500 ms, as the comparison is
    // strict, and turning the loop off later lets the time already passed count.
    bool playing() const override {
        return playing_ && clip_ &&
               (loop || JSystem::CurrentTimeMillis() - began_ < clip_->length());
    }
    void set(float newVolume, float, bool newLoop) override { volume = newVolume, loop = newLoop; }

    // No volume that the tests expect is negative, so -1 shows that none has been set yet.
    float volume = -1;
    bool loop = false, broken = false;

private:
    std::shared_ptr<const host::Clip> clip_;
    bool playing_ = false;
    int64_t began_ = 0;
};

struct TestAudio : host::Audio {
    std::shared_ptr<const host::Clip> load(host::Str asset) override {
        // Only this name has a clip, and null means there is none. The fixture asks for "hit.wav"
        // and "hit", so both must arrive here as "hit.ogg".
        return asset == "hit.ogg" ? std::make_shared<TestClip>() : nullptr;
    }
    std::unique_ptr<host::Voice> voice() override { return std::make_unique<TestVoice>(); }
};

struct Machine : TestHost {
    Machine() { host.audio = &audio; }
    // This body runs before the audio member is destroyed, so the player lets go of its voices
    // while their device still exists.
    ~Machine() { SoundPlayer::Dispose(); }

    TestAudio audio;
};

class SoundPlayerTest : public testing::Test {
protected:
    static Ref<SoundOGG> Effect() { return SoundOGG::Load("hit.wav"); }
    static Ref<SoundOGG> Music(int32_t loop = SoundPlayer::LOOP_INFINITY) {
        Ref<SoundOGG> sound = SoundOGG::Load("hit");
        sound->SetSoundType(SoundPlayer::TYPE_BGM);
        sound->SetLoop(loop);
        return sound;
    }
    static TestVoice* VoiceOf(const Ref<SoundOGG>& sound) {
        // The cast holds because every voice comes from TestAudio. A sound without a port gives
        // null.
        return static_cast<TestVoice*>(SoundPlayer::GetInstance()->GetPortSource(*sound));
    }

    // Must stay ahead of the player: members are set up in this order, and the player is first
    // fetched once the audio device is installed.
    Machine machine;
    host::Clock* clock = machine.host.clock;
    SoundPlayer& player = *SoundPlayer::GetInstance();
};

TEST_F(SoundPlayerTest, TheFifthEffectTakesTheFirstPort) {
    std::vector<Ref<SoundOGG>> sounds;
    // There are four ports, so with equal sounds the fifth pushes out the one that started first.
    for (int i = 0; i < 5; i++) player.Play(sounds.emplace_back(Effect()));
    EXPECT_EQ(sounds[0]->GetState(), SoundBase::PAUSED);
    for (int i = 1; i < 5; i++) EXPECT_EQ(sounds[i]->GetState(), SoundBase::PLAYING) << i;
    EXPECT_FLOAT_EQ(VoiceOf(sounds[4])->volume, 127.f / 255);

    player.Play(sounds[1]);  // from its beginning, on its port
    clock->sleep(400);
    // Played again at 400 ms, the sound is only 200 ms old at 600, while the others pass their 500
    // and finish. The next sound then takes a free port and leaves this one alone.
    player.Play(sounds[1]);
    clock->sleep(200);
    EXPECT_EQ(sounds[1]->GetState(), SoundBase::PLAYING);
    EXPECT_EQ(sounds[2]->GetState(), SoundBase::PAUSED);  // finished
    player.Play(sounds[0]);
    EXPECT_EQ(sounds[1]->GetState(), SoundBase::PLAYING);
}

TEST_F(SoundPlayerTest, LoopingMusicKeepsItsPorts) {
    std::vector<Ref<SoundOGG>> music;
    for (int i = 0; i < 4; i++) player.Play(music.emplace_back(Music()));
    clock->sleep(5000);
    // All four ports hold endless music. An effect and music that plays once can't push it out,
    // but music with a loop count can, and takes the first port.
    const Ref<SoundOGG> effect = Effect(), once = Music(SoundPlayer::LOOP_NONE), loop = Music(3);
    player.Play(effect);
    player.Play(once);
    EXPECT_EQ(effect->GetState(), SoundBase::PAUSED);
    EXPECT_EQ(once->GetState(), SoundBase::PAUSED);
    player.Play(loop);
    EXPECT_EQ(loop->GetState(), SoundBase::PLAYING);
    EXPECT_EQ(music[0]->GetState(), SoundBase::PAUSED);

    loop->SetLoop(3);  // the same count again ends the looping
    clock->sleep(500);
    EXPECT_EQ(loop->GetState(), SoundBase::PAUSED);
    player.StopAll();
    EXPECT_EQ(player.GetPlayingList().Size(), 0);
    EXPECT_EQ(music[3]->GetState(), SoundBase::PAUSED);
}

TEST_F(SoundPlayerTest, ASoundThatFailsGivesItsPortBack) {
    const Ref<SoundOGG> music = Music();
    player.Play(music);
    // The voice exists only after a first Play. The second one then throws inside the voice; the
    // player keeps that from the caller and frees the port.
    VoiceOf(music)->broken = true;
    player.Stop(music);

    player.Play(music);
    EXPECT_EQ(VoiceOf(music), nullptr);
    EXPECT_EQ(player.GetPlayingList().Size(), 0);
}

TEST_F(SoundPlayerTest, SoundsAreListedUntilTheyEnd) {
    const Ref<SoundOGG> kept = Music(), disposed = Effect();
    // Not stored, so it is destroyed within this line and leaves the list, just as the disposed
    // one does although a reference to it remains.
    Effect();
    disposed->Dispose();
    EXPECT_EQ(SoundBase::All(), std::vector<SoundBase*>{kept.Get()});
}

TEST_F(SoundPlayerTest, MutesAndSwitches) {
    player.SetMute(SoundPlayer::TYPE_BGM, true);
    player.SetMute(SoundPlayer::TYPE_SE, true);
    const Ref<SoundOGG> music = Music(), effect = Effect();
    // Muted music still starts, at volume 0, so that unmuting can bring it back. A muted effect
    // isn't started at all.
    player.Play(music);
    player.Play(effect);
    EXPECT_EQ(effect->GetState(), SoundBase::PAUSED);
    EXPECT_EQ(VoiceOf(music)->volume, 0);
    player.SetMute(SoundPlayer::TYPE_BGM, false);
    EXPECT_FLOAT_EQ(VoiceOf(music)->volume, 127.f / 255);

    player.SetMasterVolume(SoundPlayer::TYPE_BGM, 0);
    EXPECT_EQ(VoiceOf(music)->volume, 0);
    player.SetMasterVolume(SoundPlayer::TYPE_BGM, 5);
    player.SetVolume(SoundPlayer::TYPE_BGM, 255);
    EXPECT_EQ(VoiceOf(music)->volume, 1);
}

TEST_F(SoundPlayerTest, MusicReturnsASecondAfterTheJingle) {
    const Ref<SoundOGG> music = Music();
    player.SetVolume(SoundPlayer::TYPE_BGM, 100);
    player.Play(music);
    // The player learns that a jingle has ended only in UpdateJingle, and the second of silence
    // counts from that call: 999 ms later the music is still silent, one more brings back its 100.
    auto pass = [&](int64_t ms) { clock->sleep(ms), player.UpdateJingle(); };

    player.PlayJingle(Effect());
    EXPECT_EQ(VoiceOf(music)->volume, 0);
    pass(500);  // seen finished
    pass(999);
    EXPECT_EQ(VoiceOf(music)->volume, 0);
    pass(1);
    EXPECT_FLOAT_EQ(VoiceOf(music)->volume, 100.f / 255);

    player.PlayJingle(Effect());
    // A volume set during the jingle must survive it; the 100 from before must not return.
    player.SetVolume(SoundPlayer::TYPE_BGM, 60);  // the player's own wish wins
    pass(500), pass(1000);
    EXPECT_EQ(player.GetVolume(SoundPlayer::TYPE_BGM), 60);
}

TEST_F(SoundPlayerTest, MissingClipsAndDyingSoundsHoldNoPort) {
    const Ref<SoundOGG> missing = SoundOGG::Load("se/none.ogg");
    player.Play(missing);
    EXPECT_EQ(missing->GetState(), SoundBase::NO_DATA);
    // The only reference ends with this statement, and the sound gives its port back as it goes.
    // Port 0 is then open even to the lowest priority.
    player.Play(Music());  // dies at once
    EXPECT_EQ(player.GetPlayingList().Size(), 0);
    EXPECT_EQ(player.GetPort(SoundBase::MIN_PRIORITY), 0);
}

}  // namespace
}  // namespace tovan::orrin::ui
