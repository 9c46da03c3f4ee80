// The choice of the language: a globe for a corner of the screen, and the form that it opens. The
// form draws nothing; it shows the host's list and carries out the answer: another language, a pack
// from an address, a template for a translator.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "game/menus/my_form_base.h"

namespace vadrin::form {

class LanguageForm final : public MyFormBase {
public:
    static constexpr int FORMID_LANGUAGE = 908;
    using Callback = std::function<void()>;  // after a change: whatever was loaded is out of date

    /// `afterFailure`: the list opens on the row with which the player can try another address.
    explicit LanguageForm(bool afterFailure = false);

    bool Init() override;
    bool Update() override;
    bool CheckMainWindow() override { return false; }
    std::string ToString() const override { return "LanguageForm"; }

    /// Nothing while the language may not be switched. The origin must be the view's.
    static void DrawButton(Graphics& g, Callback callback, int anchor);
    static void DrawButton(Graphics& g, int x, int y, Callback callback);
    /// For the touches of the screen that draws the button. False: it was the button's.
    static bool OnButtonTouch(const TouchEvent& event);

private:
    void OpenPanel();
    void CarryOut(int choice, const std::string& text);

    // A job ends when this form is long gone: none of these needs one.
    static void Download(const std::string& address);
    static void Upload(bool japanese);
    static bool Switch(const std::string& pack, const std::optional<Bytes>& data);

    static inline Callback callback_;
    static inline std::optional<std::string> langDownloadUrl_;  // asked for last
    static inline bool warningTextLayout_ = false;              // the developer has been told

    std::vector<Language::PackFile> languages_;
    bool start_ = false;
    int mode_;  // LanguagePanelMode
};

}  // namespace vadrin::form
