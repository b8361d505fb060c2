/*
 * Gives names to the texts that travel between quests, scripts and the people they direct. A
 * sender puts one of them before the id, and a receiver has to match the same text, so changing a
 * text here also means changing whatever spells it out by hand. The constants are grouped by who
 * is addressed or who answers, and several texts differ by little more than a prefix. They are
 * plain character pointers: compare their contents, since == between two of them compares
 * addresses.
 */
#pragma once

#include <string>
#include <vector>

// The messages by which quests and scripts direct people, and by which these answer. The parameter is always the id of
// the one who is meant: "MOVE_TO_POINT:Kealoha:Exit".
struct NpcEvents {
  // Orders for a follower, and for what holds him lying or tied.
  static constexpr const char* SET_NPC_CONTROL_STATE_QUESTGRAPH = "CONTROL_STATE_QUESTGRAPH";
  static constexpr const char* SET_NPC_CONTROL_STATE_GENERAL = "CONTROL_STATE_GENERAL";
  static constexpr const char* SET_NPC_TARGETABLE = "SET_TARGETABLE";
  static constexpr const char* SET_DEATH_STATE = "SET_DEATH_STATE";
  static constexpr const char* SET_RAGDOLL_ENABLED = "SET_RAGDOLL_ENABLED";
  static constexpr const char* SET_EXCLAMATION_SIGN = "SET_EXCLAMATION_SIGN";
  static constexpr const char* SET_NPC_INTERACTABLE = "SET_INTERACTABLE";
  // From here on the constant's name and its text often differ: this one is sent without
  // "SET_NPC_". Search for the text, not the name, when looking for its use in quests.
  static constexpr const char* SET_NPC_FOLLOW_MAIN_CHARACTER = "FOLLOW_MAIN_CHARACTER";
  static constexpr const char* SET_NPC_MOVE_TO_POINT = "MOVE_TO_POINT";
  // Begins with the whole text of the order above, so a receiver that compares only beginnings
  // would take "MOVE_TO_POINT_NEAR_HERO:Kealoha" for "MOVE_TO_POINT". Compare up to the colon.
  static constexpr const char* SET_NPC_MOVE_TO_POINT_NEAR_HERO = "MOVE_TO_POINT_NEAR_HERO";
  static constexpr const char* SET_NPC_TELEPORT_TO_POINT = "TELEPORT_TO_POINT";
  static constexpr const char* SET_NPC_PATROLL = "SET_PATROLLING";
  static constexpr const char* SET_NPC_STOP = "STOP";
  static constexpr const char* GET_NPC_STATE = "GET_STATE";
  static constexpr const char* SET_NPC_DEAD = "SET_NPC_DEAD";
  // Sent as "REANIMATE"; the constant NPC_REANIMATE further down is a separate message with a text
  // of its own.
  static constexpr const char* SET_NPC_REANIMATE = "REANIMATE";
  static constexpr const char* DESTROY_NPC = "DESTROY_NPC";
  static constexpr const char* DESPAWN_NPC = "DESPAWN_NPC";
  static constexpr const char* SAVE_NPC_DATA = "SAVE_NPC_DATA";
  // Contains the whole of "SAVE_NPC_DATA", so a search for that inside a message would find it
  // here too, where the opposite is asked.
  static constexpr const char* CLEAR_SAVE_NPC_DATA = "CLEAR_SAVE_NPC_DATA";
  static constexpr const char* NPC_REANIMATE = "NPC_REANIMATE";
  static constexpr const char* SET_NPC_SITTING = "SET_NPC_SITTING";
  static constexpr const char* SET_NPC_STOP_SITTING = "SET_NPC_STOP_SITTING";
  static constexpr const char* SET_NPC_SUNBATHING = "SET_NPC_SUNBATHING";
  static constexpr const char* SET_NPC_STOP_SUNBATHING = "SET_NPC_STOP_SUNBATHING";
  static constexpr const char* NPC_CHANGE_OF_CLOTHES = "NPC_CHANGE_OF_CLOTHES";
  static constexpr const char* SET_NPC_SNEAK = "SET_NPC_SNEAK";
  static constexpr const char* SET_NPC_STOP_SNEAK = "SET_NPC_STOP_SNEAK";
  static constexpr const char* SET_LYING = "SET_LYING";
  static constexpr const char* SET_STAND_TIED = "SET_STAND_TIED";
  static constexpr const char* SET_DECORATOR_DISABLED = "SET_DECORATOR_DISABLED";
  static constexpr const char* SET_DECORATOR_DESTROYED = "SET_DECORATOR_DESTROYED";
  static constexpr const char* SET_DECORATOR_STOP = "SET_DECORATOR_STOP";

  // Orders for the people of a quest.
  static constexpr const char* BLOCK_INTERACTION = "NPC_BLOCK_INTERACTION";
  static constexpr const char* UNBLOCK_INTERACTION = "NPC_UNBLOCK_INTERACTION";
  static constexpr const char* DIE_NPC = "DIE_NPC";
  static constexpr const char* MOVEMENT_PATROLLING = "MOVEMENT_PATROLLING";
  static constexpr const char* MOVEMENT_RUN_TO_POINT = "MOVEMENT_RUN_TO_POINT";
  static constexpr const char* MOVEMENT_WALK_TO_POINT = "MOVEMENT_WALK_TO_POINT";
  // Not the same as "MOVE_TO_POINT" for followers, though it contains that text; "MOVEMENT_STOP"
  // and "STOP" are such a pair too.
  static constexpr const char* MOVEMENT_MOVE_TO_POINT = "MOVEMENT_MOVE_TO_POINT";
  static constexpr const char* MOVEMENT_STOP = "MOVEMENT_STOP";
  static constexpr const char* MOVEMENT_CLEAR_PATROLLING_POINTS = "MOVEMENT_CLEAR_PATROLLING_POINTS";
  static constexpr const char* MOVEMENT_FOLLOW_FOR_MAIN_CHARACTER = "MOVEMENT_FOLLOW_FOR_MAIN_CHARACTER";
  // Differs from "SET_LYING" among the followers' orders, and neither stands in for the other.
  static constexpr const char* LYING = "LYING";

  // What they report.
  static constexpr const char* NPC_ALIVE = "NPC_ALIVE";
  static constexpr const char* NPC_DIED = "NPC_DIED";
  static constexpr const char* NPC_INJURED = "NPC_INJURED";
  static constexpr const char* NPC_REANIMATED = "NPC_REANIMATED";
  // Shares its beginning with "NPC_REANIMATE", which is an order, while this is a report.
  static constexpr const char* NPC_REANIMATE_COMPLETED = "NPC_REANIMATE_COMPLETED";
  static constexpr const char* NPC_INSTANCE = "NPC_INSTANCE";
  static constexpr const char* NPC_REACHED_POINT = "NPC_REACHED_POINT";
  static constexpr const char* NPC_PLAYER_INTERACTED = "NPC_PLAYER_INTERACTED";
  static constexpr const char* ON_DECORATOR_DISABLED = "ON_DECORATOR_DISABLED";
  static constexpr const char* MOVEMENT_REACH_POINT = "MOVEMENT_REACH_POINT";

  // Lines of quests, and the popups of deals and passwords.
  static constexpr const char* MESSAGE_LaunchQuestEssance = "LaunchQuestEssance";
  static constexpr const char* MESSAGE_ShowNpcDealPopup = "ShowNpcDealPopup";
  static constexpr const char* MESSAGE_ShowNpcTestPopup = "ShowNpcTestPopup";
  static constexpr const char* MESSAGE_ShowNpcPasswordPopup = "ShowNpcPasswordPopup";
  static constexpr const char* MESSAGE_NpcDealComplete = "NpcDealComplete";
  static constexpr const char* MESSAGE_NpcPasswordConfirm = "NpcPasswordConfirm";

  // These are events of `EventManager`, not messages.
  static constexpr const char* START_INTERACTION = "START_INTERACTION";
  static constexpr const char* STOP_INTERACTION = "STOP_INTERACTION";
  static constexpr const char* TOGGLE_EXCLAMATION_NOTE = "TOGGLE_EXCLAMATION_NOTE";

  // The orders that a quest may give.
  static std::vector<std::string> GetNpcCommands() {
    // A chosen part of the orders above, not all of them: sitting, sneaking, "DESPAWN_NPC" and
    // "MOVE_TO_POINT_NEAR_HERO", for example, are left out. A new constant does not appear here by
    // itself; it has to be added by hand. Each call builds a new list, which the caller may change
    // freely.
    return {SET_NPC_CONTROL_STATE_QUESTGRAPH,
            SET_NPC_CONTROL_STATE_GENERAL,
            SET_NPC_TARGETABLE,
            SET_NPC_FOLLOW_MAIN_CHARACTER,
            SET_NPC_MOVE_TO_POINT,
            SET_NPC_TELEPORT_TO_POINT,
            SET_NPC_PATROLL,
            SET_NPC_STOP,
            GET_NPC_STATE,
            SET_NPC_DEAD,
            SET_NPC_REANIMATE,
            DESTROY_NPC,
            SAVE_NPC_DATA,
            CLEAR_SAVE_NPC_DATA};
  }
};
