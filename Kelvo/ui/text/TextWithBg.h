#pragma once
#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

// A text whose background grows with it.
class TextWithBg : public Component {
 public:
  Live<Rect> rectBg;
  Live<Label> txt;  // its own when there is none; then the margin is what the background is larger by
  Vector2 margin;
  Vector2 addMargin{10, 0};
  FIELDS(rectBg, txt, margin, addMargin)

  Text text();
  void setText(const Text& text);
  void setFormat(const FormatValue& value);  // into the label's own format

 private:
  void prepare();
  void layout();
};

}  // namespace Kelvo
