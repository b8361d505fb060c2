#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Label;
class StoreMailBox;

// The window in which rewards arrive and packs are sold. So far its only tab is the mail.
class Store : public Component {
 public:
  static inline PerRun<Ref<Store>> Instance;
  static inline PerRun<Event<>> Closed;  // popups that have waited for it may come
  static constexpr int COINS_INDEX_TAB = 4, MAILLIST_INDEX_TAB = 11;

  // Whether money can buy anything; otherwise buttons that only sell are grey.
  static bool sells();

  void OpenShop(const std::string& source, int indexCategory);
  void OpenStore(const std::string& source) { OpenShop(source, MAILLIST_INDEX_TAB); }
  void OnOpenSecretBoxExpress();  // and the free box, when it is ready
  void CloseStoreWindow();
  void CloseStorePopups();
  void RefreshGoldText();
  void RefreshReanimatorText();
  void Save();

  void AddXP(int days);  // of double experience
  // Unwraps the present of a pack; false where there is none.
  bool ActivateGift(const std::string& pack);

  void onCreate() override;

  Ref<StoreMailBox> mailBoxData;
  Ref<Object> mainMenuStore;
  Ref<Label> goldText;
  Ref<Label> reanimatorText;
  Ref<Object> bagIcon;  // where what is taken flies
  Ref<Label> bagText;

  FIELDS(mailBoxData, mainMenuStore, goldText, reanimatorText, bagIcon, bagText)
  OPERATIONS(OpenStore, CloseStoreWindow)

 private:
  void write();
  void refreshBagText();
};
