#pragma once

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
  Object* LoadObjectTerrain2(const std::string& assetName);

  std::string assetBundleName = "terrain";
  std::string assetName;

  FIELDS(assetBundleName, assetName)
};
