#pragma once
#include <limits>

#include "Kelvo/effects/looks/RendererEffectManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"

namespace Kelvo {

// The site of a tower in a castle battle, in the colour of the team that holds it.
class NpcModel_CastleTowerPoint : public Component, public LobbyNpc::INpcModel {
 public:
  static constexpr Vector3 towerBound{2, 2, 2};
  List<Live<Renderer>> teamColorRenderers = empty;
  FIELDS(teamColorRenderers)

  static Live<NpcModel_CastleTowerPoint> Create(FieldSettingNpc& npcSetting, Node& pivot, const Vector3& pos,
                                                float angle);
  void setRotation(const Quaternion& rot) { node().setRot(rot); }
  void setLayer(int layer) { engine::setLayer(node(), layer); }
  Vector3 getPos() const { return node().pos(); }
  void setHud(Live<NpcHud> hud) { hud_ = hud; }
  void doUpdateActivation();
  void invalidateTeamColor();

  bool raytest(const Ray& ray) override;
  void setStatus(bool show) override;
  bool isOperatable() override;
  void destroy() override { engine::destroy(node()); }
  Vector3 forward() const override { return node().worldRot() * Vector3::forward; }
  Live<Node> getModel() const override { return node(); }
  float getHeight() const override { return towerBound.y; }

  void onDestroy() override;

 private:
  void addPlainTower();
  Routine keepUpdated();

  Ref<NpcPointData> npcPoint_;
  Live<NpcHud> hud_;
  bool isShow_ = false;
  bool isStandIn_ = false;                          // a stand-in must change its colour itself
  int teamFlag_ = std::numeric_limits<int>::min();  // team whose colour is shown
  Ref<RendererEffectTargetGroup> rendererEffects_;
};

}  // namespace Kelvo
