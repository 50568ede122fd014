#pragma once
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <type_traits>
#include <utility>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/base/TypeName.h"

namespace TovakCoreLib {

template <class T>
class Ref;
template <class T, class... A>
Ref<T> make(A&&... args);

// Base of all objects that are shared by Ref. The reference count is part of the object, so an object can create a Ref
// to itself.
class Object {
 public:
  Object() = default;
  Object(const Object&) noexcept {}  // a copy has its own reference count
  Object& operator=(const Object&) noexcept { return *this; }
  virtual ~Object() = default;

  // Returns true if the object is no longer in use, although a Ref still keeps it in memory. Events remove the handlers
  // of such objects.
  virtual bool isDestroyed() const { return false; }

  int refCount() const { return refs_.load(std::memory_order_relaxed) & ~unshared; }

 protected:
  // Called when the last Ref is released, on the thread that releases it.
  virtual void unreferenced() const noexcept {
    refs_.store(unshared, std::memory_order_relaxed);  // the destructor may still create Refs to the object
    delete this;
  }

 private:
  friend class RefBase;
  template <class T, class... A>
  friend Ref<T> make(A&&... args);
  // Set for objects that are local variables or members, so that a Ref never deletes them.
  static constexpr int32_t unshared = 1 << 30;
  // Returns whether this was the last Ref. If the count is 1, no other thread can change it, so no atomic
  // read-modify-write operation is needed.
  bool release() const noexcept {
    if (refs_.load(std::memory_order_acquire) != 1) return refs_.fetch_sub(1, std::memory_order_acq_rel) == 1;
    refs_.store(0, std::memory_order_relaxed);
    return true;
  }
  mutable std::atomic<int32_t> refs_ = unshared;
};

// Base of all Refs, so that field lists can set a Ref of any type. Also works with types that are only declared.
class RefBase {
 public:
  Object* object() const { return object_; }
  explicit operator bool() const { return object_ != nullptr; }
  void reset() noexcept { RefBase().swap(*this); }
  void swap(RefBase& other) noexcept { std::swap(object_, other.object_); }
  // The caller must ensure that the object has the type that this Ref is declared for.
  void set(Object* object) noexcept { RefBase(object).swap(*this); }
  friend bool operator==(const RefBase& a, const RefBase& b) { return a.object_ == b.object_; }

 protected:
  RefBase() = default;
  explicit RefBase(Object* object) noexcept : object_(object) { take(); }
  RefBase(const RefBase& other) noexcept : object_(other.object_) { take(); }
  RefBase(RefBase&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  ~RefBase() {
    if (object_ && object_->release()) object_->unreferenced();
  }
  struct Adopt {};
  RefBase(Object* object, Adopt) noexcept : object_(object) {}

 private:
  void take() const noexcept {
    if (object_) object_->refs_.fetch_add(1, std::memory_order_relaxed);
  }
  Object* object_ = nullptr;
};

template <class T>
class Ref : public RefBase {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) noexcept : RefBase(const_cast<std::remove_const_t<T>*>(object)) {}
  Ref(const Ref&) noexcept = default;
  Ref(Ref&&) noexcept = default;
  template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
  Ref(const Ref<U>& other) noexcept : RefBase(other) {}
  template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
  Ref(Ref<U>&& other) noexcept : RefBase(std::move(other)) {}
  Ref& operator=(Ref other) noexcept {
    swap(other);
    return *this;
  }

  T* get() const { return static_cast<T*>(object()); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!object()) failOnNull();
    return *get();
  }
  // Returns the object as a derived type, or null if it isn't one.
  template <class U>
  Ref<U> as() const {
    return Ref<U>(dynamic_cast<U*>(get()));
  }

  friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a.object(); }

 private:
  template <class U, class... A>
  friend Ref<U> make(A&&... args);
  Ref(T* object, Adopt how) noexcept : RefBase(const_cast<std::remove_const_t<T>*>(object), how) {}
  [[noreturn]] static void failOnNull() { throwNull(typeName<T>()); }
};

namespace detail {
// All lists of Refs store this type, so that the compiler creates one kind of vector instead of thousands.
class AnyRef : public RefBase {
 public:
  AnyRef() = default;
  AnyRef(const RefBase& ref) noexcept : RefBase(ref) {}
  AnyRef(RefBase&& ref) noexcept : RefBase(std::move(ref)) {}
  AnyRef(const AnyRef&) noexcept = default;
  AnyRef(AnyRef&&) noexcept = default;
  AnyRef& operator=(AnyRef other) noexcept {
    swap(other);
    return *this;
  }
};
template <class T>
struct CellOf;
template <class T>
struct CellOf<Ref<T>> {
  using Type = AnyRef;
};
}  // namespace detail

// Creates a shared object. Always use this instead of `new`.
template <class T, class... A>
Ref<T> make(A&&... args) {
  T* object = new T(std::forward<A>(args)...);
  // Keeps the count of the Refs that the constructor has created.
  auto& refs = static_cast<const Object*>(object)->refs_;
  if (refs.load(std::memory_order_relaxed) == Object::unshared)
    refs.store(1, std::memory_order_relaxed);
  else
    refs.fetch_sub(Object::unshared - 1, std::memory_order_relaxed);
  return Ref<T>(object, typename Ref<T>::Adopt{});
}

// A non-owning pointer with the same null check as Ref, for objects that live long enough, such as design rows.
template <class T>
class Ptr {
 public:
  constexpr Ptr() = default;
  constexpr Ptr(std::nullptr_t) {}
  constexpr Ptr(T* target) : target_(target) {}
  template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>)
  constexpr Ptr(Ptr<U> other) : target_(other.get()) {}

  constexpr T* get() const { return target_; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!target_) failOnNull();
    return *target_;
  }
  constexpr explicit operator bool() const { return target_ != nullptr; }
  friend constexpr bool operator==(Ptr, Ptr) = default;

 private:
  [[noreturn]] static void failOnNull() { throwNull(typeName<T>()); }
  T* target_ = nullptr;
};

}  // namespace TovakCoreLib

template <class T>
struct std::hash<TovakCoreLib::Ref<T>> {
  size_t operator()(const TovakCoreLib::Ref<T>& ref) const { return std::hash<void*>()(ref.object()); }
};
template <class T>
struct std::hash<TovakCoreLib::Ptr<T>> {
  size_t operator()(TovakCoreLib::Ptr<T> ptr) const { return std::hash<const void*>()(ptr.get()); }
};
