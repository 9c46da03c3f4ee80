// Pictures of whole texts. Making one is slow, so they are kept while they are drawn. One cache serves all contexts;
// main thread.
#pragma once
#include <string>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/names.h"
#include "host/screen.h"

namespace tovan::orrin::graphics {

class FontTextures {
public:
    static constexpr int KEPT_FRAMES = 40;  // without a use
    /// Beyond so many, a new one drives out the oldest, unless that was used in the last few frames.
    static constexpr size_t CROWD = 100;
    static constexpr int KEPT_FRAMES_IN_CROWD = 5;

    struct Key {
        int size = 0;  // pixels
        int32_t color = 0;
        bool bold = false;
        int outlineWidth = 0, outlineQuality = 0;  // of bold ones
        const host::Face* letters = nullptr;       // they change with the language
        std::string text;
        bool operator==(const Key&) const = default;
    };

    static FontTextures& GetInstance();

    Ref<Image> Get(const Key& key, int frame);  // none when the platform makes none
    void RemoveExpired(int frame);

private:
    struct FontTexture {
        Key key;
        Ref<Image> image;
        int lastFrame;
    };
    bool RemoveOldest(int frame, int keptFrames);

    std::vector<FontTexture> textures_;  // the last one used comes first
};

}  // namespace tovan::orrin::graphics
