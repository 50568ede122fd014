#pragma once
#include "Kelvo/screens/enhancement/ItemUpgradeWindow.h"
#include "Kelvo/screens/enhancement/picking/MaterialSelectGrid.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

namespace Kelvo {

class ItemAbilityWidget;
class TabMenu;
namespace Strengthening {
struct Attempt;
}

// Makes one item stronger, a level with each stone. It may fail, and from some level on the item may break.
class ItemStrengthenWindow : public ItemUpgradeWindow, public MaterialSelectGrid::Handler {
 public:
  List<Live<Canvas>> canvas_array = empty;  // effects over the screen
  Live<Label> tmp_name, tmp_before, tmp_after, tmp_successRate, tmp_damageRate;
  Live<ItemAbilityWidget> abilBefore, abilAfter;
  Live<MaterialSelectGrid> selectGrid, guardGrid;  // stones, and those that keep the item from breaking
  Live<ItemIconWidget> durabledownGuardItem;       // the one that is chosen
  Live<Label> tmp_durabledownGuardItem;
  Live<TabMenu> tabShortMode;  // shows results here, without the film
  Live<Node> successEff, failEff, damagedEff, btnSuccess, btnDamaged;
  Live<Label> tmp_success, tmp_fail, tmp_damaged;
  bool closeWithWindow = false;        // with a press on a result
  float delayForDestroyEffect = 1.5f;  // seconds for which one still sees the item that broke
  FIELDS(base<ItemUpgradeWindow>(this), canvas_array, tmp_name, tmp_before, tmp_after, tmp_successRate, tmp_damageRate,
         abilBefore, abilAfter, selectGrid, guardGrid, durabledownGuardItem, tmp_durabledownGuardItem, tabShortMode,
         successEff, failEff, damagedEff, btnSuccess, btnDamaged, tmp_success, tmp_fail, tmp_damaged, closeWithWindow,
         delayForDestroyEffect)
  static void plain(Node& node);

  ItemType GetStrengthenStoneType() const { return selectGrid->GetSelected(); }
  ItemType GetGuardStoneType() const { return guardGrid->GetSelected(); }

  bool closeOthers() const override { return false; }
  void onChanged() override;
  void OnBtn() override;
  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  Strengthening::Attempt attempt() const;
  void showTutorial();
  void showResult(Live<Node> result);  // none for no result
  void SendRequest();
  Handle onReply(const StrengthenItem& request, StrengthenItem::Result& reply);
  void shortResult(StrengthenItem::EResult success, int before, const ItemSchema& after, ItemType guardType);
  void onClickBlock();

  int64_t destroyAfterTick_ = 0;  // from then on an item that broke isn't seen
};

}  // namespace Kelvo
