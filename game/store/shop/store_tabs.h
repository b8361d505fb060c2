#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Toggle;

// Goods on a page of the shop. A tab is shown only while one of the shelves on its page has some.
class StoreShelf : public Component {
 public:
  virtual bool hasGoods() const = 0;
};

// When a tab is there.
ENUM(TabSeason, Always, WithGoods, Halloween, Christmas)

// On the toggle of a tab: shows its page while it is on.
class StoreCategory : public Component {
 public:
  // Hides the tabs that have nothing to show and chooses the wanted one, or else the first that is left. Answers which.
  static int showTabs(const std::vector<Ref<Toggle>>& tabs, int wanted);
  void SwitchCategory(bool value);

  void onCreate() override;

  Ref<Object> categoryList;
  TabSeason season = TabSeason::WithGoods;

  FIELDS(categoryList, season)

 private:
  bool isDue() const;
};

// The tabs within one tab.
class StoreSubcategoriesControll : public Component {
 public:
  void OnSubcategory(int category) { StoreCategory::showTabs(subcategories, category); }

  void onEnable() override { OnSubcategory(0); }

  std::vector<Ref<Toggle>> subcategories;

  FIELDS(subcategories)
  OPERATIONS(OnSubcategory)
};

// The kinds of card, by their templates below "UI/Store/": for gold, for money, a pack, a box, a family of sizes, any
// plain goods, and the lucky box.
ENUM(PackType, Pack_16x9_1, Pack_16x9_2, Pack_16x9_3, Pack_16x9_4, Pack_16x9_5, Pack_16x9_6, Pack_16x9_7)

// One card of a shelf. Content writes that of an ordinary pack as its short id alone.
struct PackLoadData {
  std::string packID;
  PackType type = PackType::Pack_16x9_3;

  FIELDS(packID, type)
};

// A shelf of packs. Its cards are made when it is shown, so a closed shop costs nothing.
class StorePacksLoader : public StoreShelf {
 public:
  bool hasGoods() const override;

  void onEnable() override;

  std::vector<PackLoadData> loadDatas;
  Ref<Object> packContainer;

  FIELDS(loadDatas, packContainer)

 private:
  std::vector<Ref<Object>> packObjects;
};
