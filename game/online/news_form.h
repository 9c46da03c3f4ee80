// The maker's news: entries with a banner, two texts and a link. The last ones that came whole are kept in the data
// folder, for when there is no server. It shows nothing itself, but holds them for whoever does.
#pragma once
#include <atomic>
#include <optional>
#include <string>
#include <vector>

#include "game/menus/my_form_base.h"

namespace vadrin::online {

class NewsForm final : public MyFormBase {
public:
    static constexpr int FORMID_NEWS = 913;
    static constexpr char PRE_DIR[] = "news/", FILE_NAME[] = "news.bin", DELIMITER[] = "#";
    static constexpr int IMG_NAME = 0, INTRO = 1, BNR_INTRO = 2, URL = 3;  // fields of an entry
    using Texts = std::vector<std::string>;

    static NewsForm* GetInstance();
    std::string ToString() const override { return "NewsForm"; }

    /// On a worker. Without the list, or with a picture missing, all stays as it was. An entry
    /// with too few fields throws.
    void GetNewsData();
    bool isNewsActive() const { return active_; }

    // Main thread; an element for each entry
    const std::vector<Ref<Image>>& GetBnrImgList() const { return bnrImgList_; }
    const Texts& GetIntroList() const { return introList_; }
    const Texts& GetBnrIntroList() const { return bnrIntroList_; }
    const Texts& GetUrlList() const { return urlList_; }

    static std::string GetLangCodeByNews();  // "jaJP"

private:
    /// A list with its pictures, as they came.
    struct Issue {
        Bytes byteDataList;
        Texts imgNameList = {}, introList = {}, bnrIntroList = {}, urlList = {};
        std::vector<Bytes> byteImgList = {};
    };

    NewsForm() : MyFormBase(FORMID_NEWS) {}

    // Empty: there is none
    static Bytes GetNewsDataListFrmSrv();
    static Bytes GetImgDataFrmSrv(const std::string& imgName);
    static Bytes GetPreferences(const std::string& key);

    static Issue ReadList(const Bytes& list);
    static bool GatherPictures(Issue& issue);
    static void SetNewsDataToDevice(const Issue& issue);
    bool Take(const Issue& issue);

    Texts introList_, bnrIntroList_, urlList_;
    std::vector<Ref<Image>> bnrImgList_;
    std::atomic<bool> active_ = false;
};

}  // namespace vadrin::online
