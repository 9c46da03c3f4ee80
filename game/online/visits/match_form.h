// Villages to visit, three at a time, or the ranking of the most visited. Open it over the village screen: a visit
// takes that one's place, is never saved, and lasts until the player's own game is loaded again.
#pragma once
#include <optional>

#include "game/menus/my_form_base.h"
#include "game/online/job.h"
#include "game/online/visits/villages.h"

namespace vadrin::online {

class MatchForm final : public MyFormBase {
public:
    static constexpr int FORMID_MATCH = 904;
    static constexpr int TYPE_MATCHING = 0, TYPE_RANKING = 1;

    explicit MatchForm(int type) : MyFormBase(FORMID_MATCH), type_(type) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool CheckMainWindow() override { return false; }
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    std::string ToString() const override { return "MatchForm:" + std::to_string(type_); }

    /// A picture of the player's village, 48 x 48, with which that goes to the server before the next request.
    static inline std::optional<Bytes> upload_;

private:
    static constexpr int COMMAND_ROW = villages::USER_MAX;
    static constexpr int COMMAND_REFRESH = 0, COMMAND_RANKING = 1;

    void ThreadStart(std::function<Job::Then()> request);
    void Refresh();
    void FetchRanking();
    void Visit(const UserRecord& village);
    void Key();
    void ShowSoftLabels();

    void DrawList(Graphics& g);
    void DrawOffer(Graphics& g, const Window& wnd, int row);
    void DrawCommands(Graphics& g, int y);
    void DrawRanking(Graphics& g);

    const int type_;
    int select_ = 0;  // a village, or COMMAND_ROW
    int command_ = COMMAND_REFRESH;
    bool untilActiveHide_ = true;
    bool shown_ = false;  // its window has been drawn, and stays behind the box of the next wait
    UserRecords userList_;
    std::array<UserRecords, 2> rankList_;
    Job job_;
};

}  // namespace vadrin::online
