#include "game/quests/story/story_reward.h"

#include <algorithm>

#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/stored_value.h"
#include "game/quests/actions/inventory_actions.h"
#include "game/quests/actions/reward_actions.h"
#include "game/quests/story/chapters.h"
#include "quest_runtime/quest.h"

REGISTER(StoryRewardAction)
REGISTER(StoryParcelAction)

namespace {

constexpr int kAdrenalineOfFare = 5;  // a full bar of energy
constexpr StoredValue<std::string> kLastQuestWithFare{"ParcelFareQuest"};

const StoryStep* runningStep() {
  for (const Chapter& chapter : chapters()) {
    const auto step = std::ranges::find_if(chapter.quests, isQuestActive, &StoryStep::quest);
    if (step != chapter.quests.end()) return &*step;
  }
  return nullptr;
}

template <class Part>
Part& addPart(std::vector<std::unique_ptr<QuestRuntime::Action>>& parts) {
  return static_cast<Part&>(*parts.emplace_back(std::make_unique<Part>()));
}

void addGifts(std::vector<std::unique_ptr<QuestRuntime::Action>>& parts, const Dictionary<ItemName, int>& items) {
  for (const auto& [item, amount] : items) {
    auto& gift = addPart<ItemAction>(parts);
    gift.item = item;
    gift.amount = amount;
  }
}

}  // namespace

std::vector<std::unique_ptr<QuestRuntime::Action>> StoryRewardAction::partsFor(const QuestRuntime::Quest& quest) {
  std::vector<std::unique_ptr<QuestRuntime::Action>> parts;
  const StoryStep& step = *stepOfQuest(quest.id);
  addPart<ExperienceAction>(parts).amount = step.experience;
  addGifts(parts, step.items);
  for (const auto& plan : step.plans) addPart<LearnBlueprintQuestAction>(parts).craftingBlueprint = plan;
  return parts;
}

void StoryRewardAction::prepare(const QuestRuntime::Quest& quest, const QuestRuntime::Fault& fault) {
  if (!stepOfQuest(quest.id)) fault("this quest has no row in story/chapters.json");
}

void StoryRewardAction::run(QuestRuntime::Quest& quest) {
  for (const auto& part : partsFor(quest)) part->run(quest);
}

void StoryParcelAction::run(QuestRuntime::Quest& quest) {
  std::vector<std::unique_ptr<QuestRuntime::Action>> parts;
  addGifts(parts, chapterAtLevel(GameManager::Instance->LVL()).parcel);

  // The way back is paid once in a main quest, or dying would be a source of energy.
  if (const StoryStep* step = runningStep(); step && kLastQuestWithFare.get() != step->quest) {
    kLastQuestWithFare.set(step->quest);
    Dictionary<ItemName, int> fare;
    fare[ItemName::Heal_Adrenaline] = kAdrenalineOfFare;
    addGifts(parts, fare);
  }
  for (const auto& part : parts) part->run(quest);
}
