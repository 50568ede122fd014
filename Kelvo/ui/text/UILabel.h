#pragma once
#include "engine/ui/Layout.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A text that resizes its own Rect, or reports its size to the layout above. Set the text with UILabelUtil.
class UILabel : public Component, public LayoutElement {
 public:
  Live<Label> header;                                // optional label beside the text
  bool layout_width = false, layout_height = false;  // sizes reported to the layout
  bool setWidth = false, setHeight = false;          // sizes applied to its own Rect
  FIELDS(header, named("text", text_), layout_width, layout_height, setWidth, setHeight)

  Live<Label> text();          // defaults to the first label at or below the node
  void updateSetTextByCode();  // keeps LabelLocalFormat from replacing the text
  void SetDirty();

  float minSize(Axis axis) override;
  float preferredSize(Axis axis) override;
  float flexibleSize(Axis axis) override;
  int layoutPriority() override;
  void onEnable() override { SetDirty(); }

 private:
  bool reportsSize(Axis axis) { return (axis == Axis::Horizontal ? layout_width : layout_height) && text(); }
  Live<Label> text_;
  bool updateLabelLocalFormat_ = false;
};

// Set the texts of labels. A null label is ignored, with a warning in the log.
namespace UILabelUtil {

void SetText(Live<UILabel> label, const Text& val);
void SetText(Live<UILabel> label, const Text& txt, const Text& val);  // `txt` is for the header
void SetLevel(Live<UILabel> label, int lv);
void SetLocalizedString(Live<UILabel> label, const Text& category, const Text& key);
void setRate(Live<UILabel> label, int remainCount, int total);
// `rate` is a ratio: 0.5 is "50%". With `disableWhenZero`, a rate of 0 deactivates the label.
void setPercent(Live<UILabel> label, float rate, bool disableWhenZero, bool limit100percent);
void setPercentWithAutoPlaces(Live<UILabel> label, float rate, bool disableWhenZero);  // 0.0012 shows as 0.12%
void setInt(Live<UILabel> label, int val, bool withComma);                             // no warning for a null label

}  // namespace UILabelUtil

}  // namespace Kelvo
