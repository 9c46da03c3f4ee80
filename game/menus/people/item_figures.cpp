/*
 * Draws the band at the bottom of an equipment box: ruled lines, the kind of item on the left and
 * its bonuses on the right. ListBonuses turns the item's non-zero values into names and texts, and
 * DrawEquipItemSpeck measures them and places each in a field of its own. Few bonuses get wide
 * fields, many share the width more tightly.
 */
#include "game/menus/people/item_figures.h"

#include "framework/render/graphics_scopes.h"
#include "game/menus/people/person_figures.h"
#include "game/state/app_data.h"
#include "game/toolkit/pen.h"

namespace vadrin::form {
namespace {

constexpr int KIND_WIDTH = 40;
constexpr int ROOMY_FIELDS = 2;  // more bonuses than these have to move together

// name only borrows from a table or a literal, which must outlive the list. text is built on the
// spot and owned.
struct Bonus {
    std::string_view name;
    std::string text;
    bool loss;
};

const std::string& GetKind(const ItemData& item) {
    return item.category_ == ItemData::CATEGORY_ARMS ? ItemData::ARMSTYPENAME[item.armsType_]
                                                     : ItemData::CATEGORYNAMES[item.category_];
}

Vector<Bonus> ListBonuses(const ItemData& item) {
    const bool guards =
        item.category_ == ItemData::CATEGORY_HELM || item.category_ == ItemData::CATEGORY_ARMOR;
    const Ints& order = guards ? ItemData::EQUIPARMOR_STATUS : ItemData::EQUIPARMS_STATUS;
    const auto count = (item.throwOffense_ != 0) +
                       std::ranges::count_if(
                           order, [&item](int status) { return item.equipStatus_[status] != 0; });
    const auto& names =
        count > ROOMY_FIELDS ? Character::STATUSNAME_OMIT2 : Character::STATUSNAME_2CHARA;

    Vector<Bonus> bonuses;
    if (item.throwOffense_ != 0) bonuses.Add({"威力", std::to_string(item.throwOffense_), false});
    if (item.category_ == ItemData::CATEGORY_SPECIAL &&
        item.equipSpecial_[0] == ItemData::EQUIPSPECIAL_HEAL) {
        const std::string percent = FormatBonus(item.equipSpecial_[1]) + "%";
        bonuses.Add({names[Character::STATUS_HP], percent, false});
    }
    for (int status : order) {
        const int value = item.equipStatus_[status];
        if (value != 0) bonuses.Add({names[status], FormatBonus(value), value < 0});
    }
    return bonuses;
}

}  // namespace

// std::to_string brings its own minus, and 0 stays without a sign.
std::string FormatBonus(int value) { return (value > 0 ? "+" : "") + std::to_string(value); }

void DrawEquipItemSpeck(Graphics& g, const MyFormBase::Window& wnd, int y) {
    const int left = wnd[MyFormBase::WNDRET_BOX_LEFT], right = wnd[MyFormBase::WNDRET_BOX_RIGHT];
    g.DrawLine(left + 2, y, right - 3, y, 1, AppData::COLOR_RULED_LINE);
    g.DrawLine(left + KIND_WIDTH, y, left + KIND_WIDTH, wnd[MyFormBase::WNDRET_BOX_BOTTOM] - 3, 1,
               AppData::COLOR_RULED_LINE);
}

void DrawEquipItemSpeck(Graphics& g, const MyFormBase::Window& wnd, int y, const ItemData& item) {
    DrawEquipItemSpeck(g, wnd, y);
    const int left = wnd[MyFormBase::WNDRET_BOX_LEFT], right = wnd[MyFormBase::WNDRET_BOX_RIGHT];
    const Pen label(g, Pen::LABEL, Pen::SMALL);
    if (item.CheckEquip()) label.Center(GetKind(item), left + 22, y + 4, KIND_WIDTH - 6);

    const Vector<Bonus> bonuses = ListBonuses(item);
    const bool roomy = bonuses.Size() <= ROOMY_FIELDS;
    const FontScope font(g, roomy ? Font::SIZE_SMALL : 10);
    const int lineY = y + (roomy || !MyFormBase::Jp() ? 4 : 5);
    for (int i = 0; i < bonuses.Size(); ++i) {
        const Bonus& bonus = bonuses.ElementAt(i);
        // Up to two bonuses still divide the width by two, so a lone one keeps to the first field.
        // Beyond that the divisor is their number.
        const auto [from, to] =
            roomy ? AppData::GetEvenlyDivisionArea(left + 54, right - 15, 20, i, ROOMY_FIELDS)
                  : AppData::GetEvenlyDivisionArea(left + 44, right - 5, 5, i, bonuses.Size());
        const TextFormat format(Pen::SMALL);
        const int nameWidth = to - from - g.StringWidth(format, bonus.text) - 1;
        label.Left(bonus.name, from, lineY, nameWidth);
        const int slack = nameWidth - g.StringWidth(format, bonus.name);
        int end = to;
        // In a field 30 wide with a number of 12, the name may take 17; if it needs 10, slack is 7
        // and the number moves 7 to the left, one pixel behind the name.
        if (!roomy && slack > 0) end -= slack;  // in a crowd, a number stays with its name
        // A Japanese name 3 pixels too long has slack -3, and its number moves 2 + 3 = 5 to the
        // right, past the end of the field.
        if (MyFormBase::Jp() && slack < 2) end += 2 - slack;  // Japanese names don't shrink
        label.In(bonus.loss ? Pen::WARNING : Pen::VALUE).Right(bonus.text, end, lineY);
    }
}

}  // namespace vadrin::form
