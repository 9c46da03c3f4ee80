// Texts without a layout of their own: drawn and measured with layouts that are kept for the next
// frame. Also what all texts share: replaced words, pictures by key, the removal of tags.
#include <algorithm>
#include <unordered_map>
#include <vector>

#include "framework/core/arithmetic.h"
#include "framework/core/profiler.h"
#include "framework/core/string_util.h"
#include "framework/media/pictograph.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/i_application.h"
#include "framework/text/language.h"
#include "framework/text/text_layout.h"
#include "framework/text/text_place.h"
#include "framework/text/translation_table.h"

namespace tovan::orrin::ui {

namespace {

// Everything that changes how a text is laid out.
struct Look {
    // The last two rows of the key matter even where GetLayout hands nothing to the layout:
    // screenScale and language are stored here alone, so that a change in either misses the cache
    // and sets the text anew.
    float width, height, scale, screenScale;
    int32_t color, lineSpace, anchor, size;
    uint32_t language;
    bool operator==(const Look&) const = default;
};

// The key as it is looked up. It borrows the text, so a hit costs no copy of the string; it must
// not outlive the text it points to.
struct View {
    std::string_view text;
    Look look;
    bool operator==(const View&) const = default;
};
struct Key {
    std::string text;
    Look look;
    // Lets Hash and Equal be written once, for View: a stored Key turns into a View of its own
    // string whenever the map hashes or compares it.
    operator View() const { return {text, look}; }
};
// The map's find takes a View in place of a Key only if both Hash and Equal declare
// is_transparent; drop either one and the lookup in GetLayout no longer compiles.
struct Hash {
    using is_transparent = void;
    // Mixes in size and color but not the rest of Look. That is enough for correctness, as equal
    // keys still hash alike; texts that differ just in width or anchor share a hash and are told
    // apart by Equal.
    size_t operator()(const View& key) const {
        return std::hash<std::string_view>()(key.text) ^ static_cast<size_t>(key.look.size) ^
               static_cast<size_t>(key.look.color) * 31;
    }
};
struct Equal {
    using is_transparent = void;
    bool operator()(const View& a, const View& b) const { return a == b; }
};
struct Entry {
    TextLayout layout;
    int lastAccess;  // frame
};

constexpr int DEFAULT_CACHE_SIZE = 20;
// A target that can grow, not a fixed limit: MakeRoom raises it when every layout is still in use,
// and it stays raised until SetCacheSize sets it again.
int cacheSize = DEFAULT_CACHE_SIZE;
std::unordered_map<Key, Entry, Hash, Equal> cache;

std::vector<std::pair<std::string, std::string>> replaceWords;
TextMap<Pictograph> pictographs;

// Makes room for one more: the layout unused for longest goes, but none of this frame and the last.
void MakeRoom(int now) {
    if (static_cast<int>(cache.size()) < cacheSize) return;
    // Walks the whole cache, but this happens only when a text is missing and the cache is full.
    auto oldest = std::min_element(cache.begin(), cache.end(), [](const auto& a, const auto& b) {
        return a.second.lastAccess < b.second.lastAccess;
    });
    // With now at 50, a layout last used in frame 48 is erased, while one from frame 49 stays and
    // the size goes from 20 to 21. So a screen with 30 texts settles at 30 instead of setting them
    // all again in each frame. A size of 0 with an empty cache also ends in the second branch.
    if (oldest != cache.end() && oldest->second.lastAccess < now - 1) cache.erase(oldest);
    else ++cacheSize;
}

// Finds the layout or builds it. multiLine is not part of the key, so it has to follow from Look:
// both callers pass true exactly when lineSpace is above 0. The reference stays good while other
// texts are added, but not after ClearCache.
TextLayout& GetLayout(std::string_view text, const Look& look, bool multiLine) {
    int now = IApplication::GetTotalFrames();
    auto found = cache.find(View{text, look});
    if (found == cache.end()) {
        MakeRoom(now);
        TextLayout layout(true, true);
        layout.SetGraphicsScale(look.scale);
        layout.SetSize(look.width, look.height);
        layout.SetLineSpace(look.lineSpace);
        layout.SetAnchor(look.anchor);
        layout.SetColor(look.color);
        layout.SetFontSize(look.size);
        layout.SetMultiLine(multiLine);
        layout.SetText(text);
        layout.Flush();
        // The text is copied only here, on a miss, because the caller's view may end before the
        // entry does.
        found = cache.emplace(Key{std::string(text), look}, Entry{std::move(layout), now}).first;
    }
    // Done on a hit too: this stamp is what keeps the layout from being erased in this frame and
    // the next.
    found->second.lastAccess = now;
    return found->second.layout;
}

}  // namespace

void TextLayout::Draw(const TextFormat& format, Graphics& g, std::string_view text, float x,
                      float y, float w, float h, int32_t color, int lineSpace, int anchor) {
    auto sample = Profiler::BeginSample("TextLayout");
    TextPlace place(format, g.GetFont(), x, y, anchor, TextPlace::WHOLE_PIXELS);
    bool top = !(place.anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM));
    // The position is left out on purpose of the key: the same text at several places, or one that
    // moves, shares a single layout. Anchor and font come from place, not from the arguments.
    Look look{w,
              h,
              g.GetScale(),
              IApplication::GetScaleRatio(false),
              color,
              lineSpace,
              place.anchor,
              place.font.GetSize(),
              Language::Revision()};
    TextLayout& layout = GetLayout(text, look, lineSpace > 0);
    // Off just for texts anchored at the middle or the bottom. It is switched on after drawing in
    // either case, not put back to an earlier state.
    if (!top) g.SetFontScaleOffsetEnable(false);
    layout.Draw(g, place.x, place.y);
    g.SetFontScaleOffsetEnable(true);
}

void TextLayout::Draw(Graphics& g, std::string_view text, float x, float y, int32_t color,
                      int anchor) {
    Draw({}, g, text, x, y, color, anchor);
}
void TextLayout::Draw(const TextFormat& format, Graphics& g, std::string_view text, float x,
                      float y, int32_t color, int anchor) {
    // A box of -1 by -1 means no box: lines end only at line breaks, nothing is cut, and the
    // anchor aligns the text around the point itself.
    Draw(format, g, text, x, y, -1, -1, color, Graphics::GetLineSpace(), anchor);
}
void TextLayout::Draw(Graphics& g, std::string_view text, float x, float y, float w, float h,
                      int32_t color, int lineSpace, int anchor) {
    Draw({}, g, text, x, y, w, h, color, lineSpace, anchor);
}

float TextLayout::StringWidthF(const TextFormat& format, const Font& font, std::string_view text) {
    constexpr float WIDEST = 1000;  // wider texts measure as if shrunk to it
    TextPlace place(format, font, 0, 0, Graphics::TEXT_ANCHOR);
    // Color, anchor and line space are fixed, so that one text in one size is measured with one
    // layout whatever it is drawn with later. These layouts take up room in the same cache.
    Look look{WIDEST,
              static_cast<float>(place.font.GetHeight()),
              100,
              IApplication::GetScaleRatio(false),
              Graphics::BLACK,
              0,
              Graphics::TEXT_ANCHOR,
              place.font.GetSize(),
              Language::Revision()};
    return GetLayout(text, look, false).GetTextWidthF();
}
float TextLayout::StringWidthF(const Font& font, std::string_view text) {
    return StringWidthF({}, font, text);
}
int TextLayout::StringWidth(const TextFormat& format, const Font& font, std::string_view text) {
    // The small addition makes up for rounding in the sum of widths: 11.995 gives 12, while 12.5
    // still gives 12.
    return TruncInt(StringWidthF(format, font, text) + 0.01f);
}
int TextLayout::StringWidth(const Font& font, std::string_view text) {
    return StringWidth({}, font, text);
}

void TextLayout::ClearCache() { cache.clear(); }
int TextLayout::GetCacheSize() { return cacheSize; }
void TextLayout::SetCacheSize(int size) {
    // Emptied first, since MakeRoom erases at most one layout for each one added: a full cache of
    // 20 would stay at 20 under a new size of 5.
    ClearCache();
    cacheSize = size;
}

// --- Words and tags ------------------------------------------------------------------------------

std::string TextLayout::Replace(std::string_view text, std::string_view args) {
    std::string result = StringUtil::Replace(text, args);
    // Runs after the arguments are in, so words within them are replaced too. The pairs apply in
    // the order they were first set, each to the result of the one before: "a" to "b" and then "b"
    // to "c" turns "a" into "c".
    for (const auto& [from, to] : replaceWords) result = StringUtil::Replace(result, from, to);
    return result;
}

void TextLayout::SetReplaceWord(std::string_view from, std::string_view to) {
    auto known = std::find_if(replaceWords.begin(), replaceWords.end(),
                              [&](const auto& word) { return word.first == from; });
    // A known word keeps its place in the order and gets the new replacement.
    if (known != replaceWords.end()) known->second = to;
    else replaceWords.emplace_back(from, to);
    ClearCache();
}

namespace {

// Removes the tags whose name and value `isTag` accepts: "</co>" is asked as "/co", "".
template <class IsTag>
std::string RemoveTags(std::string_view text, IsTag isTag) {
    std::string result;
    for (;;) {
        size_t begin = text.find('<');
        size_t end = begin == text.npos ? text.npos : text.find('>', begin);
        // The one way out: without a "<", or without a ">" behind it, the rest is copied as it is.
        // Each other round shortens the text by at least one character, so the loop ends.
        if (end == text.npos) return result += text;
        std::string_view tag = text.substr(begin + 1, end - begin - 1);
        size_t equal = tag.find('=');
        std::string_view value = equal == tag.npos ? "" : tag.substr(equal + 1);
        bool remove = isTag(tag.substr(0, equal), equal == tag.npos, value);
        // For a tag that stays, only its "<" is copied and the search goes on right behind it, so
        // a real tag further in is still found: with the color tag removed, "a<b<co=1>c" becomes
        // "a<bc".
        result += text.substr(0, remove ? begin : begin + 1);
        text.remove_prefix(remove ? end + 1 : begin + 1);
    }
}

// An empty value is refused, which is why "<co=>" stays in the text although "<co>" is taken out
// by RemoveTag.
bool Only(std::string_view value, std::string_view extra) {
    return !value.empty() && std::all_of(value.begin(), value.end(), [&](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
               extra.find(c) != extra.npos;
    });
}

}  // namespace

// Accepts each name with or without a slash and with or without a value. "<pic=key,0>" goes,
// "<pic=a_b>" stays because of the underscore, and "<btn=0>" stays as its name is not in the list.
std::string TextLayout::RemoveTag(std::string_view text) {
    return RemoveTags(text, [](std::string_view name, bool bare, std::string_view value) {
        if (name.starts_with('/')) name.remove_prefix(1);
        constexpr std::string_view NAMES[] = {"co", "si", "st", "bl", "po", "pic", "bo", "br"};
        return std::find(std::begin(NAMES), std::end(NAMES), name) != std::end(NAMES) &&
               (bare || Only(value, "-+,"));
    });
}

// Takes "</po>" and "<po=rb>", but not "<po=r,b>": no extra signs are allowed in the value.
std::string TextLayout::RemovePositionTag(std::string_view text) {
    return RemoveTags(text, [](std::string_view name, bool bare, std::string_view value) {
        return bare ? name == "/po" : name == "po" && Only(value, "");
    });
}

// The comma is allowed for colors given as "255,0,0"; a bare "<co>" stays.
std::string TextLayout::RemoveColorTag(std::string_view text) {
    return RemoveTags(text, [](std::string_view name, bool bare, std::string_view value) {
        return bare ? name == "/co" : name == "co" && Only(value, ",");
    });
}

// --- Pictures by key -----------------------------------------------------------------------------

Pictograph& TextLayout::AddPictograph(std::string_view key, Ref<Seb> seb, int frame, int wait,
                                      int x, int y, int margin, int scale, bool enableColor) {
    Pictograph fresh(std::string(key), std::move(seb), frame, wait, x, y, margin, scale,
                     enableColor);
    // A key in use gets the new picture in place of the old. The answer is the stored picture, so
    // what a caller changes in it shows in later drawing.
    return pictographs.insert_or_assign(std::string(key), std::move(fresh)).first->second;
}

// Null for an unknown key. Layouts keep just the key and ask again at each drawing, so a picture
// may be removed while texts still name it: nothing is drawn in its place.
Pictograph* TextLayout::GetPictograph(std::string_view key) {
    auto found = pictographs.find(key);
    return found == pictographs.end() ? nullptr : &found->second;
}

void TextLayout::RemovePictograph(std::string_view key) {
    auto found = pictographs.find(key);
    if (found != pictographs.end()) pictographs.erase(found);
}

void TextLayout::ClearPictographs() { pictographs.clear(); }

}  // namespace tovan::orrin::ui
