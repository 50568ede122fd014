/*
 * Runs a window with a tab for the skill tree and one for masteries, together with the shortcut
 * slots and the paid reset. Changing the selection, the tab or a slot asks for a refresh, and
 * DoInvalidate then reads the team from the session and decides which descriptions are shown. Both
 * tabs share one flag for the next level, so whatever ends that view has to clear it. A reset goes
 * from the button through a question and a server request to onReset. The badge check at the end
 * needs no window.
 */
#include "Kelvo/screens/characters/skills/SkillWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/characters/skills/MasteryDescWidget.h"
#include "Kelvo/screens/characters/skills/MasteryWidget.h"
#include "Kelvo/screens/characters/skills/PlainDescription.h"
#include "Kelvo/screens/characters/skills/SkillDescWidget.h"
#include "Kelvo/screens/characters/skills/SkillShortcutsWidget.h"
#include "Kelvo/screens/characters/skills/SkillTreeIcon.h"
#include "Kelvo/screens/characters/skills/SkillTreePanelWidget.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(SkillWindow)

using SceneHelper::setActive;

// Builds the window's parts in code and stores them in the fields that the other methods use.
void SkillWindow::plain(Node& node) {
  using namespace PlainParts;
  using NotifyType = NotifierManager::NotifyType;
  GuideInfoBtn::addPlain(node, "info_14");
  for (auto [tab, name, type] : {std::tuple(&Tab_Skill, "Tab_Skills", NotifyType::Skill),
                                 {&Tab_Mastery, "Tab_Masteries", NotifyType::Mastery}}) {
    *tab = addPlain<TabMenu>(node, name);
    (*tab)->notifier->types = {type};
  }
  // Contains the skill tree and the masteries. The next level is shown in front of them, so that opening it moves
  // nothing else.
  auto& choice = addPart(node, "choice", {}, {look.column, 330});
  choice.add<FitContent>();
  addBackground(choice, look.field);
  panelPivot = addPart(choice, "tree", {}, {});
  mastery = addPlain<MasteryWidget>(choice, "masteries");
  for (auto [desc, name] : {std::pair(&skillDesc_active, "active"), {&skillDesc_passive, "passive"}})
    *desc = addPlain<SkillDescWidget>(node, name);
  for (auto [desc, name] : {std::pair(&skillDesc_activenext, "activeNext"), {&skillDesc_passivenext, "passiveNext"}}) {
    auto& next = addPlain<SkillDescWidget>(choice, name);
    PlainDescription::makeNext(next.node(), {next.Btn_LevelUp->node(), next.Btn_ShowNextLevel->node(),
                                             next.toggle_auto->node(), next.LevelLock});
    *desc = next;
  }
  masteryDesc = addPlain<MasteryDescWidget>(node, "mastery");
  auto& next = addPlain<MasteryDescWidget>(choice, "masteryNext");
  PlainDescription::makeNext(next.node(), {next.Btn_LevelUp->node(), next.Btn_LevelUpNext->node()});
  masteryDescNext = next;
  // Has to run after the last part is added to choice, since it reaches only the children that
  // exist by now.
  for (auto* part : choice.children()) part->rect()->fill();
  shortcut = addPlain<SkillShortcutsWidget>(node, "slots");
  addBuyButton(node, "Btn_ForgetAll", *this, &SkillWindow::Btn_ResetSkillpoints, &SkillWindow::resetSkillPointPrice);
  obj_fx_ui_skill_lvup = LevelEffects::addPlainSample(node, "levelUp", {1, 0.85f, 0.4f, 1});
  obj_fx_ui_skill_reset = LevelEffects::addPlainSample(node, "reset", {0.5f, 0.7f, 1, 1});
  auto& values = node.add<OpenInfoBar>();
  values.coin = values.skillpoint = values.masterypoint = true;
}

void SkillWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_ResetSkillpoints, *this, &SkillWindow::OnResetSkillpoints);
  if (mastery) mastery->onSelected.add(*this, [](SkillWindow& self) { self.Invalidate(); });
  for (auto& desc : {skillDesc_active, skillDesc_passive, skillDesc_activenext, skillDesc_passivenext})
    if (desc) desc->levelUpCallback.add(*this, &SkillWindow::OnSkillLevelUp);
  // Tests the captured Live first, so a close that comes after the window is gone does nothing.
  auto closed = [self = Live(*this)] {
    if (self) self->showingNextLevel_ = false;
  };
  for (Live<WidgetWindow> next :
       std::initializer_list<Live<WidgetWindow>>{skillDesc_activenext, skillDesc_passivenext, masteryDescNext}) {
    setActive(next, false);
    if (!next) continue;
    // Closing must clear the flag, since a refresh that still finds it set would show the next
    // level again.
    next->onClosed = closed;
    Layer::add(next->node(), *next, &WidgetWindow::Close);
  }
  if (auto slots = ShortcutSlotDataMgr::Instance)
    slots->onShortcutChanged.add(*this, [](SkillWindow& self) {
      if (self.isActive()) self.Invalidate();
    });
}

void SkillWindow::Show(bool show) {
  auto team = Session::getTeamInfo();
  if (show && team) {
    EnsurePanel(team->raceType);
    if (shortcut) shortcut->init(*this);
    // The tabs are made once, on the first opening. The first tab is selected before the handler
    // is added, so this initial choice can't trigger it.
    if (!tabs_) {
      tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_Skill, Tab_Mastery});
      tabs_->setSelected(Tab_Skill);
      tabs_->OnTabChanged.add(*this, [](SkillWindow& self, TabMenu&) {
        // The flag serves both tabs, so a next level opened on one must not appear on the other.
        self.showingNextLevel_ = false;
        self.InvalidateNow();
      });
    }
    if (auto notices = IngamePushManager::Instance) {
      notices->Remove(IngamePushManager::PushType::Character_SkillPointAvailable);
      notices->Remove(IngamePushManager::PushType::Character_UnlockSkillSlot);
    }
    if (auto tutorial = TutorialMgr::Instance) tutorial->ShowTutorial(node(), TutorialInfoType::Info_14);
  } else {
    showingNextLevel_ = false;
    // Drops the picked skill, so that a slot tapped later doesn't receive it.
    DragHandler::SetPickedDragging(0);
  }
  DragHandler::SetDragMode(show);
  WidgetWindow::Show(show);
}

// --- skill tree

void SkillWindow::EnsurePanel(const RaceType& race) {
  // An existing panel is kept while the race stays the same. If loading fails, panel_ stays empty
  // and the next call tries again.
  if (!panel_ || raceType_ != race) {
    if (panel_) destroyNow(panel_->node());
    raceType_ = race;
    if (!panelPivot || !AssetLoader::Instance) return;
    ResourcePath path(format("Ui/Templates/SkillTreePanel_{0}", race));
    panel_ = AssetLoader::Instance->LoadUI<SkillTreePanelWidget>(path, panelPivot, false);
    if (!panel_) return;
    Rect::of(panel_->node()).setAnchoredPos({});
    panel_->onSelectedCallback.add(
        *this, [](SkillWindow& self, SkillTreeIcon& icon) { self.ShowSkillDesc(*icon.skillData()); });
    panel_->Init(race, obj_fx_ui_skill_lvup, obj_fx_ui_skill_reset);
  }
  // Runs on each call, not just after loading. It falls back to the first icon if nothing is
  // selected, and picks the skill up again for the slots through SelectSkill.
  auto icon = panel_->selected ? panel_->selected : panel_->icons.get(0);
  if (icon && icon->skillData()) SelectSkill(*icon->skillData());
}

void SkillWindow::SelectSkill(const SkillData& skill) {
  // A skill without an icon in the tree leaves the selection empty, and the next EnsurePanel then
  // takes the first icon.
  if (panel_) panel_->selected = panel_->findIcon(skill.skillType);
  ShowSkillDesc(skill);
}

// Picks up an active skill, so that clicking a slot places it there.
void SkillWindow::ShowSkillDesc(const SkillData& skill) {
  // A passive skill passes 0, which also drops the skill that was picked up before.
  DragHandler::SetPickedDragging(skill.isPassive() ? 0 : skill.skillType);
  Invalidate();
}

// Asks the icons of the loaded panel, so the list is empty until EnsurePanel has succeeded.
List<Ptr<const SkillData>> SkillWindow::GetUpgradables() const {
  List<Ptr<const SkillData>> skills = empty;
  if (!panel_) return skills;
  for (auto& icon : panel_->icons)
    if (icon->canLevelUp(SkillUpgradeCheckFlag::All)) skills.add(icon->skillData());
  return skills;
}

void SkillWindow::RefreshTreePanel() {
  // Destroying the node empties panel_, which makes EnsurePanel load the tree again during the
  // refresh requested below.
  if (panel_) destroyNow(panel_->node());
  Invalidate();
}

void SkillWindow::ShowNextLevel() {
  showingNextLevel_ = true;
  Invalidate();
}

// Puts an active skill into a free slot when it is first learned.
void SkillWindow::OnSkillLevelUp(const SkillData& skill, int level) {
  // Only reaching level 1 counts. Going from 0 to 1 fills a free slot, while going from 1 to 2
  // returns here and leaves the slots as the player arranged them. Without a free slot nothing is
  // placed.
  if (level != 1 || skill.isPassive() || !shortcut) return;
  if (auto slot = shortcut->FindEmptySlot()) slot->OnDropped(skill.skillType);
}

// --- content

void SkillWindow::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // Until Show has created the tabs, the skill tree counts as the chosen one.
  bool showsSkills = !tabs_ || tabs_->selected() == Tab_Skill;
  setActive(panelPivot, showsSkills);
  // Both methods run on each refresh, because the one for the hidden tab has to close its
  // descriptions.
  InvalidateSkill(*team, showsSkills);
  InvalidateMastery(*team, !showsSkills);
  if (shortcut) shortcut->refresh(false);
  showResetPrice();
  WidgetWindow::DoInvalidate();
}

// Leaves a window alone that is already in the wanted state, so that repeated refreshes don't run
// its Show again.
static void show(WidgetWindow& window, bool isShown) {
  if (window.isActive() != isShown) window.Show(isShown);
}

void SkillWindow::InvalidateSkill(const TeamInfo& team, bool isShown) {
  EnsurePanel(team.raceType);
  auto icon = panel_ ? panel_->selected : nullptr;
  auto skill = icon ? icon->skillData() : nullptr;
  int level = skill ? team.getSkillLevel(skill->skillType) : 0;
  if (isShown) {
    if (panel_) panel_->Show(true);
    if (!skill) return;
    int maxLevel = Data::table<SkillLevelValueTable>()->getMaxLevel(skill->raceType, skill->skillType);
    // An unlearned skill and one at its last level have no next level to show. With a maximum of
    // 5, levels 1 to 4 keep the flag, while 0 and 5 clear it.
    if (level == 0 || level >= maxLevel) showingNextLevel_ = false;
  } else {
    // EnsurePanel has just picked up the selected skill again, so it must be dropped after that
    // call. Otherwise a slot tapped on the mastery tab would receive it.
    DragHandler::SetPickedDragging(0);
  }
  const struct {
    Live<SkillDescWidget> widget;
    bool isPassive, isNext;
  } descriptions[] = {{skillDesc_active, false, false},
                      {skillDesc_passive, true, false},
                      {skillDesc_activenext, false, true},
                      {skillDesc_passivenext, true, true}};
  for (auto& [widget, isPassive, isNext] : descriptions) {
    if (!widget) continue;
    // isShown has to be tested first, since skill may be null on a hidden tab. On the shown tab
    // the return above rules that out.
    bool isWanted = isShown && isPassive == skill->isPassive() && (!isNext || showingNextLevel_);
    show(*widget, isWanted);
    // isNext adds one to the level, so a skill at level 3 is described with 3 in the current
    // widget and 4 in the next one.
    if (isWanted) widget->Set(*skill, level + isNext);
  }
}

void SkillWindow::InvalidateMastery(const TeamInfo& team, bool isShown) {
  if (!mastery) return;
  if (isShown) mastery->Set(team);
  if (mastery->isActive() != isShown) mastery->Show(isShown);
  auto data = isShown ? mastery->selected() : nullptr;
  // A shown tab without a selection leaves the descriptions as they are. A hidden tab goes on with
  // null data, and the loop closes both.
  if (isShown && !data) return;
  int level = data ? team.skillInfo->GetMasteryLevel(data->masteryType) : 0;
  // On a hidden tab data is null and the flag stays untouched, because it then belongs to the
  // selected skill.
  if (data && (level == 0 || level >= data->getMaxLevel())) showingNextLevel_ = false;
  for (auto [widget, isNext] : {std::pair(masteryDesc, false), {masteryDescNext, true}}) {
    if (!widget) continue;
    bool isWanted = data && (!isNext || showingNextLevel_);
    show(*widget, isWanted);
    if (isWanted) widget->Set(data, level + isNext);
  }
}

// --- resetting skills

void SkillWindow::showResetPrice() {
  // Kept in a field, because the question, the request and the payment in onReset all use the
  // price from the last refresh.
  resetPrice_ = Data::table<GameParameters>()->resetSkillPrice;
  if (!resetPrice_) return;
  if (resetSkillPointPrice) resetSkillPointPrice->Set(*resetPrice_, 1);
  // The lambda holds its own reference to the price, as resetPrice_ is assigned anew on each
  // refresh.
  auto offerShop = [price = resetPrice_] {
    return GoToShop::Consumption(1, GoToShop::FindMenuCategory(*price, StoreMenuCategory::Consumption));
  };
  auto learned = Session::getTeamInfo()->skillInfo;
  // Points spent on either skills or masteries make a reset worthwhile, since onReset clears both.
  bool isUseful = learned->GetTotalUsedSkillPoints() > 0 || learned->GetTotalUsedMasteryPoints() > 0;
  GUIHelper::SetInteractable(Btn_ResetSkillpoints,
                             {make<ButtonChecker>(isUseful, Toast::Key("skillwindow.nothingtoreset")),
                              make<ButtonChecker>(*resetPrice_, 1, ToastKey(), offerShop)});
}

void SkillWindow::OnResetSkillpoints() {
  // There is no price before the first refresh, or when the table has none.
  if (!resetPrice_) return;
  MessageWindow::ask("skillwindow.confirmtoreset", {resetPrice_->price}, *this, &SkillWindow::requestReset);
}

void SkillWindow::requestReset() {
  auto request = make<ResetSkillPoints>();
  request->priceIdx = resetPrice_ == Data::table<GameParameters>()->resetSkillPrice ? 0 : 1;
  // The levels change only when the result arrives, not when the request is sent.
  NetMsgExtension::RequestWithLock(request, *this,
                                   [](SkillWindow& self, ResetSkillPoints::Result&) { self.onReset(); });
}

// Resets the levels before anything that may fail, such as paying the price.
void SkillWindow::onReset() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  team->resetMastery();
  team->resetSkillPoints();
  // The slots must not keep skills that the reset has just taken away.
  if (auto slots = ShortcutSlotDataMgr::Instance) slots->removeSkillSlotsByReset();
  // Only a price in materials is deducted here.
  if (resetPrice_->paymentType == RewardType::Material) StoreHelper::payMaterial(*resetPrice_);
  InfoBar::Refresh();
  // The points given back can make skills and masteries available again, so both badges are
  // checked.
  for (auto badge : {NotifierManager::NotifyType::Skill, NotifierManager::NotifyType::Mastery})
    NotifierManager::Notify(badge);
  Invalidate();
}

void SkillWindow::RefreshGraphics(bool operatable) {
  if (!Btn_ResetSkillpoints) return;
  float factor = operatable ? 1 : 0.7f;
  for (auto& graphic : Btn_ResetSkillpoints->node().getBelow<Graphic>(true)) {
    // The first colour seen is kept and each call scales from it, so repeated dimming doesn't get
    // darker. A red of 0.8 becomes 0.56 when dimmed and returns to 0.8 afterwards. Alpha is left
    // alone.
    if (!originalColors_.has(graphic)) originalColors_.set(graphic, graphic->colour);
    auto original = originalColors_.get(graphic);
    graphic->colour = {original.r * factor, original.g * factor, original.b * factor, original.a};
  }
}

// --- SkillNotifier

int SkillNotifier::check() {
  auto team = Session::getTeamInfo();
  if (!team) return 0;
  auto race = team->chrData()->GetSkillId();
  auto skills = Data::table<SkillTable>()->GetSkills(race);
  // An empty list means that the table has no skills for this id, which is logged as an error,
  // while a missing team just gives no badge.
  if (skills.isEmpty()) {
    Logger::error(format("Not found skill id, skill id: {0}", race));
    return 0;
  }
  // Default skills are left out, so they can't light the badge by themselves.
  skills.removeIf([](auto& skill) { return skill->isDefault; });
  return Data::table<SkillTreeTable>()->hasUpgradable(*team, skills, SkillUpgradeCheckFlag::All);
}

}  // namespace Kelvo
