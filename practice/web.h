#pragma once
#include <string>
#include <string_view>

#include "practice/world.h"

namespace practice {
// The whole answer to an HTTP request. "GET /master/GM/api/switchpay?x=1 HTTP/1.1" asks for the file http/switchpay; in
// it "{update}" becomes whether there is one for the client that asks, and "{packages}" all of them. http/cases.json
// has the refusals and error pages, each for the queries that hold its `when`.
std::string webAnswer(std::string_view request, const World::Options&, const std::string& address);
}  // namespace practice
