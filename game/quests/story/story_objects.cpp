#include "game/quests/story/story_objects.h"

#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/names/quest_names.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/locations/save/place_debts.h"
#include "game/locations/spawners/mini_boss_spawners.h"
#include "game/locations/spawners/spawning.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/quests/story/chapters.h"
#include "game/quests/windows/give_supplies_dialog_ui.h"
#include "game/quests/windows/quest_dialogue_window.h"
#include "game/ui/popups/exit_game.h"
#include "game/world/interaction/container_object.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_giver.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"

REGISTER(StoryGate)
REGISTER(StoryPerson)
REGISTER(StoryFight)

namespace {

constexpr float kSecondsBetweenLooks = 0.5f;
constexpr float kSecondsForButcher = 60;
constexpr float kReachWithoutThings = 5;
constexpr float kMetresAround = 30;  // of where a fight begins: whoever chance sends in there would soon be part of it

// By its record, which is there before it starts, and goes with the last thing in it.
bool isOpenedAndNotEmpty(const Object& thing) {
  const auto* saving = thing.find<ContainerObject>() ? thing.find<LocationSavingObject>() : nullptr;
  const auto record = saving ? saving->GetSavedState() : std::nullopt;
  return record && !record->empty() && !fromJson<Box_LocationDataSO>(*record).firstCheck;
}

}  // namespace

bool isStepActive(std::string_view step) {
  const auto slash = step.find('/');
  const std::string_view quest = step.substr(0, slash);
  return isQuestActive(quest) && (slash == step.npos || isNodeActive(quest, step.substr(slash + 1)));
}

bool isStepOpen(std::string_view step) {
  if (!isStepActive(step)) return false;
  const auto slash = step.find('/');
  const QuestRuntime::Quest& quest = *playerQuest(step.substr(0, slash));
  const QuestRuntime::Node* node = slash == step.npos ? nullptr : quest.node(step.substr(slash + 1));
  return !node || !quest.isLedBackFrom(*node);
}

void StoryGate::onCreate() {
  QuestRuntime::listen(this, QuestRuntime::kStateChanged);
  for (Object* child : object().children()) {
    if (!child->active()) leftToScripts_.push_back(child);
  }
  seeWhoIsNeeded();
  show(isOpen());
}

// What a box still holds is known once the place stands.
void StoryGate::onStart() {
  if (!isOpen()) show(false);
}

void StoryGate::OnMessage(const QuestRuntime::Message&) {
  seeWhoIsNeeded();
  if (isShown_ && isOpen() && activeSteps() == shownDuring_) return;
  if (isOpen() || !stays) show(isOpen());
}

std::vector<std::string> StoryGate::activeSteps() const {
  std::vector<std::string> active;
  std::ranges::copy_if(during, std::back_inserter(active), leads ? isStepOpen : isStepActive);
  return active;
}

void StoryGate::seeWhoIsNeeded() {
  isElsewhere_ = isElsewhere_ || std::ranges::any_of(unless, isStepActive);
}

bool StoryGate::isOpen() const {
  if (isElsewhere_) return false;
  const bool isOnOffer = offers && !playerQuest(offers->id) && offers->offer.isOpen(*offers);
  const bool isUsuallyOpen = !unless.empty() && during.empty() && after.empty() && !offers;
  return isOnOffer || isUsuallyOpen || !activeSteps().empty() || (isQuestSuccessful(after) && !playerQuest(until));
}

void StoryGate::show(bool shown) {
  isShown_ = shown;
  shownDuring_ = activeSteps();
  for (Object* child : object().children()) {
    const bool isLeft = std::ranges::any_of(leftToScripts_, [&](const auto& left) { return left.get() == child; });
    if (!shown || !isLeft) child->setActive(shown || (!isLeft && isOpenedAndNotEmpty(*child)));
  }
}

void StoryPerson::OnApply() {
  if (turnsRound && heroObject()) object().lookAt(heroObject()->position().atHeight(object().position().y));
  // Who waits for something still has an ear for whoever only has to talk to him.
  tellQuests(this, QuestMessages::kTalkedTo + npcName);
  const bool hasQuestAnswered = !QuestRuntime::QuestSettings::current().alerts().isIdle() || MenuExit::isAnyOpen() ||
                                CutSceneManager::isShowing();
  if (hasQuestAnswered) return;

  const auto wish = std::ranges::find_if(wishes, isStepActive, &StoryWish::step);
  if (wish != wishes.end()) {
    if (auto* popup = GiveQuestItemsPopup::Open(wish->items))
      popup->OnComplete.add(this, [this] { QuestRuntime::send(this, "HandedOver", npcName); });
    return;
  }

  const auto& lines = !afterwards.empty() && isStoryTold() ? afterwards : smallTalk;
  if (offerErrand() || lines.empty()) return;
  auto line = std::make_unique<QuestRuntime::BodyContent>(lines[said_++ % std::ssize(lines)]);
  line->name = "<" + (speaksAs.empty() ? npcName : speaksAs) + ">";
  QuestRuntime::Contents talk;
  talk.emplace_back(std::move(line));
  QuestRuntime::showAlert("", std::move(talk));
}

bool StoryPerson::offerErrand() {
  auto* giver = object().find<QuestRuntime::QuestGiver>();
  if (!giver) return false;
  giver->sortQuests();
  if (giver->offered().empty()) return false;
  giver->openDialogue();
  const auto wish = std::ranges::find(wishes, giver->offered().front()->id, &StoryWish::step);
  const auto* window = dynamic_cast<QuestDialogueWindow*>(giver->dialogue.get());
  // Above a list of errands nobody could tell which of them asks for it.
  if (window && window->choices().empty() && wish != wishes.end())
    window->supplies->Show(static_cast<uint32_t>(wish->items.front().item),
                           static_cast<uint32_t>(wish->items.front().amount));
  return true;
}

bool StoryFight::isAnyDue() {
  return std::ranges::any_of(findEvery<StoryFight>(Inactive::Include), [](const StoryFight* fight) {
    return !fight->isWon_ && isStepActive(fight->step) &&
           (fight->isAnyAlive() || fight->isHeroWithin(fight->reach + kMetresAround));
  });
}

bool StoryFight::isHeroWithin(float metres) const {
  return heroObject() && distance(heroObject()->position(), object().position()) < metres;
}

// Whoever wakes at home after a death is left alone until he has his things, unless he comes to them without, or has
// only called them since.
bool StoryFight::isHeroInReach() const {
  const bool isAtHome = GameManager::GetActiveSceneName() == SceneName::Home;
  const bool isLeftAlone = isOfLastTime_ && isAtHome && HeroLootManager::isAnyBagWaiting();
  return isHeroWithin(isLeftAlone ? std::min(reach, kReachWithoutThings) : reach);
}

bool StoryFight::isAnyAlive() const {
  return std::ranges::any_of(restoredEnemies(), [](EnemyCharacterController* enemy) { return !enemy->isDead(); });
}

Routine StoryFight::awaitHero() {
  isOfLastTime_ = isStepActive(step);
  co_await locationIsReady(kSecondsBetweenLooks);
  const auto isDue = [&] {
    // What somebody has to say about them may wait for a better moment, and they wait for that.
    const bool isAnnounced = QuestRuntime::QuestSettings::current().alerts().isIdle();
    return !PlaceDebts::isOwed(victory()) && isStepActive(step) && ((isAnnounced && isHeroInReach()) || isAnyAlive());
  };
  // A butcher who is upon him comes first, unless he can't get at him.
  float patience = kSecondsForButcher;
  while (!isDue() || (patience > 0 && !isAnyAlive() && ResourceLocationMiniBossSpawner::isAnyUponHero())) {
    if (isDue()) patience -= kSecondsBetweenLooks;
    co_await seconds(kSecondsBetweenLooks);
  }
  if (auto* butchers = findFirst<ResourceLocationMiniBossSpawner>()) butchers->turnBackUnseen();

  EnemyCharacterController::AnyDied.add(this, &StoryFight::oweVictory);
  if (!isAnyAlive()) {
    QuestRuntime::send(this, QuestName, "Begins");
    // A script may answer with a scene that introduces them. Nobody comes near while he can't move.
    while (CutSceneManager::isShowing()) co_await nextFrame();
    co_await spawnOneByOne(LevelBaseSpawn(WaveSpawnSettings));
  } else {
    // Those of last time stand about until he is back.
    while (isAnyAlive() && !isHeroInReach()) co_await seconds(kSecondsBetweenLooks);
    for (EnemyCharacterController* enemy : restoredEnemies()) {
      if (!enemy->isDead()) sendHunting(*enemy);
    }
  }
  // The wave's own count knows nothing of those who were saved with the place.
  do {
    if (isAnyAlive()) PlaceDebts::takeBack(victory());
    co_await seconds(kSecondsBetweenLooks);
  } while (isAnyAlive());
  EnemyCharacterController::AnyDied.remove(this);
  PlaceDebts::takeBack(victory());
  isWon_ = true;
  QuestRuntime::sendComposite(this, victory());
}

// He may quit before anybody has looked whether that was the last of them.
void StoryFight::oweVictory(EnemyCharacterController& fallen) {
  if (fallen.QuestName != QuestName || isAnyAlive() || PlaceDebts::isOwed(victory())) return;
  PlaceDebts::owe(this, victory());
}
