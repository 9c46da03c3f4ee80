// Lights and clouds around fighters; frames from 0.
#pragma once
#include "../kit/canvas.h"

namespace art {

Canvas HitSpark(int frame);      // 5: 40 x 40
Canvas FootDust(int frame);      // 5: 22 x 14
Canvas HealingLight(int frame);  // 10: 28 x 36, the feet at its lower edge
Canvas Aura(int frame);          // 8: 32 x 36
Canvas GuardFlash(int frame);    // 8: 32 x 36
Canvas PowerColumn(int frame);   // 10: 32 x 40
Canvas WipedOut(int frame);      // 8: 16 x 16, a cross that strikes out an icon
Canvas AttackClock(int frame);   // 13: 24 x 24, full to over
Canvas Moon();                   // 24 x 24
Canvas SlotMark();               // 20 x 7

}  // namespace art
