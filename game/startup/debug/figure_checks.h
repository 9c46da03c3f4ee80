// Two pages of the developer's menu for whoever draws the people of the village.
#pragma once
#include "game/startup/debug/debug_page.h"

namespace vadrin::form {

Ref<DebugPage> MakeCharaCheck();  // each character, walking in all four directions
Ref<DebugPage> MakeBodyCheck();   // each head, on every outfit that it may go with

}  // namespace vadrin::form
