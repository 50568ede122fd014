#pragma once
#include "engine/play/Tween.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The picture of a skill with its level. It can be tapped, unless what it stands on takes the fingers.
class SkillIconWidget : public Component {
 public:
  Live<Image> icon;
  Live<Label> tmp_level;
  Live<Image> levelBg;
  Live<Node> remove;  // seen only before there is a skill
  bool receiveEvent = true;
  Live<Particles> fx_ui_skill_equip;
  FIELDS(icon, tmp_level, levelBg, remove, receiveEvent, fx_ui_skill_equip)
  static void plain(Node& node);

  Event<SkillIconWidget&> callback;  // after a tap

  void Set(const Ref<const SkillData>& skill, int level, bool showMaxLevel);
  const Ref<const SkillData>& skillData() const { return skillData_; }
  void PlayEffectSkillEquip();
  // The next Set plays the effect, even if the skill is the same.
  void PlayEffectSkillEquipReady() { isPlayEffectSkillEquipReady_ = true; }
  void shake(bool on);

  void onWake() override;

 private:
  void keepShaking();
  Ref<const SkillData> skillData_;
  bool isPlayEffectSkillEquipReady_ = false;
  Tween shaking_;
  Vector3 initLocalPos_;  // before it began to shake
};

}  // namespace Kelvo
