/*
 * Lists the player's chat macros, sends them and lets the player edit them. DoInvalidate fills the
 * grid from the shared data; a row sends its own text, or hands its index to edit, which gives the
 * editor two callbacks and shows it. The editor never touches the list itself: on closing it
 * passes its text to change, and on deletion it calls remove. Both end in save, which stores the
 * list and asks for a redraw.
 */
#include "Kelvo/screens/social/chat/MacroChatWidget.h"

#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/social/chat/BadWordChecker.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Global.h"

namespace Kelvo {

RECORDS(MacroChatEditor, MacroChatItem, MacroChatWidget)

using SceneHelper::setActive;

static constexpr Vector2 rowSize{330, 38};

static void sayInPublic(const Text& text) {
  if (!text.isEmpty() && ChatClient::Instance) ChatClient::Instance->sendChat(ChatType::Public, text);
}
static Text clean(const Text& text) {
  return BadWordChecker::Instance ? BadWordChecker::Instance->checkAndConverter(text) : text;
}

// --- MacroChatEditor

void MacroChatEditor::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {420, 124});
  auto& back = addPlate(node, "Btn_Say", look.panel);
  back.round = look.round;
  back.hitTarget = true;
  Btn_Say = back.node().add<Button>();
  auto& input = addPlain<TextInput>(node, "input");
  stretch(input.node(), {0, 0.5f}, {1, 1}, {look.gap, look.gap / 2}, {look.gap, look.gap});
  this->input = input;
  Btn_Delete = addTextButton(node, "Btn_Delete", {}, {120, look.line}, "Delete");
  pin(Btn_Delete->node(), {0, 0}, {look.gap, look.gap});
  Btn_Confirm = addTextButton(node, "Btn_Confirm", {}, {120, look.line}, "Keep");
  pin(Btn_Confirm->node(), {1, 0}, {-look.gap, look.gap});
  node.setActive(false);
}

void MacroChatEditor::onWake() {
  input->limit = TextLength::Chat;
  input->onChanged.add(*this, [](MacroChatEditor& self, const Text&) { GUIHelper::RemoveTagOfInput(*self.input); });
  input->onEnd.add(*this, [](MacroChatEditor& self, const Text&) { self.endTyping(); });
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &MacroChatEditor::confirm);
  GUIHelper::AddButtonHandler(Btn_Delete, *this, &MacroChatEditor::remove);
  GUIHelper::AddButtonHandler(Btn_Say, *this, &MacroChatEditor::sendStored);
}

void MacroChatEditor::Set(const Text& text, Callback<Text> onChange, Callback<> onDelete) {
  stored_ = text;
  input->setTextQuietly(text);
  onChange_ = std::move(onChange);
  onDelete_ = std::move(onDelete);
}

// Without a checker, the text passes.
bool MacroChatEditor::isClean() const {
  if (!BadWordChecker::Instance || !BadWordChecker::Instance->checkBadWordChat(input->text())) return true;
  Toast::ShowMsg(Toast::Key("badword.checked"));
  return false;
}

// Confirming an emptied text deletes the macro. Otherwise closing is enough, because onDisable
// hands over the text.
void MacroChatEditor::confirm() {
  if (input->text().isEmpty()) return remove();
  if (isClean()) Close();
}

// A press on a button also ends the input. In that case the button decides what happens.
void MacroChatEditor::endTyping() {
  bool isPressed = (Btn_Confirm && Btn_Confirm->isSelected()) || (Btn_Delete && Btn_Delete->isSelected());
  // onChange_ is null once the text was handed over or the macro deleted, so a late end of the
  // input does not close the editor again. A text with a bad word keeps it open.
  if (!isPressed && onChange_ && isClean()) Close();
}

void MacroChatEditor::remove() {
  // Dropped first, so that closing does not write the text back to an index that now belongs to
  // the next macro.
  onChange_ = nullptr;
  // The callback is taken out before the call, so it cannot run twice. It may also destroy the
  // editor, hence the check before Close.
  if (auto action = std::exchange(onDelete_, nullptr)) action();
  if (!isDestroyed()) Close();
}

void MacroChatEditor::onDisable() {
  onDelete_ = nullptr;
  // A close from outside skips isClean, but change still converts bad words before it stores the
  // text.
  if (auto change = std::exchange(onChange_, nullptr)) change(input->text());
}
void MacroChatEditor::onDestroy() {
  onChange_ = nullptr;
  onDelete_ = nullptr;
}

void MacroChatEditor::sendStored() { sayInPublic(stored_); }

// --- MacroChatItem

void MacroChatItem::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, rowSize, look.row);
  auto& text = addPart(node, "messagePart", {}, {});
  Rect::of(text).fill();
  messagePart = text;
  message = addText(text, "message", {}, {}, look.small);
  message->side = TextSide::Left;
  stretch(message->node(), {0, 0}, {1, 1}, {look.gap, 0}, {64, 0});
  Btn_Edit = addTextButton(text, "Btn_Edit", {}, {56, 30}, "Edit");
  pin(Btn_Edit->node(), {1, 0.5f}, {-4, 0});
  Btn_Add = addTextButton(node, "Btn_Add", {}, {120, 30}, "+");
}

void MacroChatItem::onWake() { GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &MacroChatItem::send); }

void MacroChatItem::Set(int idx, const Text& text, bool isAdd, Callback<int> onEdit, Callback<> onAdd) {
  text_ = text;
  setActive(messagePart, !isAdd);
  setActive(Btn_Add, isAdd);
  if (message) message->setText(text);
  // Both handlers are set for each row, whichever button is visible. They copy idx, so they are
  // right only until the list changes and the rows are filled again.
  GUIHelper::SetButtonHandler(Btn_Edit, *this, [=](MacroChatItem&) { onEdit(idx); });
  GUIHelper::SetButtonHandler(Btn_Add, *this, [=](MacroChatItem&) { onAdd(); });
}

void MacroChatItem::send() {
  // The row for adding has an empty text, so a press on it beside the + button sends nothing.
  if (text_.isEmpty()) return;
  if (auto window = ChatWindow::instance; window && window->isFullOpened())
    window->SendChat(text_);
  else
    sayInPublic(text_);
}

// --- MacroChatWidget

void MacroChatWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float head = 40;
  // High enough for all rows without scrolling: 7 * (38 + 4) = 294 for the rows with their
  // spacing, 40 for the head, and a gap.
  setFixedLayout(node, {rowSize.x + 2 * look.gap, MaxMacroCount * (rowSize.y + 4) + head + look.gap}, look.panel);
  Btn_Close = addTextButton(node, "Btn_Close", {}, {36, 32}, "×");
  pin(Btn_Close->node(), {1, 1}, {-4, -4});
  grid = addPlain<SmartGrid>(node, "grid");
  stretch(grid->scroll->node(), {0, 0}, {1, 1}, {}, {0, head});
  auto& cells = *grid->node().get<GridLayout>();
  cells.setCell(rowSize);
  cells.setSpacing({4, 4});
  editor = addPlain<MacroChatEditor>(node, "editor");
  node.setActive(false);
}

void MacroChatWidget::onWake() {
  Layer::add(node(), *this, &MacroChatWidget::Close);
  GUIHelper::AddButtonHandler(Btn_Close, *this, &MacroChatWidget::Close);
}

void MacroChatWidget::Show(bool show) {
  if (show) {
    // Must come before the base class shows the widget, or it could show the macros of another
    // character or language.
    data_.ensureLoaded();
    setActive(editor, false);
  }
  WidgetBase::Show(show);
  if (show && TutorialMgr::Instance) TutorialMgr::Instance->ShowTutorial(node(), TutorialInfoType::Info_04);
}

void MacroChatWidget::DoInvalidate() {
  List<Text> rows = data_.macros;
  rows.add("");  // the row for adding a macro, unless there are enough
  // With 3 macros there are 4 rows, the last one for adding. With 7 macros the eighth row is cut
  // off, so no more can be added. Stored macros beyond the seventh are not shown either.
  int count = std::min(rows.size(), MaxMacroCount);
  grid->show<MacroChatItem>(*this, count, [rows](MacroChatWidget& self, int index, MacroChatItem& cell) {
    cell.node().setActive(true);
    cell.Set(index, rows[index], index == self.data_.macros.size(), whileAlive(self, &MacroChatWidget::edit),
             whileAlive(self, &MacroChatWidget::add));
  });
}

void MacroChatWidget::add() {
  // The macro joins the list before the editor opens, since edit refuses an index that does not
  // exist. It is not stored until the editor reports a change.
  data_.macros.add(LocalStringMgr::getString("chatmacros", "add"));
  edit(data_.macros.size() - 1);
}

void MacroChatWidget::edit(int index) {
  if (!data_.macros.has(index) || !editor) return;
  // The callbacks can run after this widget is gone, so they check it first. They hold the index
  // and not the macro, so the order of the list must not change while the editor is open.
  auto self = Live(*this);
  auto onChange = [=](const Text& text) {
    if (self) self->change(index, text);
  };
  auto onDelete = [=] {
    if (self) self->remove(index);
  };
  editor->Set(data_.macros[index], onChange, onDelete);
  // If the editor cannot be shown as a modal, it opens in its place inside this widget.
  if (!MainUI::showModal(editor->node(), node())) editor->Show(true);
}

void MacroChatWidget::change(int index, const Text& text) {
  if (!data_.macros.has(index)) return;
  data_.macros[index] = clean(text);
  save();
}
void MacroChatWidget::remove(int index) {
  if (!data_.macros.has(index)) return;
  data_.macros.removeAt(index);
  save();
}
void MacroChatWidget::save() {
  data_.saveCurrent();
  // The redraw also renews the indexes in the rows: once macro 2 is removed, the former macro 3
  // has index 2, and its edit button must use that.
  Invalidate();
}

void MacroChatWidget::onSendMacro(int index) { sayInPublic(clean(data_.macros.get(index))); }

}  // namespace Kelvo
