#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "Kelvo/net/IReceiveFilter.h"

namespace Kelvo {

class ConsoleMenu;
class ItemCheatPad;
class NumPad;
class SmartGrid;
class TestConfigWindow;
class TestScenarioBase;

// Console with commands for managers, who type them or choose them in a menu. The server decides which ones are
// allowed.
class Console : public Component, public IReceiveFilter {
 public:
  struct Line : Component {
    Live<Label> text;
    FIELDS(text)
    void plain(Node& node);
  };
  Live<SmartGrid> logGrid;
  Live<TextInput> input;
  Live<Node> root;  // active while the console is open
  Live<Button> Btn_exec;
  Live<NumPad> numPad;
  Live<ItemCheatPad> itemCheatPad;
  Live<ConsoleMenu> menu;
  Live<TestConfigWindow> configWnd;
  FIELDS(logGrid, input, root, Btn_exec, numPad, itemCheatPad, menu, configWnd)
  void plain(Node& node);

  // These do nothing while there is no console.
  static void SetInstance(Live<Console> console) { instance_ = console; }
  static void Show(bool show);
  static bool IsActive();
  static void AddLog(const Text& text);
  static void ExecCommand(const Text& line);  // as if it were typed
  static void ShowNumPad(Callback<int64_t> callback, int64_t defval);
  static void ShowCheatItemPad(const ItemData& item);
  static void ShowTestScenarioConfig(TestScenarioBase& scenario);  // starts the scenario once its options are confirmed

  const List<Text>& logs() const { return logs_; }
  const List<Text>& history() const { return history_; }

  void onWake() override;
  void onFrame() override;
  void OnMsg(const Ref<NetMsgResult>& message) override;  // called only while the console is open

 private:
  void doShow(bool show);
  void selectInput();
  void addLog(const Text& text);
  void execInput();
  void exec(const Text& line);
  void addHistory(const Text& line);
  void moveHistory(int step);
  Routine close();

  static inline Live<Console> instance_;
  List<Text> history_ = empty;  // oldest first
  int historyPosition_ = 0;
  List<Text> logs_ = empty;
};

}  // namespace Kelvo
