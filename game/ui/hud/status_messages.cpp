/*
 * Brings texts to the player by three ways. The status line takes entries from StateHeroList one
 * at a time, in stepStatusLine, which holds back while an alert or the inventory is open. The two
 * feeds, items_ and experience_, collect texts in a waiting list and hand them to a fixed set of
 * floating lines in Feed::step. Hints are shown at once and hidden by a delayed call. Both step
 * methods count their own timers down, so they need calling in each frame.
 */
#include "engine/animation/animator.h"
#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/ui/hud/needs.h"
#include "game/ui/hud/status.h"
#include "game/ui/world/floating_text.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"

// What the HUD tells the player: the status line, the two feeds and the hints.

namespace {

constexpr float kQuestMessageSeconds = 4;
constexpr float kSecondsToRead = 2;
constexpr float kWidestMessage = 860;
constexpr float kRoomBesideWords = 64;
constexpr float kSilenceSeconds = 5;
constexpr double kSecondsBetweenTaunts = 60;
constexpr int kLinesOfFeed = 10;
constexpr double kHintSeconds = 30;

Animator& lineOf(const Component& text) {
  return *text.object().findAbove<Animator>(Inactive::Include);
}

// Call it after the text is set, as the width is taken from the words: 300 gives a plate of 364,
// and 900 stops at 860.
void fitPlate(const Label& words) {
  needRectangle(*words.object().parent()).setWidth(std::min(words.wantedWidth() + kRoomBesideWords, kWidestMessage));
}

}  // namespace

void Status::AddQuestMessage(const std::string& message) {
  if (message.empty()) return;
  // Replaces the whole list: a quest message goes before needs that are waiting, and an older
  // message not yet shown is lost.
  StateHeroList = {{StateHeroEnum::Quest, message}};
  // With the timer at 0 the next step falls below zero and may show the message right away.
  StateHeroTimer = 0;
  lineOf(*StateHeroText).rebind();
}

void Status::AddZombyMessage(const std::string& message) {
  // A taunt that comes within 60 seconds of the last is dropped, not kept for later.
  if ((trustedUtcNow() - lastMsgTime).totalSeconds() <= kSecondsBetweenTaunts) return;
  AddQuestMessage(message);
  lastMsgTime = trustedUtcNow();
}

void Status::stepStatusLine() {
  // With nothing waiting and nothing on show the rest of the step is spared.
  if (StateHeroList.empty() && StateHeroTimer <= 0) return;
  const bool somebodyTalks = QuestRuntime::QuestSettings::current().alerts().isVisible();
  // Comes before the timer is lowered, because fallSilent judges by the time left how long the
  // message has been up.
  if (somebodyTalks) fallSilent();
  StateHeroTimer -= time().delta();
  // The returns from here on leave the entry in the list, so it is only put off.
  if (StateHeroTimer >= 0 || StateHeroList.empty() || !StateHeroText->isRunning()) return;
  if (Framework::General::UI::isOpen<InventoryWindow>()) return;
  if (somebodyTalks) return;

  const StateHero entry = StateHeroList.front();
  StateHeroList.erase(StateHeroList.begin());
  // Remembers quest texts only; a need clears it, so fallSilent has nothing to repeat.
  said_ = entry.state == StateHeroEnum::Quest ? entry.text : "";
  switch (entry.state) {
    case StateHeroEnum::Quest:
      QuestMessageText->setParameter("value", localisation().textOrTerm(entry.text));
      fitPlate(*QuestMessageText->object().find<Label>());
      lineOf(*QuestMessageText).setTrigger("show");
      StateHeroTimer = kQuestMessageSeconds;
      break;
    case StateHeroEnum::Hungry:
      // Asked again because he may have eaten since the entry was made. Then nothing is shown, the
      // timer stays below zero and the next entry gets its turn in the next step.
      if (isUrgent(GameManager::Instance->hunger())) showNeed(SpriteHeroHungry, termOfNeed(entry.state));
      break;
    case StateHeroEnum::Thirsty:
      if (isUrgent(GameManager::Instance->water())) showNeed(SpriteHeroThirsty, termOfNeed(entry.state));
      break;
    case StateHeroEnum::None:
      StateHeroTimer = kSilenceSeconds;
  }
}

// One speaks at a time. What nobody could have read by then is said again after the talk.
void Status::fallSilent() {
  if (said_.empty()) return;
  // The timer runs down from 4, so more than 2 left means less than 2 seconds on show. With 3.1
  // left it was up for 0.9 and is queued again.
  if (StateHeroTimer > kQuestMessageSeconds - kSecondsToRead) AddQuestMessage(said_);
  StateHeroTimer = 0;
  lineOf(*QuestMessageText).rebind();
  said_.clear();
}

void Status::showNeed(const std::string& icon, const char* term) {
  StateHeroIcon->setSprite(icon);
  StateHeroText->setTerm(term);
  lineOf(*StateHeroText).setTrigger("show");
  StateHeroTimer = StateHeroTimeDef;
}

void Status::AddMessage(const std::string& message) {
  items_.waiting.push_back(message);
}

void Status::AddItemInfo(const std::string& itemName, uint32_t itemCount) {
  AddMessage("+" + toText(itemCount) + " " + itemName);
}

void Status::AddExpInfo(int AddEXP) {
  experience_.waiting.push_back("+" + toText(AddEXP) + " " + localisation().textOr("Hud/Experience", "EXP"));
}

// Makes the lines once and inactive; step reuses them, so messages create no new objects.
void Status::Feed::makeLines(Object* line, Object* root) {
  for (int made = 0; made < kLinesOfFeed; ++made) {
    Object& copy = instantiate(*line, root);
    copy.setActive(false);
    lines.emplace_back(copy.find<FloatingTextMy>());
  }
}

void Status::Feed::step() {
  if (waiting.empty() && timer <= 0) return;
  timer -= time().delta();
  // A text leaves the list only when a line is free. Otherwise it stays in front and is tried
  // again in the next step.
  FloatingTextMy* line = timer < 0 && !waiting.empty() ? firstFree(lines) : nullptr;
  if (!line) return;
  line->object().setActive(true);
  line->SetText(waiting.front(), true, true);
  waiting.erase(waiting.begin());
  // Keeps lines that follow each other apart, so they don't start on top of one another.
  timer = pause;
}

void Status::showHint(Object* hint, const char* hiding) {
  setShown(hint, true);
  // insert reports true only for a name not yet in the set, so showing a hint again does not start
  // a second countdown.
  if (hintsArmed_.insert(hiding).second) callLater(hiding, kHintSeconds);
}

// Hiding also stores that the hint was seen, whoever asked for it.
void Status::hideHint(Object* hint, const StoredValue<bool>& seen) {
  setShown(hint, false);
  seen.set(true);
}
