#pragma once
#include <fstream>

#include "engine/Log.h"
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class SmartGrid;

struct LogItem : Object {
  uint32_t time = 0;  // in Unix seconds
  Text msg, stacktrace;
  LogType type{};
};

// A line of it. A press writes its call stack into the log.
class TestScenarioLogItem : public Component {
 public:
  Live<Label> txt;
  FIELDS(txt)
  static void plain(Node& node);

  static Colour getColor(LogType type);
  void Set(const Ref<LogItem>& item);
  void onWake() override;

 private:
  Ref<LogItem> item_;
};

// Log of a scenario, with every error meanwhile: the last lines on the screen, and all of them in a CSV file.
class TestScenarioConsole : public Component {
 public:
  Live<Button> Btn_Stop, Btn_Close;
  Live<SmartGrid> logGrid;
  FIELDS(Btn_Stop, Btn_Close, logGrid)
  static void plain(Node& node);

  void Log(const Text& txt, const Text& stack, LogType type);
  void OnStop();  // now it can be closed
  const List<Ref<LogItem>>& logs() const { return logs_; }

  void onWake() override;

 private:
  void LogCallback(Text condition, Text stackTrace, LogType type);
  void openFile();
  List<Ref<LogItem>> logs_ = empty;
  std::ofstream file_;
};

}  // namespace Kelvo
