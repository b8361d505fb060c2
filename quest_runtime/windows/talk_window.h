#pragma once

#include "quest_runtime/windows/quest_window.h"

class Image;
class Label;

namespace QuestRuntime {

class Quest;

// Shows texts one at a time. The buttons stand with the last one. The game pauses meanwhile.
class TalkWindow : public QuestWindow {
 public:
  // A tap: the next text, or the end. While buttons stand there it does nothing.
  void next();
  // Runs what the button stands for; that ends the talk.
  void press(int button);

  // What can be seen now; none in a talk without texts and once it has ended.
  const BodyContent* body() const;
  std::string bodyText() const;
  std::vector<const ButtonContent*> buttons() const;

  // Who says the text that is shown, as its marker "<Alchemist>" names him; empty when nobody does. He is called by the
  // term "NPCs/Alchemist", and his face is the icon "Face_Alchemist".
  virtual std::string speaker() const;

  void refresh() override;
  void onEnable() override;
  void onDisable() override;

  Ref<Label> heading;
  Ref<Label> text;
  Ref<Image> picture;
  Ref<Object> buttonRow;
  Ref<Label> speakerName;
  Ref<Image> speakerFace;  // on its frame
  Ref<Object> goesOn;      // the sign that a tap does
  FIELDS(heading, text, picture, buttonRow, speakerName, speakerFace, goesOn)
  OPERATIONS(next, press)

 protected:
  // `asItWas` fills the texts once the quest has left its journal.
  void talk(Contents contents, Quest* quest, std::shared_ptr<const Quest> asItWas = {});
  std::string filledText(const Text& written) const;
  void stopTalking();
  bool isTalking() const { return talking_; }
  Quest* quest() const;
  bool isAtLastText() const { return indexCurrentTextDialogue >= indexMaxTextDialogue(); }
  // Whether the text that is shown has that marker: "Ghost".
  bool isMarked(const std::string& marker) const;

  // With a name and an icon, unless the game knows better.
  virtual void showSpeaker();

  // After the last tap, or an answer.
  virtual void onTalkEnded() = 0;
  // The rest of what stands in the row of buttons.
  virtual void showFurtherButtons() {}

 private:
  std::vector<const BodyContent*> bodies() const;
  int indexMaxTextDialogue() const { return static_cast<int>(bodies().size()) - 1; }

  Contents contents_;
  Ref<Quest> quest_;
  std::shared_ptr<const Quest> asItWas_;
  int indexCurrentTextDialogue = 0;
  int talks_ = 0;  // so far
  bool talking_ = false;
};

}  // namespace QuestRuntime
