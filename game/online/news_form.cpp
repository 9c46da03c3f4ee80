/*
 * Brings the news list and its banner pictures from the server or, failing that, from the device's
 * cache. GetNewsData leads an Issue through parsing, gathering of pictures and the exchange of
 * what is shown. Requests run on the caller's thread and only the exchange on the main thread. An
 * issue that lacks a picture is dropped whole, and one that came from the server is cached after
 * it has been taken.
 */
#include "game/online/news_form.h"

#include "framework/core/config.h"
#include "framework/core/java/j_string.h"
#include "framework/core/java/url_coding.h"
#include "framework/media/image.h"
#include "framework/online/http/http.h"
#include "framework/online/server_settings.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/pass_over.h"
#include "framework/storage/storage.h"

namespace vadrin::online {

namespace {

constexpr int SECURITY = 1;

std::string Domain() {
    const ServerSettings& servers = ServerSettings::Get();
    return ServerSettings::BaseUrl(Config::DEBUG ? servers.developNewsServer : servers.newsServer);
}

}  // namespace

NewsForm* NewsForm::GetInstance() {
    // Creation happens on the main thread alone, so the null test needs no lock, and nobody gets
    // the form before Init has run.
    return OnMain([] {
        static NewsForm* instance = nullptr;  // lives as long as the process
        if (!instance) (instance = new NewsForm)->Init();
        return instance;
    });
}

void NewsForm::GetNewsData() {
    const Bytes fetched = GetNewsDataListFrmSrv();
    const Bytes list = fetched.empty() ? GetPreferences(FILE_NAME) : fetched;
    if (list.empty()) {
        Log::Info("表示できるお知らせ情報がありません。");
        return;
    }
    Issue issue = ReadList(list);
    // The pictures are complete before the main thread is involved, so it does not wait for
    // downloads. On failure the news already shown and active_ stay as they were.
    if (!GatherPictures(issue) || !OnMain([&] { return Take(issue); })) return;
    active_ = true;
    // A list that came from the cache is not written back.
    if (!fetched.empty()) SetNewsDataToDevice(issue);
}

NewsForm::Issue NewsForm::ReadList(const Bytes& list) {
    Issue issue{list};
    // The four lists run in parallel: index i means the same entry in each.
    for (const std::string& entry : StringUtil::Split(JString::New(list), "|")) {
        const Array<std::string> fields = StringUtil::Split(entry, DELIMITER);
        issue.imgNameList.push_back(fields[IMG_NAME]);
        issue.introList.push_back(fields[INTRO]);
        issue.bnrIntroList.push_back(fields[BNR_INTRO]);
        issue.urlList.push_back(fields[URL]);
    }
    return issue;
}

bool NewsForm::GatherPictures(Issue& issue) {
    for (const std::string& name : issue.imgNameList) {
        // The name becomes part of a file name in the cache. FILE_NAME is refused too, as such a
        // picture would overwrite the list.
        if (!Storage::IsPlainName(name) || name == FILE_NAME) {
            Log::Info("news: a picture's name that the cache can't take");
            return false;
        }
        // The cache is asked first, so a picture changed on the server shows up only under a new
        // name.
        Bytes picture = GetPreferences(name);
        if (picture.empty()) picture = GetImgDataFrmSrv(name);
        // Giving up here keeps names and pictures equal in number, which SetNewsDataToDevice
        // relies on.
        if (picture.empty()) return false;
        issue.byteImgList.push_back(std::move(picture));
    }
    return true;
}

/// False: one of the pictures is none.
bool NewsForm::Take(const Issue& issue) {
    return PassOver([&] {
        // Built aside, so a picture that fails to load leaves the banners and texts on show
        // untouched.
        std::vector<Ref<Image>> banners;
        for (const Bytes& picture : issue.byteImgList) banners.push_back(Image::Load(picture));
        bnrImgList_ = std::move(banners);
        introList_ = issue.introList;
        bnrIntroList_ = issue.bnrIntroList;
        urlList_ = issue.urlList;
    });
}

// ---- The server

std::string NewsForm::GetLangCodeByNews() {
    // The server's codes have no hyphen: "zh-TW" is sent as "zhTW".
    return StringUtil::Replace(Language::GetLanguageCode(), "-", "");
}

Bytes NewsForm::GetNewsDataListFrmSrv() {
    const std::string url = Domain() + "com/cgi/getNews.php?lang=" + GetLangCodeByNews();
    Bytes list;
    // A failure leaves the list empty, which is how GetNewsData knows to turn to the cache.
    if (!PassOver([&] { list = TovanBase::Connect(url); }))
        Log::Info("サーバ取得に失敗したため、端末からお知らせ情報を復帰します。");
    return list;
}

Bytes NewsForm::GetImgDataFrmSrv(const std::string& imgName) {
    // Encoded, because a sign such as & in the name would otherwise end the parameter.
    const std::string url =
        Domain() + "com/news/res/getImgData.php?img=" + URLEncoder::Encode(imgName);
    Bytes picture;
    if (!PassOver([&] { picture = Http::Connect(url, {}, false); }))
        Log::Info("バナー画像の取得に失敗しました。");
    return picture;
}

// ---- The cache

Bytes NewsForm::GetPreferences(const std::string& key) {
    const std::string file = PRE_DIR + key;
    // A missing file and an unreadable one both give empty bytes, so callers test for one thing.
    if (!Storage::Exists(Storage::MEDIA_DATAFOLDER, file)) return {};
    return Storage::Read(Storage::MEDIA_DATAFOLDER, SECURITY, file).value_or(Bytes());
}

/// The list last: it names only pictures that are there.
void NewsForm::SetNewsDataToDevice(const Issue& issue) {
    auto put = [](const std::string& key, const Bytes& data) {
        Storage::Write(Storage::MEDIA_DATAFOLDER, SECURITY, PRE_DIR + key, data);
    };
    for (size_t i = 0; i < issue.imgNameList.size(); ++i)
        put(issue.imgNameList[i], issue.byteImgList[i]);
    // Stored as received, so ReadList handles the cached list and a fetched one alike.
    put(FILE_NAME, issue.byteDataList);
}

}  // namespace vadrin::online
