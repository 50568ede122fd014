#pragma once
#include <vector>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

// Marks a node that belongs to BattleResourcePool.
class BattleResource : public Component {
 public:
  ResourcePath Key;  // path of its container in the pool
  void SaveInitialState();
  void RestoreInitialState();

 private:
  struct ParticleInitState {
    Live<Particles> particle;
    Vector3 startSize;
    float startSpeed;
  };
  Quaternion rot_;
  Vector3 scale_ = Vector3::one;
  std::vector<ParticleInitState> particleStates_;
};

// The unused nodes of one path in the pool.
class BattleResourceContainer : public Object {
 public:
  bool NeedClearOnBattleStageRelease = true;

  int Count();
  Live<Node> take();  // the node returned last; null if there is none, or if it is active again
  void put(Node& resource);
  void Clear();  // destroys all nodes
  void SetEffectLOD();
  static void SetEffectLOD(Node& effect);  // reduces particles according to BattleResourcePool::EffectLOD()

 private:
  std::vector<Live<Node>> datas_;
};

}  // namespace Kelvo
