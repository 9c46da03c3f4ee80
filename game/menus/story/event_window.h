// Something has happened: pages of a picture with a few lines below it. Made by SubForm::MakeEvent.
#pragma once
#include <string>

#include "framework/core/java/vector.h"
#include "game/menus/sub_form.h"

namespace vadrin::form {

class EventWindow final : public SubForm {
public:
    /// Pages between tabs, each "picture&text".
    EventWindow(const std::string& description, const std::string& arg);

    bool IsPageShown() const { return frame_ > REVEAL; }

private:
    static constexpr int REVEAL = 16;  // updates in which the text unrolls

    struct Page {
        int picture;
        std::string text;
    };

    void SetUp() override { SetEvent(0); }
    void Step() override;
    void Paint(Graphics& g) override;
    void TearDown() override;

    /// Loads that page's picture. One that shows already goes on as it is.
    void SetEvent(int index);
    void TurnPage();
    void PaintFigures(Graphics& g) const;

    Vector<Page> pages_;
    int picture_ = -1;
    Ref<ResourceManager> resEvent_;
};

}  // namespace vadrin::form
