#pragma once

#include "game/core/names/quest_names.h"
#include "game/world/actions/message_actions.h"
#include "quest_runtime/messages.h"

class ClipPlayer;
class Particles;
class RepairObjectsController;
class Sound;
class TrapDamage;

// Actions that belong to one place of the story each.

// Asks for a password. The door is the business of the quests, which hear when it was right.
class PasswordDoorObject : public EventOnApplyInteraction, public QuestRuntime::MessageListener {
 public:
  void OnApply() override;
  void OnMessage(const QuestRuntime::Message& message) override;

  void onEnable() override { listen(this, QuestMessages::kPasswordConfirmed); }
  void onDisable() override { unlisten(this); }

  std::string questID;
  int dealID = 0;
  std::string password;

  FIELDS(questID, dealID, password)
};

// One of the bridges that break now and then is whole again.
class RepairBridgeOnApplayInteraction : public BaseEventOnApplyInteraction {
 public:
  void OnApply() override;

  std::vector<Ref<Object>> activateObjects;
  Ref<RepairObjectsController> Controller;

  FIELDS(activateObjects, Controller)
};

// Lets the quest go on where the home's bridge was repaired before it asked for that.
class RepairBridge_RepairCheck : public Component {
 public:
  void onStart() override;
};

// The repaired terminal comes on at once.
class AfterTerminalRepairOnApplyInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override;

  std::string QuestName;
  Ref<InteractionObject> Terminal;
  Ref<Object> DisableObject;
  Ref<Object> Exclamatory;

  FIELDS(QuestName, Terminal, DisableObject, Exclamatory)
};

// A barrier that is too much for a beginner, and stays down once it has fallen.
class WoodenBarrierOnApplayInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override;

  void onStart() override;
  int startOrder() const override { return 1; }  // after the record of its object has been read

  Ref<ClipPlayer> WoodenBarrierAnimation;
  std::string playerPrefsName = "WoodenBarrierDestroyed";
  Ref<Object> objTrigger;
  Ref<Sound> DestroySound;

  FIELDS(WoodenBarrierAnimation, playerPrefsName, objTrigger, DestroySound)

 private:
  void setState(bool isInTheWay, bool canBeUsed);
  void fall();
};

// The door of the cargo ship.
class AtTheDoorOnApplyInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override;

  Ref<Object> Exclamatory;

  FIELDS(Exclamatory)
};

// The valve that stops its gas.
class MementoMoriOnApplyInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override;

  Ref<Particles> GasCloud;
  Ref<Particles> GasStream;
  Ref<TrapDamage> Trap;

  FIELDS(GasCloud, GasStream, Trap)
};

// Its pump, when it is started and when the hold is dry.
class ToTheBottomOnApplayInteraction : public EventOnApplyInteraction {
 public:
  void OnApply() override;

  Ref<Object> Exclamatory;

  FIELDS(Exclamatory)
};

// The last step of it: the water stops, and the quest is done.
class ToTheBottomOnApplayInteraction_2 : public ToTheBottomOnApplayInteraction {
 public:
  void OnApply() override;

  Ref<Particles> Water;

  FIELDS(Water)
};

// The guard of the prison names his price.
class PrisonSecurityShowWndBehaviour : public EventOnApplyInteraction {
 public:
  void OnApply() override;
};
