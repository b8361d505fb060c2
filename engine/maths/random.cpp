/*
 * Draws repeatable numbers from a seed, unless scripted results are waiting. The float and integer
 * draws ask scripted() first and advance the state through next() only when the queue is empty.
 * The queue is shared with generators from fresh(), so whichever draws first takes the front
 * entry.
 */
#include "engine/maths/random.h"

#include <fmt/format.h>

#include <cmath>
#include <stdexcept>

#include "engine/maths/scalar.h"

Random::Random(std::uint64_t seed) : Random(seed, std::make_shared<std::vector<double>>()) {}

// SplitMix64: small, quick, and good from the first draw on, whatever the seed.
std::uint64_t Random::next() {
  std::uint64_t bits = state_ += 0x9e3779b97f4a7c15;
  bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9;
  bits = (bits ^ bits >> 27) * 0x94d049bb133111eb;
  return bits ^ bits >> 31;
}

float Random::between(float low, float high) {
  if (double result; scripted(low, high, result)) return static_cast<float>(result);
  // Dividing by the largest 24-bit number lets the share reach 1; part() divides by one more and
  // stays below it.
  constexpr float kSteps = (1 << 24) - 1;
  return mix(low, high, static_cast<float>(next() >> 40) / kSteps);
}

float Random::part() {
  if (double result; scripted(0, std::nextafter(1.0f, 0.0f), result)) return static_cast<float>(result);
  return static_cast<float>(next() >> 40) / (1 << 24);
}

int Random::below(int low, int end) {
  return whole(low, end > low ? end - 1 : low);
}

int Random::whole(int low, int high) {
  if (high < low) std::swap(low, high);
  if (double result; scripted(low, high, result)) return static_cast<int>(result);
  auto count = static_cast<std::uint64_t>(static_cast<std::int64_t>(high) - low + 1);
  // Scales 32 random bits down to the count: with six values, 0x80000000 gives 3. The 64-bit sums
  // also hold the full int range.
  return static_cast<int>(low + static_cast<std::int64_t>((next() >> 32) * count >> 32));
}

int Random::index(std::size_t count) {
  return count == 0 ? -1 : below(0, static_cast<int>(count));
}

void Random::script(std::initializer_list<double> results) {
  script_->assign(results);
}

bool Random::scripted(double low, double high, double& result) {
  if (script_->empty()) return false;
  result = script_->front();
  // Removed before the range check, so a result that throws is used up too.
  script_->erase(script_->begin());
  if (high < low) std::swap(low, high);
  if (result >= low && result <= high) return true;
  throw std::out_of_range(fmt::format("the scripted draw {} is outside of {} to {}", result, low, high));
}
