#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/enumeration.h"
#include "engine/core/per_run.h"

struct PerkData;

// The survivor's skills. Each level gives him a point, each point raises one perk by a rank, and the rank sets the one
// stat by which the rest of the game knows that perk.
class Perks : public Component {
 public:
  MEMBER_ENUM(PerkGroup, Perk_1, Perk_2, Perk_3, Perk_4, Perk_5, Perk_6)
  MEMBER_ENUM(PerkColor, Blue, Green, Yellow)
  enum class Refusal { MaxRank, NotEnoughLVL, NotEnoughPoints };

  static constexpr int kResetPrice = 10;  // gold for taking one rank back
  static inline PerRun<Ref<Perks>> Instance;

  Perks();
  ~Perks() override;

  // Those that open first stand first. None until the saved game is read.
  std::vector<PerkData*> perksOf(PerkGroup group);
  PerkData* perk(std::string_view nameKey);

  static std::optional<Refusal> whyNotImprove(const PerkData& perk);
  bool canImproveAny() const;
  bool ImproveRank(PerkData& perk);
  static bool CanReset(const PerkData& perk);
  bool ResetRank(PerkData& perk);

  void onCreate() override;
  void onStart() override { start(load()); }

 private:
  Routine load();
  void SavePerksData() const;

  std::vector<PerkData> data;
};

struct RankData {
  int level = 1;  // at which it opens
  float stat_value = 0;

  FIELDS(level, stat_value)
};

struct PerkData {
  Perks::PerkGroup perkGroup = Perks::PerkGroup::Perk_1;
  std::string icon;
  std::string nameKey;  // also by which it is saved
  std::string descriptionKey;
  Perks::PerkColor type = Perks::PerkColor::Blue;
  std::vector<RankData> rankData;
  std::string stat;

  int rank = -1;  // that he has bought; −1 is none

  std::string nameLocalize() const;
  std::string descriptionLocalize(const RankData& ofRank) const;
  void apply() const;  // its rank to the survivor's stat

  FIELDS(perkGroup, icon, nameKey, descriptionKey, type, rankData, stat)
};
