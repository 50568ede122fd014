#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace Kelvo {

// Records which targets were last selected by a skill of the battle.
class TestSkillRangeDisplayer : public Component, public IWorldEventCallback {
 public:
  static constexpr int maxHistoryCount = 1;
  struct History {
    Ref<MonsterLink> _body;
    Ref<Skill> skill;
    SkillTarget target;
    int timingNum = 0;
    List<Ref<MonsterLink>> targetMobs = empty;
  };

  static TestSkillRangeDisplayer& Create(BattleWorld& world, Live<Node> root);
  const List<History>& histories();  // newest first; omits units that no longer exist

  void onGetSkillTargetMobs(Monster& self, Skill& skill, const SkillTarget& target, int timingNum,
                            const List<Ref<Monster>>& targets) override;

 private:
  List<History> histories_ = empty;
  Subscription subscription_;
};

// A button that hides and shows the grass.
class TestGrassUI : public Component {
 public:
  Live<Button> toggleButton;
  FIELDS(toggleButton)
  void ToggleGrass();
  void onWake() override;
};

}  // namespace Kelvo
