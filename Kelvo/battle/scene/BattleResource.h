#pragma once
#include <vector>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

// On everything that comes from the pool.
class BattleResource : public Component {
 public:
  ResourcePath Key;  // where it goes back to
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

// Pool of the nodes of one path that stand ready.
class BattleResourceContainer : public Object {
 public:
  bool NeedClearOnBattleStageRelease = true;

  int Count();
  Live<Node> take();  // the last one that came; none when somebody uses it again, or when there is none
  void put(Node& resource);
  void Clear();  // destroys them
  void SetEffectLOD();
  static void SetEffectLOD(Node& effect);  // fewer particles on weaker devices

 private:
  std::vector<Live<Node>> datas_;
};

}  // namespace Kelvo
