// Which build this is; the title shows it to developers.
#pragma once

namespace vadrin::BuildInfos {

struct BuildInfo {
    static constexpr const char* BUILD_TIMESTAMP = "2026/01/01 00:00:00";
};

}  // namespace vadrin::BuildInfos
