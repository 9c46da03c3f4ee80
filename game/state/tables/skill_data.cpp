/*
 * Fills a skill from its table line and keeps track of whether the player has it. Load must run
 * first, because NewGame derives the starting state from flag_. After that ChangeState moves the
 * state on, and only state_ and new_ travel through a save; the rest comes from the table again.
 */
#include "game/state/tables/skill_data.h"

#include "game/state/saves/save_fields.h"
#include "game/state/tables/table_line.h"

namespace vadrin::data {

// Column 0 is the name, so the row brings no id of its own and keeps the line number that MakeRow
// gave it.
void SkillData::Load(const std::string& src) {
    const TableLine line(src);
    name_ = line.Text(0);
    type_ = line.Int(1);
    icon_ = line.Int(2);
    data_ = line.List(3);
    motion_ = line.Int(4);
    explain_ = line.Text(5);
    flag_ = line.Int(6);
}

void SkillData::NewGame() {
    state_ = Check(FLAG_INIT_FIND) ? STATE_FINDED : STATE_UNFINDED;
    // Skills known from the start count as new too.
    new_ = state_ == STATE_FINDED;
}

// Marks the skill as new only on the step from unfound to found. Setting found a second time
// leaves new_ as it is, and going back to unfound does not clear it.
void SkillData::ChangeState(int state) {
    if (state_ == STATE_UNFINDED && state == STATE_FINDED) new_ = true;
    state_ = state;
}

namespace {

// One list of fields serves both directions, so writing and reading cannot drift apart. Order and
// widths are the save format: changing either makes existing saves read wrongly.
template <class Archive, class Row>
void Fields(Archive a, Row& row) {
    // Stored in one byte, so new states must stay small numbers.
    a.Byte(row.state_);
    a.Bool(row.new_);
}

}  // namespace

void SkillData::Serialize(OutputStream& os) const { Fields(FieldWriter(os), *this); }

void SkillData::Deserialize(InputStream& is) { Fields(FieldReader(is), *this); }

}  // namespace vadrin::data
