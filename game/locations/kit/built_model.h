#pragma once

#include <functional>
#include <memory>

#include "engine/looks/model.h"

struct Growth;

// A model that code puts together, when somebody first wants to see it.
class BuiltModel : public Model {
 public:
  // Without a call of `build` there is nothing to see. Another one replaces what was built.
  void build(std::function<Mesh()> make);
  const Look* shownLook() const override;

 private:
  std::function<Mesh()> make_;
  mutable std::unique_ptr<Look> built_;
  mutable std::unique_ptr<Look> replaced_;  // the picture may still hold it
};

// One place where something of a growth could stand.
struct Sprout {
  Vector2 place;
  float size;
  float heading;
  float brightness;

  void addTo(Mesh& mesh, const Look& look, Vector3 foot, float light = 1) const;
};

// Those of a piece of ground, the same every time. Neighbouring pieces fit together.
std::vector<Sprout> sproutsOf(const Growth& growth, Vector2 low, Vector2 high, int seed);
const Look& lookNamed(const std::string& name);  // raises std::out_of_range
// Soft chance from 0 to 1, in patches of about that size with smaller ones in them.
float patches(Vector2 place, float size, int seed);
