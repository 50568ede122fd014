#pragma once
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"

// Characters for those who try the game: a new one, and one that is ready for anything.
namespace Kelvo {

// Deletes all characters of the account, makes a new one, and enters the world with it. Who is of the race already, and
// not above the level that is to be tried, stays.
class TestScenario_CreateChr : public TestScenarioBase {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;

 private:
  Routine GoToCreate();
  Routine DeleteAll();
  Routine DoSelectChr();
  Routine SkipTutorial();
};

// Fills in the window that makes one.
class TestScenario_DoCreateChr : public TestScenarioBase {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
};

// Gives him a level, money, skills and gear.
class TestScenario_GetReady : public TestScenarioBase {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
  Ref<Config> CreateTestConfig() override;
  Contexts CreateTestContexts(const Ref<Config>& config) override;

 private:
  Routine ResetOptions();
};

// Spends all skill points anew, always in the same way, and puts the skills onto the buttons.
class TestScenario_UpgradeSkill : public TestScenarioBase {
 public:
  struct SkillSetting {
    int slot = 0;  // 1 for the skill that is wanted most
    int skillType = 0;
  };
  static const std::vector<SkillSetting>& settingsOf(RaceType race);  // of some races there are none
  static int CalcPriority(RaceType race, const std::vector<SkillSetting>& settings, const SkillData& skill);

  Routine DoTest(Ref<Context> context, Ref<Config> config) override;

 private:
  Routine LevelUpAll();
  Routine FillSlots();
};

}  // namespace Kelvo
