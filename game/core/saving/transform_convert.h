#pragma once

#include <string>
#include <string_view>

class Object;

// The place, turn and size of an object as one text: "T_1.5_0_-2_1_0_0_0_1_1_1".
class TransformConvert {
 public:
  static std::string TransformToString(const Object& transform);

  // Makes a new object there. None if the text does not begin with "T"; raises TextError if its numbers are broken.
  static Object* StringToTransform(std::string_view transformString);
};
