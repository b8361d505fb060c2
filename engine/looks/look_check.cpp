#include "engine/content/content_reader.h"
#include "engine/looks/look_book.h"

namespace {

// Looks are built when they are first asked for; the check of all content asks for every one.
std::unique_ptr<Referable> checkLooks(const std::string& file, const ContentValue& from) {
  const ContentValue* looks = from.member("looks");
  if (!looks) return nullptr;
  for (const ContentValue& look : looks->entries) {
    try {
      LookBook::shared().find(look.name);
    } catch (const std::exception& mistake) {
      ContentReader(file).fault(look, mistake.what());
    }
  }
  return nullptr;
}

const ContentFolder looksFolder("looks/", &checkLooks);

}  // namespace
