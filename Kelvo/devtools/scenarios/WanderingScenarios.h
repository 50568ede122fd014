#pragma once
#include "Kelvo/devtools/scenarios/QuestScenarios.h"

// Through all fields, and through all letters.
namespace Kelvo {

class LobbyNpc;

// Visits each field, and plays the quests of those who have a cut-scene there. Their numbers stand in the names of the
// settings: 103 in "scout_q_f1_3".
class TestScenario_Field : public QuestingScenario {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
  int parseQuestId(const Text& setting);  // 0 for a name without one
  static bool HasTimeline(const LobbyNpc& npc);

 private:
  List<int> questsHere();
};

// Warps from field to field until somebody stops it.
class TestScenario_MoveField : public QuestingScenario {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
};

// Says every Hangul syllable aloud.
class TestScenario_Chat : public TestScenarioBase {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;

 private:
  Routine Say(std::u16string msg);
};

}  // namespace Kelvo
