/*
 * Chooses what a wounded quest giver says and reports what the hero carries. A talk starts in
 * ApplyInteraction(), which opens the dialogue, runs the interaction's own actions and then has
 * CheckQuestConditions() send the news to the quests. Once his quest has succeeded, he is put back
 * into his cured pose on start.
 */
#include "game/quest_scenes/fellow_in_misery.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "game/core/player/player_quests.h"
#include "game/inventory/items/item_name.h"
#include "game/quests/belongings.h"

REGISTER(QuestGiverFellowInMisery)
REGISTER(FellowInMiseryInteraction)

namespace {

constexpr const char* kQuestThatCuresHim = "Side_1_SomeoneElse";

// What he can see in the survivor's hands.
const struct {
  const char* news;
  std::vector<ItemName> things;
} kBrought[] = {{"FirstAidKit", {ItemName::Heal_FirstAidKit}},
                {"WithWater", {ItemName::Food_WaterBottle}},
                {"BandagesAndBamboo", {ItemName::Heal_Bandages, ItemName::Resources_Bamboo}}};

}  // namespace

void QuestGiverFellowInMisery::onStart() {
  QuestGiver::onStart();
  start(restorePose());
}

Routine QuestGiverFellowInMisery::restorePose() {
  co_await nextFrame();
  sortQuests();
  // The animator does not remember the cure, so the flag and the state are set anew from the
  // quest's result.
  if (!isQuestSuccessful(kQuestThatCuresHim)) co_return;
  if (auto* animator = object().findBelow<Animator>()) {
    animator->setFlag("FindAlcohol", true);
    animator->play("Idle_Hero_01");
  }
}

void QuestGiverFellowInMisery::showMostRelevant() {
  // One running and one offered quest already make two, and the player gets the list. Past this
  // line there is at most one of both together.
  if (active().size() + offered().size() >= 2) return showList();
  if (!active().empty()) return;
  if (!offered().empty()) return selectQuest(*offered().front());
  if (!notOffered().empty()) return showUnmet();
  if (completedDialogue == QuestRuntime::CompletedDialogue::Shown) showCompleted();
}

void QuestGiverFellowInMisery::CheckQuestConditions() {
  for (const auto& [news, things] : kBrought) {
    // All things of a row are needed: bandages without bamboo bring no "BandagesAndBamboo".
    // Several rows can match in one talk, and each sends its own message.
    if (std::ranges::all_of(things, [](ItemName thing) { return countOnHim(thing) > 0; }))
      tellQuests(this, std::string("HeroGoneToFellowInMisery:") + news);
  }
}

FellowInMiseryInteraction::FellowInMiseryInteraction() {
  interactionType = InteractionType::None;
  InteractionTypeIcon = InteractionTypeIcons::Dialoge_Talk;
}

void FellowInMiseryInteraction::onCreate() {
  questGiver = object().find<QuestGiverFellowInMisery>();
  setUseRange(MaximumInteractionDistance * kTalkingRange);
}

void FellowInMiseryInteraction::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  // Set before the early return, so that talking costs no tool its durability even without a quest
  // giver.
  instrumentDurabilityLoss = 0;
  if (!questGiver) return;
  questGiver->openDialogue();
  DoActionsOnApplyInteraction();
  questGiver->CheckQuestConditions();
}
