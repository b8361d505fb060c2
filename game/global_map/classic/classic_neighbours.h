#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Image;

// One of the two neighbours on the older map: his name and the look of his house, drawn once and kept.
class NeirbornModelAndName : public Component {
 public:
  std::string name() const;
  void ShowRandomeHouseAndAddName();
  void forget();

  std::string KeyPrefsName;                      // of his name
  std::vector<std::string> NairbornModelsHouse;  // pictures
  int ReloadTimeSeconds = 0;                     // after a visit, until the next is worth the way
  Ref<Image> Sign;
  Ref<Object> NairbIconName;  // says that it is

  FIELDS(KeyPrefsName, NairbornModelsHouse, ReloadTimeSeconds, Sign, NairbIconName)
};

// Puts the neighbours on the map once the radio has been improved, and a new one in place of him who has nothing left.
class NairborShow : public Component {
 public:
  void onStart() override;
  int startOrder() const override { return -1; }  // passing places keep away from them

  std::vector<Ref<NeirbornModelAndName>> NeirborGameobject;
  std::vector<Vector3> positionForNeirborn;  // more than there are neighbours

  FIELDS(NeirborGameobject, positionForNeirborn)

 private:
  void ShowNierbLock();
  void InstantiateNeirbornLock();
};
