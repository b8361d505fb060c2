#pragma once

#include "engine/core/component.h"

// What is done once, when a scene begins.

// Makes the walkable ground from the scene as it stands.
class BuildNavMeshController : public Component {
 public:
  void onStart() override;
};

// Does so once more after a second, when the location has put its things in place.
class UpdateNavMeshController : public Component {
 public:
  void UpdateNavmesh();

  void onStart() override { callLater(this, &UpdateNavMeshController::UpdateNavmesh, 1); }

  OPERATIONS(UpdateNavmesh)
};

// Clears the first layer of grass from the terrain that it stands on.
class TerrainGrass : public Component {
 public:
  void onStart() override;
};

// Starts its particles when the loading screen has gone.
class ActivateParticle : public Component {
 public:
  void onCreate() override;
};

// Removes its object as soon as it appears: what only the makers of the scene want to see.
class DeleteOnAwake : public Component {
 public:
  void onCreate() override;
};

// Hides the block that a scene keeps for its builders only.
class HideBakeCubeInStart : public Component {
 public:
  void onStart() override;

  Ref<Object> BakeCube;

  FIELDS(BakeCube)
};

// Takes away the note on its object once it has been read.
class HideReadLetters : public Component {
 public:
  void onEnable() override;
};

// The other way round: the Shepherd's letter is hidden, and comes out for whoever has not read it.
class ShepherdLetterController : public Component {
 public:
  void onStart() override;

  Ref<Object> letter;
  int NoteId = 0;

  FIELDS(letter, NoteId)
};

// Removes enemies that have strayed into a scene in which they don't live.
class CheckingEnemiesOnIntermediateScene : public Component {
 public:
  void onStart() override;

 private:
  Routine check();
};
