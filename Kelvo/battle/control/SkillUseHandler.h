#pragma once
#include <deque>

#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"

namespace KelvoBattleLib {
class BattleWorld;
struct Cmd;
struct NavPath;
}  // namespace KelvoBattleLib

namespace Kelvo {

// The one door through which the player's will reaches the battle, here and on the server. Commands of a test battle
// stay here.
class SkillUseHandler : public Object {
 public:
  explicit SkillUseHandler(Ref<BattleSimulation> simulation);
  ~SkillUseHandler() override;

  Callback<bool /*autoBattle*/> onMoveTo;

  void use(Ref<Cmd> cmd, bool preExecute);  // at once, or only when the server sends it back
  // Whether the server sends back what was applied here already. Each command comes back once.
  bool isEcho(Cmd& received);

  void moveTo(Monster& hero, const Vector3& pos, float dist, bool autoBattle);
  bool moveToTarget(Monster& monster, const SkillTarget& target, float dist);  // false when no way leads there
  static Ref<NavPath> buildPath(const BattleWorld& world, const Vector3& startPos, const SkillTarget& target);
  void stopMove(Monster& monster);
  void operate(OperateType operateType, Monster& monster, uint64_t npcUid, int questId, int taskIdx);
  bool useSkill(Monster& monster, int skillRunId, int skillType, const SkillTarget& target);
  void SetMainTarget(Monster& hero, Monster* target);

  // How all of it leaves; tests listen here.
  virtual void send(const Ref<NetMsgBase>& request);

 protected:
  virtual void send(const Ref<SelectSkill>& request, Callback<SelectSkill::Result&> reply);

 private:
  const Ref<BattleSimulation> simulation_;
  std::deque<Bytes> applied_;  // commands that are yet to come back
};

}  // namespace Kelvo
