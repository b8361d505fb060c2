#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/dictionary.h"
#include "game/inventory/items/item_name.h"

class InteractionObject;

// The mark of a step that has him fell, mine or pick something. It stands over the nearest of them that is left, and
// goes once there is none or he has enough.
class MarkOverResource : public Component {
 public:
  void onCreate() override { home_ = object().position(); }
  void onEnable() override { start(watch()); }

  std::vector<std::string> kinds;    // how the names of their templates begin
  Dictionary<ItemName, int> enough;  // any of these, on him or at home; none: as long as the step goes on
  Ref<Object> sign;

  FIELDS(kinds, enough, sign)

 private:
  Routine watch();
  bool hasEnough() const;
  InteractionObject* nearestLeft() const;
  void standOver(const InteractionObject& thing);

  Vector3 home_;
  Ref<InteractionObject> marked_;
};
