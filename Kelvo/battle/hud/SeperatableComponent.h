#pragma once
#include <utility>
#include <vector>

#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"
#include "Kelvo/core/FrameOrder.h"

namespace Kelvo {

class IVisibleHUD;

// Moves parts of a plate to another parent node, and keeps their positions on the screen.
class SeperatableComponent : public Component {
 public:
  static constexpr auto frameOrder = FrameOrder::LiftedParts;

  Live<Node> parent;  // the new parent of the parts
  List<Live<Node>> seperatables = empty;
  bool syncPos = false;        // updates the positions every frame, otherwise only when the plate is activated
  bool traceHierachy = false;  // shows and hides the parts together with the plate
  FIELDS(parent, seperatables, syncPos, traceHierachy)

  bool hasParent() const { return bool(parent); }
  void SetParent(Live<Node> node);
  void init();
  void release();                               // moves the parts back into the plate
  Live<Node> getPivot(const Node& part) const;  // the node that keeps the part's place in the plate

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
