// What the disk refuses, in the framework's words.
#pragma once
#include <filesystem>

#include "framework/core/java/exceptions.h"

namespace tovan::orrin::io {

/// Runs a step of the host's file layer; its filesystem_error becomes an IOException.
template <class Step>
auto OnDisk(Step step) {
    try {
        return step();
    } catch (const std::filesystem::filesystem_error& error) { throw IOException(error.what()); }
}

}  // namespace tovan::orrin::io
