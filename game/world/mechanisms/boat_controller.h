#pragma once

#include "quest_runtime/messages.h"

class CraftObject;
class Particles;

// The survivor's boat: it looks as far as he has built it, can be worked on once the story allows that, and has a wake
// while it comes in.
class BoatController : public Component, public QuestRuntime::MessageListener {
 public:
  static bool CanRepairBoat();
  static void SetCanRepairBoat(bool allowed);
  void CheckCanInteractState();
  void OnMessage(const QuestRuntime::Message& message) override;

  void onCreate() override;
  void onStart() override;
  void onEnable() override { listen(this, "AllowRepair", "Boat"); }
  void onDisable() override { unlisten(this); }
  int startOrder() const override { return 1; }  // it has the last word on its looks, after its mechanisms

  Ref<Particles> effectParticles;
  Ref<CraftObject> repairCraftObject;
  Ref<Object> boatLevel1, boatLevel2, boatLevel3;

  FIELDS(effectParticles, repairCraftObject, boatLevel1, boatLevel2, boatLevel3)

 private:
  void setWake(bool foams);
};

// Marks the ATV; its mechanisms see to its looks.
class AtvController : public Component {};
