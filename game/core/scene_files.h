#pragma once

// The files of those scenes that code asks for by name. `GameManager::Scenes` knows the file of every scene.
namespace SceneFiles {

constexpr const char* kMainMenu = "MainMenu";
constexpr const char* kLoadingScreen = "IntermediateScene";
constexpr const char* kMap = "MapScene";
constexpr const char* kHome = "Home";

}  // namespace SceneFiles
