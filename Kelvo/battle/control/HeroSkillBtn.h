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

// A skill under the thumb. A tap uses it on whom it finds by itself, a long press lets it be used by itself or not.
class HeroSkillBtn : public Component {
 public:
  ShortcutSlotIdx slotUIUnlock = ShortcutSlotIdx::SkillSlotDefAttack;
  Live<Node> rangeEffectRes, targetingEffectRes;  // samples; the marks have a look of their own without them
  Live<SkillIconWidget> icon;
  Live<Slider> cooltimeSlider;  // what is left of the wait
  Live<Label> tmp_cooltimeLabel;
  Live<Node> readyObject;      // is used by itself
  Live<Node> canUsableObject;  // the wait is over
  Live<Node> iconBg, iconArc, iconCircle, iconBox;
  Live<Node> Eff_pressed;
  Live<HeroSkillBtnActivateEff> Eff_autoActivate;
  Live<Node> iconLock;
  Live<Particles> Eff_skillPresetChange;
  FIELDS(slotUIUnlock, rangeEffectRes, targetingEffectRes, icon, cooltimeSlider, tmp_cooltimeLabel, readyObject,
         canUsableObject, iconBg, iconArc, iconCircle, iconBox, Eff_pressed, Eff_autoActivate, iconLock,
         Eff_skillPresetChange)
  static void plain(Node& node);

  void init(Ref<Monster> monster, HeroControlWidget& heroControl);  // also when its slot may hold another skill
  void onTab();
  void onHold();
  bool useSkill();
  SkillTargetInfo getSkillTargetInfo() const;  // whom a tap would strike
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
  Ptr<const SkillData> targetingEffOf_;  // whose area it marks
  bool isCooling_ = false, isUnlock_ = false;
  int shownSeconds_ = 0;  // of the wait
  float endedFlash_ = 0;  // seconds that are left of it
};

}  // namespace Kelvo
