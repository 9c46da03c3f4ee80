// A value that several threads use. Nobody gets at it without its lock.
#pragma once
#include <mutex>
#include <utility>

namespace tovan::orrin::system {

/// `ids->userId = "7"` holds the lock to the end of that statement, which may use the value more than once. No
/// reference is kept beyond it, and nothing in it waits.
template <class T>
class Guarded {
public:
    class Access {
    public:
        Access(std::recursive_mutex& mutex, T& value) : lock_(mutex), value_(value) {}
        T* operator->() const { return &value_; }
        T& operator*() const { return value_; }

    private:
        std::lock_guard<std::recursive_mutex> lock_;
        T& value_;
    };

    Access Lock() const { return {mutex_, value_}; }  // for several statements
    Access operator->() const { return Lock(); }
    T Get() const { return *Lock(); }
    void Set(T value) { *Lock() = std::move(value); }

private:
    mutable std::recursive_mutex mutex_;
    mutable T value_{};
};

}  // namespace tovan::orrin::system
