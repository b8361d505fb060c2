/*
 * Looks fields up by scanning the record's text anew on each call. The views that `find` returns
 * point into the record's own copy of the text, so they must not outlive the record.
 */
#include "game/core/saving/stored_fields.h"

#include "engine/text/strings.h"

namespace Corvane::Inventory {

StoredFields::StoredFields(std::string_view record) : text_(record) {}

// Pieces without a value are passed over, and what stands behind a second "=" does not count.
std::optional<std::string_view> StoredFields::find(std::string_view name) const {
  std::optional<std::string_view> found;
  for (std::string_view rest = text_; !rest.empty();) {
    const auto end = rest.find('&');
    const std::string_view piece = rest.substr(0, end);
    // Without the check, npos + 1 would wrap to 0 and the loop would never end.
    rest = end == rest.npos ? std::string_view() : rest.substr(end + 1);
    const auto equals = piece.find('=');
    if (equals == piece.npos || piece.substr(0, equals) != name) continue;
    const std::string_view value = piece.substr(equals + 1);
    // A later field overwrites an earlier one: in "a=1&b&a=2=3" the name "a" gives 2.
    found = value.substr(0, value.find('='));
  }
  return found;
}

std::vector<StoredFields> storedRecords(std::string_view text) {
  std::vector<StoredFields> records;
  if (text.empty()) return records;
  for (const std::string& record : split(text, ";")) records.emplace_back(record);
  return records;
}

}  // namespace Corvane::Inventory
