// The village's money.
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"

namespace vadrin::main {

int64_t AppData::AddMoney(int amount, int category) {
    if (category != -1) AddReport(REPORTTYPE_IN, category, amount);
    const int64_t money = ChangeMoney(amount);
    if (save_->ints[SAVEI_ENDING] == 0 && money > sysSave_->lngs[SYSSAVEL_MONEY_HIGHSCORE]) {
        sysSave_->lngs[SYSSAVEL_MONEY_HIGHSCORE] = money;
        sysSave_->strs[SYSSAVES_MONEY_HIGHSCORE_NAME] = save_->strs[SAVES_NAME];
    }
    return money;
}

int64_t AppData::SubMoney(int amount, int category) {
    if (category != -1) AddReport(REPORTTYPE_OUT, category, amount);
    return ChangeMoney(-int64_t{amount});
}

/// An open window keeps the village below it as it was drawn: the money shown there has to follow.
int64_t AppData::ChangeMoney(int64_t change) {
    int64_t& money = save_->lngs[SAVEL_MONEY];
    money += change;
    FormManager& forms = *FormManager::GetInstance();
    const Ref<FormBase> top = forms.GetTopForm();
    if (!top || top->GetId() != FORMID_GAME) {
        resetOffscreen_ = resetOffscreenWorld_ = true;
        forms.DrawAllForms();
    }
    return money;
}

bool AppData::CheckMoney(int64_t price) const {
    return price < 1 || save_->lngs[SAVEL_MONEY] >= price;
}

}  // namespace vadrin::main
