/*
 * Keeps a global pointer to the one host in use, without owning it: get() throws while none is
 * set, and note() drops its line.
 */
#include "host/host.h"

#include <cxxabi.h>

#include <cstdlib>
#include <stdexcept>

#include "host/desktop/report.h"

namespace host {

namespace {
Host* present = nullptr;
}

Host& get() {
    if (!present) throw std::logic_error("no host has been set");
    return *present;
}

void set(Host* host) { present = host; }

void note(Str kind, Str text) {
    if (present && present->log) present->log(std::string(kind) + " " + std::string(text));
}

std::string currentError() {
    std::string type = "unknown error", text;
    if (const std::type_info* info = abi::__cxa_current_exception_type()) {
        int status = 0;
        char* plain = abi::__cxa_demangle(info->name(), nullptr, nullptr, &status);
        type = plain ? plain : info->name();
        std::free(plain);
    }
    // Only a rethrow reaches the message, so without a current exception this line ends the
    // program. What isn't a std::exception gives just its type.
    try {
        throw;
    } catch (const std::exception& e) { text = e.what(); } catch (...) {
    }
    return text.empty() ? type : type + ": " + text;
}

}  // namespace host
