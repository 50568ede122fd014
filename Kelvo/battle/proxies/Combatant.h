#pragma once
#include <array>
#include <vector>

#include "engine/play/Tween.h"
#include "Kelvo/battle/control/PickingTarget.h"
#include "Kelvo/battle/proxies/ClientProxy.h"
#include "Kelvo/battle/proxies/IProjectileShooter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace KelvoBattleLib {
struct EmotionData;
}

namespace Kelvo {

class ChatBalloon;
class CombatantHud;
class FlagProxy;
class IPathData;
class PathIndicator;
class SkillTargetingEffect;
class TargetCircleEffect;
class TweenData;
class Vehicle;
class WorldProxy;

// The figure of a unit: the hero, a monster or another player. Live references to it become null once it is destroyed,
// and it releases its unit. Without a model, calls that need one do nothing.
class Combatant : public ClientProxy,
                  public IMonsterProxy,
                  public IEffectHolder,
                  public IEffectTarget,
                  public IEffectStarter,
                  public PickingTarget::IHandler,
                  public IProjectileShooter {
 public:
  // Callbacks of objects that are attached to a combatant, such as target circles.
  struct IAttached {
    virtual ~IAttached() = default;
    virtual void OnDead(Combatant& combatant) = 0;
    virtual void OnDisapear(Combatant& combatant) = 0;
    virtual void OnShow(bool show) = 0;
  };
  ENUM(AnimState, Idle, Move, Attack, Damaged, Emotion, Die);

  static Live<Combatant> create(Ref<Monster> monster, Ref<WorldProxy> worldProxy, bool myChr, Node& parent);
  void init(Ref<Monster> monster, bool myChr);  // also called for a newer snapshot of the same unit

  // --- queries
  const Ref<Monster>& monster() const { return monster_; }
  Ref<MonsterInfo> monsterInfo() const { return monster_ ? monster_->info() : nullptr; }
  Ref<WorldProxy> worldProxy() const { return worldProxy_; }
  Live<CombatantHud> hud() const { return hud_; }
  Live<ChatBalloon> baloon();  // created on first use
  Live<Vehicle> vehicle() const { return vehicle_; }
  float modelScale() const;
  Vector3 centerPos() const;
  Vector3 getAddPos() const;  // offset of the name plate and chat balloon above it
  Quaternion getRotation() const;
  Vector3 getDirection() const { return getRotation() * Vector3::forward; }
  Monster::HpAndShields getHPRatio() const { return monster_ ? monster_->getCurHpRatios() : Monster::HpAndShields(); }
  bool getHPChanged() const { return monster_ && monster_->getHPChanged(); }
  bool moving() const;
  bool IsPlayingAnim(AnimState state) const;
  bool IsPlayerActive() const;                     // false for other players and their pets while an option hides them
  bool isDead() const { return isDead_; }          // true as soon as it begins to die
  bool isDeadDone() const { return isDeadDone_; }  // true once dying has ended
  bool isDisappeared() const { return isDisappeared_; }  // hidden by disappear(), for example between two areas

  // --- movement
  void setPos(const Vector3& pos);
  void setRot(float angle);
  void lookPos(const Vector3& pos);
  using RoutineHost::stop;
  void stop(const Vector3& pos);  // the position at which the simulation has stopped the unit
  void warp(const Vector3& dest);
  void push(const Vector3& dest, float height, float duration, const Vector3& lookDir);
  void pull(const Vector3& dest, float duration, float height);
  void dash(const Vector3& dest, float height, float duration, const Vector3& lookDir, float speed);
  void SetPathData(Live<IPathData> pathData);

  // --- lifecycle
  void spawn(float delay, bool inBattle, const EffectId& effId, bool spawned);
  void show() { setShown(true); }
  void hide() { setShown(false); }
  void showBody();  // updates the visibility of its model and vehicle
  void appear();
  bool disappear(float delay);  // `delay` is in seconds; returns false if it wasn't visible
  void dead(Monster* attacker, bool immediate, bool blowaway);
  void stopDying();
  void revive(bool inBattle);
  void rideOn(const Text& vehicleId);  // an empty id dismounts
  void HoldFlag(Live<FlagProxy> flag);

  // --- combat
  void hit(Live<ClientProxy> attacker, const DamageInfo& dmgInfo);
  void cancelSkill(Skill& skill, bool terminated);
  Live<SkillTargetingEffect> GetTargetingEffect(int skillType) const { return targetingEffects_.get(skillType); }
  void shake(float intensity, float decay);

  // --- effects and states
  int SpawnEffect(const EffectId& effectId, bool isFlagHolder = false);  // returns its index, or -1 if it failed
  int SpawnEffect(const EffectId& effectId, Live<IEffectTarget> target);
  List<int> SpawnAllEffects(const EffectPath& effectPath);
  void destroyEffect(int idx, bool rightNow);
  void removeAllEffects();
  void onDotChanged();
  void addState(MonsterState& state, bool showText);
  void removeState(const List<Ref<MonsterState>>& removeds);
  void setAlpha(float alpha);
  float getAlpha() const { return alpha_; }
  void InvalidateAlpha();
  void InvalidateTimeScale();

  // --- chat and selection
  void SetChat(const Text& text);
  void showEmotion(Ptr<const EmotionData> data);
  void selectCombatant(bool select);  // called by the target panel; stays highlighted until deselected
  void ShowTargetCircle(bool show);
  Live<TargetCircleEffect> addTargetCircle(const Text& circleType);
  bool hasTargetCircle() const;
  void ClearTargetCircle();
  void attach(Live<IAttached> attached) { attached_.push_back(attached); }

  uint64_t getUid() const override { return monster_ ? monster_->getUid() : 0; }
  Vector3 getPos() const override { return pos_; }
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

  float radius() const override { return character_ ? character_->radius() : 1; }
  int layer() const override { return character_ ? character_->layer() : 0; }
  float effectSize() const override { return character_ ? character_->effectSize() : 1; }
  float GetTimeRate() const override { return character_ ? character_->GetTimeRate() : 1; }
  void playRendererEffect(const Text& name) override;
  void stopRendererEffect(const Text& name) override;
  EffectPlace getSpawnArgs(const Text& attachto) const override;
  Vector3 soundPos() const override { return getPos(); }
  bool cameraShakeOn() const override { return isMyTeam_; }
  bool myChr() const override { return isMyTeam_; }
  bool isHidden() const override { return monster_ && monster_->checkState(MonsterStateType::CheatHide); }
  std::optional<Vector3> getEffectTargetPos(const Text& targetPivot) const override;

  Text getTagName() const override;
  PickingTarget::TargetType getTargetType() const override;
  void onClick() override;
  bool isValid() const override { return monster_ && !monster_->isInvalidTarget(); }
  Vector3 getTagPos() const override { return getPos(); }
  Vector3 getTagAddPos() const override { return getAddPos(); }
  void onPicked(bool show) override { highlight(show || isSelected_); }

  bool isMyShot() const override { return isMyTeam_ || (monster_ && monster_->boss()); }
  uint64_t myId() const override { return getUid(); }
  Live<Node> rightHandBone() const override { return rightHandBone_; }
  Live<IEffectTarget> effectTarget() override { return this; }
  Quaternion rotation() const override { return getRotation(); }
  Vector3 direction() const override { return getDirection(); }

  void onFrame() override;
  void onDestroy() override { releaseResources(); }

 private:
  struct StateEff {
    Ref<MonsterState> state;
    int eff = -1;
  };

  // Combatant.cpp
  void createModel();
  void createHud();
  void setShown(bool shown);
  void notifyDisappeared();
  Routine disappearAfter(float delay);
  void releaseResources();
  void highlight(bool on);

  // CombatantMotion.cpp
  void follow();
  void followStick(float seconds);
  bool followPath(float seconds);  // returns whether it has arrived
  void updateStopped();
  void turn(const Vector3& dir);
  void seatRider();
  void setAniMoving(bool moving);
  void force(Routine motion);
  Routine processPush(Vector3 dest, float height, float duration, Vector3 lookDir);
  Routine processPull(Vector3 dest, float duration, float height);
  Routine processDash(Vector3 dest, float speed, Vector3 lookDir, float duration);
  Routine updateShake(int id, float intensity, float decay);

  // CombatantLife.cpp
  void flinch(Character& body, Live<ClientProxy> attacker);
  void resetDeath();
  Routine doDead(bool immediate, bool blowaway);
  Routine doInBattleSpawn(float delay, EffectId effId, bool spawned);
  void doPreSpawn();
  void doPostSpawn(const EffectId& effId, bool spawned);
  void onVehicleLoaded();
  Text ownCircle() const;

  // CombatantEffects.cpp
  void executeSkill(const Text& seq, const SkillTarget& target, Monster* aimedAt, float priorityDuration);
  void tweenSkillPath();
  void createTargetingEff(const Skill& skill);
  void showTargetingEffect(Monster& monster, Skill& skill, const SkillTarget& target);
  EffectSpawner* effects() const { return character_ ? character_->effectSpawner.get() : nullptr; }
  void createAliveEffects();
  void removeAliveEffects();
  void updateShieldEffects();
  bool spawnStateEffect(MonsterState& state, const EffectId& effectId);
  void removeStateEffects(const MonsterState* renewed = nullptr);
  bool hasStateEff(const MonsterState& state) const;
  void refreshStateLook();
  void showSheep();
  void removeSheep();

  Ref<Monster> monster_;
  Ref<WorldProxy> worldProxy_;
  Live<TweenData> tweenData_;
  Ref<Character> sheep_;  // shown in place of the model in the Sheep state
  Live<CombatantHud> hud_;
  Live<ChatBalloon> baloon_;
  Live<PathIndicator> pathIndic_;  // only for the player's own character
  Live<Node> rightHandBone_;
  std::vector<Live<IAttached>> attached_;
  Dict<int, Live<SkillTargetingEffect>> targetingEffects_ = empty;  // effects of a boss, by skill type

  Vector3 pos_, stopPos_;
  Handle forced_, leaving_, dying_;
  int shakeId_ = 0;  // id of the newest shake

  Live<Vehicle> vehicle_;
  Live<Node> riderHip_;
  bool changesRide_ = false;
  float idleTime_ = 0, nextIdleTime_ = 5;  // seconds until the vehicle plays an idle animation

  Text emotion_;  // sequence of the latest emotion
  Tween skillTween_;
  List<int> aliveEffects_;
  Dict<AttributeType, int> dotEffs_ = empty;
  std::array<int, 3> shieldEffs_{-1, -1, -1};
  std::vector<StateEff> stateEffects_;

  float alpha_ = 1;
  std::vector<std::pair<Ref<Material>, Text>> ownShaders_;  // original shaders of materials that are transparent now
  bool isShown_ = true;
  bool isSelected_ = false;
  bool reserveDead_ = false;  // a hit has reported its death
  bool isDead_ = false, isDeadDone_ = false;
  bool isDisappeared_ = false;
  bool isReleased_ = false;
};

}  // namespace Kelvo
