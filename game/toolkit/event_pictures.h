// The pictures of what happens: a resource set each, which a window loads when it opens and owns.
#pragma once
#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::toolkit {

constexpr int EVENT_HAPPY = 0, EVENT_UNHAPPY = 1, EVENT_SPECIAL = 2, EVENT_JUDGE = 3,
              EVENT_CUSTOMER = 4, EVENT_END = 5;
// Their sprite animations
constexpr int RESHAPPY_SEB_BG = 0, RESHAPPY_SEB_CHARA = 1, RESHAPPY_SEB_MINI = 2;
constexpr int RESSPECIAL_SEB_BG = 0, RESSPECIAL_SEB_HAPPY_MALE = 1, RESSPECIAL_SEB_HAPPY_FEMALE = 2,
              RESSPECIAL_SEB_SCROLL = 3;

Ref<ResourceManager> LoadEventPicture(int picture);  // throws when there is no such picture

}  // namespace vadrin::toolkit
