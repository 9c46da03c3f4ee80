// cast [--assets FOLDER] OUT.png: people of the village as the game puts them together: from all four sides
// standing, with a bundle and with weapon and helmet, then with every kind of weapon in battle, and on a mount.
#include <iostream>

#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "game/state/app_data.h"
#include "game/toolkit/figures.h"
#include "tools/picture_app.h"

namespace {

using namespace vadrin;

// Draw changes the equipment of the game's own characters, so what a column shows depends on the
// order in which they are dressed and drawn.
class CastPicture : public tools::PictureApp {
public:
    explicit CastPicture(host::Path picture) : PictureApp(std::move(picture)) { zoom_ = 2; }

private:
    // A row takes 20 + 12 * 32 + 16 + 14 * 54 = 1176 of the 1214 pixels: three poses from four
    // sides, then twelve battle frames and two mounted ones.
    static constexpr int PEOPLE = 6, WIDTH = 12 * 32 + 15 * 54 + 20, ROW = 62;
    static constexpr int HORSE = 68;  // Kurimaru
    // What is worn: weapon, hat, armor
    static constexpr int GEAR[PEOPLE][3] = {{6, 24, 29},  {11, 25, 30}, {16, 26, 31},
                                            {21, 27, 32}, {56, 28, 33}, {10, 24, 54}};

    // Draw reads `characters_` and `itemData_`, so the game's data has to be loaded by then. The
    // window has the drawn size times the zoom: 382 pixels of height become 764.
    void Prepare() override {
        game_ = AppData::GetInstance();
        game_->LoadResources();
        game_->LoadTables(
            JarInflater(RecordStore::ReadRecord(AppData::RS_RESOURCE, AppData::RSRES_XLS)));
        game_->InitSystemSaveData();
        game_->FitMetCharacters();
        game_->LoadTakeData();
        game_->BeginSession();
        game_->ResetRows();
        host::get().window->resize(zoom_ * WIDTH, zoom_ * (PEOPLE * ROW + 10));
    }

    void Draw(Graphics& g) override {
        g.FillRect(0, 0, WIDTH, PEOPLE * ROW + 10, Graphics::GetColorOfRGB(141, 193, 82));
        for (int i = 0; i < PEOPLE; ++i) {
            const int chara = i * 3, y = 46 + i * ROW;
            int x = 20;
            Character& person = *game_->characters_[chara];
            // -1 empties a slot. The render info is renewed once all three slots are set, before
            // anything is drawn with them.
            auto wear = [&](bool armed) {
                for (int slot = 0; slot < 3; ++slot)
                    person.equip_[slot] = armed ? GEAR[i][slot] : -1;
                person.UpdateRenderInfo();
            };
            // `x` is captured by reference and moves on by 4 * 32 = 128 with each call, so the
            // calls below line up by themselves.
            auto allSides = [&](int base) {
                for (int dir = 0; dir < 4; ++dir, x += 32)
                    DrawHuman(g, x, y, AppData::GetRotateBody(base, dir), 0, chara);
            };
            wear(false);
            allSides(AppData::RESBODY_STAND_U);
            allSides(AppData::RESBODY_FUROSHIKI_WALK_U);
            wear(true);
            allSides(AppData::RESBODY_WALK_U);
            constexpr int frames[] = {0, 3, 9, 12, 16, 17, 20, 22, 24, 26, 33, 10};
            const int type = game_->itemData_[GEAR[i][0]]->armsType_;
            // Stances lie four apart for each weapon type: type 2 starts 8 after the first.
            const int stance = AppData::RESBODY_B_HAND_R + 4 * type;
            x += 16;
            for (int frame : frames) DrawHuman(g, x, y, stance, frame, chara), x += 54;
            // Frame 37 goes with horse frame 0 and is lifted by 8, frame 39 with horse frame 4 and
            // by 10.
            for (int frame : {37, 39}) {  // the rider's feet at the horse's stirrups
                const Mount horse{x, y, AppData::RESBODY_B_HORSE_R, frame == 37 ? 0 : 4, HORSE};
                DrawHuman(g, x - 3, y - (frame == 37 ? 8 : 10), stance, frame, chara,
                          {.mount = horse});
                x += 54;
            }
        }
    }

    AppData* game_ = nullptr;
};

}  // namespace

int main(int count, char** arguments) {
    const auto [words, options] = tools::CommandLine(count, arguments);
    if (words.size() != 1) {
        std::cerr << "cast [--assets FOLDER] OUT.png\n";
        return 1;
    }
    return CastPicture(words[0]).Run("cast", options);
}
