#include "game/environment/minigames/paper_scrap.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "engine/maths/rounding.h"
#include "engine/widgets/drawing/painter.h"
#include "engine/widgets/drawing/theme.h"
#include "engine/widgets/label.h"

REGISTER(PaperScrap)

namespace {

constexpr float kLengthOfTooth = 17;
constexpr float kDepthOfTooth = 5;
constexpr Vector2 kShadowOfScrap{5, -8};
constexpr Colour kShadowColour{0, 0, 0, 0.4f};
constexpr Colour kTornFibres{0.89f, 0.85f, 0.73f, 1};

Vector2 leftOf(Vector2 way) {
  return Vector2{-way.y, way.x}.normalised();
}

// From -1 to 1. It depends on nothing but the place on the sheet, so both sides of a tear agree.
float raggednessAt(Vector2 place) {
  return (std::sin(place.x * 0.213f + place.y * 0.167f) + std::sin(place.x * 0.071f - place.y * 0.093f)) / 2;
}

// Until the cuts are ended, only what lies inside these corners is painted, or up to `margin` beyond them.
void cutTo(Painter& painter, std::span<const Vector2> corners, float margin = 0) {
  for (size_t corner = 0; corner < corners.size(); ++corner) {
    const Vector2 way = corners[(corner + 1) % corners.size()] - corners[corner];
    painter.cut(corners[corner] + leftOf(way) * margin, way);
  }
}

// Slice by slice from the middle, since a cut can't go round a dent.
void fillOutline(Painter& painter, std::span<const Vector2> outline, const Area& box, Vector2 shift, Colour colour) {
  const size_t cutsBefore = painter.cuts();
  for (size_t corner = 0; corner < outline.size(); ++corner) {
    const Vector2 slice[] = {shift, outline[corner] + shift, outline[(corner + 1) % outline.size()] + shift};
    cutTo(painter, slice);
    painter.area({box.low + shift, box.high + shift}, colour);
    painter.endCuts(cutsBefore);
  }
}

}  // namespace

void PaperScrap::onCreate() {
  if (corners.empty()) return;
  const auto [left, right] = std::ranges::minmax(corners, {}, &Vector2::x);
  const auto [bottom, top] = std::ranges::minmax(corners, {}, &Vector2::y);
  const Area box{{left.x, bottom.y}, {right.x, top.y}};
  rectangle().setSize(box.size());
  middle_ = box.centre();

  for (size_t corner = 0; corner < corners.size(); ++corner) {
    const Vector2 from = corners[corner], to = corners[(corner + 1) % corners.size()];
    shape_.push_back(from - middle_);
    ragged_.push_back(from - middle_);
    // The neighbour walks the same tear the other way round, and has to be pushed to the same side.
    const Vector2 side = leftOf(std::pair(from.x, from.y) < std::pair(to.x, to.y) ? to - from : from - to);
    const int teeth = roundedUp(distance(from, to) / kLengthOfTooth);
    for (int tooth = 1; tooth < teeth; ++tooth) {
      const Vector2 place = lerp(from, to, static_cast<float>(tooth) / static_cast<float>(teeth));
      ragged_.push_back(place + side * (raggednessAt(place) * kDepthOfTooth) - middle_);
    }
  }
}

void PaperScrap::paint(Painter& painter) const {
  const Area box = rectangle().area().grown(kDepthOfTooth + 1);
  fillOutline(painter, ragged_, box, kShadowOfScrap, kShadowColour);
  fillOutline(painter, ragged_, box, {}, kTornFibres);

  // The face of the paper ends a little before its fibres do.
  const size_t cutsBefore = painter.cuts();
  cutTo(painter, shape_, -kDepthOfTooth);
  theme().paint(painter, "paper", box, shownColour(), -middle_);
  painter.endCuts(cutsBefore);
  if (!writing) return;

  const Vector2 start = writing->rectangle().size() * Vector2{-0.5f, 0.5f} - middle_;
  cutTo(painter, shape_);
  for (const auto& line : writing->block().lines()) painter.text(writing->block(), line, start, writing->colour());
  painter.endCuts(cutsBefore);
}
