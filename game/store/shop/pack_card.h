#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/component.h"

class Image;
class Item;
class Label;
class PriceTag;
class Translation;
struct PackConfig;
struct PackData;
struct StoreItem;

// A pack on a page of the shop. It shows whatever its template has a part for, and sends what has been bought of it
// flying to where that is kept. What a tap does, each kind of card says itself.
class PackCard : public Component {
 public:
  // Brings a copy of a card's template to life. It is named after its pack.
  void show(const std::string& idShort);
  // Whether a card of this kind has anything to offer with that pack now.
  virtual bool isOfUse(const std::string& idShort) const;

  const std::string& packID() const { return object().name(); }
  const PackData& data() const;
  const PackConfig& config() const;

  void onEnable() override { FillInfo(); }
  void onDisable() override;

  Ref<Translation> packName, packDescription;
  Ref<Image> packIcon;
  Ref<Label> amount;
  Ref<PriceTag> price;
  Ref<Object> itemContainer;  // a glimpse of what is in it
  Ref<Item> cellTemplate;
  int slotsLength = 4;

  FIELDS(packName, packDescription, packIcon, amount, price, itemContainer, cellTemplate, slotsLength)

 protected:
  virtual void FillInfo();
  // To a named event, for as long as the card is shown.
  void listen(const std::string& eventName, std::function<void()> handler);
  void noteViewed() const;

 private:
  void fillCells();
  void flyWhenBought(const std::string& idShort);

  std::vector<std::string> heard_;
};
