/*
 * Each call lists what holds the player, by name and kind, and compares the list with that of the
 * call before. A newcomer that may not join something already there makes a suspect pair with it,
 * and the pair becomes a foul only if both are still there more than half a second later. So
 * watch() judges the old pairs first, then makes new ones, and keeps the list last, for the next
 * call.
 */
#include "tests/game/whole_game/referee.h"

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/locations/location_settings.h"
#include "game/npcs/deals/deal_popups.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/ui/popups/exit_game.h"
#include "quest_runtime/windows/alert_window.h"
#include "quest_runtime/windows/journal_window.h"

namespace {

constexpr float kStrikingDistance = 4;
constexpr double kSecondsToClose = 0.5;

// In a cutscene he may still end the blow that he has begun.
bool isAfterHim(const Ref<BaseCharacterController>& enemy) {
  using State = BaseMovementController::CharacterState;
  const auto* legs = enemy ? enemy->MovementController() : nullptr;
  const bool isAtIt =
      legs && (legs->State == State::Moving || (legs->State == State::Attacking && !CutSceneManager::isShowing()));
  return isAtIt && legs->isHuntingNow() && enemy->DistanceToPlayer < kStrikingDistance;
}

// Who wants something of him opens a popup as his answer.
bool comesUninvited(const Object& menu) {
  const auto* popup = menu.find<Popup>();
  const bool isAnswer = menu.find<GiveQuestItemsPopup>() || menu.find<NpcPasswordPopupContoller>();
  return (popup && !isAnswer) || menu.find<QuestRuntime::JournalWindow>();
}

}  // namespace

Referee::Things Referee::whatHasHim() {
  Things now;
  for (const MenuExit* menu : findEvery<MenuExit>()) {
    if (!menu->isVisible()) continue;
    const auto* talk = menu->object().find<QuestRuntime::AlertWindow>();
    const Kind kind = talk ? Kind::Talk : comesUninvited(menu->object()) ? Kind::Uninvited : Kind::Window;
    // An alert without a body doesn't count. The list is keyed by object name, so two menus of one
    // name are one thing.
    if (!talk || talk->body()) now[menu->object().name()] = kind;
  }
  if (CutSceneManager::isShowing()) now["cutscene"] = Kind::Cutscene;
  if (LocationSettings::Instance && std::ranges::any_of(LocationSettings::Instance->EnemyBaseControllers, &isAfterHim))
    now["fight"] = Kind::Fight;
  return now;
}

void Referee::watch() {
  Things now = whatHasHim();
  // What is just closing is soon gone.
  std::erase_if(suspects_, [&](const Suspect& pair) {
    const bool areThere = now.contains(pair.newcomer) && now.contains(pair.one);
    const bool isFoul = areThere && time().realNow() - pair.since > kSecondsToClose;
    if (isFoul) fouls.push_back(pair.newcomer + " during " + pair.one);
    // A reported pair goes too, so that one overlap gives one foul and not one for each further
    // frame.
    return isFoul || !areThere;
  });
  for (const auto& [newcomer, kind] : now) {
    if (before_.contains(newcomer)) continue;
    seen.insert(newcomer);
    for (const auto& [one, other] : now) {
      const bool isBreakingIn = kind == Kind::Uninvited || (kind == Kind::Talk && other != Kind::Fight);
      // Two that come in the same frame make no pair. A talk over a window is suspect; a talk in a
      // fight is not, nor is a window that he opens over another.
      if (before_.contains(one) && (isBreakingIn || kind == Kind::Cutscene || other == Kind::Cutscene))
        suspects_.push_back({newcomer, one, time().realNow()});
    }
  }
  before_ = std::move(now);
}
