// The layout of a page as text, one record a line: the number of columns, each column's x,y; the
// number of pictures, each one's name,x,y,width,height, with x and y -1 for those that stayed out.
#include <string>

#include "framework/core/java/exceptions.h"
#include "framework/core/java/numbers.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/media/image_atlas.h"

namespace tovan::orrin::ui {

// Unnamed pictures are skipped, so the count is known only after the loop, yet it has to stand
// before the picture lines; hence the separate string. One column at 0,0 and a picture "a" of 10
// by 20 at 3,4 give the lines "1", "0,0", "1" and "a,3,4,10,20".
std::string ImageAtlas::GetHint() const {
    std::string text = std::to_string(heightMap_.size());
    for (const HeightPoint& point : heightMap_)
        text += "\n" + std::to_string(point.x) + "," + std::to_string(point.y);
    std::string names;
    int count = 0;
    for (const std::unique_ptr<AtlasRegion>& region : regions_) {
        if (region->image->GetName().empty()) {
            Log::Info("GetHint : 名前が設定されてないイメージがあります");
            continue;
        }
        names += "\n" + region->image->GetName();
        for (int value : {region->valid ? region->x : -1, region->valid ? region->y : -1,
                          region->width, region->height})
            names += "," + std::to_string(value);
        ++count;
    }
    return text + "\n" + std::to_string(count) + names;
}

void ImageAtlas::SetHint(std::string_view data) {
    // The old hints go first and the new ones grow in locals, so text that fails halfway leaves no
    // hints at all instead of half a layout.
    hintRegions_.clear();
    hintHeightMap_.clear();
    decltype(hintRegions_) regions;
    std::vector<HeightPoint> heightMap;
    try {
        const Array<std::string> lines = StringUtil::Split(data, "\n");
        int32_t line = 0;
        auto number = [&](const std::string& text) { return JInteger::ParseInt(text); };
        for (int left = number(lines[line++]); left > 0; --left) {
            const Array<std::string> point = StringUtil::Split(lines[line++], ",");
            heightMap.push_back({number(point[0]), number(point[1])});
            const auto [x, y] = heightMap.back();
            // A column's y may pass the bottom edge by up to MARGIN, but its x must lie on the
            // page.
            if (x < 0 || x >= imgAtlas_->GetWidth() || y < 0 || y > imgAtlas_->GetHeight() + MARGIN)
                throw IllegalArgumentException("a column beyond the page");
        }
        for (int left = number(lines[line++]); left > 0; --left) {
            const Array<std::string> place = StringUtil::Split(lines[line++], ",");
            auto region = std::make_unique<AtlasRegion>();
            region->x = number(place[1]);
            region->y = number(place[2]);
            region->width = number(place[3]);
            region->height = number(place[4]);
            region->hint = true;
            // Subtracting the position avoids x + width, which could overflow on huge numbers. On
            // a page 512 wide, x 500 with width 20 is refused, since 20 > 12.
            bool inside = region->x >= 0 && region->y >= 0 && region->width > 0 &&
                          region->height > 0 &&
                          region->width <= imgAtlas_->GetWidth() - region->x &&
                          region->height <= imgAtlas_->GetHeight() - region->y;
            if (region->x != -1 && !inside)
                throw IllegalArgumentException("a place beyond the page");
            // The size belongs to the key, so one name with two sizes gives two entries; a
            // repeated key replaces the earlier entry.
            regions[place[0] + "," + place[3] + "," + place[4]] = std::move(region);
        }
        hintRegions_ = std::move(regions);
        hintHeightMap_ = std::move(heightMap);
    } catch (const std::exception& error) { Log::Info(error); }
    // Runs for accepted and refused text alike, after the hint members have their final content.
    Reset();
}

}  // namespace tovan::orrin::ui
