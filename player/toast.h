#pragma once

#include <string>

// A short line of text near the lower edge, over everything else. It goes by itself.
void showToastOnScreen(const std::string& text);
