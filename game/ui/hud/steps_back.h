#pragma once

#include <vector>

#include "engine/core/component.h"

class Image;

// A part of the HUD that fades while nothing in it changes, and leaves the player alone with the world. It is back at
// once when something does, in a fight, and under the mouse. On the map nothing fades: there he looks for what to do.
class StepsBack : public Component {
 public:
  void onEnable() override { quiet_ = 0; }
  void onFrame() override;

  std::vector<Ref<Object>> ignores;  // what runs all the time
  Ref<Image> lit;                    // while this is to be seen, the part is of use
  bool showsTheWay = false;          // of use while he walks

  float strength = 1;  // while it does not fade

  FIELDS(ignores, lit, showsTheWay, strength)

 private:
  bool isNeeded();
  // Adds up what is to be seen below, and answers whether something there blinks.
  bool look(const Object& object, std::size_t& looks) const;

  float quiet_ = 0;  // seconds
  float untilNextLook_ = 0;
  std::size_t looks_ = 0;
  bool isNewcomer_ = true;
};
