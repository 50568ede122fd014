#pragma once
#include "engine/play/AnimationPlayer.h"
#include "engine/view/Bounds.h"
#include "Kelvo/effects/EffectSpawner.h"
#include "KelvoBattleLib/tables/content/SeqTable.h"
#include "KelvoBattleLib/tables/items/EquipInfo.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace engine {
class Renderer;
}
namespace KelvoBattleLib {
struct ChrModelData;
}

namespace Kelvo {

class ClientProxy;
class Equipment;
class RendererEffectTargetGroup;
class Sequence;
class SkinnedMeshHolder;

// The visible body of a unit, with its equipment, sequences and animations. Effects use it to find positions and bones.
// The owner must call update() in each frame.
class Character final : public Object,
                        public Living,
                        public IEffectHolder,
                        public IEffectStarter,
                        public IEffectTarget {
 public:
  struct CreateOptions {
    bool myChr = false;
    bool boss = false;
    bool loadAsync = false;  // the equipment is added during the next frames
    Live<Node> parent;
    Text preferIdleSeq;
    Callback<> onLoadingCompleted;
  };
  static Ref<Character> create(const MonsterInfo& info, const CreateOptions& options);
  static Ref<Character> create(uint64_t selfId, const RaceType& raceType, const List<Ref<ItemSchema>>& items,
                               const CreateOptions& options);
  Character(uint64_t selfId, const RaceType& race, const CreateOptions& options);  // doesn't create the model
  void Refresh(const MonsterInfo& monsterinfo, const List<Ref<ItemSchema>>& items);
  void destroy();
  bool isDestroyed() const override { return !isAlive(); }

  // Called by the Factory: setModel() with the new model, and init() when the equipment is complete.
  void setModel(Live<Node> made);
  void init();
  bool isValidModel() const { return bool(model); }
  bool isStandIn() const { return isStandIn_; }

  RaceType raceType;
  Ptr<const ChrData> chrData;
  Live<Node> model;
  Ref<EffectSpawner> effectSpawner;
  bool hidden = false;  // true while the owner is hidden; sequences aren't played then

  // --- sequences
  struct Start {
    int priority = 0;  // a request with a lower priority than that of the current sequence is refused
    Live<IEffectTarget> target;
    Live<ClientProxy> attacker;
    Ref<EffectData> effect;
    bool playNow = false;         // plays without blending
    float priorityDuration = -1;  // seconds until the priority drops; negative for no limit
    bool showWeapon = true;
    Callback<> onComplete;
    Callback<> onChange;  // called when another sequence is requested without a target, even if it is refused
  };
  // Returns false if the name is absent, or the first time that an unknown sequence is requested. Returns true even if
  // the request is refused.
  bool StartSequence(const Text& seqname, const Start& start);
  void StopSequence(const Text& seqname, bool stopAnimation, bool stopEffect);  // an absent name stops any sequence
  void StartIdleSequence(bool force);
  bool HasSequence(const Text& name) const { return bool(GetSequence(name)); }
  Ref<Sequence> GetSequence(const Text& name) const { return seqMap_.get(name); }
  Text CurSequence() const;  // "" if there is none
  int CurSeqPriority() const { return curSequence_ ? curSeqPriority_ : -1; }
  bool showsWeapon() const { return shouldShowWeapon_; }
  const Text& idleSeq() const { return idleSeq_; }
  void setIdleSeq(const Text& name) { idleSeq_ = name; }
  void ResetPeacefulSeqTime() { peacefulSeqDuration_ = 0; }
  void setMoving(bool moving);
  void SetMoveSeq(const Text& seqname, int priority);
  void Die(bool knockback);
  void update();

  // --- animations
  struct Playing {
    AniType aniType{};
    float speed = 1;
    Wrap wrapMode = Wrap::Once;
    bool crossfade = false;
  };
  void PlayAnimation(const Text& aniname, const Playing& how, Callback<> onComplete = {});
  void StopAnimation();
  void setAnimationPlayer(Live<AnimationPlayer> player);  // replaces the model's own player
  void setAniSpeed(float actionAniSpeed, float moveAniSpeed, bool pauseAni);
  float getAniSpeedRate(AniType aniType) const;
  bool IsPaused() const { return pauseAni_; }
  float GetTimeRate() const override;
  float getAniLength(const Text& ani) const;  // in seconds; 0 if the model doesn't have it
  Ref<AnimationState> playingAni() const;
  Ref<AnimationState> GetAnimClip(const Text& aniname) const;
  List<Text> GetAllAnimClips() const;
  void makeAniRandomize();  // jumps to a random position in the current animation
  void NewEvent(const AnimationEvent& event);

  // --- face
  void changeFacialAni(const Text& group);  // empty for the default of the race
  void PlayFacialAnimation(const Text& aniname);
  Ref<Material> GetFaceMaterial();

  // --- equipment
  void AddEquipment(const Ref<Equipment>& equipment);  // replaces the current equipment of the same type
  void RemoveEquipment(PartType partType);
  void RemoveEquipmentAll();
  void ClearEquipments();  // hides the first skinned part instead of destroying it
  Ref<Equipment> GetEquipment(PartType partType) const;
  const List<Ref<Equipment>>& GetAllEquipments() const { return equipments_; }
  void showEquipment(PartType partType, bool show);

  // --- position and appearance
  void setPosition(const Vector3& pos);
  void setRotation(const Quaternion& rot);
  Quaternion getRotation() const;
  void look(const Vector3& pos);  // both overloads do nothing while the animation is paused
  void look(const Quaternion& rotation);
  void setLayer(int layer);
  void setActive(bool active);
  bool isActive() const { return model && model->active(); }
  void showModel(bool show) { setActive(show); }
  void showShadow(bool on);
  void setLightProbe(bool on);
  bool raytest(const Ray& ray) const;
  Vector3 GetFirePos() const { return soundPos(); }
  Vector3 centerPos() const { return soundPos() + bodyCenter(); }
  Vector3 topEffPos() const;
  Live<Node> CenterBone() const;
  Live<Node> findBone(const Text& name) const;  // ignores case
  Bounds bounds() const;                        // relative to the model's position; computed once, in the initial pose
  float height() const { return height_; }      // half the height of the body
  float headTopOffset() const;
  Vector3 bodyCenter() const { return {0, headTopOffset() / 2, 0}; }
  float feetBottomOffset() const { return 0; }
  Vector3 hitEffectOffset() const { return bodyCenter(); }

  // --- effects
  EffectPlace getSpawnArgs(const Text& attachto) const override;
  Vector3 soundPos() const override;
  float radius() const override;
  int layer() const override { return model ? model->layer : 0; }
  float effectSize() const override;
  bool cameraShakeOn() const override { return myChr_; }
  std::optional<Vector3> getTrailPos(float rate, const Vector3& startPos, const Vector3& targetPos) const override;
  void playRendererEffect(const Text& name) override { playRendererEffect(name, {}); }
  void stopRendererEffect(const Text& name) override { stopRendererEffect(name, {}); }
  void playRendererEffect(const Text& name, const Text& shaderKeyword);
  void stopRendererEffect(const Text& name, const Text& shaderKeyword);
  uint64_t starterId() const override { return selfId_; }
  bool myChr() const override { return myChr_ || boss_; }
  bool isHidden() const override { return hidden; }
  std::optional<Vector3> getEffectTargetPos(const Text& targetPivot) const override;

 private:
  const ChrModelData& row() const;
  void CreateSequences();
  void play(const Ref<Sequence>& seq, const Start& start);
  void endPriority();
  void returnToIdleOrMove();
  void playIdlePoses();
  void updateFacialAni();
  void showFace(int index);
  void LoadDefferedAnimation(const Text& ani) const;
  void onNearEnd(const Text& aniname);
  void calcBoundingBox() const;
  void endRendererEffects();

  const uint64_t selfId_;
  const bool myChr_, boss_;
  bool onPositionedUI_ = false;  // shown in a window
  bool isStandIn_ = false;

  // Sequences. An unknown one that was requested is stored as null.
  Dict<Text, Ref<Sequence>> seqMap_ = empty;
  Text idleSeq_ = "idle", idleSeqInited_, moveSeq_;
  int moveSeqPriority_ = 0;
  bool moving_ = false;
  Ref<Sequence> curSequence_;
  int curSeqPriority_ = 0;
  float curSeqPriorityDuration_ = -1;
  bool curSeqPriorityTimeout_ = false;
  Callback<> onChangeSequence_;
  static constexpr float idleDurationLimit = 10, peacefulDurationLimit = 20;
  float idleSeqDuration_ = idleDurationLimit, peacefulSeqDuration_ = peacefulDurationLimit;
  bool shouldShowWeapon_ = true, showingWeapon_ = true;

  // Animations.
  Live<AnimationPlayer> animComp_;
  Ref<AnimationState> curani_;
  AniType curAniType_{};
  float actionAniSpeed_ = 1, moveAniSpeed_ = 1;
  bool pauseAni_ = false;
  Callback<> onComplete_;  // callback of the last PlayAnimation()
  Subscription nearEndSubscription_, eventSubscription_;

  // Face.
  Ptr<const Dict<Text, Ptr<const FacialAni>>> facialAniList_;
  Ptr<const FacialAni> playingFacialAni_;
  int playingFacialAniIdx_ = 0;
  float playingFacialAniElapsed_ = 0;
  Ref<Material> faceMaterial_;

  // Body.
  Live<SkinnedMeshHolder> skinnedMeshHolder_;
  List<Ref<Equipment>> equipments_ = empty;
  Ref<Equipment> firstBody_;
  List<Live<Renderer>> renderers_ = empty;
  Ref<RendererEffectTargetGroup> rendererEffects_;
  float height_ = 0.5f;
  mutable std::optional<Bounds> bounds_;
  mutable Dict<Text, Live<Node>> cachedBones_ = empty;
  mutable Live<Node> centerBone_;
};

}  // namespace Kelvo
