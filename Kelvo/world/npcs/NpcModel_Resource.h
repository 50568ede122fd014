#pragma once
#include <optional>

#include "engine/view/Colour.h"
#include "Kelvo/effects/looks/RendererEffectManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"

namespace KelvoBattleLib {
struct ResourceData;
}

namespace Kelvo {

// A resource that can be gathered. It is dark during its cooldown.
class NpcModel_Resource : public Component, public LobbyNpc::INpcModel {
 public:
  static constexpr Vector3 bound{2, 1, 2};
  Colour ActiveColor{1, 1, 1, 1}, InactiveColor{0.2f, 0.2f, 0.2f, 1};
  FIELDS(ActiveColor, InactiveColor)

  static Live<NpcModel_Resource> Create(FieldSettingNpc& npcSetting, Node& pivot, const Vector3& pos, float angle);
  void setRotation(const Quaternion& rot) { node().setRot(rot); }
  void setLayer(int layer) { engine::setLayer(node(), layer); }
  Vector3 getPos() const { return node().pos(); }
  void setColor(const Colour& color);
  void invalidateActivationState();
  void doUpdateActivation();  // checks whether the cooldown has ended

  bool raytest(const Ray& ray) override;
  void setStatus(bool show) override;
  bool isOperatable() override;
  void destroy() override { engine::destroy(node()); }
  Vector3 forward() const override { return node().worldRot() * Vector3::forward; }
  Live<Node> getModel() const override { return model_; }
  float getHeight() const override { return bound.y; }

  void onDestroy() override;

 private:
  void addModel(const ResourceData& row, float angle);
  Routine keepUpdated();

  Ref<const NpcPointData> npcPoint_;
  Live<Node> model_;
  Live<Node> activeEff_;  // shown while the resource is ready
  bool isShow_ = false, cooltimeDone_ = false;
  std::optional<bool> isActivated_;  // state that is shown; no value before the first update
  List<Live<Renderer>> renderers_ = empty;
  Ref<RendererEffectTargetGroup> rendererEffects_;
};

}  // namespace Kelvo
