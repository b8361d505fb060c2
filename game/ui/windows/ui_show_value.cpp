/*
 * Brings an amount and its maximum to whichever of the text, the slider and the picture are set,
 * and switches each on or off by how much there is. Parts that are not set are passed over.
 */
#include "game/ui/windows/ui_show_value.h"

#include <cmath>

#include "engine/text/format.h"
#include "game/core/windows/audio_manager.h"

namespace Framework::Inventory::UI {

namespace {

constexpr float kAsGoodAsZero = 0.0001f;
constexpr float kLeastFill = 0.001f;

double rounded(double value, int decimals) {
  // With one decimal, 12.34 becomes 123.4, then 123, then 12.3.
  const double factor = std::pow(10, decimals);
  return std::nearbyint(value * factor) / factor;
}

void enable(Component* part, bool on) {
  if (part && part->isEnabled() != on) part->setEnabled(on);
}

}  // namespace

void UIShowValue::Repaint(float current, float max) {
  // A maximum of zero counts as an empty whole, which avoids a division by zero.
  const float part = max != 0 ? current / max : 0;
  if (textField) {
    const bool cleared = clearTextWhenZero && current < kAsGoodAsZero;
    const auto number = [&](float value) { return FormatValue(rounded(value, roundToDecimals)); };
    textField->setText(cleared ? "" : formatText(textFormat, {number(current), number(max), number(part)}));
    enable(textField, !cleared);
  }
  if (slider) {
    slider->setRange(0, max);
    enable(slider, current > kAsGoodAsZero || !hideSliderWhenZero);
    slider->setValue(current);
  }
  if (imageFill) {
    // At 0.001 of the whole or less the picture is switched off: 1 of 4000 is not seen, 1 of 100
    // is.
    enable(imageFill, part > kLeastFill);
    imageFill->setFill(part);
  }
}

void UIShowValue::HideAll() {
  enable(textField, false);
  enable(slider, false);
  enable(imageFill, false);
}

void UIShowValue::Activate() {
  Framework::General::AudioManager::AudioPlayOneShot(activationClip);
}

}  // namespace Framework::Inventory::UI
