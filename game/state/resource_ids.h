// Numbers of the packaged archives and of what lies in them. An archive's lists give each picture, sprite
// animation and sound its number, so these are part of the data set.
#pragma once
#include <string>

#include "game/names.h"

namespace vadrin::main {

// Gives the rest of the game plain int constants that serve as indices into record stores,
// resource sets and the lists within a set, and keeps no state beyond one table of record names.
// Numbering starts again at 0 in each group, so a number has meaning only together with its set: 1
// is RESCOM_SEB_BARW in resCom_ but RESTITLE_SEB_LOGO in resTitle_, and the compiler accepts
// either in place of the other. The _END constants lie one past the last number of their group and
// serve as sizes and loop bounds. The BODYSET_ numbers count whole groups of RESBODY_ animations:
// BODYSET_WALK covers 3 to 6, while a B_ set covers just a right and a left one. Renumbering an
// entry without changing the packaged lists would fetch a different picture or sound.
struct ResourceIds {
    // Record stores, and the records in them
    static constexpr int RS_SYSTEM = 0, RS_RESOURCE = 1, RSSYS_SYSSAVE = 0, RSSYS_SAVE1 = 1,
                         RSSYS_SAVE2 = 2, RSSYS_AUTO1 = 3, RSSYS_AUTO2 = 4;
    // These number the archives within RS_RESOURCE and are what RecordStore::OpenArchive and the
    // second index of RSFILENAMESS take. They must not be swapped with the RES_ numbers below: the
    // two agree from 0 to 5 and from 11 to 18 but differ between, where the game set is record 10
    // yet RES_GAME is 6, and record 6 is the season chips, which are RES_SEASON_CHIP 7. A mix-up
    // there opens another valid archive instead of failing at once, so it shows only later as
    // wrong pictures or animations.
    static constexpr int RSRES_XLS = 0, RSRES_COM = 1, RSRES_TITLE = 2, RSRES_EVENT = 3,
                         RSRES_SOUND = 4, RSRES_RESIDENT = 5, RSRES_SEASON_CHIP = 6, RSRES_CHIP = 7,
                         RSRES_MAP = 8, RSRES_HEAD = 9, RSRES_GAME = 10, RSRES_BODY = 11,
                         RSRES_BATTLE = 12, RSRES_GADGET = 13, RSRES_EQUIP_ACTION = 14,
                         RSRES_EQUIP_NORMAL = 15, RSRES_STGOBJ = 16, RSRES_WORLD = 17,
                         RSRES_FLAG = 18;
    /// Names of the records; those of RS_RESOURCE are packaged archives.
    static const Array<Array<std::string>> RSFILENAMESS;

    // Resource sets; not in the order of the records
    static constexpr int RES_XLS = 0, RES_COM = 1, RES_TITLE = 2, RES_EVENT = 3, RES_SOUND = 4,
                         RES_RESIDENT = 5, RES_GAME = 6, RES_SEASON_CHIP = 7, RES_CHIP = 8,
                         RES_MAP = 9, RES_HEAD = 10, RES_BODY = 11, RES_BATTLE = 12,
                         RES_GADGET = 13, RES_EQUIP_ACTION = 14, RES_EQUIP_NORMAL = 15,
                         RES_STGOBJ = 16, RES_WORLD = 17, RES_FLAG = 18, RES_END = 19;

    // Sprite animations of resCom_
    static constexpr int RESCOM_SEB_ABILITY_GUAGE = 0, RESCOM_SEB_BARW = 1, RESCOM_SEB_BEST = 2,
                         RESCOM_SEB_BUILD_UI = 3, RESCOM_SEB_CURSOR = 4, RESCOM_SEB_DORON = 5,
                         RESCOM_SEB_DORON2 = 6, RESCOM_SEB_FIELD_BG = 7, RESCOM_SEB_FIELD_ICON = 8,
                         RESCOM_SEB_FINGER_D = 9, RESCOM_SEB_FINGER_L = 10,
                         RESCOM_SEB_FINGER_R = 11, RESCOM_SEB_FOCUS = 12,
                         RESCOM_SEB_FUKIDASHI_BASE = 13, RESCOM_SEB_FUKIDASHI = 14,
                         RESCOM_SEB_FUKITAIL = 15, RESCOM_SEB_FULL = 16, RESCOM_SEB_GET = 17,
                         RESCOM_SEB_GRADE = 18, RESCOM_SEB_HP_MP = 19, RESCOM_SEB_ICON = 20,
                         RESCOM_SEB_JOIN = 21, RESCOM_SEB_KAMON = 22, RESCOM_SEB_LEVEL = 23,
                         RESCOM_SEB_LEVELUP = 24, RESCOM_SEB_MAX = 25, RESCOM_SEB_MENU = 26,
                         RESCOM_SEB_MINI_ARW = 27, RESCOM_SEB_NEW = 28, RESCOM_SEB_NEWS = 29,
                         RESCOM_SEB_NOTICE = 30, RESCOM_SEB_NUM1 = 31, RESCOM_SEB_NUM2 = 32,
                         RESCOM_SEB_NUM3 = 33, RESCOM_SEB_NUM4 = 34, RESCOM_SEB_NUM5 = 35,
                         RESCOM_SEB_NUM5_OPT = 36, RESCOM_SEB_NUM6 = 37, RESCOM_SEB_NUM7 = 38,
                         RESCOM_SEB_NUM8 = 39, RESCOM_SEB_NUM9 = 40, RESCOM_SEB_NUM11 = 41,
                         RESCOM_SEB_NUM12 = 42, RESCOM_SEB_NUM13 = 43, RESCOM_SEB_NUM15 = 44,
                         RESCOM_SEB_NUM19 = 45, RESCOM_SEB_NUM20 = 46, RESCOM_SEB_NUM22 = 47,
                         RESCOM_SEB_PUSH = 48, RESCOM_SEB_RANKING_GAUGE = 49,
                         RESCOM_SEB_RANK_ARW = 50, RESCOM_SEB_SCROLL_ARROW = 51,
                         RESCOM_SEB_SCROLL_UI = 52, RESCOM_SEB_SIDE_FUKIDASHI = 53,
                         RESCOM_SEB_SOLDIER_BAR = 54, RESCOM_SEB_STAR = 55,
                         RESCOM_SEB_SURPRISE = 56, RESCOM_SEB_TITLEBAR = 57,
                         RESCOM_SEB_UP_DOWN = 58, RESCOM_SEB_WNDCORNER = 59, RESCOM_SEB_SMOKE = 60,
                         RESCOM_SEB_LIFE_GAUGE = 61, RESCOM_SEB_NUM14 = 62, RESCOM_SEB_WATCH = 63,
                         RESCOM_SEB_WOODBAR = 64, RESCOM_SEB_NUM10 = 65, RESCOM_SEB_EXP_GAUGE = 66,
                         RESCOM_SEB_NEXT = 67, RESCOM_SEB_NUM16 = 68, RESCOM_SEB_FIREWORKS = 69,
                         RESCOM_SEB_POINT = 70, RESCOM_SEB_ICON_EMPTY = 71, RESCOM_SEB_NUM23 = 72,
                         RESCOM_SEB_NUM24 = 73, RESCOM_SEB_NUM25 = 74, RESCOM_SEB_NUM26 = 75,
                         RESCOM_SEB_TECHNOLOGY_EMPTY = 76, RESCOM_SEB_NUM5_MONEY = 77,
                         RESCOM_SEB_SAVELOAD = 78;

    // of resTitle_
    static constexpr int RESTITLE_SEB_MENU = 0, RESTITLE_SEB_LOGO = 1;

    // of resBody_: people in every posture, by the direction they face; B_: at war, facing right and left
    static constexpr int RESBODY_HEAD = 0, RESBODY_BUSTUP = 1, RESBODY_BUSTUP2 = 2,
                         RESBODY_WALK_U = 3, RESBODY_WALK_R = 4, RESBODY_WALK_D = 5,
                         RESBODY_WALK_L = 6, RESBODY_STAND_U = 7, RESBODY_STAND_R = 8,
                         RESBODY_STAND_D = 9, RESBODY_STAND_L = 10, RESBODY_FARM1 = 11,
                         RESBODY_FARM2 = 12, RESBODY_CARRY_U = 13, RESBODY_CARRY_R = 14,
                         RESBODY_CARRY_D = 15, RESBODY_CARRY_L = 16, RESBODY_FUROSHIKI_WALK_U = 17,
                         RESBODY_FUROSHIKI_WALK_R = 18, RESBODY_FUROSHIKI_WALK_D = 19,
                         RESBODY_FUROSHIKI_WALK_L = 20, RESBODY_LOGGING = 21, RESBODY_B_HAND_R = 22,
                         RESBODY_B_HAND_L = 23, RESBODY_B_HAND_EFF_R = 24,
                         RESBODY_B_HAND_EFF_L = 25, RESBODY_B_SWORD_R = 26, RESBODY_B_SWORD_L = 27,
                         RESBODY_B_SWORD_EFF_R = 28, RESBODY_B_SWORD_EFF_L = 29,
                         RESBODY_B_SPEAR_R = 30, RESBODY_B_SPEAR_L = 31, RESBODY_B_SPEAR_EFF_R = 32,
                         RESBODY_B_SPEAR_EFF_L = 33, RESBODY_B_BOW_R = 34, RESBODY_B_BOW_L = 35,
                         RESBODY_B_BOW_EFF_R = 36, RESBODY_B_BOW_EFF_L = 37, RESBODY_B_GUN_R = 38,
                         RESBODY_B_GUN_L = 39, RESBODY_B_GUN_EFF_R = 40, RESBODY_B_GUN_EFF_L = 41,
                         RESBODY_B_ANIMAL_R = 42, RESBODY_B_ANIMAL_L = 43, RESBODY_B_DOG_R = 44,
                         RESBODY_B_DOG_L = 45, RESBODY_B_FROG_R = 46, RESBODY_B_FROG_L = 47,
                         RESBODY_B_HORSE_R = 48, RESBODY_B_HORSE_L = 49, RESBODY_B_BIRD_R = 50,
                         RESBODY_B_BIRD_L = 51;

    // of resResident_
    static constexpr int RESRESIDENT_SEB_TALK = 0, RESRESIDENT_SEB_BUSTUP = 1,
                         RESRESIDENT_SEB_TALK_R = 2;

    // of resGame_
    static constexpr int RESGAME_SEB_BTMBAR = 0, RESGAME_SEB_CALENDER = 1, RESGAME_SEB_CHANGE = 2,
                         RESGAME_SEB_CLIFF = 3, RESGAME_SEB_CLOUD = 4,
                         RESGAME_SEB_COLLECT_HATCHET = 5, RESGAME_SEB_COLLECT_PICKAXE = 6,
                         RESGAME_SEB_DESTRUCT_RUN = 7, RESGAME_SEB_EXP = 8, RESGAME_SEB_FOREIGN = 9,
                         RESGAME_SEB_FRM_BUILD = 10, RESGAME_SEB_FRM_DESTRUCT = 11,
                         RESGAME_SEB_FRM_RANGE = 12, RESGAME_SEB_FRM_SELECT = 13,
                         RESGAME_SEB_GROUND = 14, RESGAME_SEB_MATERIAL_FOOD = 15,
                         RESGAME_SEB_MATERIAL_GOLD = 16, RESGAME_SEB_MATERIAL_LOG = 17,
                         RESGAME_SEB_MATERIAL_ORE = 18, RESGAME_SEB_MENUPRGBAR = 19,
                         RESGAME_SEB_MINE_EFFECT = 20, RESGAME_SEB_MINE_EFFECT_R = 21,
                         RESGAME_SEB_NULL_CHIP = 22, RESGAME_SEB_RIVER_SURFACE = 23,
                         RESGAME_SEB_ROOM = 24, RESGAME_SEB_SEASON = 25, RESGAME_SEB_SEA_CHIP = 26,
                         RESGAME_SEB_SELECT = 27, RESGAME_SEB_SHADOW = 28, RESGAME_SEB_STEAM = 29,
                         RESGAME_SEB_TOP_BAR = 30, RESGAME_SEB_WAVE = 31,
                         RESGAME_SEB_DEVELOP_GAUGE = 32, RESGAME_SEB_WATERFALL = 33,
                         RESGAME_SEB_WARTIME_BAR = 34, RESGAME_SEB_CAPTURE_FLAG = 35,
                         RESGAME_SEB_KIRAKIRA = 36, RESGAME_SEB_DIVE = 37,
                         RESGAME_SEB_TAIKOMAN = 38, RESGAME_SEB_QUESTION = 39,
                         RESGAME_SEB_FIREWORKS_SMOKE = 40, RESGAME_SEB_FIREWORKS_BALL = 41,
                         RESGAME_SEB_FIREWORKS_MAN = 42, RESGAME_SEB_FIREWORKS = 43,
                         RESGAME_SEB_FIREWORKS_RISING = 44, RESGAME_SEB_FIELD_BLACK = 45,
                         RESGAME_SEB_FIELD_MESH = 46, RESGAME_SEB_WATCH = 47,
                         RESGAME_SEB_RANGE = 48, RESGAME_SEB_MOVERANGE = 49,
                         RESGAME_SEB_PRIEST = 50, RESGAME_SEB_HOUSESMOKE = 51,
                         RESGAME_SEB_TOUCH_SCR_BAR = 52, RESGAME_SEB_TOUCH_SCR_ARW = 53,
                         RESGAME_SEB_TOUCH_ARROW = 54, RESGAME_SEB_BUILD_ROAD = 55;

    // of resBattle_
    static constexpr int RESBATTLE_SEB_INFO = 0, RESBATTLE_SEB_MARK = 1,
                         RESBATTLE_SEB_EFF_DAMAGE = 2, RESBATTLE_SEB_MOON = 3,
                         RESBATTLE_SEB_EXPLOSION = 4, RESBATTLE_SEB_DUST = 5,
                         RESBATTLE_SEB_TORCH_R = 6, RESBATTLE_SEB_TORCH_L = 7,
                         RESBATTLE_SEB_FIRE_R = 8, RESBATTLE_SEB_FIRE_L = 9,
                         RESBATTLE_SEB_WAR_RESULT = 10, RESBATTLE_SEB_FORMATION = 11,
                         RESBATTLE_SEB_ICON = 12, RESBATTLE_SEB_FORMATION_SELECT = 13,
                         RESBATTLE_SEB_WAR_CHARA_LOSE = 14, RESBATTLE_SEB_WAR_CHARA = 15,
                         RESBATTLE_SEB_VS = 16, RESBATTLE_SEB_WAR_WINDOW = 17,
                         RESBATTLE_SEB_VS_GAUGE = 18, RESBATTLE_SEB_ROPE = 19,
                         RESBATTLE_SEB_BACK = 20, RESBATTLE_SEB_BACK2 = 21,
                         RESBATTLE_SEB_CARGO = 22, RESBATTLE_SEB_SWEAT = 23,
                         RESBATTLE_SEB_HEAL = 24, RESBATTLE_SEB_TIME = 25, RESBATTLE_SEB_AURA = 26,
                         RESBATTLE_SEB_BATSU = 27, RESBATTLE_SEB_HONME = 28,
                         RESBATTLE_SEB_DAMAGEBALLOON = 29, RESBATTLE_SEB_GUARD_EFFECT00 = 30,
                         RESBATTLE_SEB_SKILL_EFFECT00 = 31, RESBATTLE_SEB_SKILL_NAME = 32,
                         RESBATTLE_SEB_SKILL_EFFECT01 = 33, RESBATTLE_SEB_WAR_LIFEGAUGE = 34;

    // of resWorld_
    static constexpr int RESWORLD_SEB_BATTLE_ICON = 0, RESWORLD_SEB_MINISOLDIER = 1,
                         RESWORLD_SEB_STR_KOUSENCHU = 2, RESWORLD_SEB_WORLDMAP_CLOUD = 3,
                         RESWORLD_SEB_WORLDMAP_CURSOR = 4, RESWORLD_SEB_WORLDMAP_ICON = 5,
                         RESWORLD_SEB_WORLDMAP_WINDOW = 6, RESWORLD_SEB_WORLDMAP_CHIP = 7,
                         RESWORLD_SEB_CASKET = 8, RESWORLD_SEB_MSGBOX = 9,
                         RESWORLD_SEB_MINIFIGHTER = 10;

    // of resStgObj_, resGadget_ and resFlag_
    static constexpr int RESSTGOBJ_SEB_IMG = 0, RESGADGET_SEB_GADGET = 0, RESFLAG_SEB_FLAG = 0,
                         RESFLAG_SEB_FLAG2 = 1;

    // Equipment sets: resEquipAction_[n], resEquipNormal_[n]
    static constexpr int RESEQUIP_ARMS = 0, RESEQUIP_HELM = 1, RESEQUIP_ARMOR = 2, RESEQUIP_LEG = 3,
                         RESEQUIP_END = 4;

    // Sounds of resSound_
    static constexpr int RESSOUND_SND_TITLE = 0, RESSOUND_SND_MAIN1 = 1, RESSOUND_SND_MAIN2 = 2,
                         RESSOUND_SND_HAPPY = 3, RESSOUND_SND_SAD = 4, RESSOUND_SND_SETUP = 5,
                         RESSOUND_SND_DESTRUCT = 6, RESSOUND_SND_SE01 = 7, RESSOUND_SND_BATTLE2 = 8,
                         RESSOUND_SND_BATTLE3 = 9, RESSOUND_SND_DAMAGE = 10,
                         RESSOUND_SND_DEATH = 11, RESSOUND_SND_HORAGAI = 12,
                         RESSOUND_SND_ARROW = 13, RESSOUND_SND_HINAWA = 14, RESSOUND_SND_WIN = 15,
                         RESSOUND_SND_LOSE = 16, RESSOUND_SND_SMOKE = 17, RESSOUND_SND_KIN = 18,
                         RESSOUND_SND_END = 19;

    // Sets of body animations, one for each direction
    static constexpr int BODYSET_WALK = 0, BODYSET_STAND = 1, BODYSET_CARRY = 2,
                         BODYSET_FUROSHIKI_WALK = 3, BODYSET_B_HAND = 4, BODYSET_B_HAND_EFF = 5,
                         BODYSET_B_SWORD = 6, BODYSET_B_SWORD_EFF = 7, BODYSET_B_SPEAR = 8,
                         BODYSET_B_SPEAR_EFF = 9, BODYSET_B_BOW = 10, BODYSET_B_BOW_EFF = 11,
                         BODYSET_B_GUN = 12, BODYSET_B_GUN_EFF = 13, BODYSET_B_ANIMAL = 14,
                         BODYSET_B_DOG = 15, BODYSET_B_FROG = 16, BODYSET_B_HORSE = 17,
                         BODYSET_B_BIRD = 18;
};

}  // namespace vadrin::main
