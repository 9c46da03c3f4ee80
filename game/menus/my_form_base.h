// The base of every screen and window of the game: the singletons at hand, a dialog whose answer is still to be
// read, texts and amounts as the player reads them, and the framed window. Settings that several windows change are
// read and written here, by the value types of touches.
#pragma once
#include <array>
#include <concepts>
#include <string>
#include <string_view>

#include "framework/core/string_util.h"
#include "framework/shell/forms/form_base.h"
#include "framework/text/language.h"
#include "framework/text/text_format.h"
#include "game/names.h"
#include "game/surface/game_screen.h"
#include "game/toolkit/texts.h"

namespace vadrin::form {

class MyFormBase : public FormBase, public GameScreen {
public:
    explicit MyFormBase(int id) : FormBase(id) {}

    // Overrides call these first.
    bool Init() override;
    void Draw(Graphics& g) override;
    bool Update() override;
    bool Resume() override { return true; }
    bool Finish() override;
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

    bool Active() const;  // on top

    // ---- Windows above this one

    using FormBase::Push;
    bool Push(const std::string& text);  // a message
    /// A question. Take the dialog from dialog_ in the next update: its result is the button, or -1.
    bool Push(const std::string& text, const std::string& cmds, int defaultSelect = 0);
    using FormBase::Pop;
    bool Pop(int result);

    // ---- The framed window

    static constexpr int TITLE_HEIGHT = 16;
    static constexpr int WNDFLAG_LEFT_ARW = 1, WNDFLAG_RIGHT_ARW = 2, WNDFLAG_BOX = 4;
    // Its inside below the title, and that of the box with the given spaces around it
    static constexpr int WNDRET_TOP = 0, WNDRET_RIGHT = 1, WNDRET_BOTTOM = 2, WNDRET_LEFT = 3,
                         WNDRET_WIDTH = 4, WNDRET_HEIGHT = 5, WNDRET_BOX_TOP = 6,
                         WNDRET_BOX_RIGHT = 7, WNDRET_BOX_BOTTOM = 8, WNDRET_BOX_LEFT = 9,
                         WNDRET_BOX_WIDTH = 10, WNDRET_BOX_HEIGHT = 11, WNDRET_BOX_END = 12;
    using Window = std::array<int, WNDRET_BOX_END>;

    /// In the middle of 240 x 240. With pages: "title 1/3" and arrows, which press the left and right key or, with
    /// a value type `pageValue`, write the page into the top form.
    Window DrawWindow(Graphics& g, int width, int height, const std::string& title, int sideSpace,
                      int topSpace, int bottomSpace, int flag, int page = 0, int pageMax = -1,
                      int pageValue = -1);
    static int GetBoxHeaderY(int boxTop) { return boxTop - 16; }
    static int GetBoxFooterY(int boxBottom) { return boxBottom + 4; }

    void SetSoftLabel(int left, int right);  // AppData::SOFT_
    static void DrawStringShadow(Graphics& g, std::string_view str, int x, int y, int anchor = 17);

    // ---- Texts

    static bool Jp() { return Language::Japanese(); }
    static bool En() { return Language::English(); }
    static bool Korea() { return Language::GetLanguageCode() == "ko"; }
    static bool Zh() { return Language::GetLanguageCode() == "zh"; }
    static bool Zh_CN() { return Language::GetLanguageCode() == "zh-CN"; }
    static bool TH() { return Language::GetLanguageCode() == "th"; }

    static std::string LT(std::string_view text, std::string_view arg = {}) {
        return Language::LT(text, arg);
    }
    static std::string LT(std::string_view text, int64_t arg) { return Language::LT(text, arg); }
    static TextFormat LF(std::string_view format) { return TextFormat::Create(format); }
    /// The format, or a smaller size and a lower place with which the text fits the width.
    static TextFormat LF(std::string_view format, const Graphics& g, std::string_view text,
                         int width) {
        return toolkit::FitFormat(format, g, text, width);
    }

    static std::string Unit(int64_t value, bool cs) { return toolkit::FormatNumber(value, cs); }
    static std::string Comma(int64_t value) { return Unit(value, true); }
    static std::string Format(std::string_view str, int len, char padding = ' ') {
        return StringUtil::FormatString(str, len, padding);
    }
    static std::string Format(int64_t v, int len, char padding = ' ') {
        return StringUtil::FormatString(v, len, padding);
    }
    static std::string Replace(std::string_view text, std::string_view arg) {
        return StringUtil::Replace(text, arg);
    }
    static std::string Replace(std::string_view text, std::string_view oldStr,
                               std::string_view newStr) {
        return StringUtil::Replace(text, oldStr, newStr);
    }

    // Money in the currency that the player has chosen. Units: 貫, 万貫 and 万 (tens of thousands), \ (yen).
    static std::string YEN(std::string_view text, int64_t value, bool comma = true) {
        return toolkit::FormatMoney(value, text, comma);
    }
    static std::string YEN(int64_t value, std::string_view text = "貫") { return YEN(text, value); }
    static std::string YEN(int64_t value, std::string_view text, bool comma) {
        return YEN(text, value, comma);
    }
    template <std::same_as<bool> Comma>  // not for texts, which would become bool as well
    static std::string YEN(int64_t value, Comma comma) {
        return YEN("貫", value, comma);
    }
    /// A number with its unit; other languages than Japanese leave the unit out.
    static std::string UNI(std::string_view text, int64_t value, bool comma = true) {
        return toolkit::FormatCount(value, text, comma);
    }

    static constexpr bool Check(int flag, int bit) { return (flag & bit) != 0; }
    /// The value of a touch; a number below 0 leaves the type as it is.
    static constexpr int Tv(int type, int value) { return type | (value & 0xFFFF); }

    Ref<SubForm> dialog_;  // kept until its answer has been read
    int result_ = -1;      // for whoever opened this one; -1: none yet, or the player went back

protected:
    Ptr<IApplication> app_;
    Ptr<AppData> apdat_;
    Ptr<Canvas> canvas_;
    Ptr<FormManager> formMan_;
    Ptr<GameView> view_;
    Ptr<GamePad> pad_;
    int update_ = 0, draw_ = 0;  // how many there have been
    int loopCounter_ = 0;

    static int Next(int counter) { return (counter + 1) % 0x7FFFFFFF; }
};

}  // namespace vadrin::form
