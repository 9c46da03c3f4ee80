// Sets a text into lines: reads the tags, measures sign by sign, breaks and aligns.
#include <algorithm>
#include <array>
#include <charconv>
#include <optional>

#include "framework/core/arithmetic.h"
#include "framework/core/geometry.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/string_util.h"
#include "framework/media/pictograph.h"
#include "framework/media/seb.h"
#include "framework/render/graphics.h"
#include "framework/text/language.h"
#include "framework/text/text_layout.h"

namespace tovan::orrin::ui {

namespace {

// Each value is the index of its text in TAG, so the two lists must keep the same order. TAGS is
// their number and stays last.
enum Tag { CO, CO_END, SI, SI_END, ST, ST_END, BL, BL_END, PO, PIC, BO, BO_END, BTN, TAGS };
constexpr std::array<std::string_view, TAGS> TAG = {
    "<co=",  "</co>", "<si=",  "</si>", "<st=",  "</st>", "<bl=",
    "</bl>", "<po=",  "<pic=", "<bo=",  "</bo>", "<btn="};

// Counted from the "<" to the ">" in signs, not in bytes.
constexpr int LONGEST_TAG = 32;
constexpr int LARGEST_FONT = 240;  // as wide as the screen

// All or nothing: "12a", an empty text and a number too large for 32 bits all give 0. The plus is
// taken off because from_chars does not accept one.
int32_t NumberOr0(std::string_view text, int base = 10) {
    text = StringUtil::Trim(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    int32_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, base);
    return error == std::errc() && end == text.data() + text.size() ? value : 0;
}

// "ff0000" or "255,0,0"
int32_t ReadColor(std::string_view value) {
    // "255,0,0" fails as a hexadecimal number because of the commas, gives 0 and so reaches the
    // second form. Without a comma 0 stands, so an unreadable color becomes black.
    int32_t rgb = NumberOr0(value, 16);
    if (rgb == 0 && value.find(',') != value.npos) {
        // Parts that are missing count as 0: "255,128" gives ff8000. The cut at the comma is held
        // to the length that is left, since removing more than that from a view is undefined.
        for (int shift : {16, 8, 0}) {
            size_t comma = std::min(value.find(','), value.size());
            rgb |= NumberOr0(value.substr(0, comma)) << shift;
            value.remove_prefix(std::min(comma + 1, value.size()));
        }
    }
    return static_cast<int32_t>(0xFF000000u | (static_cast<uint32_t>(rgb) & 0xFFFFFFu));
}

}  // namespace

// Serves for a single run: the constructor splits the text into signs, SetLines walks over them
// once and moves the blocks out. x_ and y_ are where the next sign goes; look_ is the pattern that
// each new block is copied from, and tags change it.
class TextLayout::Setter {
public:
    explicit Setter(TextLayout& layout) : layout_(layout), base_(layout.font_) {
        // Works on a copy, so the localized size does not alter the font of the layout.
        base_.UpdateFontScale();
        if (layout.localizeFontEnable_ && base_.IsNeedLocalizeScale())
            base_.SetSize(base_.GetLocalizeScale(), true);
        japaneseStyle_ = Language::IsJapaneseStyleTextLayout();
        // Translated first, so that "<br>" in a translation breaks lines as well.
        text_ = StringUtil::Replace(*Language::Translate(layout.text_), "<br>", "\n");
        // A text without any space has no words to keep together and may break at each sign.
        wrapWords_ = !japaneseStyle_ && layout.multiLine_ && text_.find(' ') != text_.npos;
        for (size_t at = 0; at < text_.size();) {
            StringEx::Sign sign = StringEx::First(std::string_view(text_).substr(at));
            signs_.push_back({sign.code, at});
            at += static_cast<size_t>(sign.bytes);
        }
        // Signs needs a sign behind the last one to know where it ends; the loops over signs_
        // therefore stop one short.
        signs_.push_back({0, text_.size()});  // the end
        size_t tagEnd = 0;
        // Going backwards finds the next ">" for all signs in one pass. In "a<b>" the first four
        // signs get 4, the index behind the ">", and the end gets 0.
        for (size_t i = signs_.size(); i-- > 0;) {
            if (signs_[i].code == '>') tagEnd = i + 1;
            signs_[i].tagEnd = tagEnd;
        }
        look_.font_ = base_;
        look_.color_ = layout.color_;
        lineHeight_ = base_.GetHeight();
        // The anchor is split in two so that a tag can change one direction and leave the other.
        horizontal_ = layout.anchor_ & 0x07;
        vertical_ = layout.anchor_ & 0x70;
    }

    void SetLines() {
        for (size_t i = 0; i + 1 < signs_.size();) i = Read(i);
        // The last line has no break after it, so it is aligned here, and its height is added
        // without line space.
        if (lineHead_ < blocks_.size()) {
            AlignLine();
            y_ += static_cast<float>(lineHeight_);
        }
        AlignVertically();
        // letters_ runs parallel to blocks_. The range of a picture is empty and gives an empty
        // text.
        for (size_t i = 0; i < blocks_.size(); ++i)
            blocks_[i].text_ = Signs(letters_[i].begin, letters_[i].end);
        layout_.textBlocks_ = std::move(blocks_);
        layout_.textWidth_ = textWidth_;
    }

private:
    struct Sign {
        char32_t code;
        size_t at;          // first byte in the text
        size_t tagEnd = 0;  // the sign behind the next ">"; 0 without one
    };
    struct Range {  // of signs
        size_t begin = 0, end = 0;
    };
    struct FoundTag {
        Tag tag;
        std::string_view value;
        size_t end;  // the sign behind it
    };

    std::string_view Signs(size_t begin, size_t end) const {
        return std::string_view(text_).substr(signs_[begin].at, signs_[end].at - signs_[begin].at);
    }
    float Width(size_t sign) const { return look_.font_.PlainWidth(Signs(sign, sign + 1)); }

    // Handles the sign or the tag at `i`; the answer is where to go on.
    size_t Read(size_t i) {
        if (signs_[i].code != '<') return ReadLetter(i);
        if (signs_[i].tagEnd > i + 1 + LONGEST_TAG) {  // a stray one: not drawn
            // The text of a block is one unbroken range of signs. Whatever is skipped must end the
            // block, or it would be drawn as part of the range.
            newBlock_ = true;
            return i + 1;
        }
        std::optional<FoundTag> tag = FindTag(i);
        // Something in brackets that is not a known tag is drawn as ordinary letters, and so is a
        // "<" with no ">" behind it.
        if (!tag) return ReadLetter(i);
        newBlock_ = true;
        Apply(*tag);
        return tag->end;
    }

    std::optional<FoundTag> FindTag(size_t i) const {
        const size_t end = signs_[i].tagEnd;
        if (end == 0) return std::nullopt;
        std::string_view text = Signs(i, end);
        for (int tag = 0; tag < TAGS; ++tag) {
            std::string_view head = TAG[static_cast<size_t>(tag)];
            // Tags without a value have to match in full; the others match by their beginning, and
            // what lies between "=" and ">" is the value, which may be empty.
            if (text == head && !head.ends_with('=')) return FoundTag{Tag(tag), {}, end};
            if (!head.ends_with('=') || !text.starts_with(head)) continue;
            return FoundTag{Tag(tag), text.substr(head.size(), text.size() - head.size() - 1), end};
        }
        return std::nullopt;
    }

    void Apply(const FoundTag& tag) {
        switch (tag.tag) {
            case CO: look_.color_ = ReadColor(tag.value); break;
            // Tags are not stacked: after two color tags, one end tag goes back to the color of
            // the layout, not to the first of the two.
            case CO_END: look_.color_ = layout_.color_; break;
            case SI: SetFontSize(std::clamp(NumberOr0(tag.value), 0, LARGEST_FONT)); break;
            case SI_END: SetFontSize(std::nullopt); break;
            case ST: look_.font_.SetStyle(std::clamp(NumberOr0(tag.value), 0, 2)); break;
            case ST_END: look_.font_.SetStyle(base_.GetStyle()); break;
            case BL: look_.blink_ = std::max(NumberOr0(tag.value), 0); break;
            case BL_END: look_.blink_ = 0; break;
            case PO: Align(tag.value); break;
            case BO: look_.isBold_ = true, look_.borderColor_ = ReadColor(tag.value); break;
            case BO_END: look_.isBold_ = false; break;
            case PIC:
            case BTN: PlacePicture(tag); break;
            case TAGS: break;
        }
    }

    void SetFontSize(std::optional<int> size) {  // none: as large as the letters without a tag
        // Starts from base_ again, so a second size replaces the first instead of building on it.
        // Only the style is carried over.
        Font font = base_;
        if (size) font.SetSize(*size, true);
        font.SetStyle(look_.font_.GetStyle());
        look_.font_ = font;
        // Holds for the whole present line, also for letters that were already placed.
        lineHeight_ = std::max(lineHeight_, look_.font_.GetHeight());
    }

    void Align(std::string_view value) {
        auto choose = [&](int& anchor, const char* letters, std::array<int, 3> anchors) {
            // The first letter of the list found in the value wins, so "lr" aligns to the right;
            // with none of the three the anchor stays. AlignLine reads it when a line ends, so a
            // tag in the middle moves the whole line.
            for (size_t i = 0; i < 3; ++i)
                if (value.find(letters[i]) != value.npos) {
                    anchor = anchors[i];
                    return;
                }
        };
        choose(horizontal_, "rcl",
               {Graphics::ANCHOR_RIGHT, Graphics::ANCHOR_CENTER, Graphics::ANCHOR_LEFT});
        choose(vertical_, "bmt",
               {Graphics::ANCHOR_BOTTOM, Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_TOP});
        // Later lines count from the top again, and the height that AlignVertically uses is that
        // of the lines since the last such tag.
        y_ = 0;
    }

    // --- Pictures

    void PlacePicture(const FoundTag& tag) {
        Picture picture = ReadPicture(tag);
        int advance = tag.tag == BTN ? look_.font_.GetHeight() + 2 : PictographAdvance(picture);
        // Comes before blank_ is cleared, because BreakLine still has to take that blank off the
        // old line.
        if (Overflows(static_cast<float>(advance))) BreakLine();
        blank_ = 0;
        TextBlock& block = AddBlock();
        block.isButton_ = tag.tag == BTN;
        block.isPictograph_ = tag.tag == PIC;
        // Counts as one sign when a text is shown bit by bit.
        block.length_ = 1;
        block.picture_ = std::move(picture);
        Advance(block, static_cast<float>(advance));
        // Set after AddBlock, which clears it; otherwise the next letter would join the block of
        // the picture.
        newBlock_ = true;
    }

    static Picture ReadPicture(const FoundTag& tag) {
        Picture picture;
        Array<std::string> values = StringUtil::Split(tag.value, ",");
        if (values.Length() == 0) return picture;
        int32_t first = tag.tag == PIC ? 1 : 0;
        if (tag.tag == PIC) picture.key = values[0];
        // At most four values, behind the key for a picture and from the start for a button. An
        // empty one stays unset, so DrawPictograph takes the picture's own: "a,,5" changes the
        // wait and leaves the frame. The sign for infinity gives -1, an animated frame.
        for (int32_t i = first; i < std::min(values.Length(), first + 4); ++i)
            if (!values[i].empty())
                picture.values[static_cast<size_t>(i - first)] =
                    values[i] == "∞" ? -1 : NumberOr0(values[i]);
        return picture;
    }

    int PictographAdvance(const Picture& picture) const {
        const Pictograph* pictograph = GetPictograph(picture.key);
        if (!pictograph || !pictograph->Seb) return 0;
        const Seb& seb = *pictograph->Seb;
        int frame = picture.values[0].value_or(pictograph->Frame);
        int x = picture.values[2].value_or(pictograph->X);
        // A negative frame has no single rectangle, so the one for the whole picture is used and
        // the text behind it does not move while it plays.
        Rect rect =
            frame < 0 ? seb.GetBRect() : seb.GetBRect(std::min(frame, seb.GetMaxFrame() - 1));
        float right = pictograph->Transform.MapPoints(static_cast<float>(rect.Right()),
                                                      static_cast<float>(rect.Bottom()))[0];
        // Nearly rounds up, so that 10.2 takes 11. With a Margin of 2 and x of 1 that makes 14; a
        // Scale of 50 halves it to 7, and letters of 24 double it to 14 again.
        int advance = pictograph->Margin + x + TruncInt(right + 0.9f);
        if (pictograph->Scale != 100) advance = pictograph->Scale * advance / 100;
        // Drawn in its own size beside letters of 12 pixels, and larger with them.
        return TruncInt(
            static_cast<float>(look_.font_.GetHeight()) / 12 * static_cast<float>(advance) + 0.01f);
    }

    // --- Letters

    size_t ReadLetter(size_t i) {
        char32_t code = signs_[i].code;
        bool space = code == ' ', control = code == '\n' || code == '\r';
        float advance = control ? 0 : Width(i);
        // Such a sign joins the block without a test for the width, as a break here would part it
        // from the sign it belongs to.
        if (advance == 0 && code >= 0x100) {
            AddLetter(i, 0);  // it stands over the sign before
            return i + 1;
        }
        bool breaks = code == '\n';
        if (Overflows(advance)) {
            // With format_, a Japanese comma or full stop that no longer fits gets no room and
            // starts no line of its own.
            if (layout_.format_ && (code == U'、' || code == U'。')) advance = 0;
            else breaks = true;
        }
        if (!space && !control && WordOverflows(i)) breaks = true;
        if (breaks) {
            // Outside the Japanese style a space at the break is dropped, so the new line does not
            // begin with a gap.
            if (space && !japaneseStyle_) advance = 0;
            BreakLine();
        }
        if (advance > 0) AddLetter(i, advance);
        // Remembered only while the space is the last thing on the line; the next letter sets it
        // back to 0.
        blank_ = space ? advance : 0;
        if (space) checkWord_ = true;
        return i + 1;
    }

    // A sign at the start of a line always stays, however wide, as a break there would just leave
    // an empty line. The margin absorbs rounding: 100.005 still fits into 100.
    bool Overflows(float advance) const {
        return layout_.multiLine_ && layout_.width_ != -1 && x_ > 0 &&
               x_ + advance > layout_.width_ + 0.01f;
    }

    // Whether the word that begins at `i` has to go to the next line. Asked once for each word.
    bool WordOverflows(size_t i) {
        // Asking clears the flag, and ReadLetter sets it again at the next space, so later letters
        // of the word do not measure it again.
        if (!wrapWords_ || !std::exchange(checkWord_, false) || layout_.width_ == -1) return false;
        float width = x_;
        for (size_t end = i; end + 1 < signs_.size();) {
            char32_t code = signs_[end].code;
            if (code == ' ' || code == '\n') break;
            std::optional<FoundTag> tag = code == '<' ? FindTag(end) : std::nullopt;
            // Tags within the word take no room. With x_ at 80 and a width of 100, a word of 30
            // comes to 110 and moves down.
            if (!tag) width += Width(end);
            end = tag ? tag->end : end + 1;
        }
        if (width <= layout_.width_ + 0.01f) return false;
        // This switches word wrapping off for the rest of the text, not just for this word.
        if (i == 0) wrapWords_ = false;  // not even the first word fits: break anywhere
        return x_ > 0;
    }

    void AddLetter(size_t i, float advance) {
        if (newBlock_) {
            AddBlock();
            letters_.back().begin = i;
        }
        letters_.back().end = i + 1;
        // Taken from the range, so it agrees with the text that SetLines cuts out at the end.
        blocks_.back().length_ = static_cast<int32_t>(i + 1 - letters_.back().begin);
        Advance(blocks_.back(), advance);
    }

    // --- Blocks and lines

    TextBlock& AddBlock() {
        newBlock_ = false;
        // Both lists grow here and nowhere else, which keeps their indexes in step. The reference
        // returned is good until the next block is added.
        letters_.emplace_back();
        blocks_.push_back(look_);
        return blocks_.back();
    }

    void Advance(TextBlock& block, float advance) {
        block.width_ += advance;
        x_ += advance;
        // Measured before a break takes the blank back, so the width of a text includes spaces at
        // the ends of its lines.
        textWidth_ = std::max(textWidth_, x_);
    }

    void BreakLine() {
        // Must come before AlignLine, or a centered or right-aligned line would sit too far left:
        // a line of 60 with a blank of 5 is centered in 100 at 20.
        if (!japaneseStyle_) x_ -= blank_;  // it hangs over the end
        blank_ = 0;
        AlignLine();
        y_ += static_cast<float>(layout_.lineSpace_ + lineHeight_);
        // Reset only after the old height has moved y_; a large size that is still open counts for
        // the new line too.
        lineHeight_ = look_.font_.GetHeight();
        x_ = 0;
        newBlock_ = true;
    }

    void AlignLine() {
        // Without a width the line is aligned around 0: a centered line of 60 begins at -30.
        float room = layout_.width_ == -1 ? 0 : layout_.width_;
        float x = 0;
        if (horizontal_ == Graphics::ANCHOR_RIGHT) x = room - x_;
        if (horizontal_ == Graphics::ANCHOR_CENTER) x = room * 0.5f - x_ * 0.5f;
        for (; lineHead_ < blocks_.size(); ++lineHead_) {
            TextBlock& block = blocks_[lineHead_];
            block.x_ = x;
            // Smaller letters stand in the middle of the line's height: in a line of 24, letters
            // of 12 begin 6 lower.
            block.y_ = y_ + static_cast<float>((lineHeight_ - block.font_.GetHeight()) / 2);
            x += block.width_;
        }
    }

    void AlignVertically() {
        float room = layout_.height_ == -1 ? 0 : layout_.height_;
        float y = 0;
        if (vertical_ == Graphics::ANCHOR_MIDDLE) y = (room - y_) * 0.5f;
        if (vertical_ == Graphics::ANCHOR_BOTTOM) y = room - y_;
        // A text of 80 at the bottom of a box of 50 would begin at -30 and begins at 0 instead.
        // Without a height the negative value stays, so that the text ends at the given point.
        if (layout_.height_ != -1)
            y = std::max(y, 0.0f);  // a text that is too high begins at the top
        for (TextBlock& block : blocks_) block.y_ += y;
    }

    TextLayout& layout_;
    Font base_;
    std::string text_;
    std::vector<Sign> signs_;
    bool japaneseStyle_, wrapWords_;

    TextBlock look_;  // of the letters that come next
    int lineHeight_, horizontal_, vertical_;
    float x_ = 0, y_ = 0, textWidth_ = 0;
    float blank_ = 0;  // of the space that the line ends with so far
    // Both begin as true: the first letter needs a block to go into, and the first word is tested
    // like the others.
    bool newBlock_ = true, checkWord_ = true;
    std::vector<TextBlock> blocks_;
    std::vector<Range> letters_;  // of each block; none for pictures
    // AlignLine moves it to the end of blocks_, so no block is placed twice.
    size_t lineHead_ = 0;         // first block of the present line
};

void TextLayout::SetLines() {
    // Done before the test for an empty text, which therefore leaves no old blocks behind.
    textBlocks_.clear();
    overArea_ = false;
    if (text_.empty()) return;
    Setter(*this).SetLines();
    for (const TextBlock& block : textBlocks_) {
        float right = block.x_ + block.width_;
        float bottom = block.y_ + static_cast<float>(block.font_.GetHeight());
        // One block past the right or lower edge is enough to make Draw cut the whole text. The
        // height counts only along with a width, because the clip needs both.
        overArea_ |= width_ != -1 && (right > width_ || (height_ != -1 && bottom > height_));
    }
}

}  // namespace tovan::orrin::ui
