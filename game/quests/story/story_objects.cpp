#include "game/quests/story/story_objects.h"

#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/the_hero.h"
#include "game/locations/spawners/spawning.h"
#include "game/quests/player_quests.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"

REGISTER(StoryGate)
REGISTER(StoryPerson)
REGISTER(StoryFight)

namespace {

constexpr float kSecondsBetweenLooks = 0.5f;

}  // namespace

bool isStepActive(std::string_view step) {
  const auto slash = step.find('/');
  const std::string_view id = step.substr(0, slash);
  if (!isQuestActive(id)) return false;
  if (slash == step.npos) return true;
  const QuestRuntime::Node* node = playerQuest(id)->node(step.substr(slash + 1));
  return node && node->state() == QuestRuntime::NodeState::Active;
}

void StoryGate::onCreate() {
  QuestRuntime::listen(this, QuestRuntime::kStateChanged);
  show(isOpen());
}

void StoryGate::OnMessage(const QuestRuntime::Message&) {
  if (isOpen() || !stays) show(isOpen());
}

bool StoryGate::isOpen() const {
  return std::ranges::any_of(during, isStepActive) || isQuestSuccessful(after);
}

void StoryGate::show(bool shown) {
  for (Object* child : object().children()) child->setActive(shown);
}

void StoryPerson::OnApply() {
  if (turnsRound && heroObject()) object().lookAt(heroObject()->position().atHeight(object().position().y));
  const auto wish = std::ranges::find_if(wishes, isStepActive, &StoryWish::step);
  if (wish != wishes.end()) {
    if (auto* popup = GiveQuestItemsPopup::Open(wish->items))
      popup->OnComplete.add(this, [this] { QuestRuntime::send(this, "HandedOver", npcName); });
    return;
  }

  QuestRuntime::send(this, "NPC_PLAYER_INTERACTED", npcName);
  if (smallTalk.empty() || !QuestRuntime::QuestSettings::current().alerts().isIdle()) return;
  auto line = std::make_unique<QuestRuntime::BodyContent>(smallTalk[said_++ % std::ssize(smallTalk)]);
  line->name = "<" + npcName + ">";
  QuestRuntime::Contents talk;
  talk.emplace_back(std::move(line));
  QuestRuntime::showAlert("", std::move(talk));
}

bool StoryFight::isAnyAlive() const {
  return std::ranges::any_of(restoredEnemies(), [](EnemyCharacterController* enemy) { return !enemy->isDead(); });
}

Routine StoryFight::awaitHero() {
  co_await locationIsReady(kSecondsBetweenLooks);
  const auto isNear = [this] {
    return heroObject() && (heroObject()->position() - object().position()).length() < reach;
  };
  while (!isStepActive(step) || !(isNear() || isAnyAlive())) co_await seconds(kSecondsBetweenLooks);

  if (!isAnyAlive()) {
    QuestRuntime::send(this, QuestName, "Begins");
    co_await SpawnWithStep(LevelBaseSpawn(WaveSpawnSettings));
  }
  // The wave's own count knows nothing of those who were saved with the place.
  do {
    co_await seconds(kSecondsBetweenLooks);
  } while (isAnyAlive());
  QuestRuntime::send(this, QuestName, "Won");
}
