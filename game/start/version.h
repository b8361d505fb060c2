#pragma once

// The version of the game that is running, as start-up, news and servers compare it.
constexpr const char* kGameVersion = "1.0.0";
