// What people can do, what they cost and how their figures are put together.
#include <gtest/gtest.h>

#include "tests/game/game_host.h"

namespace vadrin {
namespace {

/// A villager with these values, whatever he wears.
std::unique_ptr<Character> Villager(const std::map<int, std::string>& cells = {}) {
    // These defaults fill the columns that the tests don't care about. In column 20 the first
    // number of each pair is the value they reckon with, such as health 100 and defence 20.
    std::map<int, std::string> all{{7, "-1"},          {13, "-1"},
                                   {15, "-1"},         {16, "-1,-1,-1,-1,-1"},
                                   {19, "1"},          {20, "100,300&9,90&6,90&50,90&10,10&20,20"},
                                   {21, "-1,1,2,3"},   {22, ""},
                                   {23, "-1,-1,-1,-1"}};
    // The caller's cells come last and so win over the defaults.
    for (const auto& [column, text] : cells) all[column] = text;
    auto chara = MakeRow<Character>(0, TableText(37, all));
    // Without this the villager would have only the texts of his row and not the state that the
    // tests look at.
    chara->NewGame();
    return chara;
}

/// A table with these lines in place of the game's own.
template <class Row>
Table<Row> Rows(int columns, const std::vector<std::map<int, std::string>>& lines) {
    std::vector<std::unique_ptr<Row>> rows;
    for (const auto& cells : lines) {
        // Each row gets its position as its number, which is how items, skills and pictures refer
        // to each other below.
        rows.push_back(MakeRow<Row>(static_cast<int>(rows.size()), TableText(columns, cells)));
    }
    return Table<Row>(std::move(rows));
}

TEST(People, Costs) {
    AppData& game = NewGame();
    auto chara = Villager({{18, "450"}});
    // Level 30 is the highest: its -1 says that there is nothing left to pay for.
    for (const auto& [level, cost] :
         {std::pair{1, 200}, {10, 1390}, {20, 4020}, {29, 5820}, {30, -1}}) {
        chara->level_ = level;
        EXPECT_EQ(chara->GetLevelUpCost(), cost) << "level " << level;
    }
    // The price grows by 10 with each villager employed, up to his own price in column 18: 200 +
    // 10 * 10 = 300, 200 + 25 * 10 = 450, and it is still 450 with 90.
    for (const auto& [employed, cost] : {std::pair{0, 200}, {10, 300}, {25, 450}, {90, 450}}) {
        game.save_->ints[AppData::SAVEI_EMPLOY_COUNT] = employed;
        EXPECT_EQ(chara->GetCost(), cost) << employed << " employed";
    }
}

TEST(People, ValuesWithEquipmentAndSkill) {
    AppData& game = NewGame();
    // Column 16 is the kind of weapon. The last two numbers of column 26 add to offence and
    // defence: 6 and 1 for the sword, 6 and 0 for the bow.
    game.itemData_ =
        Rows<ItemData>(36, {{{1, "1"}, {16, "1"}, {26, "0,0,0,0,6,1"}},             // sword
                            {{1, "1"}, {16, "3"}, {26, "0,0,0,0,6,0"}, {24, "5"}},  // bow
                            {{1, "4"}, {27, "1,2"}, {26, "0,0,0,0,0,0"}}});         // horse
    // Skill 0 raises offence by 20 percent, skill 1 adds a flat 7 to defence.
    game.skillData_ = Rows<SkillData>(7, {{{1, "0"}, {3, "20"}}, {{1, "1"}, {3, "7"}}});

    auto chara = Villager();
    // Guard 40 of defence 20 and health 100: 100 - 100 * 100 / (45 + 120)
    EXPECT_EQ(chara->GetGuardRatio(), 40);
    // Health over the share of a blow that gets through: 100 * 100 / (100 - 40) is 166 in whole
    // numbers.
    EXPECT_EQ(chara->GetDurability(), 166);
    chara->status_[Character::STATUS_HP] = chara->status_[Character::STATUS_DEFENSE] = 0;
    // The guard stops at 99, so the share that gets through never falls to zero, by which the
    // durability couldn't be divided.
    EXPECT_EQ(chara->GetGuardRatio(), 99);
    EXPECT_EQ(chara->GetDurability(), 0);

    // A new villager, because the values of the last one were set to zero.
    chara = Villager();
    chara->skill_ = 0;
    chara->equip_ = {0, -1, -1, -1};
    // Half of the skill with the weapon counts, rounded down: 10 + 4 + 6 = 20, and 20 percent more
    // is 24. With the bow it is 10 + 3 + 6 = 19, which gives 22.
    EXPECT_EQ(chara->GetStatus(Character::STATUS_OFFENSE), (10 + 9 / 2 + 6) * 120 / 100);
    EXPECT_EQ(chara->GetEquipTest(Character::EQUIP_ARMS, 1)[Character::STATUS_OFFENSE],
              (10 + 6 / 2 + 6) * 120 / 100);
    EXPECT_EQ(chara->equip_[Character::EQUIP_ARMS], 0) << "the test has changed the equipment";
    chara->skill_ = 1;
    EXPECT_EQ(chara->GetStatus(Character::STATUS_DEFENSE), 20 + 7 + 1);
    chara->type_ = Character::TYPE_TRAVELER;
    EXPECT_EQ(chara->GetStatus(Character::STATUS_DEFENSE), 20)
        << "travellers fight with bare values";

    // A horse makes a rider of whoever fights from near
    game.characters_[2]->flag_ = Character::FLAG_RIDE;
    // The same horse makes cavalry of a swordsman but leaves an archer an archer.
    chara->equip_ = {0, -1, -1, 2};
    EXPECT_EQ(chara->GetSoldierType(), LordData::SOLDIERTYPE_CAVALRY);
    chara->equip_ = {1, -1, -1, 2};
    EXPECT_EQ(chara->GetSoldierType(), LordData::SOLDIERTYPE_BOW);
}

TEST(People, EquipmentComesFromTheStore) {
    AppData& game = NewGame();
    auto chara = Villager();
    // A stock of one shows both directions: putting the item on takes it out of the store, and -1
    // takes it off and gives it back.
    game.itemData_[0]->stock_ = 1;
    chara->SetEquip(Character::EQUIP_ARMS, 0);
    EXPECT_EQ(game.itemData_[0]->stock_, 0);
    chara->SetEquip(Character::EQUIP_ARMS, -1);
    EXPECT_EQ(game.itemData_[0]->stock_, 1);
}

TEST(People, TheFigureShowsWhatIsOnTop) {
    AppData& game = NewGame();
    // resource, image, offset on antlers, replaces, layer, order, flag
    auto picture = [](const char* resource, const char* image, const char* replaces,
                      const char* layer, const char* order, const char* flag = "0") {
        // Column 3, the offset on antlers, is left out, as no case here needs it.
        return std::map<int, std::string>{{1, resource}, {2, image}, {4, replaces},
                                          {5, layer},    {6, order}, {7, flag}};
    };
    game.equipImageData_ =
        Rows<EquipImageData>(8, {picture("1", "10", "0", "3", "5"),       // 0 a headband
                                 picture("2", "11", "0", "4", "0"),       // 1 a shirt
                                 picture("1", "12", "1", "3", "3", "1"),  // 2 a helmet
                                 picture("1", "13", "0", "3", "-10"),     // 3 its neck guard
                                 picture("1", "14", "0", "3", "-9")});    // 4 and a lining
    game.itemData_ = Rows<ItemData>(36, {{{1, "2"}, {25, "2,3,4"}, {26, "0,0,0,0,0,0"}}});
    auto chara = Villager({{15, "0"}, {22, "0,-1,1"}});
    const int own = Character::RESOURCE_OWN << 24;
    // Each number packs the resource from bit 24 and the image from bit 8. The list runs from the
    // bottom up, so the headband follows the bare head that it lies on.
    EXPECT_EQ(chara->renderInfo_[Character::RENDER_HEAD], (Ints{own, 1 << 24 | 10 << 8}));
    EXPECT_EQ(chara->renderInfo_[Character::RENDER_BODY], (Ints{2 << 24 | 11 << 8}));

    // The helmet replaces the headband and hides what lies below it, but for the deepest; the mark of headgear
    // changes sides
    chara->SetEquip(Character::EQUIP_HELM, 0);
    // Of the helmet's three pictures the neck guard with order -10 is the deepest and stays, while
    // the lining at -9 is hidden. The helmet's row carries the mark, yet the lowest bit is set on
    // the neck guard.
    EXPECT_EQ(chara->renderInfo_[Character::RENDER_HEAD],
              (Ints{1 << 24 | 13 << 8 | 1, 1 << 24 | 12 << 8}));
    EXPECT_EQ(chara->renderId_[Character::RENDER_HEAD], (Ints{3, 2}));
    // A helmet changes the head alone; the shirt has to remain as it was.
    EXPECT_EQ(chara->renderInfo_[Character::RENDER_BODY], (Ints{2 << 24 | 11 << 8}));
}

TEST(People, SkillsAreLearntUntilThePlayerChooses) {
    NewGame();
    auto chara = Villager();
    // The entry at index i belongs to level 1 + i, so the skills 1, 2 and 3 of column 21 come at
    // levels 4, 7 and 10.
    const Ints learnt{-1, -1, -1, 1, -1, -1, 2, -1, -1, 3, -1};
    for (int i = 0; i < learnt.Length(); ++i) EXPECT_EQ(chara->GetAcquireSkill(1 + i), learnt[i]);
    chara->changeSkill_ = true;
    // Level 4 gave skill 1 a moment ago; once the player has chosen for himself, it gives none.
    EXPECT_EQ(chara->GetAcquireSkill(4), -1);
}

TEST(People, ACopyTakesTheNatureAndKeepsTheRole) {
    NewGame();
    auto chara = Villager({{24, "3"}, {36, "66"}});
    auto other = Villager({{2, "0"}, {15, "7"}, {18, "900"}, {24, "0"}});
    chara->TakeCopy(*other, "おはなさん");
    EXPECT_EQ(chara->name_, "おはなさん");
    // The short name is the first two characters of the new name. In UTF-8 each takes three bytes,
    // so it can't be cut by bytes.
    EXPECT_EQ(chara->omit_, "おは");
    EXPECT_EQ(chara->head_, 7);
    EXPECT_EQ(chara->cost_, 900);
    // The other one has 0 in column 24. The 3 is his own and survives the copy, while head and
    // cost are taken over.
    EXPECT_EQ(chara->timing_, 3);
    EXPECT_TRUE(chara->Check(Character::FLAG_MAKE));
}

TEST(People, WhoIsMetIsRemembered) {
    AppData& game = NewGame();
    Character& villager = *game.characters_[12];
    // A reference into the system save, so the checks below see each change at once. The marks are
    // indexed by character number.
    Bytes& met = *game.sysSave_->bins[AppData::SYSSAVEB_CHARAS];
    ASSERT_EQ(villager.type_, Character::TYPE_VILLAGER);
    villager.ChangeState(Character::STATE_FINDED);
    // To be found is not yet to be met: the mark is set only when he comes to live in the village.
    EXPECT_EQ(met[12], 0);
    villager.ChangeState(Character::STATE_VILLAGE);
    EXPECT_EQ(met[12], 1);
    EXPECT_EQ(villager.formation_, Character::FORMATION_MIDDLE);
}

}  // namespace
}  // namespace vadrin
