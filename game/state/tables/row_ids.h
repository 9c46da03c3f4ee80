// Rows of the tables that the code itself names.
#pragma once

namespace vadrin::main {

// Gives code compile-time names for rows it must reach by number, with nothing stored or run. Each
// group counts for itself, so a number has meaning only together with its table: 3 is
// CHARA_GENERAL, ITEM_GOLD and MOTION_READY at once. The numbers must agree with the ids in the
// data tables. Where a row takes its id from its line number, adding or removing a line above it
// shifts the row, and the constant here has to move with it. The events leave gaps, for example
// from 105 to 109 and from 193 to 300, while the motions run unbroken from 0 to 37.
struct RowIds {
    // Events
    static constexpr int EVENT_NEWGAME = 100, EVENT_ED_START = 101, EVENT_ED_HIGHSCORE = 102,
                         EVENT_ED_LOWSCORE = 103, EVENT_ED_FIN = 104, EVENT_SECRET_MONEY1 = 105,
                         EVENT_EXPL_BUILD = 109, EVENT_GET_TERRITORY = 110, EVENT_SHOP_IN = 114,
                         EVENT_SHOP_OUT = 115, EVENT_SHOP_BUY = 116, EVENT_WAR_START = 119,
                         EVENT_BATTLEFORCE_DEPARTURE = 122, EVENT_BATTLEFORCE_EMPTY = 123,
                         EVENT_WARRESULT_WIN = 126, EVENT_WARRESULT_LOSE = 127,
                         EVENT_PURCHASE_HAWKER = 130, EVENT_FIRST_HOUSE = 131, EVENT_SPYING = 132,
                         EVENT_CAPTURE = 133, EVENT_VILLAGE_BATTLE = 134, EVENT_LEAD_TRAINING = 135,
                         EVENT_EXPL_TEAHOUSE = 136, EVENT_EXPL_FACTORY = 137,
                         EVENT_COME_GENERAL = 139, EVENT_EXPL_MAP = 140,
                         EVENT_EXPL_CORPS_SWORD = 141, EVENT_EXPL_CORPS_BOW = 142,
                         EVENT_EXPL_CORPS_GUN = 143, EVENT_EXPL_CORPS_CAVALRY = 144,
                         EVENT_LEAD_EMPLOY = 145, EVENT_WARENTRANT_UP = 147,
                         EVENT_FIND_WOODS_PRODUCT = 148, EVENT_FIND_ORE_PRODUCT = 149,
                         EVENT_SOLDOUT = 150, EVENT_NEW_HOUSE = 151, EVENT_LEAD_CASKET = 152,
                         EVENT_DAIMYO_BONUS = 153, EVENT_RESEARCH_NOW = 154,
                         EVENT_EXTERMINATION_START = 155, EVENT_SHAMBATTLE_START = 156,
                         EVENT_IMPERIAL_APPEAR = 157, EVENT_IMPERIAL_WIN = 158,
                         EVENT_IMPERIAL_LOSE = 159, EVENT_IMPERIAL_WIN_SPECIAL = 160,
                         EVENT_GET_SPECIAL_EQUIP = 161, EVENT_EXPL_SOLDIERUP = 162,
                         EVENT_SINAGIRE = 163, EVENT_NEWGOODS = 164, EVENT_IMPERIAL_FIN = 165,
                         EVENT_SOLDIERUP = 166, EVENT_FIRST_TERRTORY_TICKET1 = 167,
                         EVENT_FIRST_TERRTORY_TICKET2 = 168, EVENT_ARRIVE_AND_GIFT = 169,
                         EVENT_FIRST_NEW_CORPS = 170, EVENT_LOSE_SOLDIERUP = 171,
                         EVENT_LOSE_LEVELUP = 172, EVENT_EXPLAIN_ATTACK_SKILL = 173,
                         EVENT_COUNTRY_UNION = 176, EVENT_DEFEAT_TOKUGAWA = 177,
                         EVENT_DEFEAT_TOKUGAWA2 = 178, EVENT_IMPERIAL_RE = 179,
                         EVENT_INDEPENDENT_RE = 180, EVENT_FIRST_RESEARCH_FORCE = 182,
                         EVENT_FIRST_TECHNOLOGY = 183, EVENT_EXPLAIN_DAMAGE = 184,
                         EVENT_READY_IMPERIAL = 185, EVENT_FIRST_ANIMAL = 186,
                         EVENT_EXPLAIN_FORMATION = 187, EVENT_GET_RIDE = 188,
                         EVENT_LONGER_EMPTY_GOODS = 189, EVENT_SKILL_SELECT = 190,
                         EVENT_IMPERIAL_WIN_SPECIAL_MONEY = 191, EVENT_DEPATURE_FINAL = 192,
                         EVENT_TOVAN_VADRIN = 193, EVENT_EMPLOY_TALK1 = 300,
                         EVENT_LAYOFF_TALK1 = 320;

    // People
    static constexpr int CHARA_GUIDE = 0, CHARA_GENERAL = 3, CHARA_SHOP = 4, CHARA_TOKUGAWA = 5;

    // Chip models
    static constexpr int CHIP_EMPTY = 0, CHIP_KOUZI = 1, CHIP_GROUND = 2, CHIP_WOOD = 4,
                         CHIP_MINE00 = 10, CHIP_MINE01 = 11, CHIP_BRIDGE = 31, CHIP_FENCE = 51,
                         CHIP_HOUSE1 = 100, CHIP_HOUSE2 = 101, CHIP_HOUSE3 = 102, CHIP_FARM00 = 103,
                         CHIP_FARM01 = 104, CHIP_FIRE = 105, CHIP_TEA_HOUSE = 108,
                         CHIP_BREWERY = 109, CHIP_FACTORY = 110, CHIP_LOGGING = 111,
                         CHIP_MINING = 112, CHIP_TRANSPORT = 113, CHIP_IN00 = 115,
                         CHIP_CHOPHOUSE = 116, CHIP_SOUVENIR = 117, CHIP_ANTIQUITY = 118,
                         CHIP_DRAPER = 119, CHIP_ADORNMENT = 120, CHIP_BLACKSMITH = 121,
                         CHIP_BOOKS = 122, CHIP_TAIKO = 127, CHIP_FIREWORKS = 128, CHIP_GATE = 150;

    // Materials. ITEM_MATERIAL_END ends loops over the first three: they leave out gold
    static constexpr int ITEM_FOOD = 0, ITEM_WOOD = 1, ITEM_IRON = 2, ITEM_GOLD = 3,
                         ITEM_MATERIAL_END = 3;

    // Sets of battle motions
    static constexpr int MOTION_IDLE = 0, MOTION_WALK = 1, MOTION_RUN = 2, MOTION_READY = 3,
                         MOTION_PINCH = 4, MOTION_JUMP_UP = 5, MOTION_JUMP_DOWN = 6,
                         MOTION_DAMAGE = 7, MOTION_DEATH = 8, MOTION_PULL_SIDE = 9,
                         MOTION_PULL_BACK = 10, MOTION_PUT_SIDE = 11, MOTION_PUT_BACK = 12,
                         MOTION_THROW_SIDE = 13, MOTION_THROW_OVER = 14, MOTION_USE = 15,
                         MOTION_ORDER = 16, MOTION_CHANT = 17, MOTION_BUSTUP = 18,
                         MOTION_OFFENSE_READY = 19, MOTION_DEFENSE_READY = 20,
                         MOTION_SLASH_HEAD = 21, MOTION_SLASH_SIDE = 22, MOTION_SLASH_STAB = 23,
                         MOTION_SHOT = 24, MOTION_RELOAD = 25, MOTION_SWORD_SKILL5 = 26,
                         MOTION_SPEAR_SKILL1 = 27, MOTION_BOW_SKILL1 = 28, MOTION_GUN_SKILL1 = 29,
                         MOTION_WAR_SHOT = 30, MOTION_CHARGE = 31, MOTION_TORCH_IDLE = 32,
                         MOTION_TORCH_WALK = 33, MOTION_WAR_PLUNGING_SHOT = 34,
                         MOTION_SPEAR_SKILL2 = 35, MOTION_SWORD_SKILL1 = 36, MOTION_CHANT_EXEC = 37;
};

}  // namespace vadrin::main
