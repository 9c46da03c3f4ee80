/*
 * Holds the one shared set of upcalls, made on first use, and its default data folder.
 */
#include "framework/core/upcalls.h"

#include "framework/core/i_serializable.h"
#include "host/host.h"

namespace tovan::orrin::util {

Upcalls& Upcalls::Get() {
    static Upcalls upcalls;
    return upcalls;
}

std::string Upcalls::HostDataPath() { return host::get().files->data(); }

}  // namespace tovan::orrin::util
