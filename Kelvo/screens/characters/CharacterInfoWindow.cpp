/*
 * Runs the player's character window with its three tabs for abilities, profile and crafts. Show()
 * creates the tab group when first needed and fills the pages from the session; DoInvalidate()
 * then loads the model and activates the page of the selected tab. A click on the short ability
 * sheet opens or closes the detailed one.
 */
#include "Kelvo/screens/characters/CharacterInfoWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/characters/CharacterDescWidget.h"
#include "Kelvo/screens/characters/UpbringingWidget.h"
#include "Kelvo/screens/social/profile/LicenseWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CharacterInfoWindow)

using SceneHelper::setActive;

// The plain window has room for all details, so it needs no short form.
void CharacterInfoWindow::plain(Node& node) {
  for (auto [tab, name, caption] : {std::tuple(&Tab_Info, "Tab_Info", "Abilities"),
                                    {&Tab_License, "Tab_License", "Profile"},
                                    {&Tab_Upbringing, "Tab_Upbringing", "Crafts"}}) {
    *tab = addPlain<TabMenu>(node, name);
    (*tab)->setText(caption);
  }
  skipPlainFields(node, {"ability_default", "info_widget", "closeAbilityDetail"});
}

void CharacterInfoWindow::onWake() {
  WidgetWindow::onWake();
  if (ability_default)
    GUIHelper::AddButtonHandler(Live<Node>(ability_default->node()), *this, &CharacterInfoWindow::showDetail);
  GUIHelper::AddButtonHandler(closeAbilityDetail, *this,
                              [](CharacterInfoWindow& self) { setActive(self.info_widget, false); });
}

void CharacterInfoWindow::showDetail() {
  if (!info_widget) return;
  // Filled on every click, before it is toggled, so the details are current when they appear. A
  // second click hides them.
  info_widget->Set(MainUI::hero(), Session::guildJoinState(), true);
  setActive(info_widget, !info_widget->isActive());
}

static void showTutorial(CharacterInfoWindow& window, TutorialInfoType page) {
  if (auto tutorial = TutorialMgr::Instance) tutorial->ShowTutorial(window.node(), page);
}

void CharacterInfoWindow::Show(bool show) {
  if (show) {
    if (!tabs_) {
      tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_Info, Tab_License, Tab_Upbringing});
      // Selected before the handler is added, so this first choice doesn't ask for a redraw. The
      // group is kept when the window closes, and later openings don't reset the tab here.
      tabs_->setSelected(Tab_Info);
      tabs_->OnTabChanged.add(*this, [](CharacterInfoWindow& self, TabMenu&) { self.Invalidate(); });
    }
    fill();
    showTutorial(*this, TutorialInfoType::Info_05);
  } else if (modelViewer) {
    modelViewer->Cleanup();
  }
  WidgetWindow::Show(show);
}

void CharacterInfoWindow::fill() {
  auto team = Session::getTeamInfo();
  auto guild = Session::guildJoinState();
  // Without a team in the session, the pages keep what they had.
  if (!team) return;
  // This page gets a hero newly created from the team's record, while `ability_default` below gets
  // the live unit of the main screen.
  if (info) info->Set(team->CreateHero(nullptr), guild);
  if (ability_default) ability_default->Set(MainUI::hero(), guild);
  // An open detail sheet is closed each time the window is shown.
  setActive(info_widget, false);
  if (license) license->Set(team->getAvatar(), make<LicenseInfo>(*team->team));
  if (upbringing) upbringing->Set(team);
}

void CharacterInfoWindow::DoInvalidate() {
  // Runs on tab changes too, as the tab handler calls Invalidate(), so the model is loaded again
  // each time.
  if (auto hero = MainUI::hero()) createTempModel(hero->info());
  auto tab = tabs_ ? tabs_->selected() : nullptr;
  setActive(info, tab == Tab_Info);
  setActive(license, tab == Tab_License);
  setActive(upbringing, tab == Tab_Upbringing);
  if (tab == Tab_License) showTutorial(*this, TutorialInfoType::Info_07);
  if (tab == Tab_Upbringing) showTutorial(*this, TutorialInfoType::Info_06);
}

// Switches `info`, not the `info_widget` that showDetail() opens. It lasts until the next redraw,
// when the selected tab decides again.
void CharacterInfoWindow::setDetail(bool isShown) { setActive(info, isShown); }

void CharacterInfoWindow::createTempModel(const Ref<MonsterInfo>& who) {
  if (modelViewer) modelViewer->LoadCharacter(who, "LobbyAni_stand");
}

}  // namespace Kelvo
