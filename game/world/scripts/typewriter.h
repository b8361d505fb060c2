#pragma once

#include "engine/core/component.h"
#include "game/core/names/type_character.h"

class Label;

// One line of a written exchange.
struct MultiStrings {
  TypeCharacter character = TypeCharacter::None;
  std::string text;

  FIELDS(character, text)
};

// An exchange between the survivor and somebody else, typed out letter by letter. Each of the two has a panel of his
// own. After the last line it hides.
class TypewriterEffectRegular : public Component {
 public:
  // A line with so many letters typed. What is still to come is blank, so that the text does not jump.
  static std::string typed(std::string_view line, int letters, std::string_view cursor);

  void StartTypewriter();
  void SkipTypewriter();
  void SkipOrNext();
  void NextString();
  void LastString();
  void HideAll(TypeCharacter character);  // but the panel of that one

  void onStart() override;
  void onFrame() override;

  Ref<Label> messageHero;
  Ref<Label> nameHero;
  Ref<Object> imageHero;
  Ref<Label> messageNPC;
  Ref<Label> nameNPC;
  Ref<Object> imageNPC;
  bool LaunchOnStart = true;
  int timeOut = 1;  // steps for each letter
  std::vector<MultiStrings> multiStrings;
  int pointer = 0;  // which cursor; 0 is none

  FIELDS(messageHero, nameHero, imageHero, messageNPC, nameNPC, imageNPC, LaunchOnStart, timeOut, multiStrings, pointer)
  OPERATIONS(StartTypewriter, SkipTypewriter, SkipOrNext, NextString, LastString)

 private:
  void begin(size_t line);
  int lastLetter() const;

  size_t index_of_string = 0;
  std::string line_;
  float letters_ = 0;  // typed so far
  bool isTyping_ = false;
};
