// The client of the online service. Until the game has made its own, GetInstance hands out one that does
// nothing, so it is never null.
#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace tovan::orrin::system {

class TovanBase {
public:
    /// Keeps the calling thread's connection registered while it lives.
    class Connection {
    public:
        virtual ~Connection() = default;
    };

    static TovanBase* GetInstance();
    virtual ~TovanBase() = default;
    TovanBase(const TovanBase&) = delete;
    TovanBase& operator=(const TovanBase&) = delete;

    virtual void Update() {}  // once a frame; may push a form
    virtual void Finish() {}
    /// The game stores its system save (and with SaveAll its game saves); either may throw.
    virtual void Save() = 0;
    virtual void SaveAll() = 0;

    /// The framework's texts in the language of the device, one in each answer; lines "number,text".
    virtual std::vector<std::string> ConnectLangPackLib() { return {}; }

    bool IsLogin() const { return false; }
    int GetAsyncConnectNum() const { return 0; }  // requests put off until there is time
    std::unique_ptr<Connection> ReadyConnection() { return std::make_unique<Connection>(); }
    static void ExecuteAsyncConnects() {}

    void SetGameState(bool playing);
    bool IsGamePlaying() const { return isPlaying_; }

    /// Asks for a save at the end of the frame: 1 Save, 2 SaveAll. A request is never lowered.
    void SetReserveSave(bool all);
    void SetReserveSaveEnable(bool enable) { reserveSaveEnable = enable; }
    std::atomic<int32_t> reserveSave = 0;
    std::atomic<bool> reserveSaveEnable = true;

protected:
    TovanBase() = default;
    static void SetInstance(TovanBase* client) { instance_ = client; }

private:
    static inline TovanBase* instance_ = nullptr;
    bool isPlaying_ = false;
};

}  // namespace tovan::orrin::system
