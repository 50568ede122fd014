/*
 * Shows and records the log of a running scenario. On waking, the console opens its file, binds
 * the grid to logs_ and subscribes to the engine's log. From then on, lines come directly from the
 * scenario or, for errors, through LogCallback(). Both paths meet in Log(), which stores the
 * entry, refreshes the grid and writes a CSV line. The grid asks for entries by index, and a row
 * keeps its current entry for the click that prints the stack.
 */
#include "Kelvo/devtools/scenarios/TestScenarioConsole.h"

#include "engine/platform/Files.h"
#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeStringUtil.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(TestScenarioConsole, TestScenarioLogItem)

// --- TestScenarioLogItem

void TestScenarioLogItem::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, [](TestScenarioLogItem& self) {
    // The handler is bound once but reads item_ at the time of the click, so it follows the row
    // when Set() gives it another entry. Before the first Set() there's nothing to print.
    if (self.item_) Logger::log(self.item_->stacktrace);
  });
}

Colour TestScenarioLogItem::getColor(LogType type) {
  switch (type) {
    case LogType::Error:
      return {1, 0, 0, 1};
    case LogType::Assert:
      return {1, 0, 1, 1};
    case LogType::Warning:
      return {1, 0.92f, 0.016f, 1};
    case LogType::Log:
    case LogType::Exception:
      break;
  }
  return {1, 1, 1, 1};
}

void TestScenarioLogItem::Set(const Ref<LogItem>& item) {
  item_ = item;
  txt->setText(format("{0} {1}", TimeStringUtil::ConvertToDateStringForChat(item->time), item->msg));
  txt->colour = getColor(item->type);
}

// --- TestScenarioConsole

void TestScenarioConsole::onWake() {
  openFile();
  logGrid->show<TestScenarioLogItem>(
      *this, [](TestScenarioConsole& self) { return self.logs_.size(); },
      [](TestScenarioConsole& self, int idx, TestScenarioLogItem& cell) { cell.Set(self.logs_[idx]); });
  GUIHelper::AddButtonHandler(Btn_Stop, *this, [](TestScenarioConsole&) { TestScenarioBase::Stop(false); });
  GUIHelper::AddButtonHandler(Btn_Close, *this, [](TestScenarioConsole&) { TestScenarioBase::Stop(true); });
  // OnStop() swaps the two buttons, so that a stopped scenario leaves its console open for reading
  // until the tester closes it.
  SceneHelper::setActive(Btn_Close, false);
  onLog().add(*this, &TestScenarioConsole::LogCallback);
}

void TestScenarioConsole::openFile() {
  auto folder = files::dataFolder() + "/testlogs";
  auto time = TimeStringUtil::ConvertToNamePart(TimeUtil::Now().clock(), "yyMMddHHmm_ss");
  auto path = format("{0}/{1}{2}.csv", folder, type().name, time);
  try {
    files::makeFolder(folder);
  } catch (...) {
    // A folder that can't be made isn't fatal: if the stream then fails to open, a warning is
    // logged, and later writes to it do nothing.
    Logger::exception();
  }
  file_.open(path);
  if (!file_) Logger::warning("Can't write the log of this scenario: " + path);
}

void TestScenarioConsole::OnStop() {
  SceneHelper::setActive(Btn_Stop, false);
  SceneHelper::setActive(Btn_Close, true);
}

void TestScenarioConsole::LogCallback(Text condition, Text stackTrace, LogType type) {
  // The scenario's own lines arrive through Log() directly. Since Log() also writes to the Logger,
  // taking in lines of other types here could feed its output back into it without end.
  if (type == LogType::Error) Log(condition, stackTrace, type);
}

static std::string inOneLine(const Text& stack) {
  // Keeps an entry's stack on one CSV line: two lines "a" and "b" become "a///b".
  std::string line;
  for (char letter : stack.view())
    if (letter == '\n')
      line += "///";
    else if (letter != '\r')
      line += letter;
  return line;
}

void TestScenarioConsole::Log(const Text& txt, const Text& stack, LogType type) {
  constexpr int maxLogs = 100;
  auto item = logs_.add(make<LogItem>());
  item->time = TimeUtil::GetCurrentUSec();
  item->msg = txt;
  item->stacktrace = stack;
  item->type = type;
  // One line is added per call, so removing one is enough to hold the list at 100.
  if (logs_.size() > maxLogs) logs_.removeAt(0);
  logGrid->Refresh(true);
  auto line = format("{0},\"{1}\",\"{2}\"", type, txt, inOneLine(stack));
  Logger::log(line);
  file_ << line << '\n';
}

// --- plain templates: a strip at the upper edge, so that the fight remains visible

void TestScenarioLogItem::plain(Node& node) {
  node.add<FitContent>();
  node.add<Image>().bare = look.row;
  auto& label = PlainParts::addText(node, "txt", {}, {}, look.small);
  label.side = TextSide::Left;
  label.rect().fill({look.gap, 0});
  node.get<TestScenarioLogItem>()->txt = label;
}

void TestScenarioConsole::plain(Node& node) {
  using namespace PlainParts;
  addCanvas(node, 960);  // behind the console
  node.add<FitContent>();
  auto& nothing = node.add<Image>();  // without an Image here, a default one would be added that receives all touches
  nothing.bare = {0, 0, 0, 0};
  nothing.hitTarget = false;

  constexpr float width = 460, height = 132, side = 84;
  auto& panel = addPicture(node, "panel", {}, {width, height}, look.panel, look.round);
  pin(panel.node(), {0.5f, 1}, {0, -look.gap});
  logGrid = addPlain<SmartGrid>(panel.node(), "logGrid");
  logGrid->reverse = true;
  auto& lines = *logGrid->node().get<GridLayout>();
  // The cells leave room for the column of buttons: 460 - 84 = 376, less three gaps.
  lines.setCell({width - side - 3 * look.gap, 24});
  lines.setSpacing({2, 2});
  stretch(logGrid->scroll->node(), {}, {1, 1}, {look.gap, look.gap}, {side + look.gap, look.gap});
  auto button = [&](const char* name, const char* caption) -> Button& {
    return pin(addTextButton(panel.node(), name, {}, {side - look.gap, look.line}, caption), {1, 0.5f},
               {-look.gap / 2, 0});
  };
  // Both buttons take the same place, since one replaces the other.
  Btn_Stop = button("Btn_Stop", "Stop");
  Btn_Close = button("Btn_Close", "Close");
}

}  // namespace Kelvo
