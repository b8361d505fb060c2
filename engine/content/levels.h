#pragma once

// How deep lists and records may be nested in a text. They are read, copied and destroyed level by level, so a damaged
// text without an end to its levels would overflow the stack. Content has some sixteen.
constexpr int kMostLevels = 200;
constexpr const char* kTooManyLevels = "its lists and records are nested too deeply";
