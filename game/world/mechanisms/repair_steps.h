#pragma once

#include <optional>
#include <string>

// One step of one of those repairs, known by the name of its mechanism: "Pier 2".
class RepairStep {
 public:
  // A kit is whatever the survivor has put down himself, to be assembled.
  enum class Of { Bridge, Pier, Boat, ATV, ATVUpgrade, FishingSpider, Watermill, Kit };

  RepairStep(std::string_view uniqueName, int level);

  bool is(Of what) const { return what_ == what; }
  bool isOnTheWater() const { return is(Of::Pier) || is(Of::Boat); }
  // Whether the survivor can walk up to it and work on it. Later steps of vehicles are called up from their window.
  bool isOffered() const;
  // None where another step decides how it looks.
  std::optional<bool> looksRepaired() const;
  // A boat can't be better than the pier at which it is built.
  bool waitsForPier() const;

  void markAsDone() const;
  std::string message() const;    // for the quests; may be empty
  std::string titleTerm() const;  // empty for a kit

 private:
  int lastDone() const;

  Of what_ = Of::Kit;
  int step_ = 1;
};
