#pragma once
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

// Maps original nodes and components to their copies.
class Copies {
 public:
  void add(const Living& original, Living& copy) { copies_.emplace(&original, &copy); }
  void add(Component& original, Component& copy) {
    copies_.emplace(&original, &copy);
    components_.emplace_back(&original, &copy);
  }
  // Returns the original itself if it wasn't copied.
  Living* find(Living* original) const {
    auto found = copies_.find(original);
    return found == copies_.end() ? original : found->second;
  }
  const std::vector<std::pair<Component*, Component*>>& components() const { return components_; }

 private:
  std::unordered_map<const Living*, Living*> copies_;
  std::vector<std::pair<Component*, Component*>> components_;
};

// Copies all listed fields from the original components. References between copied objects lead to the copies.
void copyFields(const Copies& copies);

}  // namespace engine
