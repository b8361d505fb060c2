#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/saving/stored_value.h"

class DateTime;
class LocationSavingObject;
class Scene;
enum class SceneName : int;
namespace QuestRuntime {
class Quest;
}

// Leads the survivor back to the bags that he has dropped. Each has a quest, which is done when he has taken all that
// he has room for. The way to the rest stays open while the quest is in the journal: until the bag is empty or its time
// is up.
class HeroLootManager : public Component {
 public:
  static inline PerRun<Ref<HeroLootManager>> Instance;
  static constexpr int TimeExpiredLoot = 1200;  // seconds for which a bag lies
  static constexpr StoredValue<bool> kHasBackpackInLastBag{"HeroLoot_HasBackpack"};

  // The note becomes a quest in the next scene, unless he is reanimated before.
  static void noteBag(SceneName scene, const DateTime& end, const std::string& containerName);
  static void noteDeathWithNothing();  // the camp hears of that, too
  static void forgetBag();

  // Whether a bag lies behind that cave entrance, and he had gone there from that land.
  bool CheckInterestPlace(const Object& entrance, SceneName land) const;
  int endOfBagIn(SceneName scene) const;  // 0 when none lies there
  static bool isAnyBagWaiting();          // for him to fetch it
  static bool leadsToBag(const std::string& quest);
  void GenerateQuest();
  void CheckQuestExpiryDates();
  void endQuestOf(const LocationSavingObject& bag, bool isEmpty);

  Ref<QuestRuntime::Quest> questHeroLoot;

  void onCreate() override;
  void onStart() override;

  FIELDS(questHeroLoot)

 private:
  std::vector<QuestRuntime::Quest*> quests() const;
  void sendWordToCamp() const;
  void namePlaces();  // in the language of now
  void onSceneLoaded(Scene& scene);
  Routine watchDates();
  Routine keepPlacesOnMap();
};

// On a bag that the survivor has dropped: keeps it within his reach, and ends its quest.
class DroppedBag : public Component {
 public:
  void onCreate() override;
  void onStart() override;

 private:
  Routine comeWithinReach();
  void endQuest();
};
