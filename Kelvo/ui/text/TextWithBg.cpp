/*
 * Fits a background to its label whenever the text or its format value is set. When no label is
 * assigned, the first call finds it and measures the margin, which layout() then adds to the
 * preferred text size.
 */
#include "Kelvo/ui/text/TextWithBg.h"

#include "engine/ui/Label.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TextWithBg)

void TextWithBg::prepare() {
  // An assigned label skips the measuring, so the margin set in the fields stays in force.
  if (txt) return;
  txt = node().get<Label>();
  if (rectBg) margin = rectBg->size() - txt->rect().size();
}

void TextWithBg::layout() {
  if (rectBg) rectBg->setSize(Vector2(txt->preferredWidth(), txt->preferredHeight()) + margin + addMargin);
}

Text TextWithBg::text() {
  prepare();
  return txt->text();
}

void TextWithBg::setText(const Text& text) {
  prepare();
  txt->setText(text);
  layout();
}

void TextWithBg::setFormat(const FormatValue& value) {
  prepare();
  GUIHelper::setParamToLocalString(txt, {value});
  layout();
}

}  // namespace Kelvo
