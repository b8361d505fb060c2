/*
 * Brings things into the scene around a portal when the survivor enters its area. onAreaEnter
 * starts SpawningByTrigger, which goes through the entries, draws a kind, plays the show if there
 * is one, looks for a free spot and calls Spawn. The length of the sound sets the pace of the
 * whole show: the wait before the spawn, the particles and the light. onCreate has to prepare the
 * particles before TeleporEffect can play them.
 */
#include "game/locations/spawners/spawn_enemy_portal.h"

#include "engine/audio/sound_source.h"
#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/scenery/light.h"
#include "engine/scenery/particles.h"
#include "game/characters/base_movement_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/settings_extension.h"
#include "game/locations/location_manager.h"
#include "game/locations/spawners/spawning.h"
#include "game/world/boxes/box_trigger.h"

REGISTER(SpawnEnemyPortal)

namespace {

constexpr const char* kHasSpawned = "_spawnTrigger";
constexpr int kMostRetries = 99;
constexpr float kRoomFromForbidden = 1;
constexpr float kRoomForDecorations = 3;  // times that for others
constexpr const char* kSceneWithLateSound = "bunker_03_floor1";
constexpr float kLateSoundSeconds = 0.5f;

// Takes the square of the distance, which spares a root; a thing exactly at the limit does not
// count as near.
bool isAnyNear(std::string_view tag, Vector3 point, float squaredDistance) {
  return std::ranges::any_of(findAllByTag(tag), [&](const Object* other) {
    return (other->position() - point).squaredLength() < squaredDistance;
  });
}

}  // namespace

void SpawnEnemyPortal::onCreate() {
  if (isTeleportSpawn) SetDurationPortalEffect();
}

void SpawnEnemyPortal::onAreaEnter(Collider& other) {
  if (!isHero(other)) return;
  // Zero means it has never worked. The pause runs from the start of the last run, not its end:
  // with a range of 10 and a start at 100, entering at 105 does nothing and at 111 starts again.
  if (lastSponTime == 0 || time().now() - lastSponTime > rangeTriggerActivate) start(SpawningByTrigger());
}

Routine SpawnEnemyPortal::SpawningByTrigger() {
  lastSponTime = time().now();
  co_await seconds(spawnDelay);
  for (const SpawnSettingsDifficulty& entry : spawnSettingsDifficultyArray) {
    spawnEnemySum = std::min(spawnEnemySum, static_cast<int>(entry.spawnSettingsArray.size()));
    for (int brought = 0; brought < spawnEnemySum; ++brought) {
      // Drawn from the full list each time, so the same kind can come more than once.
      const SpawnSettings kind = dice().pick(entry.spawnSettingsArray);
      if (isTeleportSpawn) {
        TeleporEffect();
        // The thing appears only when the sound has run its length; without a sound this is zero
        // seconds.
        co_await seconds(showSeconds());
      }
      Vector3 spot = object().position();
      // With radius 0 the portal's own position is used unchecked. Otherwise a result of 100 means
      // that no try found room, and this one is left out while the rest still come.
      if (kind.radius == 0 || WhenRadiusNotZero(kind, spot) <= kMostRetries) Spawn(kind, spot);
      if (portalRing) portalRing->stop();
      co_await seconds(spawnDelay);
    }
  }
}

int SpawnEnemyPortal::WhenRadiusNotZero(const SpawnSettings& enemy, Vector3& spawnPosition) const {
  int retries = 0;
  // Runs from 0 to 99, a hundred tries. Leaving by break gives at most 99, running out gives 100,
  // which is how the caller tells the two apart.
  for (; retries <= kMostRetries; ++retries) {
    spawnPosition = object().position();
    // Both axes are rolled apart, so the spots fill a square: with radius 5 a corner lies about
    // 7.07 away. The height stays that of the portal.
    spawnPosition.x += dice().between(-enemy.radius, enemy.radius);
    spawnPosition.z += dice().between(-enemy.radius, enemy.radius);
    if (CheckEmptySpawnPoint(spawnPosition)) break;
  }
  return retries;
}

bool SpawnEnemyPortal::CheckEmptySpawnPoint(Vector3 point) const {
  for (const Collider* near : physics().inSphere(point, kRoomFromForbidden)) {
    if (near->object().tag() == "NotForSpawn") return false;
  }
  // The tags to avoid come from the GameManager; without one, only the test for NotForSpawn
  // applies.
  if (!GameManager::Instance) return true;
  for (const std::string& tag : GameManager::Instance->tags) {
    if (isAnyNear(tag, point, spawnDistance)) return false;
  }
  // spawnDistance is a square, so the default 3 keeps about 1.73 from tagged objects, and three
  // times that, 9, keeps 3 from decorations.
  return !isAnyNear("Decorations", point, kRoomForDecorations * spawnDistance);
}

void SpawnEnemyPortal::Spawn(const SpawnSettings& kind, Vector3 spawnPosition) {
  Object* parent = kind.Type.empty() ? nullptr : findObject(kind.Type);
  // The first spawn of a type creates the parent that later ones find by name.
  if (!parent && !kind.Type.empty()) parent = &createObject(kind.Type);
  const std::string name = kind.path.empty() && kind.Object ? kind.Object->name() : kind.path;
  // Type serves as folder too: type "Enemy" and name "Wolf" load "Enemy/Wolf". An explicit path
  // goes before the name of the object.
  Object* pattern = loadTemplate(kind.Type.empty() ? name : kind.Type + "/" + name);
  if (!pattern) return logError("Resource {}\\{} not exitst", kind.Type, name);

  Object& copy = instantiate(*pattern, spawnPosition, {}, parent);
  standApart(copy);
  const Object* faced = LookAt;
  if (!faced && PlayerMainCharacterController::Instance) faced = &PlayerMainCharacterController::Instance->object();
  // The target is brought to the height of the spot, so the copy turns towards it without tilting
  // up or down.
  if (faced) copy.lookAt(faced->position().atHeight(spawnPosition.y));
  // Comes after lookAt and turns on from there, so the facing is lost on purpose of this setting
  // alone.
  if (kind.randomRotate) copy.setRotation(copy.rotation() * Rotation::about(kUp, 360 * dice().part()));
  if (auto* movement = copy.find<BaseMovementController>()) movement->SearchRange = kind.SearchRange;
  // Only ever enlarges: 0.2 gives a factor between 1 and 1.2, the same on all axes.
  if (kind.coeffScale > 0) copy.setLocalScale(copy.localScale() * dice().between(1, 1 + kind.coeffScale));

  auto* box = copy.find<BoxTrigger>();
  if (box && LocationManager::Instance) {
    box->isGenDynamic = true;
    // Copies of one template would otherwise share a name; the new id keeps the boxes apart.
    box->SetUniqueName("BoxDyn" + toText(LocationManager::Instance->GetNewId()));
  }
  SettingsExtension::SetBool(object().name() + kHasSpawned, true);
}

void SpawnEnemyPortal::ClearKey() {
  // The key must be put together just as in Spawn, or the mark set there would remain.
  SettingsExtension::SetBool(object().name() + kHasSpawned, false);
}

float SpawnEnemyPortal::showSeconds() const {
  return sound && sound->sound ? sound->sound->length() : 0;
}

void SpawnEnemyPortal::SetDurationPortalEffect() {
  const auto playOnce = [this](Particles& effect) {
    effect.loops = false;
    effect.duration = showSeconds();
  };
  if (portalRing) playOnce(*portalRing);
  if (parentTeleportSmokeEffect) {
    for (auto* smoke : parentTeleportSmokeEffect->findAllBelow<Particles>()) {
      smoke->stop();
      playOnce(*smoke);
      teleportSmokeEffect.push_back(smoke);
    }
  }
  if (teleportSmokeEffect.empty()) logError("No ParticleSystem found");
}

void SpawnEnemyPortal::TeleporEffect() {
  // The sound is what times the show, so without it ring, smoke and light stay off as well.
  if (!sound) return logError("No Audiosourse found");
  if (portalRing) portalRing->play();
  for (Particles* smoke : teleportSmokeEffect) smoke->play();
  if (scenes().active().name() == kSceneWithLateSound) {
    callLater([this] { sound->play(); }, kLateSoundSeconds);
  } else {
    sound->play();
  }
  if (lightEffect) start(LerpLightRepeat());
}

Routine SpawnEnemyPortal::LerpLightRepeat() {
  // A sound of ten seconds gives five up and five down. The second half starts from whatever
  // intensity the first has reached.
  co_await LerpLight(maxIntensity, showSeconds() / 2);
  co_await LerpLight(minIntensity, showSeconds() / 2);
}

Routine SpawnEnemyPortal::LerpLight(float toIntensity, float duration) {
  const float from = lightEffect->intensity;
  // A duration of zero skips the loop, so nothing is divided by zero and the light stays as it is.
  for (float elapsed = 0; elapsed < duration;) {
    elapsed += time().delta();
    lightEffect->intensity = mix(from, toIntensity, elapsed / duration);
    co_await nextFrame();
  }
}
