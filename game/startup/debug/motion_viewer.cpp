/*
 * Turns keys into changes of one fighter, and his state back into rows of text. Each row is a
 * Choice, a list with an index, filled once in the constructor; the stage holds those for motions
 * itself, because they change with what he wears. A change of character makes a new stage and then
 * sets the indices to what that character has on. Update handles the keys before it lets the stage
 * advance, so a change shows in the same frame.
 */
#include "game/startup/debug/motion_viewer.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "framework/text/language.h"

namespace vadrin::form {

namespace {

constexpr int NOTHING = -1;
constexpr char NO_NAME[] = "----";

bool CanFight(const Character& chara) {
    // The size is asked before the first image is read; who has no image there has no clothes of
    // his own to show.
    return chara.type_ != Character::TYPE_ANIMAL && chara.GetStatus(Character::STATUS_HP) > 0 &&
           chara.equipImages_.size() > 0 && chara.equipImages_[0] != NOTHING;
}

std::string PositionIn(const MotionStage::Choice& choice) {
    return Position(choice.index, choice.list.Size());
}

}  // namespace

MotionViewer::MotionViewer() {
    for (const Character& chara : Game().characters_) {
        if (CanFight(chara)) charas_.list.Add(chara.id_);
    }
    // Stands first in each list, so Choose also falls back to it for an item that isn't listed.
    for (Choice& equips : equips_) equips.list.Add(NOTHING);
    for (const ItemData& item : Game().itemData_) {
        if (const int position = item.GetEquipPosition(); position != -1)
            equips_.at(position).list.Add(item.id_);
    }
    // Before the character is set up, which looks for his head and clothes in these lists. Without
    // any fighter stage_ stays null, and IsEmpty keeps the page from opening.
    ListParts();
    if (!charas_.list.IsEmpty()) ChangeActionCharacter();
}

void MotionViewer::ListParts() {
    const AppData& game = Game();
    for (int head = 0; head < game.resHead_->img.Length(); ++head) {
        if (game.resHead_->img[head]) parts_[HEAD].list.Add(head);
    }
    Vector<int> extras;
    extras.Add(NOTHING);
    for (const EquipImageData& image : game.equipImageData_) {
        // Images that replace the body or the legs go to those rows. The others, but for arms, can
        // be added on top: armour without replace_ lands among the extras.
        if (image.replace_ && image.resource_ == AppData::RESEQUIP_ARMOR) {
            parts_[BODY].list.Add(image.id_);
        } else if (image.replace_ && image.resource_ == AppData::RESEQUIP_LEG) {
            parts_[LEGS].list.Add(image.id_);
        } else if (image.resource_ != AppData::RESEQUIP_ARMS) {
            extras.Add(image.id_);
        }
    }
    // Each row gets its own copy, and with it its own index, so one fighter can wear several
    // extras.
    for (int row = FIRST_EXTRA; row < PART_ROWS; ++row) parts_[row].list = extras;
}

void MotionViewer::ChangeActionCharacter() {
    // The old stage is still there while the new one is made, and hands on its chosen motions. On
    // the first call it is null.
    stage_ = MakeRef<MotionStage>(charas_.Chosen(), stage_);
    const Character& chara = stage_->GetCharacter();
    for (int position = 0; position < Character::EQUIP_END; ++position)
        equips_[position].Choose(chara.equip_[position]);
    parts_[HEAD].Choose(chara.head_);
    for (int row = BODY; row < PART_ROWS; ++row) {
        // Row BODY is image 0, LEGS 1 and the first extra 2; rows beyond the character's images
        // count as nothing.
        const int image = row - BODY;
        parts_[row].Choose(image < chara.equipImages_.Length() ? chara.equipImages_[image]
                                                               : NOTHING);
    }
}

// ---- Keys

void MotionViewer::Open() {
    // The fighter, his clothes and his motions stay as they were when the page was last left.
    mode_ = Mode::Motions;
    actionSelect_ = 0;
}

void MotionViewer::Update() {
    Cycle(actionSelect_, CountRows(), KeyStep(Canvas::KEY_UP, Canvas::KEY_DOWN));
    if (const int step = KeyStep(); step != 0)
        mode_ == Mode::Parts ? ChangePart(step) : ChangeMotionRow(step);
    // Before the stage's Update, which then holds the first frame for Draw.
    if (Canvas::GetInstance()->CheckKeyPulse(Canvas::KEY_SELECT)) stage_->Play();
    stage_->Update();
    if (Game().IsPushSoftLabel(AppData::SOFT_SYOUSAI)) {
        mode_ = mode_ == Mode::Parts ? Mode::Motions : Mode::Parts;
        // The two sets differ in length, 9 rows against 7: row 8 of the motions has no counterpart
        // among the parts.
        actionSelect_ = 0;
    }
}

void MotionViewer::ChangeMotionRow(int step) {
    switch (actionSelect_) {
        case CHARA:
            if (Cycle(charas_.index, charas_.list.Size(), step)) ChangeActionCharacter();
            return;
        // This row and the next have two states, so left and right do the same.
        case DRAWN: return stage_->ToggleDrawn();
        case POSTURE: return stage_->TogglePosture();
        case BASE: return stage_->StepBaseMotion(step);
        case ACTION: return stage_->StepActionMotion(step);
        default: break;
    }
    // Rows 1 to 4 are left here, and stand for the equipment positions 0 to 3.
    const int position = actionSelect_ - FIRST_EQUIP;
    Choice& equips = equips_.at(position);
    if (Cycle(equips.index, equips.list.Size(), step)) stage_->Equip(position, equips.Chosen());
}

void MotionViewer::ChangePart(int step) {
    Choice& parts = parts_.at(actionSelect_);
    if (!Cycle(parts.index, parts.list.Size(), step)) return;
    Character& chara = stage_->GetCharacter();
    if (actionSelect_ == HEAD) {
        chara.head_ = parts.Chosen();
    } else {
        const int image = actionSelect_ - BODY;
        std::vector<int> images(chara.equipImages_.begin(), chara.equipImages_.end());
        // Row 4 is image 3: with two images so far the array grows to four, and the gap at 2 is
        // filled with nothing.
        images.resize(std::max<size_t>(images.size(), image + 1), NOTHING);
        images[image] = parts.Chosen();
        chara.equipImages_ = {images.begin(), images.end()};
    }
    chara.UpdateRenderInfo();
}

// ---- The picture

MotionViewer::RowText MotionViewer::DescribeMotionRow(int row) const {
    constexpr const char* EQUIPS[] = {"　武器", "　頭", "　胴", "　特殊"};
    // Indexed by posture_, so the order must be that of the posture numbers.
    constexpr const char* POSTURES[] = {"立ち", "座り", "騎乗"};
    const AppData& game = Game();
    auto motion = [&](const char* label, const Choice& motions) -> RowText {
        return {label, PositionIn(motions),
                motions.list.IsEmpty() ? NO_NAME : game.motionSetData_[motions.Chosen()]->name_};
    };
    switch (row) {
        case CHARA: return {"キャラ", PositionIn(charas_), stage_->GetCharacter().name_};
        case DRAWN: return {"抜刀", "", stage_->IsDrawn() ? "○" : "×"};
        case POSTURE: return {"姿勢", "", POSTURES[stage_->GetFighter().posture_]};
        case BASE: return motion("基本ﾓｰｼｮﾝ", stage_->GetBaseMotions());
        case ACTION: return motion("再生ﾓｰｼｮﾝ", stage_->GetActionMotions());
        default: break;
    }
    // The entry for nothing isn't counted: of 20 items, the first shows as 1/20, and nothing as
    // 0/20.
    const Choice& equips = equips_.at(row - FIRST_EQUIP);
    return {EQUIPS[row - FIRST_EQUIP], Position(equips.index - 1, equips.list.Size() - 1),
            equips.Chosen() == NOTHING ? NO_NAME : game.itemData_[equips.Chosen()]->name_};
}

MotionViewer::RowText MotionViewer::DescribePartRow(int row) const {
    constexpr const char* PARTS[] = {"頭", "体", "足"};
    const Choice& parts = parts_.at(row);
    const int part = parts.list.IsEmpty() ? NOTHING : parts.Chosen();
    return {row < FIRST_EXTRA ? PARTS[row] : Language::LT("追加<0>", row - FIRST_EXTRA + 1),
            PositionIn(parts),
            part == NOTHING ? NO_NAME
            : row == HEAD   ? std::to_string(part)
                            : Game().equipImageData_[part]->tag_};
}

void MotionViewer::Draw(Graphics& g) {
    const int32_t bar = Graphics::GetColorOfRGB(0, 60, 90);
    const int32_t labelColor = Graphics::GetColorOfRGB(60, 160, 255);
    // The stage goes first, so that the rows lie over it.
    stage_->Draw(g);
    for (int row = 0; row < CountRows(); ++row) {
        const bool isPlay = mode_ == Mode::Motions && row == ACTION;
        // The row that plays stands 4 lower than the rest: row 8 is at 6 + 128 + 4 = 138, and its
        // hint at 158, above the ground, which begins at 180.
        const int y = 6 + 16 * row + (isPlay ? 4 : 0);
        const RowText text = mode_ == Mode::Parts ? DescribePartRow(row) : DescribeMotionRow(row);
        if (row == actionSelect_) g.FillRectPoint(19, y - 1, 240, y + 13, bar);
        g.SetColor(Graphics::WHITE);
        if (row == actionSelect_) g.DrawString("○", 5, y);
        g.DrawString(text.position, 100, y, Graphics::ANCHOR_CENTER);
        g.DrawString(text.name, 180, y, Graphics::ANCHOR_CENTER);
        if (isPlay) g.DrawString("決定キーで再生", 120, y + 20, Graphics::ANCHOR_CENTER);
        g.DrawString(text.label, 20, y, Graphics::TEXT_ANCHOR, labelColor);
    }
}

}  // namespace vadrin::form
