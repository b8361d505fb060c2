#include "tests/game/quests/honest/honest_player.h"

#include <fmt/format.h>

#include "engine/navigation/navigation.h"
#include "engine/physics/collider.h"
#include "engine/scenery/camera.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/event_bosses.h"
#include "game/characters/enemies/special_enemies.h"
#include "game/characters/hero/resurrection.h"
#include "game/characters/special_attack.h"
#include "game/core/energy_generator_behaviour.h"
#include "game/core/player/player_quests.h"
#include "game/core/windows/ui_window.h"
#include "game/global_map/global_map.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/places/map_location_configuration.h"
#include "game/global_map/travel/trip.h"
#include "game/inventory/items/consumable_inventory_item.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/windows/box_ui.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_settings.h"
#include "game/quest_scenes/portal_enter.h"
#include "game/ui/popups/exit_game.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "game/world/interaction/pick_up_object.h"
#include "game/world/scripts/passages.h"
#include "tests/game/quests/honest/story_atlas.h"

using Framework::Inventory::statValue;

namespace {

constexpr double kStep = 1.0 / 10;
constexpr double kIdleStep = 1.0 / 3;
constexpr double kSecondsOfLoading = 3;
constexpr double kLongestWalk = 60, kLongestFight = 90, kLongestWork = 30;
constexpr float kHurt = 45, kDying = 20, kFitToTravel = 75, kPeckish = 50;
constexpr float kTooNear = 4, kInTheWay = 1.1f;
constexpr int kTriesAtHisBag = 4;
constexpr double kSecondsToReact = 0.2;
constexpr float kLongestEscape = 5, kShoulders = 0.6f, kClearance = 0.3f, kAlmostThere = 0.15f;
constexpr int kMostRetreats = 12;  // without landing a blow of his own
constexpr int kSecondsForOneEnergy = 72;

bool hunts(BaseCharacterController& enemy) {
  return !enemy.isDead() && enemy.MovementController() && enemy.MovementController()->isHuntingNow();
}

// Whoever steps aside there is led out of the fight.
bool isOnStairs(Vector3 spot) {
  return std::ranges::any_of(findEvery<ShiftHeroPosition>(), [&](const ShiftHeroPosition* stairs) {
    return distance(stairs->object().position(), spot) < kTooNear / 2;
  });
}

}  // namespace

void HonestPlayer::note(std::string_view deed) const {
  if (!std::getenv("ASHMOOR_DIARY")) return;
  std::string bag;
  for (const auto& item : Inventory::GetItemInventory()) {
    const std::string name = textOf(static_cast<ItemName>(item->ID()));
    bag += fmt::format(" {} {}", item->currentStackSize, name.substr(name.find('_') + 1));
  }
  const Vector3 at = Hero::Instance ? place() : Vector3{};
  fmt::print("  {:5.1f} {:.14} {:.0f} {:.0f} health {:.0f}: {} |{}\n", costs.seconds / 60, here(), at.x, at.z,
             GameManager::Instance->HP(), deed, bag);
}

// One frame, in which he does nothing but read what comes up.
void HonestPlayer::pass(double seconds) {
  const float before = GameManager::Instance->HP();
  const std::string scene = here();
  see(seconds);
  if (afterEachMoment) afterEachMoment();
  costs.seconds += seconds;
  if (hasAllDay && here() == "MapScene") mostSeconds += seconds;
  costs.wounds += std::max(static_cast<int>(before - GameManager::Instance->HP()), 0);
  if (costs.seconds > mostSeconds) throw std::runtime_error("he has had enough in " + here());
  if (GameManager::Instance->HP() <= 0) throw Death();
  if (LocationLoader::isChangingScene() && !isLeaving_) {
    steer({});  // he may have run from a mark
    if (legs().State == State::Dead) {
      note("is carried off");
      arrive();
      throw Interruption();
    }
    note("strays out");
    beyondExits_[scene].push_back(goal_);
    arrive();
    travelTo(scene);
    throw Interruption();
  }
  hearOut();
  if (costs.seconds < distractedAt || LocationLoader::isChangingScene()) return;
  isLeaving_ = false;
  if (Hero::Instance) hero().StopMovingToEnemy(), hero().StopAttack(), hero().StopInteract();
  throw Interruption();
}

void HonestPlayer::live(double seconds) {
  for (const double end = costs.seconds + seconds; costs.seconds < end;) {
    pass(end - costs.seconds > 1 ? kIdleStep : kStep);
    if (here() == "MapScene" || LocationLoader::isChangingScene()) continue;
    lookAfterHimself();
    if (legs().State == State::Idle || legs().State == State::Moving) stepOutOfMarks();
    // He runs from one who lets him pass, but several would have him before he is through the door.
    auto* enemy = attacker();
    const bool runs = isLeaving_ && hero().HuntingEnemiesCount < 2;
    if (enemy && (!runs || enemy->DistanceToPlayer < kInTheWay)) fight(*enemy);
  }
}

void HonestPlayer::lookAfterHimself() {
  if (hero().isDead()) return;  // what he ate has killed him
  if (statHP.value() < kHurt && !consume(statHP)) consume(statHP, false);
  if (statHunger.value() < kPeckish) consume(statHunger);
  if (statWater.value() < kPeckish) consume(statWater);
}

// The best for that stat of all that he carries, that does him no harm and that no quest wants. What gives energy is
// saved for the road, and the last one of what he has been sent for, as long as his life doesn't hang on it.
bool HonestPlayer::consume(const KnownStat& stat, bool savesEnergy) {
  Item* best = nullptr;
  for (const auto& things : {Inventory::GetItemInventory(), Inventory::GetAllSkillbarItems()}) {
    for (Item* item : things) {
      if (!dynamic_cast<ConsumableInventoryItem*>(item) || item->isUniqueQuestItem) continue;
      if (statValue(item->stats, statHP) < 0) continue;
      const auto kind = static_cast<ItemName>(item->ID());
      if (needed_.contains(kind) && carried(kind) == 1 && statHP.value() > kDying) continue;
      if (savesEnergy && stat.entry != statEnergy.entry && statValue(item->stats, statEnergy) > 0) continue;
      if (statValue(item->stats, stat) > (best ? statValue(best->stats, stat) : 3)) best = item;
    }
  }
  return best && best->Use() >= 0;
}

// The hardest-hitting weapon, the roomiest pack, and whatever has a free place on him.
void HonestPlayer::dress() {
  for (const auto& item : Inventory::GetItemInventory()) {
    auto* spare = dynamic_cast<EquippableInventoryItem*>(item.get());
    if (!spare || spare->IsBroken() || Corvane::Inventory::PutOnByItself(*spare)) continue;
    const Item* weapon = Inventory::GetCurrentEquippableItem(EquipmentName::Weapon, 0);
    const auto* pack =
        dynamic_cast<EquippableInventoryItem*>(Inventory::GetCurrentEquippableItem(EquipmentName::Bag, 0));
    const float damage = weapon && !weapon->IsBroken() ? statValue(weapon->stats, statDamage) : 0;
    if (statValue(spare->stats, statDamage) > damage || (pack && spare->extendBySlots > pack->extendBySlots))
      spare->Use();
  }
}

void HonestPlayer::dressFromHisBox() {
  travelTo("Home");
  use("HomeBox");
  if (!homeBox().isOpen()) return;
  auto gear = BoxUI::Instance->AllItems();
  std::erase_if(gear, [](const auto& item) {
    const auto* piece = dynamic_cast<EquippableInventoryItem*>(item.get());
    return !piece || piece->IsBroken();
  });
  std::ranges::stable_sort(gear, std::greater(), [](const auto& piece) { return statValue(piece->stats, statDamage); });
  for (const auto& piece : gear) Corvane::Inventory::PutOnByItself(*piece);
  closeWindows();
}

BaseCharacterController* HonestPlayer::attacker() const {
  BaseCharacterController* enemy = hero().enemyTargetCharacterController;
  return enemy && hunts(*enemy) && !isBeyondHim(*enemy) &&
                 enemy->DistanceToPlayer < std::max(kTooNear, hero().currentWeaponRange)
             ? enemy
             : nullptr;
}

void HonestPlayer::fight(BaseCharacterController& enemy) {
  const Ref<BaseCharacterController> foe = &enemy;
  note("fights " + enemy.object().name());
  ++costs.fights;
  // Also when he dies of it, or is called away.
  struct LettingGo {
    ~LettingGo() {
      if (Hero::Instance) hero().StopMovingToEnemy(), hero().StopAttack();
    }
  } lettingGo;
  closeWindows();
  dress();
  if (foe && !hero().enemyTarget) walkTo(foe->object().position(), kTooNear);  // who stands about has to be gone to
  int health = healthOfEnemies();
  for (const double end = costs.seconds + kLongestFight;
       foe && !foe->isDead() && hero().enemyTarget && costs.seconds < end;) {
    stepOutOfMarks();  // the one beside whom he is fighting may be the one who swings
    if (foe && isBeyondHim(*foe)) break;
    if (foe && isThrownAt(*foe)) continue;
    hero().Attack();
    pass(kStep / 2);
    if (const int left = healthOfEnemies(); left < std::exchange(health, left)) retreats_ = 0;
    lookAfterHimself();
    if (!hero().currentInventoryWeapon) dress();
  }
}

// Blades glance off some, until they have breathed in a flask of devil's brew.
bool HonestPlayer::isBeyondHim(BaseCharacterController& enemy) {
  const auto* special = dynamic_cast<EnemySpecialCharacterController*>(&enemy);
  if (special && special->isImmortal) return true;
  const auto* boss = dynamic_cast<IslandKadavrBossController*>(&enemy);
  return boss && !boss->vulnerability && carried(ItemName::Resources_DevilsBrew) == 0;
}

// Whether that is what he is about now. The button goes for the nearest thing, so he comes close.
bool HonestPlayer::isThrownAt(BaseCharacterController& enemy) {
  const auto* boss = dynamic_cast<IslandKadavrBossController*>(&enemy);
  if (!boss || boss->vulnerability) return false;
  hero().StopMovingToEnemy();
  hero().StopAttack();
  const bool isInReach = hero().interactionTarget == &enemy.object();
  if (isInReach && !hero().IsMovingToInteract && legs().State != State::Interacting) hero().Interact();
  if (!isInReach && legs().State == State::Idle) legs().MoveTo(enemy.object().position(), 2.5f);
  pass(kStep);
  return true;
}

bool HonestPlayer::isMarked(Vector3 spot) {
  return std::ranges::any_of(LocationSettings::Instance->EnemyBaseControllers, [&](const auto& enemy) {
    const auto* slam = enemy ? enemy->object().template find<SlamAttack>() : nullptr;
    return slam && slam->threatens(spot);
  });
}

void HonestPlayer::stepOutOfMarks() {
  for (const auto& enemy : std::vector(LocationSettings::Instance->EnemyBaseControllers)) {
    const auto* slam = enemy ? enemy->object().find<SlamAttack>() : nullptr;
    if (slam && stepsAside && retreats_ < kMostRetreats) stepOutOf(*slam);
  }
}

// He has to see the mark first, and his own blow holds him until it has landed. Outside of all marks he waits.
void HonestPlayer::stepOutOf(const SlamAttack& slam) {
  if (!slam.threatens(place())) return;
  ++retreats_;
  const Ref<const SlamAttack> blow = &slam;
  const Vector3 marked = place();
  hero().StopMovingToEnemy();
  hero().StopAttack();
  struct LettingGo {
    ~LettingGo() { steer({}); }
  } lettingGo;
  Vector3 refuge = marked;
  for (pass(kSecondsToReact); blow && blow->threatens(marked); pass(kStep / 2)) {
    if (!isRefuge(refuge)) refuge = nearestRefuge();
    steer(distance(place(), refuge) < kAlmostThere ? Vector3() : refuge - place());
  }
}

// Outside of all marks, and he can run there straight.
bool HonestPlayer::isRefuge(Vector3 spot, bool shoves) {
  const Vector3 here = place(), way = (spot - here).atHeight(0).normalised();
  const auto stands = [&](const auto& enemy) {
    if (!enemy || shoves) return false;
    const float along = clamp(dot(enemy->object().position() - here, way), 0.0f, distance(here, spot));
    return along > 0 && distance(enemy->object().position(), here + way * along) < kShoulders;
  };
  return !isMarked(spot) && !isOnStairs(spot) && !navigation().trace(here, spot).interrupted &&
         std::ranges::none_of(LocationSettings::Instance->EnemyBaseControllers, stands);
}

// If he has to, past somebody whom he shoves aside. Without any he stays.
Vector3 HonestPlayer::nearestRefuge() {
  for (const bool shoves : {false, true}) {
    for (float away = 0.6f; away < kLongestEscape; away += 0.4f) {
      for (float heading = 0; heading < 360; heading += 30) {
        const Vector3 way = Rotation::about(kUp, heading).forward(), edge = place() + way * away;
        if (isRefuge(edge, shoves) && isRefuge(edge + way * kClearance, shoves)) return edge + way * kClearance;
      }
    }
  }
  return place();
}

int HonestPlayer::healthOfEnemies() {
  int health = 0;
  for (const auto& enemy : LocationSettings::Instance->EnemyBaseControllers) health += enemy ? enemy->Health : 0;
  return health;
}

// Tilts the stick; it rests without a way.
void HonestPlayer::steer(Vector3 way) {
  way = way.normalised();
  const Vector3 right = mainCamera() ? mainCamera()->object().right() : Vector3();
  input().setAxis("Horizontal", dot(way, right));
  input().setAxis("Vertical", dot(way, Rotation::about(kUp, -90) * right));
}

void HonestPlayer::putOn(ItemName gear) {
  obtain({{gear, 1}});
  if (Item* spare = Inventory::FindItemInventory(gear)) spare->Use();
  pass(kStep);
}

// Floors lie side by side, and only their stairs lead from one to the other, maybe by way of a third.
void HonestPlayer::changeFloorsFor(Vector3 goal, int mostStairs) {
  const auto leads = [](Vector3 from, Vector3 to) {
    NavigationPath way;
    return navigation().findPath(from, navigation().nearest(to, 4).value_or(to), way) && way.complete();
  };
  if (mostStairs == 0 || leads(place(), goal)) return;
  for (const ShiftHeroPosition* stairs : findEvery<ShiftHeroPosition>()) {
    if (!stairs->appearPosition || !leads(stairs->appearPosition->position(), goal)) continue;
    const Vector3 steps = stairs->object().position();
    changeFloorsFor(steps, mostStairs - 1);
    if (!leads(place(), steps)) continue;
    walkTo(steps, 0.05f);
    return live(2);
  }
}

// As far as a way leads there.
void HonestPlayer::walkTo(Vector3 goal, float stopAt) {
  changeFloorsFor(goal);
  const std::string scene = here();
  const auto isLeaving = [&] { return here() != scene || LocationLoader::isChangingScene(); };
  goal = navigation().nearest(goal, 4).value_or(goal);
  if (NavigationPath way; navigation().findPath(place(), goal, way) && !way.complete()) goal = way.corners.back();
  goal_ = goal;
  int standing = 0, detours = 0;
  double rooted = 0;
  for (double walked = 0; walked < kLongestWalk && !isLeaving() && distance(place(), goal) > stopAt + 0.2f;
       walked += kStep) {
    const Vector3 from = place();
    if (legs().State == State::Idle) legs().MoveTo(goal, stopAt);
    const bool isBusy = legs().State != State::Idle && legs().State != State::Moving;
    live(kStep);
    standing = isBusy || distance(from, place()) > 0.02f ? 0 : standing + 1;
    rooted = isBusy && !attacker() ? rooted + kStep : 0;
    if (rooted > kLongestWork)
      throw std::runtime_error(
          fmt::format("he is rooted to the spot in {}, in state {}", scene, static_cast<int>(legs().State)));
    if (standing <= 8) continue;
    const bool isStuck = legs().State == State::Moving && !attacker() && distance(place(), goal) > stopAt + 2;
    // A question that came up as he turned to go still waits for him.
    if (isStuck && MenuExit::isAnyOpen()) MenuExit::closeAllWindows();
    // Somebody whom he can't hurt may stand in his way, and gives way only to the stick.
    if (isStuck && detours < 4) {
      const Vector3 aside = Rotation::about(kUp, detours++ % 2 ? 100 : -100) * (goal - place()).normalised();
      const struct LettingGo {
        ~LettingGo() { steer({}); }
      } lettingGo;
      steer(aside);
      live(1);
      standing = 0;
      continue;
    }
    if (isStuck)
      throw std::runtime_error(fmt::format("he treads the air at {:.2f} {:.2f} in {}, on his way to {:.2f} {:.2f}",
                                           place().x, place().z, scene, goal.x, goal.z));
    break;
  }
  if (isLeaving() || legs().State != State::Moving) return;
  legs().Stop();
  legs().SetIdle();
}

// The button goes for the nearest thing, so he walks round until that is the one that he means.
bool HonestPlayer::stepUpTo(InteractionObject& wanted) {
  const Ref<InteractionObject> thing = &wanted;
  const Vector3 point = thing->GetObjectPoint().position();
  const auto isChosen = [&] { return thing && hero().interactionTarget == &thing->object(); };
  walkTo(point, thing->MaximumInteractionDistance);
  live(kStep);
  for (int tries = 0; tries < 9 && thing && !isChosen(); ++tries) {
    const float away = tries == 0 ? 0 : mix(thing->MinimumInteractionDistance, thing->MaximumInteractionDistance, 0.5f);
    walkTo(point + Rotation::about(kUp, 45.f * static_cast<float>(tries)).forward() * away, 0.05f);
    live(2 * kStep);
  }
  return isChosen();
}

void HonestPlayer::use(InteractionObject& wanted) {
  const Ref<InteractionObject> thing = &wanted;
  note("uses " + wanted.object().name());
  if (Framework::General::UI::isOpen<BoxUI>()) closeWindows();  // nobody sees past what he has just searched
  InteractionObject::ResetInventoryCheck();
  if (!wanted.CheckInventory()) makeRoom(1);  // a full bag leaves it lying
  if (const auto tool = toolFor(wanted); tool && !hero().CanInteract(&wanted)) {
    obtainToo({{*tool, 1}});
    if (!thing) return;  // he had to go elsewhere for it
  }
  if (!stepUpTo(*thing)) {
    // His own bag lay nearer, and maybe the tool for it is in there; or somebody whom he has felled, or a branch.
    const Ref<Object> nearer = hero().interactionTarget;
    if (nearer &&
        (nearer->name().starts_with("HeroLoot") || nearer->find<MonsterLootObject>() || nearer->find<PickUpObject>())) {
      loot(*nearer);
      if (!nearer && thing) use(*thing);
      return;
    }
    note("gives it up for " + (nearer ? nearer->name() : "nothing"));
    return givenUp_.push_back(thing);
  }
  // Nobody hears the button in the middle of a blow.
  for (double waited = 0; waited < 1 && legs().State == State::Attacking; waited += kStep) pass(kStep);
  hero().Interact();
  const auto isAtIt = [] { return hero().IsMovingToInteract || legs().State == State::Interacting; };
  for (double worked = 0; worked < 20 && isAtIt() && !attacker(); worked += kStep) pass(kStep);
  if (hero().IsMovingToInteract && !attacker())
    throw std::runtime_error(fmt::format("he never arrives from {} {} in {}", place().x, place().z, here()));
  hero().StopInteract();
  pass(kStep);
}

void HonestPlayer::use(const std::string& name) {
  InteractionObject& thing = thingCalled(name);
  const auto* find = dynamic_cast<const PickUpQuestObject*>(&thing);
  if (find && !find->isCanPickup()) makeRoom(1);  // the game tells him so
  use(thing);
  live(2);
}

InteractionObject* HonestPlayer::findThing(const std::string& name) {
  for (const auto& thing : LocationSettings::Instance->Interactables) {
    if (thing && thing->object().name() == name) return thing;
  }
  return nullptr;
}

InteractionObject& HonestPlayer::thingCalled(const std::string& name) {
  if (InteractionObject* thing = findThing(name)) return *thing;
  throw std::runtime_error("there is no " + name + " in " + here());
}

void HonestPlayer::loot(Object& container) {
  const Ref<BoxTrigger> box = container.find<BoxTrigger>();
  auto* handle = container.find<InteractionObject>();
  handle ? use(*handle) : walkTo(container.position(), 1);
  for (int waits = 0; waits < 8 && box && !box->isOpen(); ++waits) live(0.5);
  if (!box || !box->isOpen()) return;
  // A pack that he puts on makes room for the rest.
  for (int round = 0; round < 2 && box && box->isOpen(); ++round) {
    BoxUI::Instance->TakeAll();
    pass(kIdleStep);
  }
  closeWindows();
  dress();
}

void HonestPlayer::closeWindows() {
  GameManager::Instance->HideInventoryWindows(false);
  pass(kStep);
}

void HonestPlayer::leave() {
  closeWindows();
  LocationExit* nearest = nullptr;
  const auto away = [](const LocationExit* exit) { return distance(exit->object().position(), place()); };
  for (LocationExit* exit : findEvery<LocationExit>()) {
    if (exit->GotoSubScene || exit->object().find<PortalEnter>()) continue;
    if (!nearest || away(exit) < away(nearest)) nearest = exit;
  }
  walkOutThrough(*nearest);
}

void HonestPlayer::rideAway(const std::string& vehicle) {
  isLeaving_ = true;
  use(vehicle);
  for (int waited = 0; waited < 60 && !LocationLoader::isChangingScene(); ++waited) live(kStep);
  arrive();
  isLeaving_ = false;
}

void HonestPlayer::walkOutThrough(const LocationExit& exit) {
  const Vector3 door = exit.GotoSubScene ? exit.object().find<Collider>()->bounds().centre
                                         : exit.object().position() - exit.object().forward() / 2;
  const Vector3 outOfIt = exit.object().forward() * kTooNear;
  isLeaving_ = true;
  // Whoever is spoken to on the doorstep may find himself outside when the talk is over.
  const auto hasLeft = [scene = here()] { return LocationLoader::isChangingScene() || here() != scene; };
  // He runs from whoever lets him, and strikes only those who bar the way.
  for (int tries = 0; tries < 6 && !hasLeft(); ++tries) {
    if (auto* enemy = tries > 0 ? attacker() : nullptr) fight(*enemy);
    // An exit into which a fight has led him lets him out only when he comes anew.
    if (tries > 1) walkTo(door + outOfIt, 0.3f);
    if (!hasLeft()) walkTo(door, 0.05f);
  }
  isLeaving_ = false;
  if (!hasLeft()) throw LockedIn(fmt::format("he finds no way out of {} from {} {}", here(), place().x, place().z));
  arrive();
  costs.seconds += kSecondsOfLoading;
}

std::string HonestPlayer::fileOf(const std::string& scene) {
  const auto name = parseEnum<SceneName>(scene);
  return name ? GameManager::Scenes().at(*name) : scene;
}

void HonestPlayer::travelTo(const std::string& destination) {
  const std::string scene = fileOf(destination);
  if (here() == scene) return;
  if (here() == "Home") makeRoom(Inventory::GetCountSlotsInventory()), owned({});  // and remembers what lies there
  while (statHP.value() < kFitToTravel && consume(statHP)) live(1);
  dress();

  if (const std::string outside = StoryAtlas::get().around(scene); !outside.empty()) {
    travelTo(outside);
    const auto exits = findEvery<LocationExit>(Inactive::Include);
    const auto door =
        std::ranges::find(exits, scene, [](const LocationExit* exit) { return fileOf(exit->SceneNameTo); });
    if (door == exits.end()) throw std::runtime_error(outside + " shows no way into " + scene);
    closeWindows();
    walkOutThrough(**door);
    return live(1);
  }
  while (here() != "MapScene" && here() != scene) leave();
  if (here() != scene) travelOnMapTo(scene);
}

void HonestPlayer::travelOnMapTo(const std::string& scene) {
  using GlobalMap::Trip;
  live(1);
  GlobalMap::GlobalMap& map = *GlobalMap::GlobalMap::Instance;
  while (!map.GetCurrentLocation()) pass(kIdleStep);
  const auto goal = std::ranges::find(
      map.AllLocations, scene, [](const auto& spot) { return fileOf(textOf(spot->GetConfiguration()->sceneToLoad)); });
  if (goal == map.AllLocations.end()) throw std::runtime_error(scene + " is not on the map");
  GlobalMap::BaseLocation& spot = **goal;
  if (Trip trip(spot); map.GetCurrentLocation() != &spot) {
    while (trip.whyNot(Trip::Way::Run) == GlobalMap::Refusal::NoEnergy && consume(statEnergy)) live(2);
    // Rather than walk for an hour, he puts the game aside until he can run.
    const int missing = trip.figures().EnergyRun - GameManager::Instance->EnergyInt();
    const int rest = (missing + 1) * kSecondsForOneEnergy;
    if (trip.whyNot(Trip::Way::Run) == GlobalMap::Refusal::NoEnergy && rest < trip.figures().WalkTime) {
      note("has a rest");
      time().setWall(time().wall() + std::chrono::seconds(rest));
      costs.seconds += rest;
      if (hasAllDay) mostSeconds += rest;
      EnergyGeneratorBehaviour::Instance->CheckEnergy();
    }
    const bool runs = trip.setOff(Trip::Way::Run);
    if (!runs && !trip.setOff(Trip::Way::Walk) && !trip.setOff(Trip::Way::Drive))
      throw std::runtime_error(
          fmt::format("he may not go to {}: refusal {}", scene,
                      static_cast<int>(trip.whyNot(Trip::Way::Walk).value_or(GlobalMap::Refusal::Gone))));
    note((runs ? "runs to " : "walks to ") + scene);
    ++costs.trips;
    costs.energy += runs ? trip.figures().EnergyRun : 0;
    while (map.GetCurrentLocation() != &spot) pass(kIdleStep);
  }
  GlobalMap::enterLocation(*spot.GetConfiguration());
  arrive();
  costs.seconds += kSecondsOfLoading;
  live(1);
}

void HonestPlayer::riseAgain(bool fetchesBag) {
  note("dies");
  ++costs.deaths;
  isLeaving_ = false;
  const std::string fellIn = here();
  advance(3);
  Resurrection::wakeAtHome();
  arrive();
  live(2);
  if (whenRisen) whenRisen();
  if (!fetchesBag || !isQuestActive("Event_ReturnItems")) return;
  travelTo(fellIn);
  // Whoever has felled him is still there, and drives him from his bag.
  for (int tries = 0; tries < kTriesAtHisBag && isQuestActive("Event_ReturnItems"); ++tries) {
    for (const auto& thing : std::vector(LocationSettings::Instance->Interactables)) {
      if (thing && thing->object().name().starts_with("HeroLoot")) loot(thing->object());
    }
  }
}
