// Runs a job that waits for a server on a worker, under a turning wheel. Then it leaves the stack
// and hands the result over on the main thread, or shows the error.
#pragma once
#include <any>
#include <exception>
#include <functional>
#include <map>
#include <memory>

#include "game/menus/my_form_base.h"
#include "game/state/app/worker.h"

namespace vadrin::form {

class HttpForm final : public MyFormBase, public std::enable_shared_from_this<HttpForm> {
public:
    static constexpr int FORMID_HTTP = 909;

    /// What the job leaves for the result function.
    class ResultData {
    public:
        void Add(const std::string& key, std::any value) { data_[key] = std::move(value); }
        std::any Get(const std::string& key) const {
            return HasKey(key) ? data_.at(key) : std::any();
        }
        bool HasKey(const std::string& key) const { return data_.contains(key); }
        auto begin() const { return data_.begin(); }
        auto end() const { return data_.end(); }

        bool Succeed = false;
        std::string Error;  // for the player; never empty after a failure
        std::exception_ptr Exception;

    private:
        std::map<std::string, std::any> data_;
    };
    using HttpMethod = std::function<void(HttpForm&, ResultData&)>;

    /// Either may be empty.
    HttpForm(HttpMethod connectMethod, HttpMethod resultMethod);
    void SetConnectMethod(HttpMethod method) { connectMethod_ = std::move(method); }
    void SetResultMethod(HttpMethod method) { resultMethod_ = std::move(method); }

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool CheckMainWindow() override { return false; }
    std::string ToString() const override { return "HttpForm"; }

    bool ProcessError = true;   // a failure is shown, and the result function not called
    bool IsCancelable = false;  // for the job to read: the form offers no cancelling

private:
    void DrawWheel(Graphics& g);

    HttpMethod connectMethod_, resultMethod_;
    ResultData resultData_;  // the worker's while it runs
    Worker worker_;
};

}  // namespace vadrin::form
