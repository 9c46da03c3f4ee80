/*
 * Builds the addresses of the language pack script and reads its answers. The check and the upload
 * name a file, its version and its hash through About, while the web page gets only file names and
 * is opened in the browser. ConnectLangPackLib belongs to TovanBase, though it is defined here
 * beside the other users of Script.
 */
#include "framework/online/lang_pack_requests.h"

#include "framework/core/java/j_locale.h"
#include "framework/core/java/numbers.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/string_util.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/canvas.h"

namespace tovan::orrin::system {

namespace {

std::string Script() {
    return TovanBase::GetInstance()->GetCommonServer() + "com/cgi/langpack.php";
}

std::string About(std::string_view mode, const std::string& file, int32_t ver, int32_t hash) {
    return Script() + TovanBase::MakeQuery("mode", mode) + TovanBase::MakeQuery("file", file) +
           TovanBase::MakeQuery("ver", ver) + TovanBase::MakeQuery("hash", hash);
}

// Takes out both the plain and the full-width blank.
std::string WithoutBlanks(const std::string& name) {
    return StringUtil::Replace(StringUtil::Replace(name, " ", ""), "　", "");
}

}  // namespace

bool lang_pack_requests::ConnectLangPackCheck(const std::string& file, int32_t ver, int32_t hash) {
    const Bytes reply = TovanBase::Connect(About("check", file, ver, hash));
    // Only the number 1 means yes. A reply that is no number throws instead of meaning no.
    return JInteger::ParseInt(StringUtil::GetString(reply)) == 1;
}

void lang_pack_requests::ConnectLangPackSet(const std::string& file, int32_t ver, int32_t hash,
                                            const std::string& data) {
    // The body makes this a POST. The reply is dropped, so only an exception tells of a failure.
    TovanBase::Connect(About("set", file, ver, hash), Body(StringEx::GetBytes(data)));
}

void lang_pack_requests::ConnectLangPackWeb(const std::string& file,
                                            const std::optional<std::string>& copyFile) {
    std::string url = Script() + "?file=" + WithoutBlanks(file);
    if (copyFile) url += "&file2=" + WithoutBlanks(*copyFile);
    Canvas::OpenBrowser(url);
}

std::vector<std::string> TovanBase::ConnectLangPackLib() {
    const std::string cgi =
        Script() + MakeQuery("mode", "lib") + MakeQuery("lang", JLocale::GetDefault().ToString());
    std::vector<std::string> texts;
    // One text for each part of the reply, in the server's order.
    for (const Bytes& part : Connect(cgi, true)) texts.push_back(StringUtil::GetString(part));
    return texts;
}

}  // namespace tovan::orrin::system
