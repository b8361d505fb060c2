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
  template <class T>
  friend class Ref;

  struct Life {
    int references = 0;
    bool alive = true;
  };

  static void release(Life* life);
  Life* holdLife() const;

  mutable Life* life_ = nullptr;
  bool ended_ = false;
};

// A weak reference: reads as none once its target is gone. Using one that is none throws MissingObject.
// T may also be an interface without Referable as its base, as long as the target itself has it.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) { set(target); }
  Ref(const Ref& other) : target_(other.target_), life_(other.life_) { hold(); }
  Ref(Ref&& other) noexcept
      : target_(std::exchange(other.target_, nullptr)), life_(std::exchange(other.life_, nullptr)) {}
  template <class U>
  requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
      : Ref(static_cast<T*>(other.get())) {}
  ~Ref() { drop(); }

  Ref& operator=(Ref other) noexcept {
    std::swap(target_, other.target_);
    std::swap(life_, other.life_);
    return *this;
  }

  using Target = T;

  T* get() const { return life_ && life_->alive ? target_ : nullptr; }
  operator T*() const { return get(); }
  T* operator->() const { return &required(); }
  T& operator*() const { return required(); }

 private:
  T& required() const {
    T* target = get();
    if (!target) throwMissingObject(typeid(T).name());
    return *target;
  }

  void set(T* target) {
    if (!target) return;
    const Referable* referable = nullptr;
    if constexpr (std::is_base_of_v<Referable, T>) {
      referable = target;
    } else {
      referable = dynamic_cast<const Referable*>(target);
    }
    if (!referable) return;
    target_ = target;
    life_ = referable->holdLife();
  }

  void hold() {
    if (life_) ++life_->references;
  }

  void drop() {
    if (life_) Referable::release(life_);
  }

  T* target_ = nullptr;
  Referable::Life* life_ = nullptr;
};
