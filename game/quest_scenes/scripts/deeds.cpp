// What a row can do.

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/content/binding.h"
#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/items/item_name.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_settings.h"
#include "game/locations/save/location_saver.h"
#include "game/quest_scenes/hero_placing.h"
#include "game/quest_scenes/scripts/quest_script.h"
#include "game/quest_scenes/scripts/verbs.h"
#include "game/quests/belongings.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/quest_utilities.h"
#include "game/services/game_analitics_manager.h"
#include "game/ui/hud/status.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/boxes/hard_won_boxes.h"
#include "game/world/boxes/loot_generators.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"

namespace QuestScripts {

namespace {

using QuestRuntime::NodeState;
using QuestRuntime::QuestState;

// Most deeds are done to each operand by itself.

template <void (*deed)(QuestScript&, const Operand&)>
void each(QuestScript& script, const Operands& operands) {
  for (const Operand& operand : operands) deed(script, operand);
}

// A name that finds no object is passed over in silence, so a row may speak of things that are
// already gone.
template <void (*deed)(Object&)>
void eachObject(QuestScript& script, const Operands& operands) {
  for (const Operand& operand : operands) {
    if (Object* thing = script.objectCalled(operand.name)) deed(*thing);
  }
}

// componentCalled() gives the first match below the named object, so of several components of one
// kind a single one is reached.
template <void (*deed)(Component&)>
void eachComponent(QuestScript& script, const Operands& operands) {
  for (const Operand& operand : operands) {
    if (Component* component = script.componentCalled(operand.name)) deed(*component);
  }
}

// To things.

template <bool shown>
void setVisible(Object& thing) {
  thing.setActive(shown);
}

// Serves "destroy" for whole objects and "remove" for single components. What the place has saved
// about the thing is left alone here; forget() is the one that removes that too.
template <class T>
void takeAway(T& thing) {
  destroy(&thing);
}

// The saved state has to go first, since it is reached through a component of the very thing that
// is destroyed.
void forget(Object& thing) {
  if (auto* saving = thing.find<LocationSavingObject>()) saving->RemoveSavedState();
  destroy(&thing);
}

// Inactive objects are searched as well, so that a handle can be made ready before its object is
// shown. One handle is changed, not all that lie below.
template <bool usable>
void setUsable(Object& thing) {
  if (auto* handle = thing.findBelow<InteractionObject>(Inactive::Include)) handle->canInteract = usable;
}

// The generator may sit deeper than the named object, so the chest is taken from the generator's
// own object and not from the box. Without a generator nothing happens to the chest either.
void fillWithLoot(Object& box) {
  auto* loot = box.findBelow<InventoryItemPercentageLootGenerator>();
  if (!loot) return;
  loot->GenerateLoot();
  if (auto* chest = loot->object().find<BoxTrigger>()) makeWorthIt(*chest);
}

template <bool enabled>
void setSwitch(Component& component) {
  component.setEnabled(enabled);
}

// Takes null and gives it back, so that callers can hand on an owner that was not found.
Animator* animatorOf(const Object* thing) {
  return thing ? thing->findBelow<Animator>() : nullptr;
}

// "Gate.Open" plays the state "Open" on the animator found from Gate; a bare "Open" means the
// script's own object, as partCalled() splits it.
void playState(QuestScript& script, const Operand& named) {
  const auto [owner, state] = script.partCalled(named.name);
  if (Animator* animator = animatorOf(owner)) animator->play(state);
}

template <bool raised>
void setAnimatorFlag(QuestScript& script, const Operand& named) {
  const auto [owner, flag] = script.partCalled(named.name);
  if (Animator* animator = animatorOf(owner)) animator->setFlag(flag, raised);
}

// "Jill.NPC_BarObject.questID", with its value as content would give it.
void setField(QuestScript& script, const Operand& named) {
  // The last dot parts the field from the component, here "questID" from "Jill.NPC_BarObject".
  // componentCalled() then splits the rest once more, into object and kind.
  const auto dot = named.name.rfind('.');
  Component* component = script.componentCalled(named.name.substr(0, dot));
  if (!component) return;
  const Field* field = component->classInfo().field(named.name.substr(dot + 1));
  if (!field) return logError("{} sets {}, which is no field", script.script()->name(), named.name);
  ContentReader reader(script.script()->path());
  reader.read(field->type(), field->in(static_cast<void*>(component)), named.value);
  reader.setReferences(allRoots());
  // The value was written straight into the field, past the component's own code, so the component
  // is told of it once everything is in place.
  component->onFieldsWritten();
}

// The part after the owner holds the operation and perhaps an argument in brackets, which
// Binding::Call takes apart. The script's own object goes along as the last argument.
void callOperation(QuestScript& script, const Operand& named) {
  const auto [owner, text] = script.partCalled(named.name);
  const Binding::Call call(text);
  // An owner that is not there is passed over in silence; an operation that a present owner does
  // not know is logged.
  if (owner && !callWith(*owner, call.operation, call.argument, script.object()))
    logError("{} calls {}, which {} does not know", script.script()->name(), call.operation, owner->name());
}

void spawnBelow(QuestScript& script, const Operand& path) {
  if (Object* stored = loadTemplate(path.name)) instantiate(*stored, &script.object());
}

void playSound(QuestScript& script, const Operand& path) {
  playSoundAt(loadAsset<Sound>(path.name), script.object().position());
}

void clearEnemies(QuestScript&, const Operands&) {
  if (!LocationSettings::Instance) return;
  // The loop walks a copy of the list, because destroying enemies may change the list itself and
  // would upset a loop over it. The entries are checked, as some may be gone already.
  for (const auto& enemy : std::vector(LocationSettings::Instance->EnemyBaseControllers)) {
    if (enemy) forget(enemy->object());
  }
}

void renew(QuestScript&, const Operand& scene) {
  LocationSaver::ClearSave(GameManager::ConvertToSceneName(scene.name));
}

// The operand's value is counted on from the current date and kept under the scene's name, in
// place of what was kept there before.
void leaveAlone(QuestScript&, const Operand& scene) {
  Stored::kRenewalTime.set(scene.name, currentDate() + static_cast<int>(scene.value.whole));
}

// Into any of the place's boxes, for him to search for.
void stash(QuestScript& script, const Operand& thing) {
  script.boxes().stash(*parseEnum<ItemName>(thing.name), thing.value.whole, script.object());
}

// Those of one wave, wherever they have got to.
void clearWave(QuestScript&, const Operand& questName) {
  if (!LocationSettings::Instance) return;
  for (const auto& one : std::vector(LocationSettings::Instance->EnemyBaseControllers)) {
    // QuestName is read from an EnemyCharacterController, so any other kind of character gives
    // null here and stays.
    const auto* enemy = dynamic_cast<EnemyCharacterController*>(one.get());
    if (enemy && enemy->QuestName == questName.name) forget(one->object());
  }
}

// One, into the box of that name.
void stow(QuestScript& script, const Operand& thing) {
  const auto item = parseEnum<ItemName>(thing.name);
  // The box is handed over twice, as an object and as a name. The object may be missing by now,
  // and then the name still leads to the spot that was noted for it.
  if (item) script.boxes().stow(*item, script.objectCalled(thing.value.text), thing.value.text);
}

// A template over the box in which such a thing lies.
void markBox(QuestScript&, const Operand& thing) {
  // Each step needs the one before it: an unknown item, no box that holds it or no such template
  // ends the deed without a sign.
  const auto item = parseEnum<ItemName>(thing.name);
  const BoxTrigger* box = item ? boxWith(*item) : nullptr;
  Object* sign = box ? loadTemplate(thing.value.text) : nullptr;
  if (sign) instantiate(*sign, &box->object());
}

// Another one at every visit.
void showOneOf(QuestScript& script, const Operands& named) {
  // With three names and a draw of 1 the second is shown, and the first and third are hidden. The
  // draw is made over all operands, after a field with several texts has been spread into one
  // operand for each.
  const int chosen = dice().index(named.size());
  for (int place = 0; place < std::ssize(named); ++place) {
    if (Object* thing = script.objectCalled(named[place].name)) thing->setActive(place == chosen);
  }
}

// To the survivor.

void shiftHero(QuestScript& script, const Operands& spots) {
  // The first operand is the spot itself. If there are more, the last one goes along as the second
  // object for putHeroOn(). Where the spot is not found he stays where he is.
  const Object* spot = spots.empty() ? nullptr : script.objectCalled(spots.front().name);
  if (spot) putHeroOn(*spot, spots.size() > 1 ? script.objectCalled(spots.back().name) : nullptr);
}

// Who comes back out of a cave stands at its mouth, whatever the story would like.
void placeHero(QuestScript& script, const Operands& spots) {
  // Rows that have to move him in any case use "shiftHero", which does not ask for
  // setHeroPosition.
  if (!LocationManager::Instance || !LocationManager::Instance->setHeroPosition) shiftHero(script, spots);
}

void holdHero(QuestScript&, const Operands&) {
  JoystickSnapOff();
}

void say(QuestScript&, const Operand& term) {
  // Where there is no status display the message is dropped, not kept for later.
  if (Status::Instance) Status::Instance->AddQuestMessage(term.name);
}

// All terms become lines of a single alert, so this deed takes the whole list and does not go
// through each().
void alert(QuestScript&, const Operands& terms) {
  std::vector<std::string> lines;
  for (const Operand& term : terms) lines.push_back(term.name);
  QuestUtilities::ShowAllert(lines);
}

// To the story.

void sendMessage(QuestScript& script, const Operand& text) {
  tellQuests(&script, text.name);
}

// "HospitalTutorial_start:1": a step of a tutorial and its number, for the statistics.
void report(QuestScript&, const Operand& text) {
  // Without a colon the position is npos, so the first substr takes the whole text as the step and
  // the number stays empty.
  const auto end = text.name.find(':');
  if (GameAnaliticsManager* analytics = GameAnaliticsManager::Instance)
    analytics->Tutorial(text.name.substr(0, end), end == text.name.npos ? "" : text.name.substr(end + 1));
}

void give(QuestScript&, const Operand& id) {
  giveQuest(QuestRuntime::findQuest(id.name));
}

void drop(QuestScript&, const Operand& id) {
  if (playerJournal()) playerJournal()->remove(id.name);
}

// Only a quest that waits is started. One that is active or over keeps its state, so the row may
// play repeatedly.
void wake(QuestScript&, const Operand& id) {
  QuestRuntime::Quest* quest = playerQuest(id.name);
  if (quest && quest->state() == QuestState::WaitingToStart) quest->setState(QuestState::Active);
}

// Any other state, even that of waiting, leads straight to success. A quest that has succeeded
// already is left alone, so the state is not set a second time.
void succeed(QuestScript&, const Operand& id) {
  QuestRuntime::Quest* quest = playerQuest(id.name);
  if (quest && quest->state() != QuestState::Successful) quest->setState(QuestState::Successful);
}

// On the map, whether its turn has come or not.
void startEvent(QuestScript&, const Operand& id) {
  if (QuestsController::Instance) QuestsController::Instance->SpawnLocationEvent(id.name);
}

// The former state is not looked at, unlike in wake(), so "begin" also asks for Active on a step
// that is already done.
template <NodeState state>
void setNode(QuestScript& script, const Operand& step) {
  if (QuestRuntime::Node* node = script.nodeCalled(step.name)) node->setState(state);
}

// The name is either "quest/counter" or just the counter of the script's own quest. The value
// replaces the old one and is not added to it: 3 after 5 gives 3.
void setCounter(QuestScript& script, const Operand& named) {
  const auto [id, name] = script.stepCalled(named.name);
  QuestRuntime::Quest* quest = playerQuest(id);
  if (auto* counter = quest ? quest->counter(name) : nullptr) counter->setValue(static_cast<int>(named.value.whole));
}

// The kind of the value decides. No value at all deletes the key, while a 0 is stored as 0; a text
// is stored as text, and anything else as a whole number.
void store(QuestScript&, const Operand& named) {
  if (named.value.is(ContentValue::Kind::None)) return PlayerPrefsExtend::DeleteKey(named.name);
  if (named.value.is(ContentValue::Kind::Text)) return PlayerPrefsExtend::SetString(named.name, named.value.text);
  PlayerPrefsExtend::SetInt(named.name, static_cast<int>(named.value.whole));
}

constexpr Verb deed(std::string_view name, Takes takes, void (*act)(QuestScript&, const Operands&)) {
  return {name, takes, Role::Deed, nullptr, act};
}

// The name is the word that a row uses. A deed for a single operand is wrapped in each(),
// eachObject() or eachComponent(); the others get the whole list, because their operands belong
// together or none is needed. QuestScript::onCreate() looks for "stash" and "stow" by these names,
// so a new name here needs one there too, or the boxes are no longer noted.
constexpr Verb kDeeds[] = {deed("show", Takes::Objects, &eachObject<setVisible<true>>),
                           deed("hide", Takes::Objects, &eachObject<setVisible<false>>),
                           deed("showOneOf", Takes::Objects, &showOneOf),
                           deed("destroy", Takes::Objects, &eachObject<takeAway<Object>>),
                           deed("forget", Takes::Objects, &eachObject<forget>),
                           deed("usable", Takes::Objects, &eachObject<setUsable<true>>),
                           deed("unusable", Takes::Objects, &eachObject<setUsable<false>>),
                           deed("fill", Takes::Objects, &eachObject<fillWithLoot>),
                           deed("stow", Takes::Values, &each<stow>),
                           deed("markBox", Takes::Values, &each<markBox>),
                           deed("enable", Takes::Parts, &eachComponent<setSwitch<true>>),
                           deed("disable", Takes::Parts, &eachComponent<setSwitch<false>>),
                           deed("remove", Takes::Parts, &eachComponent<takeAway<Component>>),
                           deed("play", Takes::Parts, &each<playState>),
                           deed("raise", Takes::Parts, &each<setAnimatorFlag<true>>),
                           deed("lower", Takes::Parts, &each<setAnimatorFlag<false>>),
                           deed("call", Takes::Parts, &each<callOperation>),
                           deed("set", Takes::Values, &each<setField>),
                           deed("stash", Takes::Items, &each<stash>),
                           deed("spawn", Takes::Templates, &each<spawnBelow>),
                           deed("sound", Takes::Templates, &each<playSound>),
                           deed("clearEnemies", Takes::Flag, &clearEnemies),
                           deed("renew", Takes::Texts, &each<renew>),
                           deed("clearWave", Takes::Texts, &each<clearWave>),
                           deed("leaveAlone", Takes::Values, &each<leaveAlone>),
                           deed("placeHero", Takes::Objects, &placeHero),
                           deed("shiftHero", Takes::Objects, &shiftHero),
                           deed("stopHero", Takes::Flag, &holdHero),
                           deed("say", Takes::Terms, &each<say>),
                           deed("alert", Takes::Terms, &alert),
                           deed("send", Takes::Texts, &each<sendMessage>),
                           deed("report", Takes::Texts, &each<report>),
                           deed("give", Takes::Quests, &each<give>),
                           deed("drop", Takes::Quests, &each<drop>),
                           deed("wake", Takes::Quests, &each<wake>),
                           deed("succeed", Takes::Quests, &each<succeed>),
                           deed("event", Takes::Quests, &each<startEvent>),
                           deed("begin", Takes::Steps, &each<setNode<NodeState::Active>>),
                           deed("finish", Takes::Steps, &each<setNode<NodeState::True>>),
                           deed("count", Takes::Values, &each<setCounter>),
                           deed("store", Takes::Values, &each<store>)};

}  // namespace

// The span points into a constant table of static lifetime, so it may be kept.
std::span<const Verb> deedVerbs() {
  return kDeeds;
}

}  // namespace QuestScripts
