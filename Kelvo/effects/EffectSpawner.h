#pragma once
#include "Kelvo/effects/IEffectHolder.h"
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

namespace Kelvo {

struct EffectData;

ENUM(VisibleEffect, My, Party, All);  // whose effects the player wants to see

// Plays the effects of one owner, who updates it once a frame. An id of -1 stands for nothing; to stop one twice does
// no harm.
class EffectSpawner : public Object {
 public:
  ENUM(Stop, Leave, Stop, Terminate);
  static inline bool disableEffect = false;
  static inline VisibleEffect visibleEffectState = VisibleEffect::All;
  static inline bool vibration = true;  // of the device, with hard blows
  static bool effectSkip(uint64_t starterId, bool isMy);

  EffectSpawner(bool isMyChr, bool isBoss) : myChr(isMyChr), boss(isBoss) {}
  const bool myChr, boss;

  int Play(Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId, const EffectId& effect,
           bool isFlagHolder = false);
  int Play(Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId, Ref<EffectData> effect,
           bool isFlagHolder = false);
  List<int> PlayAll(Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId,
                    const EffectPath& effects);
  void update();
  void destroy(int id, Stop how);
  void destroyAll(Stop how, bool forceAll);
  Live<Node> getEffObj(int id) const;
  List<Live<Node>> effObjs() const;  // of all that plays
  void setTimeScale(float scale);
  void setLayer(int layer);
};

// Effects that belong to nobody in particular.
class EffectMgr : public Component {
 public:
  static Live<EffectMgr> instance();  // made on first use

  int SpawnEffect(const EffectId& effect, Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId,
                  bool myEff);
  int SpawnEffect(const EffectId& effect, const Vector3& point, Live<IEffectTarget> target, uint64_t starterId,
                  bool myEff);
  int SpawnEffect(const EffectId& effect, Node& parent, Live<IEffectTarget> target, uint64_t starterId, bool myEff);
  void DestroyEffect(int id, bool rightNow);
  Live<Node> getEffObj(int id) const;
};

}  // namespace Kelvo
