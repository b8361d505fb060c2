#pragma once

#include <unordered_map>
#include <vector>

#include "engine/core/component.h"
#include "engine/widgets/controls/pointer.h"

class Image;
class LocationTimer;
class Translation;

namespace GlobalMap {
class BaseLocation;
class BaseMapLocationConfiguration;
}  // namespace GlobalMap

// A place's danger as skulls, and in their colour what it means at the survivor's level.
class DangerSigns : public Component {
 public:
  void show(const GlobalMap::BaseMapLocationConfiguration& place);

  std::vector<Ref<Image>> skulls{3};
  Ref<Translation> verdict;  // the same in words, where there is room for them

  FIELDS(skulls, verdict)
};

// The label that lies on a place of the map: its name, its danger, and what the survivor has left there. A tap opens
// the place's preview.
class LocationMarker : public Component, public PointerListener {
 public:
  void bind(GlobalMap::BaseLocation& place);
  void OnPointerClick();
  void CheckBoat();
  void CheckLocationLastDie();
  LocationTimer& timer() const;

  void onLateFrame() override;
  void onTap(PointerEvent&) override { OnPointerClick(); }

  Ref<GlobalMap::BaseLocation> location;
  Ref<Translation> locationName;
  Ref<Image> Logo;
  Ref<DangerSigns> danger;
  Ref<Image> clockSign;
  Ref<Object> mapMark;  // he is here
  Ref<Image> IconNPC;
  Ref<Object> IconLock;  // it is not open to him yet
  Ref<Object> IconBoat;
  Ref<Object> IconAnchor;
  Ref<Object> IconLastDie;
  Ref<Object> IconBackPack;

  FIELDS(locationName, Logo, danger, clockSign, mapMark, IconNPC, IconLock, IconBoat, IconAnchor, IconLastDie,
         IconBackPack)
  OPERATIONS(OnPointerClick)

 private:
  void showPresence(bool isHere);
};

namespace GlobalMap {

// Makes a label for each place of the map as it is announced, and knows it from then on.
class GlobalMapMarkers : public Component {
 public:
  LocationMarker& GetMarker(BaseLocation& location) const;

  void onCreate() override;

  Ref<LocationMarker> MarkerTemplate;

  FIELDS(MarkerTemplate)

 private:
  void ShowLocationMarker(BaseLocation* location);

  std::unordered_map<const BaseLocation*, Ref<LocationMarker>> markers_;
};

}  // namespace GlobalMap
