#pragma once
#include "engine/play/AnimationPlayer.h"
#include "engine/view/Bounds.h"
#include "Kelvo/effects/EffectSpawner.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {
struct ChrData;
struct ItemSchema;
struct MonsterInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ClientProxy;
class Equipment;

// A body: what it wears, how it moves, and where effects find its parts. Its owner updates it in each frame.
class Character final : public Object,
                        public Living,
                        public IEffectHolder,
                        public IEffectStarter,
                        public IEffectTarget {
 public:
  struct Making {
    bool myChr = false;
    bool boss = false;
    bool loadAsync = false;
    Live<Node> parent;
    Text preferIdleSeq;
    Callback<> onLoadingCompleted;
  };
  static Ref<Character> create(const MonsterInfo& info, const Making& making);
  static Ref<Character> create(uint64_t selfId, const RaceType& raceType, const List<Ref<ItemSchema>>& items,
                               const Making& making);
  void Refresh(const MonsterInfo& monsterinfo, const List<Ref<ItemSchema>>& items);
  void destroy();
  bool gone() const override { return !isAlive(); }

  RaceType raceType;
  Ptr<const ChrData> chrData;
  Live<Node> model;
  Ref<EffectSpawner> effectSpawner;
  bool hidden = false;  // its owner is

  // --- what it does
  struct Start {
    int priority = 0;  // a lower one than that of the present sequence is refused
    Live<IEffectTarget> target;
    Live<ClientProxy> attacker;
    Ref<EffectData> effect;
    bool playNow = false;         // or it blends in
    float priorityDuration = -1;  // seconds for which the priority is held
    bool showWeapon = true;
    Callback<> onComplete;
    Callback<> onChange;  // another one began
  };
  bool StartSequence(const Text& seqname, const Start& start);
  void StartIdleSequence(bool force);
  // Only when it is the present one; absent for any. The pictures of a stopped sequence may go on.
  void StopSequence(const Text& seq, bool stopAnimation, bool stopEffect);
  bool HasSequence(const Text& name) const;
  Text CurSequence() const;  // "" for none
  int CurSeqPriority() const;
  bool showsWeapon() const;
  void setIdleSeq(const Text& name);
  void setMoving(bool moving);
  void SetMoveSeq(const Text& seqname, int priority);
  void Die(bool knockback);
  void update();
  void setAniSpeed(float actionAniSpeed, float moveAniSpeed, bool pauseAni);
  float getAniLength(const Text& ani) const;
  Ref<AnimationState> playingAni() const;
  void makeAniRandomize();      // begins somewhere
  void ResetPeacefulSeqTime();  // stands for a while before it fidgets

  // --- what it wears
  Ref<Equipment> AddEquipment(const EquipInfo& part);
  void RemoveEquipment(PartType partType);
  void showEquipment(PartType partType, bool show);

  // --- where it is, and what it looks like
  void setPosition(const Vector3& pos);
  void setRotation(const Quaternion& rot);
  Quaternion getRotation() const;
  void look(const Vector3& pos);
  void setLayer(int layer);
  void setActive(bool active);
  void showModel(bool show);
  void showShadow(bool on);
  void setLightProbe(bool on);
  bool raytest(const Ray& ray) const;
  Vector3 centerPos() const;
  Live<Node> CenterBone();
  Live<Node> findBone(const Text& name);
  Bounds bounds() const;  // as it stood when it was made, seen from its place
  float headTopOffset() const;
  Vector3 hitEffectOffset() const;

  EffectPlace getSpawnArgs(const Text& attachto) const override;
  Vector3 soundPos() const override;
  void playRendererEffect(const Text& name) override { playRendererEffect(name, {}); }
  void stopRendererEffect(const Text& name) override { stopRendererEffect(name, {}); }
  void playRendererEffect(const Text& name, const Text& shaderKeyword);
  void stopRendererEffect(const Text& name, const Text& shaderKeyword);
  bool cameraShakeOn() const override;
  uint64_t starterId() const override;
  bool myChr() const override;
  bool isHidden() const override { return hidden; }
  std::optional<Vector3> getEffectTargetPos(const Text& targetPivot) const override;
};

}  // namespace Kelvo
