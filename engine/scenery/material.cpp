/*
 * Stores a surface's named values in one dictionary per kind and hands them back, with a plain
 * default for an absent name. The setters all end in one helper, which raises the version only
 * when a value differs. Copies and the shared values are owned by per-run storage, and callers get
 * references to them.
 */
#include "engine/scenery/material.h"

#include <algorithm>
#include <memory>

#include "engine/content/content_reader.h"
#include "engine/core/per_run.h"

REGISTER(Material)
REGISTER(Texture)

namespace {

// Written like a colour: "#c8742a" or [0, 1, 0, 0].
void readVector4(ContentReader& reader, Vector4& vector, const ContentValue& from) {
  Colour colour;
  reader.read(colour, from);
  vector = colour;
}

const ContentForm<Vector4, readVector4> vectors4;

template <class Value>
void assign(Dictionary<std::string, Value>& values, const std::string& name, const Value& value, unsigned& version) {
  // Setting 2 twice raises the version once: the second call finds an equal value and returns
  // before the write.
  Value& known = values[name];
  if (known == value) return;
  known = value;
  ++version;
}

PerRun<std::vector<std::shared_ptr<Material>>> copies;
PerRun<std::shared_ptr<Material>> sharedValues;

}  // namespace

bool Material::has(const std::string& name) const {
  return numbers.contains(name) || vectors.contains(name) || textures.contains(name) || lists.contains(name);
}

float Material::number(const std::string& name) const {
  const float* known = numbers.find(name);
  return known ? *known : 0;
}

Vector4 Material::vector(const std::string& name) const {
  const Vector4* known = vectors.find(name);
  return known ? *known : Vector4();
}

Texture* Material::texture(const std::string& name) const {
  const Ref<Texture>* known = textures.find(name);
  return known ? known->get() : nullptr;
}

const std::vector<Vector4>& Material::list(const std::string& name) const {
  // The method returns a reference, so an absent name needs an empty list that outlives the call.
  static const std::vector<Vector4> none;
  const auto* known = lists.find(name);
  return known ? *known : none;
}

void Material::set(const std::string& name, float value) {
  assign(numbers, name, value, version);
}

void Material::set(const std::string& name, const Vector4& value) {
  assign(vectors, name, value, version);
}

void Material::set(const std::string& name, Texture* value) {
  assign(textures, name, Ref<Texture>(value), version);
}

void Material::setList(const std::string& name, std::vector<Vector4> values) {
  assign(lists, name, values, version);
}

void Material::setList(const std::string& name, const std::vector<float>& numbers) {
  std::vector<Vector4> values;
  for (const float number : numbers) values.emplace_back(number, 0, 0, 0);
  setList(name, std::move(values));
}

Material& copyMaterial(const Material& original, std::string name) {
  // The copy counts its version from 1 again, whatever the original has reached. Textures are
  // copied as references, so both materials point to the same pictures.
  auto copy = std::make_shared<Material>();
  copy->shader = original.shader;
  copy->numbers = original.numbers;
  copy->vectors = original.vectors;
  copy->textures = original.textures;
  copy->lists = original.lists;
  copy->setName(std::move(name));
  copies.push_back(std::move(copy));
  return *copies.back();
}

void discardMaterial(Material* copy) {
  // Matches by address, so a pointer that isn't among the copies, null included, erases nothing.
  std::erase_if(copies, [&](const auto& known) { return known.get() == copy; });
}

Material& sharedShaderValues() {
  if (!sharedValues) sharedValues = std::make_shared<Material>();
  return *sharedValues;
}
