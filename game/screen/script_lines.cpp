/*
 * Carries out one line of text as a command: report the state of the game, start a new one from
 * the title screen, or set the money. A line must match exactly, spaces included. What cannot be
 * done ends in Refuse, which throws with the line and the reason, and the checks come before any
 * change, so a refused line leaves the game as it was.
 */
#include "game/screen/script_lines.h"

#include <charconv>

#include "framework/text/language.h"
#include "game/screen/game_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "host/host.h"

namespace vadrin::form {

namespace {

[[noreturn]] void Refuse(std::string_view line, const char* why) {
    throw IllegalArgumentException("do " + std::string(line) + ": " + why);
}

void BeginNewGame(AppData& game) {
    game.NewGame(0, Language::LT("山桜の里"), Language::LT("山田"), -1, "");
    // The game's data is set up before its screen is made and put in front.
    game.frmGame_ = MakeRef<GameForm>();
    FormManager::GetInstance()->ChangeCurrentForm(game.frmGame_);
}

std::string Dump(const AppData& game) {
    auto number = [](int64_t value) { return std::to_string(value); };
    std::string text = "dump";
    // Without a game in play only the top form is reported.
    if (game.save_ && game.map_) {
        const Ints& save = game.save_->ints;
        // Year, month and week are stored from 0 and shown from 1, so 0, 0, 0 reads 1/1/1.
        text += " date " + number(save[AppData::SAVEI_YEAR] + 1) + "/" +
                number(save[AppData::SAVEI_MONTH] + 1) + "/" +
                number(save[AppData::SAVEI_WEEK] + 1) + " money " +
                number(game.save_->lngs[AppData::SAVEL_MONEY]) + " villagers " +
                number(game.humans_[Human::TYPE_VILLAGER].Size()) + " visitors " +
                number(game.humans_[Human::TYPE_TRAVELER].Size()) + " buildings " +
                number(game.map_->buildings_.Size()) + " lords " + number(game.GetConquestTotal());
    }
    const Ref<FormBase> top = FormManager::GetInstance()->GetTopForm();
    return text + " top " + (top ? top->ToString() : "none");
}

}  // namespace

void RunScriptLine(std::string_view line) {
    AppData& game = Game();
    constexpr std::string_view MONEY = "money ";
    if (line == "dump") {
        host::get().log(Dump(game));  // also when it repeats the last one
    } else if (line == "new") {
        // The bottom form is asked, so a window lying over the title does not prevent a new game.
        const Ref<FormBase> bottom = FormManager::GetInstance()->GetDownForm();
        if (!bottom || bottom->GetId() != AppData::FORMID_TITLE)
            Refuse(line, "not on the title screen");
        BeginNewGame(game);
    } else if (line.starts_with(MONEY)) {
        int64_t money = 0;
        const char* end = line.data() + line.size();
        const auto [stop, error] = std::from_chars(line.data() + MONEY.size(), end, money);
        // The number must fill the rest of the line: "12x" stops early, an empty rest or a value
        // beyond 64 bits gives an error. A minus sign is accepted, a plus sign or a second space
        // is not.
        if (error != std::errc() || stop != end) Refuse(line, "not a number");
        if (!game.save_) Refuse(line, "no game in play");
        // This replaces the sum directly, without AddMoney and its report.
        game.save_->lngs[AppData::SAVEL_MONEY] = money;
    } else {
        Refuse(line, "unknown");
    }
}

}  // namespace vadrin::form
