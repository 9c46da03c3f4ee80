// Memory figures of a managed runtime, which there is none of: always 0.
#pragma once
#include "framework/names.h"

namespace java::lang {

class JRuntime {
public:
    static const JRuntime& GetRuntime() {
        static const JRuntime runtime;
        return runtime;
    }
    int64_t FreeMemory() const { return 0; }
    int64_t TotalMemory() const { return 0; }
};

}  // namespace java::lang
