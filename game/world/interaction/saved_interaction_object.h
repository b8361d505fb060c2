#pragma once

#include "game/core/interaction/interaction_object.h"
#include "game/core/place_saving/saved.h"

// Something that can be used, and that the location remembers. It is gone for good once its record is removed.
class SavedInteractionObject : public InteractionObject, public SavedThing {
 public:
  void onStart() override;

 protected:
  void beGone() override;
  void introduce(PlacedLocationDataSO& record) const override;
  std::string namePrefab() const;
};
