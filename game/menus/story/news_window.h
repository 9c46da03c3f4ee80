// An issue of the village's paper, six lines a page. Made by SubForm::MakeNews.
#pragma once
#include <string>

#include "framework/text/text_layout.h"
#include "game/menus/sub_form.h"

namespace vadrin::form {

class NewsWindow final : public SubForm {
public:
    static constexpr int NEWS_LINES = 6, LINE_HEIGHT = 18;

    explicit NewsWindow(const std::string& text);

private:
    void Step() override;
    void Paint(Graphics& g) override;

    TextLayout textLay_;
};

}  // namespace vadrin::form
