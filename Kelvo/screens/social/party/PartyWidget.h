#pragma once
#include "Kelvo/screens/social/party/InviteWindow.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

class CompanyWidget;
class PartyInviteListWidget;
class PartyMemberWidget;
class PartyPopUpMenu;
class SmartGrid;

// Shows the party beside the fight. A dungeon party, companions, or content of the game mode have a page of their own.
class PartyWidget : public WidgetBase, public InviteWindow::Context {
 public:
  Live<SmartGrid> grid;
  Live<Node> tabsObj, dungeonWidgetAnchor, createConfirm;
  Live<TabMenu> Tab_field, Tab_dungeon;
  Live<CompanyWidget> companyWidget;
  Live<PartyPopUpMenu> popUp;
  Live<PartyInviteListWidget> inviteListWidget;
  Live<Button> Btn_Create, Btn_Invite, Btn_InviteMinimized, Btn_CreateConfirm, Btn_Minimize;
  // Cell sizes of the grid: with names in landscape, with names in portrait, and without names. 0 keeps the current
  // size.
  Vector2 wideCell, uprightCell, narrowCell;
  FIELDS(grid, tabsObj, dungeonWidgetAnchor, createConfirm, Tab_field, Tab_dungeon, companyWidget, popUp,
         inviteListWidget, Btn_Create, Btn_Invite, Btn_InviteMinimized, Btn_CreateConfirm, Btn_Minimize, wideCell,
         uprightCell, narrowCell)
  void plain(Node& node);

  using Members = PartyManager::Members;
  void Set(const Members& field, const Members& dungeon);
  void SelectDungeonTab();
  void SetMembers(const List<Ref<Entity>>& entities);  // all entities of the battle, including the companions
  void SetDungeonWidget(Live<Node> widget);
  void ShowPartyExp(uint64_t memberUid, int64_t exp);
  bool maximized() const { return maximized_; }

  void onInvite(uint64_t teamId) override;
  bool isInvited(uint64_t teamId) const override;
  void Invalidate() override;
  void DoInvalidate() override { Invalidate(); }
  void onWake() override;
  void onEnable() override { Invalidate(); }
  void onFrame() override;

 private:
  bool isFieldTab() const { return !tabs_ || tabs_->selected() != Tab_dungeon; }
  bool shouldShowDungeonTab() const;
  const Members& shown() const { return isFieldTab() ? field_ : dungeon_; }
  bool leads(const Members& members) const;
  void showButtons();
  void create();
  void openInvite();
  void AnimateSlide(bool maximize);
  void OnSelectMember(uint64_t teamId);
  void ShowPopUp(uint64_t teamId);

  bool maximized_ = true, isUpright_ = false;
  Ref<TabMenuGroup> tabs_;
  Members field_, dungeon_;
  Live<Node> dungeonUIWidget_;
};

}  // namespace Kelvo
