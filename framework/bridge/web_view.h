// What shows the page of a WebBox. Each box has a view of its own, which ends with it.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "framework/bridge/web_box.h"

namespace tovan::orrin::ui {

/// A web view that an application brings along for boxes with WebBoxFlags::Gree. It may call its
/// handlers on any thread.
class WebViewObject {
public:
    /// Unset: there is none, and such a box fails to load anything.
    static inline std::function<std::unique_ptr<WebViewObject>()> Make;

    virtual ~WebViewObject() = default;
    virtual void Init(WebBox::Listener onMessage, WebBox::Listener onError,
                      WebBox::Listener onLoaded) = 0;
    virtual void LoadURL(const std::string& url) = 0;
    virtual void SetMargins(int left, int top, int right, int bottom) = 0;  // pixels
    virtual void SetVisibility(bool visible) = 0;
    virtual bool GetVisibility() const = 0;
};

/// As it stands it shows nothing: the view of a box that is disposed.
class WebView {
public:
    struct Handlers {
        WebBox::Listener onMessage, onError, onLoaded;
    };

    /// The view for these flags. Null when the machine has no such one.
    static std::unique_ptr<WebView> Make(WebBoxFlags flag);

    virtual ~WebView() = default;
    /// True: the handlers hear how loading goes. A view that never tells calls none of them.
    virtual bool Reports() const { return false; }
    /// False: it is known at once that the page will not come.
    virtual bool LoadUrl(const std::string&, const Handlers&) { return false; }
    virtual void SetViewRect(const Rect&) {}
    virtual void SetVisible(bool) {}
    virtual bool Visible() const { return false; }
    virtual void Dispose() {}
};

}  // namespace tovan::orrin::ui
