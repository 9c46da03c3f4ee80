// Windows over the screen of a new village, in the running game. Its stories keep quiet unless a test asks for one.
#pragma once
#include <gtest/gtest.h>

#include <initializer_list>

#include "game/menus/sub_form.h"
#include "game/menus/windows.h"
#include "tests/game/screen/played_village.h"

namespace vadrin {

class VillageWindows : public testing::Test {
protected:
    using Key = host::Key;
    static constexpr Key SELECT = Key::Return, SOFT_LEFT = Key::ShiftLeft, BACK = Key::ShiftRight;
    static constexpr int NO_WINDOW = -1;

    VillageWindows() { game.On(AppData::FLAG_EXPL_BUILD | AppData::FLAG_EXPL_BUILD_ROAD); }

    void Run(int frames) { village.Frames(frames); }
    void Press(std::initializer_list<Key> keys);
    /// In the middle of the rectangle with that id and value.
    void Tap(int id, int value);
    /// Lets a window that has just been opened grow to its size.
    Ref<SubForm> Show(const Ref<SubForm>& window);
    /// Confirms talks and events until another kind of form is on top.
    void SitThroughStories();

    static Ref<SubForm> Top();  // none: a screen is on top
    static int TopType() { return Top() ? Top()->type_ : NO_WINDOW; }
    static int CountForms();
    /// A message that begins with this text is on top.
    static bool Says(const std::string& text);

    int64_t& Money() const { return village.Money(); }
    int32_t& Saved(int slot) const { return village.Save(slot); }
    /// Finished, on free ground of the village.
    Building& Build(int model);

    PlayedVillage village;
    AppData& game = village.game;
};

}  // namespace vadrin
