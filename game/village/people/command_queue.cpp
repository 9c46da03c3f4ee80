/*
 * Holds the commands a person carries out one after another, the front one being the one in
 * progress, and stores them in saves. New commands go to the end, or to a moving insertion point
 * while one is set. Clearing during that time is remembered, so that FinishRunning doesn't remove
 * a command that was put in since. Loading checks every length and opcode before it is used.
 */
#include "game/village/people/command_queue.h"

#include <algorithm>

#include "framework/core/stream_util.h"
#include "game/village/people/record_check.h"

namespace vadrin::village {
namespace {

// Of each opcode's command, the opcode included
constexpr std::array<int, Opcodes::SCR_END> LENGTHS = {4, 5, 5, 1, 3, 3, 1, 3, 4, 4, 3, 1, 3, 1,
                                                       2, 2, 2, 2, 2, 1, 1, 3, 1, 2, 1, 1, 1};
// Far beyond anything that a game writes
constexpr int LINE_LENGTH_MAX = 256, COMMANDS_MAX = 20000;
// Most walks and errands fit, so that a queue asks for memory once in a person's life
constexpr size_t USUAL_LENGTH = 8;

/// The last operand of these may be missing in a save.
bool HasOptionalOperand(int opcode) {
    return opcode == Opcodes::SCR_QUEUE || opcode == Opcodes::SCR_FUKIDASHI;
}

}  // namespace

Command::Command(std::initializer_list<int> values) : length_(static_cast<int>(values.size())) {
    // Checked before the copy, as the values go into an array of fixed size.
    if (length_ < 1 || length_ > MAX_LENGTH) ThrowIndex(length_ - 1, MAX_LENGTH);
    std::ranges::copy(values, values_.begin());
}

// The line is kept apart from the operands, so it may be longer than MAX_LENGTH. length_ stays 1,
// for the opcode alone.
Command Command::Bind(const Ints& line) {
    Command command{Opcodes::SCR_SCRIPT_BIND};
    command.line_ = line;
    return command;
}

void Command::Serialize(OutputStream& os) const {
    // The opcode counts too: a bound line of 3 values is written with length 4.
    StreamUtil::WriteInt(os, length_ + static_cast<int>(line_.size()));
    for (int i = 0; i < length_; ++i) StreamUtil::WriteInt(os, (*this)[i]);
    for (int value : line_) StreamUtil::WriteInt(os, value);
}

Command Command::Deserialize(InputStream& is) {
    const int length = InRange(StreamUtil::ReadInt(is), 1, LINE_LENGTH_MAX, "length of a command");
    const int opcode = InRange(StreamUtil::ReadInt(is), 0, Opcodes::SCR_END - 1, "command");
    if (opcode == Opcodes::SCR_SCRIPT_BIND) {
        Ints line(length - 1);
        for (int& value : line) value = StreamUtil::ReadInt(is);
        return Bind(line);
    }
    Command command{opcode};
    command.length_ = LENGTHS.at(static_cast<size_t>(opcode));
    // Where the last operand is optional, a command of full length 4 may come with 3 or 4 values;
    // others must match exactly. length_ is the full length either way, and a missing operand
    // keeps its initial value.
    InRange(length, command.length_ - HasOptionalOperand(opcode), command.length_,
            "length of a command");
    for (int i = 1; i < length; ++i) command[i] = StreamUtil::ReadInt(is);
    return command;
}

void CommandQueue::AddCommand(Command command) {
    // Has to come before the place is worked out, since growing the vector would invalidate the
    // iterator.
    commands_.reserve(USUAL_LENGTH);
    // The insertion point moves on with each command, so they keep their order: from index 1, two
    // commands land at 1 and 2.
    const auto place =
        insertScriptIndex_ == -1 ? commands_.end() : commands_.begin() + insertScriptIndex_++;
    commands_.insert(place, std::move(command));
}

void CommandQueue::ClearScript() {
    commands_.clear();
    if (insertScriptIndex_ == -1) return;
    // The running command is gone as well, so whatever it still adds begins at the front.
    insertScriptIndex_ = 0;
    runningCleared_ = true;
}

void CommandQueue::Dispose() {
    ClearScript();
    // Clearing keeps the vector's memory; assigning an empty one lets go of it.
    commands_ = std::vector<Command>();
}

void CommandQueue::FinishRunning() {
    // After a clear the front is no longer the command that ran. Otherwise the queue must not be
    // empty here.
    if (!runningCleared_) commands_.erase(commands_.begin());
}

// The pointer leads into the vector, so it holds only until commands are added or removed.
Ptr<Command> CommandQueue::GetFirstScript(int opcode) {
    return !IsEmpty() && commands_.front().Opcode() == opcode ? commands_.data() : nullptr;
}

Ptr<const Command> CommandQueue::GetFirstScript(int opcode) const {
    return !IsEmpty() && commands_.front().Opcode() == opcode ? commands_.data() : nullptr;
}

int CommandQueue::SearchScript(int opcode) const {
    const auto found = std::ranges::find(commands_, opcode, &Command::Opcode);
    return found == commands_.end() ? -1 : static_cast<int>(found - commands_.begin());
}

void CommandQueue::SerializeScripts(OutputStream& os) const {
    StreamUtil::WriteInt(os, static_cast<int>(commands_.size()));
    for (const Command& command : commands_) command.Serialize(os);
}

void CommandQueue::DeserializeScripts(InputStream& is) {
    commands_.clear();
    // The limit is checked before anything is read, so a damaged count can't fill the memory.
    const int count = InRange(StreamUtil::ReadInt(is), 0, COMMANDS_MAX, "number of commands");
    for (int i = 0; i < count; ++i) commands_.push_back(Command::Deserialize(is));
}

}  // namespace vadrin::village
