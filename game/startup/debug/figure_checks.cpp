/*
 * Draws two sheets for checking pictures, one of whole characters and one of single heads on
 * single bodies. Each page gathers its list once, in its constructor, from the game's data; after
 * that, Update just moves an index through it with the left and right keys. Draw looks up the
 * entry at that index, so it needs a list that isn't empty, which IsEmpty tells beforehand. The
 * outside gets the pages through the two functions at the end, as plain DebugPage references.
 */
#include "game/startup/debug/figure_checks.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/menus/my_form_base.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/sprites.h"

namespace vadrin::form {

namespace {

// Eight figures fit a row: the last stands at 15 + 7 * 29 = 218, within the width of 240.
constexpr int LEFT = 15, SPACING = 29;  // of figures in a row
// For a part that no listed character has; it goes with either gender.
constexpr int ANY_GENDER = -1;

void ClearPage(Graphics& g) {
    g.FillRect(0, 0, 240, GameView::GetInstance()->GetGameHeight() + 1,
               Graphics::GetColorOfRGB(128, 128, 128));
    g.SetColor(Graphics::WHITE);
}

bool IsListed(const Character& chara) { return chara.type_ != Character::TYPE_SPECIAL; }

class CharaCheck final : public DebugPage {
public:
    CharaCheck() {
        for (const Character& chara : Game().characters_) {
            if (IsListed(chara)) charaList_.Add(chara.id_);
        }
    }

    bool IsEmpty() const override { return charaList_.IsEmpty(); }
    void Open() override { chara_ = 0; }
    void Update() override {
        Cycle(chara_, charaList_.Size(), KeyStep());
        // Runs on when another character is chosen, so the walk doesn't start anew.
        ++frame_;
    }
    void Draw(Graphics& g) override {
        const Character& chara = *Game().characters_[charaList_.ElementAt(chara_)];
        ClearPage(g);
        g.DrawString(MyFormBase::LT("キャラ") + "  << " + MyFormBase::Format(chara_, 2) + " >>", 20,
                     10);
        g.DrawString(chara.name_, 20, 24);
        // Relies on the walk ids following each other from U to L: the distance from the first
        // gives the column, so x is 15, then 44, and so on.
        for (int seb = AppData::RESBODY_WALK_U; seb <= AppData::RESBODY_WALK_L; ++seb) {
            DrawHuman(g, LEFT + SPACING * (seb - AppData::RESBODY_WALK_U), 70, seb,
                      Game().GetBodyFrame(seb, frame_), chara.id_);
        }
    }

private:
    Vector<int> charaList_;
    int chara_ = 0;
    int frame_ = 0;
};

class BodyCheck final : public DebugPage {
public:
    BodyCheck() {
        const AppData& game = Game();
        for (int head = 0; head < game.resHead_->img.Length(); ++head) {
            // Numbers without a picture are left out, so an index into the list isn't the head's
            // number; Part keeps that.
            if (!game.resHead_->img[head]) continue;
            headList_.Add({head, GenderOf([head](const Character& c) { return c.head_ == head; })});
        }
        // Puts the heads that nobody has first, as ANY_GENDER is -1. Within a gender the order by
        // number stays.
        std::ranges::stable_sort(headList_, {}, &Part::gender);
        // Bodies count from 0 within the outfits: body 3 is picture 53, and is compared with 3 in
        // body_[0].
        for (int body = 0; body < OUTFITS; ++body) {
            if (!game.resBody_->GetImage(FIRST_OUTFIT + body)) continue;
            bodyList_.Add(
                {body, GenderOf([body](const Character& c) { return c.body_[0] == body; })});
        }
    }

    bool IsEmpty() const override { return headList_.IsEmpty(); }
    void Update() override { Cycle(headIndex_, headList_.Size(), KeyStep()); }
    void Draw(Graphics& g) override {
        constexpr int COLUMNS = 8, TOP = 60, LINE = 45;
        const Part& head = headList_.ElementAt(headIndex_);
        ClearPage(g);
        g.DrawString(MyFormBase::LT("頭") + "  << " + MyFormBase::Format(headIndex_ + 1, 2) + "/" +
                         std::to_string(headList_.Size()) + " >>",
                     20, 6);
        g.DrawString("ID[ " + MyFormBase::Format(head.number, 3) + " ]", 130, 6);
        int place = 0;
        for (const Part& body : bodyList_) {
            if (body.gender != head.gender && body.gender != ANY_GENDER &&
                head.gender != ANY_GENDER)
                continue;
            const int x = LEFT + SPACING * (place % COLUMNS), y = TOP + LINE * (place / COLUMNS);
            DrawPair(g, x, y, body.number, head.number);
            DrawNumImage(g, AppData::RESCOM_SEB_NUM4, body.number, x, y + 1);
            ++place;
        }
    }

private:
    static constexpr int FIRST_OUTFIT = 50, OUTFITS = 50;  // among the pictures of resBody_

    struct Part {
        int number, gender;
    };

    /// That of the first who has it.
    static int GenderOf(const std::function<bool(const Character&)>& has) {
        for (const Character& chara : Game().characters_) {
            if (IsListed(chara) && has(chara)) return chara.gender_;
        }
        return ANY_GENDER;
    }

    static void DrawPair(Graphics& g, int x, int y, int body, int head) {
        constexpr int HEAD_LAYER = 0, FIRST_BODY_LAYER = 10;
        const AppData& game = Game();
        // The first frame of the walk downwards serves as the pose. Its sprites are drawn in their
        // own order, the head's picture for layer 0 and the body's from layer 10; layers between
        // are left out.
        for (const Sprite& sprite : game.resBody_->seb[AppData::RESBODY_WALK_D]->GetSprites(0)) {
            if (sprite.TexId == HEAD_LAYER) DrawSebImage(g, x, y, sprite, game.resHead_->img[head]);
            if (sprite.TexId >= FIRST_BODY_LAYER)
                DrawSebImage(g, x, y, sprite, game.resBody_->img[FIRST_OUTFIT + body]);
        }
    }

    Vector<Part> headList_, bodyList_;
    int headIndex_ = 0;
};

}  // namespace

Ref<DebugPage> MakeCharaCheck() { return MakeRef<CharaCheck>(); }
Ref<DebugPage> MakeBodyCheck() { return MakeRef<BodyCheck>(); }

}  // namespace vadrin::form
