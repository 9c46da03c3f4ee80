// The small requests of a start in one exchange. Between Start and End those worth it are noted; the
// next start sends them ahead, all at once, and each finds its reply waiting.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "framework/online/http/reply.h"

namespace tovan::orrin::system::batching {

/// On the worker of the start. `extCgiList`: more patterns of requests worth it, each a regular
/// expression. With an odd number and a tab before it, its request is kept through a start without it.
void StartConnectBatching(const std::vector<std::string>& extCgiList = {});
void EndConnectBatching();

/// Notes the request. Gives the reply that waits for exactly this address and body, once.
std::optional<Parts> RegistConnectBatching(const std::string& url, const Body& send, bool check,
                                           bool split);
Parts CgiBatch(const Bytes& post);
/// With its query in plain, and without what only the protection adds.
std::string DecodeUrl(const std::string& url);

}  // namespace tovan::orrin::system::batching
