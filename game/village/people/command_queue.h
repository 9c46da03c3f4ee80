// What a person is going to do, one small command after the other. The person owns the queue and runs its first
// command each tick; decisions, scenes and the commands themselves add to it.
#pragma once
#include <array>
#include <initializer_list>
#include <vector>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::village {

/// Saves hold these numbers. The comments name the operands.
struct Opcodes {
    static constexpr int SCR_MOVE = 0;             // x, y, speed: straight there
    static constexpr int SCR_MOVE_STEP = 1;        // x, y, speed, side: along the two axes
    static constexpr int SCR_MOVE_ROUTE = 2;       // x, y, speed, offset: by the best way
    static constexpr int SCR_MOVE_ACL = 3;         // without effect
    static constexpr int SCR_ROTATE = 4;           // direction, delay
    static constexpr int SCR_STATE = 5;            // state, 1: through ChangeState
    static constexpr int SCR_REMOVE = 6;           // leaves the game
    static constexpr int SCR_WAIT = 7;             // ticks, 1: the animation stands still
    static constexpr int SCR_ANIMATION = 8;        // sprite, frame, count: without effect
    static constexpr int SCR_FUKIDASHI = 9;        // balloon, ticks, delay
    static constexpr int SCR_PICK = 10;            // item, count: from the building underfoot
    static constexpr int SCR_PUT = 11;             // without effect
    static constexpr int SCR_QUEUE = 12;           // patience (-1 endless), ticks to the next look
    static constexpr int SCR_RETURN = 13;          // out through the gate
    static constexpr int SCR_CHARA_STATE = 14;     // state of the character
    static constexpr int SCR_EVENT = 15;           // event
    static constexpr int SCR_FLAG = 16;            // all flags
    static constexpr int SCR_FLAG_ON = 17;         // bits
    static constexpr int SCR_FLAG_OFF = 18;        // bits
    static constexpr int SCR_CLEAR_QUEUE = 19;     // leaves the waiting line
    static constexpr int SCR_IDLE = 20;            // the same, and back to STATE_NORMAL
    static constexpr int SCR_HEAD = 21;            // quarter turns of the head, ticks
    static constexpr int SCR_CHOICE_PRODUCT = 22;  // what the workshop makes next
    static constexpr int SCR_APPEAR = 23;          // ticks so far: a new villager's entrance
    static constexpr int SCR_COME_EVENT = 24;      // a visitor's greeting
    static constexpr int SCR_RETURN_HOME = 25;
    static constexpr int SCR_SCRIPT_BIND = 26;  // one line of an event script
    static constexpr int SCR_END = 27;
};

/// The opcode at [0], then its operands; running commands count in them. Walking costs no allocation, as only
/// a line of a script is kept outside.
class Command {
public:
    static constexpr int MAX_LENGTH = 5;

    Command(std::initializer_list<int> values);
    /// SCR_SCRIPT_BIND with that line.
    static Command Bind(const Ints& line);

    int Opcode() const { return values_[0]; }
    int Length() const { return length_; }
    int& operator[](int index) { return values_[Checked(index)]; }
    int operator[](int index) const { return values_[Checked(index)]; }
    const Ints& GetLine() const { return line_; }  // none but for SCR_SCRIPT_BIND

    void Serialize(OutputStream& os) const;
    /// Throws IOException for an unknown opcode or the wrong number of operands.
    static Command Deserialize(InputStream& is);

    friend bool operator==(const Command&, const Command&) = default;

private:
    size_t Checked(int index) const {
        if (index < 0 || index >= length_) [[unlikely]]
            ThrowIndex(index, length_);
        return static_cast<size_t>(index);
    }

    std::array<int, MAX_LENGTH> values_{};
    int length_;
    Ints line_;
};

/// Commands are appended; those that a running command adds go right behind it, in their order. Adding moves
/// the commands: keep no reference across it.
class CommandQueue : public Opcodes {
public:
    // Speeds are pixels a tick, but for these two.
    static constexpr int NORMAL_SPEED = 0, AT_ONCE = -1;
    static constexpr int SIDE_BY_FACING = -1, ENDLESS = -1;

    /// Marks the first command as running until the end of the block.
    class Running {
    public:
        explicit Running(CommandQueue& queue) : queue_(queue) {
            queue_.insertScriptIndex_ = 1;
            queue_.runningCleared_ = false;
        }
        ~Running() { queue_.insertScriptIndex_ = -1; }
        Running(const Running&) = delete;
        Running& operator=(const Running&) = delete;

    private:
        CommandQueue& queue_;
    };

    void AddCommand(Command command);
    /// While a command runs, what is added next becomes the new queue.
    void ClearScript();
    void Dispose();  // the same, and gives its memory back
    /// Takes the running command away, unless it has cleared the queue and is gone already.
    void FinishRunning();

    bool IsEmpty() const { return commands_.empty(); }
    Ptr<Command> GetFirstScript() { return IsEmpty() ? nullptr : commands_.data(); }
    Ptr<const Command> GetFirstScript() const { return IsEmpty() ? nullptr : commands_.data(); }
    /// The first command if it has that opcode, else none.
    Ptr<Command> GetFirstScript(int opcode);
    Ptr<const Command> GetFirstScript(int opcode) const;
    int SearchScript(int opcode) const;  // position of the first such command, -1 none
    const std::vector<Command>& GetCommands() const { return commands_; }

    void AddCommandMove(Place to, int speed = NORMAL_SPEED) {
        AddCommand({SCR_MOVE, to[0], to[1], speed});
    }
    /// `side` 1: first along the map's x axis, 0: first along its y axis.
    void AddCommandMoveStep(Place to, int speed = NORMAL_SPEED, int side = SIDE_BY_FACING) {
        AddCommand({SCR_MOVE_STEP, to[0], to[1], speed, side});
    }
    void AddCommandMoveRoute(Place to, int speed = NORMAL_SPEED, int offset = 0) {
        AddCommand({SCR_MOVE_ROUTE, to[0], to[1], speed, offset});
    }
    void AddCommandRotate(int direction) { AddCommand({SCR_ROTATE, direction, 0}); }
    void AddCommandState(int state, bool withEntry = true) {
        AddCommand({SCR_STATE, state, withEntry});
    }
    void AddCommandRemove() { AddCommand({SCR_REMOVE}); }
    /// The next command begins in the last of these ticks.
    void AddCommandWait(int ticks, bool holdStill = true) {
        AddCommand({SCR_WAIT, ticks, holdStill});
    }
    void AddCommandAnimation(int sprite, int frame, int count) {
        AddCommand({SCR_ANIMATION, sprite, frame, count});
    }
    void AddCommandFukidashi(int number, int ticks, int delay = 0) {
        AddCommand({SCR_FUKIDASHI, number, ticks, delay});
    }
    void AddCommandPick(int item, int count) { AddCommand({SCR_PICK, item, count}); }
    void AddCommandPut() { AddCommand({SCR_PUT}); }
    void AddCommandQueue(int patience) { AddCommand({SCR_QUEUE, patience, 0}); }
    void AddCommandReturn() { AddCommand({SCR_RETURN}); }
    void AddCommandCharaState(int state) { AddCommand({SCR_CHARA_STATE, state}); }
    void AddCommandEvent(int eventId) { AddCommand({SCR_EVENT, eventId}); }
    void AddCommandFlag(int value) { AddCommand({SCR_FLAG, value}); }
    void AddCommandFlagOn(int bits) { AddCommand({SCR_FLAG_ON, bits}); }
    void AddCommandFlagOff(int bits) { AddCommand({SCR_FLAG_OFF, bits}); }
    void AddCommandClearQueue() { AddCommand({SCR_CLEAR_QUEUE}); }
    void AddCommandIdle() { AddCommand({SCR_IDLE}); }
    void AddCommandHead(int turn, int ticks) { AddCommand({SCR_HEAD, turn, ticks}); }
    void AddCommandChoiceProduct() { AddCommand({SCR_CHOICE_PRODUCT}); }
    void AddCommandAppear() { AddCommand({SCR_APPEAR, 0}); }
    void AddCommandComeEvent() { AddCommand({SCR_COME_EVENT}); }
    void AddCommandReturnHome() { AddCommand({SCR_RETURN_HOME}); }
    void AddCommandScriptBind(const Ints& line) { AddCommand(Command::Bind(line)); }

    void SerializeScripts(OutputStream& os) const;
    void DeserializeScripts(InputStream& is);  // throws IOException

private:
    std::vector<Command> commands_;
    int insertScriptIndex_ = -1;  // -1: nothing runs, so at the end
    bool runningCleared_ = false;
};

}  // namespace vadrin::village
