// One row of the server's table of game data: the columns to store, the columns to fetch, and after a
// request what has been fetched. It belongs to the thread that uses it.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/i_serializable.h"

namespace tovan::orrin::system {

class GameDataRecord final : public ISerializable {
public:
    using Value = std::optional<Bytes>;  // none: the table's NULL

    /// A name may stand in a row twice, once to be stored and once to be fetched.
    struct Data {
        std::string name_;
        Value value_;
        bool toset_ = false, acquired_ = false;
    };

    GameDataRecord() = default;
    /// `insert`: it is stored as a new row, not as a change. `list`: see AddList.
    GameDataRecord(int32_t friendId, int32_t number, bool insert);
    GameDataRecord(int32_t friendId, int32_t number, std::string_view list, bool insert);
    /// One of the player's own rows; throws while he has no friend id.
    static GameDataRecord Own(int32_t number, std::string_view list, bool insert);

    void AddList(std::string_view list);  // "v0=5,s1": store v0, fetch s1
    void Add(const std::string& name);    // to be fetched
    // To be stored
    void Add(const std::string& name, Value value);
    void Add(const std::string& name, std::string_view text);
    void Add(const std::string& name, int64_t number);
    void Acquire(const std::string& name, Value value);

    // What has been fetched, else what is to be stored. A number that isn't one throws.
    bool Contains(std::string_view name) const { return Find(name); }
    Value GetData(std::string_view name) const;
    std::optional<std::string> GetString(std::string_view name) const;
    int32_t GetInteger(std::string_view name) const;  // the smallest number when there is none
    int64_t GetValue(std::string_view name) const;
    bool TryGetData(std::string_view name, Value& result, const Value& other) const;
    bool TryGetString(std::string_view name, std::string& result, const std::string& other) const;
    bool TryGetInteger(std::string_view name, int32_t& result, int32_t other) const;
    bool TryGetValue(std::string_view name, int64_t& result, int64_t other) const;
    std::vector<std::string> GetNames() const;  // each once

    int32_t GetUserId() const { return userId_; }
    int32_t GetFriendId() const { return friendId_; }
    int32_t GetNumber() const { return number_; }
    bool Exist() const { return exist_; }

    /// With only the entries to store, or only those to fetch. Columns of a joined table
    /// ("t_user.name") are never stored.
    GameDataRecord Copy(bool toset) const;
    void Pack(OutputStream& os) const;  // for the server
    void Serialize(OutputStream& os) const override;
    void Deserialize(InputStream& is) override;
    std::string ToString() const;

    int32_t userId_ = -1, friendId_ = -1, number_ = 0;
    std::vector<Data> dataSet_;
    bool exist_ = true;  // in an answer: the server has it
    bool isInsert_ = true;

private:
    const Data* Find(std::string_view name) const;
    Data& Entry(const std::string& name, bool toset);
};

}  // namespace tovan::orrin::system
