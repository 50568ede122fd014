#pragma once
#include "engine/Log.h"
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

// A script that plays the game as a tester does, on a node of its own: it presses buttons, waits for scenes, and asks
// the server for what only managers get. One runs at a time, perhaps with others as its parts:
//
//   Routine TestScenario_Store::DoTest(Ref<Context> ctx, Ref<Config> config) {
//     co_await SubTest<TestScenario_GetReady>(ctx, config);
//     co_await Click(window->Btn_Buy, 1);
//   }
class TestScenarioBase : public Component {
 public:
  using Config = TestConfigWindow::Config;

  // Run of a scenario: what it shall do, and how it went.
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
    bool levelUp = false;  // since somebody last looked
    bool equip = false;    // the same, for new things in the bag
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

  static inline List<const ComponentClass*> classes = empty;  // all that there are, by name
  static Text nameOf(const ComponentClass& type);             // "Chat" of TestScenario_Chat
  static TestScenarioBase& Create(const ComponentClass& type);

  static inline Live<TestScenarioBase> scenario;  // the one that was started last
  static void Start(TestScenarioBase& next, const Contexts& contexts, Ref<Config> config);
  static void Stop(bool close);  // also from within one of its steps

  bool IsTesting() const { return task_ && !task_->done(); }
  const Live<TestScenarioConsole>& console() const { return console_; }
  void Log(const Text& txt, LogType type);
  void Log(const Text& txt, const Text& stack, LogType type);
  void AddResult(const Text& line);
  const std::string& GetResultTxt() const { return *results_; }

  // --- what makes a scenario

  virtual bool DefaultSendReport() const { return false; }
  virtual void SetUp() {}
  virtual Routine OnStart(Contexts contexts, Ref<Config> config);
  virtual Routine DoTest(Ref<Context> context, Ref<Config> config);  // for each context
  virtual Routine OnEnd(Contexts contexts, Ref<Config> config);
  virtual void OnStop() {}
  virtual Ref<Config> CreateTestConfig();  // one for each class, as the tester left it
  virtual Contexts CreateTestContexts(const Ref<Config>& config);

  // --- its steps, to be awaited. One that fails tells why, and stops the scenario. Pauses are seconds of game time;
  // limits are real ones, since nothing loads faster in a faster game.

  Routine WaitFor(Text what, std::function<bool()> isSo);  // a minute at most
  Routine WaitForScene(SceneType sceneType);
  using FieldCheck = std::function<bool(const FieldData&)>;
  Routine WaitForBattleStage(float maxTime, FieldCheck checker);
  Routine Input(Live<TextInput> field, Text txt);
  Routine Click(Live<Button> button, float delay);  // as a finger does, with its checks and sounds
  Routine ClickYes();                               // if anything is asked
  // By their paths, "MainUI/canvas/Btn_Close". Without `wait`, a missing one only ends the list.
  Routine ClickBtns(bool wait, float maxTime, float delay, List<Text> btnPaths);
  Routine CloseWindow(Live<WidgetWindow> window, int maxTryCount);
  Routine CheatPoint(RewardType type, int64_t count);  // no level that he has
  using TakeItems = std::function<void(const List<Ref<ItemSchema>>&)>;
  Routine CheatItem(ItemType type, int count, uint8_t strengthen = 0, TakeItems callback = {});
  Routine CheatServer(Text cmd);  // a word, and up to two more for it

  // Another scenario as a part of this one, without its own begin and end.
  template <class T>
  Routine SubTest(Ref<Context> context, Ref<Config> config) {
    return SubTest(&componentClass<T>(), std::move(context), std::move(config));
  }

  // Any request that must be answered. Who is refused, or hears nothing for a minute, can't go on.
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
    co_await NetMsgExtension::RequestCoroutine(request, *this, take, patience * 1000);
    if (!answer->isThere) fail("the server didn't grant " + textOf(*request));
  }

 protected:
  static constexpr int patience = 60;  // seconds

  static SceneType CurSceneType();
  static Ref<TeamInfo> teamInfo();    // of who is signed in; none without
  static bool isFieldUp();            // with the hero in it, and nobody halts it
  static int battlePower();           // of the hero in the field; 0 without
  void fail(const std::string& why);  // ends with the next wait of the calling routine

 private:
  static std::string textOf(const NetMsgBase& request);
  Routine SubTest(const ComponentClass* type, Ref<Context> context, Ref<Config> config);
  Routine TestAll(Contexts contexts, Ref<Config> config);
  void end(bool close);
  void tellResults();  // to the log, and by a report if the tester wants one

  Handle task_;
  Contexts contexts_;
  Ref<Config> config_;
  Live<TestScenarioConsole> console_;
  std::shared_ptr<std::string> results_ = std::make_shared<std::string>();  // parts add to those of the whole
};

}  // namespace Kelvo
