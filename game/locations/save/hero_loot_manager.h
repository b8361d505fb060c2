#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "quest_runtime/messages.h"

class DateTime;
class Scene;
enum class SceneName : int;
namespace QuestRuntime {
class Quest;
}

// Leads the survivor back to the bags that he has dropped: each has a quest that ends when he opens it or its time is
// up, and until then the way to it stays open.
class HeroLootManager : public Component, public QuestRuntime::MessageListener {
 public:
  static inline PerRun<Ref<HeroLootManager>> Instance;
  static constexpr int TimeExpiredLoot = 1200;  // seconds for which a bag lies

  // The note becomes a quest in the next scene, unless he is reanimated before.
  static void noteBag(SceneName scene, const DateTime& end, const std::string& containerName);
  static void forgetBag();

  bool CheckInterestPlace(const std::string& name) const;  // whether a bag lies behind that cave entrance
  void GenerateQuest();
  void CheckQuestExpiryDates();
  void OnMessage(const QuestRuntime::Message& message) override;

  Ref<QuestRuntime::Quest> questHeroLoot;

  void onCreate() override;
  void onStart() override;

  FIELDS(questHeroLoot)

 private:
  std::vector<QuestRuntime::Quest*> quests() const;
  std::vector<QuestRuntime::Quest*> activeQuests() const;
  void onSceneLoaded(Scene& scene);
  Routine watchDates();
  Routine keepPlacesOnMap();
};
