#pragma once

#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>

// Thrown when a reference is used whose target is gone, or was never set.
class MissingObject : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

[[noreturn]] void throwMissingObject(const char* type);

// Base of everything that weak references can point at: objects, components and data assets.
class Referable {
 public:
  Referable() = default;
  Referable(const Referable&) = delete;
  Referable& operator=(const Referable&) = delete;
  virtual ~Referable() { endLife(); }

  // From here on every reference to this reads as none, although the memory may stay a little longer.
  void endLife();

 private:
  friend class WeakLink;

  struct Life {
    int references = 0;
    bool alive = true;
  };

  static void release(Life* life);
  Life* holdLife() const;

  mutable Life* life_ = nullptr;
  bool ended_ = false;
};

// What all weak references share, whatever they point at.
class WeakLink {
 public:
  WeakLink() = default;
  WeakLink(const WeakLink& other) : target_(other.target_), life_(other.life_) {
    if (life_) ++life_->references;
  }
  WeakLink(WeakLink&& other) noexcept : target_(other.target_), life_(other.life_) { other.life_ = nullptr; }
  WeakLink& operator=(const WeakLink& other);
  WeakLink& operator=(WeakLink&& other) noexcept;
  ~WeakLink() {
    if (life_) Referable::release(life_);
  }

 protected:
  void* living() const { return life_ && life_->alive ? target_ : nullptr; }
  void link(const void* target, const Referable* referable);

 private:
  void* target_ = nullptr;
  Referable::Life* life_ = nullptr;
};

// A weak reference: reads as none once its target is gone. Using one that is none throws MissingObject.
// T may also be an interface without Referable as its base, as long as the target itself has it.
template <class T>
class Ref : public WeakLink {
 public:
  using Target = T;

  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) {
    if constexpr (std::is_base_of_v<Referable, T>) {
      link(target, target);
    } else {
      link(target, dynamic_cast<const Referable*>(target));
    }
  }
  template <class U>
  requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
      : Ref(static_cast<T*>(other.get())) {}

  T* get() const { return static_cast<T*>(living()); }
  operator T*() const { return static_cast<T*>(living()); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    void* target = living();
    if (!target) throwMissingObject(typeid(T).name());
    return *static_cast<T*>(target);
  }
};
