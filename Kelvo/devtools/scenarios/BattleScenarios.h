#pragma once
#include "Kelvo/devtools/scenarios/QuestScenarios.h"

// Scenarios that measure how strong characters are.
namespace Kelvo {

// Moves the hero to a field with monsters of about his level.
class TestScenario_MoveToAutoBattleField : public TestScenarioBase {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
};

// Runs auto battle for some minutes, and revives the hero whenever he dies.
class TestScenario_AutoBattle : public QuestingScenario {
 public:
  void OnStop() override {}
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
  Ref<Config> CreateTestConfig() override;
  Contexts CreateTestContexts(const Ref<Config>& config) override;

 private:
  Routine Play(Ref<Context> context);
  Routine Press();  // presses the auto battle switch
};

// Runs once for each combination of the chosen races, levels and gear, and adds a row to a table each time.
class AllRaceSimulation : public QuestingScenario {
 public:
  bool DefaultSendReport() const override { return true; }
  Routine OnStart(Contexts contexts, Ref<Config> config) override;
  Ref<Config> CreateTestConfig() override;
  Contexts CreateTestContexts(const Ref<Config>& config) override;

 protected:
  virtual Text header() const = 0;
  virtual List<int> levels() const;  // levels of the characters to test
  Routine Prepare(Ref<Context> context, Ref<Config> config);
  void AddRow(const Text& row);
};

class TestScenario_SimulateBattlePowerAllRace : public AllRaceSimulation {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;

 protected:
  Text header() const override { return "raceType,strengthen,level,battlePower"; }
};

class TestScenario_SimulateAutoBattleAllRace : public AllRaceSimulation {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;

 protected:
  Text header() const override { return "raceType,strengthen,level,expGain,dieCount,battlePower"; }
  List<int> levels() const override;
};

}  // namespace Kelvo
