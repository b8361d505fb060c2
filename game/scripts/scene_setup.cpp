/*
 * Prepares a scene as it begins: walkable ground, grass, particles, and objects that should be
 * gone or shown. The components don't call one another; their hooks and delays decide when each
 * acts. Both ground builders share buildGround, and both letter components read the same stored
 * flag, to opposite ends.
 */
#include "game/scripts/scene_setup.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/scenery/terrain.h"
#include "game/characters/base_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/names/tags.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/location_settings.h"
#include "game/world/interaction/letter_object.h"
#include "game/world/scene_effects.h"

REGISTER(BuildNavMeshController)
REGISTER(UpdateNavMeshController)
REGISTER(TerrainGrass)
REGISTER(ActivateParticle)
REGISTER(DeleteOnAwake)
REGISTER(HideBakeCubeInStart)
REGISTER(HideReadLetters)
REGISTER(ShepherdLetterController)
REGISTER(CheckingEnemiesOnIntermediateScene)

namespace {

constexpr double kSecondsToParticles = 2;

void buildGround() {
  if (auto* surface = findFirst<NavigationSurface>()) surface->Build();
}

}  // namespace

void BuildNavMeshController::onStart() {
  buildGround();
}

void UpdateNavMeshController::UpdateNavmesh() {
  buildGround();
}

void TerrainGrass::onStart() {
  TerrainData* ground = object().find<Terrain>()->data;
  // Only the layer at the front is set to zero; further layers keep their values.
  if (ground && !ground->details.empty()) std::ranges::fill(ground->details.front(), 0);
}

void ActivateParticle::onCreate() {
  callLater([this] { setPlaying(&object(), true); }, kSecondsToParticles);
}

void DeleteOnAwake::onCreate() {
  destroy(&object());
}

void HideBakeCubeInStart::onStart() {
  if (BakeCube) return;
  BakeCube = findByTag("BakeCubeHide");
  setShown(BakeCube, false);
}

void HideReadLetters::onEnable() {
  const auto* letter = object().find<LetterObject>();
  // The flag is kept under the number as text, so note 12 is looked up as "12".
  if (letter && Stored::kNoteIsRead.get(std::to_string(letter->noteID))) destroy(&object());
}

void ShepherdLetterController::onStart() {
  // This only ever shows the letter, so the scene has to hold it hidden from the start.
  if (!Stored::kNoteIsRead.get(std::to_string(NoteId))) setShown(letter, true);
}

void CheckingEnemiesOnIntermediateScene::onStart() {
  start(check());
}

Routine CheckingEnemiesOnIntermediateScene::check() {
  // The enemies need this frame to join the location's list. One that isn't in it yet would be
  // taken for a stray and destroyed.
  co_await nextFrame();
  if (!LocationSettings::Instance) co_return;
  const auto& inhabitants = LocationSettings::Instance->EnemyBaseControllers;
  for (Object* enemy : findAllByTag(Tags::kEnemy)) {
    const auto* character = enemy->find<BaseCharacterController>();
    // The projection turns each Ref into a plain pointer, so this compares identity.
    const bool livesHere =
        std::ranges::find(inhabitants, character, &Ref<BaseCharacterController>::get) != inhabitants.end();
    // A tagged object without a character controller is left alone.
    if (character && !livesHere) destroy(enemy);
  }
}
