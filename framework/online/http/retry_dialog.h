// The question when there is no network.
#pragma once
#include <string>

namespace tovan::orrin::io {

/// Tells what has happened, given in both languages, and waits for the player: true when he wants to
/// try again. From the second time on (`askedBefore`) it first gives the network a moment.
bool AskToRetry(const std::string& japanese, const std::string& english, bool askedBefore);

}  // namespace tovan::orrin::io
