#include "framework/bridge/web_view.h"

#include "framework/bridge/plugin_base.h"
#include "framework/core/config.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"

namespace tovan::orrin::ui {

namespace {

/// The system's browser, on a machine that is no phone.
class Browser final : public WebView {
public:
    bool LoadUrl(const std::string& url, const Handlers&) override {
        return Canvas::OpenBrowser(url);
    }
    bool Visible() const override { return true; }
};

/// A tab of the phone's browser, which covers the whole game.
class WebBoxPlugin final : public WebView {
public:
    explicit WebBoxPlugin(JavaHandle activity) : activity_(std::move(activity)) {
        const JavaHandle builder =
            PluginBase::New("android.support.customtabs.CustomTabsIntent$Builder");
        PluginBase::Call(builder, "setShowTitle", {false});
        tab_ = PluginBase::Call<JavaHandle>(builder, "build");
        const auto browser = PluginBase::CallStatic<std::optional<std::string>>(
            PluginBase::FindClass("org.chromium.customtabsclient.shared.CustomTabsHelper"),
            "getPackageNameToUse", {activity_});
        PluginBase::Call(PluginBase::Get<JavaHandle>(tab_, "intent"), "setPackage", {browser});
    }
    bool LoadUrl(const std::string& url, const Handlers&) override {
        const auto uri = PluginBase::CallStatic<JavaHandle>(
            PluginBase::FindClass("android.net.Uri"), "parse", {url});
        PluginBase::Call(tab_, "launchUrl", {activity_, uri});
        return true;
    }
    bool Visible() const override { return true; }

private:
    JavaHandle activity_, tab_;
};

/// The phone's own view, in a rectangle over the game.
class WebBoxPluginOld final : public WebView {
public:
    WebBoxPluginOld() { PluginBase::CallStatic(class_, "create"); }
    bool LoadUrl(const std::string& url, const Handlers&) override {
        PluginBase::CallStatic(class_, "loadUrl", {url});
        return true;
    }
    void SetViewRect(const Rect& rect) override {
        PluginBase::CallStatic(class_, "setViewRect", {rect.X, rect.Y, rect.Width, rect.Height});
    }
    void SetVisible(bool visible) override {
        PluginBase::CallStatic(class_, "setVisible", {visible});
    }
    bool Visible() const override { return PluginBase::CallStatic<bool>(class_, "visible"); }
    void Dispose() override { PluginBase::CallStatic(class_, "dispose"); }

private:
    const JavaHandle class_ = PluginBase::FindClass("plugin.WebBox");
};

/// Around the application's WebViewObject.
class OutsideView final : public WebView {
public:
    bool Reports() const override { return true; }
    bool LoadUrl(const std::string& url, const Handlers& handlers) override {
        object_->Init(handlers.onMessage, handlers.onError, handlers.onLoaded);
        object_->LoadURL(url);
        return true;
    }
    void SetViewRect(const Rect& rect) override {
        object_->SetMargins(rect.X, rect.Y, IApplication::GetWidth() - rect.Right(),
                            IApplication::GetHeight() - rect.Bottom());
    }
    void SetVisible(bool visible) override { object_->SetVisibility(visible); }
    bool Visible() const override { return object_->GetVisibility(); }
    void Dispose() override { SetVisible(false); }

private:
    const std::unique_ptr<WebViewObject> object_ = WebViewObject::Make();
};

/// The editor has no window for pages here: a box only shows its place, and never ends loading.
class Placeholder final : public WebView {
public:
    bool Reports() const override { return true; }
    bool LoadUrl(const std::string&, const Handlers&) override { return true; }
    void SetVisible(bool visible) override { visible_ = visible; }
    bool Visible() const override { return visible_; }

private:
    bool visible_ = false;
};

}  // namespace

std::unique_ptr<WebView> WebView::Make(WebBoxFlags flag) {
    if (Config::ORRIN_EDITOR) return std::make_unique<Placeholder>();
    if (HasFlag(flag, WebBoxFlags::Gree))
        return WebViewObject::Make ? std::make_unique<OutsideView>() : nullptr;
    const JavaHandle activity = PluginBase::CurrentActivity();
    if (HasFlag(flag, WebBoxFlags::Old))
        return activity ? std::make_unique<WebBoxPluginOld>() : nullptr;
    if (activity) return std::make_unique<WebBoxPlugin>(activity);
    return std::make_unique<Browser>();
}

}  // namespace tovan::orrin::ui
