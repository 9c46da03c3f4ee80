// Numbers and amounts of money in digit pictures; `seb` is one of RESCOM_SEB_NUM.
#pragma once
#include <cstdint>
#include <string>

#include "game/names.h"
#include "game/state/resource_ids.h"

namespace vadrin::toolkit {

void DrawNumImage(Graphics& g, int seb, const std::string& header, int64_t value,
                  const std::string& footer, int x, int y, int padding = 0, int anchor = 1);
inline void DrawNumImage(Graphics& g, int seb, int64_t value, int x, int y, int padding = 0,
                         int anchor = 1) {
    DrawNumImage(g, seb, "", value, "", x, y, padding, anchor);
}
/// Digits, and whatever signs the animation has after them; gives the width.
int DrawNumImage(Graphics& g, int seb, const std::string& value, int x, int y, int padding = 0,
                 int anchor = 17);

/// A field in which the player enters a number.
struct InputField {
    int fig;                 // digits
    bool active = false;     // the cursor stands on it
    bool inputMode = false;  // and on one of its digits: inputFig, counted from the last one
    int inputFig = 0;
    bool onTop = true;  // its window takes the keys, which arrows show
};
void DrawInputValue(Graphics& g, int right, int top, int value, const InputField& field);

/// The strength of a corps: four digits are narrower than three.
void DrawForceNum(Graphics& g, int64_t value, int x, int y, int anchor = 17);

/// Digits of the common sprite `sprite`, behind the currency's sign when `mark`; gives the x of the first.
int DrawMoney(Graphics& g, int x, int y, int value, int anchor = 17,
              int sprite = ResourceIds::RESCOM_SEB_NUM5, bool mark = true);

}  // namespace vadrin::toolkit
