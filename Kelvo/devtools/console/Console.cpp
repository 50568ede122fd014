#include "Kelvo/devtools/console/Console.h"

#include <algorithm>

#include "engine/platform/Input.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/console/ConsoleCommands.h"
#include "Kelvo/devtools/console/ConsoleMenu.h"
#include "Kelvo/devtools/console/ItemCheatPad.h"
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/ui/controls/NumPad.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/BackButtonHandler.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(Console, Console::Line)

void Console::Show(bool show) {
  if (instance_) instance_->doShow(show);
}
bool Console::IsActive() { return instance_ && instance_->root->active(); }
void Console::AddLog(const Text& text) {
  if (instance_) instance_->addLog(text);
}
void Console::ExecCommand(const Text& line) {
  if (instance_) instance_->exec(line);
}

void Console::ShowNumPad(Callback<int64_t> callback, int64_t defval) {
  constexpr int64_t maxNumber = 2'147'483'647;
  if (!instance_) return;
  instance_->numPad->Show(
      *instance_, [](Console&, int64_t) {}, [callback](Console&, int64_t number) { callback(number); }, defval,
      maxNumber);
}

void Console::ShowCheatItemPad(const ItemData& item) {
  if (instance_) instance_->itemCheatPad->Show(item);
}

void Console::ShowTestScenarioConfig(TestScenarioBase& scenario) {
  if (!instance_ || !instance_->configWnd) return;
  instance_->configWnd->Show(scenario.CreateTestConfig(), [next = Live(scenario)](const auto& config) {
    TestScenarioBase::Start(*next, next->CreateTestContexts(config), config);
    Show(false);
  });
}

// --- opening and closing

// Also detects keys while the player is typing, when key() doesn't report them.
static bool wasPressed(Key key) {
  return std::ranges::any_of(engine::input().strokes(), [=](auto& stroke) { return stroke.key == key; });
}

void Console::onWake() {
  GUIHelper::AddButtonHandler(Btn_exec, *this, &Console::execInput);
  input->onEnd.add(*this, [](Console& self, const Text&) {
    // The back key restores the text from before the edit, which may be the last command.
    if (wasPressed(Key::Back)) return self.input->setText("");
    // Must be before execInput(), which throws if the command fails and leaves it in the input field.
    if (wasPressed(Key::Enter)) self.selectInput();
    self.execInput();
  });
  logGrid->show<Line>(
      *this, [](Console& self) { return self.logs_.size(); },
      [](Console& self, int idx, Line& cell) { cell.text->setText(self.logs_[idx]); });
}

void Console::doShow(bool show) {
  SceneHelper::setActive(numPad, false);
  SceneHelper::setActive(itemCheatPad, false);
  SceneHelper::setActive(configWnd, false);
  root->setActive(show);
  if (auto client = GameClient::Instance()) show ? client->addReceiveFilter(*this) : client->removeReceiveFilter(*this);
  if (!show) return;
  menu->Init();
  selectInput();
}

// Lets the user type the next command.
void Console::selectInput() {
  if (auto events = EventSystem::current()) events->select(&input->node());
}

void Console::onFrame() {
  if (!Session::IsManager()) return;
  if (!root->active()) {
    if (engine::input().key(Key::BackQuote).wentDown) doShow(true);
    return;
  }
  if (wasPressed(Key::BackQuote) || wasPressed(Key::Back) || BackButtonHandler::IsBackButtonPressed()) {
    BackButtonHandler::setBackButtonPressed(false);
    // The key may have typed a character, which would be executed when the input field is deselected.
    input->setTextQuietly("");
    start(close());
  }
  if (wasPressed(Key::Up)) moveHistory(-1);
  if (wasPressed(Key::Down)) moveHistory(1);
}

// Waits for one frame, so that the same key press closes nothing else.
Routine Console::close() {
  co_await nextFrame();
  doShow(false);
}

// --- commands

// The end of an edit runs the command, too, so a click on the button then finds the input field empty.
void Console::execInput() {
  Text line = trim(input->text());
  if (line.isEmpty()) return;
  exec(line);
  input->setText("");
}

void Console::exec(const Text& line) {
  ConsoleCommands::executeCommand(line);
  addHistory(line);
  addLog(line);
}

void Console::addHistory(const Text& line) {
  if (history_.isEmpty() || history_.last() != line) history_.add(line);
  historyPosition_ = history_.size();
}

void Console::moveHistory(int step) {
  historyPosition_ = std::clamp(historyPosition_ + step, 0, history_.size());
  input->setText(history_.get(historyPosition_, ""));
}

// Logs errors of the server, since the console covers their toasts.
void Console::OnMsg(const Ref<NetMsgResult>& message) {
  if (auto error = message.as<ServerError>()) addLog(LocalStringMgr::getString("errormsgs", error->msg));
}

void Console::addLog(const Text& text) {
  constexpr int maxLogs = 100;
  logs_.add(text);
  if (logs_.size() > maxLogs) logs_.removeAt(0);
  logGrid->Refresh(true);
}

// --- plain template: the menu at the top, and below it the log with the newest line first

void Console::Line::plain(Node& node) {
  node.add<FitContent>();
  PlainParts::addBackground(node, look.row, look.gap / 2);
  auto& label = PlainParts::addText(node, "text", {}, {}, look.small);
  label.side = TextSide::Left;
  label.rect().fill({look.gap, 0});
  node.get<Line>()->text = label;
}

void Console::plain(Node& node) {
  PlainParts::addCanvas(node, 970);
  node.add<FitContent>();
  auto& nothing = node.add<Image>();  // without an Image here, a default one would be added that receives all touches
  nothing.bare = {0, 0, 0, 0};
  nothing.hitTarget = false;

  constexpr float share = 0.42f, margin = look.gap, low = look.line + 2 * margin;
  auto& root = PlainParts::addPlate(node, "root", look.panel).node();
  root.get<Image>()->hitTarget = true;
  this->root = root;
  menu = addPlain<ConsoleMenu>(root, "menu");
  PlainParts::stretch(menu->node(), {0, share}, {1, 1}, {margin, margin}, {margin, margin});
  logGrid = addPlain<SmartGrid>(root, "logGrid");
  logGrid->reverse = true;
  auto& lines = *logGrid->node().get<GridLayout>();
  lines.setCell({700, 26});
  lines.setSpacing({2, 2});
  PlainParts::stretch(logGrid->scroll->node(), {}, {1, share}, {margin, low}, {margin, 0});
  input = addPlain<TextInput>(root, "input");
  PlainParts::stretch(input->node(), {}, {0.8f, 0}, {margin, margin}, {margin, -look.line - margin});
  Btn_exec = addPlain<Button>(root, "Btn_exec");
  PlainParts::stretch(Btn_exec->node(), {0.8f, 0}, {1, 0}, {0, margin}, {margin, -look.line - margin});
  configWnd = addPlain<TestConfigWindow>(node, "configWindow");
  numPad = addPlain<NumPad>(node, "numberWindow");
  itemCheatPad = addPlain<ItemCheatPad>(node, "itemWindow");
}

}  // namespace Kelvo
