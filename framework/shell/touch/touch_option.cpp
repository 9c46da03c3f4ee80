#include "framework/shell/touch/touch_option.h"

#include <algorithm>
#include <deque>

#include "framework/core/arithmetic.h"
#include "framework/core/java/exceptions.h"

namespace tovan::orrin::surface {

namespace {

/// The pool only grows; a deque keeps the addresses.
std::deque<TouchOption>& Pool() {
    static std::deque<TouchOption> pool;
    return pool;
}

}  // namespace

TouchNumbers::TouchNumbers(std::span<const int32_t> values)
    : length_(static_cast<int>(values.size())) {
    if (length_ > CAPACITY) java::lang::ThrowIndex(length_ - 1, CAPACITY);
    std::copy(values.begin(), values.end(), values_.begin());
}

int32_t TouchNumbers::operator[](int index) const {
    if (index < 0 || index >= length_) java::lang::ThrowIndex(index, length_);
    return values_[index];
}

TouchOption* TouchOption::Create() {
    auto& pool = Pool();
    auto free =
        std::find_if(pool.begin(), pool.end(), [](const auto& option) { return !option.Lock; });
    TouchOption& option = free == pool.end() ? pool.emplace_back() : *free;
    option.Init();
    option.Lock = true;
    return &option;
}

TouchOption* TouchOption::Create(int32_t flag) { return Create()->Flag(flag); }
TouchOption* TouchOption::Create(std::initializer_list<int32_t> args, int32_t flag) {
    return Create(TouchNumbers(args), flag);
}
TouchOption* TouchOption::Create(const TouchNumbers& args, int32_t flag) {
    return Create()->Arg(args)->Flag(flag);
}

TouchOption* TouchOption::Drag(int32_t gridX, int32_t gridY, int32_t flag) {
    TouchOption* option = Create(flag);
    option->dragGridW = static_cast<float>(gridX);
    option->dragGridH = static_cast<float>(gridY);
    return option;
}

TouchOption* TouchOption::Drag(int32_t x, int32_t y, int32_t w, int32_t h, int32_t xcells,
                               int32_t ycells, int32_t flag) {
    TouchOption* option = Create(flag);
    option->dragCell = {x, y, w, h, xcells, ycells};
    return option;
}

TouchOption TouchOption::Copy() const {
    TouchOption copy = *this;
    copy.Lock = true;
    copy.hasCount = 0;
    return copy;
}

TouchOption* TouchOption::Arg(const TouchNumbers& values) { return args = values, this; }
TouchOption* TouchOption::Flag(int32_t bits) { return flag = bits, this; }
TouchOption* TouchOption::DenyFlag(int32_t bits) { return denyFlag = bits, this; }
TouchOption* TouchOption::Margin(int32_t left, int32_t right, int32_t top, int32_t bottom) {
    return margin = {left, right, top, bottom}, this;
}
TouchOption* TouchOption::Collision(int32_t bits) { return collisionBits |= bits, this; }
TouchOption* TouchOption::ExtendValues(const TouchNumbers& values) {
    return extendValues = values, this;
}
TouchOption* TouchOption::ExtendValues(int32_t value) { return extendValues = {value}, this; }
TouchOption* TouchOption::Keys(const TouchNumbers& values) { return keys = values, this; }
TouchOption* TouchOption::Keys(int32_t key) { return keys = {key}, this; }
TouchOption* TouchOption::OnTouchEvent(std::function<void(TouchEvent&)> callback) {
    return onTouchEvent = std::move(callback), this;
}

std::array<int32_t, 2> TouchOption::GetDragCell(int32_t px, int32_t py) const {
    auto find = [this](int32_t from, int32_t length, int32_t cells) {
        if (cells < 2) return 0;
        int32_t cell = TruncInt(static_cast<float>(from) /
                                (static_cast<float>(length) / static_cast<float>(cells)));
        if (dragCell.Length() == 8) {
            const int32_t merged = dragCell[6], count = dragCell[7];
            if (cell >= merged + count) {
                cell -= count - 1;
            } else if (cell > merged) {
                cell = merged;
            }
        }
        return std::clamp(cell, 0, cells - 1);
    };
    return {find(px - dragCell[0], dragCell[2], dragCell[4]),
            find(py - dragCell[1], dragCell[3], dragCell[5])};
}

void TouchOption::Init() { *this = TouchOption(); }

void TouchOption::Dispose() {
    onTouchEvent = nullptr;
    args = margin = dragCell = {};
}

void TouchOption::ReleaseAll() {
    for (TouchOption& option : Pool()) {
        if (option.hasCount < 1) option.Lock = false;
    }
}

}  // namespace tovan::orrin::surface
