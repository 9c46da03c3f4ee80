/*
 * Feeds written touch samples to boards and compares the events they log, each with the id of its
 * rectangle in front. Every frame has the same order: rectangles are registered, samples arrive,
 * and DoEvents turns them into events, so samples of one frame are handled together. State such as
 * a held press lives in the board and carries over to the next frame. Play runs a whole gesture
 * from one string, while the other tests call Frame or the boards directly to step in between
 * frames.
 */
#include <gtest/gtest.h>

#include <random>

#include "bench/allocations.h"
#include "tests/framework/shell/touch_board.h"

namespace {

struct Area {
    int id, x, y, w, h;
    int32_t flags = 0;
};

// Side by side: B takes x from 0 to 99 and E from 100 to 199, so a move from 90 to 110 crosses
// from one to the other.
const Area B{2, 0, 0, 100, 100}, E{5, 100, 0, 100, 100};

/// One frame: the rectangles are painted anew, the samples arrive, the surface delivers.
void Frame(Boards& boards, Board& board, const std::vector<Area>& areas,
           const std::string& samples) {
    boards.Paint([&] {
        for (const Area& area : areas) {
            // The order of the list matters: of two rectangles in one place, the one registered
            // later gets the touch. Flags of 0 mean no option at all, not an empty one.
            board.AddTouchComponent(area.id, area.x, area.y, area.w, area.h, 0,
                                    area.flags ? TouchOption::Create(area.flags) : nullptr);
        }
    });
    std::istringstream list(samples);
    for (std::string sample; std::getline(list, sample, ',');)
        board.OnReceiveTouchEvent(SampleOf(sample));
    boards.DoEvents();
}

/// `frames` are separated by "|", their samples by ",".
std::string Play(const std::vector<Area>& areas, const std::string& frames) {
    TouchHost host;
    Board board;
    Boards boards({&board});
    std::istringstream list(frames);
    for (std::string samples; std::getline(list, samples, '|');) {
        // Marks the border between frames. A frame without events still leaves its mark, which is
        // why some expected strings end in "/".
        if (!board.log.empty()) board.log += " /";
        // A frame that contains an "up" counts as released as a whole, even if the finger went
        // down in the same frame.
        host.SetTouched(samples.find("up") == std::string::npos);
        // A single blank stands for a frame without samples. It is needed at the end of a string,
        // because getline gives no further piece after a closing "|".
        Frame(boards, board, areas, samples == " " ? "" : samples);
    }
    return board.log;
}

}  // namespace

TEST(Touch, Gestures) {
    const int32_t through = TouchOption::FLAG_THROUGH, sameId = TouchOption::FLAG_SAME_ID;
    struct Case {
        const char* name;
        std::vector<Area> areas;
        const char *frames, *events;
    };
    // A drag is measured from where the finger was at the end of the frame of the press. After
    // "down 10" alone, 20 and 40 give 10 and 30; after "down 10, move 20" in one frame, 25 gives
    // 5. A pinch is the change since the last frame: fingers 40, 50 and 55 apart give 10 and 5. A
    // press that is released within its own frame has no ENTER or ON.
    for (const Case& c : std::vector<Case>{
             {"a tap over several frames",
              {B},
              "down 10 10| | |up 10 10",
              "2ENTER 2ON 2DOWN / 2ON / 2ON / 2CLICK 2UP 2LEAVE 2LOST"},
             {"a tap within one frame",
              {B},
              "down 10 10,up 10 10| ",
              "2DOWN 2CLICK 2UP 2LEAVE 2LOST /"},
             {"a drag",
              {B},
              "down 10 10|move 20 10|move 40 15|up 40 15",
              "2ENTER 2ON 2DOWN / 2DRAG(10,0) 2ON / 2DRAG(30,5) 2ON / 2DRAG(30,5) 2UP 2LEAVE "
              "2LOST"},
             {"pressed and moved within one frame",
              {B},
              "down 10 10,move 20 10|move 25 10",
              "2ENTER 2ON 2DOWN 2DRAG(10,0) / 2DRAG(5,0) 2ON"},
             {"from one rectangle to the next",
              {B, E},
              "down 90 10|move 110 10|move 120 10|up 120 10",
              "2ENTER 2ON 2DOWN / 5ENTER 5ON 2LEAVE 2LOST / 5MOVE 5ON / 5UP 5LEAVE"},
             {"a travel of 14 clicks",
              {B},
              "down 10 10|move 24 10|up 24 10",
              "2ENTER 2ON 2DOWN / 2DRAG(14,0) 2ON / 2CLICK 2UP 2LEAVE 2LOST"},
             {"a travel of 15 doesn't",
              {B},
              "down 10 10|move 25 10|up 25 10",
              "2ENTER 2ON 2DOWN / 2DRAG(15,0) 2ON / 2DRAG(15,0) 2UP 2LEAVE 2LOST"},
             {"of two in one place the later one",
              {B, {3, 0, 0, 100, 100}},
              "down 10 10",
              "3ENTER 3ON 3DOWN"},
             {"both when it lets touches through",
              {B, {3, 0, 0, 100, 100, through}},
              "down 10 10",
              "3ENTER 3ON 2ON 3DOWN 2ENTER 2DOWN"},
             {"deaf to a press that began elsewhere",
              {B, {5, 100, 0, 100, 100, sameId}},
              "down 90 10|move 110 10|up 110 10|down 110 10",
              "2ENTER 2ON 2DOWN / 2LEAVE 2LOST / / 5ENTER 5ON 5DOWN"},
             {"a second finger ends the press",
              {B},
              "down 10 10|second 50 10| ",
              "2ENTER 2ON 2DOWN / 2LEAVE 2LOST /"},
             {"a cancelled press",
              {B},
              "down 10 10|cancel 10 10| ",
              "2ENTER 2ON 2DOWN / 2LEAVE 2LOST /"},
             {"two fingers go apart",
              {B},
              "both 10 10 50 10|both 10 10 60 10|both 10 10 65 10",
              "2ENTER 2ON / 2MOVE 2ON 2PINCH(10) 2LEAVE / 2MOVE 2ON 2PINCH(5) 2LEAVE"},
         }) {
        EXPECT_EQ(Play(c.areas, c.frames), c.events) << c.name;
    }
}

TEST(Touch, AnotherScreenCancelsWhatIsHeld) {
    TouchHost host;
    Board board;
    Boards boards({&board});
    Frame(boards, board, {B}, "down 10 10");
    board.log.clear();
    // The held rectangle 2 is no longer registered and 7 lies in its place. The press must not
    // pass to 7.
    Frame(boards, board, {{7, 0, 0, 100, 100}}, "");
    EXPECT_EQ(board.log, "2CANCEL 2CANCEL");  // of the press, and of the touch
    // The log isn't cleared, so the same text again shows that the cancelling happens once.
    Frame(boards, board, {{7, 0, 0, 100, 100}}, "");
    EXPECT_EQ(board.log, "2CANCEL 2CANCEL");
}

TEST(Touch, OptionsShapeADrag) {
    TouchHost host;
    Board board;
    Boards boards({&board});
    auto frame = [&](TouchOption* option, const char* sample) {
        boards.Paint([&] { board.AddTouchComponent(1, 0, 0, 200, 200, 0, option); });
        board.OnReceiveTouchEvent(SampleOf(sample));
        boards.DoEvents();
    };
    // The grid has no step in x and one of 10 in y. The move to 75 is 25 down and makes two steps,
    // which stand for 20. The later distances of 29 and 11 are both 9 away from that, short of a
    // step in either direction, and give plain drags.
    frame(TouchOption::Drag(0, 10), "down 50 50");
    frame(TouchOption::Drag(0, 10), "move 90 75");
    frame(TouchOption::Drag(0, 10), "move 90 79");  // 4 more units don't make a step
    frame(TouchOption::Drag(0, 10), "move 90 61");
    EXPECT_EQ(board.log, "1ENTER 1ON 1DOWN 1GRID_DRAG(0,2) 1ON 1DRAG(40,29) 1ON 1DRAG(40,11) 1ON");

    struct Cell {
        TouchNumbers area;
        int x;
        std::array<int32_t, 2> expected;
    };
    // A width of 100 in 4 columns makes 25 each, so 99 is in column 3, and positions outside are
    // held to the nearest column. A width of 0 must not divide by zero and gives the last column.
    // In the last three, columns are 10 wide: 45 lies in column 4 but gives 2, and 65 lies in 6
    // but gives 4, as columns 2 to 4 count as one.
    for (const Cell& c : std::vector<Cell>{{{0, 0, 100, 10, 4, 1}, 99, {3, 0}},
                                           {{0, 0, 100, 10, 4, 1}, 130, {3, 0}},
                                           {{0, 0, 100, 10, 4, 1}, -30, {0, 0}},
                                           {{0, 0, 100, 10, 1, 1}, 99, {0, 0}},
                                           {{0, 0, 0, 0, 4, 0}, 5, {3, 0}},
                                           {{0, 0, 70, 10, 7, 1, 2, 3}, 15, {1, 0}},
                                           {{0, 0, 70, 10, 7, 1, 2, 3}, 45, {2, 0}},
                                           {{0, 0, 70, 10, 7, 1, 2, 3}, 65, {4, 0}}}) {
        TouchOption option;
        option.dragCell = c.area;
        EXPECT_EQ(option.GetDragCell(c.x, 5), c.expected) << c.x;
    }
}

TEST(Touch, KeysAndPriorities) {
    // Both halves share one 64-bit key, so a negative number in one must not spill its sign into
    // the other.
    for (const auto& [id, value] :
         std::vector<std::pair<int32_t, int32_t>>{{-1, 0}, {0, -1}, {7, 3}}) {
        const int64_t key = TouchComponent::GetKey(id, value);
        EXPECT_EQ(TouchComponent::GetId(key), id);
        EXPECT_EQ(TouchComponent::GetValue(key), value);
    }
    // Starts the pool from its beginning, so that the option created below is its first. The
    // comparison of pointers at the end depends on this.
    TouchOption::ReleaseAll();
    TouchComponent component;
    EXPECT_EQ(component.GetPriority(), 1);
    TouchOption* option = TouchOption::Create(TouchOption::FLAG_TOP_PRIORITY);
    component.option = option->DenyFlag(TouchOption::FLAG_TOP_PRIORITY);
    EXPECT_EQ(component.GetPriority(), 3);  // denied to those who ask, not to the order
    EXPECT_FALSE(component.Check(TouchOption::FLAG_TOP_PRIORITY));

    EXPECT_NE(TouchOption::Create(), option);
    TouchOption::ReleaseAll();
    EXPECT_EQ(TouchOption::Create(), option);  // the first of the pool again, as new
    EXPECT_EQ(option->flag, 0);
}

TEST(Touch, GoesToTheHighestPriorityOfAllSurfaces) {
    TouchHost host;
    Board lower, upper;
    Boards boards({&lower, &upper});
    // Registering is switched on by hand, because these calls aren't inside a Paint.
    lower.SetRegistTouch(true);
    upper.SetRegistTouch(true);
    lower.AddTouchComponent(1, 0, 0, 100, 100, 0);
    upper.AddTouchComponent(2, 0, 0, 100, 100, 0);
    // Both boards get the same samples before the one DoEvents, which has to choose between them.
    // The result tells for each board whether it logged something.
    auto tap = [&] {
        for (Board* board : {&lower, &upper}) {
            board->log.clear();
            board->OnReceiveTouchEvent(SampleOf("down 10 10"));
            board->OnReceiveTouchEvent(SampleOf("up 10 10"));
        }
        boards.DoEvents();
        return std::array{!lower.log.empty(), !upper.log.empty()};
    };
    // With equal priorities the later board wins. The rectangle added next to the lower board has
    // top priority, and that outweighs the order of the boards.
    EXPECT_EQ(tap(), (std::array{false, true}));
    lower.AddTouchComponent(3, 0, 0, 100, 100, 0,
                            TouchOption::Create(TouchOption::FLAG_TOP_PRIORITY));
    EXPECT_EQ(tap(), (std::array{true, false}));
}

TEST(Touch, WaitsWhileADispatchRuns) {
    TouchHost host;
    Board board;
    Boards boards({&board});
    // The samples are sent from inside the delivery of DOWN. They must be kept for the next frame
    // rather than handled at once or lost.
    board.onEvent = [&](TouchEvent& event) {
        if (event.type != TouchEvent::TYPE_DOWN) return;
        board.OnReceiveTouchEvent(SampleOf("move 20 10"));
        board.OnReceiveTouchEvent(SampleOf("up 40 10"));
    };
    Frame(boards, board, {B}, "down 10 10");
    board.log.clear();
    Frame(boards, board, {B}, "");
    // Measured from the press at 10 to the release at 40. The move to 20 in the same frame gets no
    // event of its own.
    EXPECT_EQ(board.log, "2DRAG(30,0) 2UP 2LEAVE 2LOST");
}

TEST(Touch, DropsWhatWasMeantForTheOldScreen) {
    TouchHost host;
    Board board;
    Boards boards({&board});
    Frame(boards, board, {B}, "down 10 10");
    board.log.clear();
    // From here on the "up" and the later "down, up" give no UP, DOWN or CLICK. Each of the two
    // frames only says that the finger is on the rectangle.
    board.ClearTouchEvent();
    Frame(boards, board, {B}, "up 10 10");
    Frame(boards, board, {B}, "down 10 10,up 10 10");
    EXPECT_EQ(board.log, "2ON 2ON");
    board.log.clear();
    Frame(boards, board, {B}, "");  // the end of the press was dropped, but the press isn't kept
    EXPECT_EQ(board.log, "2CANCEL 2CANCEL");
    EXPECT_FALSE(board.IsTouch());
}

TEST(Touch, AFaultyControlGetsItsTouchOnce) {
    TouchHost host;
    Board board;
    Boards boards({&board});
    board.onEvent = [](TouchEvent&) { throw IllegalArgumentException("control"); };
    EXPECT_THROW(Frame(boards, board, {B}, "down 10 10,up 10 10"), IllegalArgumentException);
    // The handler would still throw at an event, so a quiet second frame shows that the failed
    // touch isn't delivered again.
    EXPECT_NO_THROW(Frame(boards, board, {B}, ""));
}

// What a screen does in every frame: registering with options, samples, events.
TEST(Touch, AsksForNoMemoryOnceWarm) {
    // Board's log would grow with each event and ask for memory itself, so this one records
    // nothing.
    struct Silent : Board {
        void OnTouchEvent(TouchEvent&) override {}
    };
    TouchHost host;
    Silent board;
    Boards boards({&board});
    // A fixed seed gives the same samples in each run, so a failure can be repeated.
    std::mt19937 random(7);
    auto sample = [&] {
        const char* verbs[] = {"down", "move", "up", "both"};
        auto number = [&] { return " " + std::to_string(random() % 200); };
        return SampleOf(verbs[random() % 4] + number() + number() + number() + number());
    };
    std::vector<MotionEvent> samples;
    // Made before the counting, because building a sample from text takes memory.
    for (int i = 0; i < 2000; ++i) samples.push_back(sample());
    int64_t before = 0;
    // The first round lets pools and lists grow to their size. The count is taken anew at the
    // start of each round, so the comparison at the end covers the second one alone.
    for (int round = 0; round < 2; ++round) {
        before = allocations();
        for (const MotionEvent& event : samples) {
            boards.Paint([&] {
                for (int i = 0; i < 40; ++i) {
                    // Forty rectangles in 8 columns of 25 and 5 rows of 40 cover the whole 200 x
                    // 200 that the samples fall in; the last starts at 175, 160. Each takes an
                    // option of its own from the pool.
                    board.AddTouchComponent(i, i % 8 * 25, i / 8 * 40, 25, 40, i,
                                            TouchOption::Drag(1, 1, i % 16));
                }
            });
            board.OnReceiveTouchEvent(event);
            boards.DoEvents();
        }
    }
    EXPECT_EQ(allocations(), before);
}
