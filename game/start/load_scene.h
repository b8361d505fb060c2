#pragma once

#include <memory>

#include "engine/core/component.h"

class ContentFiles;

// Goes on in the first scene of a downloaded bundle.
class LoadScene : public Component {
 public:
  void onCreate() override;

  std::string assetBundleName;
  std::string sceneName;

  FIELDS(assetBundleName, sceneName)

 private:
  Routine load();
};

// Puts a piece of the downloaded terrain in its place, under its own object.
class LoadTerrain : public Component {
 public:
  void onCreate() override;
  // A copy from the terrain that the game manager has opened, at once or a frame later.
  Object* LoadObjectTerrain2(const std::string& assetName);
  Routine LoadObjectTerrain(std::string assetName);
  Routine LoadObject(std::string path);  // the same from a bundle of its own

  std::string assetBundleName = "terrain";
  std::string assetName;

  FIELDS(assetBundleName, assetName)

 private:
  Object* place(const std::string& assetName, const std::shared_ptr<ContentFiles>& bundle);
};
