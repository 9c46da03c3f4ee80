/*
 * Builds the addresses of score requests and sends them. For each score request one function only
 * makes the address and a second, with the same arguments, passes it to Http::Connect and returns
 * the reply, so an address can be had without any traffic. Begin puts the version and the first
 * value into the score addresses, and MakeQuery adds the rest.
 */
#include "game/online/scores.h"

#include "framework/core/config.h"
#include "framework/online/http/http.h"

namespace vadrin::online::scores {

namespace {

// Goes on with "&", so the script address from Config has to bring its "?" and a first parameter
// along.
std::string Begin(const std::string& script, const Value& m) {
    return script + "&ver=" + std::to_string(Config::APPLI_VERSION) + MakeQuery("&m=", m);
}

}  // namespace

// None gives nothing at all, but an empty text still sends its key: "&s=" with "" stays "&s=".
std::string MakeQuery(const std::string& key, const Value& value) {
    return value ? key + *value : "";
}

std::string CgiRegistScoreURL(const Value& m, const Value& s, const Value& r) {
    return Begin(Config::URL_REGIST_SCORE, m) + MakeQuery("&s=", s) + MakeQuery("&r=", r);
}

std::string CgiGetScoreURL(const Value& m) { return Begin(Config::URL_GET_SCORE, m); }

std::string CgiRankingURL(const Value& m, const Value& r, const Value& p) {
    return Begin(Config::URL_RANKING, m) + MakeQuery("&r=", r) + MakeQuery("&p=", p);
}

Bytes CgiRegistScore(const Value& m, const Value& s, const Value& r) {
    return Http::Connect(CgiRegistScoreURL(m, s, r), {}, false);
}

Bytes CgiGetScore(const Value& m) { return Http::Connect(CgiGetScoreURL(m), {}, false); }

Bytes CgiRanking(const Value& m, const Value& r, const Value& p) {
    return Http::Connect(CgiRankingURL(m, r, p), {}, false);
}

// Folder "a" and file "b" ask for "a/b.dat" below the data address; without a folder it is
// "b.dat".
Parts PhpDlFile(const Value& folder, const std::string& file) {
    return Http::Connect(Config::URL_DATA + (folder ? *folder + "/" : "") + file + ".dat", {},
                         false, true);
}

std::string GetHttpErrorText() {
    const std::string text = Http::GetErrorText();
    return text.empty() ? "通信を許可し電波状況\nを確認して下さい" : text;
}

}  // namespace vadrin::online::scores
