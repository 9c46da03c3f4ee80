/*
 * Packs the state of a game into the binary slots of a save and lays it over a fresh game again.
 * Each Block pairs a writer with a reader, and the two must agree on every byte, as most data
 * carries neither names nor types. WriteBlocks runs the writers over one stream and cuts out each
 * block's share; ReadBlocks gives every reader a stream of its own. Blocks are found by their
 * slots, so the orders of writing and reading may differ. Readers expect the rows, the map, the
 * world and the effects to exist already, as ReadAndLink sees to.
 */
#include "game/saves/save_blocks.h"

#include "framework/core/exceptions.h"
#include "framework/core/stream_util.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/people/human.h"
#include "game/world/world_map.h"

namespace vadrin::main {

namespace {

using Game = AppData;

// ---- Lists. Their lengths are checked against what is left before anything is made.

int CheckedCount(int count, const InputStream& is, int leastBytes) {
    // Division instead of multiplication, so that a huge count can't overflow. With 40 bytes left
    // and 4 for each entry, 10 passes and 11 throws. A negative count throws as well, before it
    // could become the size of a list.
    if (count < 0 || count > is.Available() / leastBytes)
        throw EOFException("a list of " + std::to_string(count));
    return count;
}

// leastBytes is the smallest size that one entry can have. The count itself has been read by the
// time the rest is measured.
int ReadCount(InputStream& is, int leastBytes) {
    return CheckedCount(StreamUtil::ReadInt(is), is, leastBytes);
}

// Writes no length. The reader has to know it, or it must be written separately as in
// WriteShortList.
template <class List>
void WriteInts(OutputStream& os, const List& values) {
    for (int value : values) StreamUtil::WriteInt(os, value);
}

void ReadInts(InputStream& is, Ints& values) {
    // Reads as many numbers as values has room for, so the list must have its size beforehand.
    for (int& value : values) value = StreamUtil::ReadInt(is);
}

/// Counted in one byte.
void WriteShortList(OutputStream& os, const Ints& values) {
    // A list of 127 still fits into the byte. 128 throws here instead of being stored as a wrong
    // count, which would shift everything behind it.
    if (values.size() > INT8_MAX) ThrowIndex(values.Length(), INT8_MAX);
    StreamUtil::WriteByte(os, static_cast<int>(values.size()));
    WriteInts(os, values);
}

Ints ReadShortList(InputStream& is) {
    // A count byte of 3 needs at least 12 bytes after it.
    Ints values(CheckedCount(StreamUtil::ReadByte(is), is, sizeof(int32_t)));
    ReadInts(is, values);
    return values;
}

// ---- The blocks

struct Block {
    // The index into the bins of a record. Saves are found by it, so changing it for a block
    // breaks those already written.
    int slot;
    // Put before the message when reading the block fails.
    const char* name;
    // Plain function pointers: the lambdas given for them can't capture anything and get all they
    // need through their arguments.
    void (*write)(const Game& game, OutputStream& os);
    void (*read)(Game& game, InputStream& is);
};

// The table is a template argument, since a lambda that captured it wouldn't convert to a function
// pointer. No count is stored: reader and writer both go by the length of the table, so a row
// added to it makes older saves unreadable for that block, unlike items.
template <auto table>
constexpr Block Rows(int slot, const char* name) {
    return {slot, name,
            [](const Game& game, OutputStream& os) {
                for (const auto& row : game.*table) row.Serialize(os);
            },
            [](Game& game, InputStream& is) {
                for (auto& row : game.*table) row.Deserialize(is);
            }};
}

constexpr Block CHARACTERS = Rows<&Game::characters_>(Game::SAVEB_CHARAS, "characters");
constexpr Block MODELS = Rows<&Game::chipModels_>(Game::SAVEB_CHIP_MODELS, "models");
constexpr Block TERRITORIES = Rows<&Game::territoryData_>(Game::SAVEB_TERRITORIES, "territories");
constexpr Block SKILLS = Rows<&Game::skillData_>(Game::SAVEB_SKILLS, "skills");
constexpr Block LORDS = Rows<&Game::lordData_>(Game::SAVEB_LORD, "lords");

/// A row of the models tells of 127 pieces in hand at most. Here are their full numbers; older saves lack them.
constexpr Block IN_HAND{Game::SAVEB_WAITING, "pieces in hand",
                        [](const Game& game, OutputStream& os) {
                            for (const ChipModel& model : game.chipModels_) {
                                // The same test in the same order of rows on both sides tells
                                // which number belongs to which model.
                                if (model.Check(ChipModel::FLAG_UNIQUE))
                                    StreamUtil::WriteInt(os, model.haveNum_);
                            }
                        },
                        [](Game& game, InputStream& is) {
                            for (ChipModel& model : game.chipModels_) {
                                // In an older save the block is empty, nothing is available, and
                                // haveNum_ stays as the models' rows gave it. That is why this
                                // block is read after them.
                                if (model.Check(ChipModel::FLAG_UNIQUE) && is.Available() > 0)
                                    model.haveNum_ = StreamUtil::ReadInt(is);
                            }
                        }};

/// Counted, so that items may be added: those that a save doesn't know stay as in a new game.
constexpr Block ITEMS{Game::SAVEB_ITEMS, "items",
                      [](const Game& game, OutputStream& os) {
                          StreamUtil::WriteShort(os, game.itemData_.Length());
                          for (const ItemData& item : game.itemData_) item.Serialize(os);
                      },
                      [](Game& game, InputStream& is) {
                          // At least one byte is expected for each item.
                          const int count = CheckedCount(StreamUtil::ReadShort(is), is, 1);
                          for (ItemData& item : game.itemData_) {
                              // With 90 items in the save and 100 in the game, ids 0 to 89 are
                              // read and 90 to 99 keep what NewData gave them. This relies on ids
                              // that follow the order of the rows, with new items added at the
                              // end.
                              if (item.id_ < count) item.Deserialize(is);
                          }
                      }};

constexpr Block PEOPLE{Game::SAVEB_HUMANS, "people",
                       [](const Game& game, OutputStream& os) {
                           StreamUtil::WriteInt(os, game.allHumans_.Size());
                           for (const Ptr<Human> human : game.allHumans_) human->Serialize(os);
                       },
                       [](Game& game, InputStream& is) {
                           for (int left = ReadCount(is, 1); left > 0; --left) {
                               const auto human = MakeRef<Human>();
                               // The version is that of the loaded record, which save_ still
                               // holds, so that a person can be read in the format he was written
                               // in. He joins the game only after he has been read whole.
                               human->Deserialize(is,
                                                  game.save_->ints[Game::SAVEI_SAVEDATA_VERSION]);
                               game.AddHuman(human);
                           }
                       }};

// Reads into the map that ReadAndLink has already made from the shipped one.
constexpr Block MAP{Game::SAVEB_MAP, "map",
                    [](const Game& game, OutputStream& os) { game.map_->Serialize(os); },
                    [](Game& game, InputStream& is) { game.map_->Deserialize(is); }};

constexpr Block WORLD{Game::SAVEB_WORLD, "world",
                      [](const Game& game, OutputStream& os) { game.worldMap_->Serialize(os); },
                      [](Game& game, InputStream& is) { game.worldMap_->Deserialize(is); }};

// The fireworks are kept by effects_, which BeginSession makes anew for each session.
constexpr Block FIREWORKS{
    Game::SAVEB_FIREWORKS, "fireworks",
    [](const Game& game, OutputStream& os) { game.effects_->SerializeFireworks(os); },
    [](Game& game, InputStream& is) { game.effects_->DeserializeFireworks(is); }};

constexpr Block PARKED_SCRIPTS{Game::SAVEB_DELAY_EVENTS, "parked scripts",
                               [](const Game& game, OutputStream& os) {
                                   StreamUtil::WriteInt(os, game.delayEvents_.Size());
                                   for (const DelayEvent& parked : game.delayEvents_)
                                       parked.Serialize(os);
                               },
                               [](Game& game, InputStream& is) {
                                   // LEAST_BYTES gives a closer bound than one byte each, so a
                                   // false count is noticed earlier.
                                   for (int left = ReadCount(is, DelayEvent::LEAST_BYTES); left > 0;
                                        --left) {
                                       // An empty entry is added first and then filled in its
                                       // place in the list.
                                       game.delayEvents_.Add({});
                                       game.delayEvents_.LastElement().Deserialize(is);
                                   }
                               }};

/// The commands that the game queues, and whose operands a load checks.
bool IsReward(const Ints& line) {
    // The length is tested first, because an empty script has no command to look at.
    return line.Length() > 0 &&
           (line[0] == EventData::SCR_MONEY || line[0] == EventData::SCR_CHARACTER ||
            line[0] == EventData::SCR_SOLDIERUP);
}

/// A mere notice isn't worth telling after a load.
constexpr Block POPUP_SCRIPTS{
    Game::SAVEB_POPUP_BUFFER, "popup scripts",
    [](const Game& game, OutputStream& os) {
        StreamUtil::WriteInt(os, game.notices_.popupScriptBuffer_.Size());
        // All scripts are written, notices too; the choice is made on loading.
        for (const PopupScript& popup : game.notices_.popupScriptBuffer_) {
            WriteShortList(os, popup.script);
            StreamUtil::WriteInt(os, popup.id);
            StreamUtil::WriteString(os, popup.text);
        }
    },
    [](Game& game, InputStream& is) {
        for (int left = ReadCount(is, 1); left > 0; --left) {
            const Ints line = ReadShortList(is);
            const int id = StreamUtil::ReadInt(is);
            const std::string text = StreamUtil::ReadString(is).value_or("");
            // The entry has been read to its end before it is dropped, so the next one starts at
            // the right byte.
            if (IsReward(line)) game.AddPopupScriptBuffer(line, id, text);
        }
    }};

/// No village is given up for its books: what they lack stays 0.
constexpr Block REPORTS{Game::SAVEB_RECORD, "reports",
                        [](const Game& game, OutputStream& os) {
                            // Neither lengths nor terms are stored; the shape of recordReports_
                            // alone tells which amount is which.
                            for (const auto& term : game.recordReports_) {
                                for (const auto& amounts : term) {
                                    for (int64_t amount : amounts)
                                        StreamUtil::WriteLong(os, amount);
                                }
                            }
                        },
                        [](Game& game, InputStream& is) {
                            for (auto& term : game.recordReports_) {
                                for (auto& amounts : term) {
                                    for (int64_t& amount : amounts) {
                                        // A block that ends early isn't an error. From 20 bytes
                                        // two amounts of 8 are read, and the remaining 4 are too
                                        // few for a third.
                                        if (is.Available() >= int{sizeof amount})
                                            amount = StreamUtil::ReadLong(is);
                                    }
                                }
                            }
                        }};

constexpr Block WAR{
    Game::SAVEB_WAR, "war",
    [](const Game& game, OutputStream& os) {
        // The five numbers have to stand in the same order as the pointers in the reader below.
        WriteInts(os, std::array{game.warLord_, game.warMarchTimeMax_, game.warMarchTime_,
                                 game.warResultLord_, game.warResult_});
        WriteShortList(os, game.warBattleForce_);
    },
    [](Game& game, InputStream& is) {
        for (int* value : {&game.warLord_, &game.warMarchTimeMax_, &game.warMarchTime_,
                           &game.warResultLord_, &game.warResult_}) {
            *value = StreamUtil::ReadInt(is);
        }
        game.warBattleForce_ = ReadShortList(is);
    }};

// No count is stored, so technology_ must have the same length when written and when read.
constexpr Block TECHNOLOGY{
    Game::SAVEB_TECHNOLOGY, "technology",
    [](const Game& game, OutputStream& os) { WriteInts(os, game.technology_); },
    [](Game& game, InputStream& is) { ReadInts(is, game.technology_); }};

constexpr Block LORD_EVENTS{Game::SAVEB_LORD_EVENTS, "lords' events",
                            [](const Game& game, OutputStream& os) {
                                StreamUtil::WriteShort(os, game.lordEvents_.Size());
                                WriteInts(os, game.lordEvents_);
                                StreamUtil::WriteInt(os, game.lordEventWait_);
                            },
                            [](Game& game, InputStream& is) {
                                // The bound covers the list alone; the wait is read after it, and
                                // a wrong count would put it at the wrong place.
                                const int count =
                                    CheckedCount(StreamUtil::ReadShort(is), is, sizeof(int32_t));
                                for (int i = 0; i < count; ++i)
                                    game.lordEvents_.Add(StreamUtil::ReadInt(is));
                                game.lordEventWait_ = StreamUtil::ReadInt(is);
                            }};

constexpr Block POLLING{Game::SAVEB_CHECKSCRIPT, "conditions",
                        [](const Game& game, OutputStream& os) {
                            StreamUtil::WriteInt(os, game.checkScriptWait_);
                            WriteInts(os, game.checkScriptIndex_);
                        },
                        [](Game& game, InputStream& is) {
                            // The wait comes first, then as many indices as checkScriptIndex_
                            // holds by then.
                            game.checkScriptWait_ = StreamUtil::ReadInt(is);
                            ReadInts(is, game.checkScriptIndex_);
                        }};

/// A place for texts that blocks share. None does.
constexpr Block TEXTS{Game::SAVEB_STRTBLE, "texts",
                      [](const Game&, OutputStream& os) { StreamUtil::WriteInt(os, 0); },
                      [](Game&, InputStream& is) { StreamUtil::ReadArray<std::string>(is); }};

// ---- Their order

/// With the number that a failed save tells the player, and he us.
constexpr struct {
    // A reference to the constant above, so each block is described in one place only.
    const Block& block;
    // Several blocks may share a number: 27 means one of five. It is what saveLine_ holds while
    // the block is written.
    int saveLine;
} WRITE_ORDER[] = {{POPUP_SCRIPTS, 2}, {CHARACTERS, 11}, {PEOPLE, 15},      {PARKED_SCRIPTS, 15},
                   {REPORTS, 24},      {MODELS, 25},     {ITEMS, 26},       {TERRITORIES, 27},
                   {SKILLS, 27},       {LORDS, 27},      {LORD_EVENTS, 27}, {POLLING, 27},
                   {MAP, 28},          {WAR, 29},        {WORLD, 29},       {FIREWORKS, 29},
                   {TECHNOLOGY, 29},   {TEXTS, 29},      {IN_HAND, 29}};

/// People need their characters, the map its models and territories, the world its lords.
constexpr const Block* READ_ORDER[] = {
    &TEXTS,      &POPUP_SCRIPTS, &CHARACTERS, &PEOPLE,      &PARKED_SCRIPTS,
    &REPORTS,    &MODELS,        &ITEMS,      &TERRITORIES, &SKILLS,
    &LORDS,      &MAP,           &WAR,        &WORLD,       &FIREWORKS,
    &TECHNOLOGY, &LORD_EVENTS,   &POLLING,    &IN_HAND};
// Catches a block that was added to one order and forgotten in the other. It compares only the
// counts, not which blocks they name.
static_assert(std::size(READ_ORDER) == std::size(WRITE_ORDER));

}  // namespace

void WriteBlocks(AppData& game, Property& record) {
    OutputStream os;  // one for all: it grows but once
    for (const auto& [block, saveLine] : WRITE_ORDER) {
        // Set before the block is written, so that the number points at the block in which an
        // exception arose.
        game.saveLine_ = saveLine;
        const int begin = os.Size();
        block.write(game, os);
        // Each block is the part that was added since begin. If the first one takes 4 bytes and
        // the next 300, that one begins at 4 and is cut out of the 304 there are by then.
        record.bins[block.slot] = os.ToByteArray(begin, os.Size() - begin);
    }
}

void ReadBlocks(AppData& game) {
    // Takes the blocks out of save_ and leaves empty ones, so the session doesn't carry the packed
    // data along with the unpacked, and CopyGame doesn't copy it.
    auto blocks = std::exchange(game.save_->bins, Game::defSaveB_);
    for (const Block* block : READ_ORDER) {
        try {
            // A slot without a value is read as an empty stream, and each reader decides whether
            // that will do.
            ByteArrayInputStream is(std::move(blocks[block->slot]).value_or(Bytes()));
            block->read(game, is);
        } catch (const std::exception& error) {
            // Catches what any reader throws, standard exceptions included, and names the block in
            // front: a false count among the items reads like "items: a list of 5000".
            throw IllegalFileException(block->name + (": " + std::string(error.what())));
        }
    }
}

}  // namespace vadrin::main
