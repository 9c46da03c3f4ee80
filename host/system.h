// Clock, window, files, preferences, panels and web: what the machine gives besides pictures, input and sound.
#pragma once
#include "host/base.h"

namespace host {

struct Device {  // facts that stay while the program runs
    std::string model, release, engine, language, country, zone, package;
    int sdk = 30, processors = 1;
    float density = 1;  // pixels per 1/160 inch
};

// Every wait, time stamp and worker of the program.
struct Clock : Service {
    virtual int64_t now() const = 0;              // ms since 1970 UTC; virtual in headless runs
    virtual int64_t steady() const = 0;           // ms that never go back; virtual too
    virtual int64_t local(int64_t ms) const = 0;  // the same moment plus the local offset
    virtual uint64_t seed() const = 0;            // for generators made without a seed
    virtual Bytes secret(size_t size) const = 0;  // not to be guessed; headless, from the seed
    // A worker thread; what it throws is logged.
    virtual void start(std::function<void()> work) = 0;
    // Below 0: no limit. False: `until` holds (it reads atomics only), or the program ends.
    virtual bool sleep(int64_t ms, const std::function<bool()>& until = {}) = 0;
    virtual void wake() = 0;  // after a change that a sleeper or a frame's end waits for
};

struct Window : Service {
    virtual int width() const = 0;  // pixels of the drawable, at least 1
    virtual int height() const = 0;
    virtual void resize(int w, int h) = 0;            // done when it returns
    virtual void frameRate(float fps) = 0;            // 0: no limit
    virtual void quit() = 0;                          // ends after this frame; may be repeated
    virtual void capture(const Path& png) = 0;        // writes the next painted frame
    virtual std::pair<int, int> battery() const = 0;  // {2 = charging, percent}
    bool fullscreen = false;  // phone settings: kept, without effect on the window
    int orientation = 0;
    bool failed = false;  // the program could not do its work: a headless run ends with code 3
};

using Mapping = std::shared_ptr<const View>;  // a file where it lies: read parts take memory

struct Files : Service {
    virtual std::optional<Bytes> asset(Str name) const = 0;  // packaged, read-only; none: missing
    virtual Mapping map(Str name) const = 0;  // the same for large ones that are read in places
    virtual bool has(Str name) const = 0;
    virtual Path data() const = 0;  // writable folder
};
std::optional<Bytes> readFile(const Path&);  // none: missing; both throw filesystem_error
enum class Readers { All, Owner };
void writeFile(const Path&, View, Readers = Readers::All);  // whole or not at all

struct Prefs : Service {  // main thread
    virtual std::optional<std::string> text(Str key) const = 0;
    virtual std::optional<int32_t> number(Str key) const = 0;
    virtual void set(Str key, Str text) = 0;
    virtual void set(Str key, int32_t number) = 0;
    virtual void remove(Str key) = 0;
    virtual void save() = 0;
};

struct Answer {
    std::optional<int> choice;  // none: closed or cancelled
    std::string text;
};

// The languages, whose choices count from 0, and what else the player may do about them.
struct LanguageList {
    static constexpr int BY_ADDRESS = -1, TEMPLATE = -2, PAGE = -3;
    struct Row {
        std::string label;
        Answer answer;  // the text of BY_ADDRESS is typed first, beginning with this one
    };
    std::string title;
    std::vector<Row> rows;
    int marked = 0;                                // row
    std::string question = {}, yes = {}, no = {};  // around the address
};

struct Line {  // that is being typed
    std::string text;
    std::string composed;  // behind it, not yet confirmed by the input method
};

struct Panels : Service {
    // Waits for the answer: 1 OK, 2 cancel, 4 yes, 8 no; -1: closed without a choice. Types 0 to 2 have
    // OK alone (2 is an error), 3 yes and no, 4 cancel as well. `buttons`: their labels, joined with ",";
    // without them, English ones.
    virtual int message(int type, Str title, Str text, Str buttons) = 0;
    // These two return at once. `mode`: the keyboard that a phone would show.
    virtual void askText(Str title, Str text, int mode, Str yes, Str no) = 0;
    virtual void askLanguage(const LanguageList&) = 0;
    virtual std::optional<Answer> answer() = 0;  // none while open; then the last panel's
    virtual void toast(Str text) = 0;

    // For a program that draws a text box itself, at `place` (y downwards). Until endLine the keyboard writes
    // into the line; of its keys the program sees only the arrows, Return and Escape.
    virtual void beginLine(Str /*text*/, Rect /*place*/) {}
    virtual Line line() const { return {}; }
    virtual void endLine() {}
};

struct Request : Service {                  // destroying it cancels it
    virtual bool done() const = 0;          // headless: may wait for the reply
    virtual std::string error() const = 0;  // not empty: failed
    virtual Bytes reply() = 0;
};

using Fields = std::vector<std::pair<std::string, std::string>>;

struct Web : Service {  // called on the main thread; nothing here blocks it
    virtual std::unique_ptr<Request> get(Str url) = 0;
    virtual std::unique_ptr<Request> post(Str url, Bytes body) = 0;
    virtual std::unique_ptr<Request> post(Str url, const Fields& form) = 0;
    virtual int reach() const = 0;     // 0 no network, 1 mobile, 2 local
    virtual bool browse(Str url) = 0;  // hands a web address to the system browser
};

}  // namespace host
