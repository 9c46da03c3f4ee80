// A value that holds for one block.
#pragma once
#include <utility>

namespace tovan::orrin {

/// Sets a variable now, and to its default (none, false, 0) at the end of the block.
template <class T, class Value>
class ResetScope {
public:
    ResetScope(T& variable, Value value) : variable_(variable) { variable_ = std::move(value); }
    ~ResetScope() { variable_ = Value(); }
    ResetScope(const ResetScope&) = delete;
    ResetScope& operator=(const ResetScope&) = delete;

private:
    T& variable_;
};

}  // namespace tovan::orrin
