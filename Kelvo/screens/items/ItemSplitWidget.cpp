/*
 * Lets the player pick a number from a stack with a slider and a number pad that mirror each
 * other. Set stores the stack and the callback, then loads both controls; from then on, a change
 * in one is passed to the other. The slider has the last word on the range. OnConfirm reads the
 * slider, limits the number to what the stack still holds, calls back and closes.
 */
#include "Kelvo/screens/items/ItemSplitWidget.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ui/controls/NumPad.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconParts.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/UIPoolingObjectHolder.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(ItemSplitWidget)

void ItemSplitWidget::plain(Node& node) {
  node.name = "HowManyWindow";  // the name gives it the plain look of a window
  CloseWindowBtn::addPlain(node);
  poolingObjectHolder = addIconHolder(node, "icon", look.icon);
  tmp_ItemDesc = addPlain<Label>(node, "name");
  tmp_ItemCount = addPlain<Label>(node, "At most");
  tmp_ItemCount->side = TextSide::Right;
  countSlider = OptionSlider::addPlainCount(node, "count");
  auto& bar = countSlider->slider->node();
  for (auto& caption : bar.getBelow<PlainLabel>(true)) destroyNow(caption->node());  // the window already has a title
  numPad = addPlain<NumPad>(node, "numPad");
  // The number of the pad replaces the input field of the slider.
  auto& input = countSlider->input->node();
  auto& number = numPad->num->node();
  // Has to happen before the input field is destroyed, because its parent is where the number
  // goes.
  number.setParent(input.parent().get(), false);
  number.add<LayoutSize>().setPreferred({2 * look.line, look.line});
  destroyNow(input);
  for (auto& needless : {numPad->Btn_Confirm, numPad->Btn_Cancel}) destroyNow(needless->node());
}

void ItemSplitWidget::onWake() {
  Layer::add(node(), *this, &ItemSplitWidget::Close);
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &ItemSplitWidget::OnConfirm);
  if (countSlider)
    countSlider->onValueChanged.add(*this, [](ItemSplitWidget& self, int64_t value) {
      if (self.numPad) self.numPad->SetValue(value);
    });
}

void ItemSplitWidget::Set(const Ref<MaterialSchema>& material, int defVal, int maxVal, Confirm onConfirm) {
  // Stored first, since the icon callback below reads mat_.
  mat_ = material;
  callback_ = std::move(onConfirm);
  if (poolingObjectHolder)
    poolingObjectHolder->manuallyPooling(*this, [](ItemSplitWidget& self) {
      if (auto icon = self.poolingObjectHolder->getComponent<ItemIconWidget>()) icon->Set(self.mat_->type(), true);
    });
  if (tmp_ItemCount) tmp_ItemCount->setText(std::to_string(maxVal));
  if (tmp_ItemDesc) tmp_ItemDesc->setText(ItemDescTool::BuildName(material->type()));
  if (countSlider) {
    countSlider->step = 1;
    // The least is 1 unless there is nothing to take. A start of 0 with a maximum of 5 becomes 1,
    // and with a maximum of 0 it stays 0.
    countSlider->setRange(maxVal == 0 ? 0 : 1, maxVal);
    countSlider->setValue(defVal);
  }
  // Read back after clamping, so the pad starts with the same number: a start of 20 with a maximum
  // of 9 gives 9.
  int64_t chosen = countSlider ? countSlider->value() : defVal;
  // The second handler is empty because only OnConfirm hands the number on.
  if (numPad) numPad->Show(*this, &ItemSplitWidget::OnValChanged, [](ItemSplitWidget&, int64_t) {}, chosen, maxVal);
}

void ItemSplitWidget::OnValChanged(int64_t val) {
  if (countSlider) {
    countSlider->setValue(val);
    // The slider may have clamped the value without raising an event.
    if (numPad) numPad->SetValue(countSlider->value());
  }
  Invalidate();
}

// The hero may have used some of the stack, such as potions, since the window opened.
void ItemSplitWidget::OnConfirm() {
  int count = countSlider ? toInt(countSlider->value()) : 0;
  // With 9 chosen and 4 left, the callback gets 4. If the stack is used up, it isn't called at
  // all, yet the window still closes.
  if (mat_->num > 0) callback_(mat_, std::min(count, mat_->num));
  Close();
}

}  // namespace Kelvo
