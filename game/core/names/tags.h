#pragma once

// The tags by which the game tells its objects apart.
namespace Tags {

constexpr const char* kPlayer = "Player";
constexpr const char* kEnemy = "Enemy";        // only while he lives
constexpr const char* kResource = "Resource";  // whatever the survivor can walk up to and use
constexpr const char* kDoorOpen = "DoorOpen";
constexpr const char* kDecorations = "Decorations";
constexpr const char* kUntagged = "Untagged";

}  // namespace Tags
