// The settings that windows show and change, by the value types of touches.
#include "framework/core/config.h"
#include "framework/media/resource_manager.h"
#include "framework/media/sound_player.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/touch/surface_manager_base.h"
#include "game/menus/my_form_base.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/touch_ids.h"

namespace vadrin::form {

namespace {

using V = TouchIds;

/// The setting behind a value type; none: it has no slot.
Ptr<int32_t> Slot(AppData& game, int type) {
    // There are two stores, sysSave_ and save_. The pointer leads straight into the one in use, so
    // writing through it changes the setting at once.
    auto system = [&](int slot) { return &game.sysSave_->ints[slot]; };
    auto save = [&](int slot) { return &game.save_->ints[slot]; };
    // The mask drops the value that a touch carries beside its type.
    switch (type & V::VALUE_TYPE) {
        case V::VALUE_QUALITY: return save(AppData::SAVEI_QUALITY2);
        case V::VALUE_GAMESPEED: return save(AppData::SAVEI_GAME_SPEED);
        case V::VALUE_FRAMESKIP: return save(AppData::SAVEI_FRAME_SKIP);
        case V::VALUE_BGM_VOLUME: return system(AppData::SYSSAVEI_BGM_LEVEL);
        case V::VALUE_SE_VOLUME: return system(AppData::SYSSAVEI_SE_LEVEL);
        case V::VALUE_CURRENCY: return system(AppData::SYSSAVEI_CURRENCY);
        case V::VALUE_ORIENTATION: return system(AppData::SYSSAVEI_SCREEN_ORIENTATION);
        case V::VALUE_BOW_TARGET: return save(AppData::SAVEI_BOW_TARGET);
        case V::VALUE_POLICY_FOODS: return save(AppData::SAVEI_POLICY_FOODS);
        case V::VALUE_POLICY_WOODS: return save(AppData::SAVEI_POLICY_WOODS);
        case V::VALUE_POLICY_ORE: return save(AppData::SAVEI_POLICY_ORE);
        case V::VALUE_POLICY_GOLD: return save(AppData::SAVEI_POLICY_GOLD);
        // VALUE_KEY and VALUE_FORMATION end here too; the callers deal with them apart from the
        // slots.
        default: return nullptr;
    }
}

// Throws only if Config::PRINT is set. Otherwise it returns, and callers must be able to go on:
// reading gives 0, writing changes nothing.
void RefuseUnknown(const char* operation, int type) {
    if (!Config::PRINT) return;
    throw IllegalArgumentException(std::string(operation) + "() : not found value type (" +
                                   std::to_string(type & V::VALUE_TYPE) + ")");
}

/// The character's index needs all eight bits of the high byte.
void SetFormation(AppData& game, int value) {
    // The low byte is signed, so that a formation can be negative: 0x02FF is character 2 with
    // formation -1. An index past the last character is ignored.
    const int chara = value >> 8 & 0xFF, formation = static_cast<int8_t>(value);
    if (chara < game.characters_.Length()) game.characters_[chara]->formation_ = formation;
}

}  // namespace

// A key has no stored value, so it reads as 0 without complaint.
TouchValue MyFormBase::GetTouchValue(int32_t type, int32_t) {
    if (const Ptr<int32_t> slot = Slot(*apdat_, type)) return *slot;
    if ((type & V::VALUE_TYPE) != V::VALUE_KEY) RefuseUnknown("getTouchValue", type);
    return 0;
}

void MyFormBase::SetTouchValue(int32_t type, int32_t value) {
    // The comparisons and the switch below need the bare type.
    type &= V::VALUE_TYPE;
    // The value is the number of a key and becomes its bit: 16 gives 0x10000. The mask keeps the
    // shift within 32 bits.
    if (type == V::VALUE_KEY) return canvas_->KeyClick(1 << (value & 31));
    if (type == V::VALUE_FORMATION) return SetFormation(*apdat_, value);
    const Ptr<int32_t> slot = Slot(*apdat_, type);
    if (!slot) return RefuseUnknown("setTouchValue", type);
    // Has to be compared before the slot is overwritten. Only the volumes use it; quality,
    // currency and orientation draw anew even if the value is the same.
    const bool changed = *slot != value;
    *slot = value;

    // The flag is set first, so that it already holds for the drawing that follows.
    auto drawAnew = [this] {
        apdat_->resetOffscreen_ = true;
        formMan_->DrawAllForms();
    };
    switch (type) {
        case V::VALUE_BGM_VOLUME:
        case V::VALUE_SE_VOLUME:
            if (!changed) return;
            apdat_->ApplyVolume();
            // The player hears a sample of the new effect volume, which is why ApplyVolume comes
            // before it. Music needs no sample.
            if (type == V::VALUE_SE_VOLUME) {
                SoundPlayer::GetInstance()->Play(
                    apdat_->resSound_->sound[AppData::RESSOUND_SND_SE01]);
            }
            return;
        case V::VALUE_QUALITY: canvas_->SetLinearFilterEnable(value == 1); return drawAnew();
        case V::VALUE_CURRENCY: return drawAnew();
        case V::VALUE_ORIENTATION:
            // -1 is passed on as it is. Any other value sets the orientation that the screen has
            // at this moment; the number itself is merely stored.
            IApplication::SetOrientation(value == -1 ? -1 : IApplication::GetOrientation());
            drawAnew();
            // There may be no surface manager, and then the rotation check is left out.
            if (const auto surfaces = canvas_->GetSurfaceManager()) {
                surfaces->CheckScreenRotation(true);
            }
            return;
        // The other settings, such as game speed or the policies, need no more than the store.
        default: return;
    }
}

}  // namespace vadrin::form
