// Pixels as a test looks at them, and comparison with stored pictures.
#pragma once
#include <gtest/gtest.h>

#include "host/screen.h"

struct Picture {
    int w = 0, h = 0;
    std::vector<host::Pixel> pixels;  // top row first

    static Picture bottomUp(int w, std::vector<host::Pixel> pixels);
    static Picture read(const host::Path& png);  // throws when it is none
    host::Pixel at(int x, int y) const { return pixels.at(size_t(y) * size_t(w) + size_t(x)); }
    void write(const host::Path& png) const;
};

// EXPECT_TRUE(looksLike(host.picture(), "tests/host/expected/texts.png")): every pixel must agree, up to
// `tolerance` a channel. If not, the expected and the actual picture and their difference are left in
// build/PRESET/pictures. A test program that runs with RENEW=1 stores the actual one instead.
testing::AssertionResult looksLike(const Picture& actual, const host::Path& stored,
                                   int tolerance = 0);
