#pragma once
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"

// Scenarios that know buttons by their paths.
namespace Kelvo {

// Writes the path of every button that is pressed, until it is stopped.
class TestScenario_Recorder : public TestScenarioBase {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
  void OnStop() override;
  void ButtonHandler_OnButtonClick(Node& btn, bool disabled);
};

// Presses one button after the other, and tells which of them refused. It stops before its end: no report is sent, and
// time runs on as it does.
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
