#pragma once

#include "engine/core/per_run.h"
#include "game/core/saving/stored_value.h"
#include "game/ui/popups/popup.h"

enum class Pack : int;
class Item;

// Lists the present that welcomes a new player. It is in the mail before the popup is read, and its button leads there.
class GiftBoxPopup : public Popup {
 public:
  static inline PerRun<bool> Active;  // while it is open

  // How far the present has come; it doesn't exist before it is given.
  static constexpr StoredValue<int> GiftBoxHaveBeenTaken{"GiftBoxHaveBeenTaken"};
  static constexpr int kGiven = 1, kShown = 2, kRatingAsked = 3;

  // Mails the pack, once in a game, and opens the popup when nothing else has him; who quits before that sees it the
  // next time. False when the pack was mailed before, or there is no store.
  static bool give(Pack pack);
  void OnClickTake();

  void onStart() override;
  void onDestroy() override;

  Pack pack{};
  Ref<Object> items_9;
  Ref<Item> itemTemplate;

  FIELDS(items_9, itemTemplate)
  OPERATIONS(OnClickTake)

 private:
  static void show(Pack pack);
};
