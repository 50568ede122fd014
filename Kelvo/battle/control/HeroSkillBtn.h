#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {

class HeroControlWidget;
class HeroSkillBtnActivateEff;
class SkillIconWidget;
class SkillRangeEffect;
class SkillTargetingEffect;

// A skill button. A tap uses the skill on an automatically chosen target; a long press toggles its automatic use.
class HeroSkillBtn : public Component {
 public:
  ShortcutSlotIdx slotUIUnlock = ShortcutSlotIdx::SkillSlotDefAttack;
  Live<Node> rangeEffectRes, targetingEffectRes;  // optional templates of the marks on the ground
  Live<SkillIconWidget> icon;
  Live<Slider> cooltimeSlider;  // remaining cooldown
  Live<Label> tmp_cooltimeLabel;
  Live<Node> readyObject;      // shown while automatic use is on
  Live<Node> canUsableObject;  // flashes when the cooldown has ended
  Live<Node> iconBg, iconArc, iconCircle, iconBox;
  Live<Node> Eff_pressed;
  Live<HeroSkillBtnActivateEff> Eff_autoActivate;
  Live<Node> iconLock;
  Live<Particles> Eff_skillPresetChange;
  FIELDS(slotUIUnlock, rangeEffectRes, targetingEffectRes, icon, cooltimeSlider, tmp_cooltimeLabel, readyObject,
         canUsableObject, iconBg, iconArc, iconCircle, iconBox, Eff_pressed, Eff_autoActivate, iconLock,
         Eff_skillPresetChange)
  void plain(Node& node);

  void init(Ref<Monster> monster, HeroControlWidget& heroControl);  // also called when the slot may have another skill
  void onTab();
  void onHold();
  bool useSkill();
  SkillTargetInfo getSkillTargetInfo() const;  // the target that a tap would use
  int getSkillType() const;
  const Ref<Skill>& skill() const { return skill_; }
  bool IsSkillOfThisBtn(const Skill& skill) const;
  bool SkillAutoEnabled() const;

  void onSkillExecuted(Skill& skill, const SkillTarget& target);
  void onSkillCanceled(const Skill& skill);
  void onMoveStarted() { clearTargetingEff(); }
  void onBattleEnd() { clearTargetingEff(); }
  void clearTargetingEff();
  Live<SkillRangeEffect> createRangeEff() const;
  void PlayEffectSkillEquip();

  void onWake() override;
  void onEnable() override;
  void onFrame() override;
  void onDisable() override;
  void onDestroy() override;

 private:
  ShortcutSlotIdx slotDataIndex() const;
  Ref<Skill> findSkill() const;
  void showSkill();
  void showReady();
  void updateTargetingEff();
  void updateCooltime();
  void cooltimeEndedActivate(bool on);

  Ref<Monster> monster_;
  Ref<Skill> skill_;
  Live<HeroControlWidget> heroControl_;
  Live<SkillTargetingEffect> targetingEff_;
  Ptr<const SkillData> targetingEffOf_;  // the skill whose area targetingEff_ shows
  bool isCooling_ = false, isUnlock_ = false;
  int shownSeconds_ = 0;  // displayed seconds of the cooldown
  float endedFlash_ = 0;  // remaining seconds of the flash after the cooldown
};

}  // namespace Kelvo
