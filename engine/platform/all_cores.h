#pragma once

#include <cstddef>
#include <functional>

// Does the deed for each number below `count`, shared out among the machine's cores, and returns when all are done. It
// must not change anything that it reads for another number.
void onAllCores(std::size_t count, const std::function<void(std::size_t)>& deed);
