#pragma once
#include <gtest/gtest.h>

#include "driver.h"

// Whatever the client reports, and whatever a player could not do, fails the test.
inline const auto clientFailuresCount = onClientFailure = [](const std::string& problem) { ADD_FAILURE() << problem; };
