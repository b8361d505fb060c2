#pragma once

#include <string_view>

struct PackConfig;

// The offer that is paid for with a look at another game of the same maker.
namespace Promotion {

bool hasLink();
// Opens that game's page and gives the pack, once. `from` is "popup" or "store".
void take(const PackConfig& config, std::string_view from);

}  // namespace Promotion
