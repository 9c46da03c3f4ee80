// Scenes on the world map: a lord appears, a beaten animal comes over to us, a castle falls.
#include <vector>

#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/screen/scenes/scenes.h"
#include "game/state/app_data.h"
#include "game/toolkit/figures.h"
#include "game/village/map_chip.h"
#include "game/village/map_effects.h"
#include "game/world/world_map.h"

namespace vadrin::form {

namespace {

using A = AppData;

/// Begins with the cursor's way to a lord.
class LordScene : public Scene {
protected:
    static constexpr int ARRIVED = 15;

    // The target and the starting point are fixed once, so that Fly can work out each position
    // from the same two ends. A glide still under way is stopped, as it would pull the camera
    // against the flight, and the focus is taken off whoever had it.
    LordScene(GameForm& screen, LordData& lord)
        : Scene(screen),
          lord_(lord),
          at_(Game().worldMap_->GetCursorPosition(lord.position_[0], lord.position_[1])),
          from_(screen.worldCamera_.Cursor()) {
        screen.worldCamera_.StopGlide();
        screen.worldFocus_.Look(-1);
    }

    // Meant to be called in every step; outside ticks 5 to 15 it does nothing. Tick 5 passes 0 of
    // 10, the starting point, and tick 15 passes 10 of 10, the lord.
    void Fly() const {
        constexpr int SETS_OUT = 5;
        const int frame = screen_.frame_;
        if (frame >= SETS_OUT && frame <= ARRIVED)
            screen_.worldCamera_.Fly(from_, at_, frame - SETS_OUT, ARRIVED - SETS_OUT);
    }

    void Explode() const { Game().effects_->AddEffectWorldExplosion(at_[0], at_[1], 0); }

    /// A house's castle stays as a town of ours; all others leave the map.
    void Conquer() const {
        // The picture of the world is reset last, after the lord's state and the map have changed,
        // so that it is drawn anew from the result.
        lord_.ChangeState(LordData::STATE_COMPLETE);
        if (lord_.type_ != LordData::TYPE_DAIMYO) Game().worldMap_->RemoveLord(lord_);
        screen_.worldFocus_.Look(-1);
        GameForm::ResetOffscreenWorld();
    }

    void End() const { screen_.ChangeState(GameForm::STATE_WORLD); }

    LordData& lord_;
    const Place at_;

private:
    const Place from_;
};

// ---- A lord appears

class LordAppears final : public LordScene {
public:
    LordAppears(GameForm& screen, LordData& lord) : LordScene(screen, lord) {}

    // The camera arrives at tick 15, the explosion starts at 20 and the lord is put on the map at
    // 23, while it still hides the spot. The exact comparisons make each of these happen once.
    void Step() override {
        constexpr int SMOKE = 20, THERE = 23, END = 26;
        Fly();
        if (screen_.frame_ == SMOKE) Explode();
        if (screen_.frame_ == THERE) {
            lord_.ChangeState(LordData::STATE_FINDED);
            Game().worldMap_->PutLord(lord_);
            screen_.worldFocus_.Look(lord_.id_);
            GameForm::ResetOffscreenWorld();
        }
        if (screen_.frame_ < END) return;
        Game().AddPopupMessage(0, MyFormBase::LT(Announcement(), lord_.name_));
        // This lord's arrival also changes the roads, so they are worked out again and the world's
        // picture is reset a second time.
        if (lord_.type_ == LordData::TYPE_TOKUGAWA) {
            Game().worldMap_->WorldMapRoadUpdate();
            GameForm::ResetOffscreenWorld();
        }
        End();
    }

private:
    // The name goes in where <0> stands. The colour is blue for the imperial type, which is said
    // to open up, and red for all others, which appear.
    const char* Announcement() const {
        switch (lord_.type_) {
            case LordData::TYPE_IMPERIAL: return "『<co=0,0,200><0></co>』が開放されました";
            case LordData::TYPE_TOKUGAWA: return "『<co=200,0,0><0></co>』が姿を現しました!!";
            default: return "『<co=200,0,0><0></co>』が出現しました";
        }
    }
};

// ---- A beaten animal jumps out of its lair

class AnimalFreed final : public LordScene {
public:
    // Who is freed is read from the script now, though the script itself runs only at tick 40: the
    // jump is painted from tick 21 and needs him by then.
    AnimalFreed(GameForm& screen, LordData& lord)
        : LordScene(screen, lord), freed_(WhoIsFreed(lord.GetWinScript())) {}

    void Step() override {
        constexpr int END = 40;
        Fly();
        if (screen_.frame_ == BREAKS) {
            // The lair leaves the map in the same tick in which the explosion begins to cover it.
            Explode();
            Conquer();
        }
        if (screen_.frame_ < END) return;
        AppData& game = Game();
        // The talker is stored before the script runs, so that its lines find him already set.
        game.save_->ints[A::SAVEI_TALK_CHARA] = lord_.talker_;
        game.ExecuteScript(lord_.GetWinScript());
        // The script may free nobody, or somebody who is no animal. In both cases the scene ends
        // with the script alone.
        if (freed_ && freed_->type_ == Character::TYPE_ANIMAL) {
            game.ExecEventOnce(A::EVENT_FIRST_ANIMAL, freed_->name_);
            OpenAnimal(*freed_);
        }
        End();
    }

    void PaintOnMap(Graphics& g) const override {
        constexpr int JUMP_TICKS = 8, JUMP_HEIGHT = 12;
        // Nothing is painted up to and including tick 20, in which the lair breaks. Tick 21 is the
        // first of the jump.
        const int t = screen_.frame_ - BREAKS;
        if (!freed_ || t < 1) return;
        const AppData& game = Game();
        const int x = at_[0], ground = at_[1] + 4,
                  jump = A::Easing2(0, JUMP_HEIGHT, JUMP_TICKS, t, 80);
        // The shadow is drawn only while he is off the ground.
        if (jump > 0) game.resGame_->DrawSeb(g, x, ground, A::RESGAME_SEB_SHADOW, freed_->shadow_);
        // Ticks 1 to 4 of the jump use the upward motion, 5 to 8 the downward one, and after that
        // he stands idle until the scene ends.
        const int motion = t <= JUMP_TICKS / 2 ? A::MOTION_JUMP_UP
                           : t <= JUMP_TICKS   ? A::MOTION_JUMP_DOWN
                                               : A::MOTION_IDLE;
        const int side =
            Neighbors(0, 1) <= Neighbors(1, 0) ? A::RESBODY_B_SWORD_L : A::RESBODY_B_SWORD_R;
        DrawHuman(g, x, ground - jump, A::GetEquipSeb(*freed_, side),
                  game.GetBodyFrame(*freed_, motion, screen_.frame_, false, 0), freed_->id_);
    }

private:
    static constexpr int BREAKS = 20;

    /// The pet whose gift the script hands over, or whoever it lets join.
    static Ptr<Character> WhoIsFreed(const Ints2& script) {
        // The first line that fits decides, and later ones are not looked at. An item counts only
        // if its special effect is the pet one, whose second number is the character; other items
        // are passed over. With no match the result is null, which painting and Step both check.
        const AppData& game = Game();
        for (const Ints& line : script) {
            if (line.size() < 2) continue;
            if (line[0] == EventData::SCR_VILLAGER) return game.characters_[line[1]];
            if (line[0] != EventData::SCR_ITEM) continue;
            const Ints& special = game.itemData_[line[1]]->equipSpecial_;
            if (special.size() >= 2 && special[0] == ItemData::EQUIPSPECIAL_PET)
                return game.characters_[special[1]];
        }
        return nullptr;
    }

    /// How crowded the next two cells in a direction are: he looks the other way.
    int Neighbors(int dx, int dy) const {
        // A found lord weighs 2 at either distance, a conquered one weighs 1 and only in the
        // nearer cell. With a conquered lord next door and a found one behind him the sum is 1 + 2
        // = 3; the other way round it is 2 + 0 = 2.
        int weight = 0;
        for (int far = 1; far <= 2; ++far) {
            const int id =
                Game()
                    .worldMap_->At(lord_.position_[0] + far * dx, lord_.position_[1] + far * dy)
                    .lord;
            const int state = id == -1 ? LordData::STATE_UNFINDED : Game().lordData_[id]->state_;
            weight +=
                state == LordData::STATE_FINDED ? 2 : state == LordData::STATE_COMPLETE && far == 1;
        }
        return weight;
    }

    const Ptr<Character> freed_;
};

// ---- A castle falls: it smokes and bursts, its chests jump out and open one by one, and the roads go on from it

class CastleFalls final : public LordScene {
public:
    CastleFalls(GameForm& screen, LordData& lord) : LordScene(screen, lord) {
        // Only the items for which the lord's own check says yes become chests. The list keeps its
        // length from here on, which is what lets next_ serve as an index into it.
        for (int i = 0; i < static_cast<int>(lord.winItems_.size()); ++i) {
            if (lord.CheckGetWinItem(i))
                chests_.push_back({{lord.winItems_[i][0], lord.winItems_[i][1]}});
        }
    }

    void Step() override {
        // Every chest ages before the phase does its work. A chest that changes state in this step
        // is therefore painted with ticks at 0.
        for (Chest& chest : chests_) ++chest.ticks;
        switch (phase_) {
            case Phase::Fall: return Fall();
            case Phase::Opening: return OpenChest();
            case Phase::Taking: return TakeChest();
            case Phase::Vanishing: return Vanish();
            case Phase::Capture: return Capture();
        }
    }

    void Confirm() override {
        // The phase is checked first because next_ points past the last chest once all have been
        // emptied.
        if (phase_ == Phase::Taking) chests_.at(next_).prize.Take(screen_.frame_, A::REPORT_BATTLE);
    }

    bool TakesTaps() const override { return true; }

    void PaintOnMap(Graphics& g) const override {
        constexpr Place AROUND[] = {{-25, 0}, {23, 0}, {-3, 20}};
        for (size_t i = 0; i < chests_.size(); ++i) {
            // The first three chests have places of their own; a fourth or later one would land on
            // the third's.
            const auto [dx, dy] = AROUND[std::min(i, std::size(AROUND) - 1)];
            DrawChest(g, chests_[i], at_[0] + dx, at_[1] + dy);
        }
    }

    void Paint(Graphics& g) const override {
        const int middle = (GameForm::VIEW_Y + screen_.camera_.ViewHeight()) / 2;
        if (phase_ == Phase::Taking) chests_.at(next_).prize.DrawBanner(g, screen_, middle);
    }

private:
    enum class Phase { Fall, Opening, Taking, Vanishing, Capture };
    static constexpr int SMOKE_FROM = 10;  // ticks of a vanishing chest

    // Each chest has its own clock, which Set restarts, apart from the phase's frame_. That way
    // all can jump together and then be opened in turn; until its turn comes, a chest stays in
    // JUMPING.
    struct Chest {
        enum State { HIDDEN, JUMPING, OPEN, EMPTY, VANISHING };
        void Set(State next) { state = next, ticks = 0; }

        Prize prize;
        State state = HIDDEN;
        int ticks = 0;
    };

    void Begin(Phase phase) { phase_ = phase, screen_.frame_ = 0; }
    void SetAll(Chest::State state) {
        for (Chest& chest : chests_) chest.Set(state);
    }

    void Fall() {
        constexpr int SMOKES_UNTIL = 25, BURSTS = 40, CHESTS_JUMP = 41, IS_A_TOWN = 42;
        const int frame = screen_.frame_;
        Fly();
        if (frame == ARRIVED) screen_.worldFocus_.Look(lord_.id_);
        // Smoke rises at ticks 1, 5, 9 and so on up to 25, seven times in all.
        if (frame <= SMOKES_UNTIL && frame % 4 == 1) {
            const int x = at_[0] + A::Random(10) - 5;
            Game().effects_->AddEffectWorldSmoke(x, at_[1], A::Random(6) + 5);
        }
        if (frame == BURSTS) Explode();
        if (frame == CHESTS_JUMP) SetAll(Chest::JUMPING);
        // A house's castle turns into a town at 42, two ticks into the explosion and after its
        // chests have started to jump. Any other place leaves the map with the burst itself at 40.
        if (frame == (lord_.type_ == LordData::TYPE_DAIMYO ? IS_A_TOWN : BURSTS)) Conquer();
        // Without chests the scene goes straight to Capture, ten ticks sooner. Opening must not
        // begin with an empty list, since it takes the chest at next_ and at() would throw.
        if (frame == (chests_.empty() ? 50 : 60))
            Begin(chests_.empty() ? Phase::Capture : Phase::Opening);
    }

    void OpenChest() {
        constexpr int OPENS = 5, RISEN = 15;
        if (screen_.frame_ == OPENS) chests_.at(next_).Set(Chest::OPEN);
        if (screen_.frame_ == RISEN) Begin(Phase::Taking);
    }

    void TakeChest() {
        Prize::Hold(screen_.frame_);
        // Tick 21 is the first step after Take has set the time to 20, so the icon over the chest
        // goes as the banner starts to close.
        if (screen_.frame_ == Prize::TAKEN + 1) chests_.at(next_).Set(Chest::EMPTY);
        if (screen_.frame_ < Prize::GONE) return;
        // After the last chest next_ equals the size of the list. The two phases that follow must
        // not use it as an index.
        if (++next_ < chests_.size()) return Begin(Phase::Opening);
        SetAll(Chest::VANISHING);
        Begin(Phase::Vanishing);
    }

    void Vanish() {
        constexpr int END = 20;
        // SetAll and Begin restarted the chests' clocks and frame_ in the same step, so this sound
        // falls together with the first picture of the smoke, which DrawChest times by
        // chest.ticks.
        if (screen_.frame_ == SMOKE_FROM) Game().PlaySe(A::RESSOUND_SND_SMOKE);
        if (screen_.frame_ >= END) Begin(Phase::Capture);
    }

    // The two kinds that are no house settle everything in the first tick and end. A house's fall
    // waits 25 ticks so that the new roads, worked out at tick 10, can be seen; until then each
    // path returns before End.
    void Capture() {
        constexpr int ROADS_GROW = 10, END = 25;
        if (lord_.type_ == LordData::TYPE_TOKUGAWA) {
            RewardLastVictory();
        } else if (lord_.type_ != LordData::TYPE_DAIMYO) {
            MeetHisPeople();
        } else if (screen_.frame_ < END) {
            if (screen_.frame_ != ROADS_GROW) return;
            Game().worldMap_->WorldMapRoadUpdate();
            return GameForm::ResetOffscreenWorld();
        } else {
            RewardConquest();
        }
        End();
    }

    /// The houses that are left grow stronger.
    void RewardConquest() const {
        AppData& game = Game();
        const int reward = lord_.GetRewardMoney();
        game.ExecEvent(A::EVENT_WARRESULT_WIN, lord_.fname_);
        game.ExecEvent(A::EVENT_DAIMYO_BONUS, MyFormBase::YEN(reward), {reward});
        MeetHisPeople();
        // The soldier ratio comes after the loop, so that it is worked out from the new power of
        // every lord.
        for (LordData& lord : game.lordData_) lord.UpdatePower();
        WorldMap::UpdateLordSoldierRatio();
    }

    /// His armour the first time, money ever after.
    static void RewardLastVictory() {
        AppData& game = Game();
        for (const ItemData& item : game.itemData_) {
            if (!item.Check(ItemData::FLAG_TOVAN_ARMOR)) continue;
            // Only the first item with the flag decides. If the village does not own it, the loop
            // is left for the event below; if it does, the money is paid and the method returns.
            // With no such item at all, the event below runs as well.
            if (!OwnsArmor(item)) break;
            game.ExecEvent(A::EVENT_DEFEAT_TOKUGAWA2, MyFormBase::YEN(A::TOKUGAWA_BONUS),
                           {A::TOKUGAWA_BONUS});
            return;
        }
        game.ExecEvent(A::EVENT_DEFEAT_TOKUGAWA);
    }

    /// Those who served him look for work, one after the other; somebody of his land comes to shop.
    void MeetHisPeople() const {
        constexpr int FIRST_VISIT = 200;  // ticks
        AppData& game = Game();
        for (const int id : lord_.lordlessChara_) {
            // Characters already found are left out, so nobody is introduced a second time.
            if (game.characters_[id]->state_ == Character::STATE_UNFINDED)
                game.AddPopupScriptBuffer({EventData::SCR_CHARACTER, id}, -1);
        }
        // -1 means that no customer comes from this land.
        if (lord_.customer_ == -1) return;
        Character& customer = *game.characters_[lord_.customer_];
        customer.ChangeState(Character::STATE_FINDED);
        customer.appearTime_ = FIRST_VISIT;
    }

    void DrawChest(Graphics& g, const Chest& chest, int x, int y) const {
        constexpr int JUMP_TICKS = 8, JUMP_HEIGHT = 12;
        ResourceManager& common = *Game().resCom_;
        if (chest.state == Chest::HIDDEN) return;
        // For its first ten ticks a vanishing chest is still drawn, closed, by the code below.
        // From then on only smoke is painted, two ticks to a picture, and nothing once its
        // pictures run out.
        if (chest.state == Chest::VANISHING && chest.ticks >= SMOKE_FROM) {
            const int puff = (chest.ticks - SMOKE_FROM) / 2;
            if (puff < common.seb[A::RESCOM_SEB_DORON]->GetMaxFrame())
                common.DrawSeb(g, x, y + 10, A::RESCOM_SEB_DORON, puff);
            return;
        }
        if (chest.state == Chest::JUMPING) {
            // Counting from 1 makes the chest leave the castle in its very first picture. It
            // travels from the lord's point to its own place in eight ticks, with a hop of up to
            // 12 pixels taken off y.
            const int t = chest.ticks + 1;
            x = Graph::Easing(at_[0], x, JUMP_TICKS, t, 20);
            y = Graph::Easing(at_[1], y, JUMP_TICKS, t, 20) -
                A::Easing2(0, JUMP_HEIGHT, JUMP_TICKS, t, 80);
        }
        const bool isOpen = chest.state == Chest::OPEN || chest.state == Chest::EMPTY;
        Game().resWorld_->DrawSeb(g, x, y, A::RESWORLD_SEB_CASKET, isOpen);
        // The icon belongs to the open state alone and starts at tick 1, where the easing gets
        // time 0. It climbs from 20 to 37 pixels above the chest's y.
        if (chest.state != Chest::OPEN || chest.ticks == 0) return;
        const int rise = Graph::Easing(13, 30, 5, chest.ticks - 1, 80);
        common.DrawSeb(g, x - 6, y - rise - 7, A::RESCOM_SEB_ICON, chest.prize.GetIcon());
    }

    Phase phase_ = Phase::Fall;
    std::vector<Chest> chests_;
    size_t next_ = 0;  // the chest whose turn it is
};

}  // namespace

// The scene keeps a reference to the lord, not a copy, so he has to outlive it. The same holds for
// the other two below.
Ref<Scene> MakeLordAppears(GameForm& screen, LordData& lord) {
    return MakeRef<LordAppears>(screen, lord);
}
Ref<Scene> MakeAnimalFreed(GameForm& screen, LordData& lord) {
    return MakeRef<AnimalFreed>(screen, lord);
}
Ref<Scene> MakeCastleFalls(GameForm& screen, LordData& lord) {
    return MakeRef<CastleFalls>(screen, lord);
}

}  // namespace vadrin::form
