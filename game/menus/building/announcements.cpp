// Something new in the village: a scroll drops in and unrolls over its picture, two people cheer, and a line tells what
// it is. The player watches this to its end before he can close it; several announcements wait for each other.
#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/text_layout.h"
#include "game/menus/building/models.h"
#include "game/menus/sub_form.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/balloons.h"
#include "game/toolkit/event_pictures.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/frames.h"

namespace vadrin::form {

namespace {

// Holds the course that all announcements share. Step() counts frame_ up, and Paint() derives the
// scroll and the visible part of the text from it. A subclass gives the texts and DrawSubject();
// the other steps are final, so the timing can't differ between the kinds.
class Announcement : public SubForm {
protected:
    // frame_ at which the scroll drops, the text begins to show, the scroll unrolls, and all is over
    static constexpr int DROP = 3, TEXT = 10, UNROLL = 13, SHOWN = 27;
    // As x, y, width and height. The open scroll is 80 wide and begins at 158 - 80 = 78, so this
    // lies just inside it.
    static constexpr Box PAPER_AREA = {79, 66, 72, 63};  // when it is unrolled

    Announcement(int type, std::string title, std::string text)
        : SubForm(type), title_(std::move(title)), text_(std::move(text)) {}

    /// On the scroll's paper.
    virtual void DrawSubject(Graphics& g) = 0;

private:
    static constexpr int SCROLL_RIGHT = 158, SCROLL_Y = 96, PAPER_WIDTH = 8;
    // Frames of RESSPECIAL_SEB_SCROLL
    static constexpr int ROLLED = 0, LEFT_ROLLER = 1, RIGHT_ROLLER = 2, PAPER = 3;

    void SetUp() final {
        // Paint() and DrawScroll() use the pictures without a check, so they depend on this having
        // run; TearDown() lets go of them again.
        pictures_ = LoadEventPicture(EVENT_SPECIAL);
        jingle_ = AppData::RESSOUND_SND_HAPPY;
    }

    void TearDown() final { pictures_ = nullptr; }

    void Step() final {
        if (frame_ >= SHOWN) apdat_->resCom_->seb[AppData::RESCOM_SEB_PUSH]->Frame();
        // IsSkipping() closes the window at whatever frame. The select key counts from frame_ 27
        // on, and before that it isn't even asked for.
        if (IsSkipping() || (frame_ >= SHOWN && CheckSelectKey())) Pop();
        frame_ = Next(frame_);
    }

    void Paint(Graphics& g) final {
        // Whatever lies under another window draws nothing at all, so two scrolls don't show at
        // once.
        if (!Active()) return;
        toolkit::DrawWindow(g, 200, 170, 0, title_);
        toolkit::DrawBox(g, 26, 54, 212, 199);
        // Both figures hold their first frame until loopCounter_ passes 5; at 8 they are at frame
        // 3.
        const int cheer = std::max(loopCounter_ - 5, 0);
        pictures_->DrawSeb(g, 29, 58, RESSPECIAL_SEB_BG, 0);
        pictures_->DrawSeb(g, 40, 136, RESSPECIAL_SEB_HAPPY_MALE, cheer);
        pictures_->DrawSeb(g, 195, 136, RESSPECIAL_SEB_HAPPY_FEMALE, cheer);
        {
            // DrawScroll() runs while the arguments are worked out, so the paper is drawn before
            // the clip begins and the subject comes on top of it. The clip starts at the scroll's
            // left edge: at x 78 when open, but at 158 while it is rolled up, which is to the
            // right of PAPER_AREA.
            const ClipScope paper(g, SCROLL_RIGHT - DrawScroll(g), 66, 240, 64);
            DrawSubject(g);
        }
        {
            // The text is uncovered downwards by 3 pixels a frame: none at frame_ 10, 48 at 26,
            // and the full 49 at 27, when the window may be closed.
            const ClipScope revealed(g, 28, 146, 182, std::clamp(3 * (frame_ - TEXT), 0, 49));
            TextLayout::Draw(g, text_, 28, 146, 182, 44, Graphics::GetColorOfRGB(37, 35, 54), 4,
                             Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
        }
        if (frame_ >= SHOWN) apdat_->resCom_->DrawSeb(g, 203, 201, AppData::RESCOM_SEB_PUSH);
        GameView::AddTouch(GameView::ID_DLGCMD);
    }

    /// Gives how far it is open.
    int DrawScroll(Graphics& g) const {
        auto piece = [&](int frame, int x, int y = SCROLL_Y) {
            pictures_->DrawSeb(g, x, y, RESSPECIAL_SEB_SCROLL, frame);
        };
        if (frame_ < UNROLL) {
            // The roll starts 4 pixels high, at y 92, and settles at 96 within 2 frames. Before
            // DROP nothing is drawn, yet the caller still gets a width of 0.
            const int y = Graph::Easing(SCROLL_Y - 4, SCROLL_Y, 2, frame_ - DROP, 0);
            if (frame_ >= DROP) piece(ROLLED, SCROLL_RIGHT, y);
            return 0;
        }
        // The width starts below zero: at frame_ 13 it is -20, which puts the left roller at 178,
        // beyond the right one. Paper appears once the value is positive. The negative width is
        // returned too and moves the caller's clip further right.
        const int width = Graph::Easing(-20, 80, 8, frame_ - UNROLL, 0),
                  left = SCROLL_RIGHT - width;
        if (width > 0) {
            // The paper is laid in pieces of 8 and rarely comes out even, so the clip cuts the
            // rest. At width 80 they start at 77, 85 and so on up to 157, while the clip ends at
            // 159.
            const ClipScope between(g, left - 1, 0, width + 2, 240);
            for (int x = left - 1; x <= SCROLL_RIGHT; x += PAPER_WIDTH) piece(PAPER, x);
        }
        // The rollers come after the paper and outside its clip, so they cover its ends uncut.
        piece(RIGHT_ROLLER, SCROLL_RIGHT);
        piece(LEFT_ROLLER, left);
        return width;
    }

    const std::string title_, text_;
    Ref<ResourceManager> pictures_;
};

class NewFacility final : public Announcement {
public:
    // Keeps a reference, so the model must outlive the window. TextFor() is static because it runs
    // for the base's arguments, before model_ is set.
    explicit NewFacility(const ChipModel& model)
        : Announcement(TYPE_NEW_BUILD, "新しい施設", TextFor(model)), model_(model) {}

private:
    /// Of what is built from a stock, another piece may come: that isn't "newly".
    static std::string TextFor(const ChipModel& model) {
        const std::string text = LT("<co=3c64c8><0></co>が<br>建築可能になりました!!", model.name_);
        return model.Check(ChipModel::FLAG_UNIQUE) ? text : LT("新たに") + text;
    }

    void DrawSubject(Graphics& g) override {
        const int frame = std::max(model_.frame_, 0);
        const int columns = model_.GetWidthNum(frame), rows = model_.GetHeightNum(frame);
        // The anchor moves with the shape of the ground plan: 2 by 2 gives x 85 and y 97, 2 by 3
        // gives 70 and 112, 3 by 3 gives 85 and 126. Nine cells are tested first, as they are also
        // more than five.
        const int x = columns == rows ? 85 : columns < rows ? 70 : 100;
        const int y = columns * rows == 9 ? 126 : columns * rows > 5 ? 112 : 97;
        DrawModelWithin(g, model_, frame, x, y, PAPER_AREA);
    }

    const ChipModel& model_;
};

class NewVillager final : public Announcement {
public:
    // The name goes into the text and only the id is kept, so the drawing doesn't refer to the
    // villager any more.
    explicit NewVillager(const Character& chara)
        : Announcement(TYPE_NEW_VILLAGE, "新しい村人",
                       LT("<co=3c64c8><0></co>さんが<br>里の仲間になりました!!", chara.name_)),
          chara_(chara.id_) {}

private:
    void DrawSubject(Graphics& g) override {
        constexpr int WALK = AppData::RESBODY_WALK_R;
        toolkit::DrawHuman(g, 115, 126, WALK, apdat_->GetBodyFrame(WALK, loopCounter_), chara_);
        toolkit::DrawFukidashi(g, 115, 91, AppData::FUKIDASHI_YOROSIKU, loopCounter_);
    }

    const int chara_;
};

/// Its icon leaps up over whoever sells it, and sparkles.
class NewItem final : public Announcement {
public:
    NewItem(int type, std::string title, std::string text, const ItemData& item)
        : Announcement(type, std::move(title), std::move(text)), item_(item) {}

private:
    void DrawSubject(Graphics& g) override {
        // Equipment is shown with the shopkeeper, goods with the first facility that sells them.
        // Goods without such a facility show the icon alone, and the size check keeps the list
        // from being read when it is empty.
        if (type_ == TYPE_NEW_EQUIP) {
            toolkit::DrawResident(g, 95, 126, AppData::RESRESIDENT_SEB_TALK_R, frame_,
                                  apdat_->characters_[AppData::CHARA_SHOP]->talk_);
        } else if (item_.saleFacility_.size() > 0) {
            // The scope ends with this branch, so the icon below is drawn in the normal mode
            // again.
            const RenderModeScope faint(g, Graphics::OP_ADD, 100, 155);
            const ChipModel& shop = *apdat_->chipModels_[item_.saleFacility_[0]];
            DrawModelWithin(g, shop, std::max(shop.frame_, 0), 70, 106, PAPER_AREA);
        }
        ResourceManager& common = *apdat_->resCom_;
        // The icon rises from y 111 to 81, starting at frame_ 20, when the scroll has had 7 frames
        // to open. The sparkle counts from SHOWN and is negative before it, hence the check at
        // both ends.
        const int y = Graph::Easing(111, 81, 8, frame_ - 20, 80), sparkle = frame_ - SHOWN;
        common.DrawSebAnchor(g, 115, y, AppData::RESCOM_SEB_ICON, item_.GetIcon(),
                             Graphics::ANCHOR_CENTER);
        if (sparkle >= 0 && sparkle < common.seb[AppData::RESCOM_SEB_FIREWORKS]->GetMaxFrame()) {
            common.DrawSeb(g, 115, y + 7, AppData::RESCOM_SEB_FIREWORKS, sparkle);
        }
    }

    const ItemData& item_;
};

}  // namespace

Ref<SubForm> Announce(ChipModel& model) { return Open(MakeRef<NewFacility>(model)); }

Ref<SubForm> Announce(Character& villager) { return Open(MakeRef<NewVillager>(villager)); }

Ref<SubForm> AnnounceGoods(ItemData& goods) {
    return Open(MakeRef<NewItem>(
        SubForm::TYPE_NEW_GOODS, "新しい商品",
        SubForm::LT("<co=3c64c8><0></co>が<br>販売可能になりました!!", goods.name_), goods));
}

Ref<SubForm> AnnounceEquip(ItemData& equipment) {
    // The slot name and the item's name are joined by a tab below: the first fills <0>, the second
    // <1>.
    const std::string& slot = Character::EQUIPNAME_LONG2[equipment.GetEquipPosition()];
    return Open(MakeRef<NewItem>(SubForm::TYPE_NEW_EQUIP, "新しい装備",
                                 SubForm::LT("<0> <co=3c64c8><1></co> が<br>購入可能になりました!!",
                                             slot + "\t" + equipment.name_),
                                 equipment));
}

}  // namespace vadrin::form
