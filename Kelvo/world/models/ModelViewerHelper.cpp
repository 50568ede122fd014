/*
 * Builds a stage from a camera, a spot light and an empty parent for the model, all children of
 * one node and far below the origin. Camera and light are limited to the stage's layer, and the
 * component keeps references for its users.
 */
#include "Kelvo/world/models/ModelViewerHelper.h"

#include "engine/play/TimelinePlayer.h"
#include "engine/view/Camera.h"
#include "engine/view/Light.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ModelViewerHelper)

void ModelViewerHelper::plain(Node& node) {
  constexpr int stageLayer = 30;  // a layer that no other camera is meant to draw
  constexpr Vector3 stage{0, -3000, 0};
  auto add = [&](const char* name, const Vector3& pos, const Vector3& target) -> Node& {
    auto& made = create(name, &node);
    made.setPos(stage + pos);
    // Both points are relative to the stage, whose offset would cancel out in the difference.
    made.setRot(Quaternion::LookRotation(target - pos));
    return made;
  };
  auto& camera = add("Camera", {0, 1.3f, 4.6f}, {0, 0.85f, 0}).add<Camera>();
  camera.fieldOfView = 30;
  camera.farPlane = 20;
  camera.clear = Clear::Colour;
  camera.background = {0, 0, 0, 0};
  camera.layers = 1 << stageLayer;
  auto& light = add("Light", {-3.5f, 3, 2.5f}, {0, 0.8f, 0}).add<Light>();
  light.kind = LightKind::Spot;  // a spot light, which doesn't reach the next stage
  light.angle = 50;
  light.range = 20;
  light.intensity = 0.7f;
  light.layers = camera.layers;
  viewerCamera = camera;
  // With its position at zero, the target is the direction itself, so the parent starts unrotated.
  modelPos = add("Model", {}, Vector3::forward);
  director = node.add<TimelinePlayer>();
  setLayer(node, stageLayer);
}

}  // namespace Kelvo
