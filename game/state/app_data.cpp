// The start of the game state, and what looks into the game in play.
#include "game/state/app_data.h"

#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/storage/encrypter.h"
#include "framework/storage/record_store.h"
#include "framework/storage/storage.h"
#include "game/state/app/form_manager.h"
#include "game/state/app/screens.h"

namespace vadrin::main {

namespace {

// The cipher key of the saves. Saves that were written with another one can't be read.
constexpr std::string_view RECORD_KEY = "hachimaki no musubime wa itsumo hidari ni ar";
static_assert(RECORD_KEY.size() == 44);

template <class Form>
Ref<Form> Make(const std::function<Ref<Form>()>& make) {
    // Calling an empty std::function throws, so a program that hands over no screens gets a null
    // form instead.
    return make ? make() : nullptr;
}

}  // namespace

Screens& Screens::Get() {
    static Screens screens;
    return screens;
}

AppData* AppData::GetInstance() {
    if (!instance_) {
        instance_ = new AppData;  // lives to the end of the process, as do the forms it made
        // instance_ is set before Init runs, because the screens are made in there: a constructor
        // that asks for the game gets this object, where it would otherwise start making a second
        // one.
        instance_->Init();
    }
    return instance_;
}

void AppData::Init() {
    canvas_ = Canvas::GetInstance();
    platform_ = IApplication::GetProperty("microedition.platform").value_or("");
    Config::Init("");
    random_ = JRandom();
    try {
        // A failure of the record stores is only logged, and the start goes on.
        if (!RecordStore::Setup()) RecordStore::CreateRecordStore();
    } catch (const std::exception& error) {
        Log::Always(std::string("record stores: ") + error.what());
    }
    const Array<std::string>& archives = RSFILENAMESS[RS_RESOURCE];
    RecordStore::SetResourceFiles({archives.begin(), archives.end()});
    Storage::Setup(2, 8, "pellwick/vadrin");
    Encrypter::SetEncryptionKey({RECORD_KEY.begin(), RECORD_KEY.end()});
    RecordStore::PreferencesToFile();

    // Init runs once, so Screens must be filled in before the first GetInstance. A maker that is
    // still empty here leaves its form null.
    const Screens& screens = Screens::Get();
    if (screens.surfaces) screens.surfaces();
    frmBoot_ = Make(screens.boot);
    frmTitle_ = Make(screens.title);
    frmGame_ = Make(screens.game);
    frmAction_ = Make(screens.action);
}

bool AppData::Push(const Ref<FormBase>& form) {
    FormManager& forms = *FormManager::GetInstance();
    return forms.Push(forms.GetCurrentForm().Get(), form);
}

bool AppData::IsTopForm(const FormBase* form) {
    return FormManager::GetInstance()->GetTopForm() == form;
}

bool AppData::IsPushSoftLabel(int softlabel, int32_t key) const {
    const std::string& label = softLabels_[softlabel];
    if (canvas_->GetSoftLabelL() == label) key |= Canvas::KEY_SOFT1;
    if (canvas_->GetSoftLabelR() == label) key |= Canvas::KEY_SOFT2;
    // By now key holds the caller's keys and each soft key that shows the label. It is 0 when the
    // label is on neither and the caller named none; then nothing counts as pressed.
    return key != 0 && canvas_->CheckKeyPulse(key);
}

int AppData::Random(int n) {
    if (n < 1) GetInstance()->AddErrorLog("random(" + std::to_string(n) + ")");
    return random_.NextInt(n);
}

std::string AppData::Replace(const std::string& text, const std::string& args) const {
    // The arguments go in first, so a tag for the village or family name inside them is filled in
    // as well. save_ must be there; a name that is not set becomes an empty text.
    std::string filled = StringUtil::Replace(text, args);
    filled = StringUtil::Replace(filled, "<name>", save_->strs[SAVES_NAME].value_or(""));
    return StringUtil::Replace(filled, "<fname>", save_->strs[SAVES_FAMILY_NAME].value_or(""));
}

bool AppData::CheckAlreadyEvent(int id) const {
    // The range is tested first, so that -1 or an id past the table gives false and eventNum_ is
    // not read outside its bounds.
    return id >= 0 && id < eventData_.Length() && eventNum_[id] > 0;
}

// The bits are masks, not positions, and save_ must be there. With the flags at 5, Off(4) leaves
// 1, and Check(3) still holds, since one shared bit is enough.
void AppData::On(int bit) { save_->ints[SAVEI_FLAG] |= bit; }
void AppData::Off(int bit) { save_->ints[SAVEI_FLAG] &= ~bit; }
bool AppData::Check(int bit) const { return (save_->ints[SAVEI_FLAG] & bit) != 0; }

int AppData::GetConquestTotal() const {
    int total = 0;
    for (const LordData& lord : lordData_) {
        total += lord.type_ == LordData::TYPE_DAIMYO && lord.state_ == LordData::STATE_COMPLETE;
    }
    return total;
}

// Gives the first row of that level, and the table's own, not a copy: a change through the pointer
// changes the table.
Ptr<ImperialData> AppData::SearchImperial(int level) const {
    for (ImperialData& request : imperialData_) {
        if (request.level_ == level) return &request;
    }
    return nullptr;
}

Ptr<ImperialData> AppData::SearchImperial() const {
    return SearchImperial(save_->ints[SAVEI_IMPERIAL_LEVEL]);
}

int AppData::GetTime() const { return GetTime(save_->ints[SAVEI_WEEK], save_->ints[SAVEI_TIME]); }

int AppData::GetSeasonTime() const { return GetSeasonTime(save_->ints[SAVEI_MONTH], GetTime()); }

bool AppData::IsTimeEffectEnable() const { return save_->ints[SAVEI_QUALITY] == QUALITY_HIGH; }

}  // namespace vadrin::main
