#pragma once

#include "game/world/interaction/saved_interaction_object.h"

class Animator;
class ContainerObject;
class Sound;

// The chain or the boards that keep a container shut. It gives way to the right tool, and then the container opens.
class SealedContainerObject : public SavedInteractionObject {
 public:
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  std::optional<std::string> CreateSaveState() const override;
  void ApplyHit(int damage);
  void Unseal();

  void onCreate() override;
  void onStart() override;

  Ref<ContainerObject> SealedChest;
  Ref<Object> DestroySealObject;  // what is seen of the seal
  Ref<Animator> UnsealAnimator;
  int HitCount = 5;  // what is left of it
  int Exp = 10;      // for each stroke
  Ref<Object> ParticleHit;
  int ParticleDuration = 1;
  Ref<Sound> SoundHit;
  Ref<Sound> SoundDestruct;
  bool isSealed = true;

  FIELDS(SealedChest, DestroySealObject, UnsealAnimator, HitCount, Exp, ParticleHit, ParticleDuration, SoundHit,
         SoundDestruct, isSealed)

 protected:
  void restore(const std::string& dataJson) override;

 private:
  bool savesTheChest() const;
  void lookUnsealed();
};
