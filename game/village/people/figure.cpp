#include "game/state/app_data.h"
#include "game/village/people/human.h"

namespace vadrin::village {

bool Human::Visible() const { return hideCount_ == 0 && state_ == STATE_NORMAL; }
int Human::GetHeight() const { return 0; }

void Human::SetFukidashi(int number, int ticks) {
    if (fukidashiTime_ >= fukidashiTimeMax_) fukidashiNo_ = -1;
    if (fukidashiNo_ != -1 && number == -1) return;
    fukidashiNo_ = number;
    fukidashiTime_ = 0;
    fukidashiTimeMax_ = ticks;
}

}  // namespace vadrin::village
