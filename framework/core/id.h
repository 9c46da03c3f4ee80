// A number with a name and the type that it belongs to.
#pragma once
#include <string>

#include "framework/core/i_serializable.h"

namespace tovan::orrin::util {

/// Equal to a number by its value, to another Id by its key: type and value.
class Id : public ISerializable {
public:
    static const Id Empty;  // -1

    Id() = default;
    Id(int32_t value, std::string name, std::string type);

    int32_t Value() const { return value_; }
    const std::string& Name() const { return name_; }
    const std::string& Type() const { return type_; }
    const std::string& Key() const { return key_; }  // "Type.value"
    std::string ToString() const;                    // "Control.EVT_SLEEP(2)"

    void Serialize(OutputStream& os) const override;
    void Deserialize(InputStream& is) override;

    friend bool operator==(const Id& a, int32_t value) { return a.value_ == value; }
    friend bool operator==(const Id& a, const Id& b) { return a.key_ == b.key_; }

private:
    int32_t value_ = -1;
    std::string name_, type_, key_ = ".-1";
};

}  // namespace tovan::orrin::util
