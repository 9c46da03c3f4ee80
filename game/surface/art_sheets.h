// The keys and controls of the screen as pictures: sheets of the archive "system.dat" and the pieces in them. A piece
// is given for a sheet of a certain width; the sheet itself may be finer or coarser.
#pragma once
#include <array>
#include <span>
#include <vector>

#include "framework/core/java/ref.h"
#include "game/names.h"
#include "game/surface/touch_effect.h"

namespace vadrin::surface {

struct ArtPiece {
    int sheet;
    int x, y;  // from the point where it is drawn
    int u, v, w, h;
};

class ArtSheets {
public:
    struct Sheet {
        const char* file;
        int width;  // for which its pieces are given
    };

    explicit ArtSheets(std::span<const Sheet> sheets) : sheets_(sheets.begin(), sheets.end()) {}

    /// A sheet that can't be had is named in the log; its pieces stay invisible.
    void Load(const JarInflater& archive);
    void SetWidth(int sheet, int width) { sheets_.at(sheet).width = width; }
    int GetWidth(int sheet) const;  // of the picture, 0 without one

    /// The piece stretched to w x h, its own offset not counted.
    void Draw(Graphics& g, const ArtPiece& piece, float x, float y, float w, float h) const;
    /// For a ripple in which the piece is drawn `scale` times as large.
    TouchEffect::Picture GetPicture(const ArtPiece& piece, float scale) const;

private:
    float GetFactor(int sheet) const;  // pixels of the picture for one of the width given

    std::vector<Sheet> sheets_;
    std::array<Ref<Image>, 3> images_;
};

}  // namespace vadrin::surface
