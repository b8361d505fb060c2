#pragma once

#include <string>

// Spans of time as a clock shows them. The first number grows as far as it has to.

std::string minutesText(int seconds);  // "05:09"
std::string hoursText(int seconds);    // "01:05:09"; never less than nothing
