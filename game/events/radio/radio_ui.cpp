/*
 * Runs the radio window, where the finger turns the dial, the dial's angle picks a wave and a new
 * wave brings a new message. On each frame with a finger down, onFrame calls turnTo, which calls
 * GenerateMessage, and that calls listenTo only if the wave differs from numMsg_save. listenTo
 * swaps the message, the background noise, the accept button and the lamps, and marks the wave as
 * heard. Two routines run beside this: one updates the bands, the other shows a marker while
 * something is unheard.
 */
#include "game/events/radio/radio_ui.h"

#include <cmath>
#include <numbers>

#include "engine/animation/clip_player.h"
#include "engine/audio/sound_source.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/input.h"
#include "engine/text/format.h"
#include "engine/widgets/controls/pointer.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/player/audio_settings.h"
#include "game/core/saving/shared_values.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/events/radio/radio_bands.h"
#include "game/events/radio/raider_dialog.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/npcs/deals/radio_message.h"
#include "game/npcs/exchanges/barter.h"

REGISTER(Corvane::Inventory::RadioMessageUI)
REGISTER(Corvane::Inventory::RadioUI)
REGISTER(Corvane::Inventory::RadioTrigger)

namespace Corvane::Inventory {

namespace {

constexpr float kDeadZoneOfDial = 0.1f;
constexpr float kPixelsUntilDialTurns = 2;
constexpr float kSecondsBetweenWatches = 5;
constexpr float kSecondsBetweenGlances = 0.5f;
constexpr const char* kWanderingTrader = "Trader";

// Both texts are looked up under "Radio_Popup/", but the parameter is put into the message alone.
InventoryRadioMessage broadcast(const char* title, const std::string& message, const std::string& parameter = "") {
  const auto text = [](const std::string& key) { return localisation().textOrTerm("Radio_Popup/" + key); };
  return {text(title), formatText(text(message), parameter)};
}

std::string eitherOf(const char* term) {
  return term + toText(dice().whole(1, 2));
}

InventoryRadioMessage offerOfTrader() {
  if (GameManager::Instance->GetTrader(kWanderingTrader) == 1) GameManager::Instance->GenerateTrader(kWanderingTrader);
  InventoryRadioMessage offer = broadcast("Trader_Title", eitherOf("Trader_Msg"));
  // The message doesn't carry the goods themselves. This flag makes Repaint read them from the
  // trader's current blueprint.
  offer.showsOffer = true;
  return offer;
}

InventoryRadioMessage broadcastOn(RadioWave wave) {
  switch (wave) {
    case RadioWave::Trader:
      return offerOfTrader();
    case RadioWave::Adventure:
      return broadcast("Adventure_Title", "Adventure_Msg");
    case RadioWave::Humanitarian:
      return broadcast("Humanitarian_Title", "Humanitarian_Msg");
    case RadioWave::CarAccident:
      return broadcast("CarAccident_Title", eitherOf("CarAccident_Msg"), Stored::kPlayerName.get());
    case RadioWave::PlaneCrash:
      return broadcast("PlaneCrash_Title", eitherOf("PlaneCrash_Msg"), Stored::kPlayerName.get());
    case RadioWave::BunkerPassword:
      return broadcast("GetMessage_Desc_Label", "Description_Label", RadioMessage::ofToday());
    case RadioWave::Raider:
      return broadcast("Raider_Title", "Raider_Msg");
  }
  return {};
}

// With the clock, from straight up. None while no finger is on the dial.
std::optional<float> angleOfFinger() {
  const float right = input().axis("Radio_Horizontal"), up = input().axis("Radio_Vertical");
  // One axis beyond the dead zone is enough, so a finger straight to the right, with the other
  // axis at 0, still counts.
  if (std::abs(right) < kDeadZoneOfDial && std::abs(up) < kDeadZoneOfDial) return std::nullopt;
  // The arguments are in the reverse of the usual order, which puts zero at the top and lets the
  // angle grow with the clock: right 1 and up 0 give 90, right -1 gives -90.
  return std::atan2(right, up) * 180 / std::numbers::pi_v<float>;
}

}  // namespace

// Rows are used again from a pool, so each part is set for both cases; otherwise a row could keep
// the colours or the goods of its last message.
void RadioMessageUI::Repaint(const InventoryRadioMessage& said) {
  object().find<Image>()->setSprite(said.isOwn ? background2 : background1);
  title->setText(said.title);
  title->setColour(said.isOwn ? color2 : color1);
  message->setText(said.message);
  items->setActive(said.showsOffer);
  if (said.showsOffer) TraiderItems();
  if (auto* clips = object().find<ClipPlayer>()) clips->play(showAnimation);
}

void RadioMessageUI::TraiderItems() {
  const CraftingBlueprint* offer =
      blueprintNumbered(BlueprintCategory::Trader, GameManager::Instance->traderBlueprintID);
  std::size_t place = 0;
  for (Object* cell : items->children()) {
    // Cells beyond the list are hidden, and without a blueprint all of them are. With 3 items and
    // 5 cells, the first 3 are filled and the last 2 go.
    cell->setActive(offer && place < offer->requiredItems.size());
    if (!cell->active()) continue;
    const auto& [item, amount] = offer->requiredItems[place++];
    cell->descendant("icon")->find<Image>()->setSprite(item->icon());
    cell->descendant("amountText")->find<Label>()->setText(amount > 1 ? toText(amount) : "");
  }
}

void RadioUI::onStart() {
  // The pool has to be ready before the window can be shown, since onShown puts up a message at
  // once.
  pool = {*rowTemplate, container};
  UIWindow& window = *Framework::General::UI::windowOf(*this);
  window.OnShow.add(this, &RadioUI::onShown);
  window.OnHide.add(this, &RadioUI::onHidden);
  start(VerifyRaider());
}

Routine RadioUI::VerifyRaider() {
  // This goes on while the window is closed too, so the unheard marks stay current for the marker.
  while (GameManager::Instance) {
    RadioBands::update();
    co_await seconds(kSecondsBetweenWatches);
  }
}

void RadioUI::onShown() {
  RadioBands::update();
  // Called directly, because GenerateMessage would skip it if the last visit also ended in
  // silence, and an old answer to the raiders could still be standing there.
  listenTo(std::nullopt);
  turnTo(0);
  if (AudioSettings::Instance) AudioSettings::Instance->SetMixerSound(TuningBackground);
  TuningBackground->play();
  pointers().setDragThreshold(kPixelsUntilDialTurns);
}

void RadioUI::onHidden() {
  TuningBackground->stop();
  pointers().setDragThreshold(0);
}

// The dial keeps its angle when it is taken hold of, and then follows the finger round.
void RadioUI::onFrame() {
  if (!Framework::General::UI::isOpen<RadioUI>()) return;
  const auto finger = angleOfFinger();
  // Letting go forgets the hold, so the next touch takes the dial up from where it rests and it
  // doesn't jump.
  if (!finger) return ang_save.reset();
  // The sum is what stays constant during a turn. With the dial at 30 and the finger at 90 it is
  // 120; when the finger moves on to 100, the dial goes to 20, as its own angle counts against the
  // clock. The finger's leap from 180 to -180 is a full turn, which wrap takes out.
  if (!ang_save) ang_save = ang + *finger;
  turnTo(*ang_save - *finger);
}

void RadioUI::turnTo(float degrees) {
  ang = wrap(degrees, 360);
  tuning->setLocalRotation(Rotation::fromEuler({0, 0, ang}));
  GenerateMessage();
}

void RadioUI::GenerateMessage() {
  std::optional<RadioWave> wave = RadioBands::waveAt(ang);
  // Compared before asking whether the wave is on the air, so a broadcast that ends while it is
  // being heard stays up until the dial leaves its band.
  if (wave == numMsg_save) return;
  // A silent band counts as no wave, so turning into it from an empty stretch doesn't paint the
  // empty message again.
  if (wave && !RadioBands::isOnAir(*wave)) wave.reset();
  if (wave != numMsg_save) listenTo(wave);
}

void RadioUI::listenTo(std::optional<RadioWave> wave) {
  numMsg_save = wave;
  TuningBackground->muted = wave.has_value();
  acceptButton->setActive(wave == RadioWave::Raider);
  AddMessage(wave ? broadcastOn(*wave) : broadcast("Empty_Title", "Empty_Msg"), true);
  if (wave) {
    playSound("sounds/raiders/radio_blip");
    // Comes before the lamps are set, so that the lamp of this wave goes out straight away.
    RadioBands::setUnheard(*wave, false);
  }
  // Lamps count from 0 and waves from 1: the first lamp belongs to the wave with the value 1.
  for (std::size_t lamp = 0; lamp < lamps.size(); ++lamp)
    setShown(lamps[lamp], RadioBands::isUnheard(static_cast<RadioWave>(lamp + 1)));
}

void RadioUI::AddMessage(const InventoryRadioMessage& said, bool clear) {
  if (clear) pool.giveBackAll();
  pool.get().Repaint(said);
}

void RadioUI::Accept() {
  if (RaiderDialog::Instance) RaiderDialog::Instance->explainCall();
}

void RadioUI::showAnswerToRaiders() {
  InventoryRadioMessage answer = broadcast("Raider_Title", "Raider_Msg2");
  answer.title = Stored::kPlayerName.getOr(":)");
  answer.isOwn = true;
  // Nothing is cleared here, so the raiders' call stays on show together with the answer and their
  // reply.
  AddMessage(answer, false);
  AddMessage(broadcast("Raider_Title", "Raider_Msg3"), false);
  playSound("sounds/raiders/radio_blip");
  // Keeps the call from being answered again until listenTo next finds the raiders' wave.
  acceptButton->setActive(false);
}

void RadioTrigger::ShowWindow() {
  if (const RadioUI* radioUI = find<RadioUI>("Radio")) open(*radioUI);
}

Routine RadioTrigger::watchWaves() {
  while (GameManager::Instance) {
    // Looked up anew at each glance, so the marker follows a change within about half a second.
    setShown(marker, RadioBands::isAnyUnheard());
    co_await seconds(kSecondsBetweenGlances);
  }
}

}  // namespace Corvane::Inventory
