#pragma once
#include "Kelvo/devtools/scenarios/QuestScenarios.h"

// Scenarios that visit all fields, and send all letters.
namespace Kelvo {

class LobbyNpc;

// Visits each field and plays the quests of the NPCs that have a cut-scene there. The names of their settings contain
// the quest ids: 103 in "scout_q_f1_3".
class TestScenario_Field : public QuestingScenario {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
  int parseQuestId(const Text& setting);  // 0 if the name contains no quest id
  static bool HasTimeline(const LobbyNpc& npc);

 private:
  List<int> questsHere();
};

// Warps to random fields until it is stopped.
class TestScenario_MoveField : public QuestingScenario {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;
};

// Sends every Hangul syllable to the public chat.
class TestScenario_Chat : public TestScenarioBase {
 public:
  Routine DoTest(Ref<Context> context, Ref<Config> config) override;

 private:
  Routine Say(std::u16string msg);
};

}  // namespace Kelvo
