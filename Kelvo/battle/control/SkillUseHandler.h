#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace KelvoBattleLib {
class BattleSimulation;
class BattleWorld;
struct Cmd;
struct NavPath;
}  // namespace KelvoBattleLib

namespace Kelvo {

// The one door through which the player's will reaches the battle, here and on the server.
class SkillUseHandler : public Object {
 public:
  explicit SkillUseHandler(Ref<BattleSimulation> simulation) : simulation_(std::move(simulation)) {}

  Callback<bool /*autoBattle*/> onMoveTo;

  void use(Ref<Cmd> cmd, bool preExecute);  // or only once the server sends it back
  void moveTo(Monster& hero, const Vector3& pos, float dist, bool autoBattle);
  bool moveToTarget(Monster& monster, const SkillTarget& target, float dist);
  void stopMove(Monster& monster);
  void operate(OperateType operateType, Monster& monster, uint64_t npcUid, int questId, int taskIdx);
  bool useSkill(Monster& monster, int skillRunId, int skillType, const SkillTarget& target);
  void SetMainTarget(Monster& hero, Monster* target);

 private:
  const Ref<BattleSimulation> simulation_;
};

}  // namespace Kelvo
