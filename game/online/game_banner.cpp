/*
 * Does its work from within Draw: a hidden strip drops its picture, a visible one lets Advance
 * start the advert or change the picture and is then painted. Load picks an entry of the archive
 * and Unload frees it; image_, current_ and the time stamps are what these steps share.
 * DrawPicture also registers the picture for touches, and OnTouchEvent answers a click with the
 * share dialog or the browser. The times are looked at while drawing, so a strip that isn't drawn
 * doesn't move on.
 */
#include "game/online/game_banner.h"

#include "framework/bridge/ad_mob_view.h"
#include "framework/bridge/plugin_base.h"
#include "framework/bridge/sns_share_util.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/java/j_string.h"
#include "framework/core/java/j_system.h"
#include "framework/media/image.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/touch/surface_manager_base.h"
#include "framework/shell/touch/touch_component.h"
#include "framework/shell/touch/touch_event.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/storage.h"

namespace vadrin::online {

namespace {

// The advert starts 10 s after the banner was made, a picture gives way after 20 s, and a strip
// that stayed black tries again after 1 s.
constexpr int64_t ADVERT_DELAY = 10'000, PICTURE_TIME = 20'000, RETRY_PAUSE = 1'000;  // ms
constexpr int ID_PICTURE = 0;
constexpr int DIMMED = 240;  // of 255: a finger lights the picture up

int64_t Now() { return JSystem::CurrentTimeMillis(); }

// The slash is added where the address lacks one, or "friend/" would run into the end of it.
std::string InvitationPage() {
    std::string site = Config::URL_SITE;
    if (!site.ends_with('/')) site += '/';
    return site + "friend/?gm=" + std::to_string(Config::PID) + "&dl=store";
}

}  // namespace

// A seed from the host would shift the chances of the game.
GameBanner::GameBanner() : showBeginTime_(Now()), random_(showBeginTime_) {}

GameBanner* GameBanner::GetInstance() {
    // Never deleted: its picture can't be freed after the host
    static GameBanner* const instance = new GameBanner;
    return instance;
}

// A strip whose top is at the screen height or below can't be seen. A missing advert view counts
// as an advert that hasn't loaded.
bool GameBanner::Visible() const {
    const Ptr<AdMobView> advert = Canvas::GetInstance()->GetAdMobView();
    return y_ < IApplication::GetHeight() && !(advert && advert->IsLoad());
}

void GameBanner::Draw(Graphics& g) {
    const Ptr<SurfaceManagerBase> surfaces = Canvas::GetInstance()->GetSurfaceManager();
    // Comes before the test of Visible, so that the picture isn't thrown away while the surfaces
    // turn.
    if (surfaces && surfaces->IsRotating()) return;
    // Runs at each draw while hidden, which costs nothing once image_ is empty. When the strip
    // comes back, it begins with the picture for friends again.
    if (!Visible()) return Unload();
    Advance();
    g.SetColor(Graphics::BLACK);
    g.FillRect(x_, y_, width_, height_);
    if (image_) DrawPicture(g);
}

/// Once the advert is on its way, the picture stays.
void GameBanner::Advance() {
    if (const Ptr<AdMobView> advert = Canvas::GetInstance()->GetAdMobView()) {
        if (!advert->IsStart() && Now() - showBeginTime_ >= ADVERT_DELAY) advert->Start();
        if (advert->IsStart()) return;
    }
    // With a picture its age decides, without one the time of the next attempt. That is 0 at
    // first, so the first visible draw loads at once.
    if (image_ ? Now() - currentBeginTime_ > PICTURE_TIME : Now() >= nextAttempt_) Load();
}

void GameBanner::DrawPicture(Graphics& g) {
    const int imageWidth = image_->GetWidth(), imageHeight = image_->GetHeight();
    // The picture fills the height of the strip and keeps its proportions: 640 x 100 in a strip 50
    // high gives 0.5, thus 320 x 50.
    const float scale = static_cast<float>(height_) / static_cast<float>(imageHeight);
    const float width = scale * static_cast<float>(imageWidth);
    const float height = scale * static_cast<float>(imageHeight);
    const float x = (static_cast<float>(width_) - width) * 0.5f;
    const bool pressed = CheckFirstTouch(ID_PICTURE);
    const int share = pressed ? 255 : DIMMED;
    // The two shares add up to 255: 255 and 0 under a finger, 240 and 15 otherwise.
    const RenderModeScope mix(g, pressed ? Graphics::OP_REPL : Graphics::OP_ADD, share,
                              255 - share);
    g.DrawScaledImage(image_, x, y_, width, height, 0, 0, imageWidth, imageHeight);
    // current_ goes along as the value of the touch area; OnTouchEvent tells by it which picture
    // was clicked.
    AddTouchComponent(ID_PICTURE, TruncInt(x - static_cast<float>(x_)), 0, TruncInt(width),
                      TruncInt(height), current_);
}

void GameBanner::OnTouchEvent(TouchEvent& event) {
    if (event.type != TouchEvent::TYPE_CLICK) return;
    if (event.component->value == FRIEND_BANNER && PluginBase::CurrentActivity()) {  // a phone
        SNSShareUtil::Share(friendBanner_ + "\n" + InvitationPage() + "\n\n", "", std::nullopt);
    } else {
        Canvas::OpenBrowser(Config::URL_SITE);
    }
}

// With picture 2 on show, 0, 1, 3, 4 and 5 may follow, as far as the archive has them. With none
// on show, just the one for friends may.
std::vector<int> GameBanner::Candidates(const JarInflater& archive) const {
    std::vector<int> candidates;
    for (int i = 0; i < std::ssize(FILENAMES); ++i) {
        const bool mayFollow = image_ ? i != current_ : i == FRIEND_BANNER;
        if (mayFollow && archive.Exist(FILENAMES[i])) candidates.push_back(i);
    }
    return candidates;
}

void GameBanner::Load() {
    const bool wasBlack = !image_;
    try {
        const JarInflater archive(Storage::Read(Storage::MEDIA_RESOURCE, 0, "banner.dat"));
        friendBanner_ = JString::New(archive.GetData("friend_banner.txt").value());
        const std::vector<int> candidates = Candidates(archive);
        // Has to wait until Candidates is through, which reads image_ and current_; both are
        // cleared here.
        Unload();
        if (!candidates.empty()) {
            // NextInt gives 0 to size - 1 and needs a positive bound, hence the test for an empty
            // list.
            current_ = candidates[random_.NextInt(static_cast<int32_t>(candidates.size()))];
            image_ = Image::Load(archive.GetData(FILENAMES[current_]).value());
            currentBeginTime_ = Now();
        }
    } catch (const std::exception&) {  // a black strip harms nobody
        // An exception can come after current_ was chosen but before image_ was set. Unload brings
        // both back to "none".
        Unload();
    }
    // Without the pause a black strip would read the archive at each draw. If a picture was on
    // show before, no pause is set, and the next draw may try at once.
    if (wasBlack && !image_) nextAttempt_ = Now() + RETRY_PAUSE;
}

void GameBanner::Unload() {
    if (image_) image_->Dispose();
    image_ = nullptr;
    current_ = NONE;
}

}  // namespace vadrin::online
