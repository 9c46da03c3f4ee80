// What the host itself writes into the log: one line an event, the kind first.
#pragma once
#include "host/base.h"

namespace host {

void note(Str kind, Str text);  // any thread; silent while no host is set
std::string currentError();     // type and text; only inside a catch block

}  // namespace host
