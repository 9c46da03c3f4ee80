// The book of install bonuses, and the bytes in which they come and go.
#include "game/online/bonus/install_manager.h"

#include <algorithm>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/clock_time.h"
#include "framework/core/config.h"
#include "framework/core/java/j_calendar.h"
#include "framework/core/java/numbers.h"
#include "framework/core/log.h"
#include "framework/core/stream_util.h"
#include "framework/shell/app/i_application.h"
#include "framework/storage/intent_util.h"
#include "game/menus/sub_form.h"
#include "game/online/account/login_form.h"
#include "game/online/tovan_service.h"
#include "game/online/tovan_text.h"
#include "game/state/app_data.h"

namespace vadrin::online {

namespace {

// Places in the record's `bins`; EmptyRecord makes four, so both exist before anything is loaded.
constexpr int BLOCK_BONUS = 2, BLOCK_APPS = 3;

Property EmptyRecord() {
    return {Array<Ref<Property>>(0),
            {0},
            Array<int64_t>(0),
            {""},
            {Bytes(), Bytes(), Bytes(), Bytes()}};
}

std::vector<GameAppliState> ReadStates(InputStream& is) {
    // Two ints, as Deserialize reads them; a new field there must be counted here.
    constexpr int STATE_BYTES = 8;
    // A negative count becomes an empty list; as a vector size it would turn into a huge number.
    std::vector<GameAppliState> states(std::max(0, StreamUtil::ReadCount(is, STATE_BYTES)));
    for (GameAppliState& state : states) state.Deserialize(is);
    return states;
}

void WriteStates(OutputStream& os, const std::vector<GameAppliState>& states) {
    StreamUtil::WriteInt(os, static_cast<int32_t>(states.size()));
    for (const GameAppliState& state : states) state.Serialize(os);
}

int64_t NextMidnight(int64_t millis) {
    JCalendar day = JCalendar::GetInstance();
    day.SetTimeInMillis(millis);
    day.Set(day.Get(JCalendar::YEAR), day.Get(JCalendar::MONTH),
            day.Get(JCalendar::DAY_OF_MONTH) + 1, 0, 0, 0);
    return day.GetTimeInMillis() - day.Get(JCalendar::MILLISECOND);
}

}  // namespace

// ---- What is handed over

void GameAppliState::Serialize(OutputStream& os) const {
    StreamUtil::WriteInt(os, gid_);
    StreamUtil::WriteInt(os, flag_);
}

void GameAppliState::Deserialize(InputStream& is) {
    gid_ = StreamUtil::ReadInt(is);
    flag_ = StreamUtil::ReadInt(is);
}

// The order of the reads is the format: 24 bytes of plain fields, then the counted list of apps.
BonusItem::BonusItem(const Bytes& data) {
    ByteArrayInputStream is(data);
    gid_ = StreamUtil::ReadInt(is);
    bonusValue_ = StreamUtil::ReadInt(is);
    receivedTimeMillis_ = StreamUtil::ReadLong(is);
    state_ = StreamUtil::ReadInt(is);
    installDataGid_ = StreamUtil::ReadInt(is);
    gameAppliStateList_ = ReadStates(is);
}

BonusItem::BonusItem(const std::string& text) : BonusItem(IntentUtil::UnpackReceivedData(text)) {}

void IbHelper::LaunchBonusFlow(const std::string& data, int requestCode,
                               const OnIbBonusFinished& listener, const std::string&) const {
    constexpr char UNREADABLE[] = "Failed to read install bonus data.";
    const auto [code, message, bonus] = TovanPlugin::LaunchBonusFlow(data, requestCode);
    IbResult result(JInteger::ParseInt(code.value_or("")), message.value_or(""));
    Ref<BonusItem> item;
    try {
        if (bonus) item = MakeRef<BonusItem>(*bonus);
    } catch (const Exception& error) {
        LogError(UNREADABLE);
        LogError(TypeNameOf(error));
        // Replaces whatever code came with the bytes, so the listener sees a failure and no item
        // rather than a success without one.
        result = {IBHELPER_BAD_RESPONSE, UNREADABLE};
    }
    if (listener) listener(result, item);
}

void IbHelper::LogDebug(const std::string& msg) const {
    // LogError passes through here too, so errors are also silent until logging is enabled.
    if (debugLog_) Log::Always(msg);
}

// ---- Receiving

InstallManager::InstallManager() : installSave_(EmptyRecord()) {}

void InstallManager::Init() {
    // installSave_ may keep its old blocks, because Write replaces both of those that hold the
    // book.
    book_ = {};
    ibResult_.reset();
    ibBonus_ = nullptr;
}

bool InstallManager::EnableTodayBonus() const {
    const int64_t last = book_.lastReceivedTimeMillis_;
    if (LAYOUT_ID != LAYOUT_TYPE_ONEDAY_ONCE || last < 0) return false;
    const int64_t now = ClockTime::GetTime();
    // A bonus taken at 23:50 opens the next one ten minutes later, at midnight. If the clock
    // stands before the last receipt, there is none.
    return last == 0 || (last < now && NextMidnight(last) <= now);
}

// One bonus for each app: an entry in the book refuses the item. The day is not looked at here but
// in EnableTodayBonus.
bool InstallManager::EnableBonusItemData(const Ref<BonusItem>& item) const {
    return item && LAYOUT_ID == LAYOUT_TYPE_ONEDAY_ONCE &&
           !SearchInstallDataInfo(item->GetInstallDataGid());
}

// The pointer leads into the book's own list, so it does not outlast a Load or a newly added
// install.
Ptr<const InstallManager::InstallDataInfo> InstallManager::SearchInstallDataInfo(
    int32_t gid) const {
    const auto found = std::ranges::find(book_.installList_, gid, &InstallDataInfo::gid_);
    return found == book_.installList_.end() ? nullptr : &*found;
}

bool InstallManager::ExecuteApplyBonus(const Ref<BonusItem>& item) {
    // Lowers the item itself, so whoever shares it sees the new value: 150 becomes 100 under a
    // BONUS_MAX of 100.
    item->ClampBonusValue(BONUS_MAX);
    Provisioning(item);
    return true;
}

void InstallManager::Provisioning(const Ref<BonusItem>& item) {
    // ibBonus_ is cleared at the end, so a second call with the same item does nothing.
    if (!item || item != ibBonus_) return;
    const int64_t time = item->GetReceivedTimeMillis();
    // An item that arrives late cannot move the day back, which would open another bonus too
    // early.
    book_.lastReceivedTimeMillis_ = std::max(book_.lastReceivedTimeMillis_, time);
    auto isOpen = [](int32_t state) { return state == STATE_NONE || state == STATE_RECEIVE; };
    // STATE_PROVISION on either side leaves the book's state as it is; only the other two replace
    // each other.
    if (isOpen(book_.state_) && isOpen(item->GetState())) book_.state_ = item->GetState();

    std::vector<InstallDataInfo>& installs = book_.installList_;
    const auto known =
        std::ranges::find(installs, item->GetInstallDataGid(), &InstallDataInfo::gid_);
    if (known != installs.end()) {
        known->gottenTime_ = time;
    } else {
        installs.push_back({item->GetInstallDataGid(), time});
    }
    // The item's list replaces the old one whole; nothing is merged.
    book_.gameAppliStateList_ = item->GetGameAppliStates();
    ibBonus_ = nullptr;
}

Bytes InstallManager::WriteSendData(const std::optional<std::string>& objId) const {
    OutputStream os;
    StreamUtil::WriteString(os, objId.value_or(" "));
    StreamUtil::WriteInt(os, Config::PID);
    StreamUtil::WriteString(os, IApplication::GetPackageName());
    const Ints2 rates = GetBonusItemRateTable();
    // The flag is true when there is no table, and then the length is left out. MyInstall's table
    // gives false, 2 and its two rows.
    StreamUtil::WriteBoolean(os, rates.IsNone());
    if (!rates.IsNone()) StreamUtil::WriteInt(os, rates.Length());
    for (const Ints& row : rates) StreamUtil::WriteArray(os, row);
    StreamUtil::WriteString(os, BONUS_NAME);
    StreamUtil::WriteBoolean(os, EnableTodayBonus());
    StreamUtil::WriteLong(os, book_.lastReceivedTimeMillis_);
    StreamUtil::WriteInt(os, LAYOUT_ID);
    StreamUtil::WriteByte(os, 1);
    StreamUtil::WriteInt(os, book_.state_);
    StreamUtil::WriteInt(os, BONUS_MAX);
    // WriteInstalls and WriteStates also make the saved record, so a change to either alters both
    // the request and the save.
    WriteInstalls(os);
    WriteStates(os, book_.gameAppliStateList_);
    Bytes data = os.ToByteArray();
    Log::Info("[writeSendData] GameDataRecord.Data size is " + std::to_string(data.size()) +
              "bytes.");
    return data;
}

std::string InstallManager::GetUserObjectId() { return LoginForm::GetUsrObjId(); }

IbHelper& InstallManager::GetIbHelper() {
    if (!helper_) {
        helper_.emplace().EnableDebugLogging(Config::PRINT);
        // Only the call that makes the helper drops an earlier result; later calls leave it.
        ibResult_.reset();
    }
    return *helper_;
}

void InstallManager::LogDebug(const std::string& msg) { Log::Info("InstallManager: " + msg); }
void InstallManager::LogError(const std::string& msg) { Log::Info("InstallManager error: " + msg); }

// ---- The record

void InstallManager::WriteInstalls(OutputStream& os) const {
    // The count is a short here but an int in WriteStates, and Load relies on that difference.
    StreamUtil::WriteShort(os, static_cast<int32_t>(book_.installList_.size()));
    for (const InstallDataInfo& install : book_.installList_) {
        StreamUtil::WriteInt(os, install.gid_);
        StreamUtil::WriteLong(os, install.gottenTime_);
    }
}

Bytes InstallManager::Write() {
    TovanBase::GetInstance()->On(TovanService::FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA);
    OutputStream bonus, apps;
    StreamUtil::WriteByte(bonus, book_.hasReceivedToday_);
    StreamUtil::WriteLong(bonus, book_.lastReceivedTimeMillis_);
    StreamUtil::WriteInt(bonus, book_.state_);
    WriteInstalls(bonus);
    WriteStates(apps, book_.gameAppliStateList_);
    // Only these two blocks are renewed; the rest of the record goes out as it was loaded.
    installSave_.bins[BLOCK_BONUS] = bonus.ToByteArray();
    installSave_.bins[BLOCK_APPS] = apps.ToByteArray();
    return installSave_.ToByteArray();
}

void InstallManager::Load(const Bytes& data) {
    Property record = EmptyRecord();
    record.Load(data);
    // Reading goes into copies, and the members change only after the last read, so an exception
    // leaves them untouched. Starting from the present book means that an empty block keeps what
    // is already there.
    Book book = book_;
    if (ByteArrayInputStream is(record.bins[BLOCK_BONUS].value_or(Bytes())); is.Available() > 0) {
        book.hasReceivedToday_ = StreamUtil::ReadByte(is);
        book.lastReceivedTimeMillis_ = StreamUtil::ReadLong(is);
        book.state_ = StreamUtil::ReadInt(is);
        book.installList_.clear();
        // The braces fix the order of the two reads, id before time; arguments of an ordinary call
        // would not.
        for (int left = StreamUtil::ReadShort(is); left > 0; --left)
            book.installList_.push_back({StreamUtil::ReadInt(is), StreamUtil::ReadLong(is)});
    }
    if (ByteArrayInputStream is(record.bins[BLOCK_APPS].value_or(Bytes())); is.Available() > 0)
        book.gameAppliStateList_ = ReadStates(is);
    installSave_ = std::move(record);
    book_ = std::move(book);
}

Bytes InstallManager::WriteGame() {
    TovanBase::GetInstance()->On(TovanService::FLAG_INSTALL_BONUS_GAME_SAVE_DATA);
    return {};
}

// ---- This game's

MyInstall::MyInstall() {
    // These are statics of the base class, so they hold for every manager and outlive Dispose.
    LAYOUT_ID = LAYOUT_TYPE_ONEDAY_ONCE;
    BONUS_NAME = "メダル";
    BONUS_MAX = 999;
}

MyInstall* MyInstall::GetInstance() {
    // The pointer is the base's, so InstallManager::GetInstance gives this same object from now
    // on.
    if (!instance_) instance_.reset(new MyInstall);
    return static_cast<MyInstall*>(instance_.get());
}

bool MyInstall::ExecuteApplyBonus(const Ref<BonusItem>& item) {
    Game().Push(
        SubForm::MakeDialog(TovanText::LT("ボーナスを<0>受け取りました!", item->GetBonusValue())));
    Provisioning(item);
    return true;
}

}  // namespace vadrin::online
