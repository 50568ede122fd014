/*
 * Shows the picture and level of a skill, flashes when the skill changes, and can shake the whole
 * icon. Set() stores the skill, swaps the picture and plays the effect; a null skill only hides
 * the picture. The shaking is a tween that restarts itself until shake(false) kills it.
 */
#include "Kelvo/ui/game/SkillIconWidget.h"

#include "engine/play/Particles.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/game/SkillDescWindow.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SkillIconWidget)

void SkillIconWidget::plain(Node& node) {
  using namespace PlainParts;
  node.add<FitContent>();
  Rect::of(node).setSize({look.icon, look.icon});
  icon = addPlate(node, "picture", look.field);
  icon->round = look.round;
  icon->hitTarget = true;
  levelBg = addPlate(node, "levelBg", look.panel);  // dark, so that levels are readable in all their colours
  stretch(levelBg->node(), {0.5f, 0}, {1, 0.32f});
  levelBg->round = look.round / 2;
  tmp_level = addText(levelBg->node(), "level", {}, {}, 16);
  tmp_level->rect().fill();
  skipPlainFields(node, {"remove", "fx_ui_skill_equip"});
}

void SkillIconWidget::onWake() {
  // Read only here, so receiveEvent must be set before the widget wakes.
  if (!receiveEvent) return;
  GUIHelper::AddLongButtonHandler(
      node(), *this, [](SkillIconWidget& self) { self.callback.raise(self); }, [](SkillIconWidget&) {},
      [](SkillIconWidget&) { SkillDescWindow::Hide(); });
}

void SkillIconWidget::Set(Ptr<const SkillData> skill, int level, bool showMaxLevel) {
  auto previous = std::exchange(skillData_, skill);
  SceneHelper::setActive(icon, bool(skill));
  if (!skill) return;
  SceneHelper::setActive(remove, false);
  node().setActive(true);
  // Ids are compared, so another object for the same skill doesn't flash. After Set(nullptr) there
  // is no previous skill, and even the same one flashes again.
  bool isOther = !previous || previous->GetId() != skill->GetId();
  if (GUIHelper::setSprite(icon, skill->skillicon) && (isOther || isPlayEffectSkillEquipReady_)) PlayEffectSkillEquip();
  auto levels = Data::table<SkillLevelValueTable>();
  if (showMaxLevel && levels)
    GUIHelper::setRate(tmp_level, level, levels->getMaxLevel(skill->raceType, skill->skillType), false);
  else
    GUIHelper::setInt(tmp_level, level);
}

void SkillIconWidget::PlayEffectSkillEquip() {
  // Cleared even if there is no effect to play, so a request holds for one call.
  isPlayEffectSkillEquipReady_ = false;
  if (!fx_ui_skill_equip) return;
  fx_ui_skill_equip->node().setWorldPos(icon->node().worldPos());
  LevelEffects::playFromStart(fx_ui_skill_equip);
}

void SkillIconWidget::shake(bool on) {
  // A second shake(true) must do nothing, or it would store a shaken place as initLocalPos_.
  if (on == shaking_.isRunning()) return;
  if (on) {
    initLocalPos_ = node().pos();
    keepShaking();
  } else {
    // Killed first, so that no tween moves the node after its place is restored.
    shaking_.kill();
    node().setPos(initLocalPos_);
  }
}

void SkillIconWidget::keepShaking() {
  constexpr float strength = 5;
  shaking_ = tweenShake(node(), {strength, strength, 0}, 1).onDone(whileAlive(*this, &SkillIconWidget::keepShaking));
}

}  // namespace Kelvo
