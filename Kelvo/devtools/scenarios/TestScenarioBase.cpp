/*
 * Runs scripted test scenarios as routines, with one main scenario at a time. Start() ends the
 * previous one, loads a console and launches TestAll(), which goes through OnStart(), DoTest() for
 * each context and OnEnd(), where the results are reported. The steps poll the state of the game
 * against a deadline, or await a server reply through Ask(). A failed step calls fail(), which
 * ends the main scenario through Stop() and end(). Sub-tests share the console and the result
 * text, while the contexts and the config of a run belong to the main scenario.
 */
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"

#include "engine/scene/Scene.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/scenarios/TestScenarioConsole.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/tasks/FrameTime.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace Kelvo {

RECORDS(TestScenarioBase::Context)

// --- Context

TestScenarioBase::Context::Context() : startTime(TimeUtil::GetCurrentUSec()) {}

void TestScenarioBase::Context::OnQuestDungeonFailed(int questId) {
  auto team = teamInfo();
  failedLevel = team ? team->level() : 0;
  failedQuestId = questId;
  ++failedCountInRow;
}

void TestScenarioBase::Context::OnReward(const Ref<RewardInfo>& reward) {
  if (!reward->items.isEmpty()) equip = true;
  if (reward->exp && reward->exp->isLevelUp) levelUp = true;
}

// --- starting and stopping

Text TestScenarioBase::nameOf(const ComponentClass& type) {
  constexpr std::string_view prefix = "TestScenario_";
  return type.name.starts_with(prefix) ? type.name.substr(prefix.size()) : type.name;
}

TestScenarioBase& TestScenarioBase::Create(const ComponentClass& type) {
  auto& node = create(std::string(type.name));
  keepAcrossScenes(node);
  return dynamic_cast<TestScenarioBase&>(node.add(type));
}

void TestScenarioBase::Start(TestScenarioBase& next, const Contexts& contexts, Ref<Config> config) {
  Stop(true);
  scenario = next;
  auto console = ResourceLoadHelper::LoadByPath("misc/TestScenarioConsole", true, next.node());
  if (console) next.console_ = console->get<TestScenarioConsole>();
  next.Log(next.node().name, LogType::Log);
  // SetUp() already has the console, but contexts_ and config_ are still unset. Those two must be
  // in place before the routine starts, because reportResults() reads the members and not the
  // arguments of TestAll().
  next.SetUp();
  next.contexts_ = contexts;
  next.config_ = config;
  next.task_ = next.start(next.TestAll(contexts, std::move(config)));
}

void TestScenarioBase::Stop(bool close) {
  // The reference isn't cleared, so after Stop(false) the node and its console remain, and the
  // close button can still remove them with Stop(true).
  if (scenario) scenario->end(close);
}

// Reports results that would be lost otherwise. The routine stops before OnStop(), so that none of its steps runs
// afterwards.
void TestScenarioBase::end(bool close) {
  // A routine that has run to its end has been through OnEnd(), which reports by default, so a
  // finished task isn't reported a second time here.
  if (IsTesting() && !results_->empty()) reportResults();
  setEnabled(false);
  OnStop();
  if (console_) console_->OnStop();
  if (close) destroy(node());
}

Routine TestScenarioBase::TestAll(Contexts contexts, Ref<Config> config) {
  co_await OnStart(contexts, config);
  for (int i = 0; i < contexts.size(); ++i) {
    auto context = contexts[i];
    co_await DoTest(context, config);
    context->endTime = TimeUtil::GetCurrentUSec();
    // Real seconds since the context was created, times the time scale in force at the end: 120 s
    // at scale 5 give 600.
    context->playTime = toInt(frameTime.timeScale * float(context->endTime - context->startTime));
    auto hero = WorldProxy::instance ? WorldProxy::instance->heroInfo() : nullptr;
    if (!hero) continue;
    context->battlePower = battlePower();
    context->skills = hero->skillInfos;
  }
  co_await OnEnd(contexts, config);
}

Routine TestScenarioBase::SubTest(const ComponentClass* type, Ref<Context> context, Ref<Config> config) {
  // Destroys the sub-test's node in a destructor, so that it also goes when the outer routine is
  // dropped halfway. The node may be gone by then, hence the test.
  struct Part {
    Live<TestScenarioBase> one;
    ~Part() {
      if (one) destroy(one->node());
    }
  };
  Log(format("{0} ({1}).{2}", node().name, this->type().name, type->name), LogType::Log);
  Part part{Create(*type)};
  // The part gets no task, contexts or config of its own, so it doesn't report. Its log lines and
  // results reach the outer scenario through these two members.
  part.one->console_ = console_;
  part.one->results_ = results_;
  co_await part.one->DoTest(context, config);
}

// --- overridable functions

Ref<TestScenarioBase::Config> TestScenarioBase::CreateTestConfig() {
  static Dict<const ComponentClass*, Ref<Config>> configs = empty;
  // The key is the actual class of the scenario, so each derived class gets its own config. This
  // is a reference into the dictionary, so the object assigned below is found again by later
  // calls.
  auto& config = configs.getOrAdd(&type());
  if (!config) config = make<Config>();
  config->AddToggle("SetTimeScale", false);
  config->AddSlider("TimeScale", 1, 10, 5);
  config->AddToggle("SendReport", DefaultSendReport());
  return config;
}

TestScenarioBase::Contexts TestScenarioBase::CreateTestContexts(const Ref<Config>&) { return {make<Context>()}; }

Routine TestScenarioBase::OnStart(Contexts, Ref<Config> config) {
  if (config->GetToggle("SetTimeScale")) co_await CheatServer(format("timescale {0}", config->GetSlider("TimeScale")));
}

Routine TestScenarioBase::DoTest(Ref<Context>, Ref<Config>) { co_await nextFrame(); }

Routine TestScenarioBase::OnEnd(Contexts, Ref<Config>) {
  co_await CheatServer("timescale 1");
  reportResults();
}

void TestScenarioBase::reportResults() {
  std::string summary = "[";
  // At the first context the text is just the bracket, with size 1, so no comma is added. Two
  // contexts give [{...},{...}], and none give [].
  for (auto& context : contexts_)
    summary += (summary.size() > 1 ? "," : "") + JsonSerialize::serializeToJson(*context, {.enumNumbers = true});
  summary += "]";
  Logger::log(summary);
  Logger::log(*results_);
  if (!config_->GetToggle("SendReport") || !ErrorReportModule::Instance) return;
  ReportDocument report;
  report.subject = format("{0}_{1}", type().name, TimeStringUtil::ConvertToNamePart(localNow(), "yyMMdd-HHmm"));
  report.reporterName = ErrorReportModule::ReporterName();
  report.attachments.set("summary.txt", summary);
  report.attachments.set("result.txt", *results_);
  ErrorReportModule::Instance->DoReport(report);
}

// --- logging

void TestScenarioBase::Log(const Text& txt, LogType type) {
  Log(txt, Error("").stack(), type);
  Logger::log(txt);
}

void TestScenarioBase::Log(const Text& txt, const Text& stack, LogType type) {
  // Without a console the line is dropped here, while the overload above still passes it to the
  // Logger.
  if (console_) console_->Log(txt, stack, type);
}

void TestScenarioBase::AddResult(const Text& line) { results_->append(line.view()).append("\n"); }

void TestScenarioBase::fail(const std::string& why) {
  Log(why, LogType::Error);
  // A sub-test is never stored in the static reference, so a failure inside one stops the outer
  // scenario. The node stays, so the tester can still read the console. This returns normally, and
  // a caller with more to do must leave by itself.
  Stop(false);
}

// --- queries

SceneType TestScenarioBase::CurSceneType() {
  auto manager = UnifiedSceneManager::instance();
  return manager && manager->scene ? manager->scene->sceneType() : SceneType::None;
}

Ref<TeamInfo> TestScenarioBase::teamInfo() { return Session::getTeamInfo(); }

bool TestScenarioBase::isInField() {
  auto proxy = WorldProxy::instance;
  return proxy && proxy->hero() && proxy->simul() && !proxy->simul()->isPaused();
}

int TestScenarioBase::battlePower() {
  auto* hero = WorldProxy::getHero();
  return hero ? hero->abilities().getBattlePower() : 0;
}

// --- waiting

Routine TestScenarioBase::WaitFor(Text what, std::function<bool()> isSo) {
  double end = frameTime.sinceStart + timeout;
  co_await until([&] { return isSo() || frameTime.sinceStart >= end; });
  // The wait ends for either reason, so the condition is asked once more: if it became true just
  // at the deadline, that still counts as success. It's called repeatedly and should have no side
  // effects.
  if (!isSo()) fail("expired " + what.str());
}

Routine TestScenarioBase::WaitForScene(SceneType sceneType) {
  double end = frameTime.sinceStart + timeout;
  while (CurSceneType() != sceneType) {
    if (frameTime.sinceStart >= end) {
      fail(format("expired WaitForScene {0}", sceneType));
      co_return;
    }
    co_await seconds(1);
  }
}

Routine TestScenarioBase::WaitForBattleStage(float maxTime, FieldCheck checker) {
  double end = frameTime.sinceStart + maxTime;
  for (;;) {
    co_await seconds(1);
    auto proxy = WorldProxy::instance;
    if (proxy && proxy->hero() && proxy->inited() && proxy->fieldData() && checker(*proxy->fieldData())) co_return;
    if (frameTime.sinceStart < end) continue;
    fail("expired WaitForBattleStage");
    co_return;
  }
}

// --- clicking and typing

Routine TestScenarioBase::Input(Live<TextInput> field, Text txt) {
  if (!field) {
    fail("Input is null");
    co_return;
  }
  field->setText(txt);
  co_await nextFrame();
}

// While the screen is locked for a reply, players can't click either, so this waits.
Routine TestScenarioBase::Click(Live<Button> button, float delay) {
  if (button) co_await until([] { return !CustomRaycaster::IsLocked(); });
  // Tested again because the button may have been destroyed while the screen was locked.
  if (!button) {
    fail("Btn is null");
    co_return;
  }
  if (auto handler = button->node().get<ButtonHandler>())
    handler->onClick();
  else
    button->onClick.raise();
  co_await seconds(delay);
}

Routine TestScenarioBase::ClickYes() {
  if (auto window = MessageWindow::GetActiveMessageWindow()) co_await Click(window->Btn_Yes, 1);
}

Routine TestScenarioBase::ClickBtns(bool wait, float maxTime, float delay, List<Text> btnPaths) {
  for (int i = 0; i < btnPaths.size(); ++i) {
    auto path = btnPaths[i];
    auto find = [&]() -> Live<Button> {
      auto node = findNode(path);
      return node ? node->get<Button>() : nullptr;
    };
    // Each path gets its own time limit: three buttons with a maxTime of 60 may take about three
    // minutes to appear.
    double end = frameTime.sinceStart + maxTime;
    while (!find()) {
      if (!wait) {
        Log("nullbtn " + path.str(), LogType::Error);
        co_return;
      }
      if (frameTime.sinceStart >= end) {
        fail("expired ClickBtns " + path.str());
        co_return;
      }
      co_await seconds(3);
    }
    // The button is looked up afresh, and the pauses add up: a delay of 2 leaves 3 seconds after
    // each click.
    co_await Click(find(), 1);
    co_await seconds(delay);
  }
}

Routine TestScenarioBase::CloseWindow(Live<WidgetWindow> window, int maxTryCount) {
  // Closing may take several tries or destroy the window, so both are tested each time. If it's
  // still open after the last try, this returns without failing.
  for (int i = 0; i < maxTryCount && window && window->isOpened(false); ++i) {
    window->Close();
    co_await seconds(1);
  }
}

// --- cheats

std::string TestScenarioBase::textOf(const NetMsgBase& request) {
  return format("{0} {1}", findType(TypeSet::Messages, request.typeCode())->name,
                JsonSerialize::serializeToJson(request, {.ignoreNull = true, .ignoreDefault = true}));
}

Routine TestScenarioBase::CheatPoint(RewardType type, int64_t count) {
  auto team = teamInfo();
  // For a level, count is the target and not an amount: a team at level 30 ignores a request for
  // 20.
  if (type == RewardType::Level && team && team->level() >= count) co_return;
  auto request = make<KelvoBattleLib::CheatPoint>();
  request->type = type;
  request->count = count;
  co_await Ask(request, [request](KelvoBattleLib::CheatPoint::Result& reply) {
    if (auto team = teamInfo(); team && request->type == RewardType::Level && reply.exp > 0) {
      team->team->exp = reply.exp;
      team->team->level = int(request->count);
    }
    Session::applyReward(reply.reward);
  });
}

Routine TestScenarioBase::CheatItem(ItemType type, int count, uint8_t strengthen, TakeItems callback) {
  auto request = make<KelvoBattleLib::CheatItem>();
  request->type = type;
  request->count = count;
  request->strengthen = strengthen;
  co_await Ask(request, [callback](KelvoBattleLib::CheatItem::Result& reply) {
    Session::applyReward(reply.reward, {.showGetItem = false});
    WindowManager::Invalidate();
    // Callers can't count on the callback: without a reward or its items it isn't called, and the
    // routine goes on.
    if (callback && reply.reward && !reply.reward->items.isAbsent()) callback(reply.reward->items);
  });
}

Routine TestScenarioBase::CheatServer(Text cmd) {
  auto request = make<CheatServerCommand>();
  std::string_view rest = cmd.view();
  for (auto* word : {&request->cmd, &request->arg0, &request->arg1}) {
    // With "timescale 5", the first word ends at 9 and ten characters are removed. Then "5" has no
    // space, so end is its size 1 and the rest becomes empty, which leaves arg1 untouched. The
    // limits keep remove_prefix() within the text. Words after the third are dropped.
    auto end = std::min(rest.find(' '), rest.size());
    if (!rest.empty()) *word = rest.substr(0, end);
    rest.remove_prefix(std::min(end + 1, rest.size()));
  }
  // The reply may come after the scenario has been destroyed, so the lambda holds a Live reference
  // and tests it.
  co_await Ask(request, [self = Live(*this)](CheatServerCommand::Result& reply) {
    if (self) self->Log(reply.msg, LogType::Log);
  });
}

}  // namespace Kelvo
