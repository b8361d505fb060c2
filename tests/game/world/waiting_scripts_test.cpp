/*
 * Runs a table of small scripted objects, one row after another, in a single game on a bare floor.
 * For each row the test writes a template, places the object away from the hero, performs the
 * deeds and compares a short string of outcomes and the messages heard with what the row expects.
 * The rows share the hero, the two quests and the spot, so the loop heals him before a row, then
 * removes the object and sends him back to the origin after it. A new case needs only a new row,
 * as long as its effects show within the time that the loop waits.
 */
#include "engine/text/strings.h"
#include "game/quests/player_quests.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/world/world_test.h"

// Small scripts that wait for their scenes. Each stands on an area, with a shown child "On" and a hidden one "Off".
// The quest "Running" is active, and "Done" has succeeded.
namespace {

struct Script {
  // The inside of a JSON object, without outer braces and without a comma at the end, because
  // setUp() puts it between the collider and the children. It may hold other keys of a template
  // too, such as "looks".
  std::string components;
  // Deeds are parted by spaces and done from left to right. An operation has to be the only deed
  // of its row, since setUp() takes the whole string for its name.
  std::string
      deed;  // some of "use", "enter", "leave", a message of the quests, or an operation with "()"; empty for none
  // Compared as one exact string, so the order counts. Empty means that the object is still there
  // with "On" shown and "Off" hidden, that the hero is unhurt, and that a thing to use can still
  // be used.
  std::string outcome;  // of "-On", "+Off", "hurt", "gone", "barred", in that order
  // Written as MessageNotes puts it together, "name:parameter:value", and expected exactly once.
  // Rows may leave it out because it is the last field and has a default; then they claim nothing
  // about what is sent.
  std::string message = "";
};

// Gives an object something to use when the script under test is not itself an interaction. It
// ends in a comma, so another component has to follow.
const std::string kUsed = R"("UseInteractionObject": {}, )";
// Goes inside the braces of a component, hence no comma at either end. Both strings must stay
// above kScripts, which joins them into its rows while it is being initialised.
const std::string kWreck = R"("ObjectsNormal": ["On"], "ObjectsExploded": ["Off"])";

// To read a row: LetterSpawner gets the message "Post" and must then show its hidden child,
// "+Off". Where a script depends on a quest, a row with "Running" and one with "Done" often show
// both sides, such as "" and "gone" for EventObject.
const Script kScripts[] = {
    // What burns and blows up
    {R"("KarstCaveExplodeObject": { "ObjectsNormal": ["On"] })", "use", "-On barred", "KarstCaveRock:Exploded"},
    {R"("BurnBodyObject": { "explodeCollider": "Off" })", "use", "+Off barred", "Body:Burnt"},
    {R"("BurnEnemyObject": { "friendState": "dead", "message": "Bob" })", "use", "gone", "Bob_Burnt"},
    {R"("BurnEnemyObject": { "gasTrigger": "Off" })", "FriendGrave_FriendsKilled:True", "+Off barred"},
    {R"("RoadblockExplodeObject": { )" + kWreck + "}", "use", "-On +Off barred", "RoadBlockExploded"},
    {R"("CarExplodeInteractionObject": { "questName": "Q", "ObjectName": "Van", "explodeDelay": 1, )" + kWreck + "}",
     "use", "-On +Off barred", "CarExploded:Q:Van"},
    {R"("ExplosionTrapController": { "message": "Mine", "ObjectsNormal": ["On"] })", "ExplodeTrap()", "-On",
     "Mine:Exploded"},
    {R"("KarstCaveExplodeDamage": {})", "enter", "hurt gone"},
    {R"("CarExplodeDamage": {})", "", "gone"},
    {R"("BurnBodyObject": {}, "TriggerNeedGasCanister": {})", "enter", "barred"},
    // Hazards and ways
    {R"("SmokeHarm": {}, "SmokeEmissionTrigger": {})", "enter", "hurt"},
    {R"("StakesDamage": {})", "ApplayDamage()", "hurt"},
    {R"("LazerTrigger": { "lazer": "Off" })", "enter", "+Off"},
    {R"("TimeLizerController": { "Lazer": "On", "tTrapDisabled": 9 })", "", "-On"},
    {R"("ColliderObjectHide": { "HideObject": "On" })", "enter", "-On"},
    {R"("ColliderObjectHideNew": { "HideObject": "Off", "Check": 1 })", "enter", "+Off"},
    {R"("SetActiveObjectOnTrigger": { "objects": ["Off"] })", "enter", "+Off"},
    {R"("SetPortalActiveTrigger": { "portal": "Off" })", "enter", "+Off"},
    {R"("DoorObject": { "uniqueName": "door" }, "OpenDoorTrigger": {})", "", "barred"},
    {R"("DoorObject": { "uniqueName": "door" }, "OpenDoorTrigger": {})", "enter", ""},
    {R"("DoorObjectUnableToFixAfterPassing": { "hiddenRoomObjects": ["On"] })", "use enter leave", "-On"},
    {R"("InteractionPrefab": {})", "use", "barred"},
    {R"("DefaultInteractionObject": {}, "TerminalLvlRestriction": { "LvlRequired": 30 })", "", "barred"},
    {R"("LocationRockInit": { "Rocks": "On", "ExitLocation": "Off" })", "", "-On +Off"},
    // What is done for a quest
    {R"("BurialPlaceInteractionObject": { "garbage": "On", "tombstone": "Off", "questName": "Q", "ObjectName": "Grave" })",
     "use", "-On +Off barred", "FinishedQuestObjectIteraction:Q:Grave"},
    {R"("PickUpQuestObject": { "qusetPrefabName": "Ring", "pickUpQuestItems": [{ "pickupItem": "Resources_Rope" }] })",
     "use", "gone", "Loot:Ring"},
    {R"("QuestFootprintStepsObject": { "footStepMark": "Script" }, "FootStepMark": { "messageStr": "Trail" })", "use",
     "", "Trail"},
    {kUsed + R"("DeactiveObjectOnApplyInteraction": { "deactiveObjects": ["On"] })", "use", "-On barred"},
    {kUsed + R"("SendMessageWithDelayOnApplyInteraction": { "delay": 2, "sendMessages": ["Late"] })", "use", "barred",
     "Late"},
    {kUsed + R"("SimpleNpcInteractionObject": { "npcId": "Ann" })", "use", "barred", "NPC_PLAYER_INTERACTED:Ann"},
    {kUsed + R"("NPC_EventObject": { "questID": "Running", "npcName": "Ann" })", "use", "",
     "PostStartInteraction:Running:Ann"},
    {kUsed + R"("RepairBridgeOnApplayInteraction": { "activateObjects": ["Off"], "deactiveObjects": ["On"] })", "use",
     "-On +Off barred"},
    {kUsed + R"("AfterTerminalRepairOnApplyInteraction": { "QuestName": "Q", "DisableObject": "On" })", "use",
     "-On barred", "Q:Done"},
    {kUsed + R"("AtTheDoorOnApplyInteraction": { "Exclamatory": "On" })", "use", "-On barred"},
    {kUsed + R"("ToTheBottomOnApplayInteraction": { "Exclamatory": "On" })", "use", "-On barred",
     "ToTheBottom:StartPump"},
    {kUsed + R"("ToTheBottomOnApplayInteraction_2": {})", "use", "barred", "ToTheBottom:Done"},
    {kUsed + R"("MementoMoriOnApplyInteraction": { "Trap": "Script" }, "TrapDamage": { "DamagePlayer": true })",
     "use enter", "barred"},
    {kUsed + R"("WoodenBarrierOnApplayInteraction": { "objTrigger": "On" })", "", "-On barred"},
    {R"("PasswordDoorObject": { "questID": "Q", "dealID": 2 })", "NpcPasswordConfirm:Q:2", "", "PasswordDoorWasOpened"},
    // What follows the quests
    {R"("EventObject": { "questID": "Running" })", "", ""},
    {R"("EventObject": { "questID": "Done" })", "", "gone"},
    {R"("DestroyerGameObject": { "QuestID": "Running" })", "", ""},
    {R"("DestroyerGameObject": { "QuestID": "Done" })", "", "gone"},
    {R"("StationTurrelController": { "QuestID": "Running", "Turrels": "Off" })", "", ""},
    {R"("StationTurrelController": { "QuestID": "Done", "Turrels": "Off" })", "", "+Off"},
    {R"("ChiefWivesQuestController": { "questsShepherd": ["quests/Running"], "ChiefWive": "On" })", "", "-On"},
    {R"("ShepherdSpawner": { "questsShepherd": ["quests/Done"], "Shepherd": "Off" })", "", "gone"},
    {R"("HomeMobsController": { "QuestID": "Running", "QuestNode": "Wait", "QuestMessageSecond": "Quiet" })", "", "",
     "Quiet"},
    {R"("SealedChestDestroyer": { "QuestMessage": "One", "SecondQuestMessage": "Two" })", "Two", "gone"},
    {R"("LetterSpawner": { "QuestMessage": "Post", "letter": "Off" })", "Post", "+Off"},
    {R"("SurvivorSpawner": { "QuestMessage": "Come", "trigger": "Off" })", "Come", "+Off"},
    {R"("MadScientistHelper": { "StandartDoor": "On", "EventDoor": "Off", "Terminal": "Off" })",
     "Event_MadScientist:EnableTerminal", "-On +Off"},
    {R"("BunkerBubbleComputer": { "Bubble": "Notices/Faded" })", "enter", "gone"},
    {R"("HomePierController": { "peirLevel0Triger": "On" })", "", "-On"},
    {R"("RaiderCampSwitcher": { "camps": ["On"] })", "", "-On"},
    // Effects
    {R"("EffectTime": { "disableGo": "On" })", "StartTimer(1)", "-On"},
    {R"("SwayEffect": { "SwayEffectObject": "Off" })", "StartSwayEffect()", "+Off"},
    {R"("WoodHoleLitEffect": { "woodHoleLitEffect": ["Off"] })", "StartWoodHoleLitEffect()", "+Off"},
    {R"("BuildingDestroyingController": {})", "ShowDestroyedModel()", "gone"},
    {R"("looks": "crate", "RaidBuildingDissolveHelperBehaviour": { "timeToDissolve": 0.5 })", "", "gone"},
    {R"("looks": "crate", "DissolveEnemyHelper": { "timeToDissolve": 0.5 }, "DissolveTimelineMobs": { "dissolveTimeline": "Script" })",
     "", "gone"},
    // The beams kill, so they come last.
    {R"("LazerHandler": { "showTimeLazer": 9 }, "QuestGraphMessageEvent": { "messageText": "Go", "onMessage": "ShowLazarBeams" },
        "Animator": { "machine": "animations/world/lazer" })",
     "Go enter", "hurt"},
};

class WaitingScripts : public WorldTest {
 protected:
  // About 14 metres from the origin, where the hero waits, so he is well outside the area of
  // radius 1 until a deed brings him in.
  static constexpr Vector3 kSpot{10, 0, 10};

  Object& setUp(const Script& script) {
    // The place in the table makes the name unique, so no row loads the template of another. This
    // works only for a reference into kScripts itself, not for a copy of a row.
    const std::string path = "Script" + std::to_string(&script - kScripts);
    // "ExplodeTrap()" becomes "ExplodeTrap", while "StartTimer(1)" keeps its brackets and its
    // argument, as only an empty pair is removed.
    const std::string call = contains(script.deed, "(") ? replaced(script.deed, "()", "") : "";
    // Doubled braces are literal ones for fmt; those within the components need no doubling, as
    // they come in as an argument. For an operation a further child, "Caller", is added, which
    // calls it by name when the message "Call" arrives.
    content(
        "templates/" + path + ".json",
        fmt::format(R"({{ "name": "Script", "SphereCollider": {{ "isArea": true, "radius": 1 }}, {},
      "children": [{{ "name": "On" }}, {{ "name": "Off", "active": false }}, {{ "name": "Beams" }}{}] }})",
                    script.components,
                    call.empty()
                        ? ""
                        : R"(, { "name": "Caller", "QuestGraphMessageEvent": { "messageText": "Call", "onMessage": ")" +
                              call + "\" } }"));
    return instantiate(*loadTemplate(path), kSpot, {});
  }

  // A "use" needs an InteractionObject among the components, for the result of the search is
  // dereferenced unchecked. It is one stroke without a tool, followed by 1.1 seconds, so that a
  // later deed finds its effects under way.
  void perform(const std::string& deed, Object& object) {
    if (deed == "use") {
      apply(*object.find<InteractionObject>());
      return advance(1.1);
    }
    if (deed == "enter" || deed == "leave") return stepTo(deed == "enter" ? kSpot : Vector3());
    // An operation is reached by way of "Call" and the "Caller" child, so the test need not know
    // the type of the component. Any other word is itself the message.
    tellQuests(&hero(), contains(deed, "(") ? "Call" : deed);
  }

  // Builds the string in the fixed order that the rows use. Each part starts with a space, and the
  // trimming at the end takes off the first one.
  static std::string outcomeOf(const Object* object, bool isHurt) {
    // Destroyed and merely switched off both count as "gone". The children and the interaction are
    // then not looked at, so only "hurt" can stand beside it.
    const bool isThere = object && object->active();
    const auto* thing = isThere ? object->find<InteractionObject>() : nullptr;
    std::string outcome;
    if (isThere && !object->child("On")->active()) outcome += " -On";
    if (isThere && object->child("Off")->active()) outcome += " +Off";
    if (isHurt) outcome += " hurt";
    if (!isThere) outcome += " gone";
    if (thing && !thing->canInteract) outcome += " barred";
    return std::string(trimmed(outcome));
  }
};

TEST_F(WaitingScripts, EachDoesItsOneThing) {
  // Its only node waits on a condition, which keeps the quest active. The id "Wait" is also named
  // by the HomeMobsController row, so the two change together.
  content("quests/Running.json", R"({ "nodes": [{ "id": "Wait", "next": [], "conditions": [{ "Manual": {} }] }] })");
  // The first node is already the end, so giving the quest is enough to make it succeed.
  content("quests/Done.json", R"({ "nodes": [{ "id": "End", "ends": "successful" }] })");
  beginWith();
  // Both quests are given before the first row, because several scripts look at their state
  // without any deed.
  for (const char* quest : {"Running", "Done"}) giveQuest(QuestRuntime::findQuest(quest));
  PlayerPrefsExtend::SetInt("RoadBlockNotExploded", 1);

  for (const Script& script : kScripts) {
    SCOPED_TRACE(script.components);
    // "hurt" is read as health below 100, so harm from the row before must not be carried over.
    hero().SetHealth(100);
    // The ear has to listen before the object exists, since some scripts speak without a deed, as
    // the one that sends "Quiet". It listens for the part before the first colon: "KarstCaveRock"
    // for "KarstCaveRock:Exploded", and all of "Late", which has none.
    const Texts& heard =
        overhear({script.message.empty() ? "Nothing" : script.message.substr(0, script.message.find(':'))});
    // A Ref turns empty when its object is destroyed, which the checks below rely on. The deeds
    // dereference it, so only the last deed of a row may destroy the object.
    const Ref<Object> object = &setUp(script);
    // Four frames of 1/64 second, as three make only 0.046875; the scripts get to start before the
    // first deed.
    advance(0.05);
    for (const auto& deed : split(script.deed, " "))
      if (!deed.empty()) perform(std::string(deed), *object);
    // Long enough for the delays in the table: a message due 2 seconds after a use comes in time,
    // as 1.1 + 3 = 4.1 seconds have passed.
    advance(3);
    EXPECT_EQ(outcomeOf(object, hero().Health < 100), script.outcome);
    EXPECT_EQ(heard, script.message.empty() ? Texts{} : Texts{script.message});
    // An object that was only switched off still exists and is removed here as well.
    if (object) destroy(object);
    // Left standing on the spot, he would already be inside the area of the next object, and rows
    // without "enter" would be touched by him too.
    stepTo({});
  }
}

}  // namespace
