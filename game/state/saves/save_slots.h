// Slots of the two saves. The records are read by position: a new slot is added at the end, none is ever moved.
#pragma once

namespace vadrin::main {

// Gives names to positions in two kinds of record, the system save and the game save. Each kind
// has separate runs of integers, longs, strings and blocks, so a number means something only
// together with its run: 0 is the money among a game's longs and its name among the strings. An
// END is one past the highest index of its run: a game's integers go from 0 to 58, and SAVEI_END
// is 59. A further slot takes the present END as its number, and END rises by one. The system
// integers have no name for 5, yet their END counts it.
struct SaveSlots {
    // System save: integers
    static constexpr int SYSSAVEI_VER = 0, SYSSAVEI_FLAG = 1, SYSSAVEI_DLCNT = 2,
                         SYSSAVEI_BGM_LEVEL = 3, SYSSAVEI_SE_LEVEL = 4, SYSSAVEI_SAVE1_DATE = 6,
                         SYSSAVEI_SAVE2_DATE = 7, SYSSAVEI_AUTO1_DATE = 8, SYSSAVEI_AUTO2_DATE = 9,
                         SYSSAVEI_CURRENT_SAVE = 10, SYSSAVEI_OPEN_HIGHSPEED = 11,
                         SYSSAVEI_SCREEN_ORIENTATION = 12, SYSSAVEI_CURRENCY = 13,
                         SYSSAVEI_PADMODE = 14, SYSSAVEI_END = 15;

    // longs
    static constexpr int SYSSAVEL_HIGHSCORE = 0, SYSSAVEL_NET_HIGHSCORE = 1,
                         SYSSAVEL_MONEY_HIGHSCORE = 2, SYSSAVEL_MONEY_NET_HIGHSCORE = 3,
                         SYSSAVEL_IMPERIAL_HIGHSCORE = 4, SYSSAVEL_IMPERIAL_NET_HIGHSCORE = 5,
                         SYSSAVEL_END = 6;

    // strings
    static constexpr int SYSSAVES_HIGHSCORE_NAME = 0, SYSSAVES_MONEY_HIGHSCORE_NAME = 1,
                         SYSSAVES_IMPERIAL_HIGHSCORE_NAME = 2, SYSSAVES_SAVE1_NAME = 3,
                         SYSSAVES_SAVE2_NAME = 4, SYSSAVES_SAVE1_MONEY = 5,
                         SYSSAVES_SAVE2_MONEY = 6, SYSSAVES_AUTO1_NAME = 7, SYSSAVES_AUTO2_NAME = 8,
                         SYSSAVES_AUTO1_MONEY = 9, SYSSAVES_AUTO2_MONEY = 10, SYSSAVES_ERROR = 11,
                         SYSSAVES_END = 12;

    // blocks: a byte for each character, 1 when the player has met him; what a finished game hands on
    static constexpr int SYSSAVEB_CHARAS = 0, SYSSAVEB_TAKE = 1, SYSSAVEB_END = 2;

    // Flags in SYSSAVEI_FLAG
    static constexpr int SYSSAVE_FLAG_RES_DOWNLOADED = 1;
    // The four saved games, two slots with two records each, take the bits 2, 4, 8 and 16 here,
    // which end just below SYSSAVE_FLAG_LATEST. There is no gap between the two groups: a third
    // slot would make six records with the bits 2 to 64, and the last two would fall on 32 and 64,
    // which already tell which save is the latest. Raising SaveRecord::SLOTS therefore needs a new
    // layout of these flags.
    static constexpr int SYSSAVE_FLAG_DAMAGED = 2;  // and three more: a saved game failed to load
    // Takes the bits 32, 64, 128 and 256, so 512 is the first one free for another flag. The two
    // records of a slot are rivals for this mark, while damage is noted for each by itself.
    // Neither bit being set is a valid state, too: it means that the order of the two saves isn't
    // known, and code that reads the flags has to allow for it.
    static constexpr int SYSSAVE_FLAG_LATEST = 32;  // and three more: its slot's latest saved game

    // Game save: nested records
    static constexpr int SAVEP_EVENT_NUM = 0, SAVEP_END = 1;

    // integers
    static constexpr int SAVEI_INIT = 0, SAVEI_SAVEDATA_VERSION = 1, SAVEI_QUALITY = 2,
                         SAVEI_GAME_SPEED = 3, SAVEI_FRAME_SKIP = 4, SAVEI_YEAR = 5,
                         SAVEI_MONTH = 6, SAVEI_WEEK = 7, SAVEI_TIME = 8, SAVEI_CURSOR_X = 9,
                         SAVEI_CURSOR_Y = 10, SAVEI_FLAG = 11, SAVEI_UPDATEITEM_WAIT = 12,
                         SAVEI_TALK_CHARA = 13, SAVEI_ENDING = 14, SAVEI_HUMAN_COUNT = 15,
                         SAVEI_PROGRESS_MONTH = 16, SAVEI_TIMEZONE_EFFECT = 17,
                         SAVEI_SCRIPT_DAY_WAIT = 18, SAVEI_SCRIPT_WEEK_WAIT = 19,
                         SAVEI_SCRIPT_MONTH_WAIT = 20, SAVEI_SCRIPT_3MONTH_WAIT = 21,
                         SAVEI_BUILD_HINT = 22, SAVEI_WAVE = 23, SAVEI_TORCH_FIRE_FRAME = 24,
                         SAVEI_RESEARCH_ITEM = 25, SAVEI_RESEARCH_TIME = 26, SAVEI_TIMECOUNT = 27,
                         SAVEI_CORPS_SWORD = 28, SAVEI_CORPS_BOW = 29, SAVEI_CORPS_GUN = 30,
                         SAVEI_CORPS_CAVALRY = 31, SAVEI_LEAD_EMPLOY_COUNT = 32,
                         SAVEI_TERRITORY_TICKET = 33, SAVEI_WARENTRANT_ADD = 34,
                         SAVEI_POLICY_FOODS = 35, SAVEI_POLICY_WOODS = 36, SAVEI_POLICY_ORE = 37,
                         SAVEI_POLICY_GOLD = 38, SAVEI_EMPLOY_COUNT = 39, SAVEI_IMPERIAL_LEVEL = 40,
                         SAVEI_TAKE_CHARA = 41, SAVEI_CORPS_SWORD_NEW = 42,
                         SAVEI_CORPS_BOW_NEW = 43, SAVEI_CORPS_GUN_NEW = 44,
                         SAVEI_CORPS_CAVALRY_NEW = 45, SAVEI_SINAGIRE_COUNT = 46,
                         SAVEI_LAST_BATTLELOSE_DATE = 47, SAVEI_BOW_TARGET = 48,
                         SAVEI_FINDED_CASKET_COUNT = 49, SAVEI_FINDED_CASKET_FUKIDASHI = 50,
                         SAVEI_ALONE_IMPERIAL = 51, SAVEI_ALONE_INDEPENDENT = 52,
                         SAVEI_IMPERIAL_CLOSE = 53, SAVEI_SOLDIER_LOSE_UP = 54, SAVEI_VISITOR = 55,
                         SAVEI_COUNTRY_UNION = 56, SAVEI_QUALITY2 = 57, SAVEI_NEVER_SAVED = 58,
                         SAVEI_END = 59;

    // longs
    static constexpr int SAVEL_MONEY = 0, SAVEL_SEED = 1, SAVEL_END = 2;

    // strings
    static constexpr int SAVES_NAME = 0, SAVES_FAMILY_NAME = 1, SAVES_CHARA_NAME = 2,
                         SAVES_DISPATCH = 3, SAVES_BATTLEFORCE = 4, SAVES_SPECIALFORCE = 5,
                         SAVES_END = 6;

    // blocks
    static constexpr int SAVEB_DELAY_EVENTS = 0, SAVEB_HUMANS = 1, SAVEB_CHARAS = 2,
                         SAVEB_WAITING = 3, SAVEB_CHIP_MODELS = 4, SAVEB_POPUP_BUFFER = 5,
                         SAVEB_ITEMS = 6, SAVEB_TERRITORIES = 7, SAVEB_SKILLS = 8, SAVEB_MAP = 9,
                         SAVEB_RECORD = 10, SAVEB_LORD = 11, SAVEB_WAR = 12, SAVEB_WORLD = 13,
                         SAVEB_STRTBLE = 14, SAVEB_CHECKSCRIPT = 15, SAVEB_FIREWORKS = 16,
                         SAVEB_TECHNOLOGY = 17, SAVEB_LORD_EVENTS = 18, SAVEB_END = 19;
};

}  // namespace vadrin::main
