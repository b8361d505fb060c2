/*
 * Picks the set of texts and icons that belongs to a faction and builds terms from its prefix,
 * which the accessors in the header hand out.
 */
#include "game/events/raider_event/raider_faction_helper.h"

#include "engine/text/strings.h"

REGISTER(RaiderFactionHelper)

const RaiderFactionHelper::Faces& RaiderFactionHelper::faces(RaidFactions faction) const {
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
      return strangers;
  }
}

// "NPCs/{0}_Head" for the rebels becomes "NPCs/Rebel_Head".
std::string RaiderFactionHelper::filled(const std::string& key, RaidFactions faction) const {
  return replaced(key, "{0}", GetPrefix(faction));
}

std::string RaiderFactionHelper::lineOfChief(RaidFactions faction, const std::string& line) const {
  return "<" + faces(faction).speaker + ">Raiders/" + GetPrefix(faction) + "/" + line;
}
