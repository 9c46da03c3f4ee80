// Windows that show nothing. Like any other they stop what lies below them, and the script that has opened them.
#include "game/menus/sub_form.h"
#include "game/menus/windows.h"

namespace vadrin::form {

namespace {

/// Closes as soon as its wait is over.
class WaitWindow final : public SubForm {
public:
    explicit WaitWindow(int wait) : SubForm(TYPE_WAIT) { wait_ = wait; }

private:
    void Step() override { Pop(); }
};

/// Stays until its opener takes it away.
class EndingWindow final : public SubForm {
public:
    EndingWindow() : SubForm(TYPE_ENDING) {}
};

}  // namespace

Ref<SubForm> SubForm::MakeWait(int wait) { return MakeRef<WaitWindow>(wait); }

Ref<SubForm> OpenEnding() { return Open(MakeRef<EndingWindow>()); }

}  // namespace vadrin::form
