#pragma once
#include "engine/assets/Archive.h"

namespace engine {

// An asset in the field list of a component: a template names it by its path. It holds the same object as a Ref.
struct AssetField {
  virtual const Text& path() const = 0;
  virtual void set(const Text& path) = 0;  // loads it; none when it is missing or of another kind, and the path stays
};

template <class T>
class Asset : public Ref<T> {
 public:
  Asset() = default;
  Asset(Ref<T> asset) : Ref<T>(std::move(asset)) {}
  Asset(std::nullptr_t) {}
  const Text& path() const { return path_; }  // absent for one that code made
  Asset(Ref<T> asset, Text path) : Ref<T>(std::move(asset)), path_(std::move(path)) {}

 private:
  Text path_;
};

template <class T>
void syncMember(ISynchronizer&, Asset<T>&) {}

}  // namespace engine
