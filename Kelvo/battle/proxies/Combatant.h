#pragma once
#include "Kelvo/battle/control/PickingTarget.h"
#include "Kelvo/battle/proxies/ClientProxy.h"
#include "Kelvo/battle/proxies/IProjectileShooter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace KelvoBattleLib {
struct EmotionData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ChatBalloon;
class CombatantHud;
class FlagProxy;
class IPathData;
class SkillTargetingEffect;
class TargetCircleEffect;
class Vehicle;
class WorldProxy;

// A unit as one sees it: heroes, monsters, other players. It reads as none, and lets go of its unit, once destroyed.
class Combatant : public ClientProxy,
                  public IMonsterProxy,
                  public IEffectHolder,
                  public IEffectTarget,
                  public IEffectStarter,
                  public PickingTarget::IHandler,
                  public IProjectileShooter {
 public:
  // What follows a combatant and must hear of its end.
  struct IAttached {
    virtual ~IAttached() = default;
    virtual void OnDead(Combatant& combatant) = 0;
    virtual void OnDisapear(Combatant& combatant) = 0;
    virtual void OnShow(bool show) = 0;
  };
  ENUM(AnimState, Idle, Move, Attack, Damaged, Emotion, Die);

  static Live<Combatant> create(Ref<Monster> monster, Ref<WorldProxy> worldProxy, bool myChr, Node& parent);
  void init(Ref<Monster> monster, bool myChr);  // also when the same unit comes again
  void createModel(bool myChr);

  // --- who it is
  const Ref<Monster>& monster() const { return monster_; }
  Ref<MonsterInfo> monsterInfo() const { return monster_ ? monster_->info() : nullptr; }
  Ref<WorldProxy> worldProxy() const { return worldProxy_; }
  Live<CombatantHud> hud() const;
  Live<ChatBalloon> baloon();  // made on first use
  Live<Vehicle> vehicle() const;
  float modelScale() const;
  Vector3 centerPos() const;
  Vector3 getAddPos() const;  // of what floats above it
  Quaternion getRotation() const;
  Vector3 getDirection() const;
  Monster::HpAndShields getHPRatio() const;
  bool getHPChanged() const;
  bool moving() const;
  bool IsPlayingAnim(AnimState state) const;
  bool IsPlayerActive() const;
  bool isDead() const;      // has begun to die
  bool isDeadDone() const;  // and has ended it
  bool isDisappeared() const;

  // --- where it is
  void setPos(const Vector3& pos, bool withHeight);
  void setRot(float angle);
  void lookPos(const Vector3& pos);
  void stop(const Vector3& pos);
  void warp(const Vector3& dest, float duration);
  void push(const Vector3& dest, float height, float duration, const Vector3& lookDir);
  void pull(const Vector3& dest, float duration, float height);
  void dash(const Vector3& dest, float height, float duration, const Vector3& lookDir, float speed);
  void SetPathData(Live<IPathData> pathData);

  // --- coming and going
  void spawn(float delay, bool inBattle, const EffectId& effId, bool spawned);
  void show();
  void hide();
  void appear();
  bool disappear(float delay);
  void dead(Monster* attacker, bool immediate, bool blowaway);
  void stopDying();
  void revive(bool inBattle);
  void rideOn(const Text& vehicleId);  // absent or empty to dismount
  void HoldFlag(Live<FlagProxy> flag);

  // --- fighting
  void hit(Live<ClientProxy> attacker, const DamageInfo& dmgInfo);
  void executeSkill(bool isDefault, int skillType, const Text& seq, const SkillTarget& target, float priorityDuration);
  void cancelSkill(Skill& skill, bool terminated);
  Live<SkillTargetingEffect> GetTargetingEffect(int skillType);
  void shake(float intensity, float decay);

  // --- effects and states
  int SpawnEffect(const EffectId& effectId, bool isFlagHolder = false);  // -1 for none
  int SpawnEffect(const EffectId& effectId, Live<IEffectTarget> target);
  List<int> SpawnAllEffects(const EffectPath& effectPath);
  void destroyEffect(int idx, bool rightNow);
  void removeAllEffects();
  void onDotChanged();
  void addState(MonsterState& state, bool showText);
  void removeState(const List<Ref<MonsterState>>& removeds);
  void setAlpha(float alpha);
  float getAlpha() const;
  void InvalidateAlpha();
  void InvalidateTimeScale();

  // --- talk, and being picked
  void SetChat(const Text& text);
  void showEmotion(Ptr<const EmotionData> data);
  void selectCombatant(bool select);
  Live<TargetCircleEffect> addTargetCircle(const Text& circleType);
  bool hasTargetCircle() const;
  void ClearTargetCircle();
  void attach(Live<IAttached> attached);

  uint64_t getUid() const override;
  Vector3 getPos() const override;
  Text getName() const override;
  void destroy() override;
  Ref<Character> character() const override { return character_; }
  bool isMyTeam() const override { return isMyTeam_; }
  bool isUser() const override;
  uint64_t starterId() const override { return getUid(); }

  void onMonsterSkillActivated(Monster& monster, Skill& skill, const SkillTarget& target) override;
  void onTakeDamage(Monster* attacker, const DamageInfo& damage) override;
  void onHeal(float amount) override;
  void onMonsterReviveStart() override;
  void onMonsterReviveEnd() override;
  Vector3 getHitEffectPos() const override;

  EffectPlace getSpawnArgs(const Text& attachto) const override;
  Vector3 soundPos() const override { return getPos(); }
  bool cameraShakeOn() const override;
  bool myChr() const override;
  bool isHidden() const override;
  std::optional<Vector3> getEffectTargetPos(const Text& targetPivot) const override;

  Text getTagName() const override { return getName(); }
  PickingTarget::TargetType getTargetType() const override { return PickingTarget::TargetType::Player; }
  void onClick() override;
  bool isValid() const override;
  Vector3 getTagPos() const override { return getPos(); }
  Vector3 getTagAddPos() const override { return getAddPos(); }
  void onPicked(bool show) override;

  uint64_t myId() const override { return getUid(); }
  Live<Node> rightHandBone() const override;
  Live<IEffectTarget> effectTarget() override { return this; }
  Quaternion rotation() const override { return getRotation(); }
  Vector3 direction() const override { return getDirection(); }

 private:
  Ref<Monster> monster_;
  Ref<WorldProxy> worldProxy_;
};

}  // namespace Kelvo
