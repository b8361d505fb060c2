/*
 * Checks the icon book against the items, blueprints and content files that name icons. Some tests
 * only ask whether a name is known; others draw two icons and compare the bytes, since different
 * names could still give the same picture. Lower bounds on the numbers checked keep a test from
 * passing because it found nothing to look at.
 */
#include <functional>
#include <map>
#include <set>

#include "engine/content/content.h"
#include "engine/content/content_store.h"
#include "engine/content/content_value.h"
#include "engine/widgets/drawing/theme.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database.h"
#include "tests/game_test.h"

TEST_F(GameTest, WhateverThePlayerCanCarryHasAnIcon) {
  // A name that leads to the same entry as "Unknown" is taken to have no icon of its own.
  const auto* unknown = iconBook().find("Unknown");
  const auto check = [&](const std::string& icon) {
    // An empty name passes here, so stats and categories may go without an icon; for items it is
    // refused separately below.
    EXPECT_TRUE(icon.empty() || iconBook().find(icon) != unknown) << icon;
  };
  const auto& database = *ItemManager::database();
  for (const auto* item : database.items) {
    if (!item) continue;
    EXPECT_NE(item->icon(), "") << item->name();
    check(item->icon());
  }
  for (const auto* stat : database.statDefinitions) check(stat->icon);
  for (const auto* category : database.categories) check(category->icon);
}

TEST_F(GameTest, NoWeaponOrGarmentIsTakenForAnother) {
  std::map<std::vector<std::uint8_t>, std::string> drawn;
  for (const auto* item : ItemManager::database()->items) {
    using enum ItemNameCategory;
    if (!item || !(item->IsOf(Weapons) || item->IsOf(WeaponUnique) || item->IsOf(Clothes))) continue;
    // The picture is the key, so a second item with the same bytes isn't inserted, and `other` is
    // the earlier entry that the message names. Two items that share one icon name fail as well.
    const auto [other, isNew] = drawn.emplace(iconBook().draw(item->icon(), 64).bytes, item->icon());
    EXPECT_TRUE(isNew) << item->icon() << " looks like " << other->second;
  }
  EXPECT_GT(drawn.size(), 100u);
}

TEST_F(GameTest, AGarlandAndASnowmanAreNoTreesAndATangerineNoOrange) {
  for (const char* name : {"Resources_Garland", "HomeFurniture_ChristmasDecor"})
    EXPECT_NE(iconBook().draw(name, 64).bytes, iconBook().draw("Tree", 64).bytes) << name;
  EXPECT_NE(iconBook().find("Food_Tangerine"), iconBook().find("Food_Oranges"));
}

TEST_F(GameTest, ABlueprintShowsWhatItIsFor) {
  // A plan whose thing the book doesn't know would have nothing to show.
  for (const auto& [plan, thing] : iconBook().plans) EXPECT_TRUE(iconBook().knows(thing)) << thing << " on " << plan;
  EXPECT_NE(iconBook().draw("Resources_ATVBlueprint", 64).bytes, iconBook().draw("Resources_BoatBlueprint", 64).bytes);
}

TEST_F(GameTest, EveryIconThatContentNamesIsDrawn) {
  const std::set<std::string> members{"sprite", "icon", "image", "markerSprite", "locationIcon"};
  std::size_t checked = 0;
  // Held in a std::function so that it can call itself for nested entries.
  const std::function<void(const ContentValue&, const std::string&)> visit = [&](const auto& value, const auto& file) {
    // A text with "$" isn't a finished name and can't be looked up; the entries below it are
    // visited all the same.
    const bool isPattern = value.text.find('$') != std::string::npos;
    if (members.contains(value.name) && !value.text.empty() && !isPattern) {
      // The name may also be one of the theme's plates, which the icon book need not know.
      EXPECT_TRUE(theme().plates.contains(value.text) || iconBook().knows(value.text)) << value.text << " in " << file;
      ++checked;
    }
    for (const ContentValue& entry : value.entries) visit(entry, file);
  };
  for (const char* folder : {"templates", "scenes", "quests", "map"}) {
    for (const std::string& file : ContentStore::current().files(folder)) {
      if (file.ends_with(".json")) visit(parseContent(loadText(file).value()).value, file);
    }
  }
  EXPECT_GT(checked, 1000u);
}
