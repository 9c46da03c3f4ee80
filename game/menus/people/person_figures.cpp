/*
 * Drawing helpers shared by the windows of people: figures standing or practising, levels,
 * labelled gauges and the line about a skill. They keep no state between calls. Position, frame
 * and character come from the caller, so an animation runs at the pace of the caller's counter.
 * The larger helpers build on the smaller ones: the status gauge takes its name from the label
 * table and prints its number through the common value drawing. The language chosen decides widths
 * and which table of labels is used.
 */
#include "game/menus/people/person_figures.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/state/app_data.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/gauges.h"
#include "game/toolkit/pen.h"
#include "game/village/people/human.h"

namespace vadrin::form {

// The pet is drawn first, 12 pixels to the left and 2 lower, so that the owner covers it where
// they overlap. Without a pet just the owner is drawn.
void DrawWithPet(Graphics& g, int x, int y, const Character& chara, int ticks) {
    if (const Ptr<Character> pet = chara.GetPet()) {
        // looks to the left, or the owner would hide its face
        const int seb = AppData::GetEquipSeb(*pet, AppData::RESBODY_B_SWORD_R);
        DrawHuman(g, x - 12, y + 2, AppData::GetRotateBody(seb, Human::DIR_LEFT),
                  Game().GetBodyFrame(*pet, AppData::MOTION_READY, ticks, false,
                                      MotionData::POSTURE_STAND),
                  pet->id_);
    }
    DrawFigure(g, x, y, chara, ticks, AppData::MOTION_READY);
}

// Frames 0 to 35 play the 12-frame stroke three times: frame 30 gives tick 6. From frame 36 on the
// tick stays at 100, so the figure rests however long the caller goes on counting.
void DrawPractising(Graphics& g, int x, int y, const Character& chara, int frame) {
    constexpr int STROKE = 12, STROKES = 3, AT_REST = 100;
    const int ticks = frame < STROKES * STROKE ? frame % STROKE : AT_REST;
    DrawFigure(g, x, y, chara, ticks, AppData::MOTION_SLASH_HEAD);
}

// The frame itself is the gauge's value, out of 40, for the first 50 frames. Then the word slides
// up by one pixel a frame: it is drawn at y + 12 in frame 50 and reaches y in frame 62.
void DrawPracticeGauge(Graphics& g, const Pen& done, int left, int width, int center, int y,
                       int frame) {
    constexpr int FULL = 40, DONE = 50, LINE = 12;
    if (frame < DONE) return DrawRankingGauge(g, left, y, width, frame, FULL, 0);
    const ClipScope clip(g, 0, y, 240, LINE);
    done.Center("完了", center, y + std::max(LINE - (frame - DONE), 0));
}

void DrawLevel(Graphics& g, int left, int right, int y, int level) {
    Game().resCom_->DrawSeb(g, left, y, AppData::RESCOM_SEB_LEVEL);
    DrawNumImage(g, AppData::RESCOM_SEB_NUM2, level, right, y, 0, Graphics::ANCHOR_RIGHT);
}

void DrawShopkeeper(Graphics& g, int x, int y) {
    DrawResident(g, x, y, 1, 1, Game().characters_[AppData::CHARA_SHOP]->talk_);
}

void DrawValue(Graphics& g, int32_t color, const std::string& digits, int right, int y) {
    const FontScope small(g, 10);
    g.DrawString(digits, right, y + 1, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP, color);
}

// The label takes 26 pixels and the number 22; the gauge gets what remains. Between 115 and 205 it
// starts at 141 and is 42 wide.
void DrawStatusGauge(Graphics& g, int left, int right, int y, const Character& chara, int status) {
    constexpr int LABEL_WIDTH = 26, NUMBER_WIDTH = 22;
    constexpr int GAUGE_OF_WAR = 1, GAUGE_OF_BODY = 2;
    const int value = chara.GetStatus(status);
    const Pen label(g, Pen::LABEL, Pen::SMALL);
    label.Left(GetStatusLabel(status), left, y, LABEL_WIDTH - 1);
    // The choice of gauge compares status numbers, so it depends on the values of war standing
    // from STATUS_OFFENSE on.
    DrawRankingGauge(g, left + LABEL_WIDTH, y + 2, right - left - LABEL_WIDTH - NUMBER_WIDTH, value,
                     Character::STATUSMAX[status],
                     status >= Character::STATUS_OFFENSE ? GAUGE_OF_WAR : GAUGE_OF_BODY);
    DrawValue(g, Pen::VALUE, std::to_string(value), right, y);
}

void DrawSkillHint(Graphics& g, const MyFormBase::Window& wnd, const SkillData& skill) {
    const int left = wnd[MyFormBase::WNDRET_BOX_LEFT], right = wnd[MyFormBase::WNDRET_RIGHT] - 4;
    const int y = MyFormBase::GetBoxFooterY(wnd[MyFormBase::WNDRET_BOX_BOTTOM]);
    const int textLeft = left + (MyFormBase::Jp() ? 28 : 42);
    const Pen label(g, Pen::LABEL, Pen::SMALL);
    label.Left(skill.Check(SkillData::FLAG_FORCE) ? "部隊" : "個人", left, y, textLeft - left - 2);
    label.In(Pen::VALUE).Center(skill.explain_, (textLeft + right) / 2, y, right - textLeft);
}

const std::string& GetStatusLabel(int status) {
    return (MyFormBase::Jp() ? Character::STATUSNAME_2CHARA : Character::STATUSNAME_OMIT2)[status];
}

// Both tables outlive the call, so the reference may be kept. The abbreviated one has four entries
// and nothing checks the index: a row that is no slot must be sorted out by the caller.
const std::string& GetSlotLetter(int slot) {
    // The blanks give these two a translation of their own, shorter than that of the shop's tabs
    static const Array<std::string> abbreviated{"武", " 頭", " 体", "特"};
    return (MyFormBase::Jp() ? Character::EQUIPNAME_OMIT : abbreviated)[slot];
}

}  // namespace vadrin::form
