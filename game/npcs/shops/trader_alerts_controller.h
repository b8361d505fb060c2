#pragma once

#include "game/core/interaction/hero_area.h"
#include "quest_runtime/text.h"

namespace QuestRuntime {
class Quest;
}

// The area before the adventurer's stalls, where she greets the survivor once in a visit: with an introduction the
// first time, later with a word and now and then a story, or with a favour that she has to ask.
class TraderAlertsController : public HeroArea {
 public:
  QuestRuntime::Text firstMessage;
  std::vector<QuestRuntime::Text> greetingMessageArray;
  float chanceTalkStory = 0;
  std::vector<QuestRuntime::Text> storiesMessageArray;
  QuestRuntime::Text RiseInPriceMessage;  // once, for those who knew her at the old prices
  Ref<QuestRuntime::Quest> favour;        // given as soon as its offer is open

  FIELDS(firstMessage, greetingMessageArray, chanceTalkStory, storiesMessageArray, RiseInPriceMessage, favour)

 protected:
  void heroEntered() override;

 private:
  void introduceHerself();
  bool askFavour();

  bool messageShown = false;
};

// The same before a shop whose keeper only introduces himself, and later has a story now and then.
class ShopAlertsController : public HeroArea {
 public:
  QuestRuntime::Text firstMessage;
  float chanceTalkStory = 0;
  std::vector<QuestRuntime::Text> storiesMessageArray;

  FIELDS(firstMessage, chanceTalkStory, storiesMessageArray)

 protected:
  void heroEntered() override;

 private:
  bool messageShown = false;
};

// The lamp of a stall, which burns from dusk to dawn.
class MerchantLight : public Component {
 public:
  void onStart() override;

  Ref<Object> LightGO;

  FIELDS(LightGO)

 private:
  void followDay();
};
