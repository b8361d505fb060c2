#pragma once

#include <string>

#include "game/events/theft/home_stores.h"
#include "game/ui/popups/popup.h"

class Image;
class Translation;

// Lists what thieves have taken. When it has closed, the hunt for them begins.
class RaiderStealItemsPopup : public Popup {
 public:
  static RaiderStealItemsPopup* show(const HomeStores::Stacks& items, const std::string& headerTerm);
  static HomeStores::Stacks merged(const HomeStores::Stacks& items);  // what stacks is listed once

  Ref<Translation> header;
  Ref<Object> container;  // grows with the list
  Ref<Object> itemsContainer;
  Ref<Object> itemSlotPrefab;

  FIELDS(header, container, itemsContainer, itemSlotPrefab)

 protected:
  void onClosed() override;

 private:
  void list(const HomeStores::Stacks& items);

  bool owesHunt_ = false;
};

// Tells that thieves came, and could not find the home.
class JammerProtectionPopup : public Popup {
 public:
  static void show(const std::string& icon, const std::string& headerTerm, const std::string& descriptionTerm);

  Ref<Image> iconRaider;
  Ref<Translation> header, description;

  FIELDS(iconRaider, header, description)
};
