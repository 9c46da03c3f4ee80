/*
 * Parses sprite animations of two formats into layers of keyframes and computes from them the
 * sprite of any frame. Copies share the parsed data, which is stored unmirrored; mirroring is
 * applied when a sprite or rectangle is asked for. GetSprite goes through an optional cache to
 * Compute, which finds the keyframes around a frame and slides between them. For automatic
 * animation, drawn objects enter a common list; ThisFrameRenderAnimation moves them on, and must
 * run before ResetThisFrameRender empties that list.
 */
#include "framework/media/seb.h"

#include <algorithm>

#include "framework/core/java/input_stream.h"
#include "framework/core/stream_util.h"
#include "framework/media/image.h"
#include "framework/media/resource_manager.h"
#include "framework/shell/app/i_application.h"

namespace tovan::orrin::ui {
namespace {

// The rectangle around all that were added. Without any it is Null.
struct Union {
    // The extremes lose every comparison, so the first Add sets all four edges.
    int32_t left = INT32_MAX, top = INT32_MAX, right = INT32_MIN, bottom = INT32_MIN;

    // An empty rectangle still counts with its corner: adding one at (0, 0) stretches the whole to
    // the origin.
    void Add(int32_t x, int32_t y, int32_t width, int32_t height) {
        left = std::min(left, x), top = std::min(top, y);
        right = std::max(right, x + width), bottom = std::max(bottom, y + height);
    }
    void Add(const Rect& r) { Add(r.X, r.Y, r.Width, r.Height); }
    Rect Get() const {
        return left == INT32_MAX ? Rect(0, 0, 0, 0) : Rect(left, top, right - left, bottom - top);
    }
};

// Mirrors the left or upper edge about 0. A picture from 3 to 13 (edge 3, size 10) gets edge -13
// and ends at -3. An odd size is rounded down to even: edge 3, size 5 gives -7. Applied twice it
// returns the old edge.
int32_t MirrorEdge(int32_t edge, int32_t size) { return -(size / 2 * 2) - edge; }

// The count of things that take at least `size` bytes each.
int32_t ReadCount(InputStream& stream, int32_t size) {
    const int32_t count = StreamUtil::ReadShort(stream);
    if (count < 0) throw IOException("a count of " + std::to_string(count));
    // Checked before any record is read, so a damaged count fails at once. The count comes from a
    // short and the sizes used are at most 20, so the product can't overflow.
    if (count * size > stream.Available())
        throw EOFException("request[" + std::to_string(count * size) + "] read[" +
                           std::to_string(stream.Available()) + "]");
    return count;
}

// Records of the old form are ten numbers; shapes hide blend and colour in the last two.
Sprite ReadVersion0(InputStream& stream) {
    // The numbers are frame, texture, U, V, width, height and position, in the order of the fields
    // of Sprite; the last two depend on the kind of sprite.
    int32_t n[10];
    for (int32_t& value : n) value = StreamUtil::ReadShort(stream);
    Sprite sprite{n[0], n[1], n[2], n[3], n[4], n[5], n[6], n[7]};
    if (sprite.TexId >= 0) {
        sprite.ReverseU = n[8] & 1, sprite.ReverseV = n[9] & 1;
        return sprite;
    }
    // The high byte of n[8] holds the blend, its low byte red, and n[9] green and blue. With n[8]
    // = 0x20FF and n[9] = 0x0080 the blend is 1 and the colour 0x80FF0080. The masks also remove
    // the sign that ReadShort extends.
    const int32_t blend = n[8] >> 8 & 0xff;
    sprite.Blend = blend == 0x80 ? 3 : blend == 0x40 ? 2 : blend == 0x20 ? 1 : 0;
    const uint32_t alpha = sprite.Blend != 0 ? 0x80 : 0xff;
    sprite.Color = static_cast<int32_t>(alpha << 24 | (n[8] & 0xff) << 16 | (n[9] & 0xffff));
    return sprite;
}

// Fields are present or absent depending on what was read before, so the order of reads is the
// format itself. The shortest record takes 13 bytes: four shorts, the blend byte, width and
// height. Load checks its counts against that size.
Sprite ReadVersion1(InputStream& stream) {
    Sprite sprite;
    sprite.FrameNo = StreamUtil::ReadShort(stream);
    sprite.TexId = StreamUtil::ReadShort(stream);
    sprite.TransX = StreamUtil::ReadShort(stream);
    sprite.TransY = StreamUtil::ReadShort(stream);
    const int32_t blend = StreamUtil::ReadByte(stream);
    sprite.Blend = blend & 0x0f;  // any other bit only says that a colour follows
    const bool image = sprite.TexId >= 0;
    // A picture has a colour only if its blend byte isn't 0: 0x10 means blend 0 with a colour
    // following. Shapes from -2 to -6 always have one.
    if (image ? blend != 0 : sprite.TexId <= -2 && sprite.TexId >= -6)
        sprite.Color = StreamUtil::ReadInt(stream);
    if (image || sprite.TexId == Seb::TEXID_HIDELINE) {
        sprite.U = StreamUtil::ReadShort(stream);
        sprite.V = StreamUtil::ReadShort(stream);
    }
    sprite.W = StreamUtil::ReadShort(stream);
    sprite.H = StreamUtil::ReadShort(stream);
    if (image) {
        // Bit 0 mirrors horizontally and bit 1 vertically, so 3 does both.
        const int32_t flags = StreamUtil::ReadByte(stream);
        sprite.ReverseU = flags & 1, sprite.ReverseV = flags >> 1 & 1;
    }
    return sprite;
}

}  // namespace

bool Seb::AutoAnimation = false;
// Bare pointers; Dispose, which the destructor calls, takes an object out, so none stays here
// after its end.
std::vector<Seb*> Seb::thisFrameRenderSebs_;

int32_t Sprite::operator[](int32_t index) const {
    // The position in this table is the index callers use, so entries can't be reordered, and
    // there must be SP_END of them.
    static constexpr int32_t Sprite::*FIELDS[] = {
        &Sprite::FrameNo,  &Sprite::TexId,    &Sprite::U,      &Sprite::V,
        &Sprite::W,        &Sprite::H,        &Sprite::TransX, &Sprite::TransY,
        &Sprite::ReverseU, &Sprite::ReverseV, &Sprite::Blend,  &Sprite::Color};
    if (index < 0 || index >= Seb::SP_END) ThrowIndex(index, Seb::SP_END);
    return this->*FIELDS[index];
}

Seb::Seb(const Bytes& data) {
    ByteArrayInputStream stream(data);
    Load(stream);
}

Seb::Seb(InputStream& stream) { Load(stream); }

// Shares the parsed data instead of copying it. Mirroring, running frame, cache and the place in
// the render list are not taken over; the copy starts fresh with these.
Seb::Seb(const Seb& seb)
    : Resource(seb.Resource), name_(seb.name_), data_(seb.data_), maxFrame_(seb.maxFrame_) {}

Seb::~Seb() { Dispose(); }

// Lets go of this object's hold on the data; copies go on using theirs. maxFrame_ becomes 0, which
// makes GetBRect with a frame throw before it touches the missing data.
void Seb::Dispose() {
    if (isThisFrameRender_) std::erase(thisFrameRenderSebs_, this);
    isThisFrameRender_ = false;
    data_ = nullptr;
    maxFrame_ = currentFrame_ = 0;
    cache_.clear(), depthInfoList_.clear();
}

std::string Seb::ToString() const { return "[" + name_ + "] tovan.orrin.ui.Seb"; }

Images Seb::img() const { return Resource ? Images(Resource->img) : Images(); }

Ref<Image> Seb::GetImage(int32_t texId) const {
    return Resource ? Resource->GetImage(texId) : nullptr;
}

int32_t Seb::GetLayersNum() const {
    // layerHeads has one entry more than there are layers, the end of the last one.
    return data_ ? static_cast<int32_t>(data_->layerHeads.size()) - 1 : 0;
}

// A negative first byte is the version, -1 for 1; any other begins the layer count of version 0.
void Seb::Load(InputStream& stream) {
    const int32_t first = StreamUtil::ReadByte(stream);
    if (first < -1) throw IOException("sprite animation of version " + std::to_string(-first));
    const bool old = first >= 0;
    // In version 0 the byte already read is the high half of the layer count: bytes 1 and 2 make
    // 258. In version 1 the count follows as a short.
    const int32_t layers = old ? first * 256 + (StreamUtil::ReadByte(stream) & 0xff)
                               : int32_t{StreamUtil::ReadShort(stream)};
    const int32_t frames = StreamUtil::ReadShort(stream);
    if (layers < 0 || frames < 0) throw IOException("sprite animation with a negative count");

    auto data = std::make_shared<Data>();
    for (int32_t layer = 0; layer < layers; layer++) {
        const int32_t head = static_cast<int32_t>(data->keyframes.size());
        // Keyframes of all layers lie in one row, and each layer notes where it begins. Layers of
        // 3 and 2 keyframes give heads 0 and 3, and the closing entry below is 5.
        data->layerHeads.push_back(head);
        int32_t count = ReadCount(stream, old ? 20 : 13);
        // Version 0 has one more number here; it isn't used but must be read to reach the records.
        if (old) StreamUtil::ReadShort(stream);
        for (; count > 0; count--) {
            Sprite sprite = old ? ReadVersion0(stream) : ReadVersion1(stream);
            const uint32_t alpha = static_cast<uint32_t>(sprite.Color) >> 24;
            // Blend 1 with full alpha is stored as no blend.
            if (sprite.Blend == 1 && alpha == 0xff) sprite.Blend = 0;
            // Compute searches by frame number and needs ascending order. The first part keeps the
            // comparison within the layer, as the last keyframe may belong to the one before.
            if (std::ssize(data->keyframes) > head &&
                data->keyframes.back().FrameNo > sprite.FrameNo)
                throw IOException("keyframes out of order in layer " + std::to_string(layer));
            data->keyframes.push_back(sprite);
        }
    }
    data->layerHeads.push_back(static_cast<int32_t>(data->keyframes.size()));
    // Set already here because Compute, called below, reads data_. The rectangles are added
    // afterwards through the same shared data.
    data_ = data, maxFrame_ = frames;

    // Goes through each frame, not only the keyframes, since sprites slide between them. No
    // mirroring has been set yet during construction, so the rectangles are stored unmirrored and
    // the getters mirror them.
    std::vector<Union> seen(static_cast<size_t>(frames));
    for (int32_t layer = 0; layer < layers; layer++) {
        const int32_t head = data->layerHeads[layer], end = data->layerHeads[layer + 1];
        if (head == end) continue;
        // Keyframes may lie outside the frames of the animation; the limits keep f a valid index
        // of seen.
        const int32_t last = std::min(data->keyframes[end - 1].FrameNo, frames - 1);
        for (int32_t f = std::max(data->keyframes[head].FrameNo, 0); f <= last; f++) {
            const Sprite s = Compute(f, layer);
            if (s.TexId != TEXID_NONE && s.TexId != TEXID_HIDELINE && s.TexId != TEXID_HIDERECT)
                seen[f].Add(s.TransX, s.TransY, s.W, s.H);
        }
    }
    Union whole;
    for (const Union& frame : seen) {
        data->boundingRects.push_back(frame.Get());
        whole.Add(data->boundingRects.back());
    }
    data->boundingRect = whole.Get();

    // Further parts follow to the end, each with a length that includes its four-byte mark. A part
    // is read whole, so an unknown one is skipped without disturbing the next.
    while (stream.Available() > 0) {
        const int32_t length = StreamUtil::ReadInt(stream);
        if (length < 4) throw IOException("a part of " + std::to_string(length) + " bytes");
        ByteArrayInputStream chunk(*StreamUtil::Read(stream, length));
        if (StreamUtil::ReadInt(chunk) == 0x52454354) ReadPixelRects(chunk, *data);  // "RECT"
    }
}

// The rectangles of the pixels that are seen, for the first frames; the others keep that of their pictures.
void Seb::ReadPixelRects(InputStream& chunk, Data& data) {
    data.pixelBoundingRects = data.boundingRects;
    const int32_t count = ReadCount(chunk, 8);
    // Rectangles beyond the last frame are ignored.
    for (int32_t i = 0; i < std::min(count, static_cast<int32_t>(data.boundingRects.size())); i++) {
        int32_t n[4];
        for (int32_t& value : n) value = StreamUtil::ReadShort(chunk);
        data.pixelBoundingRects[i] = Rect(n[0], n[1], n[2], n[3]);
    }
    Union whole;
    for (const Rect& rect : data.pixelBoundingRects) whole.Add(rect);
    data.pixelBoundingRect = whole.Get();
}

Sprite Seb::GetSprite(int32_t frameNo, int32_t lineNo) const {
    if (lineNo < 0 || lineNo >= GetLayersNum()) ThrowIndex(lineNo, GetLayersNum());
    // Without SetCacheSize each call computes anew.
    if (cache_.empty()) return Compute(frameNo, lineNo);

    std::vector<Computed>& slots = cache_[lineNo];
    auto slot = std::find_if(slots.begin(), slots.end(),
                             [=](const Computed& c) { return c.frame == frameNo; });
    // The slots are kept with the latest used first, so a miss overwrites the last one. That one
    // exists because SetCacheSize demands at least one slot.
    if (slot == slots.end()) *--slot = {frameNo, Compute(frameNo, lineNo)};
    // Brings the slot to the front and moves those before it back by one. From frames 5, 3, 8 a
    // request for 3 leaves 3, 5, 8; one for 9 then leaves 9, 3, 5.
    std::rotate(slots.begin(), slot, slot + 1);
    return slots.front().sprite;
}

// frameNo may carry the mark of a mirrored frame, which is taken off before the search. Outside a
// layer's first and last keyframe the result is an empty sprite.
Sprite Seb::Compute(int32_t frameNo, int32_t lineNo) const {
    const bool flipFrame = IsFlipFrame(frameNo);
    const int32_t frame = frameNo % FLIP_FRAME;
    const Sprite* const first = data_->keyframes.data() + data_->layerHeads[lineNo];
    const Sprite* const end = data_->keyframes.data() + data_->layerHeads[lineNo + 1];
    if (first == end || frame < first->FrameNo || frame > end[-1].FrameNo) return {};

    // Most layers have a keyframe for every frame.
    const Sprite* next = first + std::min<ptrdiff_t>(frame - first->FrameNo, end - first - 1);
    // The direct guess fails if keyframes are missing. The search then finds the first one behind
    // the frame; one before it exists too, as the frame lies between the first and the last.
    if (next->FrameNo != frame)
        next = std::lower_bound(first, end, frame,
                                [](const Sprite& s, int32_t f) { return s.FrameNo < f; });
    // A mirrored frame of a mirrored animation is the stored picture again, so it needs no Mirror.
    if (next->FrameNo == frame)
        return flipU_ == flipFrame && !flipV_ ? *next : Mirror(*next, flipFrame);

    // Everything but the position comes from the earlier keyframe. Both ends are mirrored before
    // the slide, so it runs between mirrored places.
    Sprite sprite = Mirror(next[-1], flipFrame);
    const Sprite to = Mirror(*next, flipFrame);
    const int32_t span = next->FrameNo - next[-1].FrameNo, passed = frame - next[-1].FrameNo;
    // Divides in steps of 1/4096 without floats. From 0 to 10 over 4 frames, one frame on: 40960 /
    // 4 * 1 / 4096 = 2, and three frames on it is 7. Fractions are cut towards 0. span can't be 0,
    // as the frame lies strictly between the two.
    auto slide = [=](int32_t from, int32_t goal) {
        return from + (goal - from) * 4096 / span * passed / 4096;
    };
    sprite.FrameNo = frame;
    sprite.TransX = slide(sprite.TransX, to.TransX);
    sprite.TransY = slide(sprite.TransY, to.TransY);
    return sprite;
}

Sprite Seb::Mirror(const Sprite& stored, bool flipFrame) const {
    Sprite sprite = stored;
    // The two flips cancel each other out: only if exactly one is set is the sprite mirrored.
    if (flipU_ != flipFrame) {
        sprite.ReverseU = 1 - sprite.ReverseU;
        // A line has a direction and no edge to move, so its numbers just change sign. Other
        // sprites keep their size and move their edge.
        if (sprite.IsLine()) {
            sprite.TransX = -sprite.TransX, sprite.U = -sprite.U, sprite.W = -sprite.W;
        } else {
            sprite.TransX = MirrorEdge(sprite.TransX, sprite.W);
        }
    }
    if (flipV_) {
        sprite.ReverseV = 1 - sprite.ReverseV;
        if (sprite.IsLine()) {
            sprite.TransY = -sprite.TransY, sprite.V = -sprite.V, sprite.H = -sprite.H;
        } else {
            sprite.TransY = MirrorEdge(sprite.TransY, sprite.H);
        }
    }
    return sprite;
}

Rect Seb::Mirror(Rect rect, bool flipFrame) const {
    if (flipU_ != flipFrame) rect.X = MirrorEdge(rect.X, rect.Width);
    if (flipV_) rect.Y = MirrorEdge(rect.Y, rect.Height);
    return rect;
}

// A size in one direction is enough to count, as for a level line. Mirroring can't change the
// answer, so the mark is removed first.
bool Seb::CheckEmpty(int32_t frame) const {
    for (const Sprite& sprite : GetSprites(GetRemoveFlipFrame(frame)))
        if (sprite.IsVisible() && (sprite.W != 0 || sprite.H != 0)) return false;
    return true;
}

int32_t Seb::GetPixel(int32_t frame, int32_t layer, int32_t x, int32_t y) const {
    const Sprite sprite = GetSprite(frame, layer);
    const Ptr<Image> image = GetImage(img(), sprite.TexId);
    return image->GetARGBPixel(sprite.U + x, sprite.V + y);
}

// The check also covers an animation without data: maxFrame_ is then 0 and any number throws.
Rect Seb::GetBRect(int32_t frame) const {
    const int32_t number = GetRemoveFlipFrame(frame);
    if (number < 0 || number >= maxFrame_) ThrowIndex(number, maxFrame_);
    return Mirror(data_->boundingRects[number], IsFlipFrame(frame));
}

Rect Seb::GetBRect() const { return data_ ? Mirror(data_->boundingRect, false) : Rect(); }

Rect Seb::GetBRect(int32_t frame, int32_t layer) const {
    const Sprite s = GetSprite(frame, layer);
    return s ? Mirror(Rect(s.TransX, s.TransY, s.W, s.H), IsFlipFrame(frame)) : Rect();
}

std::array<int32_t, 4> Seb::GetBoundingRect(int32_t frame) const {
    const Rect r = GetBRect(frame);
    return {r.X, r.Y, r.Width, r.Height};
}

std::array<int32_t, 4> Seb::GetBoundingRect() const {
    const Rect r = GetBRect();
    return {r.X, r.Y, r.Width, r.Height};
}

// Falls back to the rectangle of the pictures if the file had no pixel rectangles. A wrong number
// takes that way as well and throws there.
Rect Seb::GetPixelRect(int32_t frame) const {
    const int32_t number = GetRemoveFlipFrame(frame);
    if (!data_ || number < 0 || number >= std::ssize(data_->pixelBoundingRects))
        return GetBRect(frame);
    return Mirror(data_->pixelBoundingRects[number], IsFlipFrame(frame));
}

Rect Seb::GetPixelRect() const {
    if (!data_ || data_->pixelBoundingRects.empty()) return GetBRect();
    return Mirror(data_->pixelBoundingRect, false);
}

// Only the lowest bit of each counts. Cached sprites were computed with the old mirroring, so the
// slots are emptied but keep their number.
void Seb::Reverse(int32_t u, int32_t v) {
    flipU_ = u & 1, flipV_ = v & 1;
    for (std::vector<Computed>& slots : cache_) std::fill(slots.begin(), slots.end(), Computed());
}

// Lays out the slots for the layers that exist now, so it belongs after loading.
void Seb::SetCacheSize(int32_t size) {
    if (size < 1) ThrowIndex(0, size);
    cache_.assign(static_cast<size_t>(GetLayersNum()),
                  std::vector<Computed>(static_cast<size_t>(size)));
}

// Steps by hand and has no effect under AutoAnimation, which would otherwise move the animation on
// twice. With 5 frames, 4 is followed by 0.
void Seb::Frame() {
    if (AutoAnimation) return;
    currentFrame_++;
    if (maxFrame_ > 0) currentFrame_ %= maxFrame_;
}

// Enters the object once per frame, however often it is drawn; only the first call returns true.
bool Seb::PushThisFrameRender() {
    if (!AutoAnimation || isThisFrameRender_) return false;
    const int32_t now = IApplication::GetTotalFrames();
    // An animation not drawn in the frame before starts again: drawn at 100 and 101 it runs on,
    // drawn at 100 and 103 it begins at 0.
    if (now - lastRenderFrame_ > 1) currentFrame_ = 0;
    thisFrameRenderSebs_.push_back(this);
    isThisFrameRender_ = true, lastRenderFrame_ = now;
    return true;
}

// Clears the marks along with the list, or the objects could not enter it again.
void Seb::ResetThisFrameRender() {
    if (!AutoAnimation) return;
    for (Seb* seb : thisFrameRenderSebs_) seb->isThisFrameRender_ = false;
    thisFrameRenderSebs_.clear();
}

// Moves on only what was drawn, so animations out of sight stand still.
void Seb::ThisFrameRenderAnimation() {
    if (!AutoAnimation) return;
    for (Seb* seb : thisFrameRenderSebs_)
        if (seb->maxFrame_ > 0) seb->currentFrame_ = (seb->currentFrame_ + 1) % seb->maxFrame_;
}

}  // namespace tovan::orrin::ui
