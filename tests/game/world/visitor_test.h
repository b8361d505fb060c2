#pragma once

#include "engine/core/log.h"
#include "engine/navigation/navigation_obstacle.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_settings.h"
#include "game/quests/story/chapters.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/scripts/passages.h"
#include "tests/game/world/world_test.h"

// A survivor who goes from place to place with the best tools, and whom nothing disturbs.
class VisitorTest : public WorldTest {
 protected:
  static constexpr double kStep = 1.0 / 20;
  static constexpr ItemName kTools[] = {ItemName::Weapons_Titaniumax, ItemName::Weapons_Titaniumpickaxe};

  VisitorTest() { noteErrors(); }
  ~VisitorTest() override { setLogListener({}); }

  // Until the game ends.
  void noteErrors() {
    setLogListener([this](LogLevel level, std::string_view line) {
      if (level == LogLevel::Error) faults.emplace_back(line);
    });
  }

  static Texts locations() {
    Texts names;
    for (const auto& [scene, file] : GameManager::Scenes()) {
      if (GlobalSettingsLocations::settingOf(scene) && scenes().source()->has(file) && file != kBareScene) {
        names.push_back(file);
      }
    }
    return names;
  }

  void settleIn() {
    happensWithin(10, [] { return !Hero::IsArriving; });
    hero().IsTutorial = true;
    for (const auto& enemy : std::vector(LocationSettings::Instance->EnemyBaseControllers)) {
      if (enemy) destroy(&enemy->object());
    }
    // Built doors open when he comes.
    for (const auto* door : findEvery<NavigationObstacle>()) {
      if (door->object().name() == "PassageWay") door->object().setActive(false);
    }
    frame();
    entrance = place();
  }

  static void takeTools() {
    for (const ItemName tool : kTools) {
      if (carried(tool) == 0) Inventory::AddItem(tool);
    }
  }

  void pass(double seconds) {
    for (; seconds > 0; seconds -= kStep) run().frame(kStep);
  }

  static std::vector<Ref<InteractionObject>> usableThings() {
    auto things = LocationSettings::Instance->Interactables;
    std::erase_if(things, [](const auto& thing) { return !thing || !thing->canInteract; });
    return things;
  }

  // Puts him where he could have walked to, and where his button would use that thing.
  bool stepUpTo(InteractionObject& thing) {
    const Ref<InteractionObject> stillThere = &thing;
    const Vector3 point = thing.GetObjectPoint().position();
    for (const float reach : {0.9f, 0.6f, 0.2f}) {
      const float away = mix(thing.MinimumInteractionDistance, thing.MaximumInteractionDistance, reach);
      for (float heading = 0; heading < 360; heading += 45) {
        const auto spot = navigation().nearest(point + Rotation::about(kUp, heading) * Vector3{0, 0, away}, 0.4f);
        if (!spot || !canGetTo(*spot)) continue;
        hero().navAgent->warp(*spot);
        pass(2 * kStep);
        if (!stillThere) return false;
        if (hero().interactionTarget == &thing.object()) return true;
      }
    }
    return false;
  }

  // From the entrance, or from the stairs of another floor.
  bool canGetTo(Vector3 spot) const {
    std::vector<Vector3> starts{entrance};
    for (const auto* stairs : findEvery<ShiftHeroPosition>()) starts.push_back(stairs->appearPosition->position());
    return std::ranges::any_of(starts, [&](Vector3 start) {
      NavigationPath way;
      return navigation().findPath(start, spot, way) && way.complete();
    });
  }

  // It holds something that the recipes of his chapter need, or in his first days those of the third one, and that no
  // beast leaves.
  static bool isWorthTheWork(const BoxTrigger& box) {
    const float common = ItemManager::database()->item(ItemName::Resources_Leather)->Coins();
    const Chapter& chapter = std::ranges::max(chapters()[2], chapterOfHisGear(), {}, &Chapter::level);
    return std::ranges::any_of(spoilsOf(chapter)->LootItems, [&](const ItemSettings& needed) {
      return needed.DatabaseItem->Coins() > common && box.ExistItem(needed.DatabaseItem->ID());
    });
  }

  Vector3 entrance;
  Texts faults;
};
