/*
 * Changes one stat of a character as his collider enters, stays in and leaves an area. Entering
 * starts a routine that repeats the stay change until the exit or a disable stops it, and inside_
 * remembers the single collider that all this belongs to. For hunger and water the time between
 * stay changes is also recomputed from perks, scene and furniture whenever one of them changes.
 */
#include "game/inventory/survivor/area_stat_affector.h"

#include "engine/audio/sound.h"
#include "engine/core/scene.h"
#include "engine/physics/collider.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/names/tags.h"
#include "game/core/player/the_hero.h"
#include "game/core/scene_files.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"

REGISTER(Framework::Inventory::AreaStatAffector)

namespace Framework::Inventory {

namespace {

// fitInterval picks these by index, so their order matters.
constexpr const char* kPerks[] = {"zaderadePerk_HungerFrequencyReduction", "zaderadePerk_HungerReduction",
                                  "zaderadePerk_HomeHungerReduction"};

}  // namespace

void AreaStatAffector::onCreate() {
  // The interval from content is kept aside, because fitInterval overwrites the public one and
  // must start from the same base each time.
  onStayChangeIntervalBase = onStayChangeInterval;
}

void AreaStatAffector::onStart() {
  const bool isNeed = stat && (stat->statName == "Hunger" || stat->statName == "Water");
  const InventoryPlayer* player = PlayerManager::inventoryPlayer();
  // Other stats, or a start without a player, keep the interval as content gives it.
  if (!isNeed || !player) return;
  scenes().activeChanged.add(this, [this](Scene*, Scene*) { fitInterval(); });
  for (const char* perk : kPerks) {
    IStat* live = player->stats().Get(ItemManager::database()->stat(perk));
    if (live) live->OnValueChanged.add(this, [this](IStat*) { fitInterval(); });
  }
  fitInterval();
}

// Each perk lengthens the interval by its percentage of what content says.
void AreaStatAffector::fitInterval() {
  const InventoryPlayer* player = PlayerManager::inventoryPlayer();
  // Before onCreate the base is still 0; a furniture bonus that arrives so early is only stored,
  // and the call at the end of onStart applies it.
  if (!player || !onStayChangeIntervalBase) return;
  // Percentages are summed, not multiplied: a base of 10 seconds with furniture 5, the first perk
  // 20 and the home perk 10 gives 10 * 1.35 = 13.5 seconds. Negative perks count as 0, so they
  // never shorten it.
  float percent = furniture_ + std::max(player->valueOf(kPerks[0]), 0.0f);
  if (stat->statName == "Water") percent += std::max(player->valueOf(kPerks[1]), 0.0f);
  if (scenes().active().name() == SceneFiles::kHome) percent += std::max(player->valueOf(kPerks[2]), 0.0f);
  SetOnStayChangeInterval(onStayChangeIntervalBase * (1 + percent / 100));
}

void AreaStatAffector::SetHungerStayReduction(float additionalPercentage) {
  furniture_ = additionalPercentage * 100;
  fitInterval();
}

ICharacterStats* AreaStatAffector::characterOf(const Collider& collider) {
  // Searches from the collider's object up through its parents; the nearest object with stats
  // wins, and its components are looked at before its tag.
  for (Object* object = &collider.object(); object; object = object->parent()) {
    for (Component* component : object->components()) {
      if (auto* character = dynamic_cast<ICharacterStats*>(component)) return character;
    }
    // The survivor's body comes with each scene; his stats stay.
    if (object->tag() == Tags::kPlayer) return PlayerManager::inventoryPlayer();
  }
  return nullptr;
}

void AreaStatAffector::ChangeStat(IStat& statToChange, const Vector3& place, float amount) {
  // Once the hero is dead the value and the sound are left alone, while the particles still
  // appear.
  if (!isHeroDead()) {
    statToChange.ChangeCurrentValueRaw(amount, true);
    InventoryManager::PlaySound(_audioClipOnDamage);
  }
  if (_particleEffect) destroy(&instantiate(*_particleEffect, place + _particleOffset, Rotation()), 1);
}

void AreaStatAffector::onAreaEnter(Collider& other) {
  ICharacterStats* character = characterOf(other);
  // While one collider is inside, others are ignored, and onAreaExit ignores their leaving too, so
  // a body with several colliders is not charged twice.
  if (!character || inside_) return;
  inside_ = &other;
  IStat* live = character->stats().Get(stat);
  if (changeOnEnter && live) ChangeStat(*live, other.object().position(), enterChangeAmount);
  if (changeOnStay) staying_ = start(_OnStay(character, &other));
  OnEnter(character, live);
}

Routine AreaStatAffector::_OnStay(ICharacterStats* character, Ref<Collider> collider) {
  const Ref<ICharacterStats> living = character;
  while (true) {
    // The wait comes first and reads the interval anew each round, so a new interval holds from
    // the next wait on. With the default amounts, leaving after 3.5 seconds costs or gives 10 + 3
    // * 2 + 2 = 18.
    co_await seconds(onStayChangeInterval);
    // Either may have gone during the wait.
    if (!living || !collider) co_return;
    IStat* live = living->stats().Get(stat);
    if (live) ChangeStat(*live, collider->object().position(), onStayChangeAmount);
    // Listeners are told even where the character lacks the stat, and then get null for it.
    OnStay(living, live);
  }
}

void AreaStatAffector::onAreaExit(Collider& other) {
  ICharacterStats* character = characterOf(other);
  if (!character || inside_ != &other) return;
  inside_ = nullptr;
  staying_.stop();
  IStat* live = character->stats().Get(stat);
  if (changeOnExit && live) ChangeStat(*live, other.object().position(), onExitChangeAmount);
  OnExit(character, live);
}

// Nobody is told of an exit then.
void AreaStatAffector::onDisable() {
  // Without this, a collider that was inside at the time would block later entries.
  inside_ = nullptr;
  staying_.stop();
}

}  // namespace Framework::Inventory
