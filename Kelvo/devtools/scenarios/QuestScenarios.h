#pragma once
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"

// Scenarios that play the story. The hero follows his quests by himself, and these scenarios handle whatever stops him.
namespace Kelvo {

// Base of scenarios that play quests. When one ends, the hero stops following his quest.
class QuestingScenario : public TestScenarioBase {
 public:
  void OnStop() override;

 protected:
  Routine SetMainQuest(int questId);  // or the next available one
  // Returns when it is no longer the current quest.
  Routine DoPlayQuest(int questIdToTest, Ref<Context> context, Ref<Config> config);
  Routine DoPlayTask(Ref<Context> context, Ref<Config> config);  // handles the current state of the screen once
  Routine Revive();                                              // does nothing unless the revive pop-up is open

 private:
  Routine AnswerQuestPopUp();
  Routine FillInLicense();
};

// Plays the story until a quest is reached, or the hero has failed twice in a row at the same one.
class TestScenario_Quest : public QuestingScenario {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
  Ref<Config> CreateTestConfig() override;
  Contexts CreateTestContexts(const Ref<Config>& config) override;

 private:
  Routine Play(Ref<Context> context, Ref<Config> config);
};

// Scenario that plays the story with a new character of each chosen race.
class TestScenario_SimulateMainQuestAllRace : public QuestingScenario {
 public:
  bool DefaultSendReport() const override { return true; }
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
  Ref<Config> CreateTestConfig() override;
  Contexts CreateTestContexts(const Ref<Config>& config) override;
};

}  // namespace Kelvo
