/*
 * Reads the rows of events and answers questions about their scripts; running an event, and the
 * record of which have run, are left to apdat_.
 */
#include "game/state/tables/event_data.h"

#include "framework/core/string_util.h"
#include "game/state/app_data.h"
#include "game/state/tables/table_line.h"

namespace vadrin::data {

Array<std::string> EventData::stringTable_;

void EventData::Load(const std::string& src) {
    const TableLine line(src);
    id_ = line.Int(0);
    type_ = line.Int(2);
    timing_ = line.Int(3);
    termsScript_ = line.Lists(4);
    execsScript_ = line.Lists(5);
}

Ints2 EventData::ReadScript(const std::string& source) { return TableLine::GetInt2Array(source); }

// Fills only an empty script: with texts present it becomes the single line {25}, while a script
// from the table keeps its own lines.
void EventData::ShowSpecialTalk(Ints2& script, const Array<std::string>& texts) {
    if (!texts.IsNone() && script.Length() == 0) script = {{SCR_SPECIAL_TALK}};
}

bool EventData::CheckScript(const Ints2& script, int scrId) {
    return Toolbox::SearchScript(script, scrId) != nullptr;
}

// The id doubles as the row index, and an empty row gives -1 just as an id out of range does.
int EventData::Search(const Table<EventData>& events, int id) {
    return id >= 0 && id < events.Length() && events[id] ? id : -1;
}

void EventData::LoadStringTable(const std::string& src) {
    stringTable_ = StringUtil::Split(src, "\n");
}

void EventData::Find() { apdat_.ExecEvent(id_); }

bool EventData::CheckNotFind() const { return !apdat_.CheckAlreadyEvent(id_); }

}  // namespace vadrin::data
