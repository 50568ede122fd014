#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "Kelvo/core/FrameOrder.h"
#include "TovakCoreLib/math/Ray.h"

namespace engine {
class Camera;
}
namespace KelvoBattleLib {
class Monster;
struct CameraShake;
struct CameraShakeData;
}  // namespace KelvoBattleLib

namespace Kelvo {

class Combatant;
class WorldProxy;

// How a camera looks at somebody: near at zoom 0, far at zoom 1.
struct ViewConfig {
  float targetheight = 1;  // of the point that it looks at
  float heightZoomed = 4, height = 0;
  float angleBefore = 0;  // where the swing about a winner begins
  float angle = 0;        // in degrees around the one whom it follows
  float distZoomed = 5, dist2 = 25;
  float interpolationSpeed = 0;
  FIELDS(targetheight, heightZoomed, height, angleBefore, angle, distZoomed, dist2, interpolationSpeed)
};

// The eye of a battle.
class BattleCamera : public Component {
 public:
  static constexpr auto frameOrder = FrameOrder::Camera;
  static inline Live<BattleCamera> instance;  // none outside a battle

  float zoomRate = 1;           // 0 for the nearest view, 1 for the farthest
  float vehicleLinkOffset = 0;  // height of what the hero rides
  FIELDS(zoomRate)

  static void plain(Node& node);

  Live<Camera> cam() const;
  void cameraEnable(bool enable);
  void init(Ref<WorldProxy> worldProxy);
  void startUpdate(bool activeControl);
  void endUpdate(bool activeControl);
  void setUpdatePosition(bool update);

  Live<Combatant> mainTarget() const;
  void setMainTarget(Live<Combatant> target);
  void setCloseUpTarget(Live<Combatant> target);
  void setVictoryTarget(Live<Node> target);
  Vector3 targetPos() const;  // on the ground, that it follows
  void setTargetPos(const Vector3& pos);
  float distanceFromTarget() const;
  float tanTheta() const;  // of its pitch
  ViewConfig GetDafaultViewConfig() const;

  void SetSideMode(bool on);  // room for a window beside the hero
  void shake(const List<CameraShakeData>& shakes);
  void shake(Monster& self, const CameraShake& shake);  // these only when the hero takes part
  void shake(Monster& self, Monster* target, const CameraShake& shake);
  void shake(Monster& self, const List<Ref<Monster>>& targets, const CameraShake& shake);

  // A smaller picture when frames are slow.
  static void setEnabledRenderTarget(bool on);
  std::optional<Ray> ScreenPointRenderTargetToRay(const Vector2& screenPos) const;  // none without a camera
};

}  // namespace Kelvo
