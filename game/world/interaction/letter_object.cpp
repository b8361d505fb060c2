/*
 * Lets a note be picked up once: it goes to the journal, runs its actions and then removes its
 * object, with afterReading as the step in which a quest letter differs.
 */
#include "game/world/interaction/letter_object.h"

#include "engine/core/scene.h"
#include "game/core/names/tags.h"
#include "game/core/player/player_quests.h"
#include "game/ui/hud/status.h"
#include "quest_runtime/quest.h"

REGISTER(LetterObject)
REGISTER(LetterObjectWithQuest)

namespace {

constexpr float kSecondsUntilGone = 0.5f;
// Must stay below kSecondsUntilGoneWithQuest, so that the letter still exists when StartQuest runs
// on it.
constexpr float kSecondsUntilQuest = 0.9f;
constexpr float kSecondsUntilGoneWithQuest = 1;

}  // namespace

void LetterObject::onCreate() {
  object().setTag(Tags::kResource);
  interactionType = InteractionType::PickUp;
}

void LetterObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  if (!std::exchange(canInteract, false)) return;
  // A negative noteID keeps the note out of the journal; 0 is a valid one.
  if (Status::Instance && noteID >= 0) Status::Instance->OnNote(noteID);
  DoActionsOnApplyInteraction();
  afterReading();
}

void LetterObject::afterReading() {
  destroy(&object(), kSecondsUntilGone);
}

void LetterObjectWithQuest::afterReading() {
  callLater(this, &LetterObjectWithQuest::StartQuest, kSecondsUntilQuest);
  destroy(&object(), kSecondsUntilGoneWithQuest);
}

void LetterObjectWithQuest::StartQuest() {
  giveQuest(firstQuestt);
}
