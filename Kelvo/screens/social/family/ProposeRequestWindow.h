#pragma once
#include "Kelvo/screens/social/family/ConsentWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class ItemIconWidget;
class SellWidget;
class SmartGrid;
class TabMenu;

// Asks once more, and wants three lines ticked.
class ConfirmProposeWidget : public ConsentWidget {
 public:
  Live<Label> role_msg;
  Live<ItemIconWidget> itemIcon;
  FIELDS(base<ConsentWidget>(this), role_msg, itemIcon)
  static void plain(Node& node);
};

// Proposes to somebody, with a ring from the bag:
//   if (auto window = WindowManager::open<ProposeRequestWindow>()) window->Set(teamId, teamName);
class ProposeRequestWindow : public WidgetWindow {
 public:
  ENUM(Type, Dropdown_Mother, Dropdown_Father);  // what the player will be

  // Tells that it is done. Nobody shows it, since ProposeResponseWidget does.
  struct CompleteProposeWidget {
    Live<Node> root;
    Live<Button> bg, confirm, showList;
    Live<Label> message;
    FIELDS(root, bg, confirm, showList, message)
  };

  Live<Label> question;  // names whom he asks
  Live<Dropdown> dropdownRole;
  Live<Label> tmp_gold;
  Live<TabMenu> Tab_SortDesc;
  int itemEmptyCount = 1;  // cells at least
  Live<SmartGrid> grid;
  Live<SellWidget> sellWidget;                       // holds the ring that is picked
  List<Live<Label>> weddingRingBuffWidgets = empty;  // what it gives, a line each
  Live<Label> txt_spouse_buff_val;
  Live<PriceWidget> price;
  Live<Button> sellBtn;  // proposes
  Live<ConfirmProposeWidget> confirmProposeWidget;
  CompleteProposeWidget proposeWidget;
  FIELDS(base<WidgetWindow>(this), question, dropdownRole, tmp_gold, Tab_SortDesc, itemEmptyCount, grid, sellWidget,
         weddingRingBuffWidgets, txt_spouse_buff_val, price, sellBtn, confirmProposeWidget, proposeWidget)
  static void plain(Node& node);

  void Set(uint64_t teamId, const Text& teamName);  // to whom
  Ref<MaterialSchema> GetSelectedRing() const;
  static bool filterItem(const MaterialSchema& material);  // takes wedding rings
  int count() const;                                       // of cells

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
