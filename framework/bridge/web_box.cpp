#include "framework/bridge/web_box.h"

#include <algorithm>

#include "framework/bridge/web_view.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/core/matrix.h"
#include "framework/media/seb.h"
#include "framework/media/tovanlib.h"
#include "framework/online/http/http.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/surface_manager_base.h"

namespace tovan::orrin::ui {

namespace {

SurfaceBase* FirstSurface() {
    const Ptr<SurfaceManagerBase> surfaces = Canvas::GetInstance()->GetSurfaceManager();
    if (!surfaces || surfaces->GetSurfaceList().IsEmpty()) return nullptr;
    return surfaces->GetSurfaceList().FirstElement();
}

/// A page must not start whatever else the system has a handler for.
bool MayJumpTo(const std::string& address) {
    const std::string lower = StringEx::ToLowerCase(address);
    return Http::IsAbsolute(lower) || lower.starts_with("market://");
}

/// The wheel on white, shrunk where the rectangle is too small for it.
void DrawProgress(Graphics& g, const Rect& rect) {
    g.FillRect(rect.X, rect.Y, rect.Width, rect.Height, Graphics::WHITE);
    const Ref<Seb> wheel = Tovanlib::GetSeb(Tovanlib::CONNECTING_ANIM);
    if (!wheel) return;
    const auto fit = [](int room, int size) { return size == 0 ? 0 : room * 100 / size; };
    const std::array<int32_t, 4> bounds = wheel->GetBoundingRect();
    const int percent = std::min({fit(rect.Width, bounds[2]), fit(rect.Height, bounds[3]), 100});
    const float scale = static_cast<float>(percent) / 100;
    const MatrixScope shrunk(g, Matrix::ScaleTemporary(scale, scale, 0, 0));
    Tovanlib::DrawConnectingAnim(g, rect.X + rect.Width / 2, rect.Y + rect.Height / 2, false);
}

void DrawFailure(Graphics& g, const Rect& rect) {
    const int right = rect.Right() - 1, bottom = rect.Bottom() - 1;
    g.FillRect(rect.X, rect.Y, rect.Width, rect.Height, Graphics::RED);
    g.FillRect(rect.X + 1, rect.Y + 1, rect.Width - 2, rect.Height - 2, Graphics::WHITE);
    g.DrawLine(rect.X, rect.Y, right, bottom, 1, Graphics::RED);
    g.DrawLine(right, rect.Y, rect.X, bottom, 1, Graphics::RED);
}

}  // namespace

// Never destroyed: a box may belong to something that lives as long as the process.
std::vector<WebBox::Slot>& WebBox::webList_ = *new std::vector<Slot>;
std::vector<WebBox*>& WebBox::closable_ = *new std::vector<WebBox*>;

// ---- Its life

WebBox::WebBox(OnWebViewClosed callback, WebBoxFlags flag)
    : view_(WebView::Make(flag)),
      isAvailable_(view_ != nullptr),
      self_(std::make_shared<WebBox*>(this)),
      callback_(std::move(callback)),
      fullscreen_(flag == WebBoxFlags::None) {
    if (!view_) view_ = std::make_shared<WebView>();
    SurfaceBase* first = FirstSurface();
    if (first) displayRect_ = {first->GetX(), first->GetY(), first->GetWidth(), first->GetHeight()};
    if (Config::ORRIN_EDITOR) return;
    if (!HasFlag(flag, WebBoxFlags::Gree)) closable_.push_back(this);
    else if (first) SetViewRect(first, 0, 0, first->GetGameWidth(), first->GetGameHeight());
}

std::unique_ptr<WebBox> WebBox::Create(OnWebViewClosed callback, WebBoxFlags flag) {
    auto box = std::make_unique<WebBox>(std::move(callback), flag);
    return box->isAvailable_ ? std::move(box) : nullptr;
}

WebBox::~WebBox() {
    try {
        Dispose();
    } catch (const std::exception& error) { Log::Info("WebBox", &error); }
}

void WebBox::Dispose() {
    self_ = nullptr;
    std::erase(closable_, this);
    for (Slot& slot : webList_) {
        if (slot.box == this) slot.box = nullptr;
    }
    std::exchange(view_, std::make_shared<WebView>())->Dispose();
}

void WebBox::OnWebViewClose() {
    if (closable_.empty()) return;
    WebBox& box = *closable_.front();
    closable_.erase(closable_.begin());
    const std::weak_ptr<WebBox*> watch = box.self_;
    if (const OnWebViewClosed callback = std::move(box.callback_)) callback();
    if (!watch.expired()) box.Dispose();
}

// ---- Its place

void WebBox::SetViewRect(SurfaceBase* surface, int x, int y, int width, int height) {
    displaySurface_ = surface;
    displayRect_ = {x, y, width, height};
    if (surface) {
        const auto pixels = [ratio = surface->GetScaleRatio()](int units) {
            return TruncInt(ratio * static_cast<float>(units) / 100 + 0.01f);
        };
        displayRect_ = {surface->GetX() + pixels(x), surface->GetY() + pixels(y), pixels(width),
                        pixels(height)};
    }
    view_->SetViewRect(displayRect_);
}

void WebBox::SetViewRect(Graphics* g, SurfaceBase* surface, int x, int y, int width, int height) {
    if (g) x += g->GetOriginX(), y += g->GetOriginY();
    SetViewRect(surface, x, y, width, height);
}

void WebBox::SetVisible(bool visible) { view_->SetVisible(visible); }
bool WebBox::Visible() const { return view_->Visible(); }

// ---- Its page

void WebBox::LoadUrl(const std::string& url) {
    if (!self_) return;
    url_ = url;
    loadingState_ = LoadingStates::Loading;
    EnterWebList();
    const std::shared_ptr<WebView> view = view_;  // a handler may run at once, and end the box
    if (view->Reports()) {
        view->SetViewRect(displayRect_);
        view->SetVisible(!InvisibleLoading && !ShowProgress);
    }
    if (!view->LoadUrl(url, {Hear(&WebBox::OnJS), Hear(&WebBox::OnError), Hear(&WebBox::OnLoaded)}))
        return OnError(url);
    if (!view->Reports()) loadingState_ = LoadingStates::Success;
}

/// A handler for any thread and any time: the event comes on the main thread, if the box is still there.
WebBox::Listener WebBox::Hear(void (WebBox::*event)(const std::string&)) {
    return [event, watch = std::weak_ptr(self_)](const std::string& text) {
        const auto deliver = [event, watch, text] {
            if (watch.expired()) return;
            WebBox& box = **watch.lock();
            (box.*event)(text);
        };
        IApplication::RunOnUiThread(deliver, false);
    };
}

// Listeners are copied before they are called: they may destroy the box, and themselves with it.

void WebBox::OnLoaded(const std::string& url) {
    if (loadingState_ != LoadingStates::Loading) return;
    loadingState_ = LoadingStates::Success;
    const std::weak_ptr<WebBox*> watch = self_;
    if (const Listener listener = OnLoadSuccess) listener(url);
    if (!watch.expired()) SetVisible(true);
}

void WebBox::OnError(const std::string& url) {
    if (loadingState_ != LoadingStates::Loading) return;
    loadingState_ = LoadingStates::Failure;
    if (const Listener listener = OnLoadFailure) listener(url);
}

void WebBox::OnJS(const std::string& message) {
    constexpr std::string_view JUMP = "jump@";
    if (StringEx::EqualsIgnoreCase(message.substr(0, JUMP.size()), JUMP)) {
        const std::string address = message.substr(JUMP.size());
        if (MayJumpTo(address)) Canvas::OpenBrowser(address);
    } else if (const Listener listener = OnMessage) {
        listener(message);
    }
}

// ---- What stands in for the page

void WebBox::EnterWebList() {
    auto slot = std::ranges::find(webList_, this, &Slot::box);
    if (slot == webList_.end()) slot = std::ranges::find(webList_, nullptr, &Slot::box);
    if (slot != webList_.end()) {
        slot->box = this;
    } else {
        const int blue = 253 - static_cast<int>(webList_.size());
        webList_.push_back({Graphics::GetColorOfRGB(255, 254, blue), this});
    }
}

void WebBox::DrawOverlays(Graphics& g) {
    for (const Slot& slot : webList_) {
        if (slot.box) slot.box->DrawOverlay(g, slot.key);
    }
}

void WebBox::DrawOverlay(Graphics& g, int32_t key) const {
    const Canvas& canvas = *Canvas::GetInstance();
    const Rect rect =
        fullscreen_ ? Rect(0, 0, canvas.GetWidth(), canvas.GetHeight()) : displayRect_;
    if (ShowProgress && loadingState_ == LoadingStates::Loading) {
        DrawProgress(g, rect);
    } else if (ShowProgress && loadingState_ == LoadingStates::Failure) {
        DrawFailure(g, rect);
    } else if (Config::ORRIN_EDITOR && Visible()) {
        g.FillRect(rect.X, rect.Y, rect.Width, rect.Height, key);
    }
}

}  // namespace tovan::orrin::ui
