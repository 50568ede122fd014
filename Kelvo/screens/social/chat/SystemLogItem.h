#pragma once
#include "Kelvo/screens/social/chat/SystemMsgStore.h"
#include "Kelvo/ui/lists/SmartGridEx.h"

namespace Kelvo {

// A row of the event log.
class SystemLogItem : public Component, public SmartGridEx::ILayoutItem {
 public:
  Live<Label> elapsed, msg;
  Live<Image> imgBg, img;
  Live<Button> btn;     // optional
  Live<Rect> parentTr;  // area of the list, which sets the width of the row
  float baseHeight = 23, calculatedHeight = 40, MaxWidth = 300;
  FIELDS(elapsed, msg, imgBg, img, btn, parentTr, baseHeight, calculatedHeight, MaxWidth)
  void plain(Node& node);

  void Set(const Ref<SystemMsgContainer>& log);
  // Shows all entries of a store: SystemLogItem::show<SystemMsgStore>(*grid)
  template <class Store>
  static void show(SmartGridEx& grid) {
    List<Ref<SystemMsgContainer>> logs = empty;
    for (int i = 0; i < Store::Instance->GetCount(); ++i) logs.add(Store::Instance->GetAt(i));
    grid.show<SystemLogItem>(logs);
  }

  void onWake() override;
  Vector2 getLayoutSize(Object&) override { return {MaxWidth, calculatedHeight}; }
  float minSize(Axis axis) override { return axis == Axis::Horizontal ? MaxWidth : baseHeight; }
  float preferredSize(Axis axis) override;
  float flexibleSize(Axis axis) override { return preferredSize(axis); }
  int layoutPriority() override { return 1; }
};

}  // namespace Kelvo
