#pragma once
#include <string>
#include <string_view>

#include "practice/world.h"

namespace practice {
// The whole answer to an HTTP request. "GET /master/GM/api/switchpay?x=1 HTTP/1.1" returns the file http/switchpay. In
// the file, "{update}" is replaced by whether the client needs an update, and "{packages}" by the list of packages.
// http/cases.json has refusals and error pages. Each applies to queries that contain its `when`.
std::string webAnswer(std::string_view request, const World::Options&, const std::string& address);
}  // namespace practice
