/*
 * A target and its weak references share one counted record, made when the first reference is
 * taken; endLife marks it dead, and the last holder deletes it.
 */
#include "engine/core/ref.h"

#include "engine/core/type_name.h"

void throwMissingObject(const char* type) {
  throw MissingObject("a reference to " + readableTypeName(type) + " is none");
}

void Referable::endLife() {
  // Stays set, so no reference taken later makes a new record. A second call finds no record and
  // returns.
  ended_ = true;
  if (!life_) return;
  life_->alive = false;
  release(std::exchange(life_, nullptr));
}

Referable::Life* Referable::holdLife() const {
  if (ended_) return nullptr;
  // The target itself holds one reference, so that the record outlives neither side.
  if (!life_) life_ = new Life{.references = 1};
  ++life_->references;
  return life_;
}

void Referable::release(Life* life) {
  if (--life->references == 0) delete life;
}

WeakLink& WeakLink::operator=(const WeakLink& other) {
  return *this = WeakLink(other);
}

WeakLink& WeakLink::operator=(WeakLink&& other) noexcept {
  WeakLink taken(std::move(other));
  std::swap(target_, taken.target_);
  std::swap(life_, taken.life_);
  return *this;
}

// Expects an empty link, since a record held before would not be released.
void WeakLink::link(const void* target, const Referable* referable) {
  if (!referable) return;
  target_ = const_cast<void*>(target);
  life_ = referable->holdLife();
}
