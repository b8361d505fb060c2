#pragma once

#include "game/core/names/short_names.h"
#include "game/world/interaction/saved_interaction_object.h"
#include "game/world/interaction/timed_work.h"
#include "quest_runtime/messages.h"

class Sound;
struct Box_LocationDataSO;

// A chest, a locker, a bag: the survivor searches it once, and from then on it opens at a touch. What lies in it is
// the business of the box on the same object; this tells the quests of it, and saves it with the location.
class ContainerObject : public Saved<Box_LocationDataSO, SavedInteractionObject> {
 public:
  ContainerObject() { interactionType = InteractionType::Chest; }

  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  void BrakeInteraction() override { search_.breakOff(); }
  std::string GetInteractionIcon() const override;
  int metresAside() const override;

  void ToggleCheckedVFX(bool isShow);  // whatever bobs over it says that nobody has looked into it
  virtual void markAsSearched();
  // Its loot, or what was left in it at the last visit. It does so as it starts; whoever lays something into one that
  // has only just appeared asks for it first.
  void takeUpContents();
  bool isBeingSearched() const { return search_.isRunning(); }
  virtual void generateLoot();

  void onCreate() override;
  void onStart() override;
  void onEnable() override;
  void onDisable() override;

  bool IsCheked = false;     // searched before
  bool GenerateLoot = true;  // one that the scene has placed fills itself when the location is new
  bool ItsQuestLoot = false;
  Ref<Object> QuestHighlight;
  Ref<Sound> SoundSearch;
  std::string containerSpriteName = "radar-box";  // on the map, until it is searched
  Ref<BoxTrigger> boxTrigger;

  FIELDS(GenerateLoot, ItsQuestLoot, QuestHighlight, SoundSearch, containerSpriteName)

 protected:
  bool isUsedUp() const override;
  void write(Box_LocationDataSO& record) const override;
  void read(const Box_LocationDataSO& record) override;
  void searchOrOpen();
  bool isUnsearched() const;

 private:
  void open();
  std::vector<std::string> newsOfOpening();  // for the quests
  void lookSearched();

  TimedWork search_{*this};
  bool isSendedMessage = false;  // the quests know of its first opening
  bool looksSearched_ = false;
  bool hasContents_ = false;
};

// Opens for the first time when the survivor has given somebody the password.
class PasswordContainerObject : public ContainerObject, public QuestRuntime::MessageListener {
 public:
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  void Interact() { searchOrOpen(); }
  void OnMessage(const QuestRuntime::Message& message) override;
  void markAsSearched() override;

  void onEnable() override;
  void onDisable() override;

  std::string questID;
  int dealID = 0;
  std::string password;  // without one it is the bunker's word of the day

  FIELDS(questID, dealID, password)
};

// What a creature carries. It lies below the creature, which saves it, and can be searched once that is dead.
class MonsterLootObject : public ContainerObject {
 public:
  MonsterLootObject() { GenerateLoot = false; }

  void EnableLoot();

  void onStart() override;
  void onDisable() override;

 private:
  bool isReleased_ = false;
};
