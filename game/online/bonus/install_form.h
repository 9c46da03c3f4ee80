// The way to an install bonus, as a chain of forms that show nothing but a wheel. The first gets a one-time code from
// the account server and leaves two others in its place: the page of the maker's apps, and below it the one that asks
// for the bonus when the player is back. Failures end it without a word.
#pragma once
#include <memory>
#include <string>

#include "framework/bridge/web_box.h"
#include "game/menus/my_form_base.h"
#include "game/online/job.h"

namespace vadrin::online {

class InstallForm final : public MyFormBase {
public:
    static constexpr int FORMID_INSTALL_BONUS = 905;
    static constexpr int TYPE_INSTALL_BONUS = 0;  // the first
    static constexpr int TYPE_NO_INSTALL = 1;     // opens the site of the membership app
    static constexpr int TYPE_BOOT_WAIT = 2;      // asks for the bonus
    static constexpr int TYPE_WEB_VIEW = 3;

    explicit InstallForm(int type) : MyFormBase(FORMID_INSTALL_BONUS), type_(type) {}
    static Ref<InstallForm> CreateWeb(const std::string& url);
    static Ref<InstallForm> MakeInstallBootWait(const std::string& code);

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    std::string ToString() const override { return "InstallForm:" + std::to_string(type_); }

private:
    void Step();
    void AskForCode();
    void AskForBonus();
    void OpenClubSite();
    void ShowPage();

    const int type_;
    int processStep_ = 0;
    std::string url_;  // of the page
    std::string arg_;  // the one-time code
    Job job_;
    std::unique_ptr<ui::WebBox> web_;
};

}  // namespace vadrin::online
