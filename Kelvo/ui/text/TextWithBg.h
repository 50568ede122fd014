#pragma once
#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

// A text whose background grows with it.
class TextWithBg : public Component {
 public:
  Live<Rect> rectBg;
  Live<Label> txt;  // defaults to the label on the same node; then `margin` is the difference in size to the background
  Vector2 margin;
  Vector2 addMargin{10, 0};
  FIELDS(rectBg, txt, margin, addMargin)

  Text text();
  void setText(const Text& text);
  void setFormat(const FormatValue& value);  // fills the label's own format

 private:
  void prepare();
  void layout();
};

}  // namespace Kelvo
