#pragma once
#include "engine/ui/Layout.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A text that decides about its own rectangle, or tells the layout above how large it wants to be. Code writes it
// through UILabelUtil.
class UILabel : public Component, public LayoutElement {
 public:
  Live<Label> header;                                // beside the text
  bool layout_width = false, layout_height = false;  // what the layout is told
  bool setWidth = false, setHeight = false;          // what the own rectangle takes over
  FIELDS(header, named("text", text_), layout_width, layout_height, setWidth, setHeight)

  Live<Label> text();          // the first one below when the template names none
  void updateSetTextByCode();  // from now on, the text in the player's language stays away
  void SetDirty();

  float minSize(Axis axis) override;
  float preferredSize(Axis axis) override;
  float flexibleSize(Axis axis) override;
  int layoutPriority() override;
  void onEnable() override { SetDirty(); }

 private:
  bool tells(Axis axis) { return (axis == Axis::Horizontal ? layout_width : layout_height) && text(); }
  Live<Label> text_;
  bool updateLabelLocalFormat_ = false;
};

// Texts for labels that may be missing: that is logged, and nothing is written.
namespace UILabelUtil {

void SetText(Live<UILabel> label, const Text& val);
void SetText(Live<UILabel> label, const Text& txt, const Text& val);  // the first one beside it
void SetLevel(Live<UILabel> label, int lv);
void SetLocalizedString(Live<UILabel> label, const Text& category, const Text& key);
void setRate(Live<UILabel> label, int remainCount, int total);
// Of a share. With `disableWhenZero`, the whole label is there only for others.
void setPercent(Live<UILabel> label, float rate, bool disableWhenZero, bool limit100percent);
void setPercentWithAutoPlaces(Live<UILabel> label, float rate, bool disableWhenZero);  // 0.0012 shows as 0.12%
void setInt(Live<UILabel> label, int val, bool withComma);                             // a missing label is all right

}  // namespace UILabelUtil

}  // namespace Kelvo
