#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct SkillData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Marks on the ground where a skill acts. Its owner places and turns it.
class SkillTargetingEffect : public Component {
 public:
  ENUM(State, Hide, Targeting, Waiting, Fading);
  void init(Ptr<const SkillData> skillData);
  void onSkillExecuted(const Vector3& pos);
  void show();
  void hide();
  State CurState() const;
};

}  // namespace Kelvo
