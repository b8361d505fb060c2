#include "game/quests/alert_controller.h"

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/physics/collider.h"
#include "engine/scenery/particles.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/stored_value.h"
#include "game/npcs/npc_triggers.h"
#include "game/quests/quest_utilities.h"

REGISTER(AlertController)

namespace {

constexpr StoredValue<bool> kHasMetLarson{"LarsonFlagFirstMessage"};
constexpr const char* kThoseWhoGreet[] = {"Larson", "Marina", "Kelly"};

void pointOut(const Component* trader) {
  if (auto* sparkle = trader ? trader->object().findBelow<Particles>() : nullptr) sparkle->play();
}

}  // namespace

void AlertController::onAreaEnter(Collider& other) {
  if (isHero(other)) LarsonAlert();
}

void AlertController::LarsonAlert() {
  if (std::exchange(greetingShown, true) || std::ranges::count(kThoseWhoGreet, NameNPC) == 0) return;
  const bool isFirstMeeting = NameNPC == "Larson" && !kHasMetLarson.get();
  const int lines = static_cast<int>(greetingMessageArray.size());
  if (lines < (isFirstMeeting ? 1 : 2)) return;
  QuestUtilities::ShowAllert({greetingMessageArray[isFirstMeeting ? 0 : dice().below(1, lines)].raw()});
  if (!isFirstMeeting) return;
  kHasMetLarson.set(true);
  pointOut(findFirst<Corvane::Inventory::CapTrigger>());
  pointOut(findFirst<Corvane::Inventory::ScavengerTrigger>());
}
