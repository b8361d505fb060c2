#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <utility>
#include <vector>

// The source of all chance in the game. The same seed gives the same draws, and a test can write down what comes next.
class Random {
 public:
  explicit Random(std::uint64_t seed = 1);

  // Both ends can come.
  float between(float low, float high);
  // In [0, 1).
  float part();
  // In [low, end): the end itself never comes, unless it equals low.
  int below(int low, int end);
  // Both ends can come.
  int whole(int low, int high);
  // True for `chance` of all draws, 0 to 1.
  bool happens(float chance) { return part() < chance; }

  // A place in a list, −1 for an empty one.
  int index(std::size_t count);
  // One entry of a list; an empty list gives none.
  template <class List>
  typename List::value_type pick(const List& list) {
    int place = index(list.size());
    return place < 0 ? typename List::value_type{} : static_cast<typename List::value_type>(list[place]);
  }
  template <class List>
  void shuffle(List& list) {
    using std::swap;
    for (int last = static_cast<int>(list.size()) - 1; last > 0; --last) swap(list[last], list[whole(0, last)]);
  }

  // A new generator whose draws follow from this one's seed.
  Random fresh() { return Random(next(), script_); }

  // The results of the next draws, here and in fresh generators; afterwards the seed decides again.
  // A result that its draw could never give is a mistake in the test and throws std::out_of_range.
  void script(std::initializer_list<double> results);
  std::size_t scriptedLeft() const { return script_->size(); }

 private:
  Random(std::uint64_t seed, std::shared_ptr<std::vector<double>> script) : state_(seed), script_(std::move(script)) {}

  std::uint64_t next();
  bool scripted(double low, double high, double& result);

  std::uint64_t state_;
  std::shared_ptr<std::vector<double>> script_;
};
