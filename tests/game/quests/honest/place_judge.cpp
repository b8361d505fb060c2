/*
 * Puts the hero into the places of a story step, with the journal of that moment, and lists what
 * keeps him from finishing it. A step is judged by its lesson if that sends him somewhere, and
 * otherwise by its conditions, which the story atlas leads back to things in scenes. The questions
 * named whyNot answer with an empty string if all is well, and complaints gather in lacks_. The
 * moment, the place entered and the spot of arrival are shared by all of this, so beginToJudge
 * comes first, lacksAfter follows lacksOf for the step before, and putJournalAside ends a quest.
 */
#include "tests/game/quests/honest/place_judge.h"

#include <fmt/format.h>

#include "engine/core/layers.h"
#include "engine/looks/model.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/scenery/visual.h"
#include "engine/text/strings.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/ways_to_things.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/crafting/table/item_sources.h"
#include "game/global_map/global_map.h"
#include "game/global_map/places/base_location.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/inventory_item_utility.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/location_saver.h"
#include "game/locations/scripts/letter_spawners.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/quests/actions/game_conditions.h"
#include "game/quests/actions/inventory_actions.h"
#include "game/quests/actions/inventory_conditions.h"
#include "game/quests/belongings.h"
#include "game/quests/story/story_objects.h"
#include "game/world/actions/message_actions.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "game/world/interaction/quest_objects.h"
#include "game/world/scripts/passages.h"
#include "quest_runtime/library.h"
#include "tests/game/quests/emptied_boxes.h"
#include "tests/game/quests/story_so_far.h"

namespace {

using QuestRuntime::NodeState;

// A blink is the length of one frame here, and in walkOnTo also the distance at which a corner
// counts as reached.
constexpr double kSecondsForScripts = 5, kBlink = 0.1;
constexpr float kArmsLength = 4, kStride = 1.5f, kAtTheMark = 2.5f;
// Whatever is 12 or more wide along x or z is taken for ground or scenery by isSomethingSeenAt,
// and cannot vouch for a thing being visible.
constexpr float kLargest = 12, kBeside = 1;
// Both are bounds: how often he walks towards one goal from the same floor, and how many relays
// are followed from one message to the next.
constexpr int kMostDoors = 6, kMostHearsay = 3;

void lookAway(double seconds) {
  for (double passed = 0; passed < seconds; passed += kBlink) {
    // Set again in every frame, because enterFrom switches exits on for the one that he means to
    // take. While he is moved about he must not leave by another.
    LocationExit::IsWork = false;
    GameManager::Instance->SaveHP(100, true);
    // Nobody can kill him.
    if (auto* hero = PlayerMainCharacterController::Instance.get()) hero->IsTutorial = true;
    Run::current().frame(kBlink);
  }
}

void standOn(Vector3 spot) {
  heroObject()->setPosition(spot);
  physics().sync();
}

Vector3 heroSpot() {
  return heroObject()->position();
}

NavigationPath wayTo(Vector3 goal) {
  // The goal is often inside a thing where nobody can stand, so the nearest walkable point within
  // arm's length is taken, and the goal itself if there is none. The way may end short of it,
  // which is why endsNear looks at the last corner.
  NavigationPath way;
  navigation().findPath(heroSpot(), navigation().nearest(goal, kArmsLength).value_or(goal), way);
  return way;
}

bool endsNear(Vector3 goal, float reach) {
  // Heights are left out of the comparison, so a thing on a shelf counts as near for one who
  // stands below it. No corners means no way at all.
  const NavigationPath way = wayTo(goal);
  return !way.corners.empty() && distance(way.corners.back().atHeight(0), goal.atHeight(0)) <= reach;
}

// As far as a way leads there. False if he gets no closer.
bool walkOnTo(Vector3 goal) {
  const Vector3 from = heroSpot();
  for (const Vector3 corner : wayTo(goal).corners) {
    // What is left is counted down and not measured again, so the loop ends even if a script holds
    // him or moves him. With a corner 4 away he makes strides of 1.5 and 1.5, and then the last 1
    // in one go.
    for (float left = distance(heroSpot(), corner); left > kBlink; left -= kStride) {
      standOn(heroSpot() + (corner - heroSpot()) * std::min(1.0f, kStride / left));
      lookAway(kBlink);
    }
  }
  // Time for a door that opens when somebody comes near. The caller then looks for a way again.
  lookAway(2);
  return distance(from, heroSpot()) > kStride;
}

// The ground does not count, nor does a mark.
bool isSomethingSeenAt(Vector3 spot) {
  return std::ranges::any_of(Shown<Visual>::all(), [&](const Visual* seen) {
    const Bounds box = seen->bounds();
    const bool isThing =
        seen->object().layer() != static_cast<int>(Layer::Hint) && box.size().x < kLargest && box.size().z < kLargest;
    // Measured from the nearest point of its bounds and not from its middle, so a long table is
    // seen at its far end too.
    return isThing && distance(box.nearestPoint(spot).atHeight(0), spot.atHeight(0)) < kBeside;
  });
}

// Leaving out what chance or he himself has brought there.
std::set<std::string> looksBeside(Vector3 spot) {
  std::set<std::string> looks;
  for (const Visual* seen : Shown<Visual>::all()) {
    const auto* model = dynamic_cast<const Model*>(seen);
    if (!model || seen->object().layer() == static_cast<int>(Layer::Hint)) continue;
    const bool isPlaced = !model->look.starts_with("built ") && !seen->object().findAbove<LocationSavingObject>() &&
                          !seen->object().findAbove<BaseCharacterController>() &&
                          !seen->object().findAbove<LetterSpawnController>();
    if (isPlaced && distance(seen->object().position().atHeight(0), spot.atHeight(0)) < kBeside)
      looks.insert(model->look);
  }
  return looks;
}

std::vector<std::string> pathOf(const Object& thing) {
  std::vector<std::string> path;
  for (const Object* above = &thing; above; above = above->parent()) path.push_back(above->name());
  return path;
}

std::vector<Object*> allNamed(const std::string& name) {
  std::vector<Object*> found;
  // Nothing is left out for being inactive, so that a hidden thing can be called hidden and not
  // gone. The walk has a name of its own because it calls itself for the children.
  const std::function<void(Object&)> walk = [&](Object& one) {
    if (one.name() == name) found.push_back(&one);
    for (Object* child : one.children()) walk(*child);
  };
  for (Object* root : scenes().active().roots()) walk(*root);
  return found;
}

// A thing of the atlas as it stands in the place now.
std::vector<Object*> twinsOf(const Object& thing) {
  std::vector<Object*> twins = allNamed(thing.name());
  // The names all the way up to the root have to agree, since one name may occur in many corners
  // of a scene. Siblings of the same name remain twins, and whyNone is content with any of them.
  std::erase_if(twins, [path = pathOf(thing)](const Object* twin) { return pathOf(*twin) != path; });
  return twins;
}

// What earlier steps have sent him for. Without it, those begin again.
InventoryManager::Rows broughtFor(const StoryMoment& moment) {
  InventoryManager::Rows things;
  const QuestRuntime::Quest& quest = *QuestRuntime::findQuest(moment.quest);
  for (const QuestRuntime::Node& node : quest.nodes) {
    if (node.id == moment.node) break;
    for (const auto& condition : node.conditions) {
      // Only nodes that lapse are asked: they fall back when the things are missing, and the
      // moment to be judged would be lost with them. The moment's own wishes are not among these,
      // as the loop stops before its node.
      const auto* wish = node.lapses ? condition.as<ItemCondition>() : nullptr;
      if (wish)
        things.push_back({ItemManager::database()->item(wish->item), static_cast<uint32_t>(wish->value.in(quest))});
    }
  }
  return things;
}

std::vector<const Object*> marksFor(const StoryMoment& moment) {
  // A step without marks of its own borrows those of the whole quest.
  const auto own = StoryAtlas::get().marksOf(moment.step());
  return own.empty() ? StoryAtlas::get().marksOf(moment.quest) : own;
}

}  // namespace

void PlaceJudge::beginToJudge() {
  hasStory = true;
  beginWith();
  // Whatever the last place still had to say changes nothing.
  LocationLoader::PreviousSceneUnloaded.add([this](Scene&) {
    if (moment_) playerJournal()->restore(moment_->journal);
  });
}

void PlaceJudge::putJournalAside() {
  // Before go, because leaving a place makes the listener from beginToJudge restore the journal of
  // whatever moment is still set.
  moment_ = nullptr;
  // The next quest may show other places on the map, so each has to be looked up there again.
  seenOnMap_.clear();
  go(kBareScene);
}

std::vector<std::string> PlaceJudge::lacksOf(const StoryMoment& moment) {
  moment_ = &moment;
  // With no place entered, enter loads the scene anew and clears its save, even if he already
  // stands there.
  entered_.clear();
  const InventoryManager::Rows brought = broughtFor(moment);
  // He gets the things before the journal is restored, so that lapsing nodes find them at once.
  // They are taken from him again at the end, or the next moment would be judged with a fuller
  // bag.
  InventoryManager::AddItems(Framework::Inventory::InventoryItemUtility::RowsToItems(brought, true));
  playerJournal()->restore(moment.journal);
  std::vector<std::string> lacks = judgeStep();
  for (const auto& [kind, amount] : brought) takeFromHim(static_cast<ItemName>(kind->ID()), amount);
  return lacks;
}

std::vector<std::string> PlaceJudge::lacksAfter(const StoryMoment& before, const StoryMoment& moment) {
  // Only for one who still stands where the step before was judged. If he was carried off, or no
  // place was needed, there is nobody before whose eyes the next step could begin.
  if (entered_.empty() || here() != entered_) return {};
  // Doing the step may move him to another place, and the listener must not undo the deed by
  // restoring an old journal.
  moment_ = nullptr;
  playerJournal()->restore(before.journal);
  doStep(before);
  std::vector<std::string> lacks = judgeFromHere(moment);
  if (here() == entered_) std::ranges::move(whatStillOffersItself(before), std::back_inserter(lacks));
  return lacks;
}

std::vector<std::string> PlaceJudge::lacksOfGift(const StoryMoment& first, const std::string& scene) {
  moment_ = nullptr;
  playerJournal()->restore(first.journal);
  playerJournal()->remove(first.quest);
  // The quest has to be missing from both lists, so that giveQuest finds him as one who has never
  // had it.
  std::erase(playerJournal()->deletedIds(), first.quest);
  entered_.clear();
  // He enters first and gets the quest afterwards. With no moment set, the map is not asked
  // whether the place is on it.
  if (scene.empty() || !enter(scene)) return {};
  giveQuest(QuestRuntime::findQuest(first.quest));
  return judgeFromHere(first);
}

// Some steps are over by themselves, and some carry him off.
std::vector<std::string> PlaceJudge::judgeFromHere(const StoryMoment& moment) {
  const std::string scene = entered_;
  std::vector<std::string> lacks;
  if (here() == scene && lookRound(scene)) {
    moment_ = &moment;
    // While this is set, comesTo takes each way as open and stay refuses any other scene. So only
    // what is there, visible and usable is judged.
    remainsHere_ = true;
    if (isStill()) lacks = judgeStep();
    remainsHere_ = false;
    // A script may still be bringing what is missing, or ending the step by itself. After ten more
    // seconds a step that is no longer active has lacked nothing.
    if (!lacks.empty()) lookAway(kSecondsForScripts * 2);
    if (!isStill()) lacks.clear();
  }
  if (LocationLoader::isChangingScene()) arrive();
  return here() == scene ? lacks : std::vector<std::string>();
}

// What he has used for that step, and what would do nothing if he used it again. The button would go on meaning it.
std::vector<std::string> PlaceJudge::whatStillOffersItself(const StoryMoment& done) const {
  std::vector<std::string> idle;
  const Quest& quest = *QuestRuntime::findQuest(done.quest);
  for (const auto& condition : quest.node(done.node)->conditions) {
    const auto* awaited = condition.as<QuestRuntime::MessageCondition>();
    if (!awaited) continue;
    const Message news{.text = filled(awaited->message, quest), .parameter = filled(awaited->parameter, quest)};
    // A use whose message is still awaited somewhere is not idle, even though this step is done.
    if (isAwaited(news)) continue;
    for (const StoryAtlas::Lead* lead : StoryAtlas::get().leadsTo(news)) {
      if (lead->way != StoryAtlas::Lead::Way::Use || lead->scene() != here()) continue;
      for (Object* thing : twinsOf(*lead->thing)) {
        const auto* handle = thing->find<SimpleInteractionObject>();
        const auto* sender = thing->find<SendMessageOnApplyInteraction>();
        const bool hasAWordLeft = thing->find<StoryPerson>();
        // Reported only if all of this holds: it is shown, can be interacted with, is not for
        // single use, sends a message when used, and is no person who might still have something
        // to say.
        if (handle && sender && !hasAWordLeft && !handle->singleUse && handle->canInteract && thing->activeInScene())
          idle.push_back(thing->name() + " can still be used after " + done.step());
      }
    }
  }
  return idle;
}

bool PlaceJudge::isAwaited(const Message& news) {
  const auto hears = [&](const auto& condition) {
    const auto* awaited = condition.template as<QuestRuntime::MessageCondition>();
    // A condition without a parameter hears the message with any parameter.
    return awaited && awaited->message == news.text &&
           (awaited->parameter.empty() || awaited->parameter == news.parameter);
  };
  for (const Quest* quest : playerJournal()->quests()) {
    for (const Node& node : quest->nodes) {
      if (node.state() == NodeState::Active && std::ranges::any_of(node.conditions, hears)) return true;
    }
  }
  return StoryAtlas::get().isHeardByScripts(news);
}

// As the quest and the place hear it, whoever has said so.
void PlaceJudge::doStep(const StoryMoment& moment) {
  const Quest& quest = *playerQuest(moment.quest);
  const auto say = [&](const auto& awaited, int times) {
    Message news{.text = filled(awaited.message, quest), .parameter = filled(awaited.parameter, quest)};
    for (int time = 0; time < times; ++time) QuestRuntime::send(news);
  };
  for (const auto& condition : QuestRuntime::findQuest(moment.quest)->node(moment.node)->conditions) {
    if (const auto* awaited = condition.as<QuestRuntime::MessageCondition>()) say(*awaited, 1);
    const auto* count = condition.as<QuestRuntime::CounterCondition>();
    const auto* counter = count ? quest.counter(count->counter) : nullptr;
    // A counter is filled by its first message alone. With a maximum of 3, that one is sent three
    // times.
    if (counter && !counter->messages.empty()) say(counter->messages.front(), counter->max);
  }
  // Looked up again, since the messages may have finished the quest and taken it out of the
  // journal. If the node is still active, perhaps because it waits for an item, it is set to done
  // by hand.
  Quest* still = playerQuest(moment.quest);
  if (still && still->node(moment.node)->state() == NodeState::Active)
    still->node(moment.node)->setState(NodeState::True);
}

std::vector<std::string> PlaceJudge::judgeStep() {
  lacks_.clear();
  const Quest* quest = QuestRuntime::findQuest(moment_->quest);
  const Node& node = *quest->node(moment_->node);
  const auto* texts = node.texts.find(NodeState::Active);
  if (!texts || texts->of(QuestRuntime::Category::Hud).empty()) return {};  // the tracker does not ask for it
  // A lesson says more exactly what he has to do, so the conditions are asked only if it sends him
  // nowhere.
  if (followLesson()) return lacks_;

  std::vector<std::string> all;
  for (const auto& condition : node.conditions) {
    lacks_.clear();
    awaitCondition(*condition);
    // Where any condition will do, the first without a lack settles the step and the complaints
    // about the others are dropped. Where all are needed, the complaints add up.
    if (lacks_.empty() && node.when == QuestRuntime::When::Any) return {};
    std::ranges::move(lacks_, std::back_inserter(all));
  }
  return all;
}

std::map<std::string, bool> PlaceJudge::boxesIn(const std::string& scene) {
  std::map<std::string, bool> found;
  entered_.clear();
  for (auto* box : enter(scene) ? findEvery<ContainerObject>() : std::vector<ContainerObject*>()) {
    const Vector3 spot = box->GetPosition();
    const auto canOpenIt = [&] { return placeToUse(*box, heroSpot(), kAllAreas).has_value(); };
    // Name and spot together make the key, with one decimal, so that boxes of the same name are
    // told apart and a box is found again on another visit.
    found[fmt::format("{} at {:.1f} {:.1f}", box->object().name(), spot.x, spot.z)] = comesTo(spot, canOpenIt);
  }
  return found;
}

// Getting there

bool PlaceJudge::enter(const std::string& scene) {
  if (entered_ == scene && here() == scene) return true;
  const std::string outside = StoryAtlas::get().around(scene);
  // Some places are entered only from within another. He then goes to the outer one first, by this
  // same method, and looks there for an exit.
  if (!outside.empty()) return enterFrom(outside, scene);
  if (!isOnMap(scene)) return complain(scene + " is not on the map"), false;
  // Some doors mind who has just come out of them.
  if (StoryAtlas::get().around(here()) == scene) go(kBareScene);
  // Without its save the place is as on a first visit. Boxes emptied while another step was judged
  // would otherwise count as lacks of this one.
  LocationSaver::ClearSave(GameManager::ConvertToSceneName(scene));
  go(scene);
  return lookRound(scene);
}

bool PlaceJudge::enterFrom(const std::string& outside, const std::string& scene) {
  if (!enter(outside)) return false;
  // Hidden exits are included, because passes walks up to them and some show themselves only then.
  for (LocationExit* way : findEvery<LocationExit>(Inactive::Include)) {
    if (fileOf(way->SceneNameTo) != scene || !passes(*way)) continue;
    LocationSaver::ClearSave(GameManager::ConvertToSceneName(scene));
    // After passes and not before it, as each frame of walking switches exits off again.
    LocationExit::IsWork = true;
    way->ExitFromLocation();
    arrive();
    return lookRound(scene);
  }
  return complain("no way leads from " + outside + " to " + scene), false;
}

// Guns may be waiting for him.
void PlaceJudge::settle(double seconds) {
  lookAway(seconds);
}

bool PlaceJudge::lookRound(const std::string& scene) {
  entered_ = scene;
  // Scripts get five seconds, and talks and cutscenes are gone through on the way without counting
  // towards them. He may be carried off meanwhile, which is a complaint.
  for (double passed = 0; passed < kSecondsForScripts && here() == scene; passed += kBlink) {
    lookAway(kBlink);
    for (; talkWindow().isVisible(); lookAway(kBlink)) answerTalk();
    while (CutSceneManager::isShowing()) lookAway(1);
  }
  if (here() != scene) return complain("he can't stay in " + scene), false;
  // Taken only now, when scripts may have placed him. comesTo starts each search from here, so the
  // answer does not hang on where the last one left him.
  arrival_ = heroSpot();
  return true;
}

// Places that come and go are brought back whenever the map opens. An event brings its own.
bool PlaceJudge::isOnMap(const std::string& scene) {
  const Quest* quest = moment_ ? QuestRuntime::findQuest(moment_->quest) : nullptr;
  // The map is opened once for a quest and a scene, and later questions about the same scene are
  // answered with yes, so a missing place is complained of once.
  if (!quest || quest->labels.front() == "Event" || !seenOnMap_.insert(scene).second) return true;
  go("MapScene");
  lookAway(2);
  return std::ranges::any_of(GlobalMap::GlobalMap::Instance->AllLocations, [&](const auto& spot) {
    return spot && spot->object().activeInScene() && fileOf(textOf(spot->GetConfiguration()->sceneToLoad)) == scene;
  });
}

bool PlaceJudge::stay(const std::string& scene) {
  if (remainsHere_ && scene != entered_) return false;
  if (!enter(scene)) return false;
  const auto ways = findEvery<LocationExit>();
  if (std::ranges::none_of(ways, [&](auto* way) { return !way->GotoSubScene && passes(*way); }))
    complain("he is shut in in " + scene);
  // False also if the step has ended by itself when he came in. The callers then ask no more, and
  // without a complaint that counts as no lack.
  return isStill();
}

bool PlaceJudge::isStill() const {
  const Quest* quest = moment_ ? playerQuest(moment_->quest) : nullptr;
  return quest && quest->node(moment_->node)->state() == NodeState::Active;
}

// Moving about

// Also by stairs. Some doors open for whoever walks up to them.
bool PlaceJudge::comesTo(Vector3 goal, const std::function<bool()>& isThere) const {
  if (remainsHere_) return true;  // a way that opens with the deed itself is still shut for him
  // A list that grows while it is gone through: each stair within his reach adds the floor it
  // leads to. Stairs are climbed once, so floors that lead to each other do not keep him going
  // round.
  std::vector<Vector3> floors{arrival_};
  std::set<const ShiftHeroPosition*> climbed;
  for (std::size_t floor = 0; floor < floors.size(); ++floor) {
    standOn(floors[floor]);
    // Each walk may open a door that was in the way, so he tries again until he gets there, comes
    // no closer, or has tried six times.
    for (int doors = 0; doors < kMostDoors; ++doors) {
      if (isThere()) return true;
      if (!walkOnTo(goal)) break;
    }
    for (const ShiftHeroPosition* stairs : findEvery<ShiftHeroPosition>()) {
      if (!stairs->appearPosition || climbed.contains(stairs) || !endsNear(stairs->object().position(), 1)) continue;
      climbed.insert(stairs);
      floors.push_back(stairs->appearPosition->position());
    }
  }
  return false;
}

bool PlaceJudge::comesNear(Vector3 goal) const {
  return comesTo(goal, [&] { return endsNear(goal, kArmsLength); });
}

bool PlaceJudge::passes(const LocationExit& exit) const {
  const auto* area = exit.object().find<Collider>();
  if (!area || !comesNear(exit.object().position())) return false;
  // An exit may appear only when he is close, so he walks up to a hidden one before its state is
  // read.
  if (!exit.object().activeInScene()) walkOnTo(exit.object().position());
  return exit.object().activeInScene() && area->isEnabled();
}

// What is in his way

// What the thing is about is there for whoever comes anew, and for whoever was there when the step began.
std::string PlaceJudge::whatComesAndGoesBeside(const Object& thing) {
  if (thing.findAbove<Agent>()) return "";  // who walks about passes many things
  const std::set<std::string> looks = looksBeside(thing.position());
  // The first look for a step and a name is kept, and later ones are held against it. If a crate
  // and a lamp stood there first, and only the crate does now, the answer names the lamp's look.
  const auto [known, isNew] = seenBeside_.emplace(moment_->step() + thing.name(), looks);
  std::vector<std::string> changed;
  std::ranges::set_symmetric_difference(known->second, looks, std::back_inserter(changed));
  return isNew || changed.empty() ? "" : "is not always seen with " + changed.front();
}

std::string PlaceJudge::whyNotUsed(Object& thing) {
  const auto* handle = thing.find<InteractionObject>();
  // The order makes the answer useful, with the plainest reason first. The walk comes last because
  // it takes the most time and moves him.
  if (!thing.activeInScene()) return "is hidden";
  if (!handle) return "can't be used";
  if (!handle->canInteract) return "may not be used";
  if (!isSomethingSeenAt(handle->GetObjectPoint().position())) return "is invisible";
  if (std::string why = whatComesAndGoesBeside(thing); !why.empty()) return why;
  const auto canUseIt = [&] { return placeToUse(*handle, heroSpot(), kAllAreas).has_value(); };
  return comesTo(handle->GetObjectPoint().position(), canUseIt) ? "" : "is out of reach";
}

std::string PlaceJudge::whyNotReached(Object& thing) const {
  const auto* area = thing.findBelow<Collider>();
  if (!thing.activeInScene()) return "is hidden";
  if (area && !area->isEnabled()) return "is switched off";
  // The middle of the collider is the goal if there is one, as the object itself may have its
  // origin elsewhere.
  return comesNear(area ? area->bounds().centre : thing.position()) ? "" : "is out of reach";
}

std::string PlaceJudge::whyNone(const std::string& name, const std::vector<Object*>& things, const Judge& whyNot) {
  // One thing without a fault is enough. Otherwise the reason of the last one is given, and "is
  // gone" if there was none to ask.
  std::string why = "is gone";
  for (Object* thing : things) {
    why = whyNot(*thing);
    if (why.empty()) return "";
  }
  return name + " " + why;
}

std::string PlaceJudge::whyNotHad(ItemName kind, int amount) {
  // What he carries is counted first, as the search through the boxes of the place makes him walk
  // about.
  const bool isHad = countOnHim(kind) >= amount || liesHere(kind) || isGivenAgain(kind) || canObtain(kind, amount) ||
                     !Corvane::Inventory::sourcesOf(*ItemManager::database()->item(kind)).empty();
  return isHad ? "" : "there is no " + textOf(kind);
}

bool PlaceJudge::liesHere(ItemName kind) {
  const auto holds = [&](const BoxTrigger* box) {
    return std::ranges::any_of(box->items(), [&](const auto& item) { return item && item->Is(kind); });
  };
  return std::ranges::any_of(findEvery<BoxTrigger>(),
                             [&](auto* box) { return holds(box) && whyNotUsed(box->object()).empty(); });
}

// By this quest, whenever he asks for it.
bool PlaceJudge::isGivenAgain(ItemName kind) const {
  return std::ranges::any_of(QuestRuntime::findQuest(moment_->quest)->nodes, [&](const Node& node) {
    const auto* actions = node.repeat ? node.actions.find(NodeState::True) : nullptr;
    return actions && std::ranges::any_of(*actions, [&](const auto& action) {
             const auto* gift = action.template as<ItemAction>();
             return gift && gift->item == kind;
           });
  });
}

std::string PlaceJudge::whyNotFollowed(const StoryAtlas::Lead& lead, int relays) {
  using enum StoryAtlas::Lead::Way;
  for (const auto& [kind, amount] : lead.wishes) {
    if (std::string why = whyNotHad(kind, amount); !why.empty()) return why;
  }
  return whyNone(lead.thing->name(), twinsOf(*lead.thing), [&](Object& thing) -> std::string {
    if (lead.way == Use) return whyNotUsed(thing);
    if (lead.way != Relay) return whyNotReached(thing);
    if (!thing.activeInScene()) return "is hidden";
    // Beyond that depth a relay is taken at its word, so that relays which wait for each other
    // come to an end.
    if (relays > kMostHearsay || lead.awaits.text == "Location") return "";
    const std::string why = whyNotBroughtAbout(lead.awaits, relays + 1);
    return why.empty() ? "" : "hears nothing: " + why;
  });
}

std::string PlaceJudge::whyNotBroughtAbout(const Message& wanted, int relays) {
  std::string all;
  for (const StoryAtlas::Lead* lead : StoryAtlas::get().leadsTo(wanted)) {
    // Leads to other scenes are no help here; await takes him to each of those in turn. One lead
    // that works is enough, and otherwise the reasons of all that are here are strung together.
    if (lead->scene() != here()) continue;
    const std::string why = whyNotFollowed(*lead, relays);
    if (why.empty()) return "";
    all += (all.empty() ? "" : ", ") + why;
  }
  return all.empty() ? fmt::format("nothing sends {}:{}", wanted.text, wanted.parameter) : all;
}

// What stands there with the mark, or else near it.
std::string PlaceJudge::whyNotFoundAt(const Object& mark) {
  std::vector<InteractionObject*> things;
  for (const Object* twin : twinsOf(mark)) {
    if (twin->parent()) things = twin->parent()->findAllBelow<InteractionObject>();
  }
  const bool hasOwn = !things.empty();
  for (const auto& thing : LocationSettings::Instance->Interactables) {
    // An empty entry is given a distance of 4, which is beyond the 2.5 allowed at a mark, so it
    // never gets into the list.
    const float away = thing ? distance(thing->GetPosition().atHeight(0), mark.position().atHeight(0)) : kArmsLength;
    if (!hasOwn && away < kAtTheMark) things.push_back(thing);
  }
  std::string why = "nothing can be used at its mark";
  for (InteractionObject* thing : things) {
    why = whyNotUsed(thing->object());
    if (why.empty()) return "";
  }
  return why;
}

std::string PlaceJudge::whyNobodyDies(const std::string& who) const {
  const auto isMeant = [&](EnemyCharacterController* one) {
    const bool isNamed = who.empty() || one->GetLocalizationNameKey() == who || one->object().name() == who;
    // The empty QuestName has to be ruled out first, because every name starts with an empty one
    // and any enemy would do.
    return !one->isDead() && (isNamed || (!one->QuestName.empty() && who.starts_with(one->QuestName)));
  };
  // A fight that belongs to this step is enough, even if nobody has come yet.
  const bool comes = std::ranges::count(findEvery<StoryFight>(), moment_->step(), &StoryFight::step);
  return comes || std::ranges::any_of(findEvery<EnemyCharacterController>(), isMeant) ? "" : "nobody is there to die";
}

// Of a whole step

// What it names has to be there: "go Home; use Box; mend Pipe". False for one that sends him nowhere.
bool PlaceJudge::followLesson() {
  const auto* lesson = Lessons::about(moment_->step());
  std::string scene;
  for (const std::string& deed : lesson ? *lesson : std::vector<std::string>()) {
    // The first word is the deed and the rest is the name: "use Census form" gives "use" and
    // "Census form". A deed without a blank has an empty name.
    const auto blank = std::min(deed.find(' '), deed.size());
    const std::string word = deed.substr(0, blank);
    std::string name(trimmed(deed.substr(blank)));
    // If he can't stay, or the step is over as soon as he is there, the rest of the lesson is not
    // asked. True still tells judgeStep that the lesson has spoken.
    if (word == "go" && !stay(scene = fileOf(name))) return true;
    if (scene.empty()) continue;
    if (word == "hack") name.erase(name.rfind(' '));
    const bool isUsed = word == "use" || word == "mend" || word == "hack" || word == "loot";
    std::string why;
    if (isUsed) why = whyNone(name, allNamed(name), [&](Object& thing) { return whyNotUsed(thing); });
    if (word == "walk") why = whyNone(name, allNamed(name), [&](Object& thing) { return whyNotReached(thing); });
    if (word == "kill") why = whyNobodyDies(name);
    if (!why.empty()) complain(scene + ": " + why);
  }
  return !scene.empty();
}

void PlaceJudge::awaitCondition(const QuestRuntime::Condition& condition) {
  const Quest& quest = *QuestRuntime::findQuest(moment_->quest);
  const auto heard = [&](const auto& awaited) -> Message {
    return {.text = filled(awaited.message, quest), .parameter = filled(awaited.parameter, quest)};
  };
  if (const auto* awaited = dynamic_cast<const QuestRuntime::MessageCondition*>(&condition)) {
    Message wanted = heard(*awaited);
    if (awaited->value) wanted.values = {*awaited->value};
    await(wanted);
  } else if (const auto* count = dynamic_cast<const QuestRuntime::CounterCondition*>(&condition)) {
    for (const auto& counted : quest.counter(count->counter)->messages) await(heard(counted));
  } else if (const auto* one = dynamic_cast<const ItemCondition*>(&condition)) {
    awaitThing({one->item});
  } else if (const auto* any = dynamic_cast<const ItemsCondition*>(&condition)) {
    awaitThing(any->items);
  }
}

// Of several places one will do.
void PlaceJudge::await(const Message& wanted) {
  // The places judged before may have moved the quest on, so each message is awaited from the same
  // journal.
  playerJournal()->restore(moment_->journal);
  const auto marks = marksFor(*moment_);
  std::set<std::string> places, marked;
  for (const StoryAtlas::Lead* lead : StoryAtlas::get().leadsTo(wanted)) {
    const bool isMarked = std::ranges::count(marks, lead->thing->scene(), &Object::scene);
    (isMarked ? marked : places).insert(lead->scene());
  }
  // A marked scene is where he is sent, so the others that could send the message count only if
  // none is marked.
  if (!marked.empty()) places = marked;
  if (places.empty()) return awaitFromGame(wanted, marks);

  std::vector<std::string> all;
  for (const std::string& scene : places) {
    lacks_.clear();
    const std::string why = stay(scene) ? whyNotBroughtAbout(wanted) : "";
    if (!why.empty()) complain(scene + ": " + why);
    // One place without a complaint settles it. The complaints of the others are handed on only if
    // all have failed.
    if (lacks_.empty()) return;
    std::ranges::move(lacks_, std::back_inserter(all));
  }
  lacks_ = all;
}

// What nothing in a place sends by itself.
void PlaceJudge::awaitFromGame(const Message& wanted, const std::vector<const Object*>& marks) {
  constexpr const char* kAnywhere[] = {"Craft", "GetResourceID", "Tree_Fell", "UseItem", "Building"};
  const std::string &text = wanted.text, &what = wanted.parameter;
  if (std::ranges::count(kAnywhere, text) || what == "MapScene") return;
  if (text.starts_with("Location") && scenes().source()->has(fileOf(what))) return void(stay(fileOf(what)));
  // The message names both ends, as in "A To B", and he has to be able to stay in the first, from
  // which he leaves.
  if (text == "ExitFromLocation") return void(stay(fileOf(split(what, " To ").front())));
  if (text == "HandedOver") return complain(what + " is nowhere to take it");
  if (marks.empty()) return complain(fmt::format("it has no mark, and nothing sends {}:{}", text, what));

  const std::string scene = marks.front()->scene()->name();
  if (!stay(scene)) return;
  std::string why;
  if (contains(text, "EnemyDead") || text.starts_with("Killed")) {
    why = whyNobodyDies(what);
  } else if (text.ends_with("Loot")) {
    std::vector<Object*> meant;
    for (auto* thing : findEvery<InteractionObject>(Inactive::Include)) {
      if (thing->ObjectName == what || thing->object().name() == what) meant.push_back(&thing->object());
    }
    why = whyNone(what, meant, [&](Object& thing) { return whyNotUsed(thing); });
  } else {
    // He tries whatever he finds there, as anybody would who has not understood the words.
    for (const Object* mark : marks) {
      // The scene is that of the first mark, so there is an answer before the first look at it.
      // One mark with something usable is enough.
      if (mark->scene()->name() == scene) why = whyNotFoundAt(*mark);
      if (why.empty()) return;
    }
  }
  if (!why.empty()) complain(scene + ": " + why);
}

// It has to be there also when he has emptied all boxes on an earlier visit.
void PlaceJudge::awaitThing(const std::vector<ItemName>& kinds) {
  playerJournal()->restore(moment_->journal);
  const auto isHere = [&] {
    return std::ranges::any_of(kinds, [&](ItemName kind) { return liesHere(kind) || isGivenAgain(kind); });
  };
  const auto marks = marksFor(*moment_);
  std::set<std::string> places;
  for (const Object* mark : marks) places.insert(mark->scene()->name());
  if (const auto* lesson = Lessons::about(moment_->step()); lesson && lesson->front().starts_with("go "))
    places.insert(fileOf(lesson->front().substr(3)));
  for (const std::string& scene : places) {
    if (!stay(scene)) return;
    if (!isHere()) continue;
    // Leaving and coming back by go keeps the save, whereas enter would clear it and fill the
    // boxes again. So the second look shows whether the thing is there for one who has taken
    // everything.
    emptyAllBoxes();
    go(kBareScene);
    go(scene);
    if (!lookRound(scene) || isHere()) return;
  }
  // If no place offers it lastingly, it may still be had in another way, and one of the kinds is
  // enough. The complaint names the first.
  if (std::ranges::none_of(kinds, [&](ItemName kind) { return canObtain(kind, 1); }))
    complain("there is no " + textOf(kinds.front()));
}
