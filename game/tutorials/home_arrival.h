#pragma once

#include <string>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/core/saving/stored_value.h"
#include "game/quest_scenes/scripts/quest_script.h"

// The first arrival at home. Its table tells it; here is the present that waits in the mail.
class NewTutorialQuestController : public QuestScript {
 public:
  void ShowGiftPopUp();

  OPERATIONS(ShowGiftPopUp)
};

// What the owners have left in their boxes, once for each saved game. The survivor may have taken up such a box before:
// then it comes by mail.
class BoxItemsSpawner : public Component, public QuestRuntime::MessageListener {
 public:
  void onStart() override;
  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  std::string QuestMessage;
  // "Quest/Node" of the step that ends with the pistol: it finds one, also in a saved game that has lost it.
  std::string pistolStep;

  FIELDS(QuestMessage, pistolStep)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;
};

// Dresses the survivor once after the bunker, in things that somebody else has worn before.
class StartingClothes : public Component {
 public:
  static constexpr StoredValue<bool> kWereGiven{"flagClothesStart"};

  void Wear(Framework::Inventory::ItemName ID);

  void onStart() override;
  void onFrame() override;

  std::vector<Framework::Inventory::ItemName> idCloths;
  int minDurability = 10;
  int maxDurability = 20;
  bool flagWear = false;  // the scene says when
  bool flagClothesStart = false;

  FIELDS(idCloths, minDurability, maxDurability, flagWear)
};
