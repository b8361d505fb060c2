#pragma once

#include "engine/core/component.h"

class Image;
class Label;
class Translation;

namespace Corvane::Inventory {

// A small window over a trader's own, in which he has a word to say.
class TraderDialog : public Component {
 public:
  Ref<Image> heroImage;
  Ref<Translation> titleText;
  Ref<Label> messageText;

  FIELDS(heroImage, titleText, messageText)

 protected:
  void say(std::string_view face, std::string_view nameTerm, std::string_view words);
  void close();
};

}  // namespace Corvane::Inventory
