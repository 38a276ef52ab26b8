#pragma once
#include <cstdint>
#include <string_view>

// With `--trace`, client and practice server print what they say to each other as docs/protocol.md writes it: `way` is
// '>' for the client's words and '<' for the server's. What is secret reads "…".
extern bool tracing;
void trace(char way, uint32_t id, std::string_view body);
