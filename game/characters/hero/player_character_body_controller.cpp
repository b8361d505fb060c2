/*
 * Puts the figure together from worn equipment and the chosen parts of the body, and keeps that
 * choice in the saved game. The choice lives in selectedBodyPartVariant: loading fills it,
 * SelectNextBodyPartVariant changes it, GetBodyPart turns it into a look, and dress puts the looks
 * on the model. A change is shown at once but stored only by SaveBodyState.
 */
#include "game/characters/hero/player_character_body_controller.h"

#include <algorithm>
#include <set>

#include "engine/looks/model.h"
#include "engine/scenery/particles.h"
#include "game/characters/ragdoll_die.h"
#include "game/core/if_present.h"
#include "game/core/saving/json_helper.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/stored_record.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"

REGISTER(PlayerCharacterBodyController)

namespace {

constexpr Colour kGhost{0.7f, 0.9f, 1.2f, 0.35f};
constexpr float kAboveGround = 0.03f;

struct SavedBody {
  Dictionary<BodyParts, BodyPartSettings::SelectedVariant> parts;

  FIELDS(parts)
};

}  // namespace

void PlayerCharacterBodyController::onCreate() {
  // Must be found before the body is loaded, because loading ends in dress, which writes to this
  // model.
  BodyBaseVisuals = object().find<Model>();
  RagdollObject = object().find<RagdollLoader>();
  LoadSelectedBody();
}

void PlayerCharacterBodyController::dress() {
  auto& looks = BodyBaseVisuals->worn;
  looks.clear();
  std::set<BodyParts> covered;
  bool isFestive = false;
  for (EquipmentName place :
       {EquipmentName::Head, EquipmentName::Body, EquipmentName::Legs, EquipmentName::Boots, EquipmentName::Bag}) {
    const auto* item = dynamic_cast<EquippableInventoryItem*>(InventoryManager::GetCurrentEquippableItem(place, 0));
    // A broken piece is neither shown nor covers anything, so the part beneath it appears again.
    if (!item || item->IsBroken()) continue;
    // A piece that is not shown still hides the parts it uses. The prefix keeps clothes apart from
    // body parts, which share this map.
    if (item->equipVisually) looks["Worn" + textOf(place)] = item->icon();
    covered.insert(item->UsedBodyParts.begin(), item->UsedBodyParts.end());
    isFestive |= item->isFestive;
  }
  if (isFestive) covered.insert(BodyParts::Beard);
  for (const BodyPartSettings& part : PartsSettings) {
    if (!covered.contains(part.BodyPart)) looks[textOf(part.BodyPart)] = GetBodyPart(part.BodyPart);
  }
  // Without a material for the case, the model keeps the one it has.
  if (Material* skin = isFestive ? materialHelloween : materialDefault) BodyBaseVisuals->materials = {skin};
}

void PlayerCharacterBodyController::showAsGhost(bool ghost) {
  // Hidden models are tinted too, so one that is shown later matches the rest.
  for (Model* model : object().findAllBelow<Model>(Inactive::Include)) model->tint = ghost ? kGhost : Colour();
}

void PlayerCharacterBodyController::showPlan(bool shown) {
  setShown(BuildingBlueprintPosition, shown);
}

void PlayerCharacterBodyController::showReanimation(bool shown) {
  setShown(ReanimationEffectObject, shown);
}

void PlayerCharacterBodyController::leaveFootprint(bool rightFoot) {
  Particles* prints = rightFoot ? FootstepR : FootstepL;
  if (!prints) return;
  // The foot gives the place and the body the height, so a raised foot still prints just above the
  // ground. The print is laid flat and turned the way he faces.
  prints->emit({.position = prints->object().position().atHeight(object().position().y + kAboveGround),
                .angles = Vector3{90, object().rotation().euler().y, 0}});
}

// Null also for a part without variants, so whoever gets settings may rely on a first shape.
const BodyPartSettings* PlayerCharacterBodyController::GetBodyPartSettings(BodyParts part) const {
  const auto found = std::ranges::find(PartsSettings, part, &BodyPartSettings::BodyPart);
  return found == PartsSettings.end() || found->BodyPartVariants.empty() ? nullptr : &*found;
}

// A choice that names what is not there counts as the first one.
std::string PlayerCharacterBodyController::GetBodyPart(BodyParts part) const {
  const BodyPartSettings* settings = GetBodyPartSettings(part);
  if (!settings) return {};
  const auto chosen =
      selectedBodyPartVariant.contains(part) ? selectedBodyPartVariant.at(part) : BodyPartSettings::SelectedVariant();
  const auto& shapes = settings->BodyPartVariants;
  const auto& shape =
      shapes[chosen.MeshVariant >= 0 && chosen.MeshVariant < std::ssize(shapes) ? chosen.MeshVariant : 0];
  // Colour 0 is the shape's own and the others count from 1: with two repaints, 2 picks the second
  // and 3 falls back to the shape's own look.
  const bool isRepainted =
      chosen.MaterialVariant > 0 && chosen.MaterialVariant <= std::ssize(shape.BodyPartMaterialVariants);
  return isRepainted ? shape.BodyPartMaterialVariants[chosen.MaterialVariant - 1] : shape.BodyPartMesh;
}

void PlayerCharacterBodyController::SelectNextBodyPartVariant(BodyParts part) {
  const BodyPartSettings* settings = GetBodyPartSettings(part);
  if (!settings) return;
  int& chosen = selectedBodyPartVariant[part].MeshVariant;
  // Three shapes go 0, 1, 2 and back to 0; a stored number out of range also starts again at 0.
  // The chosen colour number stays.
  chosen = chosen >= 0 && chosen < std::ssize(settings->BodyPartVariants) - 1 ? chosen + 1 : 0;
  dress();
}

void PlayerCharacterBodyController::RemoveUnselectedBodyParts() {
  for (BodyPartSettings& part : PartsSettings) {
    // The chosen look, colour included, becomes the only shape. Old numbers stay valid, since
    // GetBodyPart now falls back to this one for whatever they name.
    if (!part.BodyPartVariants.empty()) part.BodyPartVariants = {{GetBodyPart(part.BodyPart), {}}};
  }
}

void PlayerCharacterBodyController::LoadSelectedBody() {
  // The key holds the body type, so each type has a record of its own, and BodyType must be set
  // before this runs.
  selectedBodyPartVariant = readRecord(saveKey(), SavedBody(), fromJson<SavedBody>).parts;
  dress();
}

void PlayerCharacterBodyController::SaveBodyState() {
  PlayerPrefsExtend::SetString(saveKey(), toJson(SavedBody{selectedBodyPartVariant}));
  PlayerPrefsExtend::Save();
}
