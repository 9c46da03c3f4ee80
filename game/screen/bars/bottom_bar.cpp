/*
 * Paints the strip along the bottom edge of the game view. Draw picks one method by the state of
 * the screen: with a tool in hand one of the four tool methods, in the main state Describe, which
 * picks again by land and building. The plate goes down before any text or figure, as it would
 * cover them otherwise. Texts pass through Say or Offer to Write, which fits them into a given
 * room. Positions are laid out for a bar 240 wide, and Spread stretches some of them to the real
 * width.
 */
#include "game/screen/bars/bottom_bar.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/screen/game_form.h"
#include "game/screen/hands/placement.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/gauges.h"
#include "game/toolkit/plates.h"
#include "game/toolkit/sprites.h"
#include "game/village/map.h"
#include "game/village/people/human.h"

namespace vadrin::form {

namespace {

using F = MyFormBase;

// The Say without a room, in the header, takes 16 off the width, which is this margin twice. The
// two have to change together.
constexpr int MARGIN = 8;
// WARNING is more than a colour: Write compares with it and puts a slip under the text.
constexpr int32_t LABEL = Graphics::Argb(0xFFC8FFFF), AFFORDABLE = Graphics::Argb(0xFF00C8C8),
                  WARNING = Graphics::Argb(0xFFC80000);
constexpr int LEFT = Graphics::ANCHOR_LEFT, CENTER = Graphics::ANCHOR_CENTER,
              RIGHT = Graphics::ANCHOR_RIGHT;

}  // namespace

BottomBar::BottomBar(Graphics& g, const GameForm& screen)
    : g_(g), screen_(screen), game_(Game()), left_(GameView::GetSideSoftWidth()) {
    GameView& view = *GameView::GetInstance();
    // The width never falls below the 240 of the layout. A view of 400 with sides of 30 gives 340;
    // one of 260 with sides of 20 would give 220 and gets 240, so the bar runs over the right
    // side.
    width_ = std::max(view.GetGameWidth() - 2 * left_, 240);
    bottom_ = view.GetGameHeight();
    // The plate begins HEIGHT, 22, above the bottom, so this is 6 below its upper edge.
    textY_ = bottom_ - 16;
}

bool BottomBar::Draw(Ptr<const MapChip> touched) {
    if (screen_.state_ == GameForm::STATE_MAIN) return screen_.Active() && Describe(touched);
    if (!screen_.HoldsTool()) return false;
    Plate();
    switch (screen_.state_) {
        case GameForm::STATE_BUILD: DrawBuild(); break;
        case GameForm::STATE_BUILD_ROAD: DrawRoad(); break;
        case GameForm::STATE_DESTRUCT: DrawDestruct(); break;
        // Any other state that holds a tool lands here, so a new tool needs a case of its own
        // above.
        default: DrawReplace(); break;
    }
    return true;
}

// ---- With a tool

Ptr<MapChip> BottomBar::PermittedCell() const {
    // Null means either that there is no cell at the cursor or that the tool may not be used on
    // it; callers can't tell the two apart.
    const Ptr<MapChip> cell = screen_.GetCursorChip();
    return cell && screen_.tool_.IsPermitted(cell->xi_, cell->yi_) ? cell : nullptr;
}

void BottomBar::DrawBuild() {
    const Tool& tool = screen_.tool_;
    const ChipModel& model = *game_.chipModels_[tool.buildNo_];
    // As long as this wait runs, the message about the building takes the place of address, price
    // and refusal.
    if (tool.buildEffectWait_ > 0)
        return Say(
            F::LT(model.buildWait_ != 0 ? "<0>を建築中です" : "<0>を建築しました", model.name_));

    const auto [xi, yi] = screen_.GetCurCellLocation();
    const Ptr<MapChip> cell = PermittedCell();
    if (!cell) return Say(GetBuildImpossibleExplain(tool.GetBuildInfo(xi, yi)));
    // The tab parts the values for the two places in the text: "12\t7" gives 住所(12,7).
    Offer(F::LT("住所(<0>,<1>)", std::to_string(xi) + "\t" + std::to_string(yi)), model.price_);
    if (cell->GetModelType() == ChipModel::TYPE_HOUSE) DrawHouseResidentInfo(*cell);
}

void BottomBar::DrawHouseResidentInfo(const MapChip& house) {
    if (!house.GetBuilding()) return;
    const Ptr<Human> resident = house.GetBuilding()->human_;
    // Only this start moves with the width, to 92 at 240 and 138 at 360. The offsets from it, 36
    // and 80, stay as they are.
    const int x = Spread(92);
    const std::string name = resident ? resident->GetCharacter()->name_ : "空き家";
    Write(name, x + 36, AppData::CHARA_NAME_WIDTH, CENTER, Graphics::WHITE);
    if (resident)
        DrawHuman(g_, x + 80, textY_ + 14, AppData::RESBODY_BUSTUP, 0, resident->characterIndex_);
}

void BottomBar::DrawRoad() {
    const Tool& tool = screen_.tool_;
    if (tool.HasStart()) return Offer("どこまで敷きますか？", tool.GetBuildRoadPrice());
    Say(F::LT("どこから <0> を敷きますか？", game_.chipModels_[tool.buildNo_]->name_));
}

void BottomBar::DrawDestruct() {
    auto offer = [this](const std::string& text, int price) {
        // Offer leaves out the price only for -1, so a removal that costs nothing is turned into
        // that; otherwise it would show a price of 0.
        Offer(text, price > 0 ? price : -1);
    };
    if (screen_.tool_.HasStart())
        return offer("どこまで撤去しますか？", screen_.tool_.GetDestructRoadPrice());
    // Where nothing may be removed, the plate stays empty.
    if (const Ptr<MapChip> cell = PermittedCell())
        offer(F::LT("『<0>』を撤去", cell->GetModel()->name_), cell->GetModel()->removal_);
}

void BottomBar::DrawReplace() {
    const Tool& tool = screen_.tool_;
    const Ptr<MapChip> from = tool.GetReplaceFrom();
    // The first of two steps: until a building has been picked up, the cursor chooses which one.
    if (!from) {
        const Ptr<MapChip> cell = PermittedCell();
        if (!cell) return Say("どの施設を配置換えしますか？");
        return Offer(F::LT("『<0>』を配置替え", cell->GetModel()->name_),
                     AppData::BUILDCHANGE_COST);
    }
    if (const auto [xi, yi] = screen_.GetCurCellLocation(); !tool.IsPermitted(xi, yi))
        return Say(GetBuildImpossibleExplain(tool.GetBuildInfo(xi, yi)));
    if (screen_.GetCursorChip() != from)
        return Offer("どこに配置しますか？", AppData::BUILDCHANGE_COST);
    // The cursor is still on the building's own cell. With the frame unchanged nothing would
    // happen yet, so it asks for a place; with another frame the building turns where it stands.
    // Neither shows a price.
    Say(tool.buildFrame_ == from->GetFrame() ? "どこに移動しますか？" : "その場で回転します");
}

// ---- Looking around

bool BottomBar::Describe(Ptr<const MapChip> touched) {
    const Map& map = *game_.map_;
    const int x = screen_.camera_.Cursor()[0], y = map.GetCursorY();
    const auto [xi, yi] = Map::GetCellLocation(x, y);
    const Ptr<TerritoryData> land = map.GetTerritory(xi, yi);
    // Land comes before buildings, so that nothing standing on unseen land is given away. The
    // notice appears only while the cursor's cell is within the visible part of the map, edges
    // included.
    if (land && land->state_ == TerritoryData::STATE_UNFINDED) {
        if (xi < map.mcViewLeft_ || xi > map.mcViewRight_) return false;
        if (yi < map.mcViewTop_ || yi > map.mcViewBottom_) return false;
        Plate();
        Say("この土地は見えていません");
        return true;
    }
    if (land && land->state_ == TerritoryData::STATE_FINDED) {
        DescribeLand(*land);
        return true;
    }

    // The land above was looked up by the cursor; the touched cell counts from here on. If it has
    // no building, the cursor's cell isn't asked instead.
    const Ptr<Building> building = touched ? touched->GetBuilding() : map.GetBuilding(x, y);
    // No building gives -1, which matches no case and ends in false. Houses are described even
    // while screen_.focus_ is set, shops and producers are not.
    const int type = building ? building->model_->type_ : -1;
    if (type == ChipModel::TYPE_HOUSE) {
        DescribeHouse(*building);
    } else if (type == ChipModel::TYPE_SHOP && !screen_.focus_) {
        DescribeShop(*building);
    } else if (type == ChipModel::TYPE_PRODUCT && !screen_.focus_) {
        DescribeProducer(*building);
    } else {
        return false;
    }
    return true;
}

void BottomBar::DescribeLand(const TerritoryData& land) {
    Plate();
    // The room ends 2 before the label at 110: at a width of 240 that is 110 - 8 - 2 = 100.
    Say(land.name_, Spread(110) - left_ - MARGIN - 2);
    Write("領主", Spread(110), 40, LEFT, LABEL);
    Write(game_.lordData_[land.lord_]->fname_, Spread(190) - (F::Jp() ? 0 : 10), 64, CENTER,
          Graphics::WHITE);
    const int x = Right() - 12, y = bottom_ - 2;
    // The general has a picture of his own, with talk_ as its frame; other rulers are drawn as
    // ordinary figures by their id.
    if (land.ruler_ == AppData::CHARA_GENERAL) {
        DrawResident(g_, x, y, AppData::RESRESIDENT_SEB_BUSTUP, 0,
                     game_.characters_[land.ruler_]->talk_);
    } else {
        DrawHuman(g_, x, y, AppData::RESBODY_BUSTUP, 0, land.ruler_);
    }
}

void BottomBar::DescribeShop(const Building& shop) {
    Plate();
    // Has to be settled before the item is fetched, as -1 is no row. The name gets half the width
    // and the notice a third, so they can't meet.
    if (shop.saleItem_ == -1) {
        Say(shop.model_->name_, width_ / 2);
        return Write("営業停止中", Right() - 10, width_ / 3, RIGHT, WARNING);
    }
    const ItemData& item = *game_.itemData_[shop.saleItem_];
    const int gaugeX = left_ + 98;
    game_.resCom_->DrawSeb(g_, left_ + 2, bottom_ - 17, AppData::RESCOM_SEB_ICON, item.icon_);
    // The name starts at 23 and has 98 - 25 = 73 of room, so it ends 2 before the gauge.
    Write(item.name_, left_ + 23, gaugeX - left_ - 25, LEFT, Graphics::WHITE);
    Stock(shop, gaugeX, item);
}

void BottomBar::DescribeProducer(const Building& producer) {
    Plate();
    if (producer.GetProductItem() == -1) return Say(producer.model_->name_);
    const ItemData& item = *game_.itemData_[producer.GetProductItem()];
    // Centred on 44 with a room of 80, the name covers 4 to 84, just short of the gauge at 85.
    Write(item.name_, left_ + 44, 80, CENTER, Graphics::WHITE);
    Stock(producer, left_ + (F::Jp() ? 85 : 95), item);
}

void BottomBar::DescribeHouse(const Building& house) {
    Plate();
    Say(house.model_->name_, Spread(100) - left_ - MARGIN - 2);
    Write("住民", Spread(100), 48, LEFT, LABEL);
    const Ptr<Human> resident = house.human_;
    Write(resident ? resident->GetCharacter()->name_ : "------", Spread(181),
          AppData::CHARA_NAME_WIDTH, CENTER, Graphics::WHITE);
    // An empty house keeps the dashes and gets no figure.
    if (!resident) return;
    DrawHuman(g_, Right() - 12, bottom_ - 2, AppData::RESBODY_BUSTUP, 0, resident->characterIndex_);
}

// ---- Pieces

void BottomBar::Plate() {
    const Seb& plate = *game_.resGame_->seb[AppData::RESGAME_SEB_BTMBAR];
    DrawSebScale(g_, left_, bottom_ - HEIGHT, plate, 0, width_ + 1, HEIGHT + 1);
}

/// Other languages than Japanese are written smaller, and smaller still where they would not fit the room. What warns
/// has its right end at x.
void BottomBar::Write(std::string_view text, int x, int room, int anchor, int32_t color) {
    // The slip must be measured with the same format the text is drawn in, as the size depends on
    // text and room.
    const TextFormat format = F::LF("10,,+1", g_, text, room);
    // Drawn first, to lie under the text. It takes x as the right end whatever the anchor, so a
    // warning has to be written with RIGHT.
    if (color == WARNING) toolkit::DrawSlip(g_, x, textY_, g_.StringWidth(format, text));
    g_.DrawString(format, text, x, textY_, anchor, color);
}

void BottomBar::Say(std::string_view text, int room) {
    Write(text, left_ + MARGIN, room, LEFT, Graphics::WHITE);
}

/// A price of -1 is none.
void BottomBar::Offer(std::string_view text, int price) {
    constexpr int PRICE_ROOM = 56;
    if (price == -1) return Say(text);
    // At a width of 240 the text gets 240 - 16 - 56 = 168 and runs from 8 to 176; the price has
    // 176 to 232.
    Say(text, width_ - 2 * MARGIN - PRICE_ROOM);
    Write(F::YEN(price), Right() - MARGIN, PRICE_ROOM, RIGHT,
          game_.CheckMoney(price) ? AFFORDABLE : WARNING);
}

/// How much there is of it, and what one costs.
void BottomBar::Stock(const Building& building, int x, const ItemData& item) {
    // The gauge grows with the bar, from 100 at a width of 240 to 150 at 360.
    DrawRankingGauge(g_, x, bottom_ - 15, 100 * width_ / 240, building.GetStockTotal(),
                     building.GetStockMax(), 0);
    DrawMoney(g_, Right() - MARGIN, bottom_ - 14, item.price_, RIGHT);
}

}  // namespace vadrin::form
