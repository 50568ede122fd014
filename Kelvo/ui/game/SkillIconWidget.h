#pragma once
#include "engine/play/Tween.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The icon of a skill with its level. It can be tapped, unless receiveEvent is false.
class SkillIconWidget : public Component {
 public:
  Live<Image> icon;
  Live<Label> tmp_level;
  Live<Image> levelBg;
  Live<Node> remove;  // hidden once a skill is set
  bool receiveEvent = true;
  Live<Particles> fx_ui_skill_equip;
  FIELDS(icon, tmp_level, levelBg, remove, receiveEvent, fx_ui_skill_equip)
  void plain(Node& node);

  Event<SkillIconWidget&> callback;  // raised after a tap

  void Set(Ptr<const SkillData> skill, int level, bool showMaxLevel);
  Ptr<const SkillData> skillData() const { return skillData_; }
  void PlayEffectSkillEquip();
  // Makes the next Set() play the effect, even if the skill is the same.
  void PlayEffectSkillEquipReady() { isPlayEffectSkillEquipReady_ = true; }
  void shake(bool on);

  void onWake() override;

 private:
  void keepShaking();
  Ptr<const SkillData> skillData_;
  bool isPlayEffectSkillEquipReady_ = false;
  Tween shaking_;
  Vector3 initLocalPos_;  // position before shaking
};

}  // namespace Kelvo
