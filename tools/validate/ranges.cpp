// Ranges. The column "range" of columns.tsv holds terms joined by ";" that must all be true. What is said there
// in words, because it depends on other columns, is checked by CheckWords.
#include <algorithm>

#include "tools/validate/checks.h"

namespace vadrin::validate {

using tables::Split;

namespace {

// "3", "0..5", "1..", "{0,1,2}", "-1|10.."
bool Fits(int value, const std::string& range) {
    // The text must not be empty, because front() reads its first sign. The callers ask IsRange
    // first, which refuses an empty one.
    if (range.front() == '{') {
        Ints allowed;
        ReadInts(range.substr(1, range.size() - 2), allowed);
        return std::find(allowed.begin(), allowed.end(), value) != allowed.end();
    }
    // One matching part is enough. For "-1|10.." the value 12 fails the first part and passes the
    // second, which has no upper end; 4 fails both.
    for (const std::string& part : Split(range, '|')) {
        size_t dots = part.find("..");
        bool ok = true;
        // Without dots, substr takes the whole part, so low is then the single number that the
        // value must equal.
        int low = tables::ToNumber(part.substr(0, dots), ok);
        if (!ok) return true;  // a name: the check of references looks at it
        if (dots == std::string::npos ? value == low : value >= low) {
            if (dots == std::string::npos || dots + 2 == part.size()) return true;
            if (value <= tables::ToNumber(part.substr(dots + 2), ok)) return true;
        }
    }
    return false;
}

// Looks only at the signs, not at their order. A letter, a blank or "=" makes the text no range,
// and the callers then let the value pass.
bool IsRange(const std::string& text) {
    return !text.empty() && text.find_first_not_of("-0123456789.|{},") == std::string::npos;
}

// The elements of "{items.id,1..}": commas inside inner braces don't part them.
std::vector<std::string> Elements(const std::string& braces) {
    // Begins with one empty element that the signs are added to, so the result is never empty.
    // "{items.id,{1,2},1..}" becomes "items.id", "{1,2}" and "1..".
    std::vector<std::string> elements(1);
    int depth = 0;
    for (char c : braces.substr(1, braces.size() - 2)) {
        depth += (c == '{') - (c == '}');
        if (c == ',' && depth == 0) elements.emplace_back();
        else elements.back() += c;
    }
    return elements;
}

// Tests one table, row by row. The object must live as long as the loop over the rows, because
// seen_ collects the values of unique columns; a new table needs a new object, or equal numbers in
// two tables would clash.
class Ranges {
public:
    Ranges(const Table& table, Findings& findings) : table_(table), findings_(findings) {}

    void Check(const Table::Row& row, const Column& column) {
        // Goes on after a term that fails, so one cell can give several findings.
        for (const std::string& term : Split(column.range, ';'))
            if (!term.empty() && !Holds(row, column, term))
                findings_.Add(
                    "range", table_.Where(row, column.name),
                    "\"" + table_.Text(row, column.name) + "\" is outside \"" + term + "\"");
    }

private:
    bool Holds(const Table::Row& row, const Column& column, const std::string& term) {
        // Cuts at the first blank: "len 0 or 3" gives "len" and "0 or 3". A term without a blank
        // is all first, and rest stays empty.
        std::string first = term.substr(0, term.find(' '));
        std::string rest = first == term ? "" : term.substr(first.size() + 1);
        // The type of the column decides which terms have a meaning. Text knows only "len>=1", and
        // types that aren't named here always pass.
        if (column.type == "int") return HoldsInt(row, column, term, first, rest);
        if (column.type == "text")
            return term != "len>=1" || !table_.Text(row, column.name).empty();
        if (column.type == "ints") return HoldsList(table_.List(row, column.name), first, rest);
        if (column.type == "ints2") return HoldsLists(table_.List2(row, column.name), first, rest);
        return true;
    }

    bool HoldsInt(const Table::Row& row, const Column& column, const std::string& term,
                  const std::string& first, const std::string& rest) {
        int value = table_.Int(row, column.name);
        // insert tells whether the value is new, so the first row with a number passes and each
        // later one is reported. The column is part of the key; two unique columns may use the
        // same number.
        if (term == "unique") return seen_.insert({column.name, value}).second;
        if (first == "bits") {
            int bits = 0;
            bool ok = false;
            // Joins the named bits to a mask: "bits 1 2 8" gives 11. A value of 9 passes, while 4
            // has a bit outside the mask and fails.
            for (const std::string& bit : tables::Words(rest))
                if (bit == "..") bits |= 2097151;  // all up to the last one named
                else bits |= tables::ToNumber(bit, ok);
            return (value & ~bits) == 0;
        }
        // A term in words counts as true here.
        return !IsRange(term) || Fits(value, term);
    }

    static bool HoldsLength(int length, const std::string& term, const std::string& rest) {
        // An empty list always passes this form. Only the last sign of the rest is read, so the
        // other length must be a single digit.
        if (term == "len") return length == 0 || length == rest.back() - '0';  // "len 0 or 3"
        bool ok = false;
        if (term.starts_with("len=")) return length == tables::ToNumber(term.substr(4), ok);
        if (term.starts_with("len<=")) return length <= tables::ToNumber(term.substr(5), ok);
        if (term.starts_with("len>=")) return length >= tables::ToNumber(term.substr(5), ok);
        return true;
    }

    static bool HoldsList(const Ints& list, const std::string& first, const std::string& rest) {
        // A length "for" certain rows depends on other columns, which this function doesn't see,
        // so it passes.
        if (first.starts_with("len"))
            return rest.starts_with("for") ||
                   HoldsLength(static_cast<int>(list.size()), first, rest);
        // An empty list has no first number and passes; the same goes for "each", whose loop then
        // has nothing to do. If length matters, it needs a term of its own.
        if (first == "first" && IsRange(rest)) return list.empty() || Fits(list[0], rest);
        if (first == "each" && IsRange(rest))
            for (int value : list)
                if (!Fits(value, rest)) return false;
        return true;
    }

    static bool HoldsLists(const Lists& lists, const std::string& first, const std::string& rest) {
        if (first != "pair") return true;
        std::vector<std::string> elements = Elements(rest);
        // Each inner list must have as many numbers as the term has elements. With
        // "{items.id,1..}" the list {7,0} fails because 0 is below 1, and {7} fails by its length.
        // The name items.id is no range, so the 7 isn't tested here. A column without any inner
        // list passes.
        for (const Ints& list : lists) {
            if (list.size() != elements.size()) return false;
            for (size_t i = 0; i < list.size(); ++i)
                if (IsRange(elements[i]) && !Fits(list[i], elements[i])) return false;
        }
        return true;
    }

    const Table& table_;
    Findings& findings_;
    std::set<std::pair<std::string, int>> seen_;
};

// What columns.tsv says in words.
class WordRanges {
public:
    WordRanges(const Data& data, Findings& findings) : data_(data), findings_(findings) {}

    void Items() {
        const Table& t = data_["items.txt"];
        for (const auto& row : t.Rows()) {
            int category = t.Int(row, "category"), arms = t.Int(row, "armsType");
            // Categories 1 to 4 are worn and 7 is goods; most rules below start with "not this
            // category, or ...", so that rows they don't concern pass.
            bool worn = category >= 1 && category <= 4, goods = category == 7;
            Ints strike = t.List(row, "strikeMotionRatio"), special = t.List(row, "equipSpecial");
            int sum = 0;
            // The sum catches three chances that are all 0, which the length alone would let
            // through.
            for (int chance : strike) sum += chance;
            size_t materials = t.List2(row, "productMaterial").size();
            Need(t, row, "category", !worn || row.id <= LAST_WORN,
                 "a saved game keeps what is worn only up to row 127");
            const bool animal = special.size() == 2 && special[0] == 1,
                       known = t.Int(row, "flag") & 1;
            // Bit 1 of the flag is allowed on goods only together with bit 16, and never on an
            // item that brings an animal: goods with flag 17 pass, goods with flag 1 are reported.
            Need(t, row, "flag", !known || (!animal && (!goods || (t.Int(row, "flag") & 16))),
                 "opens a window while a game is set up");
            Need(t, row, "strikeMotionRatio", category != 1 || (strike.size() == 3 && sum > 0),
                 "a weapon needs three chances");
            // Comparing two truths reports both directions: a reach of 3 on armsType 1, and a
            // reach of 0 on armsType 3.
            Need(t, row, "targetReach", (t.Int(row, "targetReach") > 0) == (arms == 3 || arms == 4),
                 "only bows and guns have a reach");
            Need(t, row, "equipStatus", !worn || t.List(row, "equipStatus").size() >= 6,
                 "what is worn adds to six values");
            Need(t, row, "equipSpecial",
                 category != 4 || (special.size() == 2 && special[0] >= 0 && special[0] <= 2),
                 "a special item has a kind, 0 to 2, and a value");
            Need(t, row, "productMaterial", !goods || (materials >= 1 && materials <= 2),
                 "goods take one or two materials");
            Need(t, row, "saleFacility", !goods || !t.List(row, "saleFacility").empty(),
                 "no shop sells these goods");
            // The first line must be command 11 with at least one number after it. The test for an
            // empty list has to come first, since purchase[0] doesn't exist then.
            Lists purchase = t.List2(row, "purchaseScript");
            Need(t, row, "purchaseScript",
                 category != 8 ||
                     (!purchase.empty() && purchase[0].size() >= 2 && purchase[0][0] == 11),
                 "begins with the plans of the building");
        }
    }

    void Others() {
        const Table& people = data_["charas.txt"];
        for (const auto& row : people.Rows()) {
            Lists status = people.List2(row, "statusDefinition");
            // The loop keeps ok false once a pair has failed, and checks the size before it reads
            // both numbers. {10,10} passes: the end may equal the start.
            bool ok = status.size() == 6;
            for (const Ints& value : status)
                ok = ok && value.size() == 2 && 0 <= value[0] && value[0] <= value[1] &&
                     value[1] <= 32767;
            Need(people, row, "statusDefinition", ok, "six pairs of a start and a higher end");
            Need(people, row, "ratioValue",
                 people.Int(row, "series") < 0 || people.Int(row, "ratioValue") >= 1,
                 "a soldier costs strength");
            Need(people, row, "type", people.Int(row, "type") != 0 || row.id <= LAST_VILLAGER,
                 "villagers above row 255 can't be given a place in the army");
        }
        const Table& lords = data_["lords.txt"];
        for (const auto& row : lords.Rows()) {
            Ints power = lords.List(row, "powerDefine");
            Need(lords, row, "powerDefine",
                 power.size() == 4 && 0 <= power[0] && power[0] <= power[1] && power[1] <= 9999 &&
                     power[2] >= 1,
                 "start, end, length and bend");
            Need(lords, row, "winItems", lords.List2(row, "winItems").size() <= 3,
                 "at most three rewards");
        }
        const Table& skills = data_["skills.txt"];
        for (const auto& row : skills.Rows())
            Need(skills, row, "type", skills.Int(row, "type") != 13, "13 has no meaning");
        for (const auto& row : skills.Rows()) {
            const int type = skills.Int(row, "type");
            // Type 7 needs bits 2 and 4, types 8 to 11 and 14 need bit 2, others nothing. Type 9
            // with flag 4 fails, since 4 & 2 is 0; with needed 0 the test always holds.
            const int needed = type == 7 ? 6 : (type > 7 && type < 12) || type == 14 ? 2 : 0;
            Need(skills, row, "flag", (skills.Int(row, "flag") & needed) == needed,
                 "a tactic works for the whole corps");
        }
        const Table& images = data_["equipimages.txt"];
        for (const auto& row : images.Rows())
            Need(images, row, "replace",
                 images.Int(row, "resource") != 1 || images.Int(row, "replace") == 0,
                 "headgear that replaces hides the face");
        const Table& objects = data_["stageobjects.txt"];
        for (const auto& row : objects.Rows()) {
            int lines = objects.Int(row, "lines");
            Need(objects, row, "lines", objects.Int(row, "type") != 0 || lines == 3 || lines == 5,
                 "a ground has 3 or 5 lines");
        }
    }

private:
    static constexpr int LAST_WORN = 127, LAST_VILLAGER = 255;

    // The condition is worked out before the call, for each row, even one that the rule doesn't
    // concern. An expression that reads into a list must therefore check its length itself.
    void Need(const Table& table, const Table::Row& row, const char* column, bool holds,
              const char* reason) {
        if (!holds) findings_.Add("range", table.Where(row, column), reason);
    }

    const Data& data_;
    Findings& findings_;
};

}  // namespace

void CheckRanges(const Data& data, const Rules& rules, Findings& findings) {
    // Tables of records are passed over. Each other table gets its own Ranges; the rules in words
    // follow once at the end, because they pick their tables by name.
    for (const auto& [name, columns] : rules.Tables()) {
        if (columns[0].type == "record") continue;
        const Table& table = data[name];
        Ranges ranges(table, findings);
        for (const Table::Row& row : table.Rows())
            for (const Column& column : columns) ranges.Check(row, column);
    }
    WordRanges words(data, findings);
    words.Items();
    words.Others();
}

}  // namespace vadrin::validate
