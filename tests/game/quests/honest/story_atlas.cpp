/*
 * Walks the sleeping scenes once and indexes which thing can send which message, and what has to
 * come first. Persons, givers, triggers and waves yield their leads directly in notice(), while
 * scripts pass through noticeScript() and collectLeads(), which hand wishes and steps down to
 * nested rows. The index is built on the first call of get() and shared from then on. Whether a
 * lead or mark counts is decided only when somebody asks, by its gates and step, so the same
 * question may get another answer later.
 */
#include "tests/game/quests/honest/story_atlas.h"

#include "game/core/names/quest_names.h"
#include "game/core/names/tags.h"
#include "game/locations/location_exit.h"
#include "game/locations/map_marker.h"
#include "game/quest_scenes/scripts/quest_script.h"
#include "game/quest_scenes/scripts/row_player.h"
#include "game/quest_scenes/scripts/verbs.h"
#include "game/quests/mrs_giver_control.h"
#include "game/quests/story/story_objects.h"
#include "game/world/actions/message_actions.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest_giver.h"
#include "tests/sleeping_scenes.h"

namespace {

using QuestRuntime::composite;
using Lead = StoryAtlas::Lead;

// Has the same form as the message with which StoryPlayer::takeStep() asks for a quest, so the two
// can be compared.
QuestRuntime::Message gift(const QuestRuntime::Quest& quest) {
  return {.text = MrsGiverControl::kGiveQuest, .parameter = quest.id};
}

// Climbs from gate to gate, and one closed gate settles it. Inactive ones have to be included, or
// a thing below a sleeping gate would seem to have none and count as open.
bool areGatesOpenAbove(const Object& thing) {
  const auto* gate = thing.parent() ? thing.parent()->findAbove<StoryGate>(Inactive::Include) : nullptr;
  return !gate || (gate->isOpen() && areGatesOpenAbove(gate->object()));
}

// All that these rows may send, with what they ask for on the way there.
void collectLeads(const QuestScript& script, const QuestScripts::Rows& rows, const Lead& common,
                  std::vector<Lead>& leads, int depth = 0) {
  // Nested rows count as well as operations: depths 0 to 4 are read, and what lies deeper yields
  // no leads.
  if (depth > 4) return;  // an operation may come round to itself
  for (const QuestScripts::Row& row : rows) {
    // Every row starts from what is common to all. Within a row the order of words matters: a
    // message sent after an ask carries that wish, one sent before it doesn't.
    Lead lead = common;
    for (const QuestScripts::Word& word : row) {
      for (const auto& [name, value] : script.meaningOf(word)) {
        if (word.verb->role == QuestScripts::Role::Ask)
          lead.wishes.push_back({*parseEnum<ItemName>(name), static_cast<int>(value.whole)});
        const auto* called = word.verb->role == QuestScripts::Role::Do ? script.script()->operation(name) : nullptr;
        // The operation inherits the wishes so far, but what it asks for itself stays with its own
        // leads and doesn't come back to this row.
        if (called) collectLeads(script, *called, lead, leads, depth + 1);
      }
      if (word.verb->name == "during" && word.operands.size() == 1) {
        const auto [quest, node] = script.stepCalled(script.textFor(word.operands.front().name));
        lead.step = quest + "/" + node;
      }
      // What stands under an else belongs to whoever didn't meet this row's demands, so it gets
      // neither the wishes nor the step gathered here.
      collectLeads(script, word.rows, word.verb->role == QuestScripts::Role::Else ? common : lead, leads, depth + 1);
      for (const std::string& message : QuestScripts::debtsOf(script, word))
        leads.emplace_back(lead).sends = composite(message);
    }
  }
}

}  // namespace

const StoryAtlas& StoryAtlas::get() {
  static StoryAtlas* atlas = new StoryAtlas;  // outlives every run, and needs none to end in
  // Done at each call, not just the first: a gate without its quest finds it again by the id that
  // notice() kept. Whoever holds on to an old reference misses this.
  for (auto& [gate, quest] : atlas->offers_) {
    if (!gate->offers) gate->offers = QuestRuntime::findQuest(quest);
  }
  return *atlas;
}

// The scenes are kept because leads, marks and offers hold bare pointers into them. The order of
// the walk is also the order in which leadsTo() lists its finds.
StoryAtlas::StoryAtlas() : scenes_(sleepingScenes()) {
  const std::function<void(Object&)> walk = [&](Object& thing) {
    notice(thing);
    for (Object* child : thing.children()) walk(*child);
  };
  for (const auto& scene : scenes_) {
    for (Object* root : scene->roots()) walk(*root);
  }
}

void StoryAtlas::notice(Object& thing) {
  using enum Lead::Way;
  if (const auto* marker = thing.find<MapMarker>(); marker && marker->markerSprite == "quest_mark")
    marks_.push_back(&thing);
  if (auto* gate = thing.find<StoryGate>(); gate && gate->offers) offers_.emplace_back(gate, gate->offers->id);
  // An exit in A that leads to B makes A the surroundings of B. The first exit found wins, as
  // emplace leaves an existing entry alone.
  if (const auto* exit = thing.find<LocationExit>(); exit && exit->GotoSubScene)
    around_.emplace(exit->SceneNameTo, thing.scene()->name());
  if (const auto* person = thing.find<StoryPerson>()) {
    leads_.push_back({Use, &thing, composite(QuestMessages::kTalkedTo + person->npcName)});
    for (const auto& [step, items] : person->wishes)
      leads_.push_back({Use, &thing, composite("HandedOver:" + person->npcName), {}, items, step});
  }
  if (const auto* giver = thing.find<QuestRuntime::QuestGiver>()) {
    for (const auto& quest : giver->quests) leads_.push_back({Use, &thing, gift(*quest)});
  }
  for (const auto* deed : thing.findAll<BaseEventOnApplyInteraction>()) {
    for (const std::string& message : deed->sendMessages) leads_.push_back({Use, &thing, composite(message)});
    for (const auto& quest : deed->questsStart) leads_.push_back({Use, &thing, gift(*quest)});
  }
  for (const auto* area : thing.findAll<SendMessageOnTrigger>()) {
    for (const std::string& message : area->messages) leads_.push_back({Walk, &thing, composite(message)});
  }
  if (const auto* wave = thing.find<WaveSpawner>()) {
    const auto* fight = thing.find<StoryFight>();
    for (const char* news : {":Begins", ":Won", ":WaveEnd"})
      leads_.push_back({Fight, &thing, composite(wave->QuestName + news), {}, {}, fight ? fight->step : ""});
  }
  for (QuestScript* script : thing.findAll<QuestScript>()) noticeScript(*script);
}

void StoryAtlas::noticeScript(QuestScript& script) {
  using enum QuestScripts::Moment;
  for (const auto& [moment, subject, rows] : script.script()->occasions) {
    Lead common{Lead::Way::Relay, &script.object()};
    if (moment == On || moment == Talk) {
      common.awaits = composite(script.textFor(subject));
      // Noted even if the rows send nothing, so isHeardByScripts() also knows messages that yield
      // no lead.
      heard_.push_back(common.awaits);
    } else if (moment == Start) {
      common.awaits = {.text = "Location", .parameter = common.scene()};
    } else if (moment == Use) {
      common.way = Lead::Way::Use;
    } else if (moment == Enter || moment == Stay) {
      common.way = Lead::Way::Walk;  // and whoever follows him comes along
    } else {
      continue;
    }
    collectLeads(script, rows, common, leads_);
  }
}

bool StoryAtlas::Lead::isThereNow() const {
  return areGatesOpenAbove(*thing) && (step.empty() || isStepActive(step));
}

std::vector<const Lead*> StoryAtlas::leadsTo(const QuestRuntime::Message& wanted) const {
  std::vector<const Lead*> found;
  for (const Lead& lead : leads_) {
    // What the wanted message leaves empty fits anything: without a parameter it takes leads with
    // any parameter, with one only those that send the same.
    const bool fits = lead.sends.text == wanted.text &&
                      (wanted.parameter.empty() || lead.sends.parameter == wanted.parameter) &&
                      (wanted.values.empty() || lead.sends.value() == wanted.value());
    if (fits && lead.isThereNow()) found.push_back(&lead);
  }
  return found;
}

// Here it is the listener whose empty parameter fits anything, the reverse of leadsTo().
bool StoryAtlas::isHeardByScripts(const QuestRuntime::Message& news) const {
  return std::ranges::any_of(heard_, [&](const QuestRuntime::Message& one) {
    return one.text == news.text && (one.parameter.empty() || one.parameter == news.parameter);
  });
}

std::vector<const Object*> StoryAtlas::marksOf(const std::string& step) const {
  std::vector<const Object*> found;
  std::ranges::copy_if(marks_, std::back_inserter(found), [&](const Object* mark) {
    const auto* gate = mark->findAbove<StoryGate>(Inactive::Include);
    return gate && std::ranges::count(gate->during, step) && areGatesOpenAbove(*mark);
  });
  return found;
}

std::string StoryAtlas::around(const std::string& scene) const {
  const auto found = around_.find(scene);
  return found == around_.end() ? "" : found->second;
}
