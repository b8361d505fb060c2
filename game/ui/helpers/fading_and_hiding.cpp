/*
 * Small components that make things vanish or change their look: they hide an object after a time
 * or a clip, fade it out and destroy it, blank old messages, colour a slider by its value and
 * pause a pulse while the hero is busy. They work alone and share only the helpers below.
 */
#include "game/ui/helpers/fading_and_hiding.h"

#include "engine/animation/animator.h"
#include "engine/core/scene.h"
#include "engine/scenery/visual.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "game/characters/hero/player_movement_controller.h"

REGISTER(HideAfterAnimation)
REGISTER(HideAfterTime)
REGISTER(HideNoAndroid)
REGISTER(TransitionPicture)
REGISTER(DestroyAfterAnimation)
REGISTER(ClearMessages)
REGISTER(SliderChangeColor)
REGISTER(SpriteGreenPulse)

namespace {

constexpr float kFaintestWithShadow = 0.5f;
constexpr double kSecondsBetweenLooks = 2;

void hideLater(Component& component, float seconds) {
  // Dropped if the object is hidden sooner, so that an old call can't cut its next showing short.
  component.callLater([&component] { component.object().setActive(false); }, seconds, Component::WhenHidden::Drop);
}

bool isHeroBusy() {
  const PlayerMovementController* legs = PlayerMovementController::Instance;
  return legs && legs->State != BaseMovementController::CharacterState::Idle;
}

}  // namespace

void HideAfterAnimation::onEnable() {
  auto* animator = object().find<Animator>();
  const auto clips = animator ? animator->clips() : std::vector<const Clip*>();
  // Only the first clip counts. Without an animator or clips the object stays.
  if (!clips.empty()) hideLater(*this, clips.front()->length);
}

void HideAfterTime::onEnable() {
  hideLater(*this, delay);
}

Routine DestroyAfterAnimation::vanish() {
  co_await seconds(dissappearDelay);
  // A time of 0 skips the loop, and with it the division, and destroys the object at once.
  for (float elapsed = 0; elapsed < dissappearTime; co_await nextFrame()) {
    elapsed += time().delta();
    const float part = clamp01(elapsed / dissappearTime);
    // Starts and ends gently: after a quarter of the time alpha is still 0.84, at half 0.5. The
    // clamp above makes the last step exactly 0.
    SetAlpha(1 - part * part * (3 - 2 * part));
  }
  destroy(&object());
}

void DestroyAfterAnimation::SetAlpha(float alpha) {
  for (Visual* visual : object().findAllBelow<Visual>()) {
    for (Material* material : visual->ownMaterials()) material->set("_Alpha", alpha);
    // From half faded on it casts no shadow, and nothing here gives that back.
    if (alpha <= kFaintestWithShadow) visual->castsShadow = false;
  }
}

void ClearMessages::onEnable() {
  for (Object* line : ObjectsArray) {
    // A running animator could write its own colours over the clear one set below.
    if (auto* animator = line->find<Animator>()) animator->setEnabled(false);
    for (Widget* widget : line->findAllBelow<Widget>()) widget->setColour({1, 1, 1, 0});
  }
}

void SliderChangeColor::onCreate() {
  slider->changed.add(this, [this](float) { ValueChangeCheck(); });
}

void SliderChangeColor::ValueChangeCheck() {
  if (valueColorList.empty()) return;
  Colour colour = valueColorList.back().color;
  for (const ValueColor& step : valueColorList) {
    // The last step that still reaches the value wins, so the list has to run from high to low.
    // With 100, 50 and 20, a slider at 30 percent takes the colour of 50. Above all steps the last
    // colour stays.
    if (step.percent >= slider->value() / slider->most() * 100) colour = step.color;
  }
  fillImage->setColour(colour);
}

void SpriteGreenPulse::StopPulse() {
  // Does nothing while the hero is idle, or if a wait is already held.
  if (isHeroBusy() && !waiting_) waiting_ = start(CheckHeroState());
}

Routine SpriteGreenPulse::CheckHeroState() {
  animator->setEnabled(false);
  while (isHeroBusy()) co_await seconds(kSecondsBetweenLooks);
  // He is looked at every two seconds, so the pulse may come back that much after he stops.
  animator->setEnabled(true);
}
