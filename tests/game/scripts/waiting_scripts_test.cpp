/*
 * Tests many small scripts for interactions, traps, quests and effects. The greater part are rows
 * of one table, which EachDoesItsOneThing takes through the same steps in one scene: setUp builds
 * the object, perform does the deeds, and outcomeOf puts what can be seen into a few words for
 * comparison. The rows share the hero, the quests and the stored values, so the loop has to clear
 * up after each row. Scripts that need several objects, a change of place or exact timing have
 * tests of their own after the table.
 */
#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/scenery/camera.h"
#include "engine/scenery/light.h"
#include "engine/scenery/material.h"
#include "engine/scenery/particles.h"
#include "engine/scenery/visual.h"
#include "engine/text/strings.h"
#include "engine/widgets/image.h"
#include "engine/widgets/rectangle.h"
#include "game/building/building_assistant.h"
#include "game/building/model/building_model.h"
#include "game/characters/camera/camera_controller.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/place_saving/saver_loader_object_base.h"
#include "game/core/player/player_quests.h"
#include "game/environment/environment_controller.h"
#include "game/environment/weather_type.h"
#include "game/locations/location_manager.h"
#include "game/locations/location_settings.h"
#include "game/tutorials/bunker_glass_container_controller.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "tests/game/world/world_test.h"

// Small scripts that wait for their scenes. Each stands on an area, with a shown child "On" and a hidden one "Off".
// The quest "Running" is active, and "Done" has succeeded.
namespace {

// One row of the table. The last two fields have defaults, so a row can end after its outcome when
// there is no message and nothing else to check.
struct Script {
  // The inside of a JSON object without its outer braces, as setUp puts it among the object's
  // other components. It must not end in a comma.
  std::string components;
  // The deeds are split at spaces and done in order. An operation has to be the whole deed of its
  // row, because setUp makes one single call out of the entire text.
  std::string
      deed;  // some of "use", "enter", "leave", a message of the quests, or an operation with "()"; empty for none
  // Compared as text, so both words and order must match. Empty means that the object is still
  // there with On shown and Off hidden, that the hero is unhurt, and that an interaction, if there
  // is one, can still be used.
  std::string outcome;  // of "-On", "+Off", "hurt", "gone", "barred", in that order
  // The full text that must be heard exactly once. The part before its first colon is what the
  // test listens for.
  std::string message = "";
  // Needs the object to be alive: a row that has this function fails if its object has been
  // destroyed.
  std::function<bool(Object&)> holds = nullptr;  // what else is to be so afterwards
};

// About 14 from the origin, where the hero waits between rows. The area has a radius of 1, so he
// is outside until he steps there.
constexpr Vector3 kSpot{10, 0, 10};

// Asks for the flag and not for a state, as the door's machine has just one state and the flag is
// all that a script can change.
bool doorIsOpen(Object& door) {
  return door.find<Animator>()->flag("OpenDoor");
}
bool smokes(Object& pipe) {
  return pipe.find<Particles>()->isPlaying();
}
bool isHeard(Object& thing) {
  return thing.find<SoundSource>()->isPlaying();
}
// The object goes unused. It is there so that the function fits the holds field.
bool isTalkShown(Object&) {
  return QuestRuntime::QuestSettings::current().alerts().isVisible();
}
// A new child is appended after those from setUp, so the last one is looked at. Just the beginning
// of the name is compared, since a copy can carry an ending, as in Chest(Clone).
bool hasNewChild(Object& object) {
  return object.children().back()->name().starts_with("Made");
}
bool holdsRope(Object& box) {
  return box.find<BoxTrigger>()->ExistItem(static_cast<uint32_t>(ItemName::Resources_Rope));
}

// Now, or lately.
auto says(std::string words) {
  // The words are captured by value, because the function is kept in the table long after this
  // call has returned.
  return [words](Object&) {
    // Hidden labels count too, so a message that has already faded by the end of the row is still
    // found.
    return std::ranges::any_of(findEvery<Label>(Inactive::Include),
                               [&](Label* label) { return contains(label->text(), words); });
  };
}

// Pieces of JSON that several rows share. Those that end in a comma must be followed by another
// component, while kWreck has none and closes the fields of its component.
const std::string kUsed = R"("UseInteractionObject": {}, )";
const std::string kWreck = R"("ObjectsNormal": ["On"], "ObjectsExploded": ["Off"])";

const std::string kDoor = R"("Animator": { "machine": "animations/Door" }, )";
// It does not play by itself, so that particles seen playing afterwards are the work of the script
// under test. The same goes for the sound below.
const std::string kLeak = R"("Particles": { "playsAtOnce": false }, )";
const std::string kHum = R"("SoundSource": { "sound": "sounds/world/engine", "loops": true, "playsAtOnce": false }, )";

// The first row reads: after KarstCaveExplodeObject has been used, On is hidden, it cannot be used
// again, and KarstCaveRock:Exploded was sent. Rows often come in pairs that differ in one thing.
// EventObject stays for the quest Running and is gone for Done. The door of SimpleColliderDoorOpen
// is open after "enter" and shut after "enter leave". A change to a script should keep both rows
// of its pair true. The name "Script" inside the components means the object itself.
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
    {R"("BagQuestDestroyer": { "QuestMessage": "One", "SecondQuestMessage": "Two" })", "One", "gone"},
    {R"("SurvivorDestroyer": { "NPC": "On" })", "enter leave", "-On"},
    {R"("TestTimelineActivator": { "timeline": "Off" })", "enter", "+Off"},
    {R"("HomeMobsController": { "QuestMessage": "They come" })", "SpawnMobs()", "", "They come"},
    {R"("Toggle": {}, "StateListener": { "toggle": "Script" })", "", "gone"},
    {R"("OnOffObjectsButton": { "gameObjectsList": ["On"] })", "OnOff()", "-On"},
    {R"("SimpleQuestStart": { "quest_0": "quests/Entered" })", "enter", "", "",
     [](Object&) { return isQuestActive("Entered"); }},
    {R"("NPC_InteractionObject": { "enabled": false }, "PillarNpcController": { "QuestMessage": "Tied", "SecondQuestMessage": "Freed", "Marker": "Off", "NPCInteraction": "On" })",
     "Tied", "-On +Off", "", [](Object& it) { return it.find<InteractionObject>()->isEnabled(); }},
    {R"("NPC_InteractionObject": { "enabled": false }, "PillarNpcController": { "QuestMessage": "Tied", "SecondQuestMessage": "Freed", "Marker": "Off", "NPCInteraction": "On" })",
     "Tied Freed", "-On", "", [](Object& it) { return !it.find<InteractionObject>(); }},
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
    {R"("BusHint": { "HintArrow": "Off", "BusArrow": "On" })", "enter", "-On +Off"},
    {R"("DefaultInteractionObject": {}, "BedContoller": {})", "enter", ""},
    // Doors, leaks and lamps
    {kDoor + R"("SimpleColliderDoorOpen": {})", "enter", "", "", doorIsOpen},
    {kDoor + R"("SimpleColliderDoorOpen": {})", "enter leave", "", "", std::not_fn(doorIsOpen)},
    {kDoor + R"("LvlSimpleColliderDoorOpen": { "minLVL": 30 })", "enter", "", "", std::not_fn(doorIsOpen)},
    {kDoor + R"("Broken_Open_Door": {})", "", "", "", std::not_fn(doorIsOpen)},
    {kDoor + R"("Broken_Open_Door": {})", "enter", "", "", doorIsOpen},
    {kLeak + R"("SmokeTrigger": { "smokeList": ["Script"] })", "ShowSmoke()", "", "", smokes},
    {kLeak + R"("SmokePipeEffect": { "smokeList": ["Script"] }, "SmokeDamage": { "enabled": false })", "enter", "hurt"},
    {kLeak + R"("ActivateParticle": {})", "", "", "", smokes},
    {kHum + R"("Fan_Bunker": {})", "", "", "", isHeard},
    {kHum +
         R"("Bunker_FireTrapController": { "tTrapEnabled": 9 }, "TrapDamage": { "DamagePlayer": true, "RepitingDamage": false })",
     "enter", "hurt", "", isHeard},
    {kHum + R"("GeneratorSoundController": {})", "", "", "",
     [](Object& it) { return !it.find<SoundSource>()->isEnabled(); }},
    {R"("Light": { "range": 5 }, "FireLightController": {})", "", "", "",
     [](Object& it) { return it.find<Light>()->range != 5; }},
    {R"("Light": {}, "LightForTest": { "changeRange": true, "maxRange": 2 })", "", "", "",
     [](Object& it) { return it.find<Light>()->range == 2; }},
    {R"("RotateObj": { "RotationSpeed": 30 })", "", "", "", [](Object& it) { return it.forward().x > 0.99f; }},
    {R"("ShakeTheObject": { "period": 12, "shakeDirections": [0, 1, 0] })", "", "", "",
     [](Object& it) { return it.position().y != 0; }},
    {R"("ImprovedRadioController": {})", "", "", "",
     [](Object&) { return SettingsExtension::GetBool("isRadioImproved"); }},
    // What is filled, made and said
    {R"("TriggerBase": {}, "BoxTrigger": {}, "BoxInit": { "itemsArray": [{ "item": "Resources_Rope" }] })", "", "", "",
     holdsRope},
    {R"("TriggerBase": {}, "BoxTrigger": {}, "BoxInitReplace": { "itemsArray": [{ "item": "Resources_Rope" }] })", "",
     "", "", holdsRope},
    {R"("ModelRandomizer": { "ModelNames": ["Made"] })", "", "", "", hasNewChild},
    {R"("LetterSpawnController": { "LetterSpawnPoints": ["Script"], "LetterSpawnCount": 2 })", "", "", "",
     std::not_fn(hasNewChild)},
    {R"("ReplaceGameobjectsBehaviour": { "originalGO": ["Beams"], "newGO": "templates/RandomHomeDebris/Made" })",
     "ReplaceObjects()", "", "", hasNewChild},
    {R"("SimpleInteractionObject": { "InteractionTime": 1, "singleUse": false }, "ExcavationPitOnDuringInteraction": { "pit": "On", "moveToPointPit": [0, -1, 0] })",
     "use", "", "", [](Object& it) { return it.child("On")->position().y < -0.9f; }},
    {R"("SeaGifts_OpenContainer": {})", "SeaGifts_OpenContainer", "", "",
     [](Object&) { return PlayerPrefsExtend::GetInt("SeaGifts_OpenContainer") == 1; }},
    {kUsed + R"("QuestStartOnApplyInteraction": { "questsStart": ["quests/Later"] })", "use", "barred", "",
     [](Object&) { return isQuestActive("Later"); }},
    {kUsed + R"("OpenNoteOnApplyInteraction": { "indexNote": 2 })", "use", "barred", "",
     [](Object&) { return SettingsExtension::GetBool("NoteStatus_2"); }},
    {kUsed + R"("DialogueOnApplyInteraction": { "dialogueItems": ["Notices/Faded"] })", "use", "barred", "",
     isTalkShown},
    {R"("NPC_QuestObject": { "noTasksDialogueItems": ["Notices/Faded"] })", "ShowNoQuestDialogue()", "", "",
     isTalkShown},
    {R"("SimpleObjectsTransparency": { "transparencyObjects": ["Script"] }, "looks": "crate")", "enter", "", "",
     [](Object& it) {
       // First asks whether the number is there at all, so that a missing one cannot pass for a
       // low value.
       return it.find<Visual>()->ownMaterial()->has("_Alpha") && it.find<Visual>()->ownMaterial()->number("_Alpha") < 1;
     }},
    {R"("looks": "crate", "EffectDying": { "_alpha": 0.5, "meshArray": ["Script"] })", "", "", "",
     [](Object& it) { return it.find<Visual>()->ownMaterial()->colour("_Color").a == 0.5f; }},
    {R"("BreakWiringInLocation": { "roomNameContains": "On", "cableNameContains": "Cable", "minTimeBlink": 1.5, "maxTimeBlink": 1.5,
        "lightningWiringPrefab": "templates/RandomHomeDebris/Made" })",
     "", "", "", [](Object& it) { return it.descendant("Cable")->children().size() == 2; }},
    {kUsed + R"("ShowBalloonMessagesOnApplyInteraction": { "messages": ["Terminal/Lab2"] })", "use", "barred", "",
     says("what happened here")},
    {kUsed +
         R"("Translation": { "enabled": false, "term": "Terminal/Lab4" }, "ShowCloudMessageOnApplyInteraction": { "localize": "Script" })",
     "use", "barred", "", says("bunk 4")},
    {R"("TriggerNeedVizuDoz": {})", "enter", "", "", says("You need a tool")},
    {kDoor + R"("JackController": {})", "", "", "", [](Object& it) { return it.find<Animator>()->flag("move"); }},
    {R"("TimerActveCheck": { "transformForCorrection": "On", "offset": [0, 2, 0] })", "", "", "",
     [](Object& it) { return it.child("On")->position().y == 2; }},
    {R"("ResizeScale": { "scaleD": 4 })", "Resize()", "", "",
     [](Object& it) {
       // A scale of 4 is undone on x and z, where 1 / 4 gives 0.25, and the height stays 1. The
       // number is exact in binary, so the vectors can be compared with ==.
       return it.localScale() == Vector3{0.25f, 1, 0.25f};
     }},
    {R"("FixBagFill": {})", "", "", "",
     [](Object& it) { return rectangleOf(it)->lowCorner().x == -5 && rectangleOf(it)->highCorner().x == 5; }},
    {R"("Image": {}, "ListenerEventTrigger": { "starImage": "Script", "starSprites": ["slot", "slot_filled"] })",
     "OnValueChange(true)", "", "", [](Object& it) { return it.find<Image>()->sprite() == "slot_filled"; }},
    {R"("WorldCanvasLookAtMainCamera": {})", "", "", "",
     [](Object& it) { return distance(it.forward(), -mainCamera()->object().forward()) < 0.01f; }},
    {kHum + R"("SetAudioSourse": {})", "", "", "",
     [](Object& it) { return it.position().y > 1 && it.position() == kSpot + CameraController::Instance->offset; }},
    {R"("looks": "crate", "Light": { "intensity": 0.1 }, "LegacyWaterController": { "directionalLight": "Script" })",
     "", "", "", [](Object& it) { return it.find<Visual>()->ownMaterial()->number("_Intensity") == 0.4f; }},
    {R"("Label": {}, "WorldTimeText": {})", "", "", "",
     [](Object& it) {
       // Just the first three characters are compared, as the clock may have moved on a little
       // since the label was last written.
       return it.find<Label>()->text().starts_with(GameManager::Instance->LocalTime.ToString().substr(0, 3));
     }},
    {R"("tag": "BakeCubeHide", "HideBakeCubeInStart": {})", "", "gone"},
    // The beams kill, so they come last.
    {R"("LazerHandler": { "showTimeLazer": 9 }, "QuestGraphMessageEvent": { "messageText": "Go", "onMessage": "ShowLazarBeams" },
        "Animator": { "machine": "animations/world/lazer" })",
     "Go enter", "hurt"},
};

// The three steps that a row goes through. setUp and perform act on the world, while outcomeOf
// only reads it.
class WaitingScripts : public WorldTest {
 protected:
  Object& setUp(const Script& script) {
    // The distance from the start of the table gives each row a template name of its own. The
    // script must therefore be an element of kScripts itself. With a copy the subtraction would
    // have no meaning.
    const std::string path = "Script" + std::to_string(&script - kScripts);
    // Takes the empty brackets off, so ExplodeTrap() becomes ExplodeTrap. StartTimer(1) holds no
    // "()" and keeps its argument. For a deed without a bracket this stays empty, and no Caller is
    // made.
    const std::string call = contains(script.deed, "(") ? replaced(script.deed, "()", "") : "";
    // The children are part of the contract with the table: components refer to On, Off, Beams and
    // Cable by name, and outcomeOf uses On and Off unchecked. For an operation, a fourth child,
    // Caller, turns the quest message "Call" into the call. Doubled braces become single ones in
    // the format text, while the Caller's part is an argument and is written with single ones.
    content(
        "templates/" + path + ".json",
        fmt::format(R"({{ "name": "Script", "SphereCollider": {{ "isArea": true, "radius": 1 }}, {},
      "children": [{{ "name": "On", "children": [{{ "name": "Cable" }}] }}, {{ "name": "Off", "active": false }}, {{ "name": "Beams" }}{}] }})",
                    script.components,
                    call.empty()
                        ? ""
                        : R"(, { "name": "Caller", "QuestGraphMessageEvent": { "messageText": "Call", "onMessage": ")" +
                              call + "\" } }"));
    return instantiate(*loadTemplate(path), kSpot, {});
  }

  // Does one deed. What is neither "use" nor "enter" nor "leave" is sent as a message of the
  // quests, so a misspelt deed would go out as a message without complaint.
  void perform(const std::string& deed, Object& object) {
    if (deed == "use") {
      // The object must have an InteractionObject here, as the result of find is used unchecked.
      apply(*object.find<InteractionObject>());
      // A little more than one second, so that an interaction with an InteractionTime of 1 has
      // been completed.
      return advance(1.1);
    }
    // Leaving means going back to the origin, well outside the area.
    if (deed == "enter" || deed == "leave") return stepTo(deed == "enter" ? kSpot : Vector3());
    // An operation is not called from here. The message "Call" reaches the Caller that setUp
    // added, and that calls it.
    tellQuests(&hero(), contains(deed, "(") ? "Call" : deed);
  }

  // Describes what has become of a row's object, in the words and the order that the table uses.
  static std::string outcomeOf(const Object* object, bool isHurt) {
    // Destroyed and merely hidden objects both count as gone. The children and the interaction are
    // looked at only when the object is there.
    const bool isThere = object && object->active();
    const auto* thing = isThere ? object->find<InteractionObject>() : nullptr;
    std::string outcome;
    // Each word brings a space in front, and trimmed takes away the first one. These lines must
    // stay in this order: an object that hurts and vanishes gives "hurt gone", which would not
    // match the other way round.
    if (isThere && !object->child("On")->active()) outcome += " -On";
    if (isThere && object->child("Off")->active()) outcome += " +Off";
    if (isHurt) outcome += " hurt";
    if (!isThere) outcome += " gone";
    // An object without an InteractionObject is never called barred.
    if (thing && !thing->canInteract) outcome += " barred";
    return std::string(trimmed(outcome));
  }
};

TEST_F(WaitingScripts, EachDoesItsOneThing) {
  // Running waits at a Manual condition that nothing here fulfils, so it stays active through all
  // the rows. Done has a single node without conditions that ends it, so it succeeds once it is
  // given.
  content("quests/Running.json", R"({ "nodes": [{ "id": "Wait", "next": [], "conditions": [{ "Manual": {} }] }] })");
  content("quests/Done.json", R"({ "nodes": [{ "id": "End", "ends": "successful" }] })");
  // Entered and Later are not given to the hero. Rows of the table have to start them, which is
  // what isQuestActive then shows.
  content("quests/Entered.json", R"({ "nodes": [{ "id": "Wait", "next": [], "conditions": [{ "Manual": {} }] }] })");
  content("quests/Later.json", R"({ "nodes": [{ "id": "Wait", "next": [], "conditions": [{ "Manual": {} }] }] })");
  // A machine with one state and a few flags is enough, because the rows for doors and for the
  // jack read the flags alone.
  content(
      "animations/Door.json",
      R"({ "class": "StateMachine", "flags": { "OpenDoor": false, "move": false, "explosion": false }, "clips": { "Still": { "length": 1 } },
    "layers": [{ "states": { "Still": {} } }] })");
  // Two paths that scripts make copies from. Both yield an object called Made, which is the name
  // hasNewChild looks for.
  for (const char* path : {"RandomHomeDebris/Made", "Resource/Letter"})
    content(fmt::format("templates/{}.json", path), R"({ "name": "Made" })");
  beginWith();
  for (const char* quest : {"Running", "Done"}) giveQuest(QuestRuntime::findQuest(quest));
  PlayerPrefsExtend::SetInt("RoadBlockNotExploded", 1);

  // Taken by reference, as setUp works out the number of the row from its address.
  for (const Script& script : kScripts) {
    // Adds the components to a failure message. Without them it could not be told which row
    // failed, as all of them share the same lines.
    SCOPED_TRACE(script.components);
    // Back to 100 for each row, since anything below that is read as hurt further down.
    statHP.set(100, true);
    // Listens before the object is made, because some scripts send their message as they start.
    // Only the part before the first colon is asked for: for CarExploded:Q:Van that is
    // CarExploded, so a message with a wrong ending is still heard and shows up in the comparison.
    // The list is held by reference and fills while the row runs.
    const Texts& heard =
        overhear({script.message.empty() ? "Nothing" : script.message.substr(0, script.message.find(':'))});
    // The reference becomes empty when the script destroys its object, which the checks below rely
    // on.
    const Ref<Object> object = &setUp(script);
    // Lets the scripts start before anything is done to them.
    advance(0.05);
    // An empty deed would still yield an empty word, hence the check. The object has to live until
    // its last deed, as it is used here without asking.
    for (const auto& deed : split(script.deed, " "))
      if (!deed.empty()) perform(std::string(deed), *object);
    // Long enough for what comes late, such as the message with a delay of 2 or the car that
    // explodes after 1.
    advance(3);
    EXPECT_EQ(outcomeOf(object, hero().Health < 100), script.outcome);
    EXPECT_EQ(heard, script.message.empty() ? Texts{} : Texts{script.message});
    // A row with something else to check needs its object alive, and a row without it passes here.
    EXPECT_TRUE(!script.holds || (object && script.holds(*object)));
    // From here on the scene is made ready for the next row. A script that hid its object instead
    // of destroying it still has to be removed, or it would go on hearing messages.
    if (object) destroy(object);
    closeWindows();
    QuestRuntime::QuestSettings::current().alerts().next();
    advance(0.5);
    // A talk left open would make the next row that waits for one pass by mistake, so the loop
    // ends here rather than going on.
    ASSERT_FALSE(isTalkShown(hero().object()));
    // Back to the origin, so that the next "enter" is a real step into the area.
    stepTo({});
  }
}

TEST_F(WaitingScripts, ALetterBeginsItsQuestAndIsGone) {
  content("quests/Later.json", R"({ "nodes": [{ "id": "Wait", "next": [], "conditions": [{ "Manual": {} }] }] })");
  beginWith(R"({ "name": "Letter", "LetterObjectWithQuest": { "noteID": -1, "firstQuestt": "quests/Later" } })");
  // Held as a Ref, so that it turns empty when the letter is destroyed and can be asked safely at
  // the end.
  const Ref<InteractionObject> letter = &the("Letter");
  apply(*letter);
  advance(1.2);
  EXPECT_TRUE(isQuestActive("Later"));
  EXPECT_FALSE(letter);
}

TEST_F(WaitingScripts, AGuestOfOneVisitHuntsAndIsNotThereAtTheNext) {
  beginWith();
  content("templates/Guest.json", R"({ "template": "Enemies/Walker", "HomesEnemyAggressiveHelper": {} })");
  // It starts 25 away from the hero and has to come at least 5 nearer without being provoked.
  const Object& guest = instantiate(*loadTemplate("Guest"), {25, 0, 0}, {});
  advance(9);
  EXPECT_LT(guest.position().x, 20);
  comeBackLater();
  // After the return the location's list of enemies must be empty, so the guest was neither saved
  // nor made again.
  EXPECT_TRUE(LocationSettings::Instance->EnemyBaseControllers.empty());
}

TEST_F(WaitingScripts, AChargeForTheDeadStrikesThemAll) {
  beginWith(
      R"({ "template": "Enemies/Walker", "position": [20, 0, 0] }, { "template": "Enemies/Walker", "position": [-20, 0, 0] })");
  content("templates/Charge.json", R"({ "SphereCollider": { "isArea": true }, "EnemyExplosionDamage": {} })");
  // A copy of the list, so the loop below still has both enemies even if the location drops its
  // dead. The check of the size keeps that loop from passing with nothing in it.
  const auto enemies = LocationSettings::Instance->EnemyBaseControllers;
  ASSERT_EQ(enemies.size(), 2u);
  // The charge lies at the origin and the enemies stand 20 away on either side, so it must strike
  // beyond its own area.
  instantiate(*loadTemplate("Charge"));
  advance(0.2);
  for (const auto& enemy : enemies) EXPECT_TRUE(enemy->isDead());
}

TEST_F(WaitingScripts, AQuestCallsForAWeatherAndMakesThePlaceForgetAThing) {
  // The template has to exist before beginWith, which places it by name.
  content("templates/Forgotten.json", R"({ "template": "World/Box_Crate", "ObjectSaveCleaner": { "questID": "Q" } })");
  beginWith(
      R"({ "template": "environment/Outdoors", "name": "Sky", "WeatherHelper": { "Weather": "weather/Fog", "WeatherDuration": 1 } },
    { "template": "Forgotten", "name": "Crate" })");
  const Ref<LocationSavingObject> crate = &the<LocationSavingObject>("Crate");
  // The message carries the id of a quest. One for another quest must leave the saved state alone,
  // and only the one for Q may clear it.
  tellQuests(&hero(), "MESSAGE_ClearObjectSave:Other");
  EXPECT_NE(crate->GetSavedState().value_or(""), "");
  tellQuests(&hero(), "MESSAGE_ClearObjectSave:Q");
  // No saved state and an empty one mean the same here, so value_or turns both into an empty text.
  EXPECT_EQ(crate->GetSavedState().value_or(""), "");

  tellQuests(&hero(), "ChangeWeather");
  // The weather is given a duration of 1, so the change is looked for after that time.
  advance(1);
  EXPECT_EQ(the<EnvironmentController>("Sky").CurrWeatherType()->name(), "Fog");
}

TEST_F(WaitingScripts, SweepingBeamsCanBeDuckedOnTheirWayThereOnly) {
  // The way back is the same clip at speed -1, so its one call at 1 second is met twice. Forwards
  // that is 1 second after the start. The way back begins at 2 and runs from the end of the clip,
  // so it passes the mark again at 3.
  content("animations/Sweep.json", R"({ "class": "StateMachine", "floats": { "Speed": 1 },
    "clips": { "Sweep": { "length": 2, "calls": [{ "at": 1, "call": "SwapLazerState" }] } },
    "layers": [{ "states": { "There": { "clip": "Sweep", "next": [{ "to": "Back" }] }, "Back": { "clip": "Sweep", "speed": -1 } } }] })");
  beginWith();
  content("templates/Fence.json",
          R"({ "Animator": { "machine": "animations/Sweep" }, "MovingLazerController": { "DamageActivator": "Zone" },
    "children": [{ "name": "Zone" }] })");
  const Object& zone = *instantiate(*loadTemplate("Fence")).child("Zone");
  // At 1.5 seconds the call has come once and the zone can be ducked. At 3.7 it has come twice and
  // the tag is taken away again.
  advance(1.5);
  EXPECT_EQ(zone.tag(), "Sit_trap");
  advance(2.2);
  EXPECT_EQ(zone.tag(), "Untagged");
}

TEST_F(WaitingScripts, GrassMakesWayForAFloor) {
  begin("Home");
  content("templates/Grass.json",
          R"({ "ObstacleForBuilding": { "go": "Blades" }, "children": [{ "name": "Blades" }] })");
  const Object& blades = *instantiate(*loadTemplate("Grass"), kSpot, {}).child("Blades");
  // Lets the script start, so that it knows of the building before the floor is laid.
  frame();
  EXPECT_TRUE(blades.active());
  BuildingAssistant& base = *BuildingAssistant::Instance;
  // The address is worked out from the spot where the grass stands, so the floor lies right on it.
  base.BuildingDataModel->AddItemToCollection(
      std::make_shared<BuildingItem>("Floor", *Inventory::GetBuildingBlueprint("Floor"), base.addressOf(kSpot), 0, 1));
  // No frame has passed since the floor was added, so the blades must be hidden as part of adding
  // it.
  EXPECT_FALSE(blades.active());
}

TEST_F(WaitingScripts, ABushIsGoneForAsLongAsAFloorLiesOverIt) {
  begin("Home");
  const Object& bush = instantiate(*loadTemplate("World/Bush_Bamboo"), kSpot, {});
  frame();
  BuildingAssistant& base = *BuildingAssistant::Instance;
  // Kept in a variable, because the same item is needed to take the floor away again.
  const auto floor =
      std::make_shared<BuildingItem>("Floor", *Inventory::GetBuildingBlueprint("Floor"), base.addressOf(kSpot), 0, 1);
  base.BuildingDataModel->AddItemToCollection(floor);
  EXPECT_FALSE(bush.active());
  base.BuildingDataModel->RemoveItemFromCollection(*floor);
  // A hidden object gets no updates of its own, so the bush has to be brought back by the news
  // that the floor is gone.
  EXPECT_TRUE(bush.active());
}

TEST_F(WaitingScripts, AGlassContainerIsBrokenAgainWhenItsRecordIsRead) {
  content("templates/Glass.json", R"({ "GlassConainerSaver": {} })");
  beginWith();
  // Two containers from one template: what the second knows at the end can only have come through
  // the record of the first.
  Object &first = instantiate(*loadTemplate("Glass")), &second = instantiate(*loadTemplate("Glass"));
  for (Object* glass : {&first, &second}) glass->add<BunkerGlassContainerController>();
  first.find<BunkerGlassContainerController>()->isBroken = true;
  first.find<BunkerGlassContainerController>()->herbTag = "Mint";
  // The record goes over as JSON text, the form in which it would be stored, so both fields must
  // survive being written and read.
  second.find<SaverLoaderObjectBase>()->LoadData(first.find<SaverLoaderObjectBase>()->SavedDataJson());
  EXPECT_TRUE(second.find<BunkerGlassContainerController>()->isBroken);
  EXPECT_EQ(second.find<BunkerGlassContainerController>()->herbTag, "Mint");
}

TEST_F(WaitingScripts, APlaceWhoseTimeHasComeIsRenewedOnce) {
  content("templates/Renewal.json", R"({ "ResetLocations": { "locationArray": ["map/locations/Wasteland"] } })");
  // Makes the renewing object at home, gives it a frame to work, and then enters Wasteland. The
  // answer is read on arrival. Each call makes a new object, as the last one stayed behind with
  // its scene.
  const auto isNewAfterRenewal = [&] {
    go("Home");
    instantiate(*loadTemplate("Renewal"));
    frame();
    go("Wasteland");
    return LocationManager::Instance->isNew;
  };
  begin("Wasteland");
  // A time of 1 lies far in the past, so the renewal is due.
  PlayerPrefsExtend::SetInt("LocationUpdateTime_Wasteland", 1);
  EXPECT_TRUE(isNewAfterRenewal());
  // Nothing was changed in between, so the first renewal must have set a later time itself.
  // Otherwise the place would be new at each visit.
  EXPECT_FALSE(isNewAfterRenewal());
  // The date counts in seconds, so this is 100 days ahead. A time that far off is not waited for
  // but taken as a sign of a wrong clock, and the place is renewed at once.
  PlayerPrefsExtend::SetInt("LocationUpdateTime_Wasteland",
                            GameManager::CurrentDate() + 100 * GameManager::SECONDS_IN_DAY);
  EXPECT_TRUE(isNewAfterRenewal()) << "the clock was wrong before";
}

TEST_F(WaitingScripts, ATransitionLeadsToItsPlace) {
  beginWith(
      R"({ "position": [0, 0, 5], "SphereCollider": { "isArea": true }, "LocationTransition": { "moveToLocation": "map/locations/Forest" } })");
  stepTo({0, 0, 5});
  // The area needs a moment to begin the journey, and arrive then sees it through to the new
  // scene.
  advance(0.5);
  arrive();
  // The location is called Forest, but the scene it leads to has a different name.
  EXPECT_EQ(scenes().active().name(), "LevelJungleEasy");
}

TEST_F(WaitingScripts, TheOutfallLeadsOutAndWhoComesBackStandsAtItsFoot) {
  begin("Sewerage");
  GameManager::Instance->SetLVL(50);
  // He walks into the outfall himself, since the script has to note that he left by this way. The
  // journeys with go below do not pass through it.
  stepTo(findObject("Outfall")->position());
  advance(0.5);
  arrive();
  ASSERT_EQ(scenes().active().name(), "GRA_Outposts");
  go("Sewerage");
  // The object is looked up again after each journey, because the scene has been loaded anew and
  // earlier objects are gone.
  EXPECT_LT(distance(place(), findObject("Foot of the outfall")->position()), 0.5f);
  go("GRA_Outposts");
  go("Sewerage");
  // This time he left without the outfall, so he must arrive somewhere else, more than 5 away. The
  // place at its foot holds for one return only.
  EXPECT_GT(distance(place(), findObject("Foot of the outfall")->position()), 5);
}

TEST_F(WaitingScripts, ACarpetAtHomeIsWhereHeFindsHimself) {
  begin("Home");
  content("templates/Carpet.json", R"({ "CarpetHeroRelocate": {} })");
  instantiate(*loadTemplate("Carpet"), kSpot, {});
  advance(0.2);
  // He was never told to go there: within 0.2 seconds the carpet has to bring him from where he
  // began to its own place.
  EXPECT_LT(distance(place(), kSpot), 0.5f);
}

}  // namespace
