// How a follower is hurt, falls, and is brought back.
#include "engine/animation/animator.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/scenery/particles.h"
#include "engine/widgets/controls/control.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/ragdoll_die.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/saved_game.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/npcs/followers/follower_movement_controller.h"
#include "game/quest_scenes/npc_events.h"
#include "game/ui/hud/status.h"
#include "game/ui/world/bubbles.h"

namespace {

constexpr int kMostArmour = 95;
constexpr int kMostDamage = 9999;
constexpr float kForceOfAFall = 200;

void tellOfTheFallen() {
  if (Status::Instance) Status::Instance->AddQuestMessage("NPC_Popup/NpcEscort/Npc_died");
}

}  // namespace

// Returns the damage dealt, which can exceed the health he had left: 20 against 5 returns 20. One
// who is down or still getting up takes none, since isDied holds until finishReanimation.
int FollowerCharacterController::TakeDamage(int damage, DamageType tDamage, bool playSound, bool, float) {
  if (isDied) return 0;
  OnDamageTaken();
  if (bloodEffect) bloodEffect->play();
  showHit(tDamage, enemy ? enemy->object().position() : object().position() + object().forward());

  // Damage of type None goes past his armour. The rest meets at most 95 percent of it, and the
  // clamp below makes every hit cost at least 1.
  const int passed = tDamage == DamageType::None ? damage : afterArmour(damage, std::clamp(Armor, 0, kMostArmour));
  const int taken = std::clamp(passed, 1, kMostDamage);
  const int before = std::exchange(Health, std::max(Health - taken, 0));
  showDamage(taken);
  // Die updates the slider and saves by itself, and a fallen man doesn't complain.
  if (Health == 0) {
    Die();
    return taken;
  }

  if (playSound && enemyAudioController) enemyAudioController->PlayTakeDamage();
  complainOfWounds(before);
  UpdateHealthSlider();
  Save();
  return taken;
}

// The lines split his health into equal parts, and one is spoken when a blow crosses into a new
// part. With two lines and 90 health, the first is due at 60 (30 * 3 / 90 = 1) and the second at
// 30. A blow from 70 to 25 skips the first and speaks only the second.
void FollowerCharacterController::complainOfWounds(int healthBefore) {
  const auto linesDueAt = [this](int health) {
    return (StartHealth - health) * (static_cast<int>(hurtLines.size()) + 1) / std::max(StartHealth, 1);
  };
  const int due = linesDueAt(Health);
  if (due <= linesDueAt(healthBefore) || due < 1 || due > std::ssize(hurtLines)) return;
  ChatBubble::Create("ChatBubble/ChatBubble", object(),
                     localisation().textOrTerm(hurtLines[static_cast<std::size_t>(due - 1)]));
}

void FollowerCharacterController::UpdateHealthSlider() {
  if (!HPSlider) return;
  HPSlider->setRange(0, static_cast<float>(StartHealth));
  HPSlider->setValue(static_cast<float>(Health));
  // Hidden while he is unhurt, and when he is down.
  setShown(HPSlider, Health > 0 && Health < StartHealth);
}

void FollowerCharacterController::Die() {
  // One who is getting up can fall again; one who already lies there can't.
  if (isDied && !isReanimating) return;
  isDied = true;
  isReanimating = false;
  Health = 0;
  // Otherwise the rest of the cure would run on and heal him after he is brought back.
  healthRegenRoutine.stop();
  UpdateHealthSlider();
  StopFollowMainCharacter();
  movementController->Die();

  if (UseRagdollOnDeath && ragdollDie) {
    ragdollDie->EnableRagdoll(kForceOfAFall);
  } else {
    animator->setTrigger("DeathTrigger");
  }
  // An injured one keeps his trigger, so that the survivor can still talk to him.
  if (DeathState == FollowerDeathState::Dead) setShown(questTrigger, false);
  enableLoot();

  LootCharacterController::Die();
  Save();
  report(DeathState == FollowerDeathState::Injured ? NpcEvents::NPC_INJURED : NpcEvents::NPC_DIED);
  tellOfTheFallen();
}

void FollowerCharacterController::onAreaEnter(Collider& other) {
  if (Health == 0 && DeathState == FollowerDeathState::Injured && isHero(other)) tellOfTheFallen();
}

void FollowerCharacterController::ActivateHowLootContainer() {
  isDied = true;
  setShown(questTrigger, false);
  becomeBody();
}

// Health is full at once, but isDied stays true until finishReanimation, so blows and cures do
// nothing in between. If he lies as a ragdoll, a clip ends the rising through ReanimateCompleted;
// if not, it ends here.
void FollowerCharacterController::Reanimate() {
  if (!isDied || isReanimating) return;
  isReanimating = true;
  // At least 1, because a follower may have come with a starting health of 0, and his record would
  // be read as that of a fallen man.
  Health = StartHealth = std::max(StartHealth, 1);
  UpdateHealthSlider();
  setShown(questTrigger, true);
  setShown(LootContainer, false);

  // He gets up as he fell, whatever his quest has said of his next fall since.
  if (ragdollDie && ragdollDie->isLoose()) {
    ragdollDie->DisableRagdoll();
    animator->setTrigger("Reanimate");
  } else {
    finishReanimation(false);
  }
  Save();
  SavedGame::askForSave();
  OnReanimate();
  report(NpcEvents::NPC_REANIMATED);
}

void FollowerCharacterController::finishReanimation(bool shouldFollow) {
  // A clip that reports the end when he isn't getting up, or has fallen again, changes nothing.
  if (!isReanimating) return;
  isDied = isReanimating = false;
  animator->resetTrigger("DeathTrigger");
  animator->setTrigger(BaseMovementController::tWeaponSwitchAnimatorHash);
  beAtEase();
  start(StationaryCalculateDistanceToPlayer());

  // The order that he had when he fell, or was given since, still holds.
  if (!latestCommandMessage.text.empty()) {
    // Hands over a copy, since OnMessage takes a reference and the field may change while the
    // order is carried out.
    OnMessage(Message(latestCommandMessage));
  } else if (shouldFollow && FollowerState == FollowerControlState::General) {
    OnMessage({.text = NpcEvents::SET_NPC_FOLLOW_MAIN_CHARACTER, .parameter = npcID});
  }
  if (FollowerState == FollowerControlState::QuestGraph && TargetableFromMessage) EnableAsTarget();
  OnReanimateCompleted();
  report(NpcEvents::NPC_REANIMATE_COMPLETED);
}

void FollowerCharacterController::Heal(int points) {
  if (isDied) return;
  Health = std::clamp(Health + points, 0, StartHealth);
  if (Health == 0) return Die();
  UpdateHealthSlider();
  Save();
}

// A new cure replaces the one that is running. 60 points over 10 seconds give 6 a second. Fewer
// points than seconds would round down to 0 a second, and regenerate would never end, so such a
// cure isn't started.
void FollowerCharacterController::HealRegenerator(int points, int duration) {
  healthRegenRoutine.stop();
  if (!isDied && duration > 0 && points >= duration) healthRegenRoutine = start(regenerate(points, points / duration));
}

Routine FollowerCharacterController::regenerate(int points, int perSecond) {
  for (; points > 0; points -= perSecond) {
    co_await seconds(1);
    Heal(perSecond);
    OnRegenerate();
  }
}
