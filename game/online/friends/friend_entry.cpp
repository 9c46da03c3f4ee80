// The screens on which the player types: the nickname, and the id of another player.
#include "framework/core/java/string_ex.h"
#include "framework/online/tovan_base.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/panels/main_panel.h"
#include "game/online/friends/friend_form.h"
#include "game/online/friends/friend_look.h"
#include "game/online/tovan_text.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::online {

using namespace friend_look;
using panel::InputPanel;

namespace {

/// A blue panel with a field, and a command below it.
class Entry : public FriendForm {
protected:
    // Must stay 0 and 1: the keys change places with 1 - select_, and the same numbers are added
    // to the touch values.
    enum Place { FIELD, COMMAND };
    static constexpr int32_t CAPTION = Rgb(207, 245, 255);
    static constexpr int FIELD_LEFT = 36, FIELD_WIDTH = 171, FIELD_HEIGHT = 24;

    using FriendForm::FriendForm;

    void Type(std::string_view label, std::string_view item, int length, int inputMode) {
        // Trimmed after the translation, since the blank at the end of the callers' texts is part
        // of what LT is given.
        const std::string itemName(StringUtil::Trim(TovanText::LT(item)));
        // The answer comes after this method has returned, so `self` keeps the form alive until
        // then. A cancelled or empty input leaves the former text as it was.
        const auto take = [self = shared_from_this(), this](const InputPanel::Result& typed) {
            if (typed && !typed->empty()) text_ = *typed;
        };
        MakeRef<InputPanel>(TovanText::LT(label), text_, length, inputMode, itemName)
            ->Show(canvas_, take);
    }

    static void DrawPanel(Graphics& g) {
        FillRect2(g, {12, 60, 216, 128}, Rgb(149, 149, 171), Rgb(204, 206, 241));
        DrawGradation(g, {14, 62, 212, 124}, Rgb(1, 125, 255), Rgb(107, 220, 255));
    }

    static void DrawCaption(Graphics& g, std::string_view text, int y, int32_t color = CAPTION) {
        constexpr int32_t NIGHT = Rgb(16, 48, 112);  // pale letters need a rim on the pale blue
        const ColorScope ink(g, color);
        g.DrawStringBold(TovanText::LT(text), CENTER, y, NIGHT, Graphics::ANCHOR_CENTER);
    }

    void DrawField(Graphics& g, int top, std::string_view hint, Margins margins) const {
        const Box area{FIELD_LEFT, top, FIELD_WIDTH, FIELD_HEIGHT};
        FillRect2(g, area, Rgb(184, 184, 184), COLOR_WHITE);
        // The hint is translated, but what the player typed is not: it is made plain and gets the
        // mark.
        const std::string shown =
            text_.empty() ? TovanText::LT(hint) : TovanText::Plain(text_) + '\b';
        Pen(g, text_.empty() ? Rgb(166, 167, 179) : Pen::VALUE).Center(shown, CENTER, top + 6);
        AddChoice(g, area, GameView::VALUE_SELECT | FIELD, margins);
        if (select_ == FIELD) DrawFinger(g, FIELD_LEFT + FIELD_WIDTH, top + 12);
    }

    void DrawButton(Graphics& g, std::string_view text, int margin) const {
        const Box area =
            DrawCommand(g, text, CENTER, 163, Rgb(70, 70, 70), true, margin, select_ == COMMAND);
        AddChoice(g, area, GameView::VALUE_SELECT | COMMAND, {40, 40, 10, 20});
    }

    // Also handed to the input panel when it opens, so that typing goes on from the present text.
    std::string text_;
};

/// The first nickname, or another one.
class Nickname final : public Entry {
public:
    explicit Nickname(int type) : Entry(type) {}

private:
    static constexpr int NAME_LENGTH = 12;

    bool IsFirst() const { return type_ == TYPE_INPUT_NAME; }

    // Another nickname starts from the present one, which lets Confirm notice that nothing was
    // changed.
    void SetUp() override { text_ = IsFirst() ? "" : friendData_.GetFriendName(); }

    void Step() override {
        if (canvas_->CheckKeyRepeat(Canvas::KEY_UP) || canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
            select_ = 1 - select_;
        } else if (CheckSelect()) {
            select_ == FIELD ? Type("ﾆｯｸﾈｰﾑ", "ﾆｯｸﾈｰﾑ ", NAME_LENGTH, InputPanel::KANA) : Confirm();
        } else if (CheckBack()) {
            Pop();
        }
    }

    void Confirm() {
        // The order decides on the message: IsEffectiveRegistName refuses empty and blank names as
        // well, so they have to be caught before it to get a message of their own.
        if (text_.empty()) {
            Push(TovanText::LT("ﾆｯｸﾈｰﾑを入力してください"));
        } else if (StringUtil::Trim(text_).empty()) {
            Push(TovanText::LT("空白以外で入力してください"));
        } else if (!FriendData::IsEffectiveRegistName(text_)) {
            Push(TovanText::LT("利用できない文字があります"));
        } else if (!IsFirst() && text_ == friendData_.GetFriendName()) {
            Pop();
        } else {
            Register();
        }
    }

    void Register() {
        // The first registration sends the minutes played so far; with -1 a change of name sends
        // none.
        const int minute =
            IsFirst() ? friendData_.friSave_.ints[FriendData::FRISAVEI_MINUTE_MY] : -1;
        // The name is noted here after the server's request has gone through. If that throws, the
        // player keeps the old name, or none.
        const auto request = [this, minute] {
            FriendData::CgiRegistFriend(text_, minute);
            friendData_.SetFriendName(text_);
            TovanBase::GetInstance()->Save();
        };
        Ask(request, [this] {
            // While the game is starting up, the window just closes and the start goes on;
            // otherwise the list of friends takes its place.
            if (IsFirst() && !IsStartingUp()) Push(Make(TYPE_FRIEND_LIST));
            Pop();
        });
    }

    bool IsStartingUp() const {
        // The boot screen may lie anywhere below this one, so all open forms are looked through.
        for (int i = 0; i < formMan_->GetFormsNum(); ++i) {
            if (formMan_->GetForm(i)->GetId() == AppData::FORMID_BOOT) return true;
        }
        return false;
    }

    void Paint(Graphics& g) override {
        DrawPanel(g);
        if (IsFirst()) DrawCaption(g, "ゲームの前に", 70, Rgb(164, 168, 178));
        DrawCaption(g, IsFirst() ? "あなたのﾆｯｸﾈｰﾑを入力してね" : "新しいﾆｯｸﾈｰﾑを入力してね", 88);
        DrawField(g, 107, "ここをタッチ", {5, 5, 10, 10});
        DrawCaption(g, "※あとで変更できます※", 137);
        DrawButton(g, "OK", 20);
        DrawSprite(g, 154, 169, RESFRIEND_SEB_OBJ01);
    }
};

/// "123,456,789"
std::string InThrees(const std::string& id) {
    // Commas go in from the right, so the places still to come don't shift: "1234567" becomes
    // "1234,567" and then "1,234,567". With "123456" the loop stops at 0, and no comma gets in
    // front. The cast to int matters for ids shorter than three, where an unsigned size would wrap
    // around.
    std::u16string signs = StringEx::ToUnits(id);
    for (int at = static_cast<int>(signs.size()) - 3; at > 0; at -= 3) signs.insert(at, 1, u',');
    return StringEx::FromUnits(signs);
}

/// The player's own id, which a touch sends by mail, and the search for another.
class Search final : public Entry {
public:
    Search() : Entry(TYPE_SEARCH) {}

private:
    static constexpr int ID_LENGTH = 9;
    // Sits above the low 16 bits, which leaves them free for the index that Paint adds.
    static constexpr int VALUE_OWN_ID = 1000 << 16;

    TouchValue GetTouchValue(int32_t type, int32_t index) override {
        // Answers 1, the index that Paint gives to the field with the own id, while the finger is
        // there.
        if ((type & GameView::VALUE_TYPE) == VALUE_OWN_ID) return onOwnId_ ? 1 : 0;
        return Entry::GetTouchValue(type, index);
    }

    void SetTouchValue(int32_t type, int32_t value) override {
        const bool own = (type & GameView::VALUE_TYPE) == VALUE_OWN_ID;
        // A touch on anything else takes the finger off the own id before the base class moves
        // select_.
        onOwnId_ = own && value != 0;
        if (!own) Entry::SetTouchValue(type, value);
    }

    void Step() override {
        if (canvas_->CheckKeyPulse(Canvas::KEY_UP) || canvas_->CheckKeyPulse(Canvas::KEY_DOWN)) {
            select_ = 1 - select_;
            onOwnId_ = false;
        } else if (CheckSelect()) {
            // Asked before select_, which still holds the last place in the field or on the button
            // while the finger is on the own id. The exchange takes the finger away, so the next
            // press doesn't send another mail.
            if (std::exchange(onOwnId_, false)) return Invite();
            // Ids are shown with commas, so they are taken out of what was typed: "123,456,789" is
            // searched as "123456789".
            select_ == FIELD ? Type("フレンドのID", "フレンドのID ", ID_LENGTH, InputPanel::NUMBER)
                             : Find(Replace(text_, ",", ""));
        } else if (CheckBack()) {
            Pop();
        }
    }

    void Find(const std::string& id) {
        if (id.empty()) {
            Push(TovanText::LT("フレンドIDを入力してください"));
            return;
        }
        const auto show = [this] {
            // An empty result means that the server knows nobody by this id, which gets a message
            // of its own. A request that fails goes to TellWhy instead.
            found_ ? Push(Make(TYPE_APPLY, found_))
                   : Push(TovanText::LT("そのIDの人は<br>見つかりませんでした"));
        };
        // The request fills found_ and `show` reads it afterwards. It is a member because both run
        // after Find has returned.
        Ask([this, id] { found_ = friendData_.CgiSearchFriend(id); }, show, TellWhy());
    }

    void Paint(Graphics& g) override {
        DrawPanel(g);
        DrawCaption(g, "あなたのIDはこちら(ﾀｯﾁしてね)", 70);
        const Box own{FIELD_LEFT, 85, FIELD_WIDTH, FIELD_HEIGHT};
        FillRect2(g, own, Rgb(106, 106, 106), Rgb(152, 152, 152));
        Pen(g, COLOR_WHITE)
            .Center(TovanText::Plain(InThrees(FriendData::GetFriendID())), CENTER, 92);
        AddChoice(g, own, VALUE_OWN_ID | 1, {40, 40, 10, 10});
        DrawCaption(g, "検索はこちら", 116);
        DrawField(g, 131, "ここに入力", {5, 5, 20, 5});
        DrawButton(g, "検索", 10);
    }

    bool onOwnId_ = false;  // the finger
    std::optional<Friend> found_;
};

}  // namespace

// Whatever isn't the search becomes the nickname screen: the first registration for
// TYPE_INPUT_NAME, a change of name for another type.
Ref<FriendForm> FriendForm::MakeEntry(int type) {
    if (type == TYPE_SEARCH) return MakeRef<Search>();
    return MakeRef<Nickname>(type);
}

}  // namespace vadrin::online
