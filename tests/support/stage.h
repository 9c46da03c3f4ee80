// A test that paints frames through a Graphics context and looks at their pixels.
#pragma once
#include <gtest/gtest.h>

#include "framework/core/config.h"
#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "tests/support/screen_host.h"

using namespace tovan::orrin;

class Stage : public testing::Test {
protected:
    static constexpr int WIDTH = 160, HEIGHT = 120;

    static ScreenHost& Host() {
        static ScreenHost host(WIDTH, HEIGHT);  // one for all: fonts and pages of pictures stay
        return host;
    }
    Stage() : g_((Host(), std::make_unique<Graphics>())) {}

    /// One painted frame, with everything inside a GL level, or all of it drawn at once.
    template <class Paint>
    void Draw(Paint paint, bool glRender = true) {
        Host().nextFrame();
        Config::checkCount = (Config::checkCount + 1) % 0x7FFFFFFF;
        Graphics::InitGUIGroup();
        g_->ResetRender();
        if (glRender) g_->BeginGLRender(true);
        paint(*g_);
        g_->EndGLRender(true);
        Graphics::EndGUIGroup();
        Image::UnuseExpirationImages();
        screen_ = Host().picture();
    }

    int At(int x, int y) const {  // RGB
        host::Pixel p = screen_.at(x, y);
        return p.r << 16 | p.g << 8 | p.b;
    }

    static Ref<Image> MakeImage(int width, int height, const std::vector<int32_t>& argb) {
        Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
        image->SetARGBPixels(0, 0, width, height, argb);
        return image;
    }
    static Ref<Image> MakeImage(int width, int height, int32_t argb) {
        return MakeImage(width, height,
                         std::vector<int32_t>(static_cast<size_t>(width * height), argb));
    }

    const std::unique_ptr<Graphics> g_;
    Picture screen_;
};
