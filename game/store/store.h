#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class StoreMailBox;

// The shop for packs, boxes and offers, with the survivor's mail.
class Store : public Component {
 public:
  static inline PerRun<Ref<Store>> Instance;

  virtual void OpenShop(const std::string& source, int indexCategory) = 0;
  virtual void RefreshGoldText() = 0;
  virtual void AddXP(int days) = 0;  // of double experience
  virtual void Save() = 0;
  // Unwraps the present of a pack; false where there is none.
  virtual bool ActivateGift(const std::string& pack) = 0;

  Ref<StoreMailBox> mailBoxData;
  Ref<Object> mainMenuStore;
};
