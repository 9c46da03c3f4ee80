#include "framework/core/upcalls.h"

#include "framework/core/i_serializable.h"

namespace tovan::orrin::util {

Upcalls& Upcalls::Get() {
    static Upcalls upcalls;
    return upcalls;
}

}  // namespace tovan::orrin::util
