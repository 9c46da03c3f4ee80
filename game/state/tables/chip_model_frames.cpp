// A new game: what each frame of a model covers, blocks and hides, as its sprites say.
#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/media/resource_manager.h"
#include "game/state/app_data.h"

namespace vadrin::data {

namespace {

/// The rows that name the model in one of their lists, and the same as a flag for each row.
struct ItemsOf {
    Ints items;
    Array<bool> checks;

    ItemsOf(const Table<ItemData>& table, int model, Ints ItemData::*facilities) {
        std::vector<int> found;
        for (const ItemData& item : table) {
            if (Toolbox::Search(item.*facilities, model) >= 0) found.push_back(item.id_);
        }
        items = Ints(found.begin(), found.end());
        if (found.empty()) return;
        checks = Array<bool>(table.Length());
        for (int item : found) checks[item] = true;
    }
};

/// The parts of a frame that lie at different depths. Marks between the sprites begin a part; what stands before
/// the first one lies at the depth of a flat cell.
Ints2 DepthLayers(const Seb& seb, int frame) {
    constexpr int FLAT = 15;
    std::vector<Ints> runs;
    int start = 0, end = 0, depth = FLAT;
    auto close = [&] {
        if (start >= end) return;
        const int order = static_cast<int>(runs.size());
        runs.push_back({end | start << 16, depth * AppData::ZSCALE + order});
    };
    const Seb::Sprites sprites = seb.GetSprites(frame);
    for (int i = 0; i < sprites.Length(); ++i) {
        const Sprite sprite = sprites[i];
        if (sprite.TexId == Seb::TEXID_HIDERECT) {
            close();
            depth = sprite.TransY;
            start = end = i;
        } else if (sprite.TexId == Seb::TEXID_NONE && start == end) {
            start = end = i;
        } else {
            end = i + 1;
        }
    }
    close();
    return {runs.begin(), runs.end()};
}

}  // namespace

void ChipModel::NewGame() {
    new_ = false;
    buildCount_ = lastMonthProfit_ = thisMonthProfit_ = 0;
    haveNum_ = firstHaveNum_;
    state_ = Check(FLAG_INIT) || haveNum_ > 0 ? STATE_FINDED : STATE_UNFINDED;
    if (type_ == TYPE_WOODS) buildWait_ = GetGrowthTime();
    spec_ = firstSpec_;

    ItemsOf products(apdat_.itemData_, id_, &ItemData::productFacility_);
    ItemsOf sales(apdat_.itemData_, id_, &ItemData::saleFacility_);
    productItems_ = std::move(products.items), productItemChecks_ = std::move(products.checks);
    saleItems_ = std::move(sales.items), saleItemChecks_ = std::move(sales.checks);

    const Ptr<Seb> seb = GetSeb();
    if (!seb) return;
    MakeSpaceTable(seb->GetMaxFrame());
    depthLayers_ = Ints3(seb->GetMaxFrame());
    for (int f = 0; f < depthLayers_.Length(); ++f) depthLayers_[f] = DepthLayers(*seb, f);
    MakeMoveMaps(seb->GetMaxFrame());
    checkHeight_ = seb->GetBRect().Top() < 0;
    MakeRotateFrameSize(seb->GetMaxFrame());
}

void ChipModel::MakeSpaceTable(int frames) {
    spaceTable_ = Array<bool>(frames);
    if (spaceFrames_.Length() > 0 && spaceFrames_[0] == -1) {
        Toolbox::ArrayInit(spaceTable_, true);
        return;
    }
    for (int frame : spaceFrames_) {
        if (frame >= frames && Config::PRINT) {
            Log::Info(name_ + "の隙間が範囲外:" + std::to_string(frame) + "/" +
                      std::to_string(frames));
        }
        spaceTable_[frame] = true;
    }
}

void ChipModel::MakeMoveMaps(int frames) {
    // The last map is that of all frames that no group lists; maps without cells count as none
    auto make = [&](const Ints3& maps) {
        Array<Ptr<const Ints2>> table(frames);
        auto set = [&](int frame, const Ints2& map) {
            if (map.Length() > 0) table[frame] = &map;
        };
        if (maps.Length() == 0) return table;
        for (int f = 0; f < frames; ++f) set(f, maps[maps.Length() - 1]);
        for (int i = 0; i < moveMapFrames_.Length(); ++i) {
            for (int frame : moveMapFrames_[i]) set(frame, maps[i]);
        }
        return table;
    };
    moveMapTable_ = make(moveMapCells_);
    nodeMapTable_ = make(moveMapNodes_);
}

void ChipModel::MakeRotateFrameSize(int frames) {
    rotateFrameSize_ = Ints2(CheckRotate() ? frames : 0);
    if (!CheckRotate()) return;
    const auto main = std::find_if(rotate_.begin(), rotate_.end(),
                                   [](const Ints& turn) { return turn[ROT_PRIORITY] == 1; });
    const int base = main != rotate_.end() ? (*main)[ROT_DIR] : rotate_[0][ROT_PRIORITY];
    for (int f = 0; f < frames; ++f) {
        const bool listed = std::any_of(rotate_.begin(), rotate_.end(),
                                        [&](const Ints& turn) { return turn[ROT_FRAME] == f; });
        const int direction = listed ? GetRotateDirect(f) : base;
        rotateFrameSize_[f] = direction % 2 == base % 2 ? Ints{sizeWidth_, sizeHeight_}
                                                        : Ints{sizeHeight_, sizeWidth_};
    }
}

}  // namespace vadrin::data
