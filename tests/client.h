#pragma once
#include <gtest/gtest.h>

#include "driver.h"

// A test fails if the client reports a problem, or if the test does what a player couldn't do.
inline const auto clientFailuresCount = onClientFailure = [](const std::string& problem) { ADD_FAILURE() << problem; };
