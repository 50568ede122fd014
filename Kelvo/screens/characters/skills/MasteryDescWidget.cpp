/*
 * Fills a panel with one mastery at one level and sends the request to raise it. `Set` stores
 * mastery and level and redraws at once; the redraw writes the texts, lets `showPrice` handle
 * costs and buttons, and then lists the abilities. A press on the raise button sends a request,
 * whose reply puts the new level into the session's team and invalidates the enclosing SkillWindow
 * rather than this widget.
 */
#include "Kelvo/screens/characters/skills/MasteryDescWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/characters/AbilityElementWidget.h"
#include "Kelvo/screens/characters/skills/PlainDescription.h"
#include "Kelvo/screens/characters/skills/SkillWindow.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/InfoBar.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MasteryDescWidget)

using SceneHelper::setActive;

void MasteryDescWidget::plain(Node& node) {
  using namespace PlainParts;
  PlainDescription parts(node);
  tmp_name = parts.name;
  tmp_level = parts.level;
  tmp_desc = parts.desc;
  tmp_priceCoin = parts.gold;
  tmp_point = parts.points;
  Btn_LevelUp = parts.levelUp;
  Btn_LevelUpNext = parts.next;
  icon = addPlate(*parts.iconParent, "picture", look.field);
  abilityGrid = addPlain<SmartGrid>(*parts.more, "abilities");
  abilityGrid->scroll->node().rect()->fill({look.gap, 0});
  abilityGrid->node().get<GridLayout>()->setCell({300, 30});
}

void MasteryDescWidget::onWake() {
  if (Btn_LevelUp) GUIHelper::AddButtonHandler(Btn_LevelUp, *this, &MasteryDescWidget::OnLevelUp, "skill_up");
  if (Btn_LevelUpNext)
    GUIHelper::AddButtonHandler(Btn_LevelUpNext, *this, [](MasteryDescWidget& self) {
      // The window is looked up at the press, so the button does nothing while the widget has no
      // SkillWindow above it.
      if (auto window = self.getParent<SkillWindow>()) window->ShowNextLevel();
    });
}

// With a maximum of 10, level 11 closes the widget and leaves the stored mastery and level
// untouched. Null data is accepted: it empties the texts and disables the raise button instead of
// redrawing.
void MasteryDescWidget::Set(Ptr<const MasteryData> data, int level) {
  if (data && level > data->getMaxLevel()) {
    Close();
    return;
  }
  data_ = data;
  masteryLevel_ = level;
  if (data) return InvalidateNow();
  for (auto& label : {tmp_name, tmp_level, tmp_point, tmp_desc})
    if (label) label->setText("");
  GUIHelper::SetInteractable(Btn_LevelUp, false);
}

// A mastery that isn't learned yet is described at level 1.
void MasteryDescWidget::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  if (!data_) return;
  int level = std::max(masteryLevel_, 1);
  GUIHelper::setSprite(icon, data_->icon);
  if (tmp_name) tmp_name->setText(MonsterDescTool::BuildMasteryName(data_->masteryType));
  if (tmp_desc) tmp_desc->setText(MonsterDescTool::BuildMasteryDesc(data_->masteryType));
  setActive(tmp_level, masteryLevel_ > 0);
  GUIHelper::setFormat(tmp_level, {level});
  showPrice(level);
  if (!abilityGrid) return;
  List<Ref<const MasteryBuf>> buffs = data_->buffs;
  // Drops the buffs that have no amount at this level, which is what lets the cells below
  // dereference `getAmount(level)` unchecked. A buff with amounts from level 3 on gets no cell at
  // level 2.
  buffs.removeIf([&](auto& buff) { return !buff->getAmount(level); });
  abilityGrid->show<AbilityElementWidget>(
      buffs, [level](auto& buff, AbilityElementWidget& cell) { cell.Set(buff->abilType, *buff->getAmount(level)); });
}

void MasteryDescWidget::showPrice(int level) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // With a maximum of 10, level 10 hides both buttons and turns both prices into "-", while level
  // 0 hides just the button for the next level.
  bool hasNext = masteryLevel_ < data_->getMaxLevel();
  setActive(Btn_LevelUp, hasNext);
  setActive(Btn_LevelUpNext, hasNext && masteryLevel_ != 0);
  auto costs = Data::table<SettingsTable>();
  int points = costs->getReqMastery(level), gold = costs->getReqMasteryGold(level);
  for (auto [label, price] : {std::pair(tmp_point, points), {tmp_priceCoin, gold}})
    if (label) label->setText(hasNext ? GUIHelper::buildInt(price, true) : "-");
  // The comparison of points is made here, so its result stays as it is until the next redraw.
  GUIHelper::SetInteractable(
      Btn_LevelUp, {make<ButtonChecker>(RewardType::Gold, gold, Toast::Key("insufficientGold"), &GoToShop::Gold),
                    make<ButtonChecker>(team->getMasteryPoint() >= points, Toast::Key("insufficient_masterypoint"))});
}

void MasteryDescWidget::OnLevelUp() {
  if (!data_) return;
  // The request names the mastery but no level; the level to store comes with the reply.
  auto request = make<LevelUpMastery>();
  request->masteryType = data_->masteryType;
  NetMsgExtension::RequestWithLock(request, *this, &MasteryDescWidget::onRaised);
}

void MasteryDescWidget::onRaised(const LevelUpMastery::Result& reply) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  {
    // The block sets the helper's lifetime: it is built before the level changes and destroyed
    // right after, before the bar and the badges are refreshed.
    BattlePowerUpHelper strength(false);
    team->skillInfo->SetMasteryLevel(reply.masteryType, reply.level);
  }
  InfoBar::Refresh();
  NotifierManager::Notify(NotifierManager::NotifyType::Mastery);
  // Checked after the team is updated, so the new level is kept even if the widget is gone by
  // then; finding the window needs a live widget.
  if (isDestroyed()) return;
  if (auto window = getParent<SkillWindow>()) window->Invalidate();
}

}  // namespace Kelvo
