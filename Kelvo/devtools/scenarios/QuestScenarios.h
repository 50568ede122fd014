#pragma once
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"

// The story, played by itself: the hero knows his way, and these take away whatever holds him up.
namespace Kelvo {

// When one ends, its hero follows no quest any more.
class QuestingScenario : public TestScenarioBase {
 public:
  void OnStop() override;

 protected:
  Routine SetMainQuest(int questId);                                                 // or the next one in the story
  Routine DoPlayQuest(int questIdToTest, Ref<Context> context, Ref<Config> config);  // until it isn't the current one
  Routine DoPlayTask(Ref<Context> context, Ref<Config> config);                      // one look at the screen
  Routine Revive();  // if he is asked whether he wants to

 private:
  Routine AnswerQuestPopUp();
  Routine FillInLicense();
};

// Plays on until a quest is reached, or the hero has failed twice at the same one.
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
