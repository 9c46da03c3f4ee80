/*
 * Holds an unowned pointer to the one host; get throws until set.
 */
#include "host/host.h"

#include <stdexcept>

namespace host {

namespace {
Host* present = nullptr;
}

Host& get() {
    if (!present) throw std::logic_error("no host has been set");
    return *present;
}

void set(Host* host) { present = host; }

}  // namespace host
