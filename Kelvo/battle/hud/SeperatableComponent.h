#pragma once
#include <utility>
#include <vector>

#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"
#include "Kelvo/core/FrameOrder.h"

namespace Kelvo {

class IVisibleHUD;

// Lifts parts of a plate out of it, below another node, and keeps them where they were seen.
class SeperatableComponent : public Component {
 public:
  static constexpr auto frameOrder = FrameOrder::LiftedParts;

  Live<Node> parent;  // where they go
  List<Live<Node>> seperatables = empty;
  bool syncPos = false;        // they follow in each frame; else they are placed when the plate comes
  bool traceHierachy = false;  // they come and go with it
  FIELDS(parent, seperatables, syncPos, traceHierachy)

  bool hasParent() const { return bool(parent); }
  void SetParent(Live<Node> node);
  void init();
  void release();                               // puts them back
  Live<Node> getPivot(const Node& part) const;  // what holds its place in the plate

  void onWake() override;
  void onEnable() override;
  void onLateFrame() override;
  void onDisable() override;
  void onDestroy() override;

 private:
  struct Pair {
    Live<Rect> part, pivot;
  };
  static void place(const Pair& pair);
  void show(bool on);

  std::vector<Pair> pivots;
  bool inited = false;
  bool _shouldSyncPos = false;
  Live<IVisibleHUD> hud;
};

}  // namespace Kelvo
