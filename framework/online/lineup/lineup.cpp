// The line-up and its entries.
#include <algorithm>
#include <numeric>
#include <set>

#include "framework/core/config.h"
#include "framework/core/java/j_random.h"
#include "framework/core/java/numbers.h"
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/media/image.h"
#include "framework/online/http/http.h"
#include "framework/online/lineup/lineup_manager.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/pass_over.h"
#include "framework/storage/compressor.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/storage.h"
#include "framework/text/language.h"
#include "host/system.h"

namespace tovan::orrin::system {

namespace {

constexpr char ARCHIVE[] = "lineup.dat", LIST[] = "list.bin", STAMP[] = "update.txt";
constexpr char FOLDER[] = "lineup/";
// The highest id needs 32767 counts, which is the largest length a signed 16-bit number can give
// in Write. A count is kept in one byte.
constexpr int MOST_SHOWN = 127, HIGHEST_ID = 32766;  // what the record can hold
constexpr int64_t UNSEEN_BONUS = 10'000'000;

bool IsPackaged() { return Storage::Exists(Storage::MEDIA_RESOURCE, ARCHIVE); }

/// The server's copy, else the packaged one.
std::optional<Bytes> ReadNewest(const std::string& name) {
    std::optional<Bytes> data;
    PassOver([&] { data = LineupManager::GetPreferences(name); });
    // An empty file counts as missing. A failure while reading the first copy is passed over too,
    // so the packaged one still gets its chance.
    if (!data || data->empty()) PassOver([&] { data = LineupManager::GetPackaged(name); });
    return data;
}

// The referrer is already percent-encoded. It names the last section of this app's own package:
// "com.example.puzzle" gives "puzzle_title". A package without a dot goes in whole, since npos + 1
// is 0.
std::string StoreLink(const std::string& package) {
    const std::string own = IApplication::GetPackageName();
    return "market://details?id=" + package +
           "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_content%3D" +
           own.substr(own.rfind('.') + 1) + "_title%26utm_campaign%3Dbanner";
}

Parts AskServer(const std::string& query) {
    return TovanBase::Connect(
        TovanBase::GetInstance()->GetCommonServer() + "com/cgi/lineup.php" + query, std::nullopt,
        true, false);
}

/// A list has a line for each app, with a record for each language. Throws at the first bad one.
template <class Visit>
void ForEachRecord(const Bytes& list, Visit visit) {
    for (const std::string& line :
         StringUtil::Split(StringUtil::GetString(Compressor::Expand(list)), "\n")) {
        const Array<std::string> values = StringUtil::Split(line, "\t");
        const int32_t id = JInteger::ParseInt(values[0]);
        // The id becomes an index into showCount_, which Start enlarges to fit it, so it is held
        // to 0 to 32766 here.
        if (id < 0 || id > HIGHEST_ID) throw IOException("no product's number");
        for (int j = 1; j < values.Length(); ++j) {
            const auto entry = MakeRef<LineupData>();
            entry->Load(id, values[j]);
            // Column 0 is the id, so the record in column 1 belongs to language 0. Records before
            // a bad line have already been visited when it throws.
            visit(j - 1, entry);
        }
    }
}

// ---- A developer's copy of what the server has, from which he packs the next archive

/// None but in the editor, and there only where he has made it.
std::optional<host::Path> FindCopyFolder() {
    if (!Config::ORRIN_EDITOR) return std::nullopt;
    const host::Path folder =
        (host::Path(IApplication::GetDataPath()) / "../../../lineup").lexically_normal();
    std::error_code missing;
    // With the error code, a folder that can't be looked at counts as missing instead of throwing.
    return is_directory(folder, missing) ? std::optional(folder) : std::nullopt;
}

void Copy(const host::Path& path, const Bytes& data) {
    host::writeFile(path, data);
    Log::Info("<color=#00FFFF>[COPY] " + path.string() + "</color>");
}

void CopyList(const host::Path& folder, const Bytes& list, const Bytes& stamp) {
    // The list is written, and logged, only when it differs from the copy; the stamp is written
    // each time without a word.
    if (host::readFile(folder / LIST) != list) Copy(folder / LIST, list);
    host::writeFile(folder / STAMP, stamp);
}

/// Those of all languages, shown here or not.
void CopyBanners(const host::Path& folder, const Bytes& list) {
    // A set, because several languages may share a banner, which is then fetched once.
    std::set<std::string> names;
    ForEachRecord(list,
                  [&](int, const Ref<LineupData>& entry) { names.insert(entry->GetFileName()); });
    for (const std::string& name : names) {
        if (exists(folder / name)) continue;
        // PassOver is false when the request or the writing failed, or when at(0) found no part.
        // The loop then reports the name and goes on with the next.
        if (PassOver([&] { Copy(folder / name, LineupManager::ConnectLineupImage(name).at(0)); }))
            continue;
        Log::Info("<color=#FF0000>ラインナップの画像【" + name +
                  "】が開発サーバーに上がっていません。</color>");
    }
}

}  // namespace

// ---- An entry

void LineupData::Load(int32_t gameId, std::string_view record) {
    const Array<std::string> fields = StringUtil::Split(record, "@");
    gameId_ = gameId;
    explain_ = fields[0];
    url_ = fields[1].empty() || Http::IsAbsolute(fields[1]) ? fields[1] : StoreLink(fields[1]);
    file_ = fields[2];
    // The name is later appended to FOLDER and to the copy folder, so it must not lead to any
    // other place.
    if (!Storage::IsPlainName(GetFileName())) {
        throw IOException("a banner's name that is a path");
    }
    priority_ = JInteger::ParseInt(fields[3]);
    ratio_.clear();
    for (const std::string& pair : StringUtil::Split(fields[4], "&")) {
        const Array<std::string> numbers = StringUtil::Split(pair, ",");
        ratio_.push_back({JInteger::ParseInt(numbers[0]), JInteger::ParseInt(numbers[1])});
    }
}

// The weight of this entry in the draw; LoadLineupList leaves out an entry with 0 or less. It is 0
// for an incomplete entry, for the running app itself and for an app that isn't in TovanBase's
// list.
int32_t LineupData::GetRatio() const {
    constexpr int32_t AS_ELSEWHERE = -1;
    if (explain_.empty() || url_.empty() || ratio_.empty() || gameId_ == Config::PID) return 0;
    const std::vector<GameAppli> released = TovanBase::GetInstance()->GetAppList(true, true);
    if (std::ranges::find(released, gameId_, &GameAppli::Pid) == released.end()) return 0;
    // The first pair holds the general weight, the others that of single apps. With
    // "0,50&12,0&13,-1" app 12 gets 0, app 13 gets 50 because -1 refers back to the general one,
    // and the rest get 50. subspan(1) needs the check for an empty ratio_ above.
    for (const auto& [app, weight] : std::span(ratio_).subspan(1)) {
        if (app == Config::PID && weight != AS_ELSEWHERE) return weight;
    }
    return std::max(ratio_[0][1], 0);
}

bool LineupData::LoadImage(bool download) {
    if (image_) return true;
    PassOver([&] {
        const std::string name = GetFileName();
        // The packaged file comes before the stored one here, the other way round than in
        // ReadNewest. The server is asked only when neither exists and `download` allows it.
        std::optional<Bytes> file = LineupManager::GetPackaged(name);
        if (!file) file = LineupManager::GetPreferences(name);
        if (file) {
            image_ = Image::Load(*file);
        } else if (const Parts reply = download ? LineupManager::ConnectLineupImage(name) : Parts();
                   !reply.empty()) {
            // First: what is no picture would stay in the cache for ever.
            image_ = Image::Load(reply[0]);
            LineupManager::PutPreferences(name, reply[0]);
        }
    });
    return image_ != nullptr;
}

// ---- Files and requests

void LineupManager::PutPreferences(const std::string& key, const Bytes& data) {
    Storage::Write(Storage::MEDIA_DATAFOLDER, 1, FOLDER + key, data);
}

std::optional<Bytes> LineupManager::GetPreferences(const std::string& key) {
    return Storage::Read(Storage::MEDIA_DATAFOLDER, 1, FOLDER + key);
}

bool LineupManager::ExistPreferences(const std::string& key) {
    return Storage::Exists(Storage::MEDIA_DATAFOLDER, FOLDER + key);
}

// The archive is read anew at each call. Without an archive there is none.
std::optional<Bytes> LineupManager::GetPackaged(const std::string& name) {
    if (!IsPackaged()) return std::nullopt;
    return JarInflater(Storage::Read(Storage::MEDIA_RESOURCE, 0, ARCHIVE), ARCHIVE).GetData(name);
}

Parts LineupManager::ConnectLineupList(const std::string& time) {
    // Start takes an empty answer to mean that there is nothing newer.
    if (!TovanBase::IsUpdateLineup) return {};
    return AskServer(TovanBase::MakeQuery("mode", "list") + TovanBase::MakeQuery("time", time));
}

Parts LineupManager::ConnectLineupImage(const std::string& files) {
    return AskServer(TovanBase::MakeQuery("mode", "img") + TovanBase::MakeQuery("files", files));
}

// ---- The list

void LineupManager::LoadLineupList(const Bytes& data) {
    PassOver([&] {
        // One list for each language up to the current one: with language 2 they are 0, 1 and 2,
        // and records from 3 on are dropped.
        std::vector<Lineups> byLanguage(static_cast<size_t>(Language::Get()) + 1);
        ForEachRecord(data, [&](int language, const Ref<LineupData>& entry) {
            if (language < std::ssize(byLanguage) && entry->GetRatio() > 0)
                byLanguage[language].push_back(entry);
        });
        // A language without entries takes those of the next one down, at last the Japanese.
        while (byLanguage.size() > 1 && byLanguage.back().empty()) byLanguage.pop_back();
        // Assigned last, so a list that turns out bad halfway leaves the earlier lineupList_
        // untouched.
        lineupList_ = byLanguage.back();
    });
}

bool LineupManager::LoadStoredList() {
    const std::optional<Bytes> list = ReadNewest(LIST);
    if (list) LoadLineupList(*list);
    // True says that a file was found, not that it could be read: LoadLineupList passes over its
    // errors.
    return list.has_value();
}

const LineupManager::Lineups& LineupManager::GetLineups() {
    // Loads on first use. While the list is still empty, each call tries again.
    if (lineupList_.empty() && IsPackaged()) LoadStoredList();
    return lineupList_;
}

void LineupManager::UnloadImage() {
    for (const Ref<LineupData>& entry : lineupList_) entry->UnloadImage();
}

// ---- The choice

void LineupManager::Start(int num) {
    if (!IsPackaged()) return;
    const std::optional<host::Path> copy = FindCopyFolder();
    PassOver([&] {
        const Parts newer =
            ConnectLineupList(StringUtil::GetString(ReadNewest(STAMP).value_or(Bytes())));
        if (newer.empty()) return;
        PutPreferences(LIST, newer[0]);
        // The stamp goes after the list, and at(1) throws if it is missing. The old stamp then
        // stays and is sent again next time. Once it has passed, newer[1] below exists.
        PutPreferences(STAMP, newer.at(1));
        if (copy) CopyList(*copy, newer[0], newer[1]);
    });
    if (!LoadStoredList()) return;
    if (copy) PassOver([&] { CopyBanners(*copy, ReadNewest(LIST).value()); });
    for (const Ref<LineupData>& entry : lineupList_) {
        const auto counts = showCount_.Lock();
        // Must come before Draw, whose at() needs a count for each entry. Id 41 asks for 42
        // counts; new ones are 0, which means unseen, and the array never shrinks here.
        counts->resize(std::max<size_t>(counts->size(), entry->GetGameId() + 1));
    }

    Lineups chosen = Draw(num);
    // Too few entries with a picture: the earlier showLineups_ and all counts stay as they were.
    if (std::ssize(chosen) < num) return UnloadImage();
    showLineups_ = std::move(chosen);
    // Locked only after Draw, which may have to wait for the server's pictures.
    const auto counts = showCount_.Lock();
    for (const Ref<LineupData>& entry : showLineups_) {
        uint8_t& count = counts->at(entry->GetGameId());
        // Stops at 127 instead of running over: 126 becomes 127, and 127 stays.
        count = std::min(count + 1, MOST_SHOWN);
    }
}

LineupManager::Lineups LineupManager::Draw(int num) {
    std::vector<int64_t> weights;
    for (const Ref<LineupData>& entry : lineupList_) {
        const bool unseen = showCount_->at(entry->GetGameId()) == 0;
        // An unseen entry of priority 1 or more and weight 30 weighs 10,000,030 beside a seen
        // one's 50. Once it has been shown, its plain weight counts.
        weights.push_back(entry->GetRatio() +
                          (unseen && entry->GetPriority() >= 1 ? UNSEEN_BONUS : 0));
    }
    JRandom random;
    Lineups chosen;
    while (std::ssize(chosen) < num) {
        const int64_t total = std::accumulate(weights.begin(), weights.end(), int64_t{0});
        // The weights are used up, so the result may be shorter than `num`; Start checks for that.
        if (total < 1) break;
        size_t drawn = 0;
        for (int64_t rest = random.NextInt() % total; (rest -= weights[drawn]) >= 0;) ++drawn;
        weights[drawn] = 0;
        // An entry whose picture can't be had is left out. Its weight is gone all the same, and
        // the loop goes on drawing.
        if (lineupList_[drawn]->LoadImage(true)) chosen.push_back(lineupList_[drawn]);
    }
    return chosen;
}

// The length as a short, then a byte for each id: 42 counts make 44 bytes. Load reads the same
// form.
Bytes LineupManager::Write() const {
    const Bytes counts = showCount_.Get();
    OutputStream os;
    StreamUtil::WriteShort(os, static_cast<int>(counts.size()));
    os.Write(counts);
    return std::move(os).ToByteArray();
}

void LineupManager::Load(const Bytes& data) {
    // Empty data means no counts as yet; Start enlarges the array before it is used.
    if (data.empty()) return showCount_.Set({});
    ByteArrayInputStream is(data);
    const int32_t length = StreamUtil::ReadShort(is);
    showCount_.Set(StreamUtil::Read(is, length).value_or(Bytes()));
}

}  // namespace tovan::orrin::system
