#pragma once

#include <string>
#include <vector>

#include "game/characters/hero/player_main_character_controller.h"

class Material;
class Model;
class Particles;
class RagdollLoader;

// One part of a body, and what it can look like. The figure wears it like a piece of clothing.
struct BodyPartSettings {
  struct VisualSettings {
    std::string BodyPartMesh;                           // a look
    std::vector<std::string> BodyPartMaterialVariants;  // the same in other colours, after its own

    FIELDS(BodyPartMesh, BodyPartMaterialVariants)
  };

  struct SelectedVariant {
    int MeshVariant = 0;
    int MaterialVariant = 0;

    FIELDS(MeshVariant, MaterialVariant)
  };

  BodyParts BodyPart = BodyParts::Hair;
  std::vector<VisualSettings> BodyPartVariants;

  FIELDS(BodyPart, BodyPartVariants)
};

// The survivor's figure: where things are held, which hair and beard he has, and the clothes over all of it.
class PlayerCharacterBodyController : public Component {
 public:
  static constexpr const char* BODY_SAVE_NAME = "BodySave_";

  // Shows what he wears now, and those of his own parts that it leaves uncovered.
  void dress();
  void showAsGhost(bool ghost);
  void showPlan(bool shown);
  void showReanimation(bool shown);
  void leaveFootprint(bool rightFoot);

  std::string GetBodyPart(BodyParts part) const;  // the look that is chosen; empty for a part that he lacks
  const BodyPartSettings* GetBodyPartSettings(BodyParts part) const;
  void SelectNextBodyPartVariant(BodyParts part);
  void RemoveUnselectedBodyParts();
  void LoadSelectedBody();
  void SaveBodyState();

  void onCreate() override;

  MainCharacterBodyType BodyType = MainCharacterBodyType::Male;
  Ref<Material> materialDefault, materialHelloween;  // the second with a festive costume
  Ref<Object> WeaponMountSlotPosition;
  Ref<Object> BuildingBlueprintPosition;
  Ref<Object> ReanimationEffectObject;
  Ref<RagdollLoader> RagdollObject;
  Ref<Model> BodyBaseVisuals;
  Ref<Particles> FootstepL, FootstepR;
  std::vector<BodyPartSettings> PartsSettings;

  FIELDS(BodyType, materialDefault, materialHelloween, WeaponMountSlotPosition, BuildingBlueprintPosition,
         ReanimationEffectObject, FootstepL, FootstepR, PartsSettings)
  OPERATIONS(SelectNextBodyPartVariant, RemoveUnselectedBodyParts, LoadSelectedBody, SaveBodyState)

 private:
  std::string saveKey() const { return BODY_SAVE_NAME + textOf(BodyType); }

  Dictionary<BodyParts, BodyPartSettings::SelectedVariant> selectedBodyPartVariant;
};
