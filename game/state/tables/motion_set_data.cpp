/*
 * Turns the text of a motion set into frame lists and ties them to the body animations. Load
 * parses the entries and keeps file names only; NewGame then looks these up in apdat_.resBody_,
 * which must be filled by that time, and works out lengths and blow times. Every motion type has
 * two variants, chosen by FLAG_DROW, and NewGame fills a missing one from its counterpart.
 * Afterwards both slots may hold the same MotionData, so a change through one shows in the other.
 */
#include "game/state/tables/motion_set_data.h"

#include "framework/core/java/j_tool.h"
#include "framework/core/log.h"
#include "framework/media/resource_manager.h"
#include "game/state/app_data.h"
#include "game/state/tables/table_line.h"

namespace vadrin::data {

namespace {

constexpr int TEXID_BLOW = -10;  // marks the frame of the blow

std::string WithExtension(const std::string& file) {
    return file.find('.') == file.npos ? file + ".seb" : file;
}

// A missing file is logged and gives -1 instead of stopping the game, so users of the index have
// to test for it.
int FindBodyAnimation(const ResourceManager& bodies, const std::string& file) {
    for (int i = 0; i < bodies.seb.Length(); ++i) {
        if (bodies.seb[i] && bodies.seb[i]->GetName() == file) return i;
    }
    Log::Always("MotionData.newGame() " + file + "が見つかりません");
    return -1;
}

}  // namespace

void MotionData::NewGame() {
    const ResourceManager& bodies = *apdat_.resBody_;
    seb_ = FindBodyAnimation(bodies, sebFile_);
    effectSeb_ = effectSebFile_.empty() ? -1 : FindBodyAnimation(bodies, effectSebFile_);
    // Frames without an animation are dropped; MotionSetData::NewGame takes the missing frames as
    // the sign to borrow the other variant's effect.
    if (effectSeb_ == -1) effectFrames_ = nullptr;
    for (int posture = 0; posture < POSTURE_END; ++posture) {
        const Ints& frames = motionFrames_[posture];
        motionMaxFrame_[posture] = seb_ == -1 ? 0 : motionSpeed_[posture] * frames.Length();
        attackFrame_[posture] = 0;
        for (int k = 0; seb_ != -1 && k < frames.Length(); ++k) {
            // The first marked frame counts: at index 2 with speed 3 the blow falls at 6. Without
            // a mark it stays 0.
            if (bodies.seb[seb_]->GetSprite(frames[k], 0).TexId != TEXID_BLOW) continue;
            attackFrame_[posture] = k * motionSpeed_[posture];
            break;
        }
    }
}

void MotionSetData::Load(const std::string& src) {
    const TableLine line(src);
    motions_ = JTool::MakeArray<Ref<MotionData>>(MOTIONTYPE_END, 2);
    id_ = line.Int(0);
    name_ = line.Text(1);
    flag_ = line.Int(2);
    for (int column = 3; column < line.Length(); ++column) {
        At("column " + std::to_string(column), [&] { LoadEntry(line.Text(column)); });
    }
}

// type # file # wait # flags # speed # frames, speed and frames again for the two other postures
void MotionSetData::LoadEntry(const std::string& entry) {
    const TableLine parts(entry, "#");
    const int type = parts.Int(0), flag = parts.Int(3);
    const std::string file = WithExtension(parts.Text(1));
    Ints speeds(MotionData::POSTURE_END);
    Ints3 frames(MotionData::POSTURE_END);
    // Each posture has a pair of columns, so posture 2 reads its speed from 8 and its frames from
    // 9.
    for (int posture = 0; posture < MotionData::POSTURE_END; ++posture) {
        speeds[posture] = parts.Int(4 + posture * 2);
        frames[posture] = parts.Lists(5 + posture * 2);
    }

    Ref<MotionData>& motion = motions_[type][(flag & MotionData::FLAG_DROW) != 0];
    // An effect joins the motion already in its slot, so the motion's own entry must stand earlier
    // in the row and agree in type and FLAG_DROW.
    if ((flag & MotionData::FLAG_EFFECT) != 0) {
        if (!motion) {
            throw TableException("エフェクトの格納先 " + std::to_string(type) + " が null");
        }
        motion->effectSebFile_ = file;
        motion->effectSpeed_ = speeds;
        motion->effectFrames_ = frames;
        return;
    }
    // A second entry for the same slot replaces the first, together with any effect attached to
    // it.
    motion = MakeRef<MotionData>();
    motion->motionType_ = type;
    motion->sebFile_ = file;
    motion->wait_ = parts.Int(2);
    motion->flag_ = flag;
    motion->motionSpeed_ = speeds;
    motion->motionFrames_ = Ints2(MotionData::POSTURE_END);
    for (int posture = 0; posture < MotionData::POSTURE_END; ++posture) {
        Ints& list = motion->motionFrames_[posture] = Ints(frames[posture].Length());
        // Body frames keep just the first number of each list, while effects above keep the lists
        // whole.
        for (int k = 0; k < list.Length(); ++k) list[k] = frames[posture][k][0];
    }
}

void MotionSetData::NewGame() {
    // Every motion is resolved before the borrowing below, so that effectSeb_ is copied as a
    // finished index.
    for (const auto& variants : motions_) {
        for (const Ref<MotionData>& motion : variants) {
            if (motion) motion->NewGame();
        }
    }
    // What a variant lacks it takes from the other one
    for (auto& variants : motions_) {
        for (int v = 0; v < 2; ++v) {
            Ref<MotionData>& motion = variants[v];
            const Ref<MotionData>& other = variants[1 - v];
            if (!motion) motion = other;
            if (!motion || !other || !motion->effectFrames_.IsNone()) continue;
            motion->effectSebFile_ = other->effectSebFile_;
            motion->effectSeb_ = other->effectSeb_;
            motion->effectSpeed_ = other->effectSpeed_;
            motion->effectFrames_ = other->effectFrames_;
        }
    }
}

}  // namespace vadrin::data
