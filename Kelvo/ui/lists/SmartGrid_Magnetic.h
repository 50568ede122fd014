#pragma once
#include "engine/ui/ScrollView.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Makes the scroll view on the same node snap to the nearest page after a drag.
class SmartGrid_Magnetic : public Component, public DragBeginHandler, public DragEndHandler {
 public:
  float mageticPower = 0.1f;
  float moveTime = 1;
  List<float> targetValues = empty;  // scroll positions of the pages, from 0 to 1
  FIELDS(mageticPower, moveTime, targetValues)

  int getCurPage() const { return targetNum_; }
  void prevPageMove();
  void nextPageMove();

  void onBegin() override;
  void onFrame() override;
  void onDragBegin(PointerEvent&) override { magneticMove_ = false; }
  void onDragEnd(PointerEvent&) override;

 private:
  void moveTo(int page);
  Live<ScrollView> targetScroll_;
  bool magneticMove_ = false;
  float moveTargetPos_ = 0;
  int targetNum_ = 0;
};

}  // namespace Kelvo
