/*
 * Cuts limbs off an enemy's model and sends them flying as objects of their own. The controller
 * picks the parts that are due by lost health, by death or as the head; PartOfEnemy::Dismember()
 * takes the joint from the figure, builds the limb and pushes it, and the component on the limb
 * brakes its spin and may leave blood. isActive marks a part as dealt with, and both ways of
 * picking skip such parts.
 */
#include "game/characters/enemies/dismember_enemy_controller.h"

#include "engine/content/content.h"
#include "engine/core/clock.h"
#include "engine/core/layers.h"
#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "game/core/game_manager.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_name.h"

REGISTER(DismemberEnemyController)
REGISTER(DismembersPart)

namespace {

constexpr Vector3 kHeadPush{0, 100, -35};
constexpr Vector3 kHeadSpin{-35, 0, 0};

constexpr float kTimeFade = 10;
constexpr float kDrag = 0.3f;
constexpr float kStartAngularDrag = 0.4f;
constexpr float kAngularDragPerSecond = 0.8f;
constexpr float kSecondsUntilBlood = 0.5f;
constexpr float kTimeLifeBlood = 7;
constexpr float kHeightBlood = 1;

// The limb as a thing of its own, where the figure had it a moment ago.
Object& cutOff(Model& figure, const std::string& joint) {
  const Matrix place = figure.object().toWorld() * figure.jointPlacement(joint);
  Object& limb = createObject(joint, GameManager::GetParentOfTag("PartsOfEnemy"));
  limb.setLayer(static_cast<int>(Layer::HiddenFromRays));
  limb.setPosition(place.position());
  limb.setRotation(place.rotation());
  limb.setLocalScale(figure.object().worldScale());

  auto& model = limb.add<Model>();
  model.look = figure.look;
  model.tint = figure.tint;
  model.materials = figure.materials;
  // The list is taken over before this joint is added to the figure's own, or the limb would count
  // itself as lost. What was cut off earlier stays missing: an arm does not get back a hand it had
  // lost.
  model.lost = figure.lost;
  model.limb = joint;
  figure.lost.push_back(joint);

  auto& box = limb.add<BoxCollider>();
  // Asked only after the look, the lost joints and the limb are set, since the box has to fit this
  // limb alone.
  const Bounds bounds = model.limbBounds();
  box.centre = bounds.centre;
  box.size = bounds.size();
  return limb;
}

}  // namespace

void PartOfEnemy::Dismember(Object& enemy, bool withBleeding) {
  // Set before the joint is looked for, so a part the figure does not have is not tried again at
  // each hit.
  isActive = true;
  auto* figure = enemy.findBelow<Model>(Inactive::Include);
  if (!figure || !figure->hasJoint(name)) return;

  Object& limb = cutOff(*figure, name);
  limb.add<DismembersPart>().withBleeding = withBleeding;
  auto& body = limb.add<Body>();
  body.drag = kDrag;
  body.angularDrag = kStartAngularDrag;
  // Only the enemy's turn about the upright axis counts, so the push goes the same way relative to
  // him even if he is tipped over.
  const Rotation heading = Rotation::about(kUp, enemy.rotation().euler().y);
  // Multiplied by the mass, so that heavy and light limbs gain the same speed from the same
  // setting.
  body.addForce(heading * forcePushOnRagdoll * body.mass);
  body.addTorque(heading * torquePushOnRagdoll * body.mass);
}

bool DismemberEnemyController::CanWeaponDismembering() {
  const auto* weapon = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon, 0);
  return weapon && weapon->cutsOffLimbs;
}

float DismemberEnemyController::GetPercentHP(int takenDamage, int maxHP) {
  // Damage of 30 out of 120 leaves 75. No damage answers 100 without a division, even if maxHP is
  // 0.
  return takenDamage == 0 ? 100 : 100 - static_cast<float>(takenDamage) * 100 / static_cast<float>(maxHP);
}

void DismemberEnemyController::DismemberParts(int takenDamage, int maxHP, bool withBleeding, bool isDied) {
  if (!isEnabled()) return;
  const float left = GetPercentHP(takenDamage, maxHP);
  for (PartOfEnemy& part : parts) {
    // A part set to 50 is due once 50 percent or less is left; one with activeOnDie is due at
    // death whatever its limit.
    const bool isDue = part.activeOnPercentHP >= left || (isDied && part.activeOnDie);
    if (isDue && !part.isActive) part.Dismember(object(), withBleeding);
  }
}

void DismemberEnemyController::DismemberHead() {
  if (!isEnabled()) return;
  for (PartOfEnemy& part : parts) {
    if (!part.isHead || part.isActive) continue;
    // The head's own settings are overwritten, so it flies off the same way for every enemy.
    part.forcePushOnRagdoll = kHeadPush;
    part.torquePushOnRagdoll = kHeadSpin;
    part.Dismember(object(), WITH_BLEEDING);
  }
}

Body* DismembersPart::GetMainRigidbody() const {
  return object().find<Body>();
}

void DismembersPart::onStart() {
  if (withBleeding) start(RunningBlood());
  destroy(this, kTimeFade);
}

void DismembersPart::onLateFrame() {
  // The spin drag grows by time and not by frames: from 0.4 it reaches 2 after two seconds, so a
  // rolling limb comes to rest.
  if (Body* body = GetMainRigidbody()) body->angularDrag += time().delta() * kAngularDragPerSecond;
}

void DismembersPart::DestroyPartsRagdoll() {
  // Without body and collider the limb stays lying where it is and nothing can knock against it.
  destroy(GetMainRigidbody());
  destroy(object().find<Collider>());
}

Routine DismembersPart::RunningBlood() {
  Object* blood = loadTemplate("Blood");
  if (!blood) co_return;
  co_await seconds(kSecondsUntilBlood);
  // The place is read after the wait, so the blood appears where the limb has got to, at a fixed
  // height, and goes after seven seconds.
  destroy(&instantiate(*blood, object().position().atHeight(kHeightBlood), {}), kTimeLifeBlood);
}
