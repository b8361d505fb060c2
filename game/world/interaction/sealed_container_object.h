#pragma once

#include "game/world/interaction/saved_interaction_object.h"

class Animator;
class ContainerObject;
class Sound;
struct SealedContainer_DataSO;

// The chain or the boards that keep a container shut. It gives way to the right tool, and then the container opens.
class SealedContainerObject : public Saved<SealedContainer_DataSO, SavedInteractionObject> {
 public:
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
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
  bool isUsedUp() const override;
  void write(SealedContainer_DataSO& record) const override;
  void read(const SealedContainer_DataSO& record) override;

 private:
  bool savesTheChest() const;
  void lookUnsealed();
};
