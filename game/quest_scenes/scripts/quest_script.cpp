/*
 * Plays the rows of a script table when their occasions come. Starts, areas, deaths and operations
 * go through answer(), quest messages through OnMessage(), and both end in play(), which hands the
 * rows to a RowPlayer. For the words in those rows, meaningOf() puts the values of fields in place
 * of their names, and objectCalled(), componentCalled() and nodeCalled() find what is meant.
 * onCreate() settles the table on which all of this rests; without one the script logs an error
 * and stays silent.
 */
#include "game/quest_scenes/scripts/quest_script.h"

#include <algorithm>

#include "engine/content/component_finder.h"
#include "engine/content/object_reader.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/physics/collider.h"
#include "game/characters/base_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/locations/save/place_debts.h"
#include "game/npcs/followers/follower_character_controller.h"
#include "game/quest_scenes/scripts/row_player.h"
#include "game/quest_scenes/scripts/verbs.h"
#include "quest_runtime/journal.h"

REGISTER(QuestScript)

using QuestScripts::Moment;
using QuestScripts::Occasion;
using QuestScripts::RowPlayer;
using QuestScripts::ScriptTable;

namespace {

constexpr std::string_view kSelf = "self";
constexpr char kTagSign = '#';

// A scene gives the fields; one that a template has brought along keeps its others.
bool readNamedScript(ObjectReader& reader, Object& object, const ContentValue& from) {
  ScriptTable* table = ScriptTable::find(from.name);
  if (!table) return false;
  const auto present = object.findAll<QuestScript>();
  // Scripts are told apart by their table, so several with different tables can stand on one
  // object, while the same table is not added twice.
  const auto same = std::ranges::find(present, table, &QuestScript::script);
  QuestScript& script = same == present.end() ? object.add<QuestScript>() : **same;
  script.table = table;
  for (const ContentValue& field : from.entries) {
    // An unknown field is reported but stored all the same.
    if (!table->fields.contains(field.name)) reader.fault(field, from.name + " has no field \"" + field.name + "\"");
    script.fields[field.name] = QuestScripts::textsOf(field);
  }
  return true;
}

const ComponentFinder namedScripts(&readNamedScript);

// Only the first name is searched for in the tree; the rest must lead on from there, child by
// child. For "House/Door/Lock" that is "House" first and then "Door/Lock" below it.
Object* pathBelow(Object& tree, std::string_view path) {
  const auto slash = path.find('/');
  Object* first = tree.descendant(path.substr(0, slash));
  return first && slash != path.npos ? first->child(path.substr(slash + 1)) : first;
}

// The next start plays these rows again, so nothing of them can be lost.
bool isSetUp(Moment moment) {
  return moment == Moment::Create || moment == Moment::Enable || moment == Moment::Start;
}

}  // namespace

// Works before onCreate() too: as long as no table is set, the one named after the class is looked
// up.
const ScriptTable* QuestScript::script() const {
  return table ? table.get() : ScriptTable::find(classInfo().shortName());
}

void QuestScript::onCreate() {
  if (!table) table = ScriptTable::find(classInfo().shortName());
  if (!table) return logError("{} has no table", classInfo().name());
  if (auto* character = object().find<BaseCharacterController>())
    character->OnDeath.add(this, [this](BaseCharacterController*) { answer(Moment::Death); });
  // The boxes are noted only if some word will lay things down, and before the rows of Create,
  // which may already take boxes away.
  const auto laysDown = [](const auto* word) { return word->verb->name == "stash" || word->verb->name == "stow"; };
  if (std::ranges::any_of(table->words(), laysDown)) boxes_.note(object());
  answer(Moment::Create);
}

void QuestScript::onEnable() {
  if (!table) return;
  // Listening begins before the rows of Enable play, so that a message they give rise to is not
  // missed.
  for (const Occasion& occasion : table->occasions) {
    for (const auto& awaited : messagesOf(occasion)) QuestRuntime::listen(this, awaited.text, awaited.parameter);
  }
  answer(Moment::Enable);
}

void QuestScript::onDisable() {
  QuestRuntime::unlisten(this);
  // Whoever enters after the next enabling then counts as new.
  inside_.clear();
}

void QuestScript::onStart() {
  if (!table) return;
  payOldDebts();
  // Set after the debts are paid, so that a change of state caused by them does not play the rows
  // of Change ahead of those of Start.
  hasStarted_ = true;
  answer(Moment::Start);
}

// What a killed game has left unsent comes first, so that the scene is set for the step that it leads to.
void QuestScript::payOldDebts() {
  for (const QuestScripts::Word* word : table->words()) {
    for (const std::string& debt : QuestScripts::debtsOf(*this, *word)) {
      if (PlaceDebts::takeBack(debt)) tellQuests(this, debt);
    }
  }
}

std::vector<QuestRuntime::Message> QuestScript::messagesOf(const Occasion& occasion) const {
  std::vector<QuestRuntime::Message> messages;
  // Change waits for the general message of a changed state, On and Talk for the texts of their
  // subject. Other moments await no message, as answer() serves them.
  if (occasion.moment == Moment::Change) messages.push_back(QuestRuntime::composite(QuestRuntime::kStateChanged));
  if (occasion.moment != Moment::On && occasion.moment != Moment::Talk) return messages;
  for (const std::string& text : textsFor(occasion.subject)) {
    if (!text.empty()) messages.push_back(QuestRuntime::composite(text));
  }
  return messages;
}

void QuestScript::OnMessage(const QuestRuntime::Message& message) {
  // What an awaited message leaves open fits anything. One with the text "Killed" and no parameter
  // fits every kill, one with the parameter "Wolf" only that of a wolf. Values are compared only
  // if some are awaited.
  const auto fits = [&](const QuestRuntime::Message& awaited) {
    return awaited.text == message.text && (awaited.parameter.empty() || awaited.parameter == message.parameter) &&
           (awaited.values.empty() || awaited.value() == message.value());
  };
  for (const Occasion& occasion : table->occasions) {
    if (occasion.moment == Moment::Change && !hasStarted_) continue;
    // Several awaited messages may fit at once, yet the occasion plays once.
    if (std::ranges::any_of(messagesOf(occasion), fits)) play(occasion);
  }
}

// Whoever goes with the survivor for the sake of another quest is not the one who is awaited here.
bool QuestScript::isAwaited(const Object& body) const {
  const auto* follower = body.find<FollowerCharacterController>();
  if (!table || !follower || !follower->quest) return true;
  // A follower with a quest counts only if the first text of one of the table's fields is that
  // quest's id.
  return std::ranges::any_of(table->fields,
                             [&](const auto& field) { return textFor(field.first) == follower->quest->id; });
}

// However many colliders somebody has, he comes once and leaves once.
void QuestScript::onAreaEnter(Collider& other) {
  if (!isAwaited(other.object())) return;
  // Asked before the collider is added, since afterwards the answer would always be yes.
  const bool wasInside = isInside(other.object());
  inside_.emplace_back(&other);
  if (!wasInside) answer(Moment::Enter, other.object().tag());
}

void QuestScript::onAreaStay(Collider& other) {
  if (isAwaited(other.object())) answer(Moment::Stay, other.object().tag());
}

void QuestScript::onAreaExit(Collider& other) {
  if (!isAwaited(other.object())) return;
  // Colliders that no longer exist are swept out along with the one that leaves.
  std::erase_if(inside_, [&](const auto& collider) { return !collider || collider == &other; });
  if (!isInside(other.object())) answer(Moment::Leave, other.object().tag());
}

bool QuestScript::isInside(const Object& body) const {
  return std::ranges::any_of(inside_, [&](const auto& collider) { return collider && &collider->object() == &body; });
}

void QuestScript::Do(const std::string& operation) {
  answer(Moment::Operation, operation);
}

// The subject must match exactly. It is the tag of the body for areas and the name of the
// operation for Do().
void QuestScript::answer(Moment moment, std::string_view subject) {
  if (!table) return;
  for (const Occasion& occasion : table->occasions) {
    if (occasion.moment == moment && occasion.subject == subject) play(occasion);
  }
}

void QuestScript::play(const Occasion& occasion) {
  const RowPlayer player(*this, isSetUp(occasion.moment) ? RowPlayer::Debts::None : RowPlayer::Debts::Kept);
  occasion.moment == Moment::Talk ? player.playFirst(occasion.rows) : player.playAll(occasion.rows);
}

bool QuestScript::isFirstTimeAt(const QuestScripts::Word& word) {
  if (std::ranges::count(passedOnce_, &word)) return false;
  // The word's address is remembered and not its text, so equal words in two rows each have a
  // first time of their own.
  passedOnce_.push_back(&word);
  return true;
}

// What this object was given comes first, then the table's usual texts, and a name that is no
// field stands for itself. A field given as an empty list yields nothing and does not fall back on
// the usual texts.
std::vector<std::string> QuestScript::textsFor(const std::string& name) const {
  if (const auto* given = fields.find(name)) return *given;
  const auto* usual = script()->fields.find(name);
  return usual ? *usual : std::vector{name};
}

std::string QuestScript::textFor(const std::string& name) const {
  const std::vector<std::string> texts = textsFor(name);
  return texts.empty() ? "" : texts.front();
}

QuestScripts::Operands QuestScript::meaningOf(const QuestScripts::Word& word) const {
  QuestScripts::Operands meant;
  for (const auto& [name, value] : word.operands) {
    // A field with two texts becomes two operands with the same value. Empty texts are left out,
    // so a blank field takes its operand away.
    for (std::string& text : textsFor(name)) {
      if (!text.empty()) meant.push_back({std::move(text), value});
    }
  }
  return meant;
}

// As with references in content, the nearest of that name is meant.
Object* QuestScript::objectCalled(std::string_view name) const {
  if (name == kSelf) return &object();
  if (name.starts_with(kTagSign)) return findByTag(name.substr(1));
  // The search widens step by step: below the script's own object, below each parent in turn,
  // below the roots of its scene, and at last by name anywhere, inactive objects included.
  for (Object* above = &object(); above; above = above->parent()) {
    if (Object* found = pathBelow(*above, name)) return found;
  }
  for (Object* root : object().scene() ? object().scene()->roots() : std::vector<Object*>()) {
    if (Object* found = pathBelow(*root, name)) return found;
  }
  return findObject(name, Inactive::Include);
}

QuestScript::Part QuestScript::partCalled(const std::string& name) const {
  // The dot before an argument, which may have dots of its own: "Butcher(Clone).Call(T1.5)".
  const auto dot = name.rfind('.', name.ends_with(')') ? name.rfind('(') : name.npos);
  if (dot == name.npos) return {&object(), name};
  // The object's name may itself be a field. The owner can be null here, and callers have to check
  // it.
  return {objectCalled(textFor(name.substr(0, dot))), name.substr(dot + 1)};
}

Component* QuestScript::componentCalled(const std::string& name) const {
  const auto [owner, kind] = partCalled(name);
  const ClassInfo* wanted = ClassInfo::find(kind);
  if (!owner) return nullptr;
  for (Component* component : owner->findAllBelow<Component>(Inactive::Include)) {
    const auto* other = dynamic_cast<QuestScript*>(component);
    // A known class also takes in those derived from it. A kind that is no class is taken as the
    // name of a script table.
    if (wanted ? component->classInfo().isA(*wanted) : other && other->script()->name() == kind) return component;
  }
  return nullptr;
}

QuestScript::Step QuestScript::stepCalled(const std::string& name) const {
  const auto slash = name.find('/');
  // A plain name has been through meaningOf() already. With a slash the two halves were not looked
  // up by themselves, so that happens below: if the field "hunt" holds "WolfHunt", "hunt/Kill"
  // means the step "Kill" of "WolfHunt".
  if (slash == name.npos) return {questId(), name};
  return {textFor(name.substr(0, slash)), textFor(name.substr(slash + 1))};
}

QuestRuntime::Node* QuestScript::nodeCalled(const std::string& name) const {
  const Step step = stepCalled(name);
  QuestRuntime::Quest* quest = playerQuest(step.quest);
  return quest ? quest->node(step.node) : nullptr;
}
