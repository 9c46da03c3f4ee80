#include "game/war/command.h"

#include <vector>

#include "framework/core/log.h"

namespace vadrin::battle {

namespace {

std::vector<int> Arguments(const Command& c) {
    const Way& way = c.way;
    switch (c.code) {
        case CommandCodes::SCR_MOVE:
        case CommandCodes::SCR_CHARGE: return {way.x, way.z, way.rapid, way.type, way.arg, c.count};
        case CommandCodes::SCR_ATTACK: return {c.count, c.value, c.option};
        case CommandCodes::SCR_SKILL: return {c.count, c.value, c.option, c.extra};
        case CommandCodes::SCR_WAIT: return {c.length, c.option};
        default: return {c.count, c.value, c.length};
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
    commands_.InsertElementAt(command, insertScriptIndex_++);
}

void CommandQueue::Clear() {
    commands_.Clear();
    running_ = false;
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
    if (!std::exchange(running_, false)) return;  // cleared meanwhile
    if (progress == Progress::Done) {
        commands_.RemoveElementAt(0);
    } else {
        commands_.FirstElement() = command;
    }
}

void CommandQueue::Fail(const Command& command) {
    End(command, Progress::Waiting);
    Log::Info("script=" + command.ToString());
}

}  // namespace vadrin::battle
