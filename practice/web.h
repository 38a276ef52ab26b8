#pragma once
#include <fstream>
#include <string>
#include <string_view>

#include "practice/world.h"

namespace practice {
// The answer to an HTTP request. If it is an update package, its content follows in `package`.
// "GET /master/GM/api/switchpay?x=1 HTTP/1.1" returns the file http/switchpay. In the file, "{update}" is replaced by
// whether the client needs an update, and "{packages}" by the list of packages. http/cases.json has refusals and error
// pages. Each applies to queries that contain its `when`.
std::string webAnswer(std::string_view request, const World::Options&, bool encrypted, std::ifstream& package);
}  // namespace practice
