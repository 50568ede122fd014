#pragma once
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"

// Scenarios that find buttons by their paths.
namespace Kelvo {

// Logs the path of every clicked button until it is stopped.
class TestScenario_Recorder : public TestScenarioBase {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
  void OnStop() override;
  void ButtonHandler_OnButtonClick(Node& btn, bool disabled);
};

// Clicks a sequence of buttons, and logs those that are disabled. It stops before OnEnd(), so it sends no report and
// keeps the time scale.
class ButtonTour : public TestScenarioBase {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
  void OnStop() override;
  void ButtonHandler_OnButtonClick(Node& btn, bool disabled);

 protected:
  virtual Routine Tour() = 0;
};

class TestScenario_SkillWindow : public ButtonTour {
 protected:
  Routine Tour() override;
};
class TestScenario_Store : public ButtonTour {
 protected:
  Routine Tour() override;
};
class TestScenario_InfTowerDungeon : public ButtonTour {
 protected:
  Routine Tour() override;
};

}  // namespace Kelvo
