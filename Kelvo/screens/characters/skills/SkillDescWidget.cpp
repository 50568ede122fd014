/*
 * Shows one skill at one level with its price, its missing requirements and the switch for
 * automatic use, and sends the request to raise it. `Set` finds the skill's row for the level and
 * redraws at once. The redraw needs a team and a place in the skill tree; past that check the show
 * methods use `skill_` without testing it again. The reply to a raise updates gold and level of
 * the session's team and invalidates the enclosing SkillWindow, which comes before listeners hear
 * of the new level.
 */
#include "Kelvo/screens/characters/skills/SkillDescWidget.h"

#include <cmath>
#include <limits>

#include "engine/ui/Plain.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/characters/skills/PlainDescription.h"
#include "Kelvo/screens/characters/skills/SkillWindow.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/SkillDescTool.h"
#include "Kelvo/ui/game/SkillIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LevelText.h"
#include "Kelvo/ui/windows/InfoBar.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SkillDescWidget)

using SceneHelper::setActive;

void SkillDescWidget::plain(Node& node) {
  using namespace PlainParts;
  PlainDescription parts(node);
  tmp_name = parts.name;
  tmp_level = parts.level;
  tmp_desc = parts.desc;
  tmp_priceCoin = parts.gold;
  tmp_pricePoint = parts.points;
  Btn_LevelUp = parts.levelUp;
  Btn_ShowNextLevel = parts.next;
  icon = addPlain<SkillIconWidget>(*parts.iconParent, "icon");
  icon->receiveEvent = false;
  icon->node().rect()->fill();

  // Of the 64 units of `more`, the line with type, mana and wait gets the upper 0.38, about 24,
  // and the requirements the 40 or so below.
  constexpr float upper = 0.62f;  // missing requirements are shown below
  auto write = [&](const char* name, float left, float right, float low, float high, TextSide side) -> Live<Label> {
    return addLine(*parts.more, name, {left, low}, {right, high}, look.gap, look.gap, side);
  };
  auto caption = [&](const char* text, float left) {
    auto label = write("caption", left, left + 0.3f, upper, 1, TextSide::Left);
    label->setText(text);
    label->colour = look.faint;
  };
  tmp_type = write("type", 0, 0.3f, upper, 1, TextSide::Left);
  caption("Mana", 0.28f);
  tmp_mp = write("mana", 0.4f, 0.6f, upper, 1, TextSide::Right);
  caption("Wait", 0.64f);
  tmp_cooltime = write("cooltime", 0.8f, 1, upper, 1, TextSide::Right);
  tmp_precedenceSkill = write("precedence", 0, 1, 0, upper, TextSide::Left);
  tmp_precedenceSkill->height = TextHeight::Top;
  tmp_precedenceSkill->colour = {1, 0.6f, 0.5f, 1};

  toggle_auto = addPlain<TabMenu>(node, "Auto");
  toggle_auto->node().findBelow("Text")->get<PlainLabel>()->setSize(look.small);
  auto& next = *Btn_ShowNextLevel->node().rect();
  auto& toggle = Rect::of(toggle_auto->node());
  // Fills the space between the two foot buttons, of which one ends at 0.36 of the width and the
  // other starts at 0.64. Pivot, size and position are copied from the first, so all three stand
  // in one row.
  toggle.setAnchors({0.36f, 0}, {0.64f, 0});
  toggle.setPivot(next.pivot());
  toggle.setSizeDelta(next.sizeDelta());
  toggle.setAnchoredPos(next.anchoredPos());
  auto& raise = *Btn_LevelUp->node().rect();
  // Covers exactly the rectangle of the raise button, because `showPrice` shows either one or the
  // other. As a hit target it can take the press that `onWake` answers with a message.
  auto& lock = addPicture(node, "LevelLock", {}, {}, look.disabled, look.round);
  lock.hitTarget = true;
  lock.rect().setAnchors(raise.anchorMin(), raise.anchorMax());
  lock.rect().setPivot(raise.pivot());
  lock.rect().setSizeDelta(raise.sizeDelta());
  lock.rect().setAnchoredPos(raise.anchoredPos());
  LevelLock = lock.node();
  tmp_levelRestrict = addText(lock.node(), "levelRestrict", {}, {}, look.small);
  tmp_levelRestrict->rect().fill();
  skipPlainFields(node, {"tmp_autouse"});
}

void SkillDescWidget::onWake() {
  if (Btn_ShowNextLevel) GUIHelper::AddButtonHandler(Btn_ShowNextLevel, *this, &SkillDescWidget::OnShowNextLevel);
  if (Btn_LevelUp) GUIHelper::AddButtonHandler(Btn_LevelUp, *this, &SkillDescWidget::OnLevelUp, "skill_up");
  GUIHelper::AddButtonHandler(LevelLock, *this,
                              [](SkillDescWidget&) { Toast::ShowMsg(Toast::Key("skillwindow.levellock")); });
  if (toggle_auto) toggle_auto->callback.add(*this, &SkillDescWidget::onToggleAutouse);
}

void SkillDescWidget::Set(const SkillData& skill, int level) {
  // A level past the maximum closes the widget and keeps the former skill and level. The test also
  // has to precede the cast below: `uint8_t` would turn 256 into 0.
  if (level > Data::table<SkillLevelValueTable>()->getMaxLevel(skill.raceType, skill.skillType)) {
    Close();
    return;
  }
  skillLv_ = level;
  skill_ = Data::table<SkillTable>()->GetSkillByLevel(skill.raceType, skill.skillType, uint8_t(level));
  InvalidateNow();
}

// --- redraw

void SkillDescWidget::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  auto team = Session::getTeamInfo();
  auto place = skill_ ? Data::row<SkillTreeTable>(skill_->GetId()) : nullptr;
  if (!team || !place) return;
  showSkill();
  showPrecedence(*team, *place);
  showPrice(*team, *place);
  showAutoUse();
}

void SkillDescWidget::showSkill() {
  // Uses the abilities of the unit in the field, or without a field those of the character.
  auto* hero = WorldProxy::getHero();
  // `own` is a named local because `caster` refers to what it holds, and the texts and the mana
  // cost below still read from it.
  auto own = hero ? nullptr : Session::GetAbilityContext();
  auto& caster = hero ? hero->abilities() : *own;
  // An unlearned skill, level 0, gets an icon for level 1, while its level label is hidden.
  int shown = std::max(skillLv_, 1);
  if (tmp_name) tmp_name->setText(SkillDescTool::buildName(*skill_));
  if (tmp_desc) tmp_desc->setText(SkillDescTool::buildDesc(caster, *skill_));
  if (icon) icon->Set(skill_, shown, false);
  setActive(tmp_level, skillLv_ > 0);
  GUIHelper::setFormat(tmp_level, {shown});
  GUIHelper::setFloat(tmp_mp, skill_->getRequireMana(float(caster.getMaxMp())), 0, true);
  // Rounds to whole numbers; in the default rounding mode halves go to the even neighbour, so 2.5
  // shows as 2 and 3.5 as 4.
  GUIHelper::setInt(tmp_cooltime, toInt(std::nearbyint(skill_->cooltime)));
  if (tmp_type) tmp_type->setText(LocalStringMgr::getString("skilltypes", skill_->isPassive() ? "passive" : "active"));
}

void SkillDescWidget::showPrecedence(const TeamInfo& team, const SkillTreeData& place) {
  using enum SkillUpgradeCheckFlag;
  // Asks for the required skills alone, so that another reason for refusal, such as too low a
  // level, isn't returned in their place.
  bool isMissing = Data::table<SkillTreeTable>()->isUpgradable(team, *skill_, ReqSkill) == ReqSkill;
  setActive(tmp_precedenceSkill, isMissing);
  if (!tmp_precedenceSkill || !isMissing) return;
  std::string lines;
  for (int required : place.reqSkills) {
    int maxLevel = Data::table<SkillLevelValueTable>()->getMaxLevel(skill_->raceType, required);
    // A required skill counts as met only at its maximum: with a maximum of 5 it is still listed
    // at level 4 and disappears at 5.
    if (team.getSkillLevel(required) >= maxLevel) continue;
    auto name = SkillDescTool::buildName(skill_->raceType, required);
    lines += LocalStringMgr::getFormat("skilletc", "reqskilllv", {name, maxLevel}).str() + "\n";
  }
  tmp_precedenceSkill->setText(lines);
}

// Picks the one reason a press will report; the first match wins. The maximum has to come before
// gold: there the price is the largest int, so `hasGold` is practically always false and the
// player would be sent to the shop for a level that doesn't exist. Missing gold in turn hides a
// missing level, skill or point. No value means that the skill can be raised.
std::optional<SkillDescWidget::Refusal> SkillDescWidget::refusalOf(SkillUpgradeCheckFlag check, bool hasGold,
                                                                   int reqLevel) {
  using enum SkillUpgradeCheckFlag;
  if (check == MaxLevel) return Refusal{Toast::Key("levelupskill.maxlevel")};
  if (!hasGold) return Refusal{.toast = {}, .offersGold = true};
  if (check == ReqLevel) return Refusal{Toast::KeyWithParam("levelupskill.reqlevel", {reqLevel})};
  if (check == ReqSkill) return Refusal{Toast::Key("levelupskill.reqskill")};
  if (check == SkillPoint) return Refusal{Toast::Key("insufficientSkillPoint")};
  return std::nullopt;
}

void SkillDescWidget::showPrice(const TeamInfo& team, const SkillTreeData& place) {
  using enum SkillUpgradeCheckFlag;
  auto costs = Data::table<SettingsTable>();
  int gold = costs->getReqSkillGold(skillLv_);
  // The largest int stands for "no next level" and must not be printed as a price, so both labels
  // show "-" then.
  bool hasNext = gold != std::numeric_limits<int>::max();
  for (auto [label, price] : {std::pair(tmp_priceCoin, gold), {tmp_pricePoint, costs->getReqSkill(skillLv_)}})
    if (label) label->setText(hasNext ? GUIHelper::buildInt(price, true) : "-");

  auto check = Data::table<SkillTreeTable>()->isUpgradable(team, *skill_, All);
  setActive(Btn_ShowNextLevel, check != MaxLevel && skillLv_ != 0);
  // Compared directly instead of through `check`, which holds a single result and may name another
  // reason. With a required level of 20, a team at 19 sees the lock and one at 20 the button.
  bool isLocked = team.level() < place.reqLevel;
  setActive(Btn_LevelUp, !isLocked);
  setActive(LevelLock, isLocked);
  setActive(tmp_levelRestrict, isLocked);
  if (tmp_levelRestrict) tmp_levelRestrict->setText(levelText(place.reqLevel) + "~");

  auto refusal = refusalOf(check, team.getPoint(RewardType::Gold) >= gold, place.reqLevel);
  // Stays empty if nothing speaks against the raise. Otherwise it gets one checker that fails in
  // any case and carries the reason found in this redraw, so a change in gold or points needs
  // another redraw to count.
  List<Ref<ButtonHandler::IChecker>> checkers = empty;
  if (refusal)
    checkers.add(make<ButtonChecker>(false, refusal->toast, refusal->offersGold ? &GoToShop::Gold : nullptr));
  GUIHelper::SetInteractable(Btn_LevelUp, std::move(checkers));
}

void SkillDescWidget::showAutoUse() {
  auto slots = ShortcutSlotDataMgr::Instance;
  if (!toggle_auto || !slots) return;
  auto preset = slots->shownSkillPreset();
  // The switch is for active skills registered in the preset now shown; for others it is hidden
  // and its state left alone.
  bool isOnButton = !skill_->isPassive() && slots->IsSkillRegistered(skill_->skillType, preset);
  setActive(toggle_auto, isOnButton);
  if (isOnButton) toggle_auto->setSelected(slots->IsSkillAutoEnabled(skill_->skillType, preset));
}

// --- buttons

void SkillDescWidget::OnShowNextLevel() {
  auto team = Session::getTeamInfo();
  auto window = getParent<SkillWindow>();
  // Goes by the level the team has learned, not by the level displayed here, so an unlearned skill
  // opens nothing.
  if (skill_ && team && window && team->getSkillLevel(skill_->skillType) != 0) window->ShowNextLevel();
}

void SkillDescWidget::onToggleAutouse(TabMenu& toggle) {
  auto slots = ShortcutSlotDataMgr::Instance;
  if (!skill_ || !slots) return;
  // Flips the switch first and then stores its new state, for the same preset from which
  // `showAutoUse` reads it.
  toggle.setSelected(!toggle.selected());
  slots->SetSkillAutoEnabled(skill_->skillType, toggle.selected(), slots->shownSkillPreset());
}

void SkillDescWidget::OnLevelUp() {
  auto team = Session::getTeamInfo();
  // Without a single skill point no request is sent. The actual price isn't compared here; that is
  // left to the checker set by `showPrice`.
  if (!skill_ || !team || team->getSkillPoint() <= 0) return;
  auto request = make<LevelUpSkill>();
  request->skillType = skill_->skillType;
  NetMsgExtension::RequestWithLock(
      request, *this,
      [skill = skill_](SkillDescWidget& self, LevelUpSkill::Result& reply) { self.onRaised(*skill, reply); });
}

void SkillDescWidget::onRaised(const SkillData& skill, const LevelUpSkill::Result& reply) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // The reply carries the gold that is left, so it replaces the old amount and nothing is
  // subtracted here.
  team->team->gold = reply.gold;
  {
    // The helper exists just around the change of level: built before it, destroyed after it and
    // ahead of the refreshes below.
    BattlePowerUpHelper strength(false);
    team->setSkillLevel(skill.skillType, reply.level);
  }
  InfoBar::Refresh();
  NotifierManager::Notify(NotifierManager::NotifyType::Skill);
  // Team, bar and badges are up to date by now even if the widget was destroyed while waiting; the
  // window and the listeners are told only by a live one.
  if (isDestroyed()) return;
  if (auto window = getParent<SkillWindow>()) window->Invalidate();
  levelUpCallback.raise(skill, int(reply.level));
}

}  // namespace Kelvo
