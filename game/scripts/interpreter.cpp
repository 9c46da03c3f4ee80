// Runs scripts line by line. A script stops at a window, which carries its rest, or is parked in the session until a
// tick of the village takes it up again.
#include "framework/core/log.h"
#include "game/menus/sub_form.h"
#include "game/screen/game_form.h"
#include "game/scripts/script_line.h"
#include "game/scripts/script_owner.h"
#include "game/state/app_data.h"

namespace vadrin::main {

namespace {

/// One script, from some line on until it ends or has to wait.
class ScriptRun {
public:
    // The script is held by reference because its owner is looked up from it, for errors and for
    // parking. It must outlive the run.
    ScriptRun(AppData& game, const Ints2& script, int line)
        : game_(game), script_(script), line_(line) {}

    Ref<SubForm> Run() {
        for (; line_ < script_.Length(); ++line_) {
            try {
                if (!Step(script_[line_])) break;
            } catch (const std::exception& error) {
                // Adds the script's owner and the line, counted from 0, to what the failing
                // command reported.
                throw ScriptException(ScriptOwner::Of(game_, script_).ToString() + ": line " +
                                      std::to_string(line_) + ": " + error.what());
            }
        }
        // None doesn't tell why the run is over: the script may have ended, been stopped or been
        // parked.
        return window_;
    }

private:
    static constexpr int NEWS_RETRY = 200;  // ticks

    /// False: no more lines for now.
    bool Step(const Ints& line) {
        if (line.Length() == 0) return true;
        switch (line[0]) {
            case EventData::SCR_DELAY:
                // Parked from the next line on, as this one is done. An hour of -1 means that only
                // the ticks count.
                return Park(line_ + 1, line[1], line.Length() > 2 ? line[2] : -1);
            case EventData::SCR_VILLAGER: return Welcome(line[1]);
            case EventData::SCR_NEWS:
                // Parked at this same line, so the news is tried again after the wait, as often as
                // it takes for the flag to be set.
                if (!game_.Check(AppData::FLAG_NEWS)) return Park(line_, NEWS_RETRY);
                break;
            case EventData::SCR_SPECIAL:
                // Nothing is parked here, so the rest of the script is dropped for good.
                if (line[1] == EventData::SPECIAL_STOP_IF_WORN && game_.CheckSpecialEquipWorn())
                    return false;
                break;
        }

        // The arguments are read from the game anew for each line. The script goes along so that
        // SpecialTalk can find the row it belongs to.
        window_ =
            game_.ExecuteScript(line, game_.scriptArgStrings_, game_.scriptArgInts_, &script_);
        if (!window_) return true;
        // This takes the place of what a called event has left there.
        if (line_ + 1 < script_.Length())
            window_->delayEvent_ = MakeRef<DelayEvent>(From(line_ + 1));
        return false;
    }

    /// Whoever comes while the player looks at the village walks in; else he is simply there.
    bool Welcome(int id) {
        if (id < 0 || id >= game_.characters_.Length())
            throw ScriptException("character " + std::to_string(id) + " doesn't exist");
        GameForm& village = *game_.frmGame_;
        // Read before the villager appears and the state changes, since it decides both how he
        // comes and whether the script pauses. With a wait of 0 the rest is due at the next
        // ResumeDelayEvents.
        const bool watched = village.state_ == GameForm::STATE_MAIN;
        village.AppearNewVillager(*game_.characters_[id], !watched);
        if (!watched) return true;
        village.ChangeState(GameForm::STATE_JOIN);
        return Park(line_ + 1, 0);
    }

    /// The arguments are the game's: those of a script that an earlier line has started, if there was one.
    DelayEvent From(int line, int wait = 0, int hour = -1) const {
        // The script is kept as an id, which GetDelayScript turns back into a script. The talking
        // character is kept too, because other scripts may change it before ResumeScript puts it
        // back.
        return {game_.GetDelayId(script_),
                line,
                wait,
                hour,
                game_.save_->ints[AppData::SAVEI_TALK_CHARA],
                game_.scriptArgStrings_,
                game_.scriptArgInts_};
    }

    bool Park(int line, int wait, int hour = -1) {
        game_.delayEvents_.Add(From(line, wait, hour));
        return false;
    }

    AppData& game_;
    const Ints2& script_;
    int line_;
    Ref<SubForm> window_;
};

}  // namespace

Ref<SubForm> AppData::ExecEvent(int id, const ScriptArgs& args, const Ints& argi) {
    if (id < 0 || id >= eventData_.Length()) return nullptr;
    // Counted before the row is looked up, so an id within the table counts even if it has no
    // event.
    ++eventNum_[id];
    if (const Ptr<EventData> event = eventData_[id]) {
        return ExecuteScript(event->execsScript_, args, argi);
    }
    Log::Info("ID[" + std::to_string(id) + "] のイベントは存在しません");
    return nullptr;
}

Ref<SubForm> AppData::ExecEventOnce(int id, const ScriptArgs& args, const Ints& argi) {
    // Nothing is counted while the game is being prepared, so such an event can still come later.
    return preparing_ || CheckAlreadyEvent(id) ? nullptr : ExecEvent(id, args, argi);
}

Ref<SubForm> AppData::ExecuteScript(const Ints2& script, const ScriptArgs& args, const Ints& argi,
                                    int line) {
    if (script.IsNone()) return nullptr;
    // Must be set before the run, whose lines read them from here. Without arguments the name in
    // the save serves as the text. An empty script has returned above and leaves the old arguments
    // alone.
    scriptArgStrings_ = args ? *args : save_->strs[SAVES_NAME].value_or("");
    scriptArgInts_ = argi;
    return ScriptRun(*this, script, line).Run();
}

Ref<SubForm> AppData::ExecuteScript(const Ints& scr, const ScriptArgs& args, const Ints& argi,
                                    Ptr<const Ints2> script) {
    return scr.size() == 0 ? nullptr : ScriptLine(*this, scr, args, argi, script).Run();
}

bool AppData::CheckSpecialEquipWorn() const {
    for (const Character& chara : characters_) {
        if (chara.CheckVillage() && chara.GetEquip(Character::EQUIP_SPECIAL)) return true;
    }
    return false;
}

// ---- Scripts that wait

int AppData::GetDelayId(const Ints2& script) const {
    const int id = ScriptOwner::Of(*this, script).GetDelayId();
    if (id == -1) Log::Info("getDelayId:-1");
    return id;
}

Ptr<const Ints2> AppData::GetDelayScript(int delayId) const {
    return ScriptOwner::OfDelayId(delayId).GetScript(*this);
}

void AppData::AddDelayScript(const Ints2& script, const std::string& args, const Ints& argi,
                             int wait) {
    delayEvents_.Add({GetDelayId(script), 0, wait, -1, save_->ints[SAVEI_TALK_CHARA], args, argi});
}

void AppData::ResumeScript(const DelayEvent& rest) {
    save_->ints[SAVEI_TALK_CHARA] = rest.rideChara_;
    if (const Ptr<const Ints2> script = GetDelayScript(rest.delayId_)) {
        ExecuteScript(*script, rest.args_, rest.argi_, rest.line_);
    }
}

void AppData::ResumeDelayEvents(int hour) {
    int index = 0;
    for (int left = delayEvents_.Size(); left > 0; --left) {  // what is parked meanwhile waits
        DelayEvent& parked = delayEvents_.ElementAt(index);
        if (parked.hour_ == hour) parked.hour_ = -1;
        // A parked hour has to come first; from that call on the wait is counted down. With hour 8
        // and wait 2, the call for hour 8 leaves 1 and the next call runs the script. A wait of 0
        // or 1 is due at once.
        if (parked.hour_ != -1 || --parked.wait_ > 0) {
            ++index;
            continue;
        }
        // Moved out and removed before it runs, as the script may park again and change the list
        // under the reference. The index stays, since the next entry has moved up to it.
        const DelayEvent due = std::move(parked);
        delayEvents_.RemoveElementAt(index);
        ResumeScript(due);
    }
}

void AppData::RunPopupScript() {
    // One script is started per call, and not before the earlier messages are gone.
    if (!notices_.popupMessages_.IsEmpty() || notices_.popupScriptBuffer_.IsEmpty()) return;
    const PopupScript next = std::move(notices_.popupScriptBuffer_.FirstElement());
    // Removed before the script runs, so that the front entry is still this one even if the script
    // adds to the buffer. Its own text comes after the messages that the script adds.
    notices_.popupScriptBuffer_.RemoveElementAt(0);
    ExecuteScript(next.script);
    if (!next.text.empty()) AddPopupMessage(next.id, next.text);
}

}  // namespace vadrin::main
