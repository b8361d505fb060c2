#pragma once

#include <optional>
#include <string>

#include "engine/core/component.h"
#include "game/global_map/classic/classic_trip.h"

class DottedLine;
class Image;
class Label;

// The survivor's figure on the older map: it stands on his place, or goes along a line with a countdown above it.
class ClassicTravel : public Component {
 public:
  // Pays and begins a journey. False, with nothing changed, when the trip is refused.
  bool setOff(const Classic::Trip& trip, Classic::Way way);
  void TaskOnClick();  // he runs the rest of a walk
  void offerEnergy() { ReplenishPopup->setActive(true); }

  void onStart() override;
  void onFrame() override;
  void onPause(bool paused) override;
  int startOrder() const override { return 3; }  // after `CurrentLocation`

  Ref<Object> PlayerImage;  // while he stands
  Ref<Object> Moving;
  Ref<Image> PlayerImageSpriteRend;
  std::string WalkSprite, RunSprite, MotoSprite;  // each is drawn going to the right
  Ref<Label> CountTimerObject;
  Ref<Object> RunGameobjectIfWalk;
  Ref<Label> EnergyTextInBtnWalk;
  Ref<DottedLine> ArrowLineRenderer;
  Ref<Label> NameOfDest;
  Ref<Object> DestinationText;  // says that the name is not yet that of his place
  Ref<Object> ReplenishPopup;

  FIELDS(PlayerImage, Moving, PlayerImageSpriteRend, WalkSprite, RunSprite, MotoSprite, CountTimerObject,
         RunGameobjectIfWalk, EnergyTextInBtnWalk, ArrowLineRenderer, NameOfDest, DestinationText, ReplenishPopup)
  OPERATIONS(TaskOnClick)

 private:
  void follow(const Classic::Journey& journey);
  void showWhetherMoving();
  void showProgress();
  void SetCurLocationReset();

  std::optional<Classic::Journey> journey_;
};
