#pragma once

#include <optional>

#include "engine/core/component.h"

class Label;

// The bunker's code word, which the radio reads out. It holds for a day.
class RadioMessage : public Component {
 public:
  std::string GenereteKeyword();  // a new one where it is due
  static std::optional<std::string> GetGeneretedKeyword();
  static void ClearGeneretedKeyword();

  void OnAngree() { object().setActive(false); }

  Ref<Label> keyWordInBunker;
  std::vector<std::string> intiWords;

  FIELDS(keyWordInBunker, intiWords)
  OPERATIONS(OnAngree)
};
