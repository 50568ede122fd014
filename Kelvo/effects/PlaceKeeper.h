#pragma once
#include <vector>

#include "Kelvo/core/FrameOrder.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// A module that puts things right after all has moved. It lets go of what was switched off once, and of all when a
// stage ends.
template <class Self, class Value>
class PlaceKeeper : public Module<Self> {
 public:
  static constexpr auto frameOrder = FrameOrder::GroundKeepers;

  static void add(Node& node, const Value& value) {
    if (Self::Instance) Self::Instance->elements_.push_back({node, value});
  }
  // The pool may hand something out again within the frame in which it came back.
  static void forget(Node& node) {
    if (Self::Instance) std::erase_if(Self::Instance->elements_, [&](auto& one) { return one.node == Live(node); });
  }

  Routine Init() override { co_return; }
  void OnBattleStageRelease(SceneType, Ptr<const FieldData>) override { elements_.clear(); }
  void onLateFrame() override {
    std::erase_if(elements_, [](auto& one) {
      if (!one.node || !one.node->activeInScene()) return true;
      Self::put(*one.node, one.value);
      return false;
    });
  }

 private:
  struct Element {
    Live<Node> node;
    Value value;
  };
  std::vector<Element> elements_;
};

}  // namespace Kelvo
