// How the pixels of a primitive meet the target, as a set of bits. Primitives with equal bits and
// the same picture can be drawn together; the text made of the bits names a material in logs.
#pragma once
#include <cstdint>
#include <string>

#include "host/screen.h"

namespace tovan::orrin::graphics {

/// The part of the drawing state that matters here.
struct MaterialRequest {
    int op = 0, src = 255, dst = 0;  // render mode: operator and ratios
    bool tinted = false;             // towards the blend colour
    bool blended = false;            // any blend mode but none
    bool gui = false;                // drawn at once, outside of GL levels
    bool useClip = false;
    bool setClip = false, mask = false;  // the shape goes into the clip, or is cut out of it
    bool texture = false;
    int alphaType = -1;  // of the picture
    int order = -1;      // 1 the opaque part of a mixed picture, 2 its translucent part
    float alpha = 1;
    bool white = true;  // no vertex colours to bring in
};

class MaterialBits {
public:
    static constexpr uint32_t NAMEBIT_GUI = 1, NAMEBIT_SETCLIP = 2, NAMEBIT_USECLIP = 4;
    static constexpr uint32_t NAMEBIT_MASKMODE = 8, NAMEBIT_TEXTURE = 16, NAMEBIT_BLEND = 32;
    static constexpr uint32_t NAMEBIT_ADD = 64, NAMEBIT_SUB = 128;
    static constexpr uint32_t NAMEBIT_OPAQUE = 256;       // no blending
    static constexpr uint32_t NAMEBIT_TRANSPARENT = 512;  // drawn last, hides nothing
    static constexpr uint32_t NAMEBIT_ALPHATEST = 1024;   // drawn where it is seen
    static constexpr uint32_t NAMEBIT_OPATRANS1 = 2048, NAMEBIT_OPATRANS2 = 4096;
    // Of the operators: source and target cross-faded, the source alone, the target alone.
    static constexpr uint32_t NAMEBIT_INDEX0 = 8192, NAMEBIT_INDEX1 = 16384, NAMEBIT_INDEX2 = 32768;
    static constexpr uint32_t NAMEBIT_UNTICOLOR = 65536;  // vertex colours don't matter
    // With one of these the material clears that part of the target, and no other bit counts.
    static constexpr uint32_t NAMEBIT_CLEAR_COLOR = 131072, NAMEBIT_CLEAR_DEPTH = 262144,
                              NAMEBIT_CLEAR_STENCIL = 524288;
    static constexpr uint32_t NAMEBIT_CLEAR =
        NAMEBIT_CLEAR_COLOR | NAMEBIT_CLEAR_DEPTH | NAMEBIT_CLEAR_STENCIL;
    /// For Graphics::SetMaterial: what is drawn leaves no colour, but hides what comes later and lies deeper.
    static constexpr uint32_t NAMEBIT_DEPTHONLY = 1048576;
    static constexpr uint32_t NAMEBIT_CUSTOM = 2097152;  // a caller's shader says it all

    static uint32_t GetNameId(const MaterialRequest& request);
    static uint32_t GetClearId(bool clearDepth, bool clearColor, bool clearStencil);
    /// What vertex colours count as: the first translucent alpha, else the last invisible one, else 1.
    static float GetAlpha(std::span<const host::Color> colors);
    static std::string GetName(uint32_t bits);
    /// Without picture and tint.
    static host::Material GetState(uint32_t bits);
    /// Lower ones are drawn first: opaque, tested, translucent; fading the target just before.
    static int GetRenderQueue(uint32_t bits);
};

}  // namespace tovan::orrin::graphics
