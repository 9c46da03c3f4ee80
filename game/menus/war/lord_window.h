// The powers on the world map, a page for each: its soldiers, what is to be won, and the way to a war against it. The
// player's own army is one of them.
#pragma once
#include <string>

#include "game/menus/boxed_window.h"
#include "game/menus/war/stage_preview.h"

namespace vadrin::form {

class LordWindow final : public BoxedWindow {
public:
    /// Without `lords`: all that are known and not yet beaten.
    LordWindow(Ints lords, int page);

    /// What the lowest line says: a command, or why there is none.
    struct Footer {
        std::string text;
        bool command = false;
        int32_t color = Pen::VALUE;
    };
    Footer GetFooter() const;

private:
    void SetUp() override { ShowSoldiers(); }
    void Step() override;
    void Paint(Graphics& g) override;
    void TearDown() override { preview_.Clear(); }

    LordData& GetLord() const;
    bool IsOwn() const;
    int GetDrillGroundWait() const;  // 0 for all but the court
    void ShowSoldiers();
    void RunCommand();
    void Depart(const Ints& army);

    // lord_window_picture.cpp
    void DrawCorps(Graphics& g, const Inside& box, int soldierType);
    void DrawOwnState(Graphics& g, const Inside& box) const;
    void DrawDrillGround(Graphics& g, const Inside& box) const;
    void DrawAdvice(Graphics& g, const Inside& box, std::string_view text) const;
    void DrawWords(Graphics& g, const Inside& box, std::string_view text, int y, int lines) const;
    void DrawGuide(Graphics& g, const Inside& box, int y, bool talking = true) const;
    void DrawRewards(Graphics& g, const Inside& box, int rows) const;

    const Ints lords_;
    StagePreview preview_;  // one of each soldier type
};

}  // namespace vadrin::form
