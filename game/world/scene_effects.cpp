/*
 * Shared helpers with which things of the world play sounds, throw particles, switch off markers,
 * speak to the player and read or raise his level. They keep no state of their own and pass each
 * call on to the object given or to a manager. Messages take two roads: tellPlayer adds a line to
 * Status, while warnPlayer shows a notice from the inventory's language database.
 */
#include "game/world/scene_effects.h"

#include "engine/animation/clip_player.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/scenery/particles.h"
#include "game/core/game_manager.h"
#include "game/core/player/audio_settings.h"
#include "game/inventory/inventory_manager.h"
#include "game/locations/map_marker.h"
#include "game/quests/belongings.h"
#include "game/ui/hud/status.h"
#include "game/world/resource_controller.h"

namespace {

constexpr int kParticlesOfAStroke = 10;
// Far enough for ears that hang above the survivor.
constexpr float kEarshot = 30;

}  // namespace

void playEffectAt(Sound* sound, Vector3 place) {
  playSoundAt(sound, place, 1, nullptr, kEarshot);
}

void routeSoundsToEffects(const Object& object) {
  if (!AudioSettings::Instance) return;
  // Inactive sources are included, so that those switched on later are routed as well.
  for (SoundSource* source : object.findAllBelow<SoundSource>(Inactive::Include)) {
    AudioSettings::Instance->SetMixerSound(source);
  }
}

void scatter(Object* effect, const Object& from, float lifeSeconds) {
  if (!effect) return;
  Object& copy = instantiate(*effect, from.position(), from.rotation());
  // The number goes to each particle system: an effect with three of them throws 30. Emitting from
  // a copy leaves the original untouched, and the copy is destroyed after lifeSeconds.
  for (Particles* particles : copy.findAllBelow<Particles>()) particles->emit(kParticlesOfAStroke);
  destroy(&copy, lifeSeconds);
}

void setPlaying(const Object* effect, bool playing) {
  if (!effect) return;
  for (Particles* particles : effect->findAllBelow<Particles>()) playing ? particles->play() : particles->stop();
}

void playClipOf(const Object* object) {
  if (auto* player = object ? object->find<ClipPlayer>() : nullptr) player->play();
}

void switchMarkersOff(const Object& object) {
  if (auto* marker = object.find<MapMarker>()) marker->hide();
  if (auto* ring = object.find<ResourceController>()) ring->SetOff();
}

void tellPlayer(std::string_view term) {
  // demandItem passes a finished sentence instead of a term, so it relies on the lookup giving
  // back what it doesn't know.
  if (Status::Instance) Status::Instance->AddQuestMessage(localisation().textOrTerm(term));
}

void tellPlayerOneOf(const std::vector<std::string>& terms) {
  const std::string term = dice().pick(terms);
  if (term.empty()) return logError("Localize is empty");
  tellPlayer(term);
}

void warnPlayer(const std::string& text) {
  InventoryManager::langDatabase().collectionFull.Show({"", "", text});
}

void warnThatBagIsFull() {
  warnPlayer(localisation().textOr("Inventory/IsFull_Inventories", "Inventories"));
}

bool demandItem(const InventoryItemBase* item) {
  // No item means that nothing is demanded, which counts as fulfilled.
  if (!item || countOnHim(static_cast<ItemName>(item->ID())) > 0) return true;
  tellPlayer(localisation().textOrTerm("EventShowMessage/Message_NeedItem") + " " + item->nameLocalize());
  return false;
}

void addExperience(int amount) {
  if (GameManager::Instance) GameManager::Instance->AddExperience(amount);
}

int survivorLevel() {
  // Without a GameManager the survivor counts as level 1, so whatever asks for level 2 or more
  // stays shut to him.
  return GameManager::Instance ? GameManager::Instance->LVL() : 1;
}
