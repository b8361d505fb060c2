#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/ref.h"
#include "game/core/names/short_names.h"

// What the survivor can lay his hands on where he stands: his bag, his pockets and, in a base, its boxes. A stock
// counts in exactly the places from which it takes. It is made for one question or one deed, and not kept.
class Stock {
 public:
  using Box = BoxTrigger;
  using Rows = std::vector<ItemAmountRow>;

  static constexpr const char* kHomeBox = "box_home_init";  // the one that stood there before he came

  static Stock inBag();        // and in his pockets, as in all of them
  static Stock forCrafting();  // the bag; at home then the built boxes, then the home box
  static Stock forBuilding();  // the bag, the home box, the built boxes of the base that is loaded

  uint32_t count(uint32_t itemID) const;
  bool has(const Rows& rows, uint32_t times = 1) const;

  // As many as there are; answers how many that was. A box that gave something is saved.
  uint32_t take(uint32_t itemID, uint32_t amount) const;
  uint32_t takeFromBoxes(uint32_t itemID, uint32_t amount) const;
  // All of it, or nothing.
  bool take(const Rows& rows, uint32_t times = 1) const;

  // In the order in which they give.
  const std::vector<Ref<Box>>& boxes() const& { return boxes_; }
  std::vector<Ref<Box>> boxes() && { return std::move(boxes_); }

 private:
  void addBuiltBoxes();
  void addHomeBox();

  std::vector<Ref<Box>> boxes_;
};
