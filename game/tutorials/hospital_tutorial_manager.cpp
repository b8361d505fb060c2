/*
 * Leads the player through chest and bag in the hospital. Each tap clears the arrows and then asks
 * SetHint for the next step, which shows something only if the bag, the quest and the chosen thing
 * allow it. A used bandage or shirt is counted, saved and reported to the quest. Either of the two
 * messages switches the object off, and so does a start at which one of the last steps is already
 * done.
 */
#include "game/tutorials/hospital_tutorial_manager.h"

#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/inventory/items/item_name.h"
#include "game/tutorials/tutorial_inventory_hints.h"
#include "game/tutorials/tutorial_progress.h"
#include "game/ui/hud/status.h"
#include "quest_runtime/quest.h"

REGISTER(HospitalTutorialManager)

using enum HospitalTutorialStep;

namespace {

constexpr auto kBandages = ItemName::Heal_Bandages;
constexpr auto kShirt = ItemName::Clothes_ReinforcedTshirt;
constexpr auto kMachete = ItemName::Weapons_Machete;

constexpr const char* kMayBandage = "BandagesUsed";
constexpr const char* kLastSteps[] = {"MacheteBox", "ShouldFindExit"};

}  // namespace

void HospitalTutorialManager::onEnable() {
  if (!Instance) Instance = this;
  for (const std::string& message : {QuestMessage, SecondQuestMessage}) {
    if (!message.empty()) QuestRuntime::listen(this, message);
  }
}

void HospitalTutorialManager::onStart() {
  LoadSaving();
  BagTutorial::onStart();
  const QuestRuntime::Quest* quest = heroObject() ? playerQuest(QuestID) : nullptr;
  for (const char* step : kLastSteps) {
    const QuestRuntime::Node* node = quest ? quest->node(step) : nullptr;
    if (node && node->state() == QuestRuntime::NodeState::True) return object().setActive(false);
  }
  // Needs BagTutorial::onStart to have run, since SetHint does nothing until isInitialized is set.
  SetHint(TutorialBagOpen);
}

void HospitalTutorialManager::onDisable() {
  // Counts that are empty, as before onStart has loaded them, must not overwrite the saved ones.
  if (!hospitalTutorialProgress.empty()) Save();
  BagTutorial::onDisable();
  QuestRuntime::unlisten(this);
}

void HospitalTutorialManager::OnMessage(const QuestRuntime::Message&) {
  object().setActive(false);
}

void HospitalTutorialManager::SetHint(HospitalTutorialStep step) {
  if (!isInitialized || !tutorialInventoryHints || !heroObject() || !playerJournal()) return;
  // cellOf gives an optional, so bandages in slot 0 count as well.
  const bool mayBandage = cellOf(kBandages) && isNodeActive(QuestID, kMayBandage);
  if (step == TutorialTakeAll && isChestFull()) tutorialInventoryHints->SetHintTakeAllON();
  if (step == TutorialClose) tutorialInventoryHints->SetHintCloseON();
  if (step == TutorialBagOpen && mayBandage && Status::Instance) setShown(Status::Instance->BagTutorial.get(), true);
  if (step == TutorialChooseItem) {
    // Beside an open chest a tap would put the thing back into it.
    if (isChestOpen()) return mayBandage ? tutorialInventoryHints->SetHintCloseON() : void();
    // Bandages go first while their step is active; otherwise the arrow looks for the machete, and
    // stays away if he has none.
    if (const auto cell = cellOf(mayBandage ? kBandages : kMachete))
      tutorialInventoryHints->SetChoseItemHintToCell(*cell);
  }
  // Asks again whether the chosen thing is still in the bag; for the bandages mayBandage has done
  // so already.
  if (step == TutorialUse && ((hasChosen(kMachete) && cellOf(kMachete)) || (hasChosen(kBandages) && mayBandage)))
    tutorialInventoryHints->SetHintUseON();
}

void HospitalTutorialManager::ClickedChooseItemButton(InventoryItemBase* item) {
  clearHints();
  remember(item);
  if (item) SetHint(TutorialUse);
}

void HospitalTutorialManager::ClickedTakeAllButton() {
  clearHints();
  SetHint(TutorialChooseItem);
}

void HospitalTutorialManager::CleanAllInventoryHints(Object*, const std::string&) {
  clearHints();
}

void HospitalTutorialManager::ClickedUseButton() {
  clearHints();
  const auto used = isInitialized ? takeChosen() : std::nullopt;
  // With nothing chosen the optional is empty, differs from both and ends here. So does the
  // machete, whose use is not counted.
  if (used != kBandages && used != kShirt) return;
  ++hospitalTutorialProgress[TutorialUse];
  ++hospitalTutorialProgress[TutorialChooseItem];
  Save();
  if (used == kBandages) {
    QuestRuntime::sendComposite(this, "FirstAid:Used");
    return SetHint(TutorialClose);
  }
  // Only the shirt counts this step, too. It comes after Save, so it is written by the next one,
  // when the bag closes or the lesson is disabled.
  ++hospitalTutorialProgress[TutorialBagOpen];
  QuestRuntime::sendComposite(this, "Armor:Used");
  if (tutorialInventoryHints) tutorialInventoryHints->SetHintClosePlayerWindowON();
}

void HospitalTutorialManager::bagShown() {
  clearHints();
  if (Status::Instance) setShown(Status::Instance->BagTutorial.get(), false);
  SetHint(TutorialTakeAll);
  // Beside an open chest this points at most to the close button; with the chest closed the line
  // before shows nothing, and this one picks the cell.
  SetHint(TutorialChooseItem);
}

void HospitalTutorialManager::bagHidden() {
  SetHint(TutorialBagOpen);
  Save();
}

void HospitalTutorialManager::LoadSaving() {
  hospitalTutorialProgress = TutorialProgress<HospitalTutorialStep>::load(saveKeyHospital);
}

void HospitalTutorialManager::Save() const {
  TutorialProgress<HospitalTutorialStep>::save(saveKeyHospital, hospitalTutorialProgress);
}
