/*
 * Keeps the two ends of a way and paints an icon at equal steps from the goal toward the
 * traveller, repainting only when an end has moved in x or y.
 */
#include "game/global_map/classic/dotted_line.h"

#include "engine/widgets/drawing/theme.h"

REGISTER(DottedLine)

void DottedLine::draw(Vector3 goal, Vector3 traveller) {
  if (goal_ == Vector2{goal.x, goal.y} && traveller_ == Vector2{traveller.x, traveller.y}) return;
  goal_ = {goal.x, goal.y};
  traveller_ = {traveller.x, traveller.y};
  changed();
}

void DottedLine::paint(Painter& painter) const {
  const Vector2 way = (traveller_ - goal_).normalised();
  // With `every` at 30, a way of 100 gets dots at 0, 30, 60 and 90.
  for (float along = 0; along < distance(goal_, traveller_); along += every) {
    const Vector2 middle = rectangle().area().centre() + goal_ + way * along;
    theme().paint(painter, dot, Area{middle, middle}.grown(size / 2), shownColour());
  }
}
