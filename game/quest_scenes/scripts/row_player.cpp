/*
 * Plays script rows word by word: a test decides whether the rest of its row goes on, a deed acts,
 * and a wait turns the rest into a callback. Results travel up as an Outcome, whose order Failed,
 * Held, Stopped matters because std::max combines them. Before a delay or cutscene under
 * Debts::Kept, the rest is run once as a rehearsal that only collects the messages it would send;
 * these are owed to PlaceDebts until the callback takes them back. Callbacks copy the player but
 * refer to the script and the row, so both must outlive the wait.
 */
#include "game/quest_scenes/scripts/row_player.h"

#include <algorithm>

#include "engine/animation/timeline.h"
#include "engine/core/log.h"
#include "engine/text/numbers.h"
#include "game/locations/save/place_debts.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/quest_scenes/scripts/quest_script.h"
#include "game/quest_scenes/scripts/verbs.h"
#include "game/quests/mrs_giver_control.h"
#include "game/quests/windows/give_quest_items_popup.h"

namespace QuestScripts {

namespace {

// These words have no function of their own: play, putOff, playWord and playOtherwise act on their
// roles. A new role needs a branch there, or playWord passes over it as Held.
constexpr Verb kFlow[] = {{"after", Takes::Number, Role::After}, {"cutscene", Takes::Objects, Role::Cutscene},
                          {"ask", Takes::Items, Role::Ask},      {"do", Takes::Operations, Role::Do},
                          {"then", Takes::Rows, Role::Then},     {"first", Takes::Rows, Role::First},
                          {"unless", Takes::Rows, Role::Unless}, {"else", Takes::Rows, Role::Else},
                          {"once", Takes::Flag, Role::Once},     {"stop", Takes::Flag, Role::Stop}};

bool waits(const Word& word) {
  return word.verb->role == Role::After || word.verb->role == Role::Cutscene || word.verb->role == Role::Ask;
}

// A scene without that cutscene goes straight on.
void afterCutscene(QuestScript& script, const Operands& named, const std::function<void()>& goOn) {
  // The timeline is looked for among inactive objects too, since the stage may still be hidden; it
  // is shown before it plays.
  Object* stage = named.empty() ? nullptr : script.objectCalled(named.front().name);
  auto* cutscene = stage ? stage->findBelow<TimelinePlayer>(Inactive::Include) : nullptr;
  if (!cutscene) return goOn();
  stage->setActive(true);
  CutSceneManager::play(*cutscene);
  // The callback comes from promise, which lets only its first call through, so a repeated end
  // would not play the rest again.
  cutscene->ended.add(&script, goOn);
}

void afterHandOver(QuestScript& script, const Operands& wanted, const std::function<void()>& goOn) {
  std::vector<ItemSet> things;
  for (const auto& [item, amount] : wanted)
    things.push_back({*parseEnum<ItemName>(item), static_cast<int>(amount.whole)});
  // If no popup opens, nothing is subscribed and the rest of the row is not played.
  if (auto* popup = GiveQuestItemsPopup::Open(std::move(things))) popup->OnComplete.add(&script, goOn);
}

}  // namespace

std::span<const Verb> flowVerbs() {
  return kFlow;
}

// A "give" is written as kGiveQuest, a colon and the quest, while a "send" is its operand
// unchanged. Other words owe nothing. Names go through meaningOf first, so a field that stands for
// several texts gives several debts.
std::vector<std::string> debtsOf(const QuestScript& script, const Word& word) {
  const bool gives = word.verb->name == "give";
  if (!gives && word.verb->name != "send") return {};
  std::vector<std::string> debts;
  for (const Operand& operand : script.meaningOf(word))
    debts.push_back(gives ? std::string(MrsGiverControl::kGiveQuest) + ":" + operand.name : operand.name);
  return debts;
}

// Gives the highest outcome of the rows: Failed, Held, Failed makes Held. A Stopped row ends the
// loop, and no rows at all count as Failed.
RowPlayer::Outcome RowPlayer::playAll(const Rows& rows) const {
  Outcome all = Outcome::Failed;
  for (auto row = rows.begin(); row != rows.end() && all != Outcome::Stopped; ++row)
    all = std::max(all, play(*row, row->begin()));
  return all;
}

// Works on a copy with repeating switched off, so a "during" with two active nodes plays its row
// once here. A Stopped row also counts as the one that was found, and its outcome is passed on.
RowPlayer::Outcome RowPlayer::playFirst(const Rows& rows) const {
  RowPlayer single = *this;
  single.repeats_ = false;
  for (const Row& row : rows) {
    if (const Outcome outcome = single.play(row, row.begin()); outcome != Outcome::Failed) return outcome;
  }
  return Outcome::Failed;
}

RowPlayer::Outcome RowPlayer::play(const Row& row, Rest from) const {
  // A row whose words have all gone through holds, which is also how an empty rest ends.
  if (from == row.end()) return Outcome::Held;
  if (waits(*from)) {
    // What he has not handed over yet earns him nothing.
    if (rehearsal_) return from->verb->role == Role::Ask ? Outcome::Held : play(row, from + 1);
    // Held is returned at once, so the rows after this one play without waiting.
    putOff(row, from);
    return Outcome::Held;
  }
  if (from->verb->role == Role::Test) {
    const int times = timesHeld(*from);
    if (times == 0) return playOtherwise(row);
    // With three active nodes the rest is played twice here and once by the return below, whose
    // outcome alone is reported. The number was taken beforehand, so what the rest changes does
    // not alter it.
    for (int repeated = 1; repeated < times; ++repeated) play(row, from + 1);
    return play(row, from + 1);
  }
  const Outcome outcome = playWord(*from);
  // Here an "unless" or a "once" has failed. Deeds further left in the row have already happened;
  // only what follows is replaced by the "else".
  if (outcome == Outcome::Failed) return playOtherwise(row);
  return outcome == Outcome::Stopped ? outcome : play(row, from + 1);
}

// Of a list any has to hold, of a record all.
int RowPlayer::timesHeld(const Word& test) const {
  const Operands operands = script_.meaningOf(test);
  const auto held = std::ranges::count_if(operands, [&](const Operand& one) { return test.verb->holds(script_, one); });
  // All or nothing: of two wanted items with one at hand, 1 == 2 gives 0 and the row fails. An
  // empty record gives 0 == 0 and holds, whereas an empty list fails below.
  if (test.verb->takes == Takes::Items || test.verb->takes == Takes::Values) return held == std::ssize(operands);
  return repeats_ && test.verb->name == "during" ? static_cast<int>(held) : held > 0;
}

RowPlayer::Outcome RowPlayer::playWord(const Word& word) const {
  // Lifts Failed to Held, so a nested block in which no row held does not end the outer row.
  // Stopped is higher and still gets through.
  const auto goesOn = [](Outcome inner) { return std::max(inner, Outcome::Held); };
  switch (word.verb->role) {
    case Role::Deed:
      if (rehearsal_) {
        std::ranges::move(debtsOf(script_, word), std::back_inserter(rehearsal_->debts));
      } else {
        word.verb->act(script_, script_.meaningOf(word));
      }
      return Outcome::Held;
    case Role::Do:
      return playOperations(word);
    case Role::Then:
      return goesOn(playAll(word.rows));
    case Role::First:
      return goesOn(playFirst(word.rows));
    case Role::Unless:
      // The inner rows are really played, not merely asked, so a deed in them would happen. A
      // Stopped row counts as one that held.
      return playFirst(word.rows) == Outcome::Failed ? Outcome::Held : Outcome::Failed;
    case Role::Once:
      // Asking isFirstTimeAt uses up the first time, so a rehearsal must not ask, or the real run
      // would find it gone.
      return rehearsal_ || script_.isFirstTimeAt(word) ? Outcome::Held : Outcome::Failed;
    case Role::Stop:
      return Outcome::Stopped;
    default:
      // An "else" reached from the left lands here and is passed over; the words after it still
      // play.
      return Outcome::Held;
  }
}

// Searches the whole row, so the "else" is found wherever it stands. Without one the row is
// Failed, which lets playFirst try the next.
RowPlayer::Outcome RowPlayer::playOtherwise(const Row& row) const {
  const auto otherwise = std::ranges::find(row, Role::Else, [](const Word& word) { return word.verb->role; });
  return otherwise == row.end() ? Outcome::Failed : playAll(otherwise->rows);
}

// A "stop" in an operation ends only that operation.
RowPlayer::Outcome RowPlayer::playOperations(const Word& word) const {
  for (const Operand& called : script_.meaningOf(word)) {
    const Rows* rows = script_.script()->operation(called.name);
    // A rehearsal leaves out operations that exist only in code, as calling them would act, and
    // those already visited, or an operation that calls itself would recurse without end.
    if (rehearsal_ && (!rows || std::ranges::count(rehearsal_->operations, rows))) continue;
    if (rehearsal_) rehearsal_->operations.push_back(rows);
    if (rows) {
      playAll(*rows);
    } else if (!script_.object().call(called.name)) {
      logError("{} has no operation {}", script_.script()->name(), called.name);
    }
  }
  return Outcome::Held;
}

void RowPlayer::putOff(const Row& row, Rest wait) const {
  const Operands operands = script_.meaningOf(*wait);
  // Owes nothing while the popup is open: the rest is played directly, without promise.
  if (wait->verb->role == Role::Ask)
    return afterHandOver(script_, operands, [*this, &row, wait] { play(row, wait + 1); });
  const std::function<void()> goOn = promise(row, wait + 1);
  if (wait->verb->role == Role::Cutscene) return afterCutscene(script_, operands, goOn);
  script_.callLater(goOn, fromText<float>(operands.front().name).value_or(0));
}

// The rest of a row, to be played once. It is not played when its debts were paid meanwhile: he is on his way out.
std::function<void()> RowPlayer::promise(const Row& row, Rest from) const {
  Rehearsal rehearsal;
  if (debts_ == Debts::Kept) {
    // The copy carries the pointer to the local rehearsal and ends with this block. The callback
    // below copies the original, whose pointer is null, so its run acts for real. Later delays in
    // the rest are walked through as well, so debts behind a second wait are owed from the first.
    RowPlayer inThought = *this;
    inThought.rehearsal_ = &rehearsal;
    inThought.play(row, from);
  }
  for (const std::string& debt : rehearsal.debts) PlaceDebts::owe(&script_, debt);
  // The flag is shared because copies of a std::function must agree on whether the rest has been
  // played.
  return [*this, &row, from, debts = std::move(rehearsal.debts), isKept = std::make_shared<bool>()] {
    if (std::exchange(*isKept, true)) return;
    // Every debt is tried, even after one could not be taken back, and the rest plays only if all
    // could. With no debts, 0 == 0 lets it play.
    if (std::ranges::count_if(debts, &PlaceDebts::takeBack) == std::ssize(debts)) play(row, from);
  };
}

}  // namespace QuestScripts
