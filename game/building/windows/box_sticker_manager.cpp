/*
 * Runs the window in which a sticker is chosen for a box, paid for in gold and stored through the
 * saver of the box. Opening it fills the row of styles; switching a style on fills the row of its
 * stickers, and that in turn refreshes the price and the buttons. The saver and the choice stay in
 * the manager between these steps, so buying and removing take no arguments. The confirmation
 * calls back into the manager when the answer is yes, and a button on the box window opens the
 * whole.
 */
#include "game/building/windows/box_sticker_manager.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/maths/rounding.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/windows/box_ui.h"
#include "game/services/game_analitics_manager.h"

REGISTER(BoxStickerManager)
REGISTER(BoxStickerConfirmation)
REGISTER(BoxStickerButton)

namespace {

constexpr int kPlainStyle = 1;  // never costs anything
constexpr int kFirstSticker = 1;
constexpr int kNone = -1;

// The callbacks of the toggles hold references into this table, so its entries have to stay in
// place as long as those toggles exist.
const ContentTable<std::vector<BoxStickerStyle>> styles("BoxStickers/styles");

// Null when no style has that number, so the answer has to be tested before use.
const BoxStickerStyle* styleOf(int styleID) {
  const auto found =
      std::find_if(styles().begin(), styles().end(), [&](const auto& style) { return style.styleID == styleID; });
  return found == styles().end() ? nullptr : &*found;
}

bool isUnlocked(const BoxStickerStyle* style) {
  // No style counts as locked, which lets the answer of styleOf be passed straight in.
  return style && (style->key == "Game" || SettingsExtension::GetBool(style->key));
}

// A row of toggles of which `choose` hears the one that is switched on.
Toggle& addChoice(Toggle& prefab, ToggleGroup& row, const std::string& name, std::function<void()> choose) {
  Toggle& choice = instantiate(prefab, &row.object());
  choice.object().setName(name);
  choice.setGroup(&row);
  choice.changed.add([choose](bool isOn) {
    // The callback is also told when the toggle goes off, and that must not count as a choice.
    if (isOn) choose();
  });
  return choice;
}

}  // namespace

void BoxStickerManager::onCreate() {
  // The first one in a scene stays; one from another scene is replaced.
  if (!Instance || Instance->object().scene() != object().scene()) Instance = this;
}

std::string BoxStickerManager::GetSticker(int styleID, int stickerID) {
  const BoxStickerStyle* style = styleOf(styleID);
  if (!style) return "";
  const auto found = std::find_if(style->stickers.begin(), style->stickers.end(),
                                  [&](const auto& one) { return one.stickerID == stickerID; });
  return found == style->stickers.end() ? "" : found->sticker;
}

int BoxStickerManager::Price(int styleID) {
  // The plain style is free whatever price the table gives it, and so is a number without a style.
  return styleID > kPlainStyle && styleOf(styleID) ? styleOf(styleID)->price : 0;
}

std::string BoxStickerManager::StyleName(int styleID) {
  return styleOf(styleID) ? styleOf(styleID)->title : "None";
}

void BoxStickerManager::OpenWindow(ObjectSaverLoader* saver, int boxID) {
  oSL = saver;
  window->setActive(true);
  if (const auto* box = ItemManager::database()->item(int64_t{boxID})) boxIcon->setSprite(box->icon());

  const auto stuck = saver ? saver->GetSticker() : std::nullopt;
  // The sticker on the box is preselected just when its style is unlocked; otherwise the choice
  // starts at the first plain one. The delete button asks only whether something is stuck on, so a
  // sticker of a locked style can still be removed.
  const bool isOffered = stuck && isUnlocked(styleOf(stuck->styleID));
  deleteButton->setInteractive(stuck.has_value());
  // Has to be set before the styles are filled, because switching a style on reads it to preselect
  // the sticker.
  currentSticker = isOffered ? stuck->stickerID : kFirstSticker;
  SetSyleButtons(isOffered ? stuck->styleID : kPlainStyle);
}

void BoxStickerManager::SetSyleButtons(int styleID) {
  clearChildren(styleSlider->object());
  // The row is built up with nothing switched on, so the group has to accept that until the right
  // toggle is set.
  styleSlider->setAllowsNone(true);
  for (const BoxStickerStyle& style : styles()) {
    if (!isUnlocked(&style)) continue;
    Toggle& choice =
        addChoice(*styleButtonPrefab, *styleSlider, style.title, [this, &style] { SetStickerButtons(style); });
    choice.object().findBelow<Translation>()->setTerm("UI_In_Game/BoxStickersStyle_" + std::to_string(style.styleID));
    // Switching it on runs the callback given above, and that fills the row of stickers.
    if (style.styleID == styleID) choice.setOn(true);
  }
  styleSlider->setAllowsNone(false);
}

void BoxStickerManager::SetStickerButtons(const BoxStickerStyle& style) {
  currentStyle_ = style.styleID;
  // The number chosen in the style before is kept when this style has it too. With 7 chosen and no
  // 7 here, the choice goes back to 1.
  if (GetSticker(currentStyle_, currentSticker).empty()) currentSticker = kFirstSticker;
  clearChildren(stickerSlider->object());
  stickerSlider->setAllowsNone(true);
  for (const auto& sticker : style.stickers) {
    Toggle& choice = addChoice(*stickerButtonPrefab, *stickerSlider, "Sticker" + sticker.sticker, [this, &sticker] {
      currentSticker = sticker.stickerID;
      stickerIcon->setSprite(sticker.sticker);
    });
    choice.object().child("Picture")->find<Image>()->setSprite(sticker.sticker);
    // This also sets the large picture, through the same callback as a tap.
    if (sticker.stickerID == currentSticker) choice.setOn(true);
  }
  stickerSlider->setAllowsNone(false);
  // Comes after currentStyle_ is set, as the price is read from it.
  RefreshGoldText();
}

void BoxStickerManager::RefreshGoldText() {
  // Cut off, not rounded up: 99.9 is shown as 99, and does not pay a price of 100 either.
  coinsText->setText(std::to_string(towardZero(GameManager::Instance->gold())));
  SwitchBuyButton();
}

void BoxStickerManager::SwitchBuyButton() {
  const int price = Price(currentStyle_);
  priceLabel->setText(std::to_string(price));
  // One button serves both cases, and its caption tells whether the sticker costs anything.
  buyLabel->setActive(price > 0);
  applayLabel->setActive(price == 0);
  buyButton->setInteractive(GameManager::Instance->gold() >= static_cast<float>(price));
}

void BoxStickerManager::OnBuyButton() {
  // The state of the delete button doubles as the mark that a sticker is already there. Switching
  // that button for another reason would change whether the question is asked.
  deleteButton->interactive() ? confirmWindow->SetWindow(ConfirmWnd::replace) : BuySticker();
}

void BoxStickerManager::OnDeleteButton() {
  confirmWindow->SetWindow(ConfirmWnd::clear);
}

void BoxStickerManager::OnCoinsButton() {
  GameManager::Instance->OpenStore("Box Sticker Window", "coins");
}

void BoxStickerManager::BuySticker() {
  GameManager& game = *GameManager::Instance;
  const std::string picture = GetSticker(currentStyle_, currentSticker);
  const int price = Price(currentStyle_);
  // The gold is compared again, since the button shows only how things stood at its last refresh.
  // When a condition fails, nothing is paid and the window stays open.
  if (!oSL || picture.empty() || game.gold() < static_cast<float>(price)) return;

  if (price > 0) game.SaveGold(game.gold() - static_cast<float>(price));
  oSL->SaveSticker(currentStyle_, currentSticker);
  // Asked for after both the gold and the sticker have changed, so that a save does not hold one
  // without the other.
  SavedGame::askForSave();
  Close();

  GameAnaliticsManager* analytics = GameAnaliticsManager::Instance;
  // Reporting comes last, so the purchase is complete without it. Close leaves the choice as it
  // was, and it can still be read here.
  if (!analytics) return;
  if (currentStyle_ <= kPlainStyle) return analytics->SetFreeBoxSticker(StyleName(currentStyle_), picture);
  analytics->SetPaidBoxSticker(StyleName(currentStyle_), picture, price);
  GameAnaliticsManager::count(GameAnaliticsManager::gold_spent, price);
}

void BoxStickerManager::ClearSprite() {
  // Both numbers are stored as -1, which stands for no sticker.
  if (oSL) oSL->SaveSticker(kNone, kNone);
  SavedGame::askForSave();
  Close();
}

void BoxStickerConfirmation::SetWindow(ConfirmWnd _confirm) {
  confirmation = _confirm;
  object().setActive(true);
  const std::string term =
      confirmation == ConfirmWnd::clear ? "UI_In_Game/StickerRemoval" : "UI_In_Game/ReplaceStickers";
  title->setTerm(term);
  // The question has the term of the title with an ending, such as
  // UI_In_Game/StickerRemovalConfirmation.
  message->setTerm(term + "Confirmation");
}

void BoxStickerConfirmation::OnPositiveButton() {
  object().setActive(false);
  confirmation == ConfirmWnd::clear ? BoxStickerManager::Instance->ClearSprite()
                                    : BoxStickerManager::Instance->BuySticker();
}

void BoxStickerButton::onFrame() {
  // OpenStickers uses both instances without a test of its own, and relies on the button being
  // hidden while either is missing.
  button->setActive(BoxStickerManager::Instance && BoxUI::Instance && BoxUI::Instance->isBox);
}

// Their window closes with that of the box.
void BoxStickerButton::OpenStickers() {
  BoxStickerManager& stickers = *BoxStickerManager::Instance;
  stickers.OpenWindow(BoxUI::Instance->oSL, BoxUI::Instance->itemID);
  Event<>& closing = Framework::General::UI::windowOf(*BoxUI::Instance)->OnHide;
  // The stickers can be opened several times while the box stays open. Removing the handler first
  // keeps it from being added twice.
  closing.remove(&stickers, &BoxStickerManager::Close);
  closing.add(&stickers, &BoxStickerManager::Close);
}
