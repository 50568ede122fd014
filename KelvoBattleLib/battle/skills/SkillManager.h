#pragma once
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/base/Event.h"

namespace KelvoBattleLib {

struct DamageInfo;
struct MonsterSkillInfo;
struct ProjectileData;
struct SkillProjectileFireData;

// Skills of one unit, and their projectiles in flight. Removed ones stay in memory until the next update(), since they
// may still be running their own code.
class SkillManager {
 public:
  static constexpr float skillPresetChangeCoolTime = 5;  // seconds

  explicit SkillManager(Monster& body) : body_(body) {}
  SkillManager(const SkillManager&) = delete;
  SkillManager& operator=(const SkillManager&) = delete;

  void resetInfo(const List<Ref<MonsterSkillInfo>>& skillInfos);  // rebuilds all skills
  void update(float deltaTimeOri, float deltaTime);
  void sync(ISynchronizer& s);

  // --- skills

  Skill* findSkill(int skillType) const;
  Skill* getDefaultSkill(int num) const;
  int getDefaultSkillNum() const { return defaultSkills_.size(); }
  const List<Ref<Skill>>& getSkills() const { return skills_; }
  const List<Ref<Skill>>& getActiveSkills() const { return activeSkills_; }

  void executeSkill(Skill& skill, const SkillTarget& target, int skillRunId);
  void activate(Skill& skill, const SkillTarget& target, int skillRunId);
  void activatePassive(Skill& skill, const SkillTarget& target, int skillRunId);
  void executePassive(Skill& skill, const SkillTarget& target, int skillRunId, Monster* invoker);
  void executeStaticPassiveSkill();  // those that last for the whole battle
  void deactivateStaticPassiveSkill();
  bool selectAndExecuteReactionSkill(MonsterSkillTriggerType trigger, Monster* invoker, AttributeType attribute);
  void Stop(int skillType, int skillRunId);
  void StopAll();

  // --- projectiles

  const List<Ref<Projectile>>& getProjectiles() const { return projectiles_; }
  bool isProjectileAlive(const Projectile& projectile) const;
  Projectile* findProjectile(int skillType, int skillRunId, int timingIdx) const;
  List<Ref<Projectile>> createProjectile(Skill& skill, const SkillProjectileFireData& fireData,
                                         const SkillTarget& target, int skillRunId, int timingNum);
  // Creates projectiles from states that a server has sent.
  void createProjectiles(int skillType, int timingNum, const List<Bytes>& states);
  void fireProjectile(int skillRunId, int timingNum);
  void executeProjectileByServer(int skillType, int timingIdx, int skillRunId);
  void destroyProjectilesUnfired(Skill& skill, int skillRunId);
  void DestroyAllProjectiles();

  // --- notifications for triggers

  Event<Monster* /*attacker*/, const DamageInfo&> onDamage;
  void addAttackTrigger(Ref<Skill> skill);  // adds a skill that has an IAttackTrigger
  void onPreExecuteOperation(const OperationExecution& execution);
  void onExecuteOperation(const OperationExecution& execution, const List<Ref<Monster>>& targets);
  void onDoExecuteOperation(const OperationExecution& execution, OperationExecuteFlag flags, int randomIdx,
                            Monster& target, OperationResult& result);
  void onPostExecuteOperation(const OperationExecution& execution);

 private:
  void wake(const Skill& skill);  // makes the next update() include the skill
  template <class Notify>
  void notifyAttackTriggers(Notify notify);
  void executeSkill_internal(Skill& skill, const SkillTarget& target);
  void startCooltime(const Skill& skill);
  void applySkillDelays(const Skill& skill);
  SkillRow buildSkillData(RaceType raceType, const MonsterSkillInfo& skillInfo) const;
  Ref<Projectile> doCreateProjectile(Skill& skill, const SkillTarget& target, int skillRunId, int timingNum,
                                     float fireAngle);
  static Ptr<const ProjectileData> rowOf(const SkillProjectileFireData& fire);
  template <class Test>
  void cancelProjectiles(Test test);
  template <class Objects>
  void keepUntilUpdate(const Objects& removed) {
    removed_.insert(removed_.end(), removed.begin(), removed.end());
  }

  Monster& body_;
  List<Ref<Skill>> skills_ = empty;  // each skill is also in one of the next three lists
  // Data of all skills that is needed in each frame. Kept in one block, since the skills are scattered in memory.
  struct Activity {
    int type;
    bool mayRun;      // false if the skill is idle for certain
    HpRange hpRange;  // of its trigger, which also has to be updated while the HP are inside
  };
  std::vector<Activity> activities_;
  List<Ref<Skill>> defaultSkills_ = empty;
  List<Ref<Skill>> activeSkills_ = empty;
  List<Ref<Skill>> reactionSkills_ = empty;
  List<Ref<Skill>> attackTriggers_ = empty;
  List<Ref<Projectile>> projectiles_ = empty;
  std::vector<Ref<Object>> removed_;  // skills and projectiles
};

}  // namespace KelvoBattleLib
