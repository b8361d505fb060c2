#pragma once

#include "quest_runtime/action.h"
#include "quest_runtime/text.h"

// What quests show: headings, texts, icons and buttons, for the windows to lay out.
namespace QuestRuntime {

class Content : public Referable {};

class HeadingContent : public Content {
 public:
  Text text;
  FIELDS(text)
};

// A text. Its name is "Body" or holds the markers of who speaks: "<Alchemist>".
class BodyContent : public Content {
 public:
  BodyContent() = default;
  explicit BodyContent(Text body) : text(std::move(body)) {}

  std::string name = "Body";
  Text text;
  FIELDS(name, text)
};

// A text that stands in a quest file, so that code can tell it from those that it made itself.
class WrittenBodyContent : public BodyContent {};

class IconContent : public Content {
 public:
  std::string picture;
  Text caption;
  bool background = true;
  FIELDS(picture, caption, background)
};

class ButtonContent : public Content {
 public:
  std::string name = "Button";
  Text caption;
  std::string picture;
  Actions actions;  // run by a press
  FIELDS(name, caption, picture, actions)
};

using Contents = std::vector<Owned<Content>>;

// The first content of that kind, or none.
template <class T>
T* first(const Contents& contents) {
  for (const Owned<Content>& content : contents) {
    if (T* found = content.as<T>()) return found;
  }
  return nullptr;
}

enum class Category { Hud, Journal, Dialogue };

// What one state of a quest or a node shows, by the place where it shows.
struct StateTexts {
  Contents& of(Category category) {
    return category == Category::Hud ? hud : category == Category::Journal ? journal : dialogue;
  }
  const Contents& of(Category category) const { return const_cast<StateTexts*>(this)->of(category); }

  Contents hud;
  Contents journal;
  Contents dialogue;
  FIELDS(hud, journal, dialogue)
};

}  // namespace QuestRuntime
