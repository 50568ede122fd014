#pragma once
#include "Kelvo/screens/social/family/ConsentWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class ItemIconWidget;
class SellWidget;
class SmartGrid;
class TabMenu;

// Asks for confirmation, with three lines to tick.
class ConfirmProposeWidget : public ConsentWidget {
 public:
  Live<Label> role_msg;
  Live<ItemIconWidget> itemIcon;
  FIELDS(base<ConsentWidget>(this), role_msg, itemIcon)
  void plain(Node& node);
};

// Lets the player propose marriage, with a ring from the bag:
//   if (auto window = WindowManager::open<ProposeRequestWindow>()) window->Set(teamId, teamName);
class ProposeRequestWindow : public WidgetWindow {
 public:
  ENUM(Type, Dropdown_Mother, Dropdown_Father);  // the player's role in the marriage

  // Confirms that the proposal was sent. Never shown, since ProposeResponseWidget does this.
  struct CompleteProposeWidget {
    Live<Node> root;
    Live<Button> bg, confirm, showList;
    Live<Label> message;
    FIELDS(root, bg, confirm, showList, message)
  };

  Live<Label> question;  // contains the name of the other player
  Live<Dropdown> dropdownRole;
  Live<Label> tmp_gold;
  Live<TabMenu> Tab_SortDesc;
  int itemEmptyCount = 1;  // minimum number of cells
  Live<SmartGrid> grid;
  Live<SellWidget> sellWidget;                       // holds the selected ring
  List<Live<Label>> weddingRingBuffWidgets = empty;  // bonuses of the ring, one per line
  Live<Label> txt_spouse_buff_val;
  Live<PriceWidget> price;
  Live<Button> sellBtn;  // opens the confirmation
  Live<ConfirmProposeWidget> confirmProposeWidget;
  CompleteProposeWidget proposeWidget;
  FIELDS(base<WidgetWindow>(this), question, dropdownRole, tmp_gold, Tab_SortDesc, itemEmptyCount, grid, sellWidget,
         weddingRingBuffWidgets, txt_spouse_buff_val, price, sellBtn, confirmProposeWidget, proposeWidget)
  void plain(Node& node);

  void Set(uint64_t teamId, const Text& teamName);  // the player who receives the proposal
  Ref<MaterialSchema> GetSelectedRing() const;
  static bool filterItem(const MaterialSchema& material);  // returns true for wedding rings
  int count() const;                                       // number of cells

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  void refreshInfos();
  void fillCell(int idx, ItemIconWidget& icon);
  void showBuffs();
  void pick(const Ref<MaterialSchema>& ring);
  void OnTryPropose();
  void propose();
  void gotoProposeList();

  uint64_t targetTeamId_ = 0;
  Text targetName_;
  List<Ref<MaterialSchema>> filtered_ = empty;  // the rings in the grid
  bool gridPosReset_ = false;
};

}  // namespace Kelvo
