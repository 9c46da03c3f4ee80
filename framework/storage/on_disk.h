// What the disk refuses, in the framework's words.
#pragma once
#include <filesystem>

#include "framework/core/java/exceptions.h"

namespace tovan::orrin::io {

/// Says nothing about the file's content: it may be whole, and must be left alone.
class DiskException : public IOException {
    using IOException::IOException;
};

/// Runs a step of the host's file layer; its filesystem_error becomes a DiskException.
template <class Step>
auto OnDisk(Step step) {
    try {
        return step();
    } catch (const std::filesystem::filesystem_error& error) { throw DiskException(error.what()); }
}

}  // namespace tovan::orrin::io
