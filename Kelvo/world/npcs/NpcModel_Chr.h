#pragma once
#include "Kelvo/world/npcs/LobbyNpc.h"

namespace Kelvo {

class TargetCircleEffect;

// The model of people, merchants and gates.
class NpcModel_Chr : public Component, public LobbyNpc::INpcModel {
 public:
  struct CreateOptions {
    bool async = false;             // see Character::CreateOptions::loadAsync
    Callback<> onLoadingCompleted;  // called when the character was created, even if its equipment isn't loaded yet
    Vector3 pos;
    float angle = 0;
    Text preferIdleSeq;
  };
  static Live<NpcModel_Chr> Create(const MonsterInfo& info, Node& pivot, const CreateOptions& options);
  static Live<NpcModel_Chr> createNpc(FieldSettingNpc& npcSetting,
                                      Node& pivot);  // null if the point has no character

  const Ref<Character>& getChr() const { return chr_; }
  Vector3 getPos() const { return node().pos(); }
  Ref<AnimationState> getCurAni() const { return chr_->playingAni(); }
  void startSequence(const Text& name);
  void PlayRandomIdleAnimation();  // every few seconds while the NPC is standing
  void setRotation(const Quaternion& rot) { chr_->setRotation(rot); }
  void setLayer(int layer);

  bool raytest(const Ray& ray) override { return chr_->isActive() && chr_->raytest(ray); }
  void setStatus(bool show) override;
  void setMoving(const Vector3& dir) override;
  bool isOperatable() override { return chr_->isActive(); }
  void startVisit(int questId, int taskIdx, bool isMain) override;
  void destroy() override;
  Vector3 forward() const override { return node().worldRot() * Vector3::forward; }
  Live<Node> getModel() const override { return chr_->model; }
  float getHeight() const override { return chr_->headTopOffset(); }
  void Reset() override;

  void onFrame() override;
  void onDestroy() override;

 private:
  Routine playIdles(List<Text> names);
  void showRing();

  Live<FieldSettingNpc> npcSetting_;
  Ref<const NpcPointData> npcPoint_;
  Ref<Character> chr_;
  Live<TargetCircleEffect> ring_;
  bool moving_ = false;
  Handle idles_;
};

}  // namespace Kelvo
