#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/core/scenes/SceneType.h"

namespace Kelvo {

// Switches to another scene behind a loading screen. A loader exists for a single load.
class SceneLoader : public Component {
 public:
  static SceneLoader& instance();

  // Loads a field or dungeon. `globalServerAddr` is the address of the global server that hosts it, or empty. Calls for
  // a field that is already being loaded do nothing.
  void LoadBattle(const Text& fieldId, const Text& globalServerAddr = {});
  void Load(SceneType scene, Ptr<const FieldData> fieldData = nullptr, const Text& globalServerAddr = {});
  // Switches to another field on the current map, without loading a scene.
  void Reboot(SceneType next, Ptr<const FieldData> nextField);

  SceneType CurrentSceneType() const { return currentSceneType_; }
  SceneType PrevSceneType{};
  int loadCount = 0;

 private:
  Routine Load_internal(SceneType scene, Text level, Ptr<const FieldData> fieldData, Text globalServerAddr);
  void destroyIfIdle();
  SceneType currentSceneType_{};
  Text loadingKey_;
};

}  // namespace Kelvo
