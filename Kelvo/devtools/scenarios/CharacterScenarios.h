#pragma once
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"

// Scenarios that create a character, and prepare it for other tests.
namespace Kelvo {

// Deletes all characters of the account, creates a new one, and enters the world with it. Keeps the current hero if his
// race is the right one and his level isn't above the one to test.
class TestScenario_CreateChr : public TestScenarioBase {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;

 private:
  Routine GoToCreate();
  Routine DeleteAll();
  Routine DoSelectChr();
  Routine SkipTutorial();
};

// Fills in the window that creates a character.
class TestScenario_DoCreateChr : public TestScenarioBase {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
};

// Gives the character a level, money, skills and gear.
class TestScenario_GetReady : public TestScenarioBase {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
  Ref<Config> CreateTestConfig() override;
  Contexts CreateTestContexts(const Ref<Config>& config) override;

 private:
  Routine ResetOptions();
};

// Resets the skill points, always spends them in the same way, and assigns the skills to the shortcut slots.
class TestScenario_UpgradeSkill : public TestScenarioBase {
 public:
  struct SkillSetting {
    int slot = 0;  // 1 for the most important skill
    int skillType = 0;
  };
  static const std::vector<SkillSetting>& settingsOf(RaceType race);  // empty for some races
  static int CalcPriority(RaceType race, const std::vector<SkillSetting>& settings, const SkillData& skill);

  Routine DoTest(Ref<Context> context, Ref<Config> config) override;

 private:
  Routine LevelUpAll();
  Routine FillSlots();
};

}  // namespace Kelvo
