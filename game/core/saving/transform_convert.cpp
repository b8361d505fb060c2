#include "game/core/saving/transform_convert.h"

#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"

namespace {

constexpr const char* kMark = "T";
constexpr size_t kNumbers = 10;  // place x y z, turn w x y z, size x y z

}  // namespace

std::string TransformConvert::TransformToString(const Object& transform) {
  const Vector3 place = transform.position();
  const Rotation turn = transform.rotation();
  const Vector3 size = transform.worldScale();
  std::string text = kMark;
  for (const float number : {place.x, place.y, place.z, turn.w, turn.x, turn.y, turn.z, size.x, size.y, size.z}) {
    text += "_" + toText(number);
  }
  return text;
}

Object* TransformConvert::StringToTransform(std::string_view transformString) {
  const auto fields = split(transformString, "_");
  if (fields[0] != kMark) return nullptr;
  if (fields.size() <= kNumbers) throw TextError("a placement needs ten numbers");

  // All are read before the object is made, so that a broken text leaves nothing behind.
  float numbers[kNumbers];
  for (size_t i = 0; i < kNumbers; ++i) numbers[i] = static_cast<float>(valueOf<double>(fields[i + 1]));
  Object& object = createObject("New Object");
  object.setPosition({numbers[0], numbers[1], numbers[2]});
  object.setRotation({numbers[4], numbers[5], numbers[6], numbers[3]});
  object.setLocalScale({numbers[7], numbers[8], numbers[9]});
  return &object;
}
