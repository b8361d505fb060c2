#pragma once

// How deep the parts of a text may lie in each other. Whoever reads or copies them goes into them level by level, and
// so does their end: without a bottom there is no way back. Content has some sixteen.
constexpr int kMostLevels = 200;
constexpr const char* kTooManyLevels = "its parts lie too deep in each other";
