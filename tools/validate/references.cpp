// References: every number that means a row, a picture or an animation finds it.
#include "tools/validate/checks.h"

namespace vadrin::validate {

using tables::Split;

namespace {

// Finds out whether the numbers that refer to something have a target. CheckReferences makes one
// object for all tables and hands it each row of the columns that have a refers text. Check lets
// Values pick out the numbers of a cell that are references, as opposed to amounts, and asks
// Exists about each; the form of the refers text decides whether that looks for a row, a series,
// an image or a frame of an animation. The series are gathered at construction, since they have no
// table of their own.
class References {
public:
    References(const Data& data, Findings& findings) : data_(data), findings_(findings) {
        for (const auto& row : data["charas.txt"].Rows())
            series_.insert(data["charas.txt"].Int(row, "series"));
    }

    void Check(const Table& table, const Table::Row& row, const Column& column) {
        Ints values = Values(table, row, column);
        // The set drops repeated numbers, so a missing row that a list names twice gives one
        // finding. -1 means no reference.
        for (int value : std::set<int>(values.begin(), values.end()))
            if (value != -1 && !Exists(table, row, column.refers, value))
                findings_.Add("reference", table.Where(row, column.name),
                              "there is no " + column.refers + " " + std::to_string(value));
    }

private:
    // In pairs and in lists whose first number alone refers, the others are amounts.
    static Ints Values(const Table& table, const Table::Row& row, const Column& column) {
        if (column.name == "equipSpecial") {  // {1, animal}
            Ints special = table.List(row, column.name);
            return special.size() == 2 && special[0] == 1 ? Ints{special[1]} : Ints{};
        }
        // The column data holds a reference only in rows of type 8 or 9.
        if (column.name == "data" && (table.Int(row, "type") < 8 || table.Int(row, "type") > 9))
            return {};
        if (column.type == "int") return {table.Int(row, column.name)};
        bool firstOnly = column.range.find("first =") != std::string::npos || column.name == "data";
        if (column.type == "ints") {
            Ints list = table.List(row, column.name);
            // Only ever shortens: {12,3,3} becomes {12}. Resizing an empty list to 1 would add a
            // 0, which would then be looked up as if it stood in the data.
            if (firstOnly && list.size() > 1) list.resize(1);
            return list;
        }
        Ints values;
        for (const Ints& list : table.List2(row, column.name)) {
            if (list.empty()) continue;
            // The reference is the second number in rotate, each number in moveMapFrames, and the
            // first in the other columns of this type.
            if (column.name == "rotate") values.push_back(list[1]);
            else if (column.name == "moveMapFrames")
                values.insert(values.end(), list.begin(), list.end());
            else if (column.type == "ints2") values.push_back(list[0]);
        }
        return values;
    }

    // An unknown set or sprite has 0 frames, so callers need no separate test for a missing
    // animation.
    int Frames(const std::string& set, int sprite) const {
        auto found = data_.pictures.frames.find(set);
        if (found == data_.pictures.frames.end()) return 0;
        auto frames = found->second.find(sprite);
        return frames == found->second.end() ? 0 : frames->second;
    }
    bool Image(const std::string& set, int number) const {
        auto found = data_.pictures.images.find(set);
        return found != data_.pictures.images.end() && found->second.contains(number);
    }

    bool Exists(const Table& table, const Table::Row& row, const std::string& refers,
                int value) const {
        static const char* const CHIP_SETS[] = {"chip", "season_chip"};
        static const char* const PARTS[] = {"arms", "helm", "armor", "leg"};
        if (refers.empty() || refers == "world cell" || refers.starts_with("body.seb")) return true;
        if (refers == "charas.series") return series_.contains(value);
        // The thousands choose the set and the rest the sprite: 1234 is sprite 234 of season_chip.
        // Testing the bounds first keeps the index within the two sets.
        if (refers == "chip.seb|season_chip.seb")
            return value >= 0 && value < 2000 && Frames(CHIP_SETS[value / 1000], value % 1000) > 0;
        if (refers == "seb.frame") {
            // The remainder by 2 folds higher thousands back onto the two sets: 2005 is sprite 5
            // of chip. Frames count from 0, so with 4 of them 3 is the last that exists.
            int seb = table.Int(row, "seb");
            return value < Frames(CHIP_SETS[seb / 1000 % 2], seb % 1000);
        }
        if (refers == "body.img+50") return Image("body", value + 50);
        if (refers == "gadget.seb") return Frames("gadget", value) > 0;
        if (refers == "equip_action.seb") return Frames("flight", value) > 0;
        if (refers == "equip_action.img") return Image("flight", value);
        if (refers.starts_with("equip_action.part"))
            return Image(std::string("equip_action.") + PARTS[table.Int(row, "resource") & 3],
                         value);
        // General forms come after the special names, because "seb.frame" would otherwise be taken
        // apart like the last form. "items.id" asks the table items.txt; "com.seb20.frame" loses
        // the three letters "seb" and asks for sprite 20 of com.
        std::vector<std::string> parts = Split(refers, '.');
        if (parts.back() == "id") return data_[parts[0] + ".txt"].Has(value);
        if (parts.back() == "img") return Image(parts[0], value);
        bool ok = false;  // com.seb20.frame
        return value < Frames(parts[0], tables::ToNumber(parts[1].substr(3), ok));
    }

    const Data& data_;
    Findings& findings_;
    std::set<int> series_;
};

}  // namespace

void CheckReferences(const Data& data, const Rules& rules, Findings& findings) {
    References references(data, findings);
    for (const auto& [name, columns] : rules.Tables()) {
        if (columns[0].type == "record") continue;
        for (const Column& column : columns) {
            // Scripts are left out here; CheckScripts looks up their numbers by the operands of
            // each command.
            if (column.refers.empty() || column.type == "script") continue;
            for (const Table::Row& row : data[name].Rows())
                references.Check(data[name], row, column);
        }
    }
}

}  // namespace vadrin::validate
