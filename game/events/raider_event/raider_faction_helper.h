#pragma once

#include <string>

#include "engine/core/component.h"
#include "game/core/names/raid_factions.h"

// Knows the texts, icons and attackers of each raider faction.
class RaiderFactionHelper : public Component {
 public:
  // For no faction they are those of `strangers`.
  const std::string& GetPrefix(RaidFactions faction) const { return faces(faction).prefix; }
  const std::string& GetIcon(RaidFactions faction) const { return faces(faction).icon; }
  const std::string& GetIconForQuestJournal(RaidFactions faction) const { return faces(faction).journalIcon; }
  const std::string& GetSettingsForHomeAttack(RaidFactions faction) const { return faces(faction).attackSettings; }

  // Terms of what raiders are called and say.
  std::string GetChiefNameKey(RaidFactions faction) const { return filled(headNameKeyTemple, faction); }
  std::string GetWereAttackedByKey(RaidFactions faction) const { return filled(wereAttackedByKeyTemple, faction); }
  std::string GetFactionNameKey(RaidFactions faction) const { return filled(factionNameKey, faction); }
  std::string GetNotificationKey(RaidFactions faction) const { return filled(notificationKeyTemple, faction); }
  std::string GetJammerProtectionKey(RaidFactions faction) const { return filled(jammerProtectionKeyTemple, faction); }
  // What their chief says, with the marker of who speaks: "ThatIsAll" gives "<Smuggler>Raiders/Smuggler/ThatIsAll".
  std::string lineOfChief(RaidFactions faction, const std::string& line) const;

  struct Faces {
    std::string prefix;
    std::string icon;
    std::string journalIcon;
    std::string attackSettings;  // the spawn settings of an attack on the home
    std::string speaker;         // the `TypeCharacter` of their chief

    FIELDS(prefix, icon, journalIcon, attackSettings, speaker)
  };

  std::string headNameKeyTemple = "NPCs/{0}_Head";
  std::string wereAttackedByKeyTemple = "Raiders/{0}/YouWereAttackedBy";
  std::string factionNameKey = "{0}";
  std::string notificationKeyTemple = "Raiders/{0}/Notification";
  std::string jammerProtectionKeyTemple = "Raiders/{0}/JammerProtection";
  Faces agr{.prefix = "AGR"};
  Faces institute{.prefix = "Institute"};
  Faces rebel{.prefix = "Rebel"};
  Faces smuggler{.prefix = "Smuggler"};
  Faces strangers;

  FIELDS(headNameKeyTemple, wereAttackedByKeyTemple, factionNameKey, notificationKeyTemple, jammerProtectionKeyTemple,
         agr, institute, rebel, smuggler, strangers)

 private:
  const Faces& faces(RaidFactions faction) const;
  std::string filled(const std::string& key, RaidFactions faction) const;
};
