/*
 * Looks up covers, grounds, edges and room styles by name in one content table. The references
 * returned lead into that table, so they depend on its entries staying in place.
 */
#include "game/locations/kit/kit.h"

#include <algorithm>

#include "engine/content/content.h"

namespace {

const ContentTable<Kit> theKit("kit/kit");

// Shared by the four lookups; kind only serves the error text, which names what was sought.
template <class Entry>
const Entry& listed(const Dictionary<std::string, Entry>& entries, const std::string& name, const char* kind) {
  if (const Entry* entry = entries.find(name)) return *entry;
  throw std::out_of_range("the kit has no " + std::string(kind) + " \"" + name + "\"");
}

}  // namespace

const Cover& Kit::cover(const std::string& name) {
  return listed(theKit().covers, name, "cover");
}

const Ground& Kit::ground(const std::string& name) {
  return listed(theKit().grounds, name, "ground");
}

const Edge& Kit::edge(const std::string& name) {
  return listed(theKit().edges, name, "edge");
}

const RoomStyle& Kit::room(const std::string& name) {
  return listed(theKit().rooms, name, "room");
}

bool Kit::isLaidByWind(const std::string& look) {
  return std::ranges::count(theKit().laidByWind, look) > 0;
}

Colour toneAt(const std::vector<Colour>& tones, float part) {
  if (tones.empty()) return {};
  // With three tones, a part of 0.75 gives 1.5, halfway between the second and the third. At 1 the
  // lower tone is already the last, so the next index has to be held back to stay in the list.
  const float along = clamp01(part) * static_cast<float>(tones.size() - 1);
  const auto lower = static_cast<std::size_t>(along);
  return lerp(tones[lower], tones[std::min(lower + 1, tones.size() - 1)], along - static_cast<float>(lower));
}
