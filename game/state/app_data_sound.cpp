// Music, sound effects and jingles.
#include "framework/media/resource_manager.h"
#include "framework/media/sound_player.h"
#include "game/state/app/main.h"
#include "game/state/app_data.h"
#include "host/host.h"

namespace vadrin::main {

// The music that PlayBgm stops before it starts another. A piece missing here would go on playing
// under the next one.
const Ints AppData::BGM{RESSOUND_SND_TITLE, RESSOUND_SND_MAIN1, RESSOUND_SND_MAIN2,
                        RESSOUND_SND_BATTLE2, RESSOUND_SND_BATTLE3};

void AppData::PlayBgm(int sound) {
    const Array<Ref<SoundBase>>& sounds = resSound_->sound;
    auto plays = [&](int id) { return sounds[id]->GetState() == SoundBase::PLAYING; };
    // Asking again for the music that is playing must not restart it. With -1 the loop below just
    // stops what plays.
    if (sound != -1 && plays(sound)) return;
    for (int music : BGM) {
        if (plays(music)) SoundPlayer::GetInstance()->Stop(sounds[music]);
    }
    if (sound != -1) SoundPlayer::GetInstance()->Play(sounds[sound]);
}

// Only notes the wish. The rising count records the order, from which PlaySeFinal picks the
// latest.
void AppData::PlaySe(int sound) { playSeTable_[sound] = ++playSeCount_; }

// Plays at most one sound a call: the last one asked for that has not been played within
// SE_INTERVAL. The other wishes are dropped, not kept for later.
void AppData::PlaySeFinal() {
    const int64_t now = host::get().clock->steady();
    int last = -1;
    for (int id = 0; id < RESSOUND_SND_END; ++id) {
        if (playSeTable_[id] == 0) continue;
        if (now - playSeTime_[id] <= SE_INTERVAL) {
            playSeTable_[id] = 0;
        } else if (last == -1 || playSeTable_[id] > playSeTable_[last]) {
            last = id;
        }
    }
    // Nothing is left to clear here, since each wish found was set to 0 in the loop.
    if (last == -1) return;
    playSeTime_[last] = now;
    SoundPlayer::GetInstance()->Play(resSound_->sound[last]);
    playSeCount_ = 0;
    ArrayInit(playSeTable_, 0);
}

// Level 0 also mutes the channel, besides setting its volume to 0.
void AppData::ApplyVolume() {
    SoundPlayer& player = *SoundPlayer::GetInstance();
    for (int type : {SoundPlayer::TYPE_BGM, SoundPlayer::TYPE_SE}) {
        const bool music = type == SoundPlayer::TYPE_BGM;
        const int level = sysSave_->ints[music ? SYSSAVEI_BGM_LEVEL : SYSSAVEI_SE_LEVEL];
        player.SetVolume(type, level * VOLUME_STEP);
        player.SetMute(type, level == 0);
    }
}

// The effect goes through PlaySe, so it competes with the other wishes in PlaySeFinal.
void AppData::PlayJingle(int sound) {
    Main::SetJingle(resSound_->sound[sound], Main::JINGLE_WAIT);
    PlaySe(sound);
}

}  // namespace vadrin::main
