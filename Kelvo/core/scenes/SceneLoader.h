#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/core/scenes/SceneType.h"

namespace Kelvo {

// The one road from scene to scene, behind the loading picture. A loader lives for one load.
class SceneLoader : public Component {
 public:
  static SceneLoader& instance();

  // Into a field or dungeon. The address is that of the global server that hosts it, if one does. While the field is
  // pending a second call does nothing.
  void LoadBattle(const Text& fieldId, const Text& globalServerAddr = {});
  void Load(SceneType scene, Ptr<const FieldData> fieldData = nullptr, const Text& globalServerAddr = {});
  void Reboot(SceneType next, Ptr<const FieldData> nextField);  // another field on the map that is open

  SceneType CurrentSceneType() const { return currentSceneType_; }
  SceneType PrevSceneType{};
  int loadCount = 0;

 private:
  Routine Load_internal(SceneType scene, Text level, Ptr<const FieldData> fieldData, Text globalServerAddr);
  void giveUp();
  SceneType currentSceneType_{};
  Text loadingKey_;
};

}  // namespace Kelvo
