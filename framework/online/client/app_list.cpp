#include "framework/online/client/app_list.h"

#include "framework/core/java/numbers.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/storage/encrypter.h"
#include "framework/storage/storage.h"

namespace tovan::orrin::system {

namespace {

enum Column {
    PID = 0,
    LANGUAGE = 1,
    NAME = 2,
    AND_PKG = 10,
    AND_PRICE = 11,
    AND_DATE = 12,
    IOS_ID = 20,
    IOS_PRICE = 21,
    IOS_DATE = 22,
    IOS_PKG = 23,
    COLUMNS = 50
};

/// `places`: where in the line each column stands, -1 nowhere.
GameAppli ReadApp(const Array<int>& places, const Array<std::string>& values) {
    auto text = [&](Column column) -> std::optional<std::string> {
        if (places[column] == -1) return std::nullopt;
        return values[places[column]];
    };
    auto number = [&](Column column) { return JInteger::ParseInt(text(column).value_or("0")); };
    auto day = [&](Column column) {
        const int64_t value = JLong::ParseLong(text(column).value_or("-1"));
        return value < -1 ? 0 : static_cast<int32_t>(value);
    };
    GameAppli app{number(PID),  text(LANGUAGE),    text(NAME),    text(AND_PKG),     text(IOS_PKG),
                  text(IOS_ID), number(AND_PRICE), day(AND_DATE), number(IOS_PRICE), day(IOS_DATE)};
    if (app.Language) app.Language = StringEx::ToLowerCase(*app.Language);
    return app;
}

}  // namespace

AppList AppList::Parse(const Bytes& data) {
    if (data.empty()) return {{}, -1};
    ByteArrayInputStream is(data);
    AppList list{{}, StreamUtil::ReadInt(is)};
    const Array<std::string> lines =
        StringUtil::Split(StreamUtil::ReadString(is).value_or(""), "\n");

    Array<int> places(COLUMNS);
    std::ranges::fill(places, -1);
    int place = 0;
    for (const std::string& id : StringUtil::Split(lines[0], ",")) {
        places[JInteger::ParseInt(id)] = place++;
    }
    for (int i = 1; i < lines.Length(); ++i) {
        list.apps.push_back(ReadApp(places, StringUtil::Split(lines[i], ",")));
    }
    return list;
}

void AppList::LoadAppList() {
    for (const bool packaged : {true, false}) {
        const int media = packaged ? Storage::MEDIA_RESOURCE : Storage::MEDIA_DATAFOLDER;
        const std::string name = packaged ? APPLIST_RESOURCE : APPLIST_FILE;
        try {
            if (!Storage::Exists(media, name)) continue;
            const Bytes data = Storage::Read(media, 0, name).value_or(Bytes());
            AppList other = Parse(packaged ? data : Encrypter::Decode(data));
            if (other.date > date) *this = std::move(other);
        } catch (const Exception& error) { Log::Info(name, &error); }
    }
}

void AppList::Store(const Bytes& data) {
    Storage::Write(Storage::MEDIA_DATAFOLDER, 0, APPLIST_FILE, Encrypter::Encode(data));
}

}  // namespace tovan::orrin::system
