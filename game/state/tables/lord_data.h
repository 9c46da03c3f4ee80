// A power on the world map, the player's own army (row 0) and village among them.
#pragma once
#include <array>
#include <optional>
#include <string>

#include "game/state/tables/base_data.h"

namespace vadrin::data {

class LordData final : public BaseData {
public:
    static constexpr int STATE_UNFINDED = 0, STATE_FINDED = 1, STATE_COMPLETE = 2;  // 2: conquered
    static constexpr int TYPE_VILLAGE = 0, TYPE_DAIMYO = 1, TYPE_ANIMAL = 2, TYPE_IMPERIAL = 3,
                         TYPE_INDEPENDENT = 4, TYPE_TOKUGAWA = 5;
    static constexpr int SOLDIERTYPE_SWORD = 0, SOLDIERTYPE_BOW = 1, SOLDIERTYPE_GUN = 2,
                         SOLDIERTYPE_CAVALRY = 3, SOLDIERTYPE_END = 4;
    static constexpr int SOLDIER_ADD = 20, FLAG_MOB = 1;

    static const Array<std::string> SOLDIERTYPENAMES, SOLDIERTYPENAMES_OMIT, SOLDIERTYPENAMES_LONG;
    /// The imperial army by its level: for each soldier type {base start, end, spread start, end, levels}.
    static const Ints2 IMPERIAL_CORPD_RND;

    void Load(const std::string& src);
    /// In the order of the table: a lord may appear beside an earlier one.
    void NewGame();
    void ChangeState(int state);

    void Find();
    bool CheckTerm() override { return FindWhenDue(*this); }
    int GetTiming() const override { return timing_; }
    bool CheckNotFind() const override { return state_ == STATE_UNFINDED; }
    bool CheckCorpsBattle() const {
        return type_ == TYPE_DAIMYO || type_ == TYPE_IMPERIAL || type_ == TYPE_TOKUGAWA;
    }
    bool CheckGetWinItem(int) const { return true; }
    std::optional<std::array<int, 2>> GetAppearPosition() const;
    int GetWorldChip() const;

    void ResetImperialCorps();
    void UpdatePower();
    void FixPowerByConquests();  // as strong as the times he appears in, and no stronger later
    void UpdateSoldierRatio();
    int GetSoldierPowerMax(int soldierType) const;
    int GetSoldierPowerMaxLimit() const { return id_ == 0 ? 999 : 9999; }
    int GetSoldierUpCost(int soldierType) const;

    int GetMarchCost() const { return GetMarchCost({}); }
    int GetMarchCost(const Ints& charas) const;  // -1 entries count nothing
    int GetMarchTime() const;
    int GetRewardMoney() const;
    // Those of the present request, when this is the imperial army
    const Ints2& GetJoinCharacters() const;
    const Ints2& GetExecScript() const;
    const Ints2& GetWinScript() const;

    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);

    // From the table
    std::string name_, fname_, gname_;  // the lord, his house, his army
    int type_ = 0;
    Ints firstPosition_, appear_;  // appear_: {lord or -1, dx, dy}, without a position of his own
    int kamon_ = 0, flagNo_ = 0, icon_ = 0;
    Ints neighbors_;
    Ints powerDefine_;  // {start, end, length, edging} over the conquests
    Ints2 winItems_;    // {item or -1 for money, amount}
    Ints lordlessChara_;
    int customer_ = 0, bonusMoney_ = 0;
    int field_ = 0;  // stage
    Ints baseSoldiersRatio_, soldiersChara_;
    int soldierMax_ = 0;
    Ints2 joinCharacters_;
    int timing_ = 0;
    Ints2 termsScript_, findsScript_, execsScript_, winScript_, loseScript_;
    // Before the battle, after a victory, after a defeat
    Ints specialTalkChara_ = Ints(3), specialTalkType_ = Ints(3);
    Array<Array<std::string>> specialTalkText_ = Array<Array<std::string>>(3);

    // In the present game
    int state_ = STATE_UNFINDED;
    bool new_ = false;
    Ints position_;
    int power_ = 0;
    Ints soldiersRatio_;
    Array<bool> neighborTable_;
    Ints soldierAddition_ = Ints(SOLDIERTYPE_END), soldierUpCount_ = Ints(SOLDIERTYPE_END);
    int talker_ = -1;
    int findedConquest_ = 0;
    bool autoConnect_ = true;  // roads lead to him

private:
    int PowerAt(int conquests) const;
    Ptr<ImperialData> Request() const;  // the court's present one; none for all others
};

}  // namespace vadrin::data
