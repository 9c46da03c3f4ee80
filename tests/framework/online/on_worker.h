// Tests of what blocks: each runs on a worker of an application in a process of its own, beside a
// substitute server.
#pragma once
#include <gtest/gtest.h>

#include "framework/core/java/j_thread.h"
#include "framework/online/server_settings.h"
#include "framework/online/tovan_base.h"
#include "tests/framework/shell/probe.h"
#include "tests/online/substitute_server.h"

namespace probe {

/// A client without a tail or start work of its own. It stores its record in memory.
class SmallClient : public TovanBase {
public:
    explicit SmallClient(const std::optional<Bytes>& stored = {}, int level = NETLEVEL_LOW) {
        Register();
        const ServerSettings& servers = ServerSettings::Get();
        Init(209, servers.developHost, servers.publicHost, stored, level);
    }
    ~SmallClient() override {
        IApplication::RunOnUiThread([this] { Unregister(); }, true);
    }
    void Save() override { record = Write(); }
    void SaveAll() override { Save(); }

    Bytes record;
};

/// `options` and `script`: as for Play. What `work` expects counts for the calling test.
inline void OnWorker(const std::function<void(SubstituteServer&)>& work,
                     const std::vector<std::string>& options = {}, const std::string& script = {}) {
    const Outcome outcome = InChild([&] {
        SubstituteServer server;
        Application app;
        const auto form = MakeRef<ProbeForm>("");
        app.onCreate = [&] {
            ServerSettings::Get().Read(server.Settings());
            app.forms.ChangeCurrentForm(form);
            JThread([&] {
                EXPECT_NO_THROW(work(server));
                Say("done");
                IApplication::RunOnUiThread([&] { form->Pop(); }, true);
            }).Start();
        };
        std::vector<std::string> all = options;
        all.push_back("--blind");
        const int code = Play(app, all, script);
        std::fflush(stdout);
        return testing::Test::HasFailure() ? 1 : code;
    });
    EXPECT_EQ(outcome.code, 0);
    EXPECT_EQ(outcome.said, "done");
}

}  // namespace probe
