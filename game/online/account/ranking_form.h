// Rankings on the account server: a score is registered under the player's account, and the server's
// pages show it in the browser. The form itself shows nothing; routines are as those of LoginForm.
#pragma once
#include "framework/shell/app/routine.h"
#include "game/menus/my_form_base.h"

namespace vadrin::online {

class RankingForm final : public MyFormBase {
public:
    static constexpr int FORMID_RANKING = 912;
    // What a tap does: the page of the type; registration, alone, with its result, with the page of the
    // type. Those of the overall ranking do nothing.
    static constexpr int PROC_TYPE_OPEN = 10, PROC_TYPE_OPEN_ALL = 11, PROC_TYPE_SET = 20,
                         PROC_TYPE_SET_VIEW = 21, PROC_TYPE_SET_OPEN = 22,
                         PROC_TYPE_SET_OPEN_ALL = 23;
    static constexpr char ENC_PID_ERR_01[] = "E201", ENC_PID_ERR_02[] = "E202",
                          ENC_USRID_ERR_01[] = "E211", ENC_USRID_ERR_02[] = "E212",
                          ENC_USRID_ERR_03[] = "E213", ENC_RET_ERR_01[] = "E221",
                          ENC_RET_ERR_02[] = "E222";

    RankingForm() : MyFormBase(FORMID_RANKING) {}
    std::string ToString() const override { return "RankingForm"; }

    /// `value`: the score as the player reads it, "1,234". A tap runs what was drawn last.
    static void DrawButton(Graphics& g, int x, int y, const std::string& type,
                           const std::string& value, int proc);
    static bool OnButtonTouch(const TouchEvent& e);  // false: used up
    static void DoProcRanking(int proc, const std::string& type, const std::string& value);

    // Nothing is registered without a linked account, nor a score that is empty or "0".
    static Routine SetRankData(std::string value, std::string type, std::string pid);
    /// Without a score: the result of the last registration, if that has not been shown.
    static Routine SetAndViewRankData(std::string value, std::string type, std::string pid);
    static Routine SetAndOpenRankData(std::string value, std::string type, std::string pid);
    static Routine SetAndOpenAllRankData() { co_return; }
    static Routine OpenRankPage(std::string type, std::string pid);
    static Routine OpenAllRankPage();

private:
    static Routine Register(std::string value, std::string type, std::string pid);
    static Routine RegisterAndView(std::string value, std::string type, std::string pid);

    static inline std::string value_, type_;
    static inline int proc_ = 0;
    static inline std::string ret_;  // the reply to a registration, until its page has been opened
};

}  // namespace vadrin::online
