/*
 * Builds the main menu of the village and the menus beside it, and turns a chosen entry into a
 * window. Menu asks AddEntries for the rows at each opening and hands the picked one to Choose,
 * which either pushes a further menu or opens a window and then clears the menus away. A SubMenu
 * keeps a reference to the menu that opened it and takes its position from there, so that parent
 * has to outlive it. GetResearch reads the running research from the save; it decides what the
 * laboratory's entry opens and feeds the bar drawn beside that entry.
 */
#include "game/menus/menu/main_menu.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/text_layout.h"
#include "game/menus/office/rank_form.h"
#include "game/menus/windows.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/sprites.h"
#include "game/village/people/arrivals.h"
#include "game/village/wares.h"

namespace vadrin::form {

namespace {

// Stops at the first row that passes the test. An empty table gives false.
template <class Row, class Test>
bool Any(const Table<Row>& rows, Test test) {
    for (const Row& row : rows) {
        if (test(row)) return true;
    }
    return false;
}

/// Something behind this entry has not been looked at yet.
bool HasNews(const AppData& game, int id) {
    switch (id) {
        case Menu::MENU_BUILD:
            return Any(game.chipModels_, [](const ChipModel& model) { return model.new_; });
        case Menu::MENU_LAB:
            return Any(game.itemData_, [](const ItemData& item) {
                // An item with a labTimeMax_ of -1 raises no mark here, even if it is new and
                // found.
                return item.new_ && item.state_ == ItemData::STATE_FINDED && item.labTimeMax_ != -1;
            });
        case Menu::MENU_SHOP:
            return Any(game.itemData_,
                       [](const ItemData& item) { return item.new_ && IsOnSale(item); });
        case Menu::MENU_GENERAL:
            // The marks of the soldier types lie one after another in the save, so the type serves
            // as an offset from the first of them.
            for (int type = 0; type < LordData::SOLDIERTYPE_END; ++type) {
                if (game.save_->ints[AppData::SAVEI_CORPS_SWORD_NEW + type] == 1) return true;
            }
            return false;
        default: return false;
    }
}

// MENU_BUILD has no case of its own and takes its icon from the default, as does an id that is not
// listed here.
int IconOf(int id) {
    switch (id) {
        case Menu::MENU_SYSTEM: return AppData::ICON_SYSTEM;
        case Menu::MENU_INFO: return AppData::ICON_INFO;
        case Menu::MENU_PERSON: return AppData::ICON_STAFF;
        case Menu::MENU_SHOP: return AppData::ICON_SHOP;
        case Menu::MENU_LAB: return AppData::ICON_LAB;
        case Menu::MENU_GENERAL: return AppData::ICON_GENERAL;
        default: return AppData::ICON_BUILD;
    }
}

// The percentage is text without its sign; DrawResearch adds the sign itself.
struct Research {
    std::string name, percent;
};

std::optional<Research> GetResearch(const AppData& game) {
    const int id = game.save_->ints[AppData::SAVEI_RESEARCH_ITEM];
    // The save holds -1 while no research runs. The test has to come before the id is used as an
    // index.
    if (id == -1) return std::nullopt;
    const ItemData& item = *game.itemData_[id];
    // The 64-bit type keeps the product with 100 below from overflowing an int.
    const int64_t spent = game.save_->ints[AppData::SAVEI_RESEARCH_TIME];
    // The fraction is cut off: 50 spent of 120 gives 5000 / 120 = 41. A time of 0 shows 0 and
    // avoids a division by zero.
    return Research{item.name_,
                    std::to_string(item.labTimeMax_ == 0 ? 0 : spent * 100 / item.labTimeMax_)};
}

class InfoMenu final : public SubMenu {
public:
    explicit InfoMenu(const Menu& parent) : SubMenu(TYPE_INFO_MENU, parent) {}

private:
    void AddEntries() override {
        for (int id : {MENU_MATERIAL, MENU_FACILITY_LIST, MENU_VILLAGE, MENU_REPORT}) AddMenu(id);
        // With no animals the entry is still listed, but disabled.
        AddMenu(MENU_ANIMAL, apdat_->GetAnimalList().size() > 0);
    }

    void Choose(Entry entry) override {
        if (entry.id == MENU_MATERIAL) OpenMaterials();
        if (entry.id == MENU_FACILITY_LIST) OpenFacilityGroups();
        if (entry.id == MENU_VILLAGE) OpenVillage();
        if (entry.id == MENU_REPORT) OpenReport();
        if (entry.id == MENU_ANIMAL && entry.enabled) OpenAnimals();
        RemoveAllMenuForms();
    }
};

class SystemMenu final : public SubMenu {
public:
    explicit SystemMenu(const Menu& parent) : SubMenu(TYPE_SYSTEM_MENU, parent) {}

private:
    void AddEntries() override {
        for (int id : {MENU_SAVE, MENU_CONFIG, MENU_TUTORIAL, MENU_RANKING, MENU_EXIT}) AddMenu(id);
    }

    void Choose(Entry entry) override {
        // This returns before the menus are removed, because the answer comes back to this menu:
        // Menu::Step reads it and calls Confirmed.
        if (entry.id == MENU_EXIT) return Ask("ゲームを終了します");
        if (entry.id == MENU_SAVE) OpenSave();
        if (entry.id == MENU_CONFIG) OpenSettings();
        if (entry.id == MENU_TUTORIAL) OpenManual();
        if (entry.id == MENU_RANKING) Push(MakeRef<RankForm>());
        RemoveAllMenuForms();
    }

    void Confirmed() override {
        formMan_->ProcessEvent(AppEventType::Exit);  // while the village can still save
        formMan_->RemoveAllForms();
    }

    SoftLabels Labels() const override {
        SoftLabels labels = SubMenu::Labels();
        // Menu::FrameMenu opens this address on SOFT_SITE, so without an address the left key
        // loses its label.
        if (Config::URL_SITE.empty()) labels.left = AppData::SOFT_NONE;
        return labels;
    }
};

class PersonMenu final : public SubMenu {
public:
    explicit PersonMenu(const Menu& parent) : SubMenu(TYPE_PERSON_MENU, parent) {}

private:
    void AddEntries() override {
        for (int id : {MENU_STATUS, MENU_EQUIP, MENU_TRAINING}) AddMenu(id);
        // Enabled as soon as one character passes CanRecruit.
        AddMenu(MENU_EMPLOY, Any(apdat_->characters_, CanRecruit));
    }

    void Choose(Entry entry) override {
        // A disabled entry changes nothing, and the menus stay open.
        if (!entry.enabled) return;
        if (entry.id == MENU_STATUS) OpenPeople(PeopleFor::STATUS);
        if (entry.id == MENU_EQUIP) OpenPeople(PeopleFor::EQUIPMENT);
        if (entry.id == MENU_TRAINING) OpenPeople(PeopleFor::TRAINING);
        if (entry.id == MENU_EMPLOY) OpenRecruits();
        RemoveAllMenuForms();
    }
};

}  // namespace

// ---- The main menu

Ref<SubForm> MakeMainMenu() { return MakeRef<MainMenu>(); }

void MainMenu::AddEntries() {
    const bool shop = apdat_->Check(AppData::FLAG_SHOP);
    AddMenu(MENU_BUILD);
    AddMenu(MENU_PERSON);
    // The laboratory needs both flags; its own flag without that of the shop adds no entry.
    if (shop && apdat_->Check(AppData::FLAG_LAB)) AddMenu(MENU_LAB);
    if (shop) AddMenu(MENU_SHOP);
    if (apdat_->Check(AppData::FLAG_MAP)) AddMenu(MENU_GENERAL);
    AddMenu(MENU_INFO);
    AddMenu(MENU_SYSTEM);
}

/// A window opens above the menus first; when they have gone, it stands directly over the village.
void MainMenu::Choose(Entry entry) {
    switch (entry.id) {
        // The menus opened here refer to this one and lie above it, so these cases return and skip
        // the removal at the end.
        case MENU_SYSTEM: Push(MakeRef<SystemMenu>(*this)); return;
        case MENU_INFO: Push(MakeRef<InfoMenu>(*this)); return;
        case MENU_PERSON: Push(MakeRef<PersonMenu>(*this)); return;
        case MENU_BUILD: OpenBuild(); break;
        case MENU_SHOP: OpenShop(); break;
        case MENU_LAB: OpenResearch(); break;
        case MENU_GENERAL: OpenSoldierPowerUp(); break;
    }
    RemoveAllMenuForms();
}

void MainMenu::OpenResearch() {
    if (const std::optional<Research> running = GetResearch(*apdat_)) {
        // The event takes a single string: the name, a tab, then the percentage, such as 41.
        apdat_->ExecEvent(AppData::EVENT_RESEARCH_NOW, running->name + "\t" + running->percent);
    } else {
        OpenLaboratory();
    }
}

void MainMenu::CheckOtherKeys() {
    if (!apdat_->IsPushSoftLabel(AppData::SOFT_SAVE)) return;
    OpenSave();
    RemoveAllMenuForms();
}

void MainMenu::UpdateMenuLayout() {
    // With all seven entries the tall rows need 25 + 7 * 26 = 207. A free height of 200 therefore
    // gives the lower rows.
    const bool fits = GetFreeHeight() >= y_ + GetEntries().Size() * MENUHEIGHT_L;
    menuHeight_ = fits ? MENUHEIGHT_L : MENUHEIGHT_M;
}

void MainMenu::Paint(Graphics& g) {
    if (Active()) DrawResearch(g);
    Menu::Paint(g);
}

void MainMenu::Decorate(Graphics& g, int id, int x, int y) {
    ResourceManager& common = *apdat_->resCom_;
    const bool tall = menuHeight_ == MENUHEIGHT_L;
    const int size = tall ? 19 : 17;
    toolkit::DrawSebScale(g, x + 4, y + 4, *common.seb[AppData::RESCOM_SEB_ICON], IconOf(id), size,
                          size);
    if (HasNews(*apdat_, id)) common.DrawSeb(g, x + 2, y + (tall ? 4 : 3), AppData::RESCOM_SEB_NEW);
}

/// A bar beside the laboratory's entry tells how far the research has come.
void MainMenu::DrawResearch(Graphics& g) const {
    const std::optional<Research> research = GetResearch(*apdat_);
    const Vector<Entry>& entries = GetEntries();
    // The entry is missing until the shop and the laboratory are both there, and then no bar is
    // drawn.
    const auto lab = std::ranges::find(entries, MENU_LAB, &Entry::id);
    if (!research || lab == entries.end()) return;

    const int viewWidth = view_->GetGameWidth();
    // A view 240 wide gives x 85 and a bar of 240 - 85 - 8 = 147; one 320 wide gives x 90 and the
    // full 161.
    const int x = viewWidth > 240 ? 90 : 85, width = std::min(161, viewWidth - x - 8);
    // The bar follows the entry's row: at index 2 with a row step of 25, y is 54.
    const int y = GetRowStep() * static_cast<int>(lab - entries.begin()) + 4;
    toolkit::DrawSebScale(g, x, y, *apdat_->resGame_->seb[AppData::RESGAME_SEB_MENUPRGBAR], 0,
                          width, -1);
    const FontScope small(g, 10);
    TextLayout::Draw(LF("10"), g, LT(research->name) + " " + research->percent + "%", x + 4, y + 4,
                     width - 8, 12, Graphics::WHITE, 0,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

// ---- The menus beside it

SubMenu::SubMenu(int type, const Menu& parent)
    : Menu(type, parent.x_ + 81, parent.y_),
      submenuParent_(parent),
      submenuIndex_(parent.select_) {}

// The row height is chosen by the number of entries in the parent, not by this menu's own.
void SubMenu::UpdateMenuLayout() {
    const int parentHeight = submenuParent_.GetEntries().Size() * (MENUHEIGHT_L - 1);
    const bool fits = GetFreeHeight() >= submenuParent_.y_ + parentHeight;
    menuHeight_ = fits ? MENUHEIGHT_L : MENUHEIGHT_M;
    // This comes last because GetRowStep depends on the height just set. With the parent at y 25,
    // index 2 and a step of 25, the first row stands at 75.
    y_ = submenuParent_.y_ + GetRowStep() * submenuIndex_;
}

}  // namespace vadrin::form
