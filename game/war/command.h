// What a Fighter has been told to do. A command carries its own progress; the first of a queue is the one that runs.
#pragma once
#include <string>

#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "game/names.h"

namespace vadrin::battle {

struct CommandCodes {
    static constexpr int SCR_MOVE = 0, SCR_ROTATE = 1, SCR_STATE = 2, SCR_REMOVE = 3, SCR_WAIT = 4,
                         SCR_APPEAR = 5, SCR_FLAG = 6, SCR_FLAG_ON = 7, SCR_FLAG_OFF = 8,
                         SCR_DROW = 9, SCR_PUT = 10, SCR_ATTACK = 11, SCR_SKILL = 12,
                         SCR_DAMAGE = 13, SCR_INTERRUPT = 14, SCR_HEAD = 15, SCR_SEARCH = 16,
                         SCR_FUKIDASHI = 17, SCR_POSTURE = 18, SCR_RELOAD = 19, SCR_CHARGE = 20,
                         SCR_ACTCLEAR = 21, SCR_GUARD = 22, SCR_HEAL = 23, SCR_CHANT = 24;
    static constexpr int SCR_NONE = -1;  // of an empty queue
};

/// Where a move or a charge leads, and how.
struct Way {
    static constexpr int STEADY = 0, HOP = 1, RAMP = 2;
    static constexpr int HUNDREDTHS = 100;  // a ramp keeps both of its speeds in these

    int x = 0, z = 0;
    int rapid = 0;  // pixels a frame, 0: the unit's own speed
    int type = STEADY;
    int arg = 0;  // of a hop its height, of a ramp the speed that it tends to
    int startX = 0, startZ = 0;
    bool assault = false;  // a charge at the enemy, not the ride back
};

struct Command {
    int code = CommandCodes::SCR_NONE;
    /// What it is about: the direction, state, flags, posture, motion, balloon or amount.
    int value = 0;
    int length = 0;  // frames, where no motion gives them
    int count = 0;   // frames that it has run; an attack that waits begins below 0
    int extra = 0;   // the skill of an attack, the delay of a balloon
    /// An attack is critical, a wait stops the animation, a state is entered anew.
    bool option = false;
    bool released = false;  // an attack has come to its blow
    Way way = {};

    bool Moves() const {
        return code == CommandCodes::SCR_MOVE || code == CommandCodes::SCR_CHARGE;
    }
    std::string ToString() const;  // its numbers, for the log: 11,-1,21,0
};

class CommandQueue {
public:
    enum class Progress { Done, Waiting, Removal };

    /// At the end; while a command runs, right behind that one, in the order of the calls.
    void Add(const Command& command);
    void Clear();
    bool IsEmpty() const { return commands_.IsEmpty(); }
    int Size() const { return commands_.Size(); }
    Ptr<Command> First() { return IsEmpty() ? nullptr : &commands_.FirstElement(); }
    Ptr<const Command> First() const { return IsEmpty() ? nullptr : &commands_.FirstElement(); }
    int CodeAt(int position) const;  // SCR_NONE behind the end
    int Search(int code) const;      // its first position, or -1

    /// Has `run` carry out one command after the other until one of them waits. False: one asks for the removal
    /// of its unit, and stays.
    template <class Run>
    bool RunFrame(Run run) {
        Progress progress = Progress::Done;
        while (progress == Progress::Done && !IsEmpty()) {
            // A copy, since what is added meanwhile may move the queue
            Command command = Begin();
            try {
                progress = run(command);
            } catch (...) {
                Fail(command);
                throw;
            }
            End(command, progress);
        }
        return progress != Progress::Removal;
    }

private:
    static constexpr int AT_THE_END = -1;

    Command Begin();
    void End(const Command& command, Progress progress);
    void Fail(const Command& command);

    Vector<Command> commands_;
    int insertScriptIndex_ = AT_THE_END;
    bool running_ = false;  // the first command is being carried out
};

}  // namespace vadrin::battle
