/*
 * Packs a drawing request into a word of bits, from which host state, queue and log name are read
 * back. GetNameId deals with the clip first, then with operator and ratios, then with how
 * translucent the pixels are once opacity is counted. Materials are shared by equal bits, so
 * requests that draw alike are brought to the same bits where possible. GetState and
 * GetRenderQueue rely on the combinations that GetNameId makes; a change to one has to be followed
 * through the others.
 */
#include "framework/render/material_bits.h"

#include "framework/media/image.h"
#include "framework/render/graphics.h"

namespace tovan::orrin::graphics {

namespace {

// The alpha type that the picture has in effect: opacity and operators make translucent of it.
int EffectiveAlphaType(const MaterialRequest& r, int op) {
    // Later lines override earlier ones: the opaque part of a mixed picture is alpha tested, but
    // an operator other than REPL makes even that translucent. Then opacity counts: an opaque
    // picture stays so at 1, is translucent at 0.5 and alpha tested at 0.
    int type = r.texture ? r.alphaType : Image::ALPHATYPE_UNKNOWN;
    if (r.order == 1) type = Image::ALPHATYPE_ALPHATEST;
    if (r.order == 2 || op != Graphics::OP_REPL) type = Image::ALPHATYPE_TRANSPARENT;
    if (r.alpha > 0.99f) return type;
    if (r.alpha >= 0.01f) return Image::ALPHATYPE_TRANSPARENT;
    // What isn't seen must not hide what lies behind it either.
    return type == Image::ALPHATYPE_TRANSPARENT ? type : Image::ALPHATYPE_ALPHATEST;
}

}  // namespace

uint32_t MaterialBits::GetNameId(const MaterialRequest& r) {
    uint32_t bits = (r.gui ? NAMEBIT_GUI : 0) | (r.texture ? NAMEBIT_TEXTURE : 0);
    if (r.setClip) return bits | NAMEBIT_SETCLIP | (r.mask ? NAMEBIT_MASKMODE : 0);

    // Adding the whole source to none of the target is plain replacement. Settled before the alpha
    // type is found, this lets an opaque picture keep OPAQUE and do without blending.
    int op = r.op == Graphics::OP_ADD && r.src >= 255 && r.dst == 0 ? Graphics::OP_REPL : r.op;
    int alphaType = EffectiveAlphaType(r, op);
    if (r.useClip) bits |= NAMEBIT_USECLIP;
    if (r.tinted) bits |= NAMEBIT_BLEND;
    if (r.texture && r.white && r.alpha >= 0.99f && op == Graphics::OP_REPL && r.src >= 255 &&
        !r.blended)
        bits |= NAMEBIT_UNTICOLOR;
    if (op == Graphics::OP_SUB) {
        bits |= NAMEBIT_SUB;
        bits |= r.src + r.dst == 255 ? NAMEBIT_INDEX0 : r.src < 1 ? NAMEBIT_INDEX2 : NAMEBIT_INDEX1;
    } else if (op == Graphics::OP_ADD) {
        // Ratios 128 and 127 give INDEX0, 255 and 255 INDEX1, 0 and 128 INDEX2. The sum is tested
        // first, so 0 and 255 give INDEX0.
        bits |= NAMEBIT_ADD;
        bits |= r.src + r.dst == 255 ? NAMEBIT_INDEX0
                : r.dst == 255       ? NAMEBIT_INDEX1
                                     : NAMEBIT_INDEX2;
    } else if (alphaType == Image::ALPHATYPE_OPAQUE) {
        bits |= NAMEBIT_OPAQUE;
    }
    // GUI materials end here without TRANSPARENT or ALPHATEST; GetState stops their depth writes
    // by the GUI bit itself.
    if (r.gui) return bits;
    if (alphaType == Image::ALPHATYPE_TRANSPARENT) bits |= NAMEBIT_TRANSPARENT;
    if (alphaType == Image::ALPHATYPE_ALPHATEST) bits |= NAMEBIT_ALPHATEST;
    if (r.order == 1) bits |= NAMEBIT_OPATRANS1;
    if (r.order == 2) bits |= NAMEBIT_OPATRANS2;
    return bits;
}

uint32_t MaterialBits::GetClearId(bool clearDepth, bool clearColor, bool clearStencil) {
    // With nothing to clear the result is 0, which GetState takes for an ordinary shape.
    return (clearDepth ? NAMEBIT_CLEAR_DEPTH : 0) | (clearColor ? NAMEBIT_CLEAR_COLOR : 0) |
           (clearStencil ? NAMEBIT_CLEAR_STENCIL : 0);
}

float MaterialBits::GetAlpha(std::span<const host::Color> colors) {
    float alpha = 1;
    for (const host::Color& color : colors) {
        if (color.a >= 0.99f) continue;
        // An invisible alpha is kept but the search goes on: 1, 0, 0.5 gives 0.5, while 1, 0 gives
        // 0.
        alpha = color.a;
        if (alpha >= 0.01f) break;
    }
    return alpha;
}

std::string MaterialBits::GetName(uint32_t bits) {
    std::string name = "Tovan/";
    auto add = [&](uint32_t bit, const char* text) {
        if (bits & bit) name += text;
    };
    if (bits & NAMEBIT_CLEAR) {
        name += "Clear/";
        add(NAMEBIT_CLEAR_COLOR, "Color");
        add(NAMEBIT_CLEAR_DEPTH, "Depth");
        add(NAMEBIT_CLEAR_STENCIL, "Stencil");
        return name;
    }
    add(NAMEBIT_GUI, "GUI/");
    add(NAMEBIT_SETCLIP, bits & NAMEBIT_MASKMODE ? "Mask/" : "Clip/");
    add(NAMEBIT_UNTICOLOR, "Unc/");
    add(NAMEBIT_USECLIP, "Clipped");
    name += bits & NAMEBIT_TEXTURE ? "Texture" : "Shape";
    add(NAMEBIT_BLEND, "Blend");
    add(NAMEBIT_ADD, "-Add");
    add(NAMEBIT_SUB, "-Sub");
    add(NAMEBIT_INDEX0, "0");
    add(NAMEBIT_INDEX1, "1");
    add(NAMEBIT_INDEX2, "2");
    add(NAMEBIT_OPAQUE, "-Opaque");
    add(NAMEBIT_TRANSPARENT, "-Trans");
    add(NAMEBIT_ALPHATEST, "-Alpha");
    add(NAMEBIT_OPATRANS1, "OT1");
    add(NAMEBIT_OPATRANS2, "OT2");
    add(NAMEBIT_DEPTHONLY, "-Depth");
    return name;
}

host::Material MaterialBits::GetState(uint32_t bits) {
    host::Material state;
    if (bits & NAMEBIT_CLEAR) {
        state.blend = bits & NAMEBIT_CLEAR_COLOR ? host::Blend::Off : host::Blend::Keep;
        if (bits & NAMEBIT_CLEAR_STENCIL) state.stencil = host::Stencil::Reset;
        state.depthTest = false;
        state.depthWrite = (bits & NAMEBIT_CLEAR_DEPTH) != 0;
        return state;
    }
    if (bits & NAMEBIT_SETCLIP) {
        state.blend = host::Blend::Keep;
        state.alpha = host::Alpha::Seen;
        state.stencil = bits & NAMEBIT_MASKMODE ? host::Stencil::Reset : host::Stencil::Set;
        state.source = bits & NAMEBIT_TEXTURE ? host::Source::Texture : host::Source::Color;
        state.depthWrite = false;
        return state;
    }
    // The first match wins, so DEPTHONLY beats the operators, and INDEX2 fades for ADD and SUB
    // alike. ADD with INDEX0 matches no branch and keeps the default blend.
    if (bits & NAMEBIT_DEPTHONLY) state.blend = host::Blend::Keep;
    else if (bits & NAMEBIT_INDEX2) state.blend = host::Blend::Fade;
    else if (bits & NAMEBIT_INDEX1)
        state.blend = bits & NAMEBIT_SUB ? host::Blend::Subtract : host::Blend::Add;
    else if (bits & NAMEBIT_SUB) state.blend = host::Blend::SubtractOver;
    else if (bits & NAMEBIT_OPAQUE) state.blend = host::Blend::Off;

    // The part bits come first because GetNameId sets OPATRANS1 together with ALPHATEST, and the
    // plain test would otherwise hide Solid.
    if (bits & NAMEBIT_OPATRANS1) state.alpha = host::Alpha::Solid;
    else if (bits & NAMEBIT_OPATRANS2) state.alpha = host::Alpha::Soft;
    else if (bits & NAMEBIT_ALPHATEST) state.alpha = host::Alpha::Seen;

    if (bits & NAMEBIT_USECLIP) state.stencil = host::Stencil::Inside;
    state.depthWrite = !(bits & (NAMEBIT_GUI | NAMEBIT_TRANSPARENT));
    if (bits & NAMEBIT_TEXTURE)
        state.source = bits & NAMEBIT_UNTICOLOR ? host::Source::Texture
                       : bits & NAMEBIT_BLEND   ? host::Source::Tint
                                                : host::Source::TextureColor;
    return state;
}

int MaterialBits::GetRenderQueue(uint32_t bits) {
    int queue = 2000;
    if (bits & (NAMEBIT_TRANSPARENT | NAMEBIT_SETCLIP)) queue = 3000;
    else if (bits & NAMEBIT_ALPHATEST) queue = 2450;
    // A translucent primitive with INDEX2 gets 2999, so the target is faded before what is drawn
    // at 3000.
    return bits & NAMEBIT_INDEX2 && !(bits & NAMEBIT_GUI) ? queue - 1 : queue;
}

}  // namespace tovan::orrin::graphics
