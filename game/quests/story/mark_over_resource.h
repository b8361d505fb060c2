#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/dictionary.h"
#include "game/inventory/items/item_name.h"

class InteractionObject;

// The mark of a step that has him fell, mine or pick something, or work at a bench of his own. It stands over the
// nearest of them that is left, and goes once there is none or he has enough.
class MarkOverResource : public Component {
 public:
  void onCreate() override { home_ = object().position(); }
  void onEnable() override { start(watch()); }

  // How the names of their templates begin, or those of his benches. The second kind, for which he may lack the tool,
  // has its turn once none of the first is left.
  std::vector<std::string> kinds;
  Dictionary<ItemName, int> enough;  // any of these, on him or at home; none: as long as the step goes on
  Dictionary<ItemName, int> takes;   // all of these first, on him or at home, or he could do nothing there
  Ref<Object> sign;

  FIELDS(kinds, enough, takes, sign)

 private:
  Routine watch();
  bool hasEnough() const;
  bool hasWhatItTakes() const;
  InteractionObject* nearestLeft() const;
  void standOver(const InteractionObject& thing);

  Vector3 home_;
  Ref<InteractionObject> marked_;
};
