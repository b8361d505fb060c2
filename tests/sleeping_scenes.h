#pragma once

#include "engine/content/content_scenes.h"
#include "engine/content/content_store.h"

// Every scene of the game as its file tells it, before anything in it has woken.
inline std::vector<std::unique_ptr<Scene>> sleepingScenes() {
  constexpr std::string_view kFolder = "scenes/";
  std::vector<std::unique_ptr<Scene>> all;
  for (const std::string& file : ContentStore::current().files(kFolder)) {
    if (!file.ends_with(".json")) continue;
    all.push_back(std::make_unique<Scene>(std::string(withoutExtension(file.substr(kFolder.size())))));
    ContentSceneSource().build(*all.back());
  }
  return all;
}
