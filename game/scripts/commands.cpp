// What the lines of a script do. A new command is a function here and a line in the table at the end.
#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/text/language.h"
#include "game/menus/sub_form.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/scripts/script_line.h"
#include "game/scripts/script_owner.h"
#include "game/state/app/form_manager.h"
#include "game/village/map.h"

namespace vadrin::main {

namespace {

using Line = const ScriptLine&;
using Window = Ref<SubForm>;  // none: the line has opened none

// The returned window is what ScriptRun hangs the rest of the script on. A window that is pushed
// but not returned doesn't hold the script up.
Window Show(Line line, const Window& window) {
    line.game.Push(window);
    return window;
}

// ---- Money and things

void GiveMoney(Line line) {
    // An amount below zero is taken away: -300 calls SubMoney with 300.
    const int amount = line.Number(1), report = line.NumberOr(2, AppData::REPORT_ETC);
    amount >= 0 ? line.game.AddMoney(amount, report) : line.game.SubMoney(-amount, report);
}

/// The first of a kind is presented.
Window GiveModel(ChipModel& model, int count) {
    // The count rises for known models too; the state only decides about the window. As the state
    // changes after the announcement, a second gift of the same model returns none and the script
    // goes on at once.
    model.haveNum_ += count;
    if (model.state_ != ChipModel::STATE_UNFINDED) return nullptr;
    const Window window = Announce(model);
    model.ChangeState(ChipModel::STATE_FINDED);
    return window;
}

Window GivePlans(Line line) {
    return GiveModel(line.RowOf(line.game.chipModels_, 1, "model"), line.NumberOr(2, 1));
}

// Find runs only while the item is unfound, unlike in FindItem, which calls it whatever the state.
ItemData& KnownItem(Line line) {
    ItemData& item = line.RowOf(line.game.itemData_, 1, "item");
    if (item.state_ == ItemData::STATE_UNFINDED) item.Find();
    return item;
}

Window GiveItem(Line line) {
    ItemData& item = KnownItem(line);
    const int count = line.NumberOr(2, 1);
    // Stock grows for equipment only. An item of the building category hands the count on to the
    // chip model whose row stands in entry 1 of the first line of its purchase script, so it must
    // have such a line.
    if (item.CheckEquip()) item.stock_ += count;
    if (item.category_ != ItemData::CATEGORY_BUILD) return nullptr;
    return GiveModel(*line.game.chipModels_[item.purchaseScript_[0][1]], count);
}

void OfferItem(Line line) { KnownItem(line); }
void FindItem(Line line) { line.RowOf(line.game.itemData_, 1, "item").Find(); }
void FindCharacter(Line line) { line.RowOf(line.game.characters_, 1, "character").Find(); }
void FlagOn(Line line) { line.game.On(line.Number(1)); }
void FlagOff(Line line) { line.game.Off(line.Number(1)); }

void GiveTechnology(Line line) {
    ++line.game.technology_[line.Index(1, AppData::TECH_END, "technology")];
}

void GiveDeeds(Line line) {
    line.game.save_->ints[AppData::SAVEI_TERRITORY_TICKET] += line.NumberOr(1, 1);
    // A window of this event isn't returned, so the script doesn't wait for it. If the event runs
    // a script, that leaves its own arguments in the game, and later lines here are given those.
    line.game.ExecEventOnce(AppData::EVENT_FIRST_TERRTORY_TICKET1);
}

// ---- The army

void OpenCorps(Line line) {
    constexpr int FIRST_SOLDIERS = 10;
    AppData& game = line.game;
    const int type = line.Index(1, LordData::SOLDIERTYPE_END, "soldier type");
    // The entries of the corps in the save must follow one another in the order of the soldier
    // types, as they are found by adding the type. TERM_CORPS looks for this 1.
    game.save_->ints[AppData::SAVEI_CORPS_SWORD + type] = 1;
    game.save_->ints[AppData::SAVEI_CORPS_SWORD_NEW + type] = 1;
    game.lordGeneral_->soldierAddition_[type] += FIRST_SOLDIERS;
    game.lordGeneral_->UpdateSoldierRatio();
    game.ExecEventOnce(AppData::EVENT_FIRST_NEW_CORPS, LordData::SOLDIERTYPENAMES_LONG[type]);
}

void GiveSoldiers(Line line) {
    AppData& game = line.game;
    const int type = line.Index(1, LordData::SOLDIERTYPE_END, "soldier type");
    const int amount = line.Number(2);
    game.lordGeneral_->soldierAddition_[type] += amount;
    // Zero or a loss is applied without a word: neither the message nor the event for a 1 in entry
    // 3 follows.
    if (amount < 1) return;
    const std::string& corps = LordData::SOLDIERTYPENAMES_LONG[type];
    game.AddPopupMessage(AppData::POPUP_ASSIST,
                         Language::LT("<co=0,0,200><0></co>の兵力が <co=0,0,200>+<1></co> アップ",
                                      corps + "\t" + std::to_string(amount)));
    if (line.NumberOr(3, 0) == 1) game.ExecEvent(AppData::EVENT_SOLDIERUP, corps);
}

void GiveLeadership(Line line) {
    const int count = line.NumberOr(1, 1);
    line.game.save_->ints[AppData::SAVEI_WARENTRANT_ADD] += count;
    line.game.ExecEvent(AppData::EVENT_WARENTRANT_UP, std::to_string(count));
}

/// The lords of that event are as strong as the times are now, however long it waits for its turn.
void QueueLordEvent(Line line) {
    AppData& game = line.game;
    const EventData& event = line.RowOf(game.eventData_, 1, "event");
    // Only the strength is settled here. The event's script isn't run; its id waits in
    // lordEvents_. Entry 1 of a SCR_LORD line is the lord's row.
    for (const Ints& step : event.execsScript_) {
        if (step.Length() > 0 && step[0] == EventData::SCR_LORD) {
            game.lordData_[step[1]]->FixPowerByConquests();
        }
    }
    game.lordEvents_.Add(event.id_);
}

// ---- Windows

Window CallEvent(Line line) { return line.game.ExecEvent(line.Number(1), line.args, line.argi); }

Window Talk(Line line) {
    const int talk = line.Index(1, AppData::talks_.Length(), "talk");
    return Show(line, SubForm::MakeTalkForm(AppData::talks_[talk], line.Texts(2, true)));
}

Window Message(Line line) {
    const Array<std::string>& messages = line.game.eventMsgs_;
    const std::string& message = messages[line.Index(1, messages.Length(), "message")];
    return Show(line, SubForm::MakeEvent(message, line.Texts(2, false).value_or("")));
}

/// The knock at the door comes before the paper, whichever way the opener's windows pile up.
Window News(Line line) {
    const int issue = line.Index(1, line.game.newsTexts_.Length(), "news");
    const Window paper = SubForm::MakeNews(issue, line.args.value_or(""));
    const Window knock =
        Show(line, SubForm::MakeDialog(Language::LT("村だより最新号<br>が届きました")));
    Show(line, paper);
    FormManager& forms = *FormManager::GetInstance();
    // If the window pushed last lies on top, the paper now covers the knock, which is then lifted
    // above it. Otherwise nothing has to move.
    if (forms.GetTopForm() == paper) forms.MoveToTop(knock);
    // The rest of the script hangs on the paper, not on the knock.
    return paper;
}

Window Wait(Line line) {
    const Window window = SubForm::MakeWait(line.Number(1));
    window->waitArg_ = line.NumberOr(2, 0) == 1;
    return Show(line, window);
}

struct Speech {
    int speaker = -1, talkType = 0;
    // Points into the row itself, so a Speech is good only while that row stays in place. None
    // means that there are no words beside the script.
    Ptr<const Array<std::string>> pages = nullptr;
};

Speech SpeechOf(const AppData& game, const ScriptOwner& owner) {
    // The occasion indexes three parallel arrays of the row, so one number picks speaker, type and
    // pages that belong together: LORD_WIN takes index 1 of each.
    auto lord = [&](int occasion) -> Speech {
        const LordData& row = *game.lordData_[owner.row];
        return {row.specialTalkChara_[occasion], row.specialTalkType_[occasion],
                &row.specialTalkText_[occasion]};
    };
    // Member pointers let one lambda serve the three columns of a character. No speaker is read
    // from the row here, so -1 is passed on.
    auto chara = [&](int Character::*type, Array<std::string> Character::*pages) -> Speech {
        const Character& row = *game.characters_[owner.row];
        return {-1, row.*type, &(row.*pages)};
    };
    switch (owner.column) {
        case ScriptOwner::CHARA_EXEC:
            return chara(&Character::specialExecTalkType_, &Character::specialExecTalkText_);
        case ScriptOwner::CHARA_EMPLOY:
            return chara(&Character::specialEmployTalkType_, &Character::specialEmployTalkText_);
        case ScriptOwner::CHARA_COME:
            return chara(&Character::specialComeTalkType_, &Character::specialComeTalkText_);
        case ScriptOwner::LORD_EXEC: return lord(0);
        case ScriptOwner::LORD_WIN: return lord(1);
        case ScriptOwner::LORD_LOSE: return lord(2);
        default: return {};
    }
}

/// The words that stand beside the script in its row.
Window SpecialTalk(Line line) {
    // The owner is found from the whole script, which ScriptRun passes along with the line. If no
    // words are found, the failure is logged and the script goes on with its next line.
    const ScriptOwner owner = line.owner ? ScriptOwner::Of(line.game, *line.owner) : ScriptOwner();
    const Speech speech = SpeechOf(line.game, owner);
    if (!speech.pages || speech.pages->IsNone()) {
        Log::Info("特殊会話の実行に失敗:" + std::to_string(owner.GetDelayId()) + " が見つからない");
        return nullptr;
    }
    return Show(line, SubForm::MakeTalkForm(speech.speaker, speech.talkType, *speech.pages,
                                            line.Texts(1, false)));
}

// ---- Scenes of the village screen, which plays them one after the other

void ShowCapture(Line line) {
    line.game.frmGame_->StartCapture(&line.RowOf(line.game.territoryData_, 1, "territory"));
}

void ShowLord(Line line) {
    // Set before the state changes, so that the lord is already there when the new state begins.
    line.game.frmGame_->openLord_ = &line.RowOf(line.game.lordData_, 1, "lord");
    line.game.frmGame_->ChangeState(GameForm::STATE_WORLD_APPEAR);
}

Window Special(Line line) {
    constexpr int LAND_BESIDE_VIEW = 3;  // columns; a developer's map may have none
    // The question opens a window, so the script waits for it; showing the land only changes the
    // state, and the script goes on. SPECIAL_STOP_IF_WORN is decided in ScriptRun before the table
    // is asked, and does nothing here.
    if (line.Number(1) == EventData::SPECIAL_ASK) {
        return Show(line,
                    SubForm::MakeDialog(SubForm::TYPE_DIALOG2, "幕府に協力しますか？",
                                        Language::LT("はい") + "\t" + Language::LT("いいよ")));
    }
    // The view's left edge matters in debug mode only: there 2 leaves the state alone, while 3
    // changes it.
    if (line.Number(1) == EventData::SPECIAL_SHOW_LAND &&
        (!Config::DEBUG || line.game.map_->mcViewLeft_ >= LAND_BESIDE_VIEW)) {
        line.game.frmGame_->ChangeState(GameForm::STATE_TERRITORY_ENABLE);
    }
    return nullptr;
}

// ---- The table

template <void (*command)(Line)>
Window WithoutWindow(Line line) {
    // The command is a template argument, so each one gets a plain function of the type that the
    // table holds.
    command(line);
    return nullptr;
}

/// SCR_DELAY and SCR_VILLAGER mean something in a whole script only; SCR_RUN and SCR_POINT nowhere.
constexpr struct {
    int code;
    Window (*run)(Line);
} COMMANDS[] = {
    {EventData::SCR_MONEY, WithoutWindow<GiveMoney>},
    {EventData::SCR_EVENT, CallEvent},
    {EventData::SCR_TALK, Talk},
    {EventData::SCR_NEWS, News},
    {EventData::SCR_EVTMSG, Message},
    {EventData::SCR_WAIT, Wait},
    {EventData::SCR_FLAG_ON, WithoutWindow<FlagOn>},
    {EventData::SCR_FLAG_OFF, WithoutWindow<FlagOff>},
    {EventData::SCR_ITEM, GiveItem},
    {EventData::SCR_CHARACTER, WithoutWindow<FindCharacter>},
    {EventData::SCR_BUILD, GivePlans},
    {EventData::SCR_CAPTURE, WithoutWindow<ShowCapture>},
    {EventData::SCR_RESEARCH, WithoutWindow<FindItem>},
    {EventData::SCR_CORPS, WithoutWindow<OpenCorps>},
    {EventData::SCR_TERRITORY_TICKET, WithoutWindow<GiveDeeds>},
    {EventData::SCR_LEADERSHIP, WithoutWindow<GiveLeadership>},
    {EventData::SCR_TECK, WithoutWindow<GiveTechnology>},
    {EventData::SCR_LORD, WithoutWindow<ShowLord>},
    {EventData::SCR_SALE, WithoutWindow<OfferItem>},
    {EventData::SCR_SOLDIERUP, WithoutWindow<GiveSoldiers>},
    {EventData::SCR_LORD_EVENT, WithoutWindow<QueueLordEvent>},
    {EventData::SCR_SPECIAL_TALK, SpecialTalk},
    {EventData::SCR_SPECIAL, Special},
};

}  // namespace

Ref<SubForm> ScriptLine::Run() const {
    // The first entry with the code wins. A code that isn't in the table gives none, like a
    // command without a window, so the script passes over it silently. The line must not be empty,
    // which AppData::ExecuteScript checks beforehand.
    for (const auto& command : COMMANDS) {
        if (command.code == line_[0]) return command.run(*this);
    }
    return nullptr;
}

}  // namespace vadrin::main
