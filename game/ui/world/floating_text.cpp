/*
 * Shows short texts from a fixed pool over places in the world. The controller takes a hidden
 * text, sets its place and words and then activates it; the activation plays the clip and plans
 * the hiding. Hiding is also what gives the text back to the pool, as a text counts as free while
 * its object is inactive.
 */
#include "game/ui/world/floating_text.h"

#include "engine/animation/animator.h"
#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"

REGISTER(FloatingTextMy)
REGISTER(FloatingTextController)

namespace {

constexpr const char* kTemplate = "Prefabs/PopupTextParent";
constexpr const char* kPlay = "Play";
constexpr float kSecondsWithoutClip = 1;
constexpr float kScatter = 0.04f;  // of the view

}  // namespace

void FloatingTextMy::SetText(const std::string& text, bool notChangeColor, bool enemy) {
  if (notChangeColor) return paramsManager->setParameter("value", text);
  // "+12" is shown as "12" in colorAdd, and "-7" as "7" in one of the other two colours, as is a
  // number without a sign. A text of signs alone becomes empty.
  paramsManager->setParameter("value", text.substr(std::min(text.find_first_not_of("+-"), text.size())));
  damageText->setColour(text.starts_with('+') ? colorAdd : enemy ? colorIncEnemy : colorInc);
}

void FloatingTextMy::onEnable() {
  if (animator) animator->play(kPlay);
  // The length that is found here is kept in delay, so later showings do not look for the clip
  // again.
  if (delay == 0) {
    const auto clips = animator ? animator->clips() : std::vector<const Clip*>();
    delay = clips.empty() ? kSecondsWithoutClip : clips.front()->length;
  }
  callLater([this] { object().setActive(false); }, delay, WhenHidden::Drop);
}

FloatingTextMy* firstFree(const std::vector<Ref<FloatingTextMy>>& texts) {
  for (FloatingTextMy* text : texts) {
    if (!text->object().active()) return text;
  }
  return nullptr;
}

void FloatingTextController::onCreate() {
  Instance = this;
  auto* stored = loadAsset<FloatingTextMy>(kTemplate);
  for (int made = 0; stored && made < poolObjectsCount; ++made) {
    floatingTextPool.emplace_back(&instantiate(*stored, &object()));
    // A text left active would count as busy.
    floatingTextPool.back()->object().setActive(false);
  }
}

void FloatingTextController::CreateFloatingText(const std::string& text, const Object& location, bool isEnemy) {
  FloatingTextMy* floating = Instance ? firstFree(Instance->floatingTextPool) : nullptr;
  if (!floating || !mainCamera()) return;
  const Vector3 seen = mainCamera()->worldToView(location.position());
  const Vector2 scattered{seen.x + dice().between(-kScatter, kScatter), seen.y + dice().between(-kScatter, kScatter)};
  // The view runs from 0 to 1 and the offset starts at the middle: on a controller 1000 wide, 0.7
  // of the view gives an offset of 200.
  needRectangle(floating->object())
      .setOffset((scattered - Vector2{0.5f, 0.5f}) * needRectangle(Instance->object()).size());
  floating->SetText(text, false, isEnemy);
  // Activated last, so that the clip starts with the new words and place.
  floating->object().setActive(true);
}
