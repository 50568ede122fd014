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

// Strengthens an item by one level per stone. An attempt may fail, and from a certain level on, the item may break.
class ItemStrengthenWindow : public ItemUpgradeWindow, public MaterialSelectGrid::Handler {
 public:
  List<Live<Canvas>> canvas_array = empty;  // effects drawn above the main screen
  Live<Label> tmp_name, tmp_before, tmp_after, tmp_successRate, tmp_damageRate;
  Live<ItemAbilityWidget> abilBefore, abilAfter;
  Live<MaterialSelectGrid> selectGrid, guardGrid;  // stones, and guards that keep the item from breaking
  Live<ItemIconWidget> durabledownGuardItem;       // the selected guard
  Live<Label> tmp_durabledownGuardItem;
  Live<TabMenu> tabShortMode;  // shows results in this window, without the animation
  Live<Node> successEff, failEff, damagedEff, btnSuccess, btnDamaged;
  Live<Label> tmp_success, tmp_fail, tmp_damaged;
  bool closeWithWindow = false;        // if true, a click on a result also closes the window
  float delayForDestroyEffect = 1.5f;  // seconds for which a broken item stays visible
  FIELDS(base<ItemUpgradeWindow>(this), canvas_array, tmp_name, tmp_before, tmp_after, tmp_successRate, tmp_damageRate,
         abilBefore, abilAfter, selectGrid, guardGrid, durabledownGuardItem, tmp_durabledownGuardItem, tabShortMode,
         successEff, failEff, damagedEff, btnSuccess, btnDamaged, tmp_success, tmp_fail, tmp_damaged, closeWithWindow,
         delayForDestroyEffect)
  void plain(Node& node);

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
  void showResult(Live<Node> result);  // null hides all results
  void SendRequest();
  Handle onReply(const StrengthenItem& request, StrengthenItem::Result& reply);
  void shortResult(StrengthenItem::EResult success, int before, const ItemSchema& after, ItemType guardType);
  void onClickBlock();

  int64_t destroyAfterTick_ = 0;  // tick from which on a broken item is hidden
};

}  // namespace Kelvo
