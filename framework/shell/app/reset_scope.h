// A value that holds for one block.
#pragma once
#include <type_traits>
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

/// Sets a variable now, and to what it was at the end of the block.
template <class T>
class RestoreScope {
public:
    RestoreScope(T& variable, std::type_identity_t<T> value)
        : variable_(variable), before_(std::exchange(variable, std::move(value))) {}
    ~RestoreScope() { variable_ = std::move(before_); }
    RestoreScope(const RestoreScope&) = delete;
    RestoreScope& operator=(const RestoreScope&) = delete;

private:
    T& variable_;
    T before_;
};

}  // namespace tovan::orrin
