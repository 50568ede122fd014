/*
 * Ties one shortcut slot to a skill of the hero and turns presses into skill use. init() looks up
 * the skill and the lock state of the slot, and the handlers work from what it stored. A tap runs
 * from onTab() through useSkill() to HeroControlWidget, whereas a hold flips the flag that
 * ShortcutSlotDataMgr keeps for the slot. onFrame() polls the cooldown and drives the slider, the
 * label and the flash at its end. The callbacks for executed and cancelled skills undo the
 * enlargement set by a tap and update the mark on the ground.
 */
#include "Kelvo/battle/control/HeroSkillBtn.h"

#include <cmath>

#include "engine/play/Particles.h"
#include "engine/play/Timing.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/HeroSkillBtnActivateEff.h"
#include "Kelvo/battle/control/SkillTargetingEffect.h"
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/platform/DeviceUtil.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/game/SkillIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(HeroSkillBtn)

using SceneHelper::setActive;

void HeroSkillBtn::onWake() {
  GUIHelper::AddLongButtonHandler(node(), *this, &HeroSkillBtn::onTab, &HeroSkillBtn::onHold, [](HeroSkillBtn&) {});
  constexpr float holdTime = 0.7f;
  GUIHelper::longButtonOf(node()).HoldLimitTime = holdTime;
  setActive(iconLock, false);
  setActive(readyObject, false);
  setActive(canUsableObject, false);
  setActive(Eff_pressed, false);
}

void HeroSkillBtn::onEnable() {
  // Before init() there is no skill and nothing to show. Later the flag is read again, as it may
  // have changed while the button was disabled.
  if (skill_) showReady();
}

void HeroSkillBtn::onDisable() {
  if (skill_) setActive(readyObject, false);
}

void HeroSkillBtn::onDestroy() {
  // The button created this mark in updateTargetingEff(), so it also has to remove it.
  if (targetingEff_) destroy(targetingEff_->node());
}

// --- skill

ShortcutSlotIdx HeroSkillBtn::slotDataIndex() const {
  // The slot on the screen and the slot in the data can differ, and the manager maps one to the
  // other. Without a manager the screen slot is used unchanged.
  auto slots = ShortcutSlotDataMgr::Instance;
  return slots ? slots->GetSlotDataIndex(slotUIUnlock) : slotUIUnlock;
}

Ref<Skill> HeroSkillBtn::findSkill() const {
  // The default attack bypasses the shortcut data. Other slots give null when they hold nothing or
  // when the monster lacks the skill.
  if (slotUIUnlock == ShortcutSlotIdx::SkillSlotDefAttack) return monster_->skillMgr.getDefaultSkill(0);
  auto slots = ShortcutSlotDataMgr::Instance;
  auto unit = slots ? slots->getDataUnit(slotDataIndex()) : nullptr;
  return unit ? monster_->findSkill(unit->targetId) : nullptr;
}

bool HeroSkillBtn::SkillAutoEnabled() const {
  auto slots = ShortcutSlotDataMgr::Instance;
  return Session::getTeamInfo() && skill_ && slots && slots->IsSlotAutoUse(slotDataIndex());
}

int HeroSkillBtn::getSkillType() const { return skill_->getSkillType(); }

// The type alone is not enough: a default skill and a normal one with the same type still count as
// different. A button without a skill matches nothing.
bool HeroSkillBtn::IsSkillOfThisBtn(const Skill& skill) const {
  return skill_ && skill_->isDefault() == skill.isDefault() && skill_->getSkillType() == skill.getSkillType();
}

void HeroSkillBtn::init(Ref<Monster> monster, HeroControlWidget& heroControl) {
  monster_ = std::move(monster);
  heroControl_ = heroControl;
  // findSkill() reads monster_, so this has to follow the assignment above.
  skill_ = findSkill();
  constexpr auto tutorial = TutorialInfoType::Info_01_1;
  auto tutorials = TutorialMgr::Instance;
  if (skill_ && slotUIUnlock == ShortcutSlotIdx::SkillSlot_1_0 && tutorials &&
      !tutorials->judgeTutorialPassed(tutorial))
    tutorials->registerLinkAction(tutorial, 1, whileAlive(*this, &HeroSkillBtn::onHold));

  // Drops the cooldown state of the previous skill. If isCooling_ stayed true, a new skill without
  // a cooldown would flash and play the end sound on the next frame.
  cooltimeEndedActivate(false);
  isCooling_ = false;
  auto unlocks = ContentsUnlockStore::Instance;
  // Reaching the required level is enough: level 10 opens a slot that needs 10. Without the store,
  // the slot counts as open.
  isUnlock_ = !unlocks || monster_->Level() >= unlocks->getSkillSlotUnlockLevel(slotUIUnlock);
  setActive(iconLock, !isUnlock_);
  // Depends on both skill_ and isUnlock_, so it comes after them.
  showReady();
  shownSeconds_ = 0;
  if (tmp_cooltimeLabel) tmp_cooltimeLabel->setText("");
  SceneHelper::setActive(icon, bool(skill_));
  if (skill_) {
    showSkill();
  } else if (cooltimeSlider) {  // darkens the empty slot
    // The slider stays full because onFrame() skips updateCooltime() while there is no skill.
    cooltimeSlider->setValue(1);
    cooltimeSlider->node().setActive(true);
  }
  updateTargetingEff();
  // Undoes the enlargement of an earlier tap. Once skill_ has changed, the callbacks for the old
  // skill no longer match this button and would leave it large.
  node().setScale(Vector3::one);
}

void HeroSkillBtn::showSkill() {
  auto& data = skill_->getData();
  if (icon) icon->Set(&data, skill_->getSkillLevel(), false);
  const std::pair<Live<Node>, MonsterSkillRangeType> shapes[] = {
      {iconArc, MonsterSkillRangeType::Arc},
      {iconCircle, MonsterSkillRangeType::MultiTargetInCircle},
      {iconBox, MonsterSkillRangeType::MultiTargetInBox}};
  // At most one shape is shown. Skills with another range type show none, though iconBg still
  // appears if they are targetable.
  for (auto& [mark, shape] : shapes) setActive(mark, data.rangeType == shape);
  setActive(iconBg, data.IsTargetable());
}

void HeroSkillBtn::showReady() { setActive(readyObject, isUnlock_ && SkillAutoEnabled()); }

// --- input

void HeroSkillBtn::onTab() {
  if (!monster_) return;
  if (!isUnlock_) {
    auto unlocks = ContentsUnlockStore::Instance;
    return Toast::ShowMsg(Toast::KeyWithParam("unlocklv", {unlocks->getSkillSlotUnlockLevel(slotUIUnlock)}));
  }
  if (!skill_) return Toast::ShowMsg(Toast::Key("registerskillfirst"));
  // Only a lack of mana is explained to the player; other reasons for not being ready are passed
  // over silently.
  auto readiness = skill_->isReady();
  if (readiness == Skill::Readiness::NoMana) Toast::ShowMsg(Toast::Key("resource.notenoughmana"));
  // The button grows only if the use was accepted, and onSkillExecuted() or onSkillCanceled()
  // brings it back to normal size.
  if (readiness == Skill::Readiness::Ready && useSkill()) node().setScale({1.2f, 1.2f, 1});
}

void HeroSkillBtn::onHold() {
  if (!skill_ || skill_->isDefault() || !isUnlock_) return;
  // Taken before the flag is written below, because SkillAutoEnabled() reads that same flag.
  bool on = !SkillAutoEnabled();
  setActive(readyObject, on);
  if (Eff_autoActivate) Eff_autoActivate->Show();
  MobileVibration::VibratePeek();
  if (auto slots = ShortcutSlotDataMgr::Instance) slots->setSlotAutoUse(slotDataIndex(), on);
}

bool HeroSkillBtn::useSkill() {
  setActive(Eff_pressed, true);
  auto target = getSkillTargetInfo();
  auto* aimed = target.getMonster(monster_->world());
  // The found monster becomes the main target only if the hero has none yet and it is an enemy, so
  // a tap neither replaces a chosen target nor selects a friend.
  if (aimed && !monster_->mainTarget() && monster_->isEnemy(aimed)) monster_->SetMainTarget(aimed);
  return heroControl_ && heroControl_->useSkill(*this, target);
}

SkillTargetInfo HeroSkillBtn::getSkillTargetInfo() const {
  float maxDist = skill_->getData().maxDist;
  auto found = skill_->findSkillTarget(*monster_, maxDist, heroControl_ ? heroControl_->getPadDir() : Vector3());
  // With nothing found, the skill is aimed at a point in front of the hero, 1 short of its reach
  // but at least 0.5 away: a maxDist of 6 gives 5, and 1.2 gives 0.5.
  if (found.IsNone()) {
    constexpr float height = 0.8f;
    float ahead = std::max(maxDist - 1, 0.5f);
    return SkillTargetInfo(monster_->getPos() + monster_->getDirection() * ahead + Vector3::up * height);
  }
  auto& world = monster_->world();
  if (found.hasMonster()) return SkillTargetInfo(found.monsterUid, found.getPos(world));
  return SkillTargetInfo(found.getPos(world));
}

// --- targeting marks

void HeroSkillBtn::onSkillExecuted(Skill& skill, const SkillTarget& target) {
  if (!IsSkillOfThisBtn(skill)) return;
  node().setScale(Vector3::one);
  // Uses the position the skill was really executed at, which may differ from the one computed at
  // the tap.
  if (targetingEff_) targetingEff_->showStrike(*monster_, *skill_, target.getPos(monster_->world()));
}

void HeroSkillBtn::onSkillCanceled(const Skill& skill) {
  if (!IsSkillOfThisBtn(skill)) return;
  node().setScale(Vector3::one);
  clearTargetingEff();
}

void HeroSkillBtn::clearTargetingEff() {
  if (targetingEff_) targetingEff_->hide();
}

// Copies the template if there is one, or else creates a node named after the type. A template
// without the component gets it added, so callers can use the result without a null check.
template <class T>
static Live<T> createMark(const Live<Node>& sample) {
  auto& made = sample ? copy(*sample) : create(std::string(typeName<T>()));
  auto mark = made.template get<T>();
  return mark ? mark : Live<T>(made.template add<T>());
}

// Creates a new mark when the slot has another skill, since its area differs.
void HeroSkillBtn::updateTargetingEff() {
  // Null stands for "no mark wanted": no skill, a locked slot or a skill that is not targetable.
  // The steps below then only remove an old mark.
  auto* data = skill_ && isUnlock_ && skill_->getData().IsTargetable() ? &skill_->getData() : nullptr;
  // Comparing the data pointers keeps the existing mark when init() runs again for the same skill.
  if (targetingEff_ && targetingEffOf_.get() != data) {
    destroy(targetingEff_->node());
    targetingEff_ = nullptr;
  }
  if (data && !targetingEff_) {
    targetingEff_ = createMark<SkillTargetingEffect>(targetingEffectRes);
    if (!targetingEffectRes) {  // blue, since red warns of bosses
      targetingEff_->lineWaitingColor = {0.6f, 0.85f, 1, 0.8f};
      targetingEff_->fadeStartColor = {0.4f, 0.7f, 1, 0.25f};
    }
    targetingEff_->init(data);
  }
  targetingEffOf_ = data;
  // Whether new or kept, the mark stays hidden until showStrike() is called for an executed skill.
  clearTargetingEff();
}

// Makes a new mark on each call and keeps no reference to it, so the caller is responsible for
// removing it. Gives null for a skill that is not targetable.
Live<SkillRangeEffect> HeroSkillBtn::createRangeEff() const {
  if (!skill_ || !skill_->getData().IsTargetable()) return nullptr;
  auto mark = createMark<SkillRangeEffect>(rangeEffectRes);
  mark->init(skill_->getData().maxDist);
  return mark;
}

void HeroSkillBtn::PlayEffectSkillEquip() {
  if (!Eff_skillPresetChange || !skill_ || skill_->isDefault()) return;
  auto& effect = *Eff_skillPresetChange;
  effect.node().setActive(true);
  effect.node().setWorldPos(node().worldPos());
  // Stopping and clearing first lets a quick second change of the skill set start the effect
  // afresh instead of adding to the particles still in flight.
  effect.stop();
  effect.clear();
  effect.play();
}

// --- cooldown

void HeroSkillBtn::onFrame() {
  // The time is reduced inside the condition, so the flash is hidden once, in the frame that
  // crosses zero: 0.01 left minus 0.016 gives -0.006, and later frames stop at the first test.
  if (endedFlash_ > 0 && (endedFlash_ -= frameTime.delta) <= 0) setActive(canUsableObject, false);
  if (monster_ && skill_ && isUnlock_) updateCooltime();
}

void HeroSkillBtn::updateCooltime() {
  // A dead hero and the default attack show no cooldown. isCooling_ is left as it was.
  if (monster_->IsDead() || skill_->isDefault()) {
    setActive(readyObject, false);
    cooltimeEndedActivate(false);
    SceneHelper::setActive(cooltimeSlider, false);
    return;
  }
  auto waiting = monster_->getCooldown(skill_->getSkillType());
  if (waiting.remainTime > 0) {
    isCooling_ = true;
    // Runs from 1 down to 0: with 3 of 12 seconds left it is 0.25.
    float ratio = waiting.remainTime / waiting.totalTime;
    if (cooltimeSlider) {
      // A ratio that is not below the visible slider means that a cooldown was started or
      // extended. The slider then glides up, for example from 0.2 towards 1, and follows the ratio
      // directly once that falls below it.
      bool isNew = cooltimeSlider->node().active() && ratio >= cooltimeSlider->value();
      float speed = 0;
      cooltimeSlider->setValue(isNew ? smoothDamp(cooltimeSlider->value(), ratio, speed, 0.1f) : ratio);
      cooltimeSlider->node().setActive(true);
    }
    // Rounded up, so 2.1 shows as 3 and the last 0.4 as 1. The label therefore never shows 0
    // during a cooldown.
    int seconds = toInt(std::ceil(waiting.remainTime));
    // The text is set only when the whole second changes, not on each frame.
    if (std::exchange(shownSeconds_, seconds) != seconds) GUIHelper::setInt(tmp_cooltimeLabel, seconds);
    return;
  }
  SceneHelper::setActive(cooltimeSlider, false);
  // Reading and clearing the flag together lets the end effects below run once per cooldown.
  // Frames without a cooldown return here.
  if (!std::exchange(isCooling_, false)) return;
  // Without this reset, a next cooldown that starts at the number shown last would leave the label
  // empty.
  shownSeconds_ = 0;
  if (tmp_cooltimeLabel) tmp_cooltimeLabel->setText("");
  cooltimeEndedActivate(true);
  SoundPlayer::play("skill_cooldown_complate");
}

// Switching off also zeroes the timer, so onFrame() has nothing left to count down.
void HeroSkillBtn::cooltimeEndedActivate(bool on) {
  constexpr float flash = 1.5f;
  endedFlash_ = on ? flash : 0;
  setActive(canUsableObject, on);
}

// --- plain template

void HeroSkillBtn::plain(Node& node) {
  using namespace PlainParts;
  using namespace HudLook;
  Rect::of(node).setSize({72, 72});
  node.add<FitContent>();
  constexpr float round = 1000;  // larger than the button, which makes it a circle
  addBackground(node, glass, round);
  // Parts are added from back to front, since later ones cover earlier ones.
  auto cover = [&](const char* name, const Colour& colour, float margin = 0) -> Image& {
    auto& image = addPlate(node, name, colour, round);
    image.rect().fill({margin, margin});
    return image;
  };
  auto mark = [&](const char* name, const Vector2& pos, const Vector2& size, const Colour& colour, float corners) {
    auto& image = addPicture(node, name, pos, size, colour, corners);
    image.node().setActive(false);  // hidden until there is a skill
    return Live<Node>(image.node());
  };
  addIcon(node, "slots", {}, 26);  // a plus for an empty slot; otherwise, the icon or the lock covers it
  auto& icon = cover("icon", {0.3f, 0.42f, 0.6f}, 3);
  this->icon = icon.node().add<SkillIconWidget>();
  this->icon->icon = icon;
  this->icon->receiveEvent = false;

  cooltimeSlider = addCooldown(node, round);
  tmp_cooltimeLabel = addText(node, "seconds", {}, {60, 30}, 26);

  readyObject = mark("ready", {26, 26}, {16, 16}, gold, 8);
  canUsableObject = cover("usable", {1, 1, 1, 0.35f}).node();
  // This plate and the three shapes after it share one centre; showSkill() decides which of them
  // are visible.
  iconBg = mark("shape", {-26, -26}, {22, 22}, {0.05f, 0.07f, 0.1f, 0.9f}, 6);
  iconCircle = mark("circle", {-26, -26}, {14, 14}, gold, 7);
  iconBox = mark("box", {-26, -26}, {10, 16}, gold, 1);
  auto& sector = *mark("arc", {-26, -26}, {16, 16}, gold, 8)->get<Image>();
  sector.fillKind = FillKind::Radial;
  // A quarter of the disc gives the sector that stands for an arc.
  sector.fill = 0.25f;
  iconArc = sector.node();
  iconLock = cover("lock", {0.03f, 0.04f, 0.07f, 1}).node();
  addIcon(*iconLock, "lock", {}, 30).colour.a = 0.75f;
  Eff_autoActivate = addPart(node, "switched", {}, {}).add<HeroSkillBtnActivateEff>();
  auto& flash = cover("flash", {gold.r, gold.g, gold.b, 0.5f});
  Eff_autoActivate->eff = flash.node();
  auto& changed = addPart(node, "changed", {}, {});
  // Stays inactive until PlayEffectSkillEquip() switches it on.
  changed.setActive(false);
  Eff_skillPresetChange = LevelEffects::addSparks(changed, gold);
  // These fields stay empty here. Without the two templates, createMark() builds the marks from
  // their types.
  skipPlainFields(node, {"rangeEffectRes", "targetingEffectRes", "Eff_pressed"});
}

}  // namespace Kelvo
