// An event: a condition and a script of talks, rewards and unlocks. Also the words of all scripts.
#pragma once
#include <string>

#include "game/state/tables/base_data.h"

namespace vadrin::data {

class EventData final : public BaseData {
public:
    static constexpr int TYPE_SYSTEM = 0;
    // Conditions: {negate, TERM_, operands}
    static constexpr int TERM_NG = 0, TERM_MONEY = 1, TERM_EVENT = 2, TERM_YEAR = 3, TERM_MONTH = 4,
                         TERM_WEEK = 5, TERM_FIND_CHARACTER = 6, TERM_BUILD = 7, TERM_LORD = 8,
                         TERM_MISSION = 9, TERM_POINT = 10, TERM_CONQUEST = 11,
                         TERM_GOODS_MAKES = 12, TERM_GOODS_SALES = 13, TERM_TECK = 14,
                         TERM_ITEM = 15, TERM_CORPS = 16, TERM_FREELORD = 17, TERM_SPECIAL = 18;
    // Scripts: {SCR_, operands}
    static constexpr int SCR_MONEY = 0, SCR_EVENT = 1, SCR_TALK = 2, SCR_NEWS = 3, SCR_EVTMSG = 4,
                         SCR_DELAY = 5, SCR_WAIT = 6, SCR_FLAG_ON = 7, SCR_FLAG_OFF = 8,
                         SCR_ITEM = 9, SCR_CHARACTER = 10, SCR_BUILD = 11, SCR_RUN = 12,
                         SCR_POINT = 13, SCR_CAPTURE = 14, SCR_VILLAGER = 15, SCR_RESEARCH = 16,
                         SCR_CORPS = 17, SCR_TERRITORY_TICKET = 18, SCR_LEADERSHIP = 19,
                         SCR_TECK = 20, SCR_LORD = 21, SCR_SALE = 22, SCR_SOLDIERUP = 23,
                         SCR_LORD_EVENT = 24, SCR_SPECIAL_TALK = 25, SCR_SPECIAL = 26;
    // What SCR_SPECIAL does: asks for help with the war, shows the land that deeds buy, or ends its script when
    // somebody has special equipment on
    static constexpr int SPECIAL_ASK = 0, SPECIAL_SHOW_LAND = 1, SPECIAL_STOP_IF_WORN = 100;

    void Load(const std::string& src);

    static Ints2 ReadScript(const std::string& source);
    /// Texts without a script of their own are shown by one.
    static void ShowSpecialTalk(Ints2& script, const Array<std::string>& texts);
    static bool CheckScript(const Ints2& script, int scrId);    // any of its lines does this
    static int Search(const Table<EventData>& events, int id);  // -1: no such event

    /// The texts that scripts name by number.
    static void LoadStringTable(const std::string& src);
    static Array<std::string> stringTable_;

    void Find();  // runs it
    bool CheckTerm() override { return FindWhenDue(*this); }
    int GetTiming() const override { return timing_; }
    bool CheckNotFind() const override;  // has not run yet

    int type_ = 0;
    int timing_ = 0;
    Ints2 termsScript_, execsScript_;
};

}  // namespace vadrin::data
