/*
 * Runs a question with lines to tick, a price and the buttons for yes and no. Each tick raises
 * onTicked; the owner listens, checks AllChecked and enables the yes button, for which it also
 * supplies the handler. The no button just closes the widget.
 */
#include "Kelvo/screens/social/family/ConsentWidget.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ConsentWidget)

void ConsentWidget::plain(Node& node) {
  title_msg = addPlain<Label>(node, "question");
  title_msg->setWraps(true);
  for (auto* name : {"line1", "line2", "line3"}) lines.add(addPlain<Toggle>(node, name));
  PlainParts::addBuyButton(node, "Btn_Yes", *this, &ConsentWidget::btn_apply, &ConsentWidget::priceWidget);
  btn_cancel = addPlain<Button>(node, "Btn_No");
  node.setActive(false);
}

// The texts go to the lines in order, so there may be no more texts than lines, and plain must
// have added the lines before.
void ConsentWidget::setPlainTexts(std::initializer_list<const char*> texts) {
  int i = 0;
  for (auto* text : texts) lines[i++]->node().findBelow("Text")->get<PlainLabel>()->setText(text);
}

void ConsentWidget::onWake() {
  Layer::add(node(), *this, &ConsentWidget::Close);
  for (auto& line : lines)
    if (line) line->onChanged.add(*this, [](ConsentWidget& self, bool) { self.onTicked.raise(); });
  GUIHelper::AddButtonHandler(btn_cancel, *this, [](ConsentWidget& self) { self.Close(); });
}

int ConsentWidget::SelectedCnt() const {
  return int(std::ranges::count_if(lines, [](auto& line) { return line && line->on(); }));
}

// The ticks are cleared on opening, so consent given earlier doesn't carry over to the next
// question.
void ConsentWidget::Show(bool show) {
  if (show)
    for (auto& line : lines)
      if (line) line->setOn(false);
  WidgetBase::Show(show);
}

}  // namespace Kelvo
