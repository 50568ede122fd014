#pragma once
#include "Kelvo/world/npcs/LobbyNpc.h"

namespace Kelvo {

// An object on the map that is animated when the hero visits it.
class NpcModel_Object : public Component, public LobbyNpc::INpcModel {
 public:
  static Live<NpcModel_Object> Create(FieldSettingNpc& npcSetting, Live<AnimationPlayer> anim, Node& pivot);
  void playAnimation(const Text& name, const Text& afterIdle);

  bool raytest(const Ray&) override { return false; }
  void setStatus(bool show) override { isShown_ = show; }  // FieldSettingNpc hides the object itself
  bool isOperatable() override { return isShown_; }
  void startVisit(int questId, int taskIdx, bool isMain) override;
  void destroy() override { engine::destroy(node()); }
  Vector3 forward() const override;
  Live<Node> getModel() const override { return node(); }
  float getHeight() const override { return 1; }

 private:
  Live<FieldSettingNpc> npcSetting_;
  Live<AnimationPlayer> anim_;
  bool isShown_ = false;
};

}  // namespace Kelvo
