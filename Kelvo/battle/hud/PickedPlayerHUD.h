#pragma once
#include "engine/ui/Layout.h"
#include "Kelvo/battle/control/PickingTarget.h"

namespace Kelvo {

// Name of one of the things that lay under the finger, to be picked from.
class PickedPlayerTag : public Component, public LayoutElement {
 public:
  Live<Label> tmp_name;
  FIELDS(tmp_name)
  static void plain(Node& node);

  void Set(Live<PickingTarget> target);
  const Live<PickingTarget>& target() const { return target_; }
  Live<PickingTarget::IHandler> getHandler() const { return target_ ? target_->handler : nullptr; }

  // As large as it is.
  float minSize(Axis axis) override { return along(axis, Rect::of(node()).size()); }
  float preferredSize(Axis axis) override { return minSize(axis); }
  float flexibleSize(Axis axis) override { return minSize(axis); }
  int layoutPriority() override { return 1; }
  void onWake() override;

 private:
  Live<PickingTarget> target_;
};

// Picks what is nearest under a tap. Where more lay there, it offers the others for a while, people last.
class PickedPlayerHUD : public Component {
 public:
  int viewCount = 3;  // as many are offered
  Live<Node> container;
  List<Live<PickedPlayerTag>> tags = empty;
  Live<GridLayout> grid;
  float disableDistance = 20;  // from the hero; one that is farther ends the offer
  float totalLiveTime = 10;    // seconds
  FIELDS(viewCount, container, tags, grid, disableDistance, totalLiveTime)
  static void plain(Node& node);

  bool OnPicking();  // where the pointer is; false when nothing lies there
  void Show(List<Live<PickingTarget>> list);
  void processSelectTarget(Live<PickingTarget> target);
  void close();
  bool isOpened() const { return container && container->active(); }

  void onWake() override;
  void onFrame() override;

 private:
  void setData(const List<Live<PickingTarget>>& list);
  bool isAnyTooFar() const;
  float distanceCheckDelay_ = 0, curLiveTime_ = 0;
};

}  // namespace Kelvo
