/*
 * Declares a log row that tells the layout its own size. Widths come from MaxWidth and the list's
 * area, heights from baseHeight and calculatedHeight.
 */
#pragma once
#include "engine/ui/Layout.h"
#include "Kelvo/Base.h"

namespace engine {
class Button;
class Image;
class Label;
}  // namespace engine

namespace Kelvo {

struct SystemMsgContainer;

// A row of the log of events.
class SystemLogItem : public Component, public LayoutElement {
 public:
  Live<Label> elapsed, msg;
  Live<Image> imgBg, img;
  Live<Button> btn;     // may be missing
  Live<Rect> parentTr;  // the list's area
  float baseHeight = 23, calculatedHeight = 100, MaxWidth = 300;
  FIELDS(elapsed, msg, imgBg, img, btn, parentTr, baseHeight, calculatedHeight, MaxWidth)

  void Set(const Ref<SystemMsgContainer>& log);

  void onWake() override;
  float minSize(Axis axis) override { return axis == Axis::Horizontal ? MaxWidth : baseHeight; }
  // With the defaults, a row is 100 high if there is room and shrinks to 23 at the least. The
  // width is 0 until onWake has measured parentTr.
  float preferredSize(Axis axis) override { return axis == Axis::Horizontal ? parentWidth_ : calculatedHeight; }
  float flexibleSize(Axis axis) override { return preferredSize(axis); }
  int layoutPriority() override { return 1; }

 private:
  float parentWidth_ = 0;
};

}  // namespace Kelvo
