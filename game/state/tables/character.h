// A person or an animal: villagers, travellers, merchants, soldiers of a series. The row is what the table says
// and how this person fares in the present game.
#pragma once
#include <string>

#include "framework/core/java/vector.h"
#include "game/state/tables/base_data.h"

namespace vadrin::data {

/// The columns that a villager takes along into the next game, when a template row becomes him.
struct CharacterNature {
    int type_ = 0, job_ = 0;
    int motion_ = 0;  // motion type without a weapon
    int gender_ = 0;
    int shadow_ = 0;
    int firstFormation_ = 0, defaultSoldierType_ = 0;
    // Travellers: ticks between visits, and what chance adds
    int appearBase_ = 0, appearRange_ = 0;
    Ints2 affinities_;  // {chip model, -1 disliked to 1 liked}
    Ints drops_;
    // Soldiers: their series, and the power that one of them costs
    int series_ = 0, ratioValue_ = 0;
    int head_ = 0;  // picture of resHead_, -1 none
    Ints body_;     // outfits: everyday, own body as a mount, -, logging, mining
    int talk_ = 0;  // portrait, -1 none
    int cost_ = 0, firstLevel_ = 0;
    Ints2 statusDefinition_;  // {at the start, at most} for each status
    Ints skills_;             // the first, and those learnt 3, 6 and 9 levels later
    Ints equipImages_;        // clothes of his own
    Ints firstEquip_;
};

class Character final : public BaseData, public CharacterNature {
public:
    static constexpr int TYPE_SPECIAL = -1, TYPE_VILLAGER = 0, TYPE_TRAVELER = 1, TYPE_MERCHANT = 2,
                         TYPE_ANIMAL = 3;
    static constexpr int JOB_FARMER = 0, JOB_MERCHANT = 1, JOB_VADRIN = 2, JOB_SAMURAI = 3,
                         JOB_END = 4;
    static constexpr int GENDER_MALE = 0, GENDER_FEMALE = 1, GENDER_END = 2;
    static constexpr int STATUS_HP = 0, STATUS_STR = 1, STATUS_SHT = 2, STATUS_WRK = 3,
                         STATUS_OFFENSE = 4, STATUS_DEFENSE = 5, STATUS_END = 6;
    static constexpr int EQUIP_ARMS = 0, EQUIP_HELM = 1, EQUIP_ARMOR = 2, EQUIP_SPECIAL = 3,
                         EQUIP_END = 4;
    static constexpr int FORMATION_BACK = 0, FORMATION_MIDDLE = 1, FORMATION_FRONT = 2,
                         FORMATION_END = 3;
    // Layers of the figure, from the back to the front
    static constexpr int RENDER_MOSTBACK = 0, RENDER_BACK = 1, RENDER_ARMS = 2, RENDER_HEAD = 3,
                         RENDER_BODY = 4, RENDER_LEG = 5, RENDER_FRONT = 6, RENDER_MOSTFRONT = 7,
                         RENDER_END = 8;
    static constexpr int STATE_UNFINDED = 0, STATE_FINDED = 1, STATE_VILLAGE = 2, STATE_WAR = 3;
    static constexpr int FLAG_INIT_FIND = 1, FLAG_INIT_VILLAGER = 2, FLAG_SPY = 4, FLAG_RIDE = 8,
                         FLAG_FUROSIKI = 16, FLAG_FLY = 32, FLAG_MAKE = 64, FLAG_MOB = 128,
                         FLAG_BROCKET = 256, FLAG_SAMPLE = 512;
    static constexpr int MAX_LEVEL = 30, DROP_EXP = 0, DROP_MONEY = 1;
    static constexpr int SERIES_END = 40;
    /// Stands in a figure's layers for the person's own head or body.
    static constexpr int RESOURCE_OWN = 100;

    static const Array<std::string> STATUSNAME, STATUSNAME_OMIT, STATUSNAME_OMIT2,
        STATUSNAME_2CHARA;
    static const Ints STATUSMAX;  // full scale of the gauges
    static const Ints MAIN_STATUS, MAIN_STATUS2, HPMP_STATUS, OFFDEF_STATUS, OFFHP_STATUS;
    static const Array<std::string> GENDER, EQUIPNAME, EQUIPNAME_OMIT, EQUIPNAME_LONG,
        EQUIPNAME_LONG2, JOBNAME, FORMATIONNAME;

    /// For each series its soldiers, the cheapest first.
    static Array<Vector<Ptr<Character>>> seriesTable_;
    static void MakeNPCSeriesTable();

    void Load(const std::string& src);
    void NewGame();
    /// Becomes another person under a new name; scripts, talks and flags stay those of this row.
    void TakeCopy(const Character& chara, const std::string& name);

    void ChangeState(int state);
    void Find();  // the player gets to know him; runs execsScript_
    bool CheckTerm() override { return FindWhenDue(*this); }
    int GetTiming() const override { return timing_; }
    bool CheckNotFind() const override { return state_ == STATE_UNFINDED; }
    bool CheckVillage() const { return state_ == STATE_VILLAGE || state_ == STATE_WAR; }

    /// With equipment and skill, for those who have them: villagers and animals.
    int GetStatus(int status) const;
    Ints GetStatus() const;
    int GetStatusMax(int status) const { return statusDefinition_[status][1]; }
    int GetGuardRatio() const;  // percent of a blow that is warded off
    int GetDurability() const;  // health, counting what is warded off
    int GetNextExp() const { return level_ * 10 + 10; }

    Ptr<ItemData> GetEquip(int equipNo) const;  // none: an empty slot
    void SetEquip(int pos, int item);           // from the store, and the old one back into it
    bool CheckEquip(const ItemData& item) const;
    /// The six values as if `item` were in that slot.
    Ints GetEquipTest(int pos, int item);
    Ptr<Character> GetPet() const;  // the animal that the special item stands for, or none
    int GetArmsType() const;
    int GetMotionType() const;
    bool CheckBackArms() const;  // the sword hangs on the back
    bool CheckShortRange() const;
    bool CheckCompatibleReach(int) const { return true; }
    int GetSoldierType() const;
    Ptr<SkillData> GetSkill() const;
    int GetSkillType() const;              // -1: no skill
    int GetAcquireSkill(int level) const;  // the skill learnt at that level, -1 none

    int GetLevelUpCost() const;  // -1 at the highest level
    /// By chance, and the less the nearer the value is to the person's limit.
    int RollTrainingGain(int status) const;
    bool CheckMaxLevel() const { return level_ >= MAX_LEVEL; }
    int GetCost() const;  // to employ him; rises with those employed before
    int GetMarchCost(const LordData& lord) const;
    int GetMoveMagnifying() const;  // percent of the walking speed
    int GetWorkMagnifying() const;
    int GetAffinity(const ChipModel& shop) const;

    /// Puts the figure together anew; to be called when clothes or equipment have changed.
    void UpdateRenderInfo();

    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);

    // From the table
    std::string name_, omit_;  // omit_: short, for narrow places
    int timing_ = 0;
    Ints2 termsScript_;
    Ints2 execsScript_, comeScript_, employScript_;  // found, at the first visit, employed
    int specialExecTalkType_ = 0, specialComeTalkType_ = 0, specialEmployTalkType_ = 0;
    Array<std::string> specialExecTalkText_, specialComeTalkText_, specialEmployTalkText_;

    // In the present game
    int state_ = STATE_UNFINDED;
    bool new_ = false;
    Ints status_;  // without equipment and skill
    int level_ = 0;
    int skill_ = -1;
    bool changeSkill_ = false;  // the player has chosen a skill: no more are learnt by level
    Ints equip_;                // an item for each slot, -1 none
    int appearTime_ = 0;
    bool comeScriptFlag_ = false;  // comeScript_ has run
    int formation_ = -1;
    bool join_ = false;  // chosen for the next war

    /// The figure: for each layer its pictures, resource << 24 | image << 8 | flag, and the row of each
    /// (-1: the person's own head or body).
    Ints2 renderInfo_ = Ints2(RENDER_END), renderId_ = Ints2(RENDER_END);
};

}  // namespace vadrin::data
