/*
 * Loads the pictures of the sheets and cuts pieces out of them at whatever resolution they have.
 * Sheets and pictures share their index, and Load fills the pictures before anything can be drawn.
 * Drawing and ripples both turn a piece's units into picture pixels by the factor of its sheet, so
 * SetWidth changes all its pieces at once.
 */
#include "game/surface/art_sheets.h"

#include "framework/core/arithmetic.h"
#include "framework/core/log.h"
#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "framework/storage/jar_inflater.h"

namespace vadrin::surface {

void ArtSheets::Load(const JarInflater& archive) {
    for (size_t i = 0; i < sheets_.size(); ++i) {
        const std::string file = sheets_[i].file;
        // Caught for each sheet, so one broken picture doesn't keep the others from loading.
        try {
            if (const std::optional<Bytes> data = archive.GetData(file)) {
                // There are three places for pictures; at() throws for a further sheet, which then
                // ends up in the log.
                images_.at(i) = Image::Load(*data);
                images_[i]->GetAlphaType();  // the last that anybody wants of its pixels
                images_[i]->GetImage()->leave();
            } else {
                Log::Always("system.dat: " + file + " is missing");
            }
        } catch (const std::exception& error) {
            Log::Always("system.dat: " + file + ": " + error.what());
        }
    }
}

int ArtSheets::GetWidth(int sheet) const {
    const Ref<Image>& image = images_.at(sheet);
    return image ? image->GetWidth() : 0;
}

// A picture 768 wide whose pieces are given for 384 has a factor of 2; without a picture it is 0.
float ArtSheets::GetFactor(int sheet) const {
    return static_cast<float>(GetWidth(sheet)) / static_cast<float>(sheets_.at(sheet).width);
}

void ArtSheets::Draw(Graphics& g, const ArtPiece& piece, float x, float y, float w, float h) const {
    // Comes before the plain index below: at() inside throws for a number that has no sheet.
    const float factor = GetFactor(piece.sheet);
    auto pixels = [factor](int units) {
        // Rounds to whole pixels: at a factor of 1.5, unit 5 becomes pixel 8.
        return TruncInt(factor * static_cast<float>(units) + 0.5f);
    };
    g.DrawScaledImage(images_[piece.sheet], x, y, w, h, pixels(piece.u), pixels(piece.v),
                      pixels(piece.w), pixels(piece.h));
}

// Unlike Draw, this leaves the source area unrounded. The piece's own offset is not in the result,
// so the caller has to add it to the position.
TouchEffect::Picture ArtSheets::GetPicture(const ArtPiece& piece, float scale) const {
    const float factor = GetFactor(piece.sheet);
    const float w = static_cast<float>(piece.w), h = static_cast<float>(piece.h);
    return {images_[piece.sheet],
            scale * w,
            scale * h,
            factor * static_cast<float>(piece.u),
            factor * static_cast<float>(piece.v),
            factor * w,
            factor * h};
}

}  // namespace vadrin::surface
