#pragma once
#include "engine/ui/Layout.h"
#include "Kelvo/battle/control/PickingTarget.h"

namespace Kelvo {

// One of several targets that were under a tap, for the player to choose from.
class PickedPlayerTag : public Component, public LayoutElement {
 public:
  Live<Label> tmp_name;
  FIELDS(tmp_name)
  void plain(Node& node);

  void Set(Live<PickingTarget> target);
  const Live<PickingTarget>& target() const { return target_; }
  Live<PickingTarget::IHandler> getHandler() const { return target_ ? target_->handler : nullptr; }

  // Keeps its current size in a layout.
  float minSize(Axis axis) override { return along(axis, Rect::of(node()).size()); }
  float preferredSize(Axis axis) override { return minSize(axis); }
  float flexibleSize(Axis axis) override { return minSize(axis); }
  int layoutPriority() override { return 1; }
  void onWake() override;

 private:
  Live<PickingTarget> target_;
};

// Picks the nearest target under a tap. If there are several, lists them for a while, players last.
class PickedPlayerHUD : public Component {
 public:
  int viewCount = 3;  // largest number of targets in the list
  Live<Node> container;
  List<Live<PickedPlayerTag>> tags = empty;
  Live<GridLayout> grid;
  float disableDistance = 20;  // the list closes if a target is farther away from the hero
  float totalLiveTime = 10;    // seconds
  FIELDS(viewCount, container, tags, grid, disableDistance, totalLiveTime)
  void plain(Node& node);

  bool OnPicking();  // picks at the position of the pointer; returns false if nothing was hit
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
