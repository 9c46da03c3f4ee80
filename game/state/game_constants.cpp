// The tables of the code itself.
#include "game/state/game_constants.h"

#include "game/state/resource_ids.h"

namespace vadrin::main {

// In the order of the SOFT_ constants, which are the indexes.
const Array<std::string> GameConstants::softLabels_{
    "",     "終了", "戻る", "セーブ", "メニュー", "ｻｲﾄ",  "捕捉", "詳細", "外す", "改名",
    "回転", "切替", "省略", "地図",   "ｽﾃｰﾀｽ",    "説明", "順番", "部隊", "中止"};

const Array<std::string> GameConstants::REPORTTEXT{"商品",   "合戦",   "施設",   "お店",
                                                   "維持費", "人件費", "開発費", "その他"};
// Bits of REPORTFLAG_: goods show as income only, battle and the last category in both columns,
// the rest as expense only.
const Ints GameConstants::REPORTFLAGS{1, 3, 2, 2, 2, 2, 2, 3};

// Rows follow FUKIDASHI_. The three with a warning are those for no house, no road and sold out.
const Ints2 GameConstants::FUKIDASHIPARAM{{1, 0}, {0, 0}, {0, 0}, {1, 1}, {1, 1},
                                          {1, 1}, {0, 0}, {0, 0}, {1, 0}, {2, 0},
                                          {3, 0}, {2, 0}, {3, 0}, {2, 0}, {3, 0}};
const Array<std::string> GameConstants::FUKIDASHITEXT{
    "完了", "出来た", "ふー", "家が無い…", "道が無い…", "売り切れ", "よろしく", "とう!!",
    "発見", "回復",   "回復", "生産",      "生産",      "販売",     "販売"};

const Array<std::string> GameConstants::TECKNAME{"刀", "槍", "弓", "鉄砲 ", "道具", "甲冑"};
// Place in the list to TECH_ id: the second line shows 3, the gun, and the third 1, the spear.
const Ints GameConstants::TECKORDER{0, 3, 1, 4, 2, 5};
const Ints GameConstants::technologyMax_{4, 4, 4, 4, 4, 5};
const Ints GameConstants::technologyIcon_{25, 26, 27, 28, 29, 30};

const Ints2 GameConstants::DIRECT3{{0, 1}, {0, -1}, {1, 0}, {-1, 0}};
// Belongs to DIRECT3 row by row: its first step, down, is direction 2. Reordering one table means
// reordering the other.
const Ints GameConstants::DIRECT3_DIR{2, 0, 1, 3};
const Ints2 GameConstants::DIRECT4{{1, -1}, {1, 1}, {-1, 1}, {-1, -1}};
const Ints3 GameConstants::QUEUE_OFFSET{{{0, 6}, {0, 2}, {0, -2}}, {{0, 4}, {0, 2}, {0, -2}}};

const Array<Array<std::string>> ResourceIds::RSFILENAMESS{
    {"system", "save1", "save2"},
    {"xls", "com", "title", "event", "sound", "resident", "season_chip", "chip", "map", "head",
     "game", "body", "battle", "gadget", "equip_action", "equip_normal", "stgobj", "world",
     "flag"}};

namespace {

// People turn in four animations; at war they only face right, also seen from behind, or left.
Ints2 MakeBodySets() {
    using R = ResourceIds;
    // The place in this list is the number of the set, and the war sets take over after it.
    const Ints resting{R::RESBODY_WALK_U, R::RESBODY_STAND_U, R::RESBODY_CARRY_U,
                       R::RESBODY_FUROSHIKI_WALK_U};
    Ints2 sets(R::BODYSET_B_BIRD + 1);
    for (int set = 0; set < sets.Length(); ++set) {
        if (set < resting.Length()) {
            const int up = resting[set];
            // Relies on the four animations of a set having consecutive ids, in the order up,
            // right, down, left.
            sets[set] = {up, up + 1, up + 2, up + 3};
        } else {
            // The set after BODYSET_B_HAND starts at RESBODY_B_HAND_R + 2. Up and right share the
            // first animation of its pair, down and left the second.
            const int right = R::RESBODY_B_HAND_R + (set - R::BODYSET_B_HAND) * 2;
            sets[set] = {right, right, right + 1, right + 1};
        }
    }
    return sets;
}

// Each row holds the BODYPARAM_ columns in order. Ids that no fill reaches keep an empty row,
// which must not be read by column.
Ints2 MakeBodyParams() {
    using R = ResourceIds;
    Ints2 params(R::RESBODY_B_BIRD_L + 1);
    // Both ends are included.
    auto fill = [&](int first, int last, const Ints& row) {
        for (int seb = first; seb <= last; ++seb) params[seb] = row;
    };
    fill(R::RESBODY_HEAD, R::RESBODY_BUSTUP2, {0, 1, -1, 2, 0, 0});
    fill(R::RESBODY_WALK_U, R::RESBODY_WALK_L, {0, 4, R::BODYSET_WALK, 0, 1, 0});
    fill(R::RESBODY_STAND_U, R::RESBODY_STAND_L, {0, 1, R::BODYSET_STAND, 0, 1, 0});
    fill(R::RESBODY_FARM1, R::RESBODY_FARM2, {1, 3, -1, 0, 1, 0});
    fill(R::RESBODY_CARRY_U, R::RESBODY_CARRY_L, {1, 4, R::BODYSET_CARRY, 0, 1, 0});
    fill(R::RESBODY_FUROSHIKI_WALK_U, R::RESBODY_FUROSHIKI_WALK_L,
         {1, 4, R::BODYSET_FUROSHIKI_WALK, 0, 1, 0});
    fill(R::RESBODY_LOGGING, R::RESBODY_LOGGING, {1, 1, -1, 0, 1, 0});
    // The reverse of the sum in MakeBodySets: halving the distance gives a right and a left
    // animation the same set, so the first two both get BODYSET_B_HAND.
    for (int seb = R::RESBODY_B_HAND_R; seb <= R::RESBODY_B_BIRD_L; ++seb) {
        params[seb] = {0, 1, R::BODYSET_B_HAND + (seb - R::RESBODY_B_HAND_R) / 2, 0, 0, 1};
    }
    return params;
}

// After the places come woods, fields and crags, which tell the provinces apart and stand like mountains.
constexpr int WORLD_SCENERIES = 14;

Ints2 MakeWorldChipInfo() {
    using C = GameConstants;
    // WORLDCHIP_AZITO is 29, so there are 44 rows, of which the last 14 are the scenery.
    Ints2 info(C::WORLDCHIP_AZITO + 1 + WORLD_SCENERIES);
    auto fill = [&](int first, int last, const Ints& row) {
        for (int chip = first; chip <= last; ++chip) info[chip] = row;
    };
    // Fills the whole range of named chips first. The calls after it overwrite parts of that, so
    // it has to stay at the front; town, forest and the later castles keep {0, 0}.
    fill(C::WORLDCHIP_CASTLE, C::WORLDCHIP_AZITO, {0, 0});
    fill(C::WORLDCHIP_FRIEND, C::WORLDCHIP_ENEMY, {0, C::WORLDCHIPFLAG_BASE});
    fill(C::WORLDCHIP_GRASS, C::WORLDCHIP_GRASS, {5, C::WORLDCHIPFLAG_BASE});
    fill(C::WORLDCHIP_MOUNT, C::WORLDCHIP_FUJI, {5, 0});
    fill(C::WORLDCHIP_AZITO + 1, C::WORLDCHIP_AZITO + WORLD_SCENERIES, {5, 0});
    // Sea and road carry the base flag as well, which gives them 3 and 5.
    fill(C::WORLDCHIP_SEA1, C::WORLDCHIP_SEA4, {0, C::WORLDCHIPFLAG_BASE | C::WORLDCHIPFLAG_SEA});
    fill(C::WORLDCHIP_ROAD1, C::WORLDCHIP_ROAD11,
         {0, C::WORLDCHIPFLAG_BASE | C::WORLDCHIPFLAG_ROAD});
    fill(C::WORLDCHIP_BASE, C::WORLDCHIP_BASE, {0, C::WORLDCHIPFLAG_BASE});
    return info;
}

}  // namespace

const Ints2 GameConstants::BODY_SETS = MakeBodySets();
const Ints2 GameConstants::BODY_PARAMS = MakeBodyParams();
const Ints2 GameConstants::WORLDCHIPINFO = MakeWorldChipInfo();
// Row n belongs to WORLDCHIP_ROAD1 + n and lists the patterns that the chip serves. Roads at the
// first three digits, 0x1110, stand in the seventh row and so mean WORLDCHIP_ROAD7. The first two
// rows also take a road with a single neighbour, which is drawn as a straight one. A cell without
// neighbours, 0x0000, is in no row.
const Ints2 GameConstants::WORLDROAD_TABLE{{0x1000, 0x0010, 0x1010},
                                           {0x0100, 0x0001, 0x0101},
                                           {0x1100},
                                           {0x1001},
                                           {0x0011},
                                           {0x0110},
                                           {0x1110},
                                           {0x1101},
                                           {0x1011},
                                           {0x0111},
                                           {0x1111}};

}  // namespace vadrin::main
