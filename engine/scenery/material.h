#pragma once

#include <string>
#include <string_view>

#include "engine/core/dictionary.h"
#include "engine/core/reflection.h"
#include "engine/maths/vector4.h"
#include "engine/scenery/texture.h"

FIELDS_OF(Vector4, x, y, z, w)

// How a surface looks: a shader and its named values. Everyone who uses the material sees a change of it. The values
// are kept without a window too, since the game reads them back.
class Material : public Asset {
 public:
  bool has(const std::string& name) const;

  // A value that nobody set is 0, or no texture.
  float number(const std::string& name) const;
  Colour colour(const std::string& name) const { return vector(name).colour(); }
  Vector4 vector(const std::string& name) const;
  Texture* texture(const std::string& name) const;
  const std::vector<Vector4>& list(const std::string& name) const;  // of numbers: they stand in x

  void set(const std::string& name, float value);
  void set(const std::string& name, const Vector4& value);
  void set(const std::string& name, Texture* value);
  void setList(const std::string& name, std::vector<Vector4> values);
  void setList(const std::string& name, const std::vector<float>& numbers);

  std::string shader = "Default";
  Dictionary<std::string, float> numbers;
  Dictionary<std::string, Vector4> vectors;  // and colours
  Dictionary<std::string, Ref<Texture>> textures;
  Dictionary<std::string, std::vector<Vector4>> lists;
  unsigned version = 1;  // grows with every change, for whoever draws

  FIELDS(shader, numbers, vectors, textures)
};

// A copy with values of its own. It lasts until it is discarded, or until the run ends.
Material& copyMaterial(const Material& original, std::string name);
void discardMaterial(Material* copy);

// Values that all shaders of this run can read.
Material& sharedShaderValues();
