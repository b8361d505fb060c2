#pragma once

#include <cstddef>
#include <initializer_list>
#include <iterator>
#include <optional>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

// A map whose entries keep the order of their adding. A new entry takes the place that was freed last, so stored
// lists come out the same on every machine; clearing starts afresh.
template <class Key, class Value>
class Dictionary {
  using Slot = std::optional<std::pair<Key, Value>>;

  template <class SlotPointer, class Entry>
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = Entry;
    using difference_type = std::ptrdiff_t;
    using pointer = Entry*;
    using reference = Entry&;

    Iterator() = default;
    Iterator(SlotPointer slot, SlotPointer end) : slot_(slot), end_(end) { skipFree(); }
    Entry& operator*() const { return **slot_; }
    Entry* operator->() const { return &**slot_; }
    Iterator& operator++() {
      ++slot_;
      skipFree();
      return *this;
    }
    Iterator operator++(int) {
      Iterator before = *this;
      ++*this;
      return before;
    }
    bool operator==(const Iterator& other) const { return slot_ == other.slot_; }

   private:
    void skipFree() {
      while (slot_ != end_ && !*slot_) ++slot_;
    }

    SlotPointer slot_ = nullptr;
    SlotPointer end_ = nullptr;
  };

 public:
  using key_type = Key;
  using mapped_type = Value;
  using value_type = std::pair<Key, Value>;
  using iterator = Iterator<Slot*, value_type>;
  using const_iterator = Iterator<const Slot*, const value_type>;

  Dictionary() = default;
  Dictionary(std::initializer_list<value_type> entries) {
    for (const auto& [key, value] : entries) (*this)[key] = value;
  }

  std::size_t size() const { return places_.size(); }
  bool empty() const { return places_.empty(); }
  bool contains(const Key& key) const { return places_.contains(key); }

  // The value under the key, made new when there is none.
  Value& operator[](const Key& key) {
    const auto [place, isNew] = places_.try_emplace(key, 0);
    if (isNew) place->second = occupy(key);
    return slots_[place->second]->second;
  }

  Value& at(const Key& key) {
    if (Value* value = find(key)) return *value;
    throw std::out_of_range("a dictionary has no entry of that key");
  }
  const Value& at(const Key& key) const { return const_cast<Dictionary*>(this)->at(key); }

  // The value under the key, or none.
  Value* find(const Key& key) {
    const auto place = places_.find(key);
    return place == places_.end() ? nullptr : &slots_[place->second]->second;
  }
  const Value* find(const Key& key) const { return const_cast<Dictionary*>(this)->find(key); }

  // By its place in the order: at once, unless entries were erased.
  value_type& entry(std::size_t place) {
    return free_.empty() ? *slots_[place] : *std::next(begin(), static_cast<std::ptrdiff_t>(place));
  }
  const value_type& entry(std::size_t place) const { return const_cast<Dictionary*>(this)->entry(place); }

  // Adds an entry; an existing one stays as it is, and the answer is false.
  bool add(const Key& key, Value value) {
    if (contains(key)) return false;
    (*this)[key] = std::move(value);
    return true;
  }

  bool erase(const Key& key) {
    const auto place = places_.find(key);
    if (place == places_.end()) return false;
    slots_[place->second].reset();
    free_.push_back(place->second);
    places_.erase(place);
    return true;
  }

  void clear() {
    places_.clear();
    slots_.clear();
    free_.clear();
  }

  iterator begin() { return {slots_.data(), slots_.data() + slots_.size()}; }
  iterator end() { return {slots_.data() + slots_.size(), slots_.data() + slots_.size()}; }
  const_iterator begin() const { return {slots_.data(), slots_.data() + slots_.size()}; }
  const_iterator end() const { return {slots_.data() + slots_.size(), slots_.data() + slots_.size()}; }

 private:
  std::size_t occupy(const Key& key) {
    if (free_.empty()) {
      slots_.emplace_back(value_type(key, Value()));
      return slots_.size() - 1;
    }
    const std::size_t place = free_.back();
    free_.pop_back();
    slots_[place].emplace(key, Value());
    return place;
  }

  std::vector<Slot> slots_;
  std::vector<std::size_t> free_;
  std::unordered_map<Key, std::size_t> places_;
};
