#include "engine/content/content_files.h"

namespace {

// Whatever program has the samples finds their scenes among its own.
[[maybe_unused]] const bool isAdded = [] {
  const auto samples = ContentFiles::open(contentFolder().parent_path() / "tests/samples/content");
  if (!samples) return false;
  for (const std::string& file : samples->all()) ContentFiles::ofTheGame()->write(file, *samples->read(file));
  return true;
}();

}  // namespace
