/*
 * Answers an interaction by opening the window that fits the object's name. ApplyInteraction
 * compares that name with three constants and goes through open or openExchange; another name
 * opens nothing. NPCAlertTrigger opens no window and only tells the quest controller whom the
 * alert concerns.
 */
#include "game/core/scene_scripts/windows_ui_trigger.h"

#include "game/core/game_manager.h"
#include "game/core/windows/ui_window.h"
#include "game/quests/vendors/alchimist_quest_controller.h"
#include "game/quests/vendors/alchimist_ui.h"
#include "game/quests/vendors/smith_window_ui.h"

REGISTER(WindowsUITrigger)

namespace {

constexpr const char* kAlchemist = "AlchemistNPC";
constexpr const char* kMedic = "MedicNPC";
constexpr const char* kSmith = "SmithNPC";

// In place of whatever the survivor has open.
void open(const Component* content) {
  // Comes first, and happens even when there is no content or no window to show.
  if (GameManager::Instance) GameManager::Instance->HideInventoryWindows(true);
  auto* window = content ? Framework::General::UI::windowOf(*content) : nullptr;
  if (window) window->Show();
}

// The alchemist and the medic share one window. It opens once somebody has asked for supplies.
void openExchange(TypeCharacter character) {
  const AlchimistQuestController* supplies = AlchimistQuestController::Instance;
  Framework::Inventory::AlchimistUI* counter = Framework::Inventory::AlchimistUI::Instance;
  // Leaves before open is reached, so that whatever the survivor has open stays when there is
  // nothing to exchange.
  if (!supplies || !counter || supplies->SupplyQuestState() == SupplyQuestState::None) return;
  // Set before the window shows, as the shared counter may still hold the other character.
  counter->character = character;
  open(counter);
}

}  // namespace

void WindowsUITrigger::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  const std::string& name = object().name();
  if (name == kSmith) return open(SmithWindowUI::Instance);
  if (name == kAlchemist) openExchange(TypeCharacter::Alchemist);
  if (name == kMedic) openExchange(TypeCharacter::Medic);
}

void WindowsUITrigger::NPCAlertTrigger() {
  // Any name but the medic's counts as the alchemist here.
  const bool isMedic = object().name() == kMedic;
  if (AlchimistQuestController::Instance) {
    AlchimistQuestController::Instance->Alerts(isMedic ? TypeCharacter::Medic : TypeCharacter::Alchemist);
  }
}
