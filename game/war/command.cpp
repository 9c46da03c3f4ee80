/*
 * Keeps a fighter's orders in a queue, carries out the first one and turns an order into text for
 * the log. RunFrame takes a copy through Begin, lets its caller work on that and hands it to End,
 * which drops the first entry or stores the copy back. In between, insertScriptIndex_ and running_
 * tell Add and Clear that an order is being carried out.
 */
#include "game/war/command.h"

#include <limits>
#include <vector>

#include "framework/core/log.h"

namespace vadrin::battle {

namespace {

/// A move that has not begun has no start yet.
std::vector<int> MoveArguments(const Command& c) {
    constexpr int NOWHERE = std::numeric_limits<int>::max();
    const Way& way = c.way;
    const bool begun = c.count > 0;
    std::vector<int> numbers{way.x,
                             way.z,
                             way.rapid,
                             way.type,
                             way.arg,
                             c.count,
                             begun ? way.startX : NOWHERE,
                             begun ? way.startZ : NOWHERE};
    // A charge thus logs nine numbers after its code, a move eight.
    if (c.code == CommandCodes::SCR_CHARGE) numbers.push_back(way.assault);
    return numbers;
}

std::vector<int> Arguments(const Command& c) {
    using C = CommandCodes;
    switch (c.code) {
        case C::SCR_MOVE:
        case C::SCR_CHARGE: return MoveArguments(c);
        case C::SCR_ROTATE: return {c.value, c.count};
        case C::SCR_STATE: return {c.value, c.option};
        case C::SCR_WAIT: return {c.length, c.option};
        case C::SCR_INTERRUPT: return {c.length, c.option, c.value};
        case C::SCR_ATTACK: return {c.count, c.value, c.option};
        case C::SCR_SKILL: return {c.count, c.value, c.option, c.extra};
        case C::SCR_HEAD: return {c.value, c.length};
        case C::SCR_FUKIDASHI: return {c.value, c.length, c.extra};
        case C::SCR_HEAL: return {c.count, c.value};
        case C::SCR_APPEAR:
        case C::SCR_DROW:
        case C::SCR_PUT:
        case C::SCR_RELOAD: return {c.count};
        case C::SCR_DAMAGE:
        case C::SCR_GUARD:
        case C::SCR_CHANT: return {c.count, c.length};
        case C::SCR_FLAG:
        case C::SCR_FLAG_ON:
        case C::SCR_FLAG_OFF:
        case C::SCR_SEARCH:
        case C::SCR_POSTURE: return {c.value};
        default: return {};
    }
}

}  // namespace

std::string Command::ToString() const {
    std::string text = std::to_string(code);
    for (int number : Arguments(*this)) text += "," + std::to_string(number);
    return text;
}

void CommandQueue::Add(const Command& command) {
    if (insertScriptIndex_ == AT_THE_END) return commands_.Add(command);
    // With A and B queued and A running, adding X and then Y gives A, X, Y, B, because the index
    // moves on with the insertion.
    commands_.InsertElementAt(command, insertScriptIndex_++);
}

void CommandQueue::Clear() {
    commands_.Clear();
    running_ = false;
    // The running command has left the list too, so what it adds from here on goes in from
    // position 0.
    if (insertScriptIndex_ != AT_THE_END) insertScriptIndex_ = 0;
}

int CommandQueue::CodeAt(int position) const {
    return position < Size() ? commands_.ElementAt(position).code : CommandCodes::SCR_NONE;
}

int CommandQueue::Search(int code) const {
    for (int position = 0; position < Size(); ++position) {
        if (CodeAt(position) == code) return position;
    }
    return -1;
}

Command CommandQueue::Begin() {
    insertScriptIndex_ = 1;
    running_ = true;
    return commands_.FirstElement();
}

void CommandQueue::End(const Command& command, Progress progress) {
    insertScriptIndex_ = AT_THE_END;
    // After Clear, whatever stands first is a new command that has not run yet; removing or
    // overwriting it here would lose it.
    if (!std::exchange(running_, false)) return;  // cleared meanwhile
    if (progress == Progress::Done) {
        commands_.RemoveElementAt(0);
    } else {
        // The count and other progress changed in the copy must be there again next frame.
        commands_.FirstElement() = command;
    }
}

void CommandQueue::Fail(const Command& command) {
    // Waiting keeps the command in front with its progress and resets the insert index before
    // RunFrame passes the exception on.
    End(command, Progress::Waiting);
    Log::Info("script=" + command.ToString());
}

}  // namespace vadrin::battle
