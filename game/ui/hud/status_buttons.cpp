/*
 * Ties the HUD buttons to what they open or start. bindButtons attaches taps to handlers, and most
 * of those handlers open or toggle a window and then report the tap through ControlUsed. OnNote
 * takes a longer way: it stores the note as read at once, waits, lets QuestHerald choose the
 * moment, and opens the journal only if the survivor still stands near the place. The expanded
 * state of the tracked quests and the tutorial flag are stored values, so bindButtons and
 * offerBattlePass set up the buttons from them.
 */
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/controls/control.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/shared_values.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/quests/diary/note_window.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "game/quests/windows/quest_herald.h"
#include "game/store/store_mail_box.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/rules.h"
#include "quest_runtime/journal.h"

// The buttons of the HUD that open windows.

namespace {

// Ids from 0 to 32 are stored as read and opened as notes; 33 and above only bring up the journal.
constexpr int kNotes = 33;
constexpr double kSecondsUntilNote = 0.5;
constexpr float kBesideNote = 3;  // metres

void toggleJournal() {
  if (auto* journal = playerJournal()) journal->toggleWindow();
}

}  // namespace

// Pairs buttons with member functions, so a new button needs just one more row here.
void Status::bindButtons() {
  const std::pair<Button*, void (Status::*)()> bindings[] = {{reanimatorButton, &Status::BuyReanimator},
                                                             {AutoButton, &Status::OnAuto},
                                                             {SneakButton, &Status::OnSneak},
                                                             {ShopButton, &Status::OnStore},
                                                             {QuestButton, &Status::OnQuest},
                                                             {BlueprintsButton, &Status::OnCrafting},
                                                             {RulesButton, &Status::OnRulesWnd},
                                                             {SettingsBtn, &Status::OpenSettingsWnd},
                                                             {BagButton, &Status::OpenBagWnd},
                                                             {trackQuestHUD_button, &Status::ShowTrackQuestHUDPanel},
                                                             {QuestHUDRolUp_button, &Status::HideTrackQuestHUDPanel}};
  for (const auto& [button, operation] : bindings) {
    // A button the HUD does not have is null and is passed over.
    if (button) button->tapped.add(this, operation);
  }
  // Brings the panel to the state stored earlier; the call writes the same value back, which
  // changes nothing.
  expandTrackedQuests(TrackQuestHUDController::isTrackQuestHUDExpand.get());
  if (Stored::kFlagTutorial.get()) setShown(ShopButton, false);  // his mail comes to his home
}

// The button has two separate states: hidden without a season controller or during the tutorial,
// and shown but not tappable while the state is None or Completed.
void Status::offerBattlePass() {
  if (!battlePassButton) return;
  BattlePassController* season = BattlePassController::Instance;
  const BattlePassState state = season ? season->GetBattlePassState() : BattlePassState::None;
  battlePassButton->setInteractive(state != BattlePassState::None && state != BattlePassState::Completed);
  // The tap asks for the controller anew instead of keeping the pointer from above, since it may
  // be gone by then.
  battlePassButton->tapped.add(this, [] {
    if (BattlePassController::Instance) BattlePassController::Instance->ShowUI();
  });
  battlePassButton->object().setActive(season && !Stored::kFlagTutorial.get());
}

// Button and panel take turns: exactly one of the two is asked to show, and the choice is stored
// for the next bindButtons.
void Status::expandTrackedQuests(bool expanded) {
  setShown(trackQuestHUD_button, !expanded);
  setShown(trackQuestHUD_panel, expanded);
  TrackQuestHUDController::isTrackQuestHUDExpand.set(expanded);
}

void Status::OpenBagWnd() {
  const auto* survivor = PlayerManager::inventoryPlayer();
  // The check for empty collections has to come before front() below, and a dead survivor can't
  // open his bag.
  if (!survivor || survivor->inventoryCollections.empty() || GameManager::Instance->HP() <= 0) return;
  // He turns from a chest or a counter to himself, or what he drags would end up on it by the rules of his own pockets.
  const UIWindow* himself = survivor->characterUI ? Framework::General::UI::windowOf(*survivor->characterUI) : nullptr;
  // If his own window is already open, the other windows are left as they are.
  if (himself && !himself->isVisible()) GameManager::Instance->HideInventoryWindows(false);
  const Component* const parts[] = {survivor->characterUI, survivor->inventoryCollections.front()};
  for (const Component* part : parts) {
    if (UIWindow* window = part ? Framework::General::UI::windowOf(*part) : nullptr) window->Show();
  }
  // Reached only when the bag could be opened; the early return above reports no use.
  ControlUsed(HudControl::Bag);
}

void Status::OpenSettingsWnd() {
  HideBuildingMode();
  setShown(SettingsPanel, true);
}

void Status::OnStore() {
  // The button leads to what its badge counts.
  GameManager::Instance->OpenStore("Basket button", StoreMailBox::hasMail() ? "mail" : "");
}

void Status::OnQuest() {
  toggleJournal();
  ControlUsed(HudControl::Journal);
}

void Status::OnCrafting() {
  ControlUsed(HudControl::Crafting);
  if (UIWindow* window = UIWindow::find("CraftingStandard")) window->Toggle();
  if (CraftTutorial && CraftTutorial->active()) DisableCraftHint();
}

void Status::OnRulesWnd() {
  openRules();
}

// Negative ids are ignored. The rest of the work is split: the marks are stored now, the window
// comes later.
void Status::OnNote(int _noteID) {
  if (_noteID < 0) return;
  const bool isKnown = _noteID < kNotes;
  if (isKnown) {
    // Stored before the delay, so the note counts as read even if he has moved away and gets only
    // the message.
    NoteWindow::kLastRead.set(_noteID);
    Stored::kNoteIsRead.set(toText(_noteID), true);
  }
  // Used twice: once now to fix where the note was found, and again when open runs. Without a hero
  // it gives the origin.
  const auto place = [] { return heroObject() ? heroObject()->position() : Vector3(); };
  const auto open = [=, this, found = place()] {
    // After a fight he may be somewhere else, and in the middle of something.
    if (distance(place(), found) > kBesideNote) return AddMessage(localisation().textOrTerm("Journal/PutAway"));
    playerJournal()->showWindow();
    if (isKnown) NoteOpened(_noteID);
  };
  // The lambda copies open together with the place found, because OnNote has long returned when it
  // runs.
  callLater([=, this] { QuestHerald::whenQuiet(*this, open); }, kSecondsUntilNote);
}
