/*
 * Loads a territory, sets its state for a new game, and handles its discovery and its saving. Load
 * comes before NewGame, which reads the flags. ChangeState is the plain change of state, while
 * Find also runs the script attached to the discovery. The cell lists belong to the map: they are
 * emptied here and are not part of the save.
 */
#include "game/state/tables/territory_data.h"

#include "game/state/app_data.h"
#include "game/state/saves/save_fields.h"
#include "game/state/tables/table_line.h"

namespace vadrin::data {

void TerritoryData::Load(const std::string& src) {
    const TableLine line(src);
    id_ = line.Int(0);
    name_ = line.Text(1);
    ruler_ = line.Int(2);
    lord_ = line.Int(3);
    cost_ = line.Int(4);
    timing_ = line.Int(5);
    termsScript_ = line.Lists(6);
    findsScript_ = line.Lists(7);
    execsScript_ = line.Lists(8);
    explain_ = line.Text(9);
    flag_ = line.Int(10);
}

void TerritoryData::NewGame() {
    // The first flag that fits wins, in this order: public, own, found. A row with flags 5, public
    // and found, starts as public and so is not new.
    state_ = Check(FLAG_PUBLIC)      ? STATE_PUBLIC
             : Check(FLAG_INIT_SELF) ? STATE_OCCUPY
             : Check(FLAG_INIT_FIND) ? STATE_FINDED
                                     : STATE_UNFINDED;
    new_ = state_ == STATE_FINDED;
    capture_ = Check(FLAG_CAPTURE);
    // Cells gathered in an earlier game must not linger in the new one.
    ForgetCells();
}

// Drops what was collected from the map; rect_ and center_ keep their values.
void TerritoryData::ForgetCells() {
    mapchips_.Clear();
    neighborMapchips_.Clear();
    outlines_.Clear();
    area_ = 0;
}

// Only discovery from the unfound state makes it new; a change to occupied leaves new_ alone.
void TerritoryData::ChangeState(int state) {
    if (state_ == STATE_UNFINDED && state == STATE_FINDED) new_ = true;
    state_ = state;
}

// Sets the found state whatever it was before, so it suits only territories not yet found. The
// state changes before the script runs, so the script already meets the territory as found.
void TerritoryData::Find() {
    ChangeState(STATE_FINDED);
    apdat_.ExecuteScript(findsScript_, name_);
}

namespace {

// Shared by writing and reading, so the order here is the save format. The center is saved as two
// numbers, column and then row, though the cells are not.
template <class Archive, class Row>
void Fields(Archive a, Row& row) {
    a.Byte(row.state_);
    a.Bool(row.new_);
    a.Int(row.center_[0]);
    a.Int(row.center_[1]);
    a.Bool(row.capture_);
}

}  // namespace

void TerritoryData::Serialize(OutputStream& os) const { Fields(FieldWriter(os), *this); }

void TerritoryData::Deserialize(InputStream& is) { Fields(FieldReader(is), *this); }

}  // namespace vadrin::data
