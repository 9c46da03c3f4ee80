// A web page over the game, with word of its loading and of what it says. A screen owns the box.
// Main thread; the callbacks run there, too, and may dispose or destroy their box.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/geometry.h"
#include "framework/core/java/ref.h"

namespace tovan::orrin::ui {

/// What shows the page. None: a tab of the system's browser. Old: the phone's own view. Gree: a
/// WebViewObject that the application brings, the only one that tells how loading goes.
enum class WebBoxFlags { None = 0, Old = 1, Gree = 2 };

constexpr bool HasFlag(WebBoxFlags source, WebBoxFlags flag) {
    return (static_cast<int>(source) & static_cast<int>(flag)) == static_cast<int>(flag);
}

class WebView;

class WebBox {
public:
    enum class LoadingStates { None, Loading, Success, Failure };
    using OnWebViewClosed = std::function<void()>;
    using Listener = std::function<void(const std::string& text)>;

    /// `callback` runs when the player has closed the page; the box is disposed after it.
    explicit WebBox(OnWebViewClosed callback = {}, WebBoxFlags flag = WebBoxFlags::None);
    ~WebBox();
    WebBox(const WebBox&) = delete;
    WebBox& operator=(const WebBox&) = delete;
    /// Null when the machine has no such view.
    static std::unique_ptr<WebBox> Create(OnWebViewClosed callback, WebBoxFlags flag);

    void LoadUrl(const std::string& url);
    /// In game units of the surface; without one, in pixels. With `g` from its origin.
    void SetViewRect(SurfaceBase* surface, int x, int y, int width, int height);
    void SetViewRect(Graphics* g, SurfaceBase* surface, int x, int y, int width, int height);
    void SetVisible(bool visible);
    bool Visible() const;
    void SetJavaScriptEnabled(bool) {}  // no view lets itself be told
    static void OpenAuthWebView(const std::string&, WebBoxFlags) {}
    /// As often as one likes; the box does nothing afterwards.
    void Dispose();

    LoadingStates LoadingState() const { return loadingState_; }
    const std::string& Url() const { return url_; }
    const Rect& DisplayRect() const { return displayRect_; }  // pixels
    Ptr<SurfaceBase> DisplaySurface() const { return displaySurface_; }
    bool Fullscreen() const { return fullscreen_; }

    /// The system's word that a page was closed. It is for the oldest box of a browser's tab or the old view.
    static void OnWebViewClose();
    /// Over all surfaces: a wheel in place of every page that loads, a cross for one that has failed.
    static void DrawOverlays(Graphics& g);

    bool InvisibleLoading = false;          // the page is hidden until it has loaded
    bool ShowProgress = false;              // the same, and DrawOverlays stands in for it
    Listener OnLoadSuccess, OnLoadFailure;  // one of them once for each LoadUrl, with the address
    Listener OnMessage;                     // all that the page says but "jump@address"

private:
    /// An entry of the display list. In the editor a page's place is known by its colour, the key,
    /// which the next box takes over.
    struct Slot {
        int32_t key;
        WebBox* box;
    };

    Listener Hear(void (WebBox::*event)(const std::string&));
    void OnLoaded(const std::string& url);
    void OnError(const std::string& url);
    void OnJS(const std::string& message);
    void EnterWebList();
    void DrawOverlay(Graphics& g, int32_t key) const;

    static std::vector<Slot>& webList_;
    static std::vector<WebBox*>& closable_;  // those that OnWebViewClose can mean

    std::shared_ptr<WebView> view_;
    const bool isAvailable_;         // else every page fails to load
    std::shared_ptr<WebBox*> self_;  // until it is disposed; watched by whoever may outlive that
    OnWebViewClosed callback_;
    const bool fullscreen_;
    Rect displayRect_;
    Ptr<SurfaceBase> displaySurface_;
    std::string url_;
    LoadingStates loadingState_ = LoadingStates::None;
};

}  // namespace tovan::orrin::ui
