#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"
#include "quest_runtime/messages.h"

struct AddItemSetting {
  Ref<InventoryItemBase> Item;
  int Count = 0;

  FIELDS(Item, Count)
};

// The torn drawing of the anchors, which the quest of the steel brackets asks for. Its pieces come into containers when
// the quest says so, and the quest hears how many of them the survivor has.
class BlueprintPieces : public Component, public QuestRuntime::MessageListener {
 public:
  virtual void InsertItems() = 0;
  virtual void UpdateCount();
  void OnMessage(const QuestRuntime::Message& message) override;

  Ref<CraftingBlueprint> Blueprint;
  AddItemSetting ItemSetting;
  bool UseQuestGraph = false;  // it waits for `StartMessage`
  std::string StartMessage;
  int currentBlueprintCount = 0;

  void onDisable() override;

  FIELDS(Blueprint, ItemSetting, UseQuestGraph, StartMessage)

 protected:
  static Routine waitForLocation();
  virtual void onStartMessage() { InsertItems(); }
  void watchBag();
  void InsertItem(BoxTrigger& box, int amount) const;
  int piecesInBag() const;

 private:
  Routine answerStartMessage();

  std::vector<Ref<ItemCollectionBase>> iCollection;
};

// Single pieces, all over the scene: no container gets a second one before each has one. Locked ones get none, as long
// as there are others.
class AddBlueprintPicesToContainer : public BlueprintPieces {
 public:
  void InsertItems() override;
  bool FindBoxTriggers();
  void AddExclamationNote();   // on those that have got a piece
  void LoadExclamationNote();  // at a later visit, on those that still hold it

  Ref<Object> Exclamatory;

  void onStart() override;

  FIELDS(Exclamatory)
  OPERATIONS(InsertItems, AddExclamationNote, LoadExclamationNote)

 private:
  std::vector<Ref<BoxTrigger>> boxList;
  std::vector<Ref<BoxTrigger>> saveListOfBoxes;
  int saveCounter = 1;
};

// All three in one chest. Whoever has had them once and lost them gets them back when the anchors are to be made.
class AddBlueprintPicesToContainerSimple : public BlueprintPieces {
 public:
  void InsertItems() override;
  void UpdateCount() override;
  void AddExclamationNote();
  static bool CheckConditions();  // he has had them all

  Ref<BoxTrigger> QuestChest;
  Ref<Object> ExclamationNote;

  void onStart() override;

  FIELDS(QuestChest, ExclamationNote)
  OPERATIONS(AddExclamationNote)

 protected:
  void onStartMessage() override;

 private:
  Routine fillNewLocation();
  Routine AdditionalCheck();
};
