#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/enumeration.h"
#include "quest_runtime/messages.h"

class Label;

// The badge on a button that leads to the quests. It glows from the moment that there are more of them until the button
// is pressed. On a tab it also shows that tab's pages.
class ActiveQuestsCounter : public Component, public QuestRuntime::MessageListener {
 public:
  MEMBER_ENUM(TypeCounter, All, Quests, DailyTasks)

  void RefreshCounter();
  void GlowStop();

  void onStart() override;
  void onEnable() override;
  void onDisable() override;

  TypeCounter typeCounter = TypeCounter::All;
  Ref<Label> textCounter;
  Ref<Object> imageBack;
  Ref<Object> imageGlow;
  std::vector<Ref<Object>> windowsToActivate, windowsToDeactivate;

  FIELDS(typeCounter, textCounter, imageBack, imageGlow, windowsToActivate, windowsToDeactivate)
  OPERATIONS(GlowStop)

 private:
  void OnMessage(const QuestRuntime::Message&) override { RefreshCounter(); }
  void showWindows(bool isOn);

  bool flagGlow = false;
  int countQuestsSav = -1;  // before the first count
};

// A text that shows the survivor's gold.
class GetCoins : public Component {
 public:
  void RefreshGold();

  void onEnable() override;
  void onDisable() override;

 private:
  Ref<Label> textCoints;
};
