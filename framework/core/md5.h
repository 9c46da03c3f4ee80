// The digest that web addresses of the online service carry. It proves nothing about who wrote something.
#pragma once
#include <string>

#include "framework/names.h"

namespace tovan::orrin::util {

class MD5 {
public:
    static std::string GetValue(const Bytes& bytes);  // 32 hexadecimal digits, lower case
};

}  // namespace tovan::orrin::util
