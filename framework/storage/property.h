// A record of five lists: the form of every save.
#pragma once
#include <optional>
#include <string>

#include "framework/core/java/array.h"
#include "framework/core/java/ref.h"

namespace tovan::orrin::io {

/// Copies are deep, nested records too. Each list may be none.
class Property {
public:
    Array<Ref<Property>> pros;
    Array<int32_t> ints;
    Array<int64_t> lngs;
    Array<std::optional<std::string>> strs;
    Array<std::optional<Bytes>> bins;

    Property() = default;
    Property(const Array<Ref<Property>>& defaultPros, Array<int32_t> defaultInts,
             Array<int64_t> defaultLngs, Array<std::optional<std::string>> defaultStrs,
             Array<std::optional<Bytes>> defaultBins);
    Property(const Property& other);
    Property(Property&&) noexcept = default;
    Property& operator=(Property other) noexcept;

    /// Fills the slots that both this record and the bytes have, so that the defaults of newer slots stay
    /// and slots that a newer program has added are dropped; a list that is none takes the stored one.
    /// Damaged bytes throw IOException (EOFException when they end early), and nothing has changed then.
    void Load(const Bytes& bytes);
    Bytes ToByteArray() const;

    void DisposeBin();  // every block becomes none, to free its memory
};

}  // namespace tovan::orrin::io
