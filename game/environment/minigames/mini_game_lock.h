#pragma once

#include <string>

#include "game/world/interaction/saved_interaction_object.h"

class ContainerObject;
struct Resource_LocationDataSO;
namespace Minigames {
class MiniGameWindow;
}

// A lock in the world that a mini-game opens, against the clock. A win frees its chest and sets off the actions beside
// it, and the location remembers that. A lost game can be tried again.
class MiniGameLock : public Saved<Resource_LocationDataSO, SavedInteractionObject> {
 public:
  MiniGameLock();

  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  Ref<ContainerObject> LockedChest;  // can't be used before
  Ref<Object> LockedLook;            // the padlock, the glint: gone afterwards
  float secondsToOpen = 60;

  FIELDS(LockedChest, LockedLook, secondsToOpen)

 protected:
  virtual const char* windowPath() const = 0;
  void write(Resource_LocationDataSO& record) const override;
  void read(const Resource_LocationDataSO& record) override;

 private:
  void onGameEnded(bool isWon);
  void showUnlocked();
  void openChest();

  Ref<Minigames::MiniGameWindow> window_;
};

// A lock to be picked.
class LockpickObject : public MiniGameLock {
 protected:
  const char* windowPath() const override { return "Minigames/Lockpick"; }
};

// The dial of a safe.
class SafelockObject : public MiniGameLock {
 protected:
  const char* windowPath() const override { return "Minigames/Safe"; }
};
