/*
 * Edits one whole-number option through a row of buttons, where a button's index in btns is the
 * value it stores. A tap runs from the tab group through onTabChanged() into the option, and then
 * to the caller's callback. updateSelected() goes the other way, from the option to the row.
 */
#include "Kelvo/screens/options/OptionRadio.h"

#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/PlainLayout.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(OptionRadio)

void OptionRadio::plain(Node& node) {
  auto& caption = addPlain<PlainLabel>(node, "Caption");
  caption.setText(captionOf(node.name));
  caption.node().add<PlainLine>();  // shrinks long texts
  constexpr float minWidth = 400;   // enough for the caption and three buttons
  node.add<LayoutSize>().setPreferred({minWidth, -1});
  plainChoices(node, {"Off", "On"});
}

// Replaces the existing buttons.
void OptionRadio::plainChoices(Node& node, std::initializer_list<const char*> texts) {
  constexpr float width = 200;  // of all buttons together
  auto& radio = *node.get<OptionRadio>();
  for (auto& button : radio.btns) destroyNow(button->node());
  radio.btns.clear();
  for (auto* text : texts) {
    auto& button = addPlain<TabMenu>(node, text);
    button.setText(text);
    Rect::of(button.node()).setSize({width / float(texts.size()) - look.gap, 0.8f * look.line});
    radio.btns.add(button);
  }
}

void OptionRadio::init(const SystemOption& option, Callback<> onChanged) {
  option_ = &option;
  onChanged_ = std::move(onChanged);
  // A later init() swaps the option and callback but keeps the group, so onTabChanged() isn't
  // registered twice.
  if (!group_) {
    group_ = TabMenuGroup::create(btns);
    group_->OnTabChanged.add(*this, &OptionRadio::onTabChanged);
  }
  // A stored value past the end falls back to the last button: 5 with three buttons becomes 2.
  if (!btns.isEmpty() && option.get() >= btns.size()) option.set(btns.size() - 1);
  updateSelected();
}

void OptionRadio::updateSelected() {
  if (!option_ || !group_) return;
  int value = option_->get();
  // A negative value has no button, so nothing is selected then.
  group_->setSelected(btns.has(value) ? btns[value] : nullptr);
}

void OptionRadio::onTabChanged(TabMenu& tab) {
  option_->set(btns.indexOf(tab));
  if (onChanged_) onChanged_();
}

}  // namespace Kelvo
