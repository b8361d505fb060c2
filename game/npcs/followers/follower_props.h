#pragma once

#include "engine/core/component.h"
#include "game/characters/enemies/enemy_looks.h"

// What people wear, and where they tread softly.

// A follower's sets of clothes, between which his quest switches.
class FollowerCharacterChangeOfClothes : public Component {
 public:
  struct PieceOfClothes {
    Ref<Object> pieceOfClothing;
    bool visible = false;

    FIELDS(pieceOfClothing, visible)
  };
  struct FollowerClothes {
    int setNumber = 0;
    std::vector<PieceOfClothes> pieceOfClothes;

    FIELDS(setNumber, pieceOfClothes)
  };

  void ChangeSet(int setNumber);

  std::vector<FollowerClothes> followerClothes;

  FIELDS(followerClothes)
};

// What somebody wears at certain times of the year, in place of his usual things.
class NpcVisualDecorations : public Component {
 public:
  using VisualsSettings = EnemyVisualDecorations::VisualsSettings;

  void onStart() override;

  std::vector<Ref<Object>> VisualsDefault;
  std::vector<VisualsSettings> VisualsSetup;

  FIELDS(VisualsDefault, VisualsSetup)
};

// An area through which followers sneak.
class FollowerSneakTrigger : public Component {
 public:
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

 private:
  void tell(const Collider& other, const char* order);
};
