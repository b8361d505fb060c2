#pragma once

#include <optional>

#include "engine/core/component.h"

class Label;

// The bunker's code word, which the radio reads out. It holds for a day, or until it has been used.
class RadioMessage : public Component {
 public:
  static std::string ofToday();   // as the HUD's panel has it; empty without a HUD
  std::string GenereteKeyword();  // a new one where it is due
  static std::optional<std::string> GetGeneretedKeyword();
  static void ClearGeneretedKeyword();

  void OnAngree() { object().setActive(false); }

  Ref<Label> keyWordInBunker;
  std::vector<std::string> intiWords;

  FIELDS(keyWordInBunker, intiWords)
  OPERATIONS(OnAngree)
};
