#pragma once

#include "engine/core/dictionary.h"
#include "engine/maths/vector3.h"
#include "game/core/names/short_names.h"
#include "game/crafting/improving/item_list_window.h"

class InteractionObject;
class Translation;

namespace Corvane::Inventory {

// The window of a broken thing of the world: what it needs, and what of that the survivor carries.
class RepairUI : public ItemListWindow {
 public:
  static inline PerRun<Ref<RepairUI>> Instance;

  // Of the thing that has opened it.
  int blueprintID = 0;
  std::string icon;
  std::string questID;
  std::string uniqueName;
  Ref<InteractionObject> interactable;  // hears that it is mended

  Ref<CraftingBlueprint> currentBlueprint;
  Ref<Image> repairIcon;
  Ref<Object> repairName;  // says that it is broken
  Ref<Translation> description;
  Ref<Button> repairButton;
  // What its description says where things are handed over for a quest: `uniqueName` → term.
  Dictionary<std::string, std::string> questWords;

  void SetInteract(InteractionObject* obj);
  bool CanRepair() const;
  void Repair();

  void onCreate() override;
  void onFrame() override;

  FIELDS(repairIcon, repairName, description, repairButton, questWords)
  OPERATIONS(Repair)

 protected:
  void OnWindowShown() override;

 private:
  void showWords();

  Vector3 openedAt_;  // where the survivor stood
};

}  // namespace Corvane::Inventory
