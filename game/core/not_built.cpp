/*
 * Warns once for each name; later calls with the same text are silent.
 */
#include "game/core/not_built.h"

#include <set>
#include <string>

#include "engine/core/log.h"

void notBuilt(const char* operation) {
  static std::set<std::string> told;
  if (told.insert(operation).second) logWarning("{} is not built yet", operation);
}
