/*
 * Opens the screens of the group chat and gives them what they need from the game. Open saves
 * first, then packs the bytes of WriteSendData and passes them to the plugin; the scores come from
 * the derived game through GetScoreList.
 */
#include "framework/online/tovan_club.h"

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/config.h"
#include "framework/core/java/j_locale.h"
#include "framework/core/stream_util.h"
#include "framework/online/server_settings.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/pass_over.h"
#include "framework/storage/intent_util.h"
#include "framework/text/language.h"

namespace tovan::orrin::system {

std::string TovanClub::GetSiteUrl() {
    const ServerSettings& settings = ServerSettings::Get();
    return Language::Japanese() ? settings.clubPage : settings.clubPageEnglish;
}

bool TovanClub::FinishActivity() { return TovanPlugin::CloseTovanClub(); }

GroupChatManager::GroupChatManager() : country_(JLocale::GetDefault().GetCountry()) {
    instance_ = this;
}

void GroupChatManager::Open(int type, int32_t number) {
    if (!IsEnabled()) return;
    // Outside PassOver: if saving throws, the chat isn't opened and the caller gets the exception.
    TovanBase::GetInstance()->SaveAll();
    const std::string data = IntentUtil::PackSendData(WriteSendData(type, number));
    if (!PassOver([&] { TovanPlugin::LaunchGroupChat(data, type, number); })) {
        Log::Info("GroupChatManager: Open GroupChat failed.");
    }
}

Bytes GroupChatManager::WriteSendData(int type, int32_t number) const {
    OutputStream os;
    StreamUtil::WriteInt(os, Config::PID);
    // Written as a long although it is an int32_t, so a reader must take it as one.
    StreamUtil::WriteLong(os, number);
    if (type == TYPE_RANKING) {
        const std::vector<std::vector<int64_t>> lists = GetScoreList();
        // The count goes first, so a reader knows how many arrays follow; for other types the data
        // ends before it.
        StreamUtil::WriteInt(os, static_cast<int32_t>(lists.size()));
        for (const auto& list : lists)
            StreamUtil::WriteArray(os, Array<int64_t>(list.begin(), list.end()));
    }
    return std::move(os).ToByteArray();
}

}  // namespace tovan::orrin::system
