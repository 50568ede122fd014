/*
 * Lets the player type a name, opens the details of that player and then hides itself. Leaving the
 * input and pressing the button both end in find, which works on teamName_ and not on the input.
 */
#include "Kelvo/screens/social/chat/ChatFindUserWidget.h"

#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Global.h"

namespace Kelvo {

RECORDS(ChatFindUserWidget)

void ChatFindUserWidget::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {340, look.line + 2 * look.gap}, look.panel);
  auto& input = addPlain<TextInput>(node, "Name");
  // The right margin of 100 leaves room for the button, which is 84 wide.
  stretch(input.node(), {0, 0}, {1, 1}, {look.gap, look.gap}, {100, look.gap});
  this->input = input;
  Btn_Find = addTextButton(node, "Btn_Find", {}, {84, look.line}, "Find");
  pin(Btn_Find->node(), {1, 0.5f}, {-look.gap, 0});
}

void ChatFindUserWidget::onWake() {
  input->limit = TextLength::TeamName;
  input->onChanged.add(*this, [](ChatFindUserWidget& self, const Text&) { GUIHelper::RemoveTagOfInput(*self.input); });
  input->onEnd.add(*this, [](ChatFindUserWidget& self, const Text& name) {
    // The name must be stored before the input is emptied, because find reads it from here.
    self.teamName_ = name;
    self.input->setText("");
    self.find();
  });
  GUIHelper::AddButtonHandler(Btn_Find, *this, &ChatFindUserWidget::find);
}

void ChatFindUserWidget::Clear() {
  teamName_ = "";
  if (input) input->setText("");
}

void ChatFindUserWidget::find() {
  // Without a name the widget stays open and onFound is not raised.
  if (teamName_.isEmpty()) return;
  MainUI::showOtherChrInfoByName(teamName_);
  Show(false);
  onFound.raise();
}

}  // namespace Kelvo
