// Pictures of the screen for a store page: the same moment in the proportions of several devices.
#include <filesystem>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/java/numbers.h"
#include "framework/core/log.h"
#include "framework/core/orrin_util.h"
#include "framework/core/string_util.h"
#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/touch/surface_base.h"

namespace tovan::orrin::form {

namespace {

// Takes each picture by bringing the running screen into the wanted proportions, having a
// screenshot written to a temporary file, and cutting and scaling that file's image. Capture asks
// for the permission and starts CaptureAll, a routine that gives control back to the frames at
// every wait, so layout and screenshot can proceed meanwhile. Save then fits, encodes and stores
// one picture, and the names of those that succeeded go to the callback. The game is paused
// throughout, and pause, fullscreen and the advertising switch are put back at the end.
constexpr int SETTLE = 10;     // frames that the layout gets before each step
constexpr int SMALLEST = 100;  // pixels; a smaller picture was taken of an unfinished screen
constexpr int ATTEMPTS = 10;
constexpr int PATIENCE = 100;  // frames until a picture that isn't there never will be

struct Entry {
    int width = 0, height = 0;  // 0: the view as it is
    std::string suffix;
};

Entry ReadEntry(const std::string& text) {
    Entry entry;
    Array<std::string> parts = StringUtil::Split(text, ",");
    // Read before the size, so that an entry with an empty size still keeps its suffix.
    // "1242:2208,_a" gives 1242, 2208 and "_a"; ",_a" leaves both numbers at 0.
    if (parts.Length() > 1) entry.suffix = parts[1];
    if (parts.Length() == 0 || parts[0].empty()) return entry;
    Array<std::string> size = StringUtil::Split(parts[0], ":");
    entry.width = JInteger::ParseInt(size[0]);
    entry.height = JInteger::ParseInt(size[1]);
    return entry;
}

std::vector<std::string> DefaultEntries() {
    if (Config::LANDSCAPE_GAME) {
        return {"2688:1242,_2688_1242_65inch", "2208:1242,_2208_1242_55inch",
                "2732:2048,_2732_2048_129inch"};
    }
    return {"1242:2688,_1242_2688_65inch", "1242:2208,_1242_2208_55inch",
            "2048:2732,_2048_2732_129inch"};
}

Routine Wait(int frames) {
    for (int i = 0; i < frames; ++i) co_await NextFrame();
}

/// The view alone, in its logical size.
void CropToView(Image& image, const SurfaceBase& view) {
    float scale = IApplication::GetScaleRatio(false);
    // The scale is a percentage: a view 640 wide at 200 gives 640 * 100 / 200 + 0.1, cut to 320.
    // The 0.1 keeps a quotient that falls just short of a whole number from losing a pixel. The
    // height gives up one row, in the source as in the result.
    image.Resize(TruncInt(static_cast<float>(view.GetWidth() * 100) / scale + 0.1f),
                 TruncInt(static_cast<float>(view.GetHeight() * 100) / scale - 1 + 0.1f),
                 view.GetX(), view.GetY(), view.GetWidth(), view.GetHeight() - 1);
}

/// The part from the top that has the proportions of the entry; what the screen lacks in height is black.
Ref<Image> FitToEntry(const Ref<Image>& captured, const Entry& entry) {
    int width = captured->GetWidth();
    // A capture 1000 wide for 1242:2688 needs 1000 * 2688 / 1242, cut to 2164 rows. One of 2400
    // rows is cropped to that, one of 2000 is copied onto a black image of 2164. The entry's width
    // must not be 0 here; Save sends such entries to CropToView.
    int height =
        TruncInt(static_cast<float>(width * entry.height) / static_cast<float>(entry.width) + 0.1f);
    Ref<Image> image = captured;
    if (captured->GetHeight() < height) {
        image = Image::CreateImage(width, height, Image::Format::ARGB32, Image::Filter::Trilinear);
        image->Clear(Graphics::BLACK);
        image->SetARGBPixels(0, 0, width, captured->GetHeight(),
                             captured->GetARGBPixels(0, 0, width, captured->GetHeight()));
    }
    // Works in place, so without the black image the captured one itself is changed.
    image->Resize(entry.width, entry.height, 0, 0, width, height);
    return image;
}

/// None when that failed: the other pictures are taken all the same.
std::optional<std::string> Save(const Ref<Image>& captured, const Entry& entry,
                                Ptr<SurfaceBase> view, bool saveToTmpDirectory) {
    try {
        Ref<Image> image = captured;
        if (entry.width == 0) {
            CropToView(*image, *view);
        } else {
            image = FitToEntry(captured, entry);
        }
        std::string name = "{date}" + entry.suffix + ".png";
        Bytes png = OrrinUtil::EncodeToPNG(*image->GetImage());
        return saveToTmpDirectory ? TovanPlugin::SaveToTmpCaptureDirectory(name, png)
                                  : TovanPlugin::SaveToSd(name, png);
    } catch (const std::exception& error) {
        Log::Info("Capture", &error);
        return std::nullopt;
    }
}

}  // namespace

void FormManagerBase::Capture(SurfaceBase* view, std::vector<std::string> captureTables,
                              OnCaptureCompleted method, bool saveToTmpDirectory, bool fullscreen) {
    IApplication* app = IApplication::GetCurrentApp();
    app->RequestPermission(
        IApplication::Permissions::WRITE_EXTERNAL_STORAGE, std::nullopt, false,
        [=, this](bool granted) {
            // Tested when the answer arrives, not when the question is put, as another capture may
            // have begun in between. The lambda holds copies of the tables and the callback
            // because Capture has returned by then.
            if (granted && !capturing_) {
                IApplication::StartRoutine(
                    CaptureAll(view, captureTables, method, saveToTmpDirectory, fullscreen));
            }
            return true;
        });
}

Routine FormManagerBase::CaptureAll(SurfaceBase* view, std::vector<std::string> captureTables,
                                    OnCaptureCompleted method, bool saveToTmpDirectory,
                                    bool fullscreen) {
    Canvas* canvas = Canvas::GetInstance();
    // The old settings are noted before anything is changed, for the restoring at the end.
    bool wasPaused = pause_;
    bool wasFullscreen = canvas->IsFullscreen();
    const bool hadBanner = Config::ADMOB_ENABLE;
    if (Config::ORRIN_EDITOR) Config::ADMOB_ENABLE = false;
    SetPause(true);
    if (fullscreen) canvas->Fullscreen(true);
    capturing_ = true;
    // Whatever fails inside is caught below, so the lines that restore the settings run in either
    // case.
    try {
        std::vector<std::string> files;
        if (captureTables.empty()) captureTables = DefaultEntries();
        for (const std::string& text : captureTables) {
            Entry entry = ReadEntry(text);
            Ref<Image> image;
            for (int i = 0; i < ATTEMPTS && !image; ++i) {
                co_await Wait(SETTLE);
                if (entry.width > 0) canvas->SetAspectRatio(entry.width, entry.height);
                co_await Wait(SETTLE);
                // Each attempt gets a new number, so a picture that arrives late from an earlier
                // attempt isn't taken for this one.
                std::filesystem::path file =
                    std::filesystem::path(IApplication::GetDataPath()) /
                    ("temporary_screenshot" + std::to_string(captureCount_++) + ".png");
                OrrinUtil::CaptureScreenshot(file.string());
                for (int frame = 0; !std::filesystem::exists(file); ++frame) {
                    // This ends the whole capture without a call of the callback, unlike a failure
                    // in Save, which costs one picture.
                    if (frame == PATIENCE) throw IOException("no picture of the screen");
                    co_await NextFrame();
                }
                image = Image::Load(*host::readFile(file), Image::Format::ARGB32,
                                    Image::Filter::Trilinear);
                std::filesystem::remove(file);
                // Dropping the image starts the next attempt. Only a picture that is too small in
                // both directions is rejected: 90 by 200 passes.
                if (image->GetWidth() < SMALLEST && image->GetHeight() < SMALLEST) image = nullptr;
            }
            // After the last attempt the entry is given up and the next one gets its turn.
            if (!image) continue;
            auto saved = Save(image, entry, view, saveToTmpDirectory);
            if (saved) files.push_back(*saved);
        }
        if (method) method(files);
    } catch (const std::exception& error) {
        TovanPlugin::ShowToast(TypeNameOf(error) + ": " + error.what());
    }
    SetPause(wasPaused);
    capturing_ = false;
    canvas->Fullscreen(wasFullscreen);
    canvas->SetAspectRatio();
    if (Config::ORRIN_EDITOR) Config::ADMOB_ENABLE = hadBanner;
}

}  // namespace tovan::orrin::form
