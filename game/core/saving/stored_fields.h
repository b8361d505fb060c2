#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/numbers.h"

namespace Corvane::Inventory {

// One record of a stored text, "ID=12&amount=5": fields joined by "&". Several records are joined by ";".
class StoredFields {
 public:
  explicit StoredFields(std::string_view record);

  // The last value of that name.
  std::optional<std::string_view> find(std::string_view name) const;
  template <class T>
  std::optional<T> number(std::string_view name) const {
    const auto value = find(name);
    return value ? fromText<T>(*value) : std::nullopt;
  }
  const std::string& text() const { return text_; }

 private:
  std::string text_;
};

std::vector<StoredFields> storedRecords(std::string_view text);

}  // namespace Corvane::Inventory
