/*
 * Runs the torn note, from loose pieces to the exchange of the torn item for the whole one. Play
 * starts the pieces, and Complete ends the game as won when all of them are in place, but leaves
 * the window open. The learn button then exchanges the items and sends the quest message, while
 * WinMiniGame exchanges them directly and closes. IsCompleted keeps the win after the game has
 * ended, when isPlayed no longer tells it.
 */
#include "game/environment/minigames/puzzles_gameplay.h"

#include <algorithm>
#include <utility>

#include "engine/animation/clip_player.h"
#include "engine/core/log.h"
#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/widget_group.h"
#include "game/core/if_present.h"
#include "game/core/saving/saved_game.h"
#include "game/environment/minigames/gameplay.h"
#include "game/inventory/inventory_manager.h"
#include "quest_runtime/messages.h"

REGISTER(PuzzlesGameplay)
REGISTER(PuzzleCloseButton)
REGISTER(PuzzleLearnButton)
REGISTER(PuzzleScaler)

namespace {

constexpr float kSecondsUntilNoteIsRemoved = 2;
constexpr const char* kNoteClosed = "TornNoteClosed:804";  // of whichever note
constexpr float kNineToSixteen = 0.5f;                     // and wider
constexpr float kOneToTwo = 0.46f;

}  // namespace

PuzzlesGameplay::PuzzlesGameplay() {
  // The base class waits this long from the start of the fade before it destroys the window.
  secondsUntilRemoved = kSecondsUntilNoteIsRemoved;
}

void PuzzlesGameplay::StartMiniGame(const std::string& paramaeter) {
  // A text that can't be read as a bool starts the puzzle with its pieces.
  fromText<bool>(paramaeter).value_or(false) ? StartCompletedMiniGame() : Play();
}

void PuzzlesGameplay::Play() {
  setShown(holder, true);
  for (const auto& piece : actions) {
    piece->coreGameplay = this;
    // The piece keeps just the name and looks the window up by it on completion.
    piece->Play(object().name(), "NecessaryActComplete", isFastForward);
  }
}

void PuzzlesGameplay::StartCompletedMiniGame() {
  setShown(holder, false);
  setShown(LearnButton, false);
  WholeNote->setOpacity(1);
}

void PuzzlesGameplay::Complete() {
  const auto isPlaced = [](const auto& piece) { return piece->GameplayStatus() == Gameplay::Status::Complete; };
  // Each call before the last piece is placed stops here, and so does any after the end.
  if (!isPlayed() || !std::ranges::all_of(actions, isPlaced)) return;
  logInfo("PUZZLE_MINIGAME_COMPLETE");
  IsCompleted = true;
  LearnButton->EnableButton();
  CanvasAnimation->play("Mend");
  end(true);
}

void PuzzlesGameplay::WinMiniGame() {
  // After Complete the game is no longer played, but IsCompleted is still true, so the exchange
  // below takes place. After a loss it stays false.
  if (isPlayed()) IsCompleted = true;
  end(true);
  // A closed window exchanges nothing, so a second call can't do it twice.
  if (IsCompleted && !isClosed()) exchangeNotes();
  CloseWindow();
}

void PuzzlesGameplay::LoseMiniGame() {
  // After a win this changes nothing, and the window merely closes.
  end(false);
  CloseWindow();
}

void PuzzlesGameplay::LearnButtonTap() {
  HideWindow();
  QuestRuntime::send(this, "TornNote_" + object().name());
}

bool PuzzlesGameplay::exchangeNotes() const {
  const auto& items = *ItemManager::database();
  auto* whole = items.item(AddItemID);
  auto* torn = items.item(RemoveItemID);
  // If either item is unknown, nothing is exchanged or saved.
  if (!whole || !torn) return false;
  if (!InventoryManager::RemoveItemsThenAdd(InventoryManager::Rows{{whole, 1}}, {{torn, 1}})) return false;
  SavedGame::askForSave();
  return true;
}

void PuzzleCloseButton::onCreate() {
  object().find<Button>()->tapped.add(this, &PuzzleCloseButton::CloseButtonLogic);
}

void PuzzleCloseButton::CloseButtonLogic() {
  object().findAbove<PuzzlesGameplay>()->CloseWindow();
  QuestRuntime::sendComposite(this, kNoteClosed);
}

void PuzzleLearnButton::onCreate() {
  object().find<Button>()->tapped.add(this, &PuzzleLearnButton::LearnButtonLogic);
  // The button starts out disabled, with the sprite that shows it.
  setUsable(false);
}

void PuzzleLearnButton::setUsable(bool usable) {
  object().find<Button>()->setInteractive(usable);
  object().find<Image>()->setSprite(usable ? ActiveButton : DisabledButton);
}

void PuzzleLearnButton::LearnButtonLogic() {
  auto& window = *object().findAbove<PuzzlesGameplay>();
  // Disabled before the exchange, so that a second tap can't ask for another.
  object().find<Button>()->setInteractive(false);
  // The quest message goes out only if the items were exchanged; otherwise the window just hides.
  window.exchangeNotes() ? window.LearnButtonTap() : window.HideWindow();
}

void PuzzleScaler::onFrame() {
  const float aspect = windowSize().x / windowSize().y;
  // The camera is tested first, so without one the aspect isn't stored, and a camera that is set
  // later still gets its size.
  if (!PuzzleCamera || std::exchange(prevCamAspect, aspect) == aspect) return;
  logInfo("Enter");
  // A window of 1080 by 1920 has 0.5625 and takes the first size, 1080 by 2160 has exactly 0.5 and
  // takes the second, and 1080 by 2400 has 0.45 and takes the third.
  PuzzleCamera->orthographicSize = aspect > kNineToSixteen ? camSize916 : aspect > kOneToTwo ? camSize12 : camSize1022;
}
