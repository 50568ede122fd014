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

// Applies the player's commands to the battle and sends them to the server. All of them pass through this class.
// Commands of a test battle aren't sent.
class SkillUseHandler : public Object {
 public:
  explicit SkillUseHandler(Ref<BattleSimulation> simulation);
  ~SkillUseHandler() override;

  Callback<bool /*autoBattle*/> onMoveTo;

  // Applies the command immediately if preExecute, otherwise only when the server sends it back.
  void use(Ref<Cmd> cmd, bool preExecute);
  // Returns whether the server has sent back a command that was already applied here. Each command matches only once.
  bool isEcho(Cmd& received);

  void moveTo(Monster& hero, const Vector3& pos, float dist, bool autoBattle);
  bool moveToTarget(Monster& monster, const SkillTarget& target, float dist);  // false if there is no path
  static Ref<NavPath> buildPath(const BattleWorld& world, const Vector3& startPos, const SkillTarget& target);
  void stopMove(Monster& monster);
  void operate(OperateType operateType, Monster& monster, uint64_t npcUid, int questId, int taskIdx);
  bool useSkill(Monster& monster, int skillRunId, int skillType, const SkillTarget& target);
  void SetMainTarget(Monster& hero, Monster* target);

  // Sends a request to the server. Overridden by tests.
  virtual void send(const Ref<NetMsgBase>& request);

 protected:
  virtual void send(const Ref<SelectSkill>& request, Callback<SelectSkill::Result&> reply);

 private:
  const Ref<BattleSimulation> simulation_;
  std::deque<Bytes> unconfirmed_;  // applied commands that the server hasn't sent back yet
};

}  // namespace Kelvo
