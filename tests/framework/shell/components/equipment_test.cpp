// What the framework offers to other programs: components, trees of tasks, several applications in one process.
#include <gtest/gtest.h>

#include "framework/core/config.h"
#include "framework/core/stream_util.h"
#include "framework/render/graphics.h"
#include "framework/shell/components/ui_component.h"
#include "framework/shell/container/application_manager.h"
#include "framework/shell/tasks/task_controller.h"
#include "framework/storage/encrypter.h"
#include "framework/storage/record_store.h"
#include "framework/text/text_table.h"
#include "tests/framework/shell/probe.h"

namespace probe {

// --- Components

namespace {

using Modes = UIComponent::DisplayModes;

/// A white square that can be touched; what else it does is handed in.
class Tile : public UIComponent {
public:
    explicit Tile(std::string name = "", float x = 0) : UIComponent(std::move(name)) {
        // Switched on here, because a component that is not enabled gets neither updates nor
        // touches.
        Enable = true;
        SetPosition(x, 0, 20, 20);
    }

    std::function<void(Graphics&)> onDraw;
    std::function<void()> onUpdate;
    // Counted by the two methods below; a test may set them back to zero to count frame by frame.
    int updates = 0, renders = 0;

protected:
    void OnDraw(Graphics& g, float x, float y, float width, float height) override {
        g.FillRect(x, y, width, height, Graphics::WHITE);
        // The area has the same place and size as the square and carries its x as the last
        // argument.
        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(1, int(x), int(y), 20, 20, int(x));
        if (onDraw) onDraw(g);
    }
    void OnUpdate() override {
        ++updates;
        if (onUpdate) onUpdate();
    }
    void OnDynamicRender(Graphics&, Offscreen&) override { ++renders; }
};

// Tells a search for one exact type from a search that takes derived types too.
struct SpecialTile : Tile {
    using Tile::Tile;
};

/// An application whose one form updates and draws its components.
struct Board {
    // The functions hold `this`, so a Board has to stay where it was made.
    Board() {
        form->onUpdate = [this] { form->UpdateComponents(); };
        form->onDraw = [this](Graphics& g) {
            // Black below everything, so that the red of a white square reads as its opacity: 128
            // for half, 255 for full.
            g.FillRect(0, 0, 240, 240, Graphics::BLACK);
            form->DrawComponents(g);
        };
        app.onCreate = [this] { app.forms.ChangeCurrentForm(form); };
    }
    int Run(int frames, const std::string& script = {}) {
        return Play(app, {"--size", "240x240", "--frames", std::to_string(frames)}, script);
    }

    Application app;
    Ref<ProbeForm> form = MakeRef<ProbeForm>("");
};

// Takes y from the top, while the screen is read from the bottom: y 10 of 240 is row 229.
int RedAt(int x, int y) {
    const auto pixel = host::get().gpu->texture(1, 1, host::Format::ARGB32);
    host::get().gpu->into(nullptr);
    host::get().gpu->read(x, IApplication::GetHeight() - 1 - y, 1, 1, *pixel);
    return pixel->pixels()[0].r;
}

}  // namespace

TEST(Components, OneHeldByTwoFormsLivesUntilTheSecondRemovesIt) {
    ProbeForm first(""), second("");
    // AddComponent returns what it was given, so both forms hold the same tile, the first form
    // being the earlier.
    const auto tile = second.AddComponent(first.AddComponent(MakeRef<Tile>()));
    const auto child = tile->AddComponent(MakeRef<Tile>());
    second.RemoveComponent(tile);
    EXPECT_TRUE(second.Components().empty());
    EXPECT_FALSE(tile->IsDispose());
    // The child still belongs to the first form, through its parent, and goes only when the last
    // form lets the parent go.
    EXPECT_EQ(child->GetForm(), &first);
    first.RemoveComponent(tile);
    EXPECT_TRUE(first.Components().empty());
    EXPECT_TRUE(tile->IsDispose() && child->IsDispose());

    // The form is a temporary that ends with this line. The tile outlives it and has to answer
    // null, not the address of a form that is gone.
    const auto kept = MakeRef<ProbeForm>("")->AddComponent(MakeRef<Tile>());
    EXPECT_EQ(kept->GetForm(), nullptr);  // which has gone
}

TEST(Components, AFormFindsItsOwnAndTheFloatingOnesOfOthers) {
    const Outcome outcome = InChild([] {
        Board board;
        board.form->AddComponent(MakeRef<Tile>("fixed"))
            ->AddComponent(MakeRef<Tile>("floating"), Modes::Float, 0);
        // The other form is never shown. It is only asked, while the board's form is the current
        // one.
        board.app.onPainted = [] {
            ProbeForm other("");
            other.AddComponent(MakeRef<SpecialTile>("own"));
            for (const Ref<Tile>& tile : other.GetComponents<Tile>()) Say(tile->Name);
            // Asks for exactly Tile, which passes over the form's own SpecialTile and finds the
            // floating one. The list above takes both, its own first. A component that does not
            // float stays hidden from other forms, even by name.
            Say(other.GetComponent(typeid(Tile))->Name);
            Say(other.GetComponent("fixed") ? "found" : "none");
        };
        return board.Run(1);
    });
    EXPECT_EQ(outcome.said, "own / floating / floating / none");
}

TEST(Components, ChildrenFollowTheirParentsOpacityAndTouches) {
    const Outcome outcome = InChild([] {
        Board board;
        const auto pale = board.form->AddComponent(MakeRef<Tile>("", 0));
        const auto off = board.form->AddComponent(MakeRef<Tile>("", 60));
        pale->AddComponent(MakeRef<Tile>("", 30));
        // Places are those of the screen and are not added to the parent's: this child is drawn at
        // 90, inside the range read at x 100.
        off->AddComponent(MakeRef<Tile>("", 90));
        pale->Alpha = 128;
        off->Enable = false;
        // Keeps the board's own drawing in the capture and calls it first, so the readings are
        // taken from a finished picture.
        board.form->onDraw = [&, draw = board.form->onDraw](Graphics& g) {
            draw(g);
            // The middle of each square. The child of the pale tile is as pale as its parent. The
            // disabled tile and its child are still drawn in full, but they add no touch areas,
            // which leaves 2.
            for (int x : {10, 40, 70, 100}) Say(std::to_string(RedAt(x, 10)));
            Say(std::to_string(board.app.surfaces.view.GetComponentLength()) + " areas");
            Say("updates " + std::to_string(pale->updates) + " " + std::to_string(off->updates));
        };
        return board.Run(1);
    });
    EXPECT_EQ(outcome.said, "128 / 128 / 255 / 255 / 2 areas / updates 1 0");
}

TEST(Components, AFailureLeavesNothingChanged) {
    const Outcome outcome = InChild([] {
        Board board;
        const auto tile = board.form->AddComponent(MakeRef<Tile>());
        tile->KeyInputMode = UIComponent::KeyInputModes::Modal;
        // This and the next line give the drawing an origin and an opacity to change, so that
        // there is something to put back.
        tile->Origin = false;
        tile->Alpha = 100;
        // A component's first update runs within DrawComponents, so the exception comes out there,
        // after the state has begun to change.
        tile->onUpdate = [] { throw IOException("in the first draw"); };
        board.form->onDraw = [&](Graphics& g) {
            // Unusual values, so that a state merely reset to its defaults would be noticed as
            // well.
            g.SetOrigin(5, 6);
            g.PushFont(30);
            try {
                board.form->DrawComponents(g);
            } catch (const IOException& error) { Say(error.what()); }
            // Each of these lines speaks only if something was left behind, so the message of the
            // exception has to be the whole text.
            if (UIComponent::Current()) Say("current");
            if (&Canvas::GetInstance()->CurrentKeypad() == tile->GetKeypad()) Say("keypad");
            if (g.GetOriginX() != 5 || g.GetFont().GetSize() != 30) Say("origin or font");
            if (g.GetRenderModeSrcRatio() != 255) Say("opacity");
        };
        return board.Run(1);
    });
    EXPECT_EQ(outcome.said, "in the first draw");
}

TEST(Components, TheHighestModalOneTakesTheKeys) {
    const Outcome outcome = InChild([] {
        Board board;
        // Says the name when the select key goes down and returns whether the down key is held,
        // which the tiles take as the sign to dispose of themselves.
        const auto listen = [](const std::string& name) {
            if (Canvas::GetInstance()->CheckKeyPulse(Canvas::KEY_SELECT)) Say(name);
            return Canvas::GetInstance()->CheckKeyState(Canvas::KEY_DOWN);
        };
        // The higher layer is added first, so it is the layer and not the later place that
        // decides.
        for (const int layer : {2, 1}) {
            Tile& tile = *board.form->AddComponent(MakeRef<Tile>(), Modes::Form, layer);
            tile.KeyInputMode = UIComponent::KeyInputModes::Modal;
            tile.onUpdate = [&tile, listen, layer] {
                if (listen(std::to_string(layer))) tile.Dispose();
            };
        }
        board.form->onUpdate = [&] {
            // Asked before the components are updated, and still silent while a modal one is
            // there.
            listen("form");
            board.form->UpdateComponents();
        };
        // Return reaches layer 2, and Down removes it. The next Return reaches layer 1, which Down
        // removes in turn, and the last one is left for the form.
        return board.Run(18, "3 key Return\n6 key Down\n9 key Return\n12 key Down\n15 key Return");
    });
    EXPECT_EQ(outcome.said, "2 / 1 / form");
}

TEST(Components, AKeyIsLetGoWhereverItWentDown) {
    const Outcome outcome = InChild([] {
        Board board;
        const auto listen = [](const std::string& name) {
            if (Canvas::GetInstance()->CheckKeyState(Canvas::KEY_DOWN | Canvas::KEY_UP))
                Say(name + std::to_string(IApplication::TotalFrames()));
        };
        Tile& tile = *board.form->AddComponent(MakeRef<Tile>());
        tile.KeyInputMode = UIComponent::KeyInputModes::Modal;
        tile.onUpdate = [&] { listen("tile "); };
        board.form->onUpdate = [&] {
            // On in frames 4 to 7 and 12 to 15, off in the others, so that the keys change hands
            // while one is held.
            tile.Enable = IApplication::TotalFrames() / 4 % 2 != 0;
            tile.Enable ? board.form->UpdateComponents() : listen("form ");
        };
        // Down is pressed for the form and let go while the tile has the keys; Up is pressed for
        // the tile and let go while the form has them. Neither may be seen by the one that did not
        // get the press, nor be still held when the keys come back at frames 8 and 12.
        return board.Run(14, "3 hold Down\n5 free Down\n6 hold Up\n9 free Up\n");
    });
    EXPECT_EQ(outcome.said, "form 3 / tile 6 / tile 7");
}

TEST(Components, BelowAnotherFormThePictureIsPaintedOnlyWhenItMustBe) {
    const Outcome outcome = InChild([] {
        Board board;
        const auto tile = board.form->AddComponent(MakeRef<Tile>());
        // Runs after a frame is painted: it says how often the tile was painted in that frame and
        // then sets up the next one.
        board.app.onPainted = [&] {
            const int frame = IApplication::TotalFrames();
            // Begins with frame 2, the first one painted with the offscreen switched on. Frame 3
            // has the other form on top and needs no painting; frame 4 follows the Refresh and
            // does. Blurring in frame 5 uses the picture that is there, and without the blur frame
            // 6 paints it anew.
            if (frame > 1) Say(std::to_string(std::exchange(tile->renders, 0)));
            if (frame == 1) tile->GetOffscreen().SetEnable(true);
            if (frame == 2) board.app.forms.Push(MakeRef<ProbeForm>("", false));
            if (frame == 3) tile->Refresh();
            if (frame == 4) tile->SetBlur(true);
            if (frame == 5) tile->SetBlur(false);
            if (frame == 7) board.form->RemoveComponent(tile);
            // Removing the tile must also give up its offscreen picture; this speaks only if it
            // did not.
            if (frame == 7 && tile->GetOffscreen().GetObject()) Say("still there");
        };
        return board.Run(7);
    });
    EXPECT_EQ(outcome.said, "1 / 0 / 1 / 0 / 1 / 0");
}

// --- Tasks

namespace {

using task::Task;
using task::TaskController;

// The letter serves both as the number and as the name of the Id, and the frames become the first
// number of the task.
Ref<Task> Lasting(char name, int32_t frames) {
    return MakeRef<Task>(Id(name, std::string(1, name), "Test"), Array<int32_t>{frames});
}

/// Each task writes its letter, for as many frames as its first number says.
struct Letters : TaskController {
    Letters() {
        SetDoTaskMethod([this](TaskController&, Task& task, bool& finish) {
            written += static_cast<char>(task.Id.Value());
            // Frame is 0 at the first call, so a task of 2 frames finishes at Frame 1.
            finish = task.Frame + 1 == task[0];
        });
    }
    // Starts with an empty text and ends each frame with a blank, so a frame without tasks shows
    // as a blank alone.
    std::string Run(int frames) {
        for (written.clear(); frames-- > 0; written += ' ') Update();
        return written;
    }
    void AddTree() {
        Add(Lasting('A', 3));
        // What is added from here to EndChilds goes below A; B then follows A on the upper level.
        BeginChilds();
        Add(Lasting('c', 2));
        Add(Lasting('d', 4));  // begins in the last frame of the one before
        EndChilds();
        Add(Lasting('B', 2));
    }

    std::string written;
};

Bytes BytesOf(const ISerializable& object) {
    OutputStream os;
    object.Serialize(os);
    return std::move(os).ToByteArray();
}

void Read(ISerializable& object, const Bytes& bytes) {
    ByteArrayInputStream is(bytes);
    object.Deserialize(is);
}

}  // namespace

TEST(Tasks, AFinishedTaskWaitsForItsChildren) {
    Letters tasks;
    tasks.AddTree();
    // Counts the upper level only, while Search also finds the children.
    EXPECT_EQ(tasks.GetTotal(), 2);
    EXPECT_EQ(tasks.Search('d')->I[0], 4);
    // Children write before their parent. A has used up its 3 frames in the fourth, but B begins
    // only in the fifth, in which d, running from frame 2 to 5, comes to its end. The seventh
    // frame is empty.
    EXPECT_EQ(tasks.Run(7), "cA cdA dA d dB B  ");
    EXPECT_TRUE(tasks.Empty());
}

TEST(Tasks, TheyAreAddedWhereThePointerIs) {
    Letters tasks;
    tasks.Add(Lasting('a', 2));
    tasks.BeginInsert();
    tasks.Add(Lasting('x', 1));
    tasks.Add(Lasting('y', 1));
    // Both were put in front of a and kept their own order. A task that finishes lets the next one
    // begin in the same frame, so all three write at once.
    EXPECT_EQ(tasks.Run(1), "xya ");

    std::string order;
    TaskController spawning([&](TaskController& controller, Task& task, bool& finish) {
        order += task.Id.Name();
        if (task.Id == 'a') controller.Add(Lasting('b', 1));
        // Adding from within the method is allowed: b and c both run in this same Update and ahead
        // of z, which was there before them.
        if (task.Id == 'b') controller.BeginInsert(), controller.Add(Lasting('c', 1));
        finish = true;
    });
    spawning.Add(Lasting('a', 1));
    spawning.Add(Lasting('z', 1));
    spawning.Update();
    EXPECT_EQ(order, "abcz");
}

TEST(Tasks, SectionsFollowOneAnother) {
    std::string seen;
    TaskController tasks([&](TaskController&, Task& task, bool&) {
        auto& line = task.FrameChecker;
        // Each Check takes the next stretch of the task's time: 10 frames, then 5 from frame 10
        // on, then a stretch of no length that is true at frame 15 alone. Frame() counts from the
        // start of its stretch, so 12 gives 2.
        seen = line.Check(10) ? "first " : "";
        if (line.Check(5)) seen += "second " + std::to_string(line.Frame()) + " ";
        if (line.Check(0)) seen += "moment ";
        if (line.IsFinished()) seen += "finished ";
        if (line.End(1)) seen += "end";
    });
    const Ref<Task> task = tasks.Add(Lasting('a', 0));
    for (const auto& [frame, expected] : {std::pair{9, "first "},
                                          {12, "second 2 "},
                                          {15, "moment finished end"},
                                          {99, "finished end"}}) {
        // Update moves the task on by one before it calls the method. The method never sets
        // finish, so the same task serves for all four.
        task->Frame = frame - 1;
        tasks.Update();
        EXPECT_EQ(seen, expected);
    }
}

TEST(Tasks, ATreeSavedInMidRunGoesOnAlike) {
    Letters tasks, read;
    tasks.AddTree();
    tasks.Run(2);
    Task& last = *tasks.Last();
    // Covers a text beyond ASCII and a missing one.
    last.S = {"里", std::nullopt};
    last.Opt = MakeRef<Id>(7, "option", "Test");
    last.Paint.emplace(false).SetSeb(3, 4);
    tasks.First()->Opt = MakeRef<std::string>("not saved");

    const Bytes bytes = BytesOf(tasks);
    // Every shorter piece, from nothing up to all but the last byte, has to throw and must not
    // yield half a tree. The same controller then reads the whole without trouble.
    for (auto cut = bytes.begin(); cut != bytes.end(); ++cut)
        EXPECT_THROW(Read(read, Bytes(bytes.begin(), cut)), IOException) << cut - bytes.begin();
    Read(read, bytes);
    EXPECT_EQ(BytesOf(read), bytes);
    EXPECT_EQ(read.Last()->Opt.As<Id>()->Value(), 7);
    // A plain string is no object that can be saved, so the option is left out without a failure.
    EXPECT_FALSE(read.First()->Opt);
    EXPECT_EQ(read.Run(5), tasks.Run(5));

    TextTable::Clear();
    TextTable::Regist("some other class");  // under the number of the option's type
    EXPECT_THROW(Read(read, bytes), IOException);
}

TEST(Tasks, LongChainsTakeNoStackAndDeepTreesAreRefused) {
    TaskController chain, read;
    // The tasks follow one another on one level, so their number must not turn into calls within
    // calls.
    for (int i = 0; i < 30'000; ++i) chain.Add(MakeRef<Task>());
    Read(read, BytesOf(chain));
    EXPECT_EQ(read.GetTotal(), 30'000);

    Bytes parent = BytesOf(Task()), deep;  // ends with no children and no paint
    // Cuts off the mark for the paint and turns the one for the children into a yes. Whatever
    // follows is then read as a child, and 30,000 copies make a tree that many levels deep.
    parent.pop_back();
    parent.back() = 1;
    for (int i = 0; i < 30'000; ++i) deep.insert(deep.end(), parent.begin(), parent.end());
    Task task;
    EXPECT_THROW(Read(task, deep), IOException);
}

// --- The container

namespace {

struct Purse : plugin::IContainerPlugin, plugin::IRootPlugin {
    PlayData GetGamePlayData(const std::vector<std::string>&) override {
        throw IOException("none");
    }
    Bytes GetEncryptionKey() override { return {9, 9}; }
    // Gives 5 only while no root folder is set, so the number shows whether the call was made in
    // the root's surroundings.
    int32_t GetCoin() override { return Config::ROOT_FOLDER.empty() ? 5 : 0; }
    bool CheckCoin(int32_t) override { return false; }
    bool UseCoin(int32_t) override { return false; }
};

struct Refocused : Application {
    void refocus() override { Say("refocused"); }
};

/// An application that saves a record of one byte more at every start, and boots `next` in its second frame.
Assembly Module(const std::string& name, const std::string& next, Array<int>& statics) {
    Assembly module;
    module.Name = name;
    // Registers the array to be put back at each start: the count goes up below, yet the next
    // start says the same number again.
    module.AddStaticField(statics);
    module.RootPlugin = [] { return std::make_unique<Purse>(); };
    module.Main = [next, &statics] {
        auto app = std::make_unique<Refocused>();
        // Refers to the forms inside the application, which stay in place when the pointer to it
        // is returned.
        app->onCreate = [&forms = app->forms, &statics] {
            forms.ChangeCurrentForm(MakeRef<ProbeForm>(""));
            Bytes record = RecordStore::ReadRecord(0, 0);
            Say(IApplication::GetEntryAssembly().Name + " static " + std::to_string(statics[0]++) +
                " saved " + std::to_string(record.size()) + " arg " +
                std::to_string(ApplicationManager::BootArg()));
            record.push_back(1);
            RecordStore::WriteRecord(0, 0, record);
        };
        app->onUpdate = [next] {
            // The count starts afresh with each application, so each one boots the next in its own
            // second frame.
            if (IApplication::TotalFrames() != 2) return;
            const int32_t coins = ApplicationManager::InvokeRootPlugin<int32_t>(
                [](plugin::IRootPlugin* root) { return root->GetCoin(); });
            try {
                // No such module: this has to throw and leave nothing behind that would hinder the
                // proper boot.
                ApplicationManager::Boot("nobody", BootFlags::Default);
            } catch (const Exception&) {
                ApplicationManager::Boot(next, coins, BootFlags::Default);
            }
        };
        return app;
    };
    return module;
}

}  // namespace

TEST(Container, ApplicationsTakeTurnsWithTheirOwnFoldersAndFreshStatics) {
    const Outcome outcome = InChild([] {
        Config::MULTIPLE_PACKAGE = true;
        Array<int> ofRoot{10}, ofChild{20};
        ApplicationManager::Register(Module(ApplicationManager::ROOT_NAME, "Child", ofRoot));
        // An empty name to boot next leads back to the root.
        ApplicationManager::Register(Module("Child", "", ofChild));
        // Eight frames are four starts of two frames each. The saved sizes grow for each
        // application by itself, 0 and then 1, as each has its own folder.
        return Play(ApplicationManager::Run, {"--size", "240x240", "--frames", "8"}, "1 refocus\n");
    });
    EXPECT_EQ(outcome.said,
              "Root static 10 saved 0 arg 0 / refocused / Child static 20 saved 0 arg 5 / "
              "Root static 10 saved 1 arg 5 / Child static 20 saved 1 arg 5");
    EXPECT_EQ(outcome.code, 0);
}

TEST(Container, ASystemRecordIsAllSavesOrNothing) {
    const Outcome outcome = InChild([] {
        Assembly child;
        child.Name = "Child";
        child.ContainerPlugin = [] { return std::make_unique<Purse>(); };
        ApplicationManager::Register(child);
        // Expects the call to throw and, after it, the root folder and the key to be as they were.
        // It speaks only if one of these is not so.
        const auto fails = [](const std::function<void()>& call) {
            const Bytes key = Encrypter::GetEncryptionKey();
            try {
                call();
                Say("no failure");
            } catch (const Exception&) {}
            if (!Config::ROOT_FOLDER.empty() || Encrypter::GetEncryptionKey() != key)
                Say("left over");
        };
        Board board;
        board.app.onPainted = [&] {
            // The two records of one store are written with different keys. The second key is not
            // known until it is registered below, so reading them all together fails before that.
            RecordStore::OpenRecordStore(0, "Child", Bytes{9, 9}).WriteRecord(0, {1, 2, 3});
            RecordStore::OpenRecordStore(0, "Child", Bytes{4}).WriteRecord(2, {7});
            fails([] { ApplicationManager::ReadSystemRecord("Child"); });
            fails([] { ApplicationManager::GetGamePlayData("Child", {}); });
            ApplicationManager::RegisterEncryptionKey("Other", {4});
            // The number of records, then each with its length in front, highest byte first: 1, 2,
            // 3, then an empty record 1, then 7. Position 8 is the first byte of record 0.
            const Bytes whole{0, 0, 0, 3, 0, 0, 0, 3, 1, 2, 3, 0, 0, 0, 0, 0, 0, 0, 1, 7};
            Bytes changed = whole;
            changed[8] = 5;
            // Tries all 20 shortened forms, from 0 to 19 bytes. None may write even the first
            // record, although many of them hold it complete.
            for (auto cut = changed.begin(); cut != changed.end(); ++cut)
                fails([&] {
                    ApplicationManager::WriteSystemRecord("Child", {changed.begin(), cut});
                });
            Say(ApplicationManager::ReadSystemRecord("Child") == whole ? "unchanged" : "changed");
            ApplicationManager::WriteSystemRecord("Child", changed);
            Say(ApplicationManager::ReadSystemRecord("Child") == changed ? "written" : "lost");
            Say(ApplicationManager::ReadSystemRecord("nobody") ? "some" : "none");
        };
        return board.Run(1);
    });
    EXPECT_EQ(outcome.said, "unchanged / written / none");
}

}  // namespace probe
