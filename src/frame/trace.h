#pragma once
#include <cstdint>
#include <string_view>

// With `--trace`, the client and the practice server print their messages as docs/protocol.md writes them. `way` is '>'
// for a message from the client, and '<' for one from the server. Secrets are printed as "…".
extern bool tracing;
void trace(char way, uint32_t id, std::string_view body);
