/*
 * Takes the starting state from the host's clock object.
 */
#include "framework/core/java/j_random.h"

#include "host/host.h"

namespace java::util {

JRandom::JRandom() : state_(host::get().clock->seed()) {}

}  // namespace java::util
