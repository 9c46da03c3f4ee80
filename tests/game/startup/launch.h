// The game from its launch on, in whole frames.
#pragma once
#include <gtest/gtest.h>

#include "framework/storage/record_store.h"
#include "game/startup/boot_form.h"
#include "game/startup/title_form.h"
#include "game/state/app/form_manager.h"
#include "game/surface/surface_manager.h"
#include "tests/game/game_host.h"

namespace vadrin {

class LaunchTest : public testing::Test {
protected:
    LaunchTest() {
        TestScreen();
        game = AppData::GetInstance();
        static const bool surfaces = (SurfaceManager::Setup(), true);
        EXPECT_TRUE(surfaces);
        RecordStore::OpenRecordStore(AppData::RS_SYSTEM).RemoveAllRecord();
        game->frmTitle_ = MakeRef<TitleForm>();
    }

    /// Launches the game and gives the screen that it comes to: title, or the message above the loading box.
    int Start() {
        game->frmBoot_ = MakeRef<BootForm>();
        running.emplace();
        return Wait();
    }
    int Wait() {
        for (int i = 0; i < 200 && (Top() == AppData::FORMID_BOOT || Top() == -1); ++i) {
            running->Frame();
        }
        return Top();
    }
    static int Top() {
        const Ref<FormBase> top = FormManager::GetInstance()->GetTopForm();
        return top ? top->GetId() : -1;
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) running->Frame();
    }

    Ptr<AppData> game;
    std::optional<RunningGame> running;
};

}  // namespace vadrin
