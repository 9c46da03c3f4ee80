// Somebody speaks, page by page. Some come or go in a puff of smoke. Made by SubForm::MakeTalkForm.
#pragma once
#include <optional>
#include <string>

#include "framework/text/text_layout.h"
#include "game/menus/sub_form.h"
#include "game/state/app/form_manager.h"

namespace vadrin::form {

class TalkWindow final : public SubForm, public ITalk {
public:
    static constexpr int TALKTYPE_NORMAL = 0;
    static constexpr int TALKTYPE_DORON_SHOW = 1;  // comes out of smoke
    static constexpr int TALKTYPE_VADRIN = 2;      // stands as in battle
    static constexpr int TALKTYPE_VADRIN_RUN = 3;  // runs on the spot
    static constexpr int TALKTYPE_DORON_HIDE = 4;  // vanishes afterwards

    /// `speaker` -1: whoever the game's script is about. `next`: the record of talks_ that follows, or -1. Without
    /// `arg` the pages are shown as they are.
    TalkWindow(int speaker, int talkType, const Array<std::string>& pages, int next,
               std::optional<std::string> arg);

    int GetSpeaker() const override { return humanCharaIndex_; }
    void Wait(int updates) override { wait_ = updates; }
    void IgnoreEarlierTouches() override { SubForm::IgnoreEarlierTouches(); }
    const std::string& GetPage() const { return textAry_[textIdx_]; }
    bool IsPageShown() const { return textLay_.IsEnd(); }  // to its last sign

private:
    void Step() override;
    void Paint(Graphics& g) override;

    void Begin(int speaker, const Array<std::string>& pages, int next);
    void Advance();
    void StepVanishing();
    void PaintSpeaker(Graphics& g) const;
    int GetSmokeFrame() const;  // -1: no smoke yet

    const int talkType_;
    const std::optional<std::string> talkArg_;
    int humanCharaIndex_ = 0;
    Array<std::string> textAry_;
    int textIdx_ = 0;
    int nextIndex_ = -1;
    TextLayout textLay_;
    bool vanishing_ = false;
};

}  // namespace vadrin::form
