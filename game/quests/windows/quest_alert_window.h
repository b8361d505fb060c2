#pragma once

#include "engine/maths/colour.h"
#include "quest_runtime/windows/alert_window.h"

class QuestRewardStrip;
class SpeakerPicture;

// One line of an alert, with its speaker's name: bright while it is said, faint once it is over.
class AlertTextTemplate : public Component {
 public:
  void SetState(bool active);

  bool isActive = false;
  std::string headerTextLocalize;  // the term of the name; empty when nobody speaks
  Colour colorHeaderTextActive, colorHeaderTextInactive, colorBodyTextActive, colorBodyTextInactive;
  std::string spriteBGActive, spriteBGInactive;
  Ref<Image> BG;
  Ref<Label> headerText, bodyText;

  FIELDS(colorHeaderTextActive, colorHeaderTextInactive, colorBodyTextActive, colorBodyTextInactive, spriteBGActive,
         spriteBGInactive, BG, headerText, bodyText)
};

// What people say to the survivor. Who speaks stands beside his words, and who spoke before him listens from the other
// side. A quest does not speak into a loading screen, an open window, the survivor's blows or his death.
class QuestAlertWindow : public QuestRuntime::AlertWindow {
 public:
  static bool isPlayerBusy();
  bool isBadMoment() const;  // for anything that stops the game
  // Once a frame, also while it is hidden.
  void awaitItsTurn();
  void holdBack(double duration);  // no quest speaks for so many seconds

  void refresh() override;
  void onFrame() override;

  Ref<AlertTextTemplate> line;
  Ref<SpeakerPicture> leftSide, rightSide;
  Ref<Label> QuestNameText;
  Ref<QuestRewardStrip> reward;  // of a quest that is just beginning

  FIELDS(line, leftSide, rightSide, QuestNameText, reward)

 protected:
  void showSpeaker() override;
  bool mustWait(const std::string& questId) const override;
  void onAlertStarted(QuestRuntime::Quest* quest, QuestRuntime::Contents& contents) override;
  void onAlertEnded() override;

 private:
  bool standsOnTheRight(const std::string& who) const;
  void showQuest();

  Ref<SpeakerPicture> talkerImage, prevTalkerImage;  // the side that has the word, and the other
  double calmFrom_ = 0;
  double struckAt_ = -1000;
};
