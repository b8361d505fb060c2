#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/type_character.h"
#include "game/inventory/slots/window_beside_bag.h"

class Button;
class Image;
class Label;
class Translation;

namespace Framework::Inventory {

// The counter of the alchemist and of the medic: what he asks for, and a closed box for it.
class AlchimistUI : public Component, public WindowBesideBag {
 public:
  static inline PerRun<Ref<AlchimistUI>> Instance;

  AlchimistUI() : WindowBesideBag(*this, {}) {}

  void ExchangeButtonClick();  // with the surcharge, where something is missing
  void UpdateData();

  void onCreate() override { Instance = this; }
  void onStart() override;
  void onFrame() override;

  TypeCharacter character = TypeCharacter::Alchemist;  // set before it opens

  Ref<Image> npc;
  Ref<Translation> npcName, message;
  Ref<Object> questItemCells;
  Ref<Object> cellTemplate;
  Ref<Image> RewardBox;
  std::string weaponBox, medicBox;
  Ref<Label> timeLeftValueText;
  Ref<Button> ExchangeButton, SurchargeButton;
  Ref<Label> surchargeText;

  FIELDS(npc, npcName, message, questItemCells, cellTemplate, RewardBox, weaponBox, medicBox, timeLeftValueText,
         ExchangeButton, SurchargeButton, surchargeText)
  OPERATIONS(ExchangeButtonClick)

 private:
  void opened();
  void closed();
  void showButtons();

  Ref<InventoryItemBase> received_;  // since the window has opened
  int shownSeconds_ = -1;
};

}  // namespace Framework::Inventory
