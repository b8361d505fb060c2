#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/enumeration.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

class BoxStickerConfirmation;
class Button;
class Image;
class Label;
class Toggle;
class ToggleGroup;
class Translation;

// A sheet of stickers. Each one that is stuck on costs its price.
struct BoxStickerStyle {
  struct Sticker {
    int stickerID = 0;
    std::string sticker;  // its picture
    FIELDS(stickerID, sticker)
  };

  int styleID = 0;
  std::string title;
  int price = 0;
  std::string key = "Game";  // everybody has it; else the stored flag that unlocks it
  std::vector<Sticker> stickers;

  FIELDS(styleID, title, price, key, stickers)
};

// Has the pictures that can be stuck on a box at home, and the window that sells them.
class BoxStickerManager : public Component {
 public:
  static inline PerRun<Ref<BoxStickerManager>> Instance;

  // The name of the picture; empty where there is none.
  static std::string GetSticker(int styleID, int stickerID);
  static int Price(int styleID);
  static std::string StyleName(int styleID);

  void OpenWindow(ObjectSaverLoader* saver, int boxID);
  void Close() { window->setActive(false); }
  void BuySticker();
  void ClearSprite();
  void RefreshGoldText();

  // A sticker that is there already only goes after a question.
  void OnBuyButton();
  void OnDeleteButton();
  void OnCoinsButton();

  void onCreate() override;

  Ref<Object> window;
  Ref<BoxStickerConfirmation> confirmWindow;
  Ref<ToggleGroup> styleSlider, stickerSlider;
  Ref<Toggle> styleButtonPrefab, stickerButtonPrefab;
  Ref<Image> boxIcon, stickerIcon;
  Ref<Button> deleteButton, buyButton;
  Ref<Object> applayLabel, buyLabel;  // the captions of the buy button
  Ref<Label> priceLabel, coinsText;

  FIELDS(window, confirmWindow, styleSlider, stickerSlider, styleButtonPrefab, stickerButtonPrefab, boxIcon,
         stickerIcon, deleteButton, buyButton, applayLabel, buyLabel, priceLabel, coinsText)
  OPERATIONS(Close, OnBuyButton, OnDeleteButton, OnCoinsButton)

 private:
  void SetSyleButtons(int styleID);
  void SetStickerButtons(const BoxStickerStyle& style);
  void SwitchBuyButton();

  Ref<ObjectSaverLoader> oSL;
  int currentStyle_ = 0;
  int currentSticker = 0;
};

ENUM(ConfirmWnd, clear, replace)

// The question before a sticker is peeled off or covered.
class BoxStickerConfirmation : public Component {
 public:
  void SetWindow(ConfirmWnd _confirm);
  void OnPositiveButton();
  void OnNegativeButton() { object().setActive(false); }

  Ref<Translation> title, message;
  ConfirmWnd confirmation = ConfirmWnd::clear;

  FIELDS(title, message)
  OPERATIONS(OnPositiveButton, OnNegativeButton)
};

// Stands on the window of boxes, and offers the stickers when the open box can have one.
class BoxStickerButton : public Component {
 public:
  void OpenStickers();
  void onFrame() override;

  Ref<Object> button;

  FIELDS(button)
  OPERATIONS(OpenStickers)
};
