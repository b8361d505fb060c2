#pragma once

#include <string>
#include <vector>

// Reads every content file there is, in the way in which the game reads it. Answers with all faults.
std::vector<std::string> checkAllContent();
