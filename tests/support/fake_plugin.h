// Plays the phone for as long as it lives: writes down every call, and answers as the test has told it.
//     FakePlugin phone;
//     phone.Answer("isTablet", true);
//     EXPECT_EQ(phone.Take("sendNotification"), R"(Utility.sendNotification(60000, "x", ""))");
// Like every plugin it is called on the main thread; so should the test.
#pragma once
#include <functional>
#include <map>
#include <sstream>
#include <string>
#include <vector>

#include "framework/bridge/plugin.h"

class FakePlugin : public tovan::orrin::Plugin {
public:
    using Args = tovan::orrin::JavaArgs;
    using Handle = tovan::orrin::JavaHandle;
    using Object = tovan::orrin::JavaObject;
    using Value = tovan::orrin::JavaValue;

    FakePlugin() {
        // What it takes to start another activity.
        Answer("getApplicationContext", Make("Context"));
        Answer("getPackageManager", Make("PackageManager"));
        Answer("queryIntentActivities", Make("List"));
        Answer("getUriForFile", Make("Uri"));
        Answer("createChooser", Make("Chooser"));
        Replace(this);
    }
    ~FakePlugin() override { Replace(nullptr); }

    /// An object to answer with.
    static Handle Make(const std::string& className) { return java::MakeRef<Object>(className); }

    /// For the method or field of this name, whatever its class. Others answer as the machine does.
    void On(const std::string& name, std::function<Value(const Args&)> answer) {
        answers_[name] = std::move(answer);
    }
    void Answer(const std::string& name, const Value& value) {
        On(name, [value](const Args&) { return value; });
    }

    /// The calls since the last Take whose text holds `word`, joined with " / ".
    std::string Take(std::string_view word = "") {
        std::string joined;
        for (const std::string& call : std::exchange(calls_, {})) {
            if (call.find(word) != call.npos) joined += (joined.empty() ? "" : " / ") + call;
        }
        return joined;
    }

    Value Call(const Object& target, std::string_view method, const Args& args) override {
        calls_.push_back(Name(target.className) + "." + std::string(method) + Show(args));
        const auto answer = answers_.find(method);
        return answer != answers_.end() ? answer->second(args) : Plugin::Call(target, method, args);
    }
    Value Get(const Object&, std::string_view field) override {
        const auto answer = answers_.find(field);
        return answer != answers_.end() ? answer->second({}) : Value();
    }
    Handle New(const std::string& className, const Args& args) override {
        calls_.push_back("new " + Name(className) + Show(args));
        return Make(className);
    }
    Handle CurrentActivity() override { return activity; }

    Handle activity = Make("Activity");

private:
    static std::string Name(const std::string& className) {
        return className.substr(className.rfind('.') + 1);
    }

    struct Writer {
        std::ostream& out;
        void operator()(std::monostate) { out << "null"; }
        void operator()(bool flag) { out << (flag ? "true" : "false"); }
        void operator()(const std::string& text) { out << '"' << text << '"'; }
        void operator()(const Handle& object) {
            out << (object ? Name(object->className) : "null");
        }
        template <class T>
        void operator()(const std::vector<T>& array) {
            out << '[' << array.size() << ']';
        }
        void operator()(const auto& number) { out << number; }
    };
    static std::string Show(const Args& args) {
        std::ostringstream out;
        for (const Value& value : args) {
            if (&value != args.data()) out << ", ";
            std::visit(Writer{out}, value);
        }
        return "(" + out.str() + ")";
    }

    std::map<std::string, std::function<Value(const Args&)>, std::less<>> answers_;
    std::vector<std::string> calls_;
};
