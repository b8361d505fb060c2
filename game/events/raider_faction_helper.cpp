/*
 * Finds the faces that belong to a raider faction, and puts the faction's prefix into a key in
 * place of "{0}".
 */
#include "game/events/raider_faction_helper.h"

#include "engine/text/strings.h"

REGISTER(RaiderFactionHelper)

const RaiderFactionHelper::Faces& RaiderFactionHelper::faces(RaidFactions faction) const {
  // Static because a reference to it is returned.
  static const Faces nobody;
  switch (faction) {
    case RaidFactions::AGR:
      return agr;
    case RaidFactions::Institute:
      return institute;
    case RaidFactions::Rebel:
      return rebel;
    case RaidFactions::Smuggler:
      return smuggler;
    default:
      return nobody;
  }
}

std::string RaiderFactionHelper::filled(const std::string& key, RaidFactions faction) const {
  return replaced(key, "{0}", GetPrefix(faction));
}
