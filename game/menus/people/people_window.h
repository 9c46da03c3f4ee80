// The list of villagers, by pages of columns. A row leads to the person or to a slot of equipment; before a new
// game, it is the choice of whom to take along.
#pragma once
#include "game/menus/boxed_window.h"
#include "game/menus/people/chara_list.h"
#include "game/menus/windows.h"

namespace vadrin::form {

class PeopleWindow final : public BoxedWindow {
public:
    explicit PeopleWindow(PeopleFor purpose);
    /// To choose one of these; the result is his place in `candidates`, however the player sorts them.
    PeopleWindow(const Ints& candidates, int select);

    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

    const Ints& GetRows() const { return list_; }
    CharaPage GetPage() const { return pages_[page_]; }
    int GetSlot() const { return slot_; }

private:
    void Step() override;
    void Paint(Graphics& g) override;

    bool TakeOverFrom(const SubForm& closed);  // false: this window is to close, too
    void MoveSideways(int step);
    void Choose();
    void DrawFooter(Graphics& g, const Inside& box) const;
    static void DrawWearer(Graphics& g, const Inside& box, const Character& chara);

    const PeopleFor purpose_ = PeopleFor::STATUS;
    const Array<CharaPage> pages_;
    const Ints candidates_;
    Ints list_;  // characters, as the sort menu leaves them
    int slot_ = 0;
};

}  // namespace vadrin::form
