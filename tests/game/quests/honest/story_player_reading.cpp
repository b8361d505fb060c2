// How he gets from what a node waits for to something that he can do.

#include "engine/navigation/navigation.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/locations/location_settings.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/quests/actions/game_conditions.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "game/world/interaction/npc_objects.h"
#include "tests/game/quests/honest/story_player.h"

namespace {

using QuestRuntime::Message;

constexpr float kReachOfAMark = 2.5f, kAnywhere = 1000;
constexpr int kMostRelays = 3;

std::string nameOfStep(const QuestRuntime::Node& node) {
  return node.quest().id + "/" + node.id;
}

// The marks of a step, or else those of its whole quest.
std::vector<const Object*> marksFor(const std::string& step) {
  const auto own = StoryAtlas::get().marksOf(step);
  return own.empty() ? StoryAtlas::get().marksOf(step.substr(0, step.find('/'))) : own;
}

float gapOnGround(Vector3 one, Vector3 other) {
  return distance(one.atHeight(0), other.atHeight(0));
}

// The nearest thing to that point that can be used now, and fits.
InteractionObject* usableNear(Vector3 point, float reach, const std::function<bool(InteractionObject&)>& fits) {
  InteractionObject* nearest = nullptr;
  for (const auto& thing : LocationSettings::Instance->Interactables) {
    if (!thing || !thing->canInteract || gapOnGround(thing->GetPosition(), point) > reach || !fits(*thing)) continue;
    nearest = thing;
    reach = gapOnGround(thing->GetPosition(), point);
  }
  return nearest;
}

Object* fullBoxNear(Vector3 point) {
  for (BoxTrigger* box : findEvery<BoxTrigger>()) {
    const bool isFull = std::ranges::any_of(box->items(), [](const auto& item) { return bool(item); });
    if (isFull && gapOnGround(box->object().position(), point) < kReachOfAMark) return &box->object();
  }
  return nullptr;
}

}  // namespace

// The tracker's own step first. It may only tell what the others wait for, and have no end of its own.
bool StoryPlayer::workOut(const Quest& quest) {
  const std::string step = stepOf(quest);
  if (meet(*quest.node(step.substr(step.find('/') + 1)))) return true;
  for (auto node = quest.nodes.rbegin(); node != quest.nodes.rend(); ++node) {
    const bool isBeside = node->state() == QuestRuntime::NodeState::Active && nameOfStep(*node) != step;
    const bool leadsOn = node->ends ? node->ends == QuestRuntime::QuestState::Successful : !node->followers().empty();
    if (isBeside && leadsOn && !node->repeat && (Lessons::perform(*this, nameOfStep(*node)) || meet(*node)))
      return true;
  }
  return followMark(step) || raiseTheFallen();
}

bool StoryPlayer::meet(const Node& node) {
  return std::ranges::any_of(node.conditions, [&](const auto& one) { return !one->isMet() && meet(*one, node); });
}

bool StoryPlayer::meet(const QuestRuntime::Condition& condition, const Node& node) {
  const Quest& quest = node.quest();
  const auto heard = [&](const auto& awaited) -> Message {
    return {.text = filled(awaited.message, quest), .parameter = filled(awaited.parameter, quest)};
  };
  if (const auto* awaited = dynamic_cast<const QuestRuntime::MessageCondition*>(&condition)) {
    Message wanted = heard(*awaited);
    if (awaited->value) wanted.values = {*awaited->value};
    return bringAbout(wanted, nameOfStep(node));
  }
  if (const auto* count = dynamic_cast<const QuestRuntime::CounterCondition*>(&condition)) {
    return std::ranges::any_of(quest.counter(count->counter)->messages,
                               [&](const auto& counted) { return bringAbout(heard(counted), nameOfStep(node)); });
  }
  if (const auto* one = dynamic_cast<const ItemCondition*>(&condition))
    return gatherUp({one->item}, one->value.in(quest), node);
  if (const auto* any = dynamic_cast<const ItemsCondition*>(&condition))
    return gatherUp(any->items, any->value.in(quest), node);
  if (const auto* any = dynamic_cast<const FrameworkInventoryItemsQuestCondition*>(&condition))
    return gatherUp(any->m_itemsName, any->m_requiredValue.in(quest), node);
  if (const auto* one = dynamic_cast<const FrameworkInventoryHomeItemQuestCondition*>(&condition))
    return gatherUp({one->m_itemName}, one->m_requiredValue.in(quest), node);
  if (const auto* piece = dynamic_cast<const BuildingCounterQuestCondition*>(&condition))
    return piece->near.empty() ? setUp(piece->itemName) : build(piece->itemName, piece->near[0], piece->near[1]), true;
  if (dynamic_cast<const QuestRuntime::TimerCondition*>(&condition)) return live(2), true;
  // A quest that waits for others has them done first.
  if (const auto* other = dynamic_cast<const QuestRuntime::QuestStateCondition*>(&condition))
    return isQuestActive(other->quest) &&
           (Lessons::perform(*this, stepOf(*playerQuest(other->quest))) || workOut(*playerQuest(other->quest)));
  return false;
}

// What the step marks may hold it. Otherwise he makes or gathers it.
bool StoryPlayer::gatherUp(const std::vector<ItemName>& kinds, int amount, const Node& node) {
  const std::string step = nameOfStep(node);
  const auto known = std::ranges::find_if(kinds, [&](ItemName kind) { return canObtain(kind, amount); });
  for (const Object* mark : StoryAtlas::get().marksOf(step)) {
    Object* box = mark->scene()->name() == here() ? fullBoxNear(mark->position()) : nullptr;
    if (!box) continue;
    lootAllOf(*box);
    if (fullBoxNear(mark->position()) != box) return true;  // or his bag is full, and he goes on
  }
  if (known == kinds.end()) return followMark(step);
  obtain({{*known, amount}});
  return true;
}

// Of several senders he tries those of the marked place first, then those where he is.
bool StoryPlayer::bringAbout(const Message& wanted, const std::string& step, int relays) {
  auto leads = StoryAtlas::get().leadsTo(wanted);
  const auto marks = marksFor(step);
  const auto rank = [&](const StoryAtlas::Lead* lead) {
    const auto isMarked = [&](const Object* mark) { return mark->scene() == lead->thing->scene(); };
    return std::pair(std::ranges::none_of(marks, isMarked), lead->scene() != here());
  };
  std::ranges::stable_sort(leads, {}, rank);
  for (const StoryAtlas::Lead* lead : leads) {
    if (rank(lead) != rank(leads.front())) break;
    if (follow(*lead, step, relays)) return true;
  }
  return doWhatItNames(wanted, step);
}

bool StoryPlayer::follow(const StoryAtlas::Lead& lead, const std::string& step, int relays) {
  using enum StoryAtlas::Lead::Way;
  Things wishes;
  for (const auto& [item, amount] : lead.wishes) wishes[item] = amount;
  if (!wishes.empty()) obtain(wishes);
  if (here() != lead.scene()) return setOutFor(lead.scene()), true;
  if (lead.way == Relay) return relays < kMostRelays && bringAbout(lead.awaits, step, relays + 1);

  const Vector3 point = lead.thing->position();
  if (lead.way == Use) {
    const auto isIt = [&](InteractionObject& thing) { return thing.object().name() == lead.thing->name(); };
    // What has only come with the step can be used a moment later.
    if (!usableNear(point, kAnywhere, isIt)) live(0.1);
    InteractionObject* thing = usableNear(point, kAnywhere, isIt);
    return thing && (use(*thing), live(2), true);
  }
  if (lead.way == Fight && hunt(lead.sends.text)) return true;
  // What a script has taken away waits for nobody any more.
  const Object* area = findObject(lead.thing->name(), Inactive::Include);
  if (lead.way == Walk && area && !area->active() && distance(area->position(), point) < 1) return false;
  const Vector3 from = place();
  walkTo(point, lead.way == Fight ? 3 : 0.3f);
  return distance(from, place()) > 1;
}

// The messages that the game sends by itself, for what he does anywhere.
bool StoryPlayer::doWhatItNames(const Message& wanted, const std::string& step) {
  const std::string &text = wanted.text, &what = wanted.parameter;
  if (text.starts_with("Location") && scenes().source()->has(fileOf(what))) return comeAnewTo(fileOf(what)), true;
  if (text == "ExitFromLocation" && !what.empty()) {
    const std::vector<std::string> way = split(what, " To ");
    setOutFor(way.front());
    return way.size() > 1 ? travelTo(way.back()) : leave(), true;
  }
  if (const auto item = parseEnum<ItemName>(what); item && text == "Craft") return make(*item), true;
  if (const auto id = fromText<int>(what); id && text == "GetResourceID") return gather(ItemName{*id}), true;
  if (text == "Tree_Fell") return gather(ItemName::Resources_Wood), true;
  if (contains(text, "EnemyDead") || text.starts_with("Killed") || what == "WaveEnd")
    return goToPlaceOf(step) || hunt(what == "WaveEnd" ? text : what) || hunt("");
  if (!text.ends_with("Loot")) return false;
  if (goToPlaceOf(step)) return true;
  const auto isIt = [&](InteractionObject& thing) { return thing.ObjectName == what || thing.object().name() == what; };
  InteractionObject* thing = usableNear(place(), kAnywhere, isIt);
  return thing && (thing->object().find<BoxTrigger>() ? loot(thing->object()) : use(*thing), true);
}

// A place tells of his arrival a moment later, and only once.
void StoryPlayer::comeAnewTo(const std::string& scene) {
  if (scene == "MapScene" || here() == scene) {
    leave();
  } else {
    setOutFor(scene);
  }
  if (here() == "MapScene" && scene != "MapScene") travelTo(scene);
  live(1);
}

bool StoryPlayer::goToPlaceOf(const std::string& step) {
  const auto marks = marksFor(step);
  if (marks.empty() || std::ranges::any_of(marks, [](const Object* mark) { return mark->scene()->name() == here(); }))
    return false;
  setOutFor(marks.front()->scene()->name());
  return true;
}

// As anybody would who has not understood the words: go there, and try what lies under it.
bool StoryPlayer::followMark(const std::string& step) {
  if (goToPlaceOf(step)) return true;
  for (const Object* mark : marksFor(step)) {
    if (mark->scene()->name() != here()) continue;
    const Vector3 point = mark->position(), from = place();
    if (Object* box = fullBoxNear(point)) {
      loot(*box);
      if (fullBoxNear(point) != box) return true;  // or his bag is full, and he goes on
    }
    const auto isNew = [&](InteractionObject& thing) {
      return !std::ranges::count(tried_, &thing, &Ref<InteractionObject>::get);
    };
    if (InteractionObject* thing = usableNear(point, kReachOfAMark, isNew)) {
      tried_.emplace_back(thing);
      const int fights = costs.fights;
      use(*thing);
      live(2);
      // Somebody may have kept him from it.
      if (costs.fights > fights || distance(place(), point) > kReachOfAMark) tried_.pop_back();
      return true;
    }
    walkTo(point, 0.3f);
    if (distance(from, place()) > 1) return true;
  }
  return false;
}

// Whoever was to come along may lie somewhere behind him, and asks for bandages.
bool StoryPlayer::raiseTheFallen() {
  for (NPC_FollowerInteractable* companion : findEvery<NPC_FollowerInteractable>()) {
    if (!companion->characterController || !companion->characterController->isDied) continue;
    Things price;
    for (const auto& part : companion->ReanimateItemsList) price[nameOf(*part.item)] += static_cast<int>(part.amount);
    const Ref<NPC_FollowerInteractable> fallen = companion;
    obtain(price);
    if (fallen) use(*fallen), live(2);  // or he had to go elsewhere for them, and comes back first
    return true;
  }
  return false;
}

bool StoryPlayer::hunt(const std::string& kindOrWave) {
  Ref<BaseCharacterController> nearest;
  const auto isCutOff = [](const BaseCharacterController* enemy) {
    const Vector3 foot = enemy->object().position();
    NavigationPath way;
    return !navigation().findPath(place(), navigation().nearest(foot, 4).value_or(foot), way) || !way.complete();
  };
  const auto away = [&](const BaseCharacterController* enemy) {
    return std::pair(isCutOff(enemy), distance(enemy->object().position(), place()));
  };
  for (const auto& anybody : LocationSettings::Instance->EnemyBaseControllers) {
    const auto* enemy = dynamic_cast<EnemyCharacterController*>(anybody.get());
    if (!anybody || anybody->isDead()) continue;
    const bool isMeant = kindOrWave.empty() || anybody->GetLocalizationNameKey() == kindOrWave ||
                         anybody->object().name() == kindOrWave || (enemy && enemy->QuestName == kindOrWave);
    if (isMeant && (!nearest || away(anybody) < away(nearest))) nearest = anybody;
  }
  if (!nearest) return false;
  const Vector3 from = place();
  const bool isInReach = !isCutOff(nearest);
  walkTo(nearest->object().position(), 2);
  if (nearest) fight(*nearest);
  // Whoever is out of reach behind a door that still has to open is nobody to hunt.
  return !nearest || nearest->isDead() || (isInReach && hero().enemyTarget) || distance(from, place()) > 1;
}
