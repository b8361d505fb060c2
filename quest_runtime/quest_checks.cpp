/*
 * Checks a quest that has just been read against itself and tells each fault through the reader
 * with a line of its file. Counters, nodes and start ids come first, then the conditions, actions
 * and pictures, which are also prepared for use here, and last the roads between the nodes. A
 * fault doesn't stop the checks, so one pass can tell several; only a quest without nodes ends
 * them early.
 */
#include "quest_runtime/quest_checks.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "engine/content/content_reader.h"
#include "engine/widgets/drawing/theme.h"
#include "quest_runtime/actions.h"

namespace QuestRuntime {

namespace {

// Code sets this node true when it wants the quest to succeed.
constexpr const char* kSuccessNode = "Success";

// Keeps references to the reader, the quest and its content, so it must not outlive the call that
// makes it.
class QuestCheck {
 public:
  QuestCheck(ContentReader& reader, Quest& quest, const ContentValue& from)
      : reader_(reader), quest_(quest), from_(from) {}

  void run(const std::vector<WrittenPart>& parts) {
    if (quest_.id.empty() || quest_.id.find_first_of(";:") != quest_.id.npos)
      fault("id", "an id is needed, without \";\" and \":\"");
    // Counters and nodes are checked by place, because entry() finds the line of the same place in
    // the file's list.
    for (std::size_t place = 0; place < quest_.counters.size(); ++place) checkCounter(place);
    if (quest_.nodes.empty()) return reader_.fault(from_, "a quest needs nodes");
    for (std::size_t place = 0; place < quest_.nodes.size(); ++place) checkNode(place);
    for (const std::string& id : quest_.start) {
      if (!quest_.node(id)) fault("start", fmt::format("there is no node \"{}\"", id));
    }
    checkPicture(quest_.icon, lineOf("icon"));
    for (const WrittenPart& part : parts) prepare(part);
    checkRoads(parts);
  }

 private:
  void checkCounter(std::size_t place) {
    const Counter& counter = quest_.counters[place];
    const auto wrong = [&](std::string_view what) { reader_.fault(entry("counters", place), what); };
    if (counter.name.empty() || counter.name.find(':') != counter.name.npos) wrong("a name is needed, without \":\"");
    // The lookup gives the first counter of that name, so of two alike the later one gets the
    // fault and the first passes.
    if (quest_.counter(counter.name) != &counter) wrong(fmt::format("\"{}\" stands here twice", counter.name));
    if (counter.max == Counter::kNoMaximum) {
      wrong("a counter needs its \"max\"");
    } else if (counter.first < counter.min || counter.first > counter.max) {
      wrong(fmt::format("{} does not lie from {} to {}", counter.first, counter.min, counter.max));
    }
  }

  void checkNode(std::size_t place) {
    const Node& node = quest_.nodes[place];
    const auto wrong = [&](std::string_view what) { reader_.fault(entry("nodes", place), what); };
    if (node.id.empty()) wrong("a node needs its id");
    if (quest_.node(node.id) != &node) wrong(fmt::format("\"{}\" stands here twice", node.id));

    if (node.ends && node.next) wrong("a node has either \"next\" or \"ends\"");
    if (node.ends && *node.ends != QuestState::Successful && *node.ends != QuestState::Failed)
      wrong("a node ends its quest as \"successful\" or \"failed\"");
    // Holds for a node without "ends" too, since an empty value also differs from Successful.
    if (node.id == kSuccessNode && node.ends != QuestState::Successful)
      wrong("the node \"Success\" has to end the quest");
    // A node without "next" is fine as long as followers() names one, or when code moves it on.
    if (!node.ends && !node.next && !node.byCode && node.followers().empty())
      wrong("the last node needs \"next\" or \"ends\"");
    for (const std::string& id : node.followers()) {
      if (!quest_.node(id)) wrong(fmt::format("there is no node \"{}\"", id));
    }

    // One event among the conditions is enough. Together with When::All it makes every round wait
    // for something to happen, instead of coming true again on conditions that are still met.
    const bool waits = std::any_of(node.conditions.begin(), node.conditions.end(),
                                   [](const auto& condition) { return condition && condition->isEvent(); });
    if (node.repeat && (!waits || node.when != When::All))
      wrong("a node that repeats has to wait for a message or a timer, and for all of its conditions");
  }

  void prepare(const WrittenPart& part) {
    // Conditions and actions don't know where they were written, so they get a way to tell faults
    // that already carries their line.
    const Fault fault = [&](std::string_view what) { reader_.fault({.line = part.line}, what); };
    if (auto* condition = dynamic_cast<Condition*>(part.part.get())) condition->prepare(quest_, fault);
    if (auto* action = dynamic_cast<Action*>(part.part.get())) action->prepare(quest_, fault);
    if (const auto* icon = dynamic_cast<IconContent*>(part.part.get())) checkPicture(icon->picture, part.line);
    if (const auto* button = dynamic_cast<ButtonContent*>(part.part.get())) checkPicture(button->picture, part.line);
  }

  void checkPicture(const std::string& name, int line) {
    // No name means no picture and passes. Otherwise either the icon book or the theme's plates
    // must have it.
    if (!name.empty() && !iconBook().knows(name) && !theme().plates.contains(name))
      reader_.fault({.line = line}, fmt::format("there is no picture \"{}\"", name));
  }

  // Follows the roads from every place where somebody can step onto them.
  void checkRoads(const std::vector<WrittenPart>& parts) {
    // Roads begin at the first nodes, at nodes whose state an action sets and at nodes that code
    // sets. What none of these reaches is a fault.
    for (const std::string& id : quest_.firstNodes()) follow(id);
    for (const WrittenPart& part : parts) {
      if (const auto* action = dynamic_cast<NodeStateAction*>(part.part.get())) follow(action->node);
    }
    for (const Node& node : quest_.nodes) {
      if (node.byCode) follow(node.id);
    }
    for (std::size_t place = 0; place < quest_.nodes.size(); ++place) {
      const std::string& id = quest_.nodes[place].id;
      if (!reached_.contains(id)) reader_.fault(entry("nodes", place), fmt::format("nothing leads to \"{}\"", id));
    }
  }

  void follow(const std::string& id) {
    const Node* node = quest_.node(id);
    if (!node) return;
    // The road has to be asked before reached_, which holds its nodes as well and would hide the
    // circle. With A to B to A, the second A is still on the road and is a fault. With A to B and
    // C, and both to D, D has left the road when C comes to it, so it just isn't followed twice.
    if (road_.contains(id)) {
      const auto place = static_cast<std::size_t>(node - quest_.nodes.data());
      return reader_.fault(entry("nodes", place), fmt::format("\"{}\" comes after itself", id));
    }
    if (!reached_.insert(id).second) return;
    road_.insert(id);
    for (const std::string& next : node->followers()) follow(next);
    // Taken off on the way back, so that road_ holds just the nodes between the start and the
    // current one.
    road_.erase(id);
  }

  void fault(std::string_view member, std::string_view what) { reader_.fault({.line = lineOf(member)}, what); }

  int lineOf(std::string_view member) const {
    const ContentValue* at = from_.member(member);
    // A member that isn't written has no line, so its fault is told at the line of the quest.
    return at ? at->line : from_.line;
  }

  const ContentValue& entry(std::string_view list, std::size_t place) const {
    const ContentValue* entries = from_.member(list);
    return entries && place < entries->entries.size() ? entries->entries[place] : from_;
  }

  ContentReader& reader_;
  Quest& quest_;
  const ContentValue& from_;
  std::set<std::string> reached_;
  std::set<std::string> road_;  // from the first node to the one that is being looked at
};

}  // namespace

void checkQuest(ContentReader& reader, Quest& quest, const ContentValue& from, const std::vector<WrittenPart>& parts) {
  QuestCheck(reader, quest, from).run(parts);
}

}  // namespace QuestRuntime
