// Constants that belong to no single class: screens, soft keys, clock, reports, scene records, window sizes.
#pragma once
#include <string>

#include "game/names.h"

namespace vadrin::main {

// Holds nothing but static members. The numbers are known at compile time, while the tables are
// filled in game_constants.cpp. Many constants are indexes into those tables, so a new or moved
// value needs the same change there.
struct GameConstants {
    static constexpr int APPLI_VERSION = 209;

    // Screens
    static constexpr int FORMID_BOOT = 0, FORMID_TITLE = 1, FORMID_GAME = 2, FORMID_ACTION = 3,
                         FORMID_RANK = 4, FORMID_SUB = 5, FORMID_DEBUG = 6, FORMID_PRINT = 7;

    // Labels of the soft keys, in softLabels_
    static constexpr int SOFT_NONE = 0, SOFT_SYURYOU = 1, SOFT_MODORU = 2, SOFT_SAVE = 3,
                         SOFT_MENU = 4, SOFT_SITE = 5, SOFT_HOSOKU = 6, SOFT_SYOUSAI = 7,
                         SOFT_HAZUSU = 8, SOFT_KAIMEI = 9, SOFT_ROTATE = 10, SOFT_KIRIKAE = 11,
                         SOFT_SKIP = 12, SOFT_MAP = 13, SOFT_STATUS = 14, SOFT_HELP = 15,
                         SOFT_SORT = 16, SOFT_FORCE = 17, SOFT_CANCEL = 18;
    // Indexed by SOFT_, so it needs an entry for each of them, SOFT_NONE's empty one included.
    static const Array<std::string> softLabels_;

    // Bits of SAVEI_FLAG
    static constexpr int FLAG_SHOP = 1, FLAG_NEWS = 2, FLAG_GENERAL = 4, FLAG_TRAVELLER = 8,
                         FLAG_MAP = 16, FLAG_BANISH_GENERAL = 32, FLAG_LAB = 64,
                         FLAG_TERRITORY_TICKET = 128, FLAG_REPLACE = 256, FLAG_EXPL_BUILD = 512,
                         FLAG_EXPL_BUILD_ROAD = 1024, FLAG_EXPL_CUSTOMER_FOLLOW = 2048;

    // Clock: the village adds FRAME_TIME a tick; four weeks make a month, and one day and night to look at
    static constexpr int FRAME_TIME = 240, TIME_MINUTE = 60, TIME_HOUR = 3600, TIME_WEEK = 86400,
                         TIME_MONTH = 345600, TIME_YEAR = 4147200;
    // ONE_DAY_WEEK is the number of weeks that pass in one day and night to look at.
    // Calendar::GetTime has the same 4 written out, so the two must agree.
    static constexpr int ONE_DAY_WEEK = 4, DAY_SECOND = 72, ENDING_YEAR = 15;
    // Calendar::GetTimezone returns these. The evening there also covers the hours between night
    // and morning, 5:00 to 9:00.
    static constexpr int TIMEZONE_MORNING = 0, TIMEZONE_EVENING = 1, TIMEZONE_NIGHT = 2;
    // Three months each, with spring starting at month 2 counted from 0. SEASON_END is the count,
    // not a season.
    static constexpr int SEASON_SPRING = 0, SEASON_SUMMER = 1, SEASON_AUTUMN = 2, SEASON_WINTER = 3,
                         SEASON_END = 4;

    // Reports: recordReports_[term][direction][category]
    static constexpr int REPORTTERM_MONTH = 0, REPORTTERM_YEAR = 1, REPORTTERM_END = 2;
    // AddMoney books under the first and SubMoney under the second, both with the amount as it was
    // passed, without a change of sign.
    static constexpr int REPORTTYPE_IN = 0, REPORTTYPE_OUT = 1, REPORTTYPE_END = 2;
    // Indexes REPORTTEXT and REPORTFLAGS too. A new category needs an entry in both and a higher
    // REPORT_END.
    static constexpr int REPORT_GOODS = 0, REPORT_BATTLE = 1, REPORT_BUILD = 2, REPORT_SHOP = 3,
                         REPORT_MAINTENANCE = 4, REPORT_STAFF = 5, REPORT_DEVELOP = 6,
                         REPORT_ETC = 7, REPORT_END = 8;
    // Each bit is 1 shifted by its REPORTTYPE_: 1 << 0 for income, 1 << 1 for expense. A category
    // shown in both columns has 3.
    static constexpr int REPORTFLAG_IN = 1, REPORTFLAG_OUT = 2;
    // One name for each REPORT_ category, in that order.
    static const Array<std::string> REPORTTEXT;
    // Concerns the display only: AddMoney and SubMoney book a category without looking at it.
    static const Ints REPORTFLAGS;  // the columns in which a category is shown

    // Menu and cursors
    static constexpr int CURSOR_NORMAL = 0, CURSOR_NO = 1;
    // The icons run on from 0 to 6, but ICON_MONEY lies far off at 300, so these values cannot all
    // index one short list.
    static constexpr int ICON_BUILD = 0, ICON_INFO = 1, ICON_STAFF = 2, ICON_LAB = 3, ICON_SHOP = 4,
                         ICON_SYSTEM = 5, ICON_GENERAL = 6, ICON_MONEY = 300;

    // Drawing quality, SAVEI_QUALITY
    static constexpr int QUALITY_LOW = 0, QUALITY_HIGH = 1;

    // People: faces, how they are drawn
    static constexpr int FACE_NORMAL = 0, FACE_SURPRISE = 1;
    // Separate bits that may be joined: 3 is an outline together with logging.
    static constexpr int HUMANFLAG_OUTLINE = 1, HUMANFLAG_LOGGING = 2, HUMANFLAG_MINING = 4;
    // GetRotateBody finds the row in column BODYPARAM_SET. War sets have just two animations and
    // name each of them twice.
    static const Ints2 BODY_SETS;  // a set's animation for each direction: up, right, down, left

    // Columns of BODY_PARAMS, a row for each animation of resBody_
    static constexpr int BODYPARAM_FIX = 0, BODYPARAM_SPEED = 1, BODYPARAM_SET = 2,
                         BODYPARAM_HEIGHT = 3, BODYPARAM_LOOP = 4, BODYPARAM_ACTION = 5;
    // GetBodyFrame divides the ticks by the speed, where 0 means a still picture, and starts over
    // only if the loop column is 1. In the set column, -1 stands for an animation that has no
    // turned versions.
    static const Ints2 BODY_PARAMS;

    // Village
    static constexpr int CHIPTYPE_CHIP = 0, CHIPTYPE_SEASON = 1;
    static constexpr int BUILDCHANGE_COST = 20, QUEUE_DISTANCE = 2, FILL_MARGIN_W = 4,
                         FILL_MARGIN_H = 1, MONEY_MINIMUM_FIG = 1, ERASE_NEW_WAIT = 40;
    // Not clockwise, unlike the directions of BODY_SETS, so a row number here is no direction. y
    // grows downwards.
    static const Ints2 DIRECT3;     // {x, y} of a step down, up, right, left
    // Turns a row number of DIRECT3 into a column of BODY_SETS: row 3, the step left, gives 3, and
    // row 0, the step down, gives 2.
    static const Ints DIRECT3_DIR;  // and the direction of each, clockwise from up
    // Clockwise from the upper right: right and up, right and down, left and down, left and up.
    static const Ints2 DIRECT4;     // the diagonals
    /// Pixels {along, across} of the first places of a waiting line.
    static const Ints3 QUEUE_OFFSET;

    // World map: chips, which are also frames of RESWORLD_SEB_WORLDMAP_CHIP
    static constexpr int WORLDCHIP_CASTLE = 0, WORLDCHIP_TEMPLE = 1, WORLDCHIP_TOVAN = 2,
                         WORLDCHIP_FRIEND = 3, WORLDCHIP_ENEMY = 4, WORLDCHIP_GRASS = 5,
                         WORLDCHIP_MOUNT = 6, WORLDCHIP_FUJI = 7, WORLDCHIP_SEA1 = 8,
                         WORLDCHIP_SEA2 = 9, WORLDCHIP_SEA3 = 10, WORLDCHIP_SEA4 = 11,
                         WORLDCHIP_ROAD1 = 12, WORLDCHIP_ROAD2 = 13, WORLDCHIP_ROAD3 = 14,
                         WORLDCHIP_ROAD4 = 15, WORLDCHIP_ROAD5 = 16, WORLDCHIP_ROAD6 = 17,
                         WORLDCHIP_ROAD7 = 18, WORLDCHIP_ROAD8 = 19, WORLDCHIP_ROAD9 = 20,
                         WORLDCHIP_ROAD10 = 21, WORLDCHIP_ROAD11 = 22, WORLDCHIP_BASE = 23,
                         WORLDCHIP_TOWN = 24, WORLDCHIP_FOREST = 25, WORLDCHIP_IMPERIAL1 = 26,
                         WORLDCHIP_IMPERIAL2 = 27, WORLDCHIP_CASTLE2 = 28, WORLDCHIP_AZITO = 29;
    // Bits of the second column of WORLDCHIPINFO. A chip with 0, such as a castle or a mountain,
    // is neither base, sea nor road.
    static constexpr int WORLDCHIPFLAG_BASE = 1, WORLDCHIPFLAG_SEA = 2, WORLDCHIPFLAG_ROAD = 4;
    static constexpr int WORLDMAP_STEP_X = 10, WORLDMAP_STEP_Y = 5, WORLDVIEW_INFO = 94;
    // A view of 240 by 122 pixels, 24 below the top, so it ends at 24 + 122 = 146.
    static constexpr int WORLDVIEW_X = 0, WORLDVIEW_Y = 24, WORLDVIEW_W = 240, WORLDVIEW_H = 122;
    /// {how much higher the next chip of the cell is drawn, flags}
    static const Ints2 WORLDCHIPINFO;
    /// Which neighbours have a road, a digit each, for WORLDCHIP_ROAD1 and on.
    static const Ints2 WORLDROAD_TABLE;

    // Scene records: kinds, positions, lists
    static constexpr int GOBJTYPE_FUKIDASHI = 0, GOBJTYPE_HUMAN = 1, GOBJTYPE_MAPCHIP = 2,
                         GOBJTYPE_GAME = 3, GOBJTYPE_COM = 4, GOBJTYPE_RESCHIP = 5,
                         GOBJTYPE_PRODUCT_BAR = 6, GOBJTYPE_WAVE = 7, GOBJTYPE_GADGET = 8,
                         GOBJTYPE_WIREFRAME = 9, GOBJTYPE_WEAPON = 10, GOBJTYPE_FIGHTER = 11,
                         GOBJTYPE_FIGHTER_EFF = 12, GOBJTYPE_BATTLE = 13, GOBJTYPE_DAMAGE = 14,
                         GOBJTYPE_FLIGHT = 15, GOBJTYPE_SYMBOL = 16, GOBJTYPE_STGOBJ = 17,
                         GOBJTYPE_SHAPE = 18, GOBJTYPE_LIGHT = 19, GOBJTYPE_WORLDMAP = 20,
                         GOBJTYPE_RESIDENT = 21, GOBJTYPE_CHARACTER = 22, GOBJTYPE_HEAL = 23,
                         GOBJTYPE_HOME_BAR = 24, GOBJTYPE_WORDMARK = 25;
    // -1 has all bits set, so a test against it lets any type bit through.
    static constexpr int GOBJTYPEBITS_ALL = -1, GOBJTYPEBITS_2D = 1;
    // Places of the fields in a scene record. GOBJP_END is its length, so a new field goes before
    // it and raises it.
    static constexpr int GOBJP_TYPE = 0, GOBJP_ID = 1, GOBJP_DEPTH = 2, GOBJP_SEB = 3,
                         GOBJP_FRAME = 4, GOBJP_X = 5, GOBJP_Y = 6, GOBJP_FLAG = 7, GOBJP_LAYER = 8,
                         GOBJP_ALPHA = 9, GOBJP_END = 10;
    // ZLIST_END is the number of lists, numbered 0 to 3, and no list itself.
    static constexpr int ZSCALE = 100, ZLIST_NORMAL = 0, ZLIST_OFFSCREEN1 = 1, ZLIST_OFFSCREEN2 = 2,
                         ZLIST_TMP = 3, ZLIST_END = 4;
    // The last two are edges, not sizes: a width is right minus left.
    static constexpr int RECT_LEFT = 0, RECT_TOP = 1, RECT_RIGHT = 2, RECT_BOTTOM = 3, RECT_END = 4;

    // Popups, effects and fireworks
    static constexpr int POPUP_ASSIST = 0, POPUP_SHOP = 2, POPSPEED = 8, POPLENGTH = 44;
    static constexpr int PMSG_LAYOUT = 0, PMSG_INTARY = 1, PMSG_ARG = 2, PMSG_END = 3;
    // A numbering of its own beside PMSG_. Both start at 0, so an index of one also fits the other
    // without an error but reaches a different value.
    static constexpr int PMSGINT_START = 0, PMSGINT_ID = 1, PMSGINT_LENGTH = 2, PMSGINT_KEY = 3,
                         PMSGINT_WAIT = 4, PMSGINT_IS_ANIMATION = 5, PMSGINT_CHARACTER = 6,
                         PMSGINT_END = 7;
    static constexpr int EFF_SURPLUS = 0;
    static constexpr int EFFP_TYPE = 0, EFFP_MC_X = 1, EFFP_MC_Y = 2, EFFP_X = 3, EFFP_Y = 4,
                         EFFP_FRAME = 5, EFFP_ARG = 6;
    static constexpr int EFF3D_STEAM = 0, EFF3D_DESTRUCT_RUN = 1, EFF3D_GOODS = 2, EFF3D_MINE = 3,
                         EFF3D_WORLD_SMOKE = 4, EFF3D_WORLD_EXPLOSION = 5, EFF3D_TERRITORY = 6,
                         EFF3D_CONSTRUCT_SMOKE = 7;
    // Not the layout of EFFP_: x is at 1 here and at 3 there, the frame at 4 here and at 5 there.
    static constexpr int EFF3DP_ID = 0, EFF3DP_X = 1, EFF3DP_Y = 2, EFF3DP_H = 3, EFF3DP_FRAME = 4,
                         EFF3DP_ARG = 5;
    // The S and G values are two groups of three in the same order, so adding 3 leads from
    // FIREWORKS_SX to FIREWORKS_GX.
    static constexpr int FIREWORKS_TYPE = 0, FIREWORKS_FRAME = 1, FIREWORKS_LENGTH = 2,
                         FIREWORKS_TARGET = 3, FIREWORKS_SX = 4, FIREWORKS_SY = 5, FIREWORKS_SH = 6,
                         FIREWORKS_GX = 7, FIREWORKS_GY = 8, FIREWORKS_GH = 9, FIREWORKS_END = 10;

    // Speech bubbles over people and buildings
    static constexpr int FUKIDASHI_KANRYOU = 0, FUKIDASHI_KANSEI = 1, FUKIDASHI_FOO = 2,
                         FUKIDASHI_IEGANAI = 3, FUKIDASHI_MICHIGANAI = 4, FUKIDASHI_SINAGIRE = 5,
                         FUKIDASHI_YOROSIKU = 6, FUKIDASHI_TOU = 7, FUKIDASHI_HAKKEN = 8,
                         FUKIDASHI_EFFHEAL_UP = 9, FUKIDASHI_EFFHEAL_DOWN = 10,
                         FUKIDASHI_EFFMAKE_UP = 11, FUKIDASHI_EFFMAKE_DOWN = 12,
                         FUKIDASHI_EFFSALE_UP = 13, FUKIDASHI_EFFSALE_DOWN = 14, FUKIDASHI_END = 15;
    // The columns of FUKIDASHIPARAM. A warning is marked with 1.
    static constexpr int FUKIDASHIPARAM_TYPE = 0, FUKIDASHIPARAM_WARN = 1, FUKIDASHIPARAM_END = 2;
    // Fifteen rows, one for each bubble below FUKIDASHI_END. The pairs ending in UP and DOWN
    // differ in type alone, 2 for up and 3 for down.
    static const Ints2 FUKIDASHIPARAM;
    // Runs beside FUKIDASHIPARAM with the same index. Both bubbles of an UP and DOWN pair need
    // their own entry although the words are the same.
    static const Array<std::string> FUKIDASHITEXT;

    // Technology: research levels of the kinds of weapons
    static constexpr int TECH_SWORD = 0, TECH_SPEAR = 1, TECH_BOW = 2, TECH_GUN = 3, TECH_TOOL = 4,
                         TECH_ARMOR = 5, TECH_END = 6;
    // Indexed by TECH_, not by the place in the list.
    static const Array<std::string> TECKNAME;
    // Leads from a place in the list to a TECH_ id and not back: place 1 holds 3, but id 3 does
    // not stand at place 3.
    static const Ints TECKORDER;                        // as they are listed
    // Both are indexed by TECH_. Armor goes up to level 5 and the others to 4; the icons are 25
    // plus the id.
    static const Ints technologyMax_, technologyIcon_;  // highest level, frame of the icon

    // Rewards in money
    static constexpr int COUNTRY_UNION_BONUS = 50000, TOKUGAWA_BONUS = 50000,
                         IMPERIAL_BONUS = 100000;

    // Alpha, red, green and blue, a byte each, all opaque. With the top bit set they are negative
    // as int32_t, 0xFF000000 being -16777216, so they should not be compared by size.
    static constexpr int32_t COLOR_COMMAND_BG = int32_t(0xFFF9957A),
                             COLOR_COMMAND_TEXT = int32_t(0xFF000000),
                             COLOR_SELECT_BG = int32_t(0xFFF5B569),
                             COLOR_SELECT_TEXT = int32_t(0xFF000000),
                             COLOR_FONT_BLACK = int32_t(0xFF1E1E1E),
                             COLOR_FONT_LIGHTBLUE = int32_t(0xFF3C64C8),
                             COLOR_FONT_GRAY = int32_t(0xFF808080),
                             COLOR_RULED_LINE = int32_t(0xFFC9C309);

    // Windows, by their kind
    static constexpr int WINDOW1_WIDTH = 194, WINDOW1_HEIGHT = 164;
    static constexpr int WINDOW2_WIDTH = 228, WINDOW2_HEIGHT = 170;
    static constexpr int WINDOW3_WIDTH = 218, WINDOW3_HEIGHT = 202;
    // The number in the name is the kind of window. It goes from 3 straight to 8, so sizes cannot
    // be found by counting the lines.
    static constexpr int WINDOW8_WIDTH = 222, WINDOW8_HEIGHT = 186;
    static constexpr int WINDOW9_WIDTH = 218, WINDOW9_HEIGHT = 166;
    static constexpr int WINDOW10_WIDTH = 218, WINDOW10_HEIGHT = 186;
    static constexpr int WINDOW11_WIDTH = 218, WINDOW11_HEIGHT = 186;
    static constexpr int WINDOW12_WIDTH = 218, WINDOW12_HEIGHT = 202;
    static constexpr int WINDOW13_WIDTH = 218, WINDOW13_HEIGHT = 186;
    static constexpr int WINDOW14_WIDTH = 218, WINDOW14_HEIGHT = 156;
    static constexpr int WINDOW15_WIDTH = 218, WINDOW15_HEIGHT = 202;
    static constexpr int WINDOW16_WIDTH = 222, WINDOW16_HEIGHT = 186;
    static constexpr int WINDOW17_WIDTH = 218, WINDOW17_HEIGHT = 186;
    static constexpr int WINDOW18_WIDTH = 218, WINDOW18_HEIGHT = 186;
    static constexpr int WINDOW19_WIDTH = 218, WINDOW19_HEIGHT = 186;
    static constexpr int WINDOW20_WIDTH = 218, WINDOW20_HEIGHT = 186;
    // The widest of them: 234 of the 240 pixels of WORLDVIEW_W, which leaves 6 beside it.
    static constexpr int WINDOW21_WIDTH = 234, WINDOW21_HEIGHT = 199;
    static constexpr int WINDOW22_WIDTH = 218, WINDOW22_HEIGHT = 186;
    static constexpr int WINDOW23_WIDTH = 218, WINDOW23_HEIGHT = 131;
    static constexpr int WINDOW24_WIDTH = 218, WINDOW24_HEIGHT = 186;
    static constexpr int WINDOW25_WIDTH = 218, WINDOW25_HEIGHT = 150;
    // The lowest of them, at 116.
    static constexpr int WINDOW26_WIDTH = 198, WINDOW26_HEIGHT = 116;
    static constexpr int WINDOW27_WIDTH = 208, WINDOW27_HEIGHT = 147;
    // The tallest of them, at 210.
    static constexpr int WINDOW28_WIDTH = 218, WINDOW28_HEIGHT = 210;
    static constexpr int WINDOW29_WIDTH = 218, WINDOW29_HEIGHT = 190;
    static constexpr int WINDOW30_WIDTH = 218, WINDOW30_HEIGHT = 186;
    static constexpr int WINDOW31_WIDTH = 218, WINDOW31_HEIGHT = 186;
    static constexpr int WINDOW32_WIDTH = 218, WINDOW32_HEIGHT = 186;
    static constexpr int WINDOW33_WIDTH = 218, WINDOW33_HEIGHT = 154;
    static constexpr int WINDOW34_WIDTH = 208, WINDOW34_HEIGHT = 122;

    // Name fields
    static constexpr int AREA_NAME_WIDTH = 84, FAMILY_NAME_WIDTH = 84, CHARA_NAME_WIDTH = 72;
};

}  // namespace vadrin::main
