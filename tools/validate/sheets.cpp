// What is really in the archives of pictures: how many frames an animation has, and where a blow lands.
#include <optional>

#include "tools/validate/checks.h"

namespace vadrin::validate {

namespace {

constexpr int MARKER = -10;  // the moment of a blow, shot or use

struct Animation {
    int frames = 0;
    std::set<int> marked;  // frames whose first layer holds the marker
};

// The packed form: a byte 255, numbers of layers and frames, then each layer's keyframes.
std::optional<Animation> ReadAnimation(const std::string& bytes) {
    size_t at = 0;
    // Past the end this yields 0 but still moves `at` on. Reads need no check of their own,
    // because the last line sees from `at` that the data ran out.
    auto byte = [&] {
        return at < bytes.size() ? static_cast<unsigned char>(bytes[at++]) : (++at, 0);
    };
    auto number = [&] {
        // The high byte is read in a statement of its own, because C++ doesn't fix which side of
        // `|` is evaluated first. The short makes the result signed: bytes 255 and 246 give
        // 0xFFF6, which is -10, the marker.
        int high = byte();
        return static_cast<short>(high << 8 | byte());
    };
    if (byte() != 255) return std::nullopt;
    Animation animation;
    int layers = number();
    animation.frames = number();
    // The number of keyframes stands before them and is read only if there is a layer. It is at
    // most 32767, so even broken data ends the loop.
    for (int keys = layers > 0 ? number() : 0; keys > 0; --keys) {
        int frame = number(), picture = number();
        at += 4;  // place
        int blend = byte();
        // The length of a keyframe depends on its picture and blend, so each skip must match or
        // all later keyframes are read askew. A marker takes 13 bytes: 2 frame, 2 picture, 4
        // place, 1 blend, 2 width and 2 skipped. A picture of 0 or more takes 18, or 22 with a
        // blend.
        if ((picture >= 0 && blend != 0) || (picture <= -2 && picture >= -6)) at += 4;  // color
        if (picture >= 0 || picture == -8) at += 4;                                     // source
        int width = number();
        at += 2;
        if (picture >= 0) ++at;  // flags
        if (picture == MARKER && width > 0) animation.marked.insert(frame);
    }
    // Ending exactly at the last byte is fine; only a position beyond it means that zeros were
    // made up on the way.
    return at <= bytes.size() ? std::optional(animation) : std::nullopt;
}

// Archive and lists of a set: "equip_action.arms", "flight", "event2", "season_chip".
struct SetFiles {
    std::string archive, images = "img.inf", animations = "seb.inf";

    // A set without a rule of its own keeps the default lists in its own archive.
    // "equip_action.arms" becomes equip_action.dat with arms_img.inf and arms_seb.inf; "event2"
    // becomes event.dat with img2.inf and seb2.inf.
    explicit SetFiles(const std::string& set) : archive(set + ".dat") {
        if (size_t dot = set.find('.'); dot != std::string::npos) {
            archive = set.substr(0, dot) + ".dat";
            images = set.substr(dot + 1) + "_img.inf",
            animations = set.substr(dot + 1) + "_seb.inf";
        } else if (set == "flight") {
            archive = "equip_action.dat";
        } else if (set == "season_chip") {
            images = "img0.inf";
        } else if (set.starts_with("event")) {
            archive = "event.dat";
            images = "img" + set.substr(5) + ".inf", animations = "seb" + set.substr(5) + ".inf";
        }
    }
};

}  // namespace

// Starts from a copy of what is promised and replaces a set only when its list is found, so a set
// without a list keeps its promised numbers. Sets that nobody promised aren't added.
Pictures RealPictures(const Files& files, const Pictures& promised) {
    Pictures real = promised;
    for (auto& [set, frames] : real.frames) {
        SetFiles lists(set);
        const std::string* list = Find(files, lists.archive, lists.animations);
        if (!list) continue;
        frames.clear();
        std::vector<std::string> names = ListNames(*list);
        // The key is the position in the list, not a running count of good files. An entry that is
        // missing or unreadable leaves a gap, and the numbers after it stay right.
        for (size_t i = 0; i < names.size(); ++i)
            if (const std::string* file = Find(files, lists.archive, names[i]))
                if (auto animation = ReadAnimation(*file))
                    frames[static_cast<int>(i)] = animation->frames;
    }
    for (auto& [set, images] : real.images) {
        SetFiles lists(set);
        const std::string* list = Find(files, lists.archive, lists.images);
        if (!list) continue;
        images.clear();
        std::vector<std::string> names = ListNames(*list);
        for (size_t i = 0; i < names.size(); ++i)
            if (!names[i].empty()) images.insert(static_cast<int>(i));
    }
    return real;
}

// An attack does its damage at the marked frame, and medicine heals at it; without one they never do.
void CheckMotions(const Data& data, Findings& findings) {
    // ATTACK is a bit of the column "flag", while USE is the id of a row.
    constexpr int ATTACK = 2, LONGEST = 30, USE = 15, LAST_MOTION = 37;
    constexpr int KNEELING = 1;  // only gunners fight like that, and their shots have marks
    const Table& motions = data["motions.txt"];
    for (int id = 0; id <= LAST_MOTION; ++id)
        if (!motions.Has(id)) findings.Add("range", "motions.txt", "lacks " + std::to_string(id));
    for (const auto& row : motions.Rows()) {
        const bool attacks = motions.Int(row, "flag") & ATTACK, heals = row.id == USE;
        std::set<int> types;
        // Entries begin at the fourth cell. Each has ten parts: the kind of figure, the animation,
        // two that aren't read here, then speed and frames for three postures at 4 and 5, 6 and 7,
        // 8 and 9.
        for (size_t i = 3; i < row.cells.size(); ++i) {
            std::vector<std::string> parts = tables::Split(row.cells[i], '#');
            bool ok = parts.size() == 10;
            if (!ok) {
                findings.Add("shape", motions.Where(row),
                             "an entry of " + std::to_string(parts.size()) + " parts");
                continue;
            }
            // Noted only after the test of the shape, so a malformed entry can also lead to the
            // finding that its kind has nothing.
            types.insert(tables::ToNumber(parts[0], ok));
            const std::string* file = data.File("body.dat", parts[1] + ".seb");
            std::optional<Animation> animation = file ? ReadAnimation(*file) : std::nullopt;
            if (data.files.contains("body.dat") && data.File("body.dat", "seb.inf")->size() > 100 &&
                !animation)
                findings.Add("reference", motions.Where(row), "there is no animation " + parts[1]);
            for (int posture = 0; posture < 3; ++posture) {
                Lists frames;
                ReadLists(parts[5 + posture * 2], frames);
                int speed = tables::ToNumber(parts[4 + posture * 2], ok);
                if (speed < 1 || frames.empty()) {
                    findings.Add("range", motions.Where(row), parts[1] + ": no speed or no frames");
                    continue;
                }
                // The limits below are for motions with an effect: the row USE in all three
                // postures, attacks in all but KNEELING. Other motions need only a speed and
                // frames.
                if (!heals && (!attacks || posture == KNEELING)) continue;
                // Each frame lasts `speed` ticks: 10 frames at speed 3 make 30 and pass, 11 make
                // 33 and are reported.
                if (speed * std::ssize(frames) > LONGEST)
                    findings.Add("person", motions.Where(row),
                                 parts[1] + ": more than 30 ticks until it is done");
                // Without an animation this starts as true. That avoids a second finding, and it
                // keeps the loop from touching the empty optional, because `||` stops at the first
                // true.
                bool marked = !animation;
                for (const Ints& frame : frames)
                    marked = marked || (!frame.empty() && animation->marked.contains(frame[0]));
                if (!marked)
                    findings.Add("person", motions.Where(row),
                                 parts[1] + ": without the marker of its blow or its use");
            }
        }
        for (int type = 0; type < 10; ++type)
            if (!types.contains(type))
                findings.Add("range", motions.Where(row),
                             "nothing for figures of kind " + std::to_string(type));
    }
}

}  // namespace vadrin::validate
