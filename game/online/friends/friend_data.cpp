/*
 * Keeps the player's friends, credits the minutes they have played, and opens a bonus window when
 * tickets are due. A refresh runs from a blocking request through CreditMinutes, which compares
 * each listed player with the history and adds to the unpaid minutes and the new friends;
 * UpdatePlayTime looks at both later, frame by frame. Requests parse replies into locals and hand
 * them over with OnMain, so that the main thread doesn't meet half a list. What lasts is one
 * record, and its two binary blocks are packed from the live lists when it is written.
 */
#include "game/online/friends/friend_data.h"

#include <algorithm>
#include <limits>

#include "framework/core/config.h"
#include "framework/core/java/j_system.h"
#include "framework/core/java/numbers.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/java/url_coding.h"
#include "framework/core/stream_util.h"
#include "framework/online/server_settings.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/pass_over.h"
#include "game/online/friends/friend_form.h"
#include "game/online/tovan_text.h"
#include "game/state/app/app_plugin.h"
#include "game/state/app/form_manager.h"

namespace vadrin::online {

namespace {

using F = FriendData;

// Names carry "\b" as a mark. It is taken out before a new one is added, so that they don't pile
// up, and before the length is counted.
std::string WithoutMark(std::string_view name) { return StringUtil::Replace(name, "\b", ""); }

// The numbers are sized by the END constants, but the string and the two blocks are listed by
// hand: a new slot of those kinds needs an entry here as well. The empty name means that the
// player is not registered.
Property NewRecord() {
    return {Array<Ref<Property>>(F::FRISAVEP_END),
            Array<int32_t>(F::FRISAVEI_END),
            Array<int64_t>(F::FRISAVEL_END),
            {std::string()},
            {Bytes(), Bytes()}};
}

template <class Entry>
Bytes Pack(const std::vector<Entry>& list) {
    // The count comes first, then the entries; Unpack reads in the same order. Even an empty list
    // gives a block that is not empty.
    OutputStream os;
    StreamUtil::WriteInt(os, static_cast<int32_t>(list.size()));
    for (const Entry& entry : list) entry.Serialize(os);
    return std::move(os).ToByteArray();
}

template <class Entry>
std::vector<Entry> Unpack(const std::optional<Bytes>& block) {
    constexpr int SHORTEST_ENTRY = 12;  // bytes
    ByteArrayInputStream is(block.value_or(Bytes()));
    // A missing block is read as an empty one. A negative count becomes 0, because as a vector's
    // size it would turn into an enormous unsigned number.
    std::vector<Entry> list(std::max(StreamUtil::ReadCount(is, SHORTEST_ENTRY), 0));
    for (Entry& entry : list) entry.Deserialize(is);
    return list;
}

std::optional<Friend> ReadOne(const Bytes& reply) {
    const std::string record = StringUtil::GetString(reply);
    // A blank reply means that there is nobody. Any other reply must hold a player, or the
    // constructor throws.
    if (StringUtil::Trim(record).empty()) return std::nullopt;
    return Friend(record);
}

}  // namespace

// ---- Entries

Friend::Friend(std::string friendId, std::string_view name, int32_t state, int32_t minute,
               int32_t updated)
    : friendId_(std::move(friendId)),
      name_(WithoutMark(name) + '\b'),
      state_(state),
      minute_(minute),
      updated_(updated) {}

// "7|Momo|3|95" gives a friend with 95 minutes and an update of 0. A missing number keeps the
// member's default, but one that is there and empty, as in "7|Momo||95", goes to ParseInt and
// throws. The name is decoded after the splitting, so an encoded "|" in it does no harm.
Friend::Friend(std::string_view record) {
    enum Field { ID, NAME, STATE, MINUTE, UPDATED };
    const Array<std::string> fields = StringUtil::Split(record, "|");
    const auto text = [&](Field at) { return at < fields.Length() ? fields[at] : ""; };
    const auto number = [&](Field at, int32_t usual) {
        return at < fields.Length() ? JInteger::ParseInt(fields[at]) : usual;
    };
    if (text(ID).empty()) throw IOException("a player without an id");
    *this = Friend(text(ID), URLDecoder::Decode(text(NAME)), number(STATE, state_),
                   number(MINUTE, minute_), number(UPDATED, updated_));
}

// The order is the stored format: id, state, minutes, update, name. Deserialize must change along
// with it.
void Friend::Serialize(OutputStream& os) const {
    StreamUtil::WriteString(os, friendId_);
    for (int32_t number : {state_, minute_, updated_}) StreamUtil::WriteInt(os, number);
    StreamUtil::WriteString(os, name_);
}

void Friend::Deserialize(InputStream& is) {
    friendId_ = StreamUtil::ReadString(is).value_or("");
    for (int32_t* number : {&state_, &minute_, &updated_}) *number = StreamUtil::ReadInt(is);
    // The name was stored with its mark, so none is added here.
    name_ = StreamUtil::ReadString(is).value_or("");
}

// Here the minutes come before the state, the other way round than in Friend.
void FriendPlayTimeData::Serialize(OutputStream& os) const {
    StreamUtil::WriteString(os, friendId_);
    for (int32_t number : {minute_, state_}) StreamUtil::WriteInt(os, number);
}

void FriendPlayTimeData::Deserialize(InputStream& is) {
    friendId_ = StreamUtil::ReadString(is).value_or("");
    for (int32_t* number : {&minute_, &state_}) *number = StreamUtil::ReadInt(is);
}

// ---- The record

FriendData::FriendData() : friSave_(NewRecord()) {}

void FriendData::Load(const Bytes& bytes) {
    // Everything is read into a local record first, so that a damaged one throws while friSave_ is
    // still untouched.
    Property record = NewRecord();
    if (!bytes.empty()) record.Load(bytes);
    if (const auto& stored = record.bins[FRISAVEB_FRIEND_HISTORY]; stored && !stored->empty()) {
        // Both blocks are unpacked before friendHistory_ changes. If the second one throws,
        // neither list has been replaced.
        auto history = Unpack<FriendPlayTimeData>(stored);
        newFriendList_ = Unpack<Friend>(record.bins[FRISAVEB_NEW_FRIEND]);
        friendHistory_ = std::move(history);
    }
    record.ints[FRISAVEI_MINUTE_PREVIOUS] = record.ints[FRISAVEI_MINUTE_TOTAL];
    friSave_ = std::move(record);
}

// The lists live outside the record while the game runs, and the blocks in friSave_ are out of
// date until this packs them again.
Bytes FriendData::Write() {
    friSave_.bins[FRISAVEB_FRIEND_HISTORY] = Pack(friendHistory_);
    friSave_.bins[FRISAVEB_NEW_FRIEND] = Pack(newFriendList_);
    return friSave_.ToByteArray();
}

// ---- The player

std::string FriendData::GetFriendName() const {
    // A missing name reads as an empty one, which CheckRegistFriend takes for a player who is not
    // registered.
    return OnMain([this] { return friSave_.strs[FRISAVES_FRIEND_NAME].value_or(""); });
}

void FriendData::SetFriendName(const std::string& name) {
    OnMain([&] { friSave_.strs[FRISAVES_FRIEND_NAME] = name; });
}

std::string FriendData::GetFriendID() { return TovanBase::GetInstance()->GetFriendId(); }

// Broken UTF-8 doesn't survive the way to UTF-16 and back unchanged, and so is refused. A name of
// blanks is refused too, and the mark doesn't count towards `max`.
bool FriendData::IsEffectiveRegistName(std::string_view name, int max) {
    const bool canBeSent = StringEx::FromUnits(StringEx::ToUnits(name)) == name;  // sound UTF-8
    return canBeSent && !StringUtil::Trim(name).empty() &&
           (max == -1 || StringEx::Length(WithoutMark(name)) <= max);
}

// ---- Requests

std::vector<Friend> FriendData::CgiGetFriendList() {
    // Cleared before the request, so that the lists are empty if it or the parsing throws.
    OnMain([this] { friendList_.clear(), applyList_.clear(); });
    const std::string reply = StringUtil::GetString(TovanBase::Connect("friend/friend_get.php"));
    std::vector<Friend> friends, applicants;
    for (const std::string& record : StringUtil::Split(reply, ",", true)) {
        // One bad record throws and gives up the whole reply. Players in another state, such as
        // those who have been asked and haven't answered, go into neither list.
        const Friend other(record);
        if (other.state_ == Friend::STATE_FRIEND) friends.push_back(other);
        if (other.state_ == Friend::STATE_APPLY) applicants.push_back(other);
    }
    OnMain([&] { friendList_ = friends, applyList_ = applicants; });
    return friends;
}

void FriendData::CgiRegistFriend(const std::string& name, int64_t minute) {
    TovanBase::Connect("friend/regist_friend.php" + TovanBase::MakeQuery("name", name) +
                       TovanBase::MakeQuery("m", minute == -1 ? "" : std::to_string(minute)));
}

Bytes FriendData::AskAbout(const std::string& script, std::string_view friendId,
                           const std::string& more) const {
    // Thrown before anything is sent. `more` is a finished piece of the query and is appended as
    // it is.
    if (!CheckRegistFriend()) throw Exception();
    return TovanBase::Connect("friend/" + script + TovanBase::MakeQuery("friendid", friendId) +
                              more);
}

std::optional<Friend> FriendData::CgiSearchFriend(std::string_view friendId) const {
    return ReadOne(AskAbout("friend_search.php", StringUtil::Trim(friendId)));
}

void FriendData::CgiApplyFriend(const std::string& friendId) const {
    // The limit is sent along with the request; it isn't checked on this side.
    AskAbout("friend_apply.php", friendId, TovanBase::MakeQuery("max", FRIEND_MAX));
}

void FriendData::CgiApproveFriend(const std::string& friendId) const {
    AskAbout("friend_approve.php", friendId, TovanBase::MakeQuery("max", FRIEND_MAX));
}

void FriendData::CgiRefuseFriend(const std::string& friendId) const {
    AskAbout("friend_refuse.php", friendId);
}

std::optional<Friend> FriendData::CgiRandomFriend() const {
    // Without a nickname this gives nobody, where the requests through AskAbout throw.
    if (!CheckRegistFriend()) return std::nullopt;
    return ReadOne(TovanBase::Connect("friend/friend_random.php"));
}

bool FriendData::UpdateRandomFriend() {
    std::optional<Friend> suggested;
    PassOver([&] { suggested = CgiRandomFriend(); });
    // A failed request leaves `suggested` empty, so the former suggestion goes too.
    OnMain([&] { randomFriend_ = suggested; });
    return suggested.has_value();
}

// ---- Friends' minutes

void FriendData::RefreshFriendList() {
    if (!CheckRegistFriend()) return;
    try {
        CgiGetFriendList();
        // Crediting and saving are one task on the main thread, so no frame comes in between that
        // could open a bonus on minutes not yet saved.
        OnMain([this] {
            CreditMinutes();
            TovanBase::GetInstance()->Save();
        });
    } catch (const InterruptedException&) { throw; } catch (const std::exception& error) {
        Log::Info(error);
        // The flag may have been set just now, if it was the saving that failed, or be left from
        // an earlier refresh.
        OnMain([this] { friendDataUpdated_ = false; });
        throw;
    }
}

void FriendData::CreditMinutes() {
    friendDataUpdated_ = false;
    int64_t gain = 0;
    // Applicants bring no minutes, but Meet updates the state of those it knows and notices
    // strangers among them.
    for (const auto* list : {&friendList_, &applyList_}) {
        for (const Friend& other : *list) gain += Meet(other);
    }
    for (int slot : {FRISAVEI_MINUTE_DIFF, FRISAVEI_MINUTE_TOTAL}) {
        constexpr int64_t MOST = std::numeric_limits<int32_t>::max();
        // Added in 64 bits and held at 2147483647, where a plain int32_t would overflow.
        friSave_.ints[slot] = static_cast<int32_t>(std::min(friSave_.ints[slot] + gain, MOST));
    }
    for (FriendPlayTimeData& known : friendHistory_) {
        // A friend who is no longer listed is marked as having left but keeps the entry with its
        // minutes, so after a return just the difference counts.
        const bool listed = std::ranges::find(friendList_, known.friendId_, &Friend::friendId_) !=
                            friendList_.end();
        if (!listed && known.state_ == Friend::STATE_FRIEND) {
            known.state_ = FriendPlayTimeData::STATE_LEFT;
        }
    }
}

/// Notes what the server tells of a player, and gives the minutes that are new. Whoever has been a
/// friend before is never a new one again, and minutes that have fallen count from there.
int64_t FriendData::Meet(const Friend& other) {
    const bool isFriend = other.state_ == Friend::STATE_FRIEND;
    const auto known =
        std::ranges::find(friendHistory_, other.friendId_, &FriendPlayTimeData::friendId_);
    int64_t before = 0;
    if (known != friendHistory_.end()) {
        known->state_ = other.state_;
        // A friend noted with 100 minutes who now has 130 brings 30. With 80 they bring nothing
        // and 80 is noted, so 90 the next time brings 10. Somebody new has `before` at 0, and all
        // their minutes count. An applicant's noted minutes stay as they were.
        if (isFriend) before = std::exchange(known->minute_, other.minute_);
    } else {
        friendDataUpdated_ = true;
        if (isFriend) {
            friendHistory_.push_back({other.friendId_, other.minute_, other.state_});
            newFriendList_.push_back(other);
        }
    }
    return isFriend ? std::max<int64_t>(other.minute_ - before, 0) : 0;
}

// ---- Tickets

int FriendData::GetPlayBonus() const {
    // An interval of 0 turns this bonus off, and the check keeps the division below from failing.
    // At 40 minutes a ticket, 130 give 3, and 1000 would give 25 but are held at 20.
    if (PLAY_BONUS_INTERVAL_MINUTE == 0) return 0;
    return std::min(PLAY_BONUS_MAX,
                    friSave_.ints[FRISAVEI_MINUTE_DIFF] / PLAY_BONUS_INTERVAL_MINUTE);
}

void FriendData::UpdatePlayTime() {
    CountOwnTime();
    // At most one window opens in a call, and new friends come before play time. A bonus that was
    // put off is skipped.
    if (!alreadyCheckNewFriendBonus_ && !newFriendList_.empty() && PLAY_NEW_FRIEND_BONUS > 0) {
        FormManager::GetInstance()->Push(FriendForm::Make(FriendForm::TYPE_NEW_FRIEND_BONUS1));
    } else if (!alreadyCheckPlayTimeBonus_ && PLAY_BONUS_INTERVAL_MINUTE > 0 &&
               friSave_.ints[FRISAVEI_MINUTE_DIFF] >= PLAY_BONUS_INTERVAL_MINUTE) {
        FormManager::GetInstance()->Push(FriendForm::Make(FriendForm::TYPE_PLAY_BONUS1));
    }
}

/// A second at most for each call, so that neither a pause nor a clock set forward counts as playing.
void FriendData::CountOwnTime() {
    const int64_t now = JSystem::CurrentTimeMillis();
    // The first call just starts the clock.
    if (playTimeBegin_ == -1) playTimeBegin_ = now;
    if (now - playTimeBegin_ <= 1000) return;
    // Starts again from now and not from a second later, so a pause of ten seconds counts as one.
    playTimeBegin_ = now;
    // Seconds are kept in memory; the record gets whole minutes.
    if (++playTimeSec_ < 60) return;
    playTimeSec_ = 0;
    ++friSave_.ints[FRISAVEI_MINUTE_MY];
}

// ---- Screens and mail

Ref<FriendForm> FriendData::GetCurrentForm(const std::optional<Friend>& other) const {
    // The nickname has to come first, and the player who was meant is passed along to that screen.
    if (!CheckRegistFriend()) return FriendForm::Make(FriendForm::TYPE_INPUT_NAME, other);
    return FriendForm::Make(other ? FriendForm::TYPE_APPLY : FriendForm::TYPE_FRIEND_LIST, other);
}

void FriendData::ActionSendMail(const std::string& subject, const std::string& text) {
    AppPlugin::LaunchMailer(subject, text);
}

MyFriend* MyFriend::GetInstance() {
    // A local static is set up once, even when several threads come at the same time. Setting
    // instance_ lets FriendData::GetInstance find the same object.
    static MyFriend* const instance = [] {
        auto* own = new MyFriend;  // workers use it to the very end
        instance_ = own;
        return own;
    }();
    return instance;
}

FriendData::MailTexts MyFriend::GetMailTexts() const {
    const auto write = [](std::string_view text) {  // "<1>" stands for the game
        // The text is translated with its placeholders still in it, and the breaks and the game's
        // name are put in afterwards. "<0>" stays for whoever sends the mail.
        const std::string lines = StringUtil::Replace(TovanText::LT(text), "<br>", "\n");
        return StringUtil::Replace(lines, "<1>", TovanText::LT("ばどりん村"));
    };
    const std::string& portal = ServerSettings::Get().portal;
    // Without a portal the invitation ends with its text and has no link.
    const std::string page = portal.empty()
                                 ? ""
                                 : ServerSettings::BaseUrl(portal) +
                                       "friend/?gm=" + std::to_string(Config::PID) + "&dl=store";
    const std::string subject = write("フレンド申請 <1>");
    const std::string invitation = write(
        "<1>for "
        "Androidをインストールして\nフレンドで\nID：「<0>」\nを探してね。\n\nDLはこっちだよ\n");
    return {subject, invitation + page, subject,
            write("<1>for Androidで\nフレンド申請したよ!\n承認してね。")};
}

}  // namespace vadrin::online
