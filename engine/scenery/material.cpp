#include "engine/scenery/material.h"

#include <algorithm>
#include <memory>

#include "engine/core/per_run.h"

REGISTER(Material)

namespace {

template <class Value>
void assign(Dictionary<std::string, Value>& values, const std::string& name, const Value& value, unsigned& version) {
  Value& known = values[name];
  if (known == value) return;
  known = value;
  ++version;
}

PerRun<std::vector<std::shared_ptr<Material>>> copies;
PerRun<ShaderValues> sharedValues;

}  // namespace

bool ShaderValues::has(const std::string& name) const {
  return numbers.contains(name) || vectors.contains(name) || textures.contains(name);
}

float ShaderValues::number(const std::string& name) const {
  const float* known = numbers.find(name);
  return known ? *known : 0;
}

Vector4 ShaderValues::vector(const std::string& name) const {
  const Vector4* known = vectors.find(name);
  return known ? *known : Vector4();
}

Texture* ShaderValues::texture(const std::string& name) const {
  const Ref<Texture>* known = textures.find(name);
  return known ? known->get() : nullptr;
}

void ShaderValues::set(const std::string& name, float value) {
  assign(numbers, name, value, version);
}

void ShaderValues::set(const std::string& name, const Vector4& value) {
  assign(vectors, name, value, version);
}

void ShaderValues::set(const std::string& name, Texture* value) {
  assign(textures, name, Ref<Texture>(value), version);
}

Material& copyMaterial(const Material& original, std::string name) {
  auto copy = std::make_shared<Material>();
  static_cast<ShaderValues&>(*copy) = original;
  copy->shader = original.shader;
  copy->name = std::move(name);
  copies.push_back(std::move(copy));
  return *copies.back();
}

void discardMaterial(Material* copy) {
  std::erase_if(copies, [&](const auto& known) { return known.get() == copy; });
}

ShaderValues& sharedShaderValues() {
  return sharedValues;
}
