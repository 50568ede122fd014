#pragma once
#include "engine/Log.h"
#include "engine/ResetAtStart.h"
#include "Kelvo/core/scenes/SceneType.h"
#include "Kelvo/devtools/scenarios/TestConfigWindow.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {
struct MonsterSkillInfo;
}

namespace Kelvo {

class TestScenarioConsole;
class WidgetWindow;

// A script that tests the game, on a node of its own: it clicks buttons, waits for scenes, and sends cheats, which the
// server grants to managers. Only one scenario runs at a time, but it may contain others:
//
//   Routine TestScenario_Store::DoTest(Ref<Context> ctx, Ref<Config> config) {
//     co_await SubTest<TestScenario_GetReady>(ctx, config);
//     co_await Click(window->Btn_Buy, 1);
//   }
class TestScenarioBase : public Component {
 public:
  using Config = TestConfigWindow::Config;

  // Settings and results of one run.
  struct Context : Record {
    Context();
    RaceType raceType;
    int died = 0;
    int failedCountInRow = 0;
    int failedLevel = 0;
    int failedQuestId = 0;
    int playTime = 0;  // seconds of game time
    int battlePower = 0;
    List<Ref<MonsterSkillInfo>> skills;
    uint32_t startTime, endTime = 0;
    bool levelUp = false;  // set by a level-up, and reset by the scenario
    bool equip = false;    // set by new items, and reset by the scenario
    int testQuestStart = 1, testQuestEnd = 2000;
    int testLevel = 0;
    int testTime = 0;  // seconds
    bool testCheatEquips = true;
    bool testSkipTutorial = false;
    uint8_t testCheatItemStrenthen = 0, testCheatItemTier = 0;
    List<ItemType> autoUseItems = empty;
    FIELDS(raceType, died, failedCountInRow, failedLevel, failedQuestId, playTime, battlePower, skills, startTime,
           endTime, levelUp, equip, testQuestStart, testQuestEnd, testLevel, testTime, testCheatEquips,
           testSkipTutorial, testCheatItemStrenthen, testCheatItemTier, autoUseItems)

    void OnQuestDungeonFailed(int questId);
    void OnReward(const Ref<RewardInfo>& reward);
  };
  using Contexts = List<Ref<Context>>;

  static inline List<const ComponentClass*>& classes = resetAtStart(empty);  // all scenarios, sorted by name
  static Text nameOf(const ComponentClass& type);                            // "Chat" for TestScenario_Chat
  static TestScenarioBase& Create(const ComponentClass& type);

  static inline Live<TestScenarioBase> scenario;  // the last one started
  static void Start(TestScenarioBase& next, const Contexts& contexts, Ref<Config> config);
  static void Stop(bool close);  // can also be called by a step of the scenario

  bool IsTesting() const { return task_ && !task_->done(); }
  const Live<TestScenarioConsole>& console() const { return console_; }
  void Log(const Text& txt, LogType type);
  void Log(const Text& txt, const Text& stack, LogType type);
  void AddResult(const Text& line);
  const std::string& GetResultTxt() const { return *results_; }

  // --- overridable functions

  virtual bool DefaultSendReport() const { return false; }
  virtual void SetUp() {}
  virtual Routine OnStart(Contexts contexts, Ref<Config> config);
  virtual Routine DoTest(Ref<Context> context, Ref<Config> config);  // called for each context
  virtual Routine OnEnd(Contexts contexts, Ref<Config> config);
  virtual void OnStop() {}
  virtual Ref<Config> CreateTestConfig();  // shared by all instances of a class, and keeps the choices of the tester
  virtual Contexts CreateTestContexts(const Ref<Config>& config);

  // --- steps
  // Await these. A step that fails logs the reason and stops the scenario. Pauses are in seconds of game time, but time
  // limits are in real time, since nothing loads faster at a higher time scale.

  Routine WaitFor(Text what, std::function<bool()> isSo);  // fails after a minute
  Routine WaitForScene(SceneType sceneType);
  using FieldCheck = std::function<bool(const FieldData&)>;
  Routine WaitForBattleStage(float maxTime, FieldCheck checker);
  Routine Input(Live<TextInput> field, Text txt);
  Routine Click(Live<Button> button, float delay);  // like a tap, with its checks and sounds
  Routine ClickYes();                               // does nothing unless a message window is open
  // Clicks buttons by path, such as "MainUI/canvas/Btn_Close". Without `wait`, a missing button only ends the list.
  Routine ClickBtns(bool wait, float maxTime, float delay, List<Text> btnPaths);
  Routine CloseWindow(Live<WidgetWindow> window, int maxTryCount);
  Routine CheatPoint(RewardType type, int64_t count);  // skips a level that the character already has
  using TakeItems = std::function<void(const List<Ref<ItemSchema>>&)>;
  Routine CheatItem(ItemType type, int count, uint8_t strengthen = 0, TakeItems callback = {});
  Routine CheatServer(Text cmd);  // a command with up to two arguments

  // Runs another scenario as a part of this one, without its OnStart() and OnEnd().
  template <class T>
  Routine SubTest(Ref<Context> context, Ref<Config> config) {
    return SubTest(&componentClass<T>(), std::move(context), std::move(config));
  }

  // Sends a request. Stops the scenario if the server refuses it, or doesn't reply within a minute.
  template <class M, class F>
  Routine Ask(Ref<M> request, F onReply) {
    struct Answer : Object {
      bool isThere = false;
    };
    auto answer = make<Answer>();
    auto take = [answer, onReply](TestScenarioBase&, typename M::Result& reply) {
      answer->isThere = true;
      onReply(reply);
    };
    co_await NetMsgExtension::RequestCoroutine(request, *this, take, timeout * 1000);
    if (!answer->isThere) fail("the server refused " + textOf(*request));
  }

 protected:
  static constexpr int timeout = 60;  // seconds

  static SceneType CurSceneType();
  static Ref<TeamInfo> teamInfo();    // of the signed-in character, or null
  static bool isInField();            // whether the hero is in a field that isn't paused
  static int battlePower();           // of the hero in the field, or 0
  void fail(const std::string& why);  // stops the scenario at the next co_await of the caller

 private:
  static std::string textOf(const NetMsgBase& request);
  Routine SubTest(const ComponentClass* type, Ref<Context> context, Ref<Config> config);
  Routine TestAll(Contexts contexts, Ref<Config> config);
  void end(bool close);
  void reportResults();  // logs the results, and sends a report if the tester has chosen that

  Handle task_;
  Contexts contexts_;
  Ref<Config> config_;
  Live<TestScenarioConsole> console_;
  std::shared_ptr<std::string> results_ = std::make_shared<std::string>();  // shared with sub-tests
};

}  // namespace Kelvo
