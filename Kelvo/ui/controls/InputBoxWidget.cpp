/*
 * Runs the pop-up that asks for a pet's name, and limits the lines of a multi-line input. Show()
 * stores the two callbacks and opens the pop-up; confirming or closing calls the matching one and
 * then hides the node. The line limit works in two stages: OnChanged() undoes a single typed
 * break, and OnEnd() shortens whatever else got in.
 */
#include "Kelvo/ui/controls/InputBoxWidget.h"

#include <algorithm>

#include "engine/ui/TextInput.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/windows/Layer.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Global.h"

namespace Kelvo {

RECORDS(InputBoxWidget, InputFieldLineControl)

void InputBoxWidget::onWake() {
  Layer::add(node(), *this, &InputBoxWidget::OnClose);
  input->limit = TextLength::PetName;
  input->onChanged.add(*this, [](InputBoxWidget& self, const Text&) { GUIHelper::RemoveTagOfInput(*self.input); });
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &InputBoxWidget::OnConfirm);
  GUIHelper::AddButtonHandler(Btn_Close, *this, &InputBoxWidget::OnClose);
}

void InputBoxWidget::onDestroy() {  // the callbacks may keep parent objects alive
  onConfirmCallback_ = nullptr;
  onCancelCallback_ = nullptr;
}

Text InputBoxWidget::message() const { return input->text(); }

void InputBoxWidget::Show(const Ref<PetSchema>& pet, Callback<Text> onConfirm, Callback<> onCancel) {
  if (petIcon) petIcon->Set(pet);
  node().setActive(true);
  input->setText("");
  onConfirmCallback_ = std::move(onConfirm);
  onCancelCallback_ = std::move(onCancel);
}

void InputBoxWidget::OnConfirm() {
  // Trimming serves only this check; the callback receives the text with its outer spaces.
  if (trim(message().view()).empty()) return;
  // The local copy stays valid if the callback destroys this widget, because onDestroy() clears
  // the member. The check before Hide() is there for the same reason.
  if (auto callback = onConfirmCallback_) callback(message());
  if (!isDestroyed()) Hide();
}

void InputBoxWidget::OnClose() {
  if (auto callback = onCancelCallback_) callback();
  if (!isDestroyed()) Hide();
}

void InputFieldLineControl::onWake() {
  field_ = node().get<TextInput>();
  if (!field_ || !field_->manyLines) return;
  before_ = field_->text();
  field_->onChanged.add(*this, &InputFieldLineControl::OnChanged);
  field_->onEnd.add(*this, &InputFieldLineControl::OnEnd);
}

void InputFieldLineControl::OnChanged(const Text& text) {
  auto last = std::exchange(before_, text).str();
  auto& now = text.str();
  // Only growth by a single character can be a typed break. With a limit of 3, two breaks are
  // still accepted and the third is examined.
  if (now.size() != last.size() + 1 || std::count(now.begin(), now.end(), '\n') < LineLimit) return;
  // The new text is one longer than the old, so the iterator can be dereferenced even if the
  // character was added at the end.
  auto typed = std::mismatch(last.begin(), last.end(), now.begin()).second;
  if (*typed == '\n') field_->setText(last);
}

void InputFieldLineControl::OnEnd(const Text& text) {
  size_t end = 0;
  for (int line = 0; line < LineLimit; ++line, ++end) {
    end = text.view().find('\n', end);
    if (end == std::string::npos) return;
  }
  // Here end is just behind the last break found. For "a\nb\nc\nd" and a limit of 3 it is 6, so
  // the first 5 characters remain: "a\nb\nc".
  field_->setText(text.view().substr(0, end - 1));
}

}  // namespace Kelvo
