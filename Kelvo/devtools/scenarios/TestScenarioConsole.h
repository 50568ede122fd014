#pragma once
#include <fstream>

#include "engine/Log.h"
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class SmartGrid;

struct LogItem : Object {
  uint32_t time = 0;  // Unix time in seconds
  Text msg, stacktrace;
  LogType type{};
};

// A line of the console. Clicking it logs its call stack.
class TestScenarioLogItem : public Component {
 public:
  Live<Label> txt;
  FIELDS(txt)
  void plain(Node& node);

  static Colour getColor(LogType type);
  void Set(const Ref<LogItem>& item);
  void onWake() override;

 private:
  Ref<LogItem> item_;
};

// Log of a scenario, including all errors that occur while it runs. Shows the last lines on the screen, and writes all
// of them to a CSV file.
class TestScenarioConsole : public Component {
 public:
  Live<Button> Btn_Stop, Btn_Close;
  Live<SmartGrid> logGrid;
  FIELDS(Btn_Stop, Btn_Close, logGrid)
  void plain(Node& node);

  void Log(const Text& txt, const Text& stack, LogType type);
  void OnStop();  // replaces the stop button with the close button
  const List<Ref<LogItem>>& logs() const { return logs_; }

  void onWake() override;

 private:
  void LogCallback(Text condition, Text stackTrace, LogType type);
  void openFile();
  List<Ref<LogItem>> logs_ = empty;
  std::ofstream file_;
};

}  // namespace Kelvo
