#pragma once
#include "Kelvo/screens/enhancement/ItemUpgradeWindow.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

namespace Kelvo {

class ItemOptionWidget;
class SmartGrid;

// Adds options to an item's free slots with stones, and removes options. The type of the stone decides which ability
// the option raises.
class ItemOptionWindow : public ItemUpgradeWindow {
 public:
  List<Live<Canvas>> canvas_array = empty;  // effects drawn above the main screen
  Live<Label> itemName, tmp_maxOptionNum, optionStoneName;
  Live<ItemIconWidget> stoneIcon;  // clicking it clears the selection
  Live<ItemOptionWidget> ability;
  Live<SmartGrid> optionItems;  // the player's stones
  List<Live<Node>> resultEffs = empty;
  Live<Node> btnEff, stoneEff;                                      // played one after the other
  float delayBtnEff = 0.5f, delayStoneEff = 1, delayPerOption = 1;  // seconds
  FIELDS(base<ItemUpgradeWindow>(this), canvas_array, itemName, tmp_maxOptionNum, optionStoneName, stoneIcon, ability,
         optionItems, resultEffs, btnEff, stoneEff, delayBtnEff, delayStoneEff, delayPerOption)
  void plain(Node& node);

  void removeOption(int slot, int optionId);

  bool closeOthers() const override { return false; }
  void OnBtn() override;
  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  void onDisable() override;

 private:
  List<Ref<MaterialSchema>> findStones() const;
  void choose(ItemType stone);
  void ClearEffect();
  void showChoice();
  void showTutorial();
  Handle onAdded(const AddOptionToItem& request, AddOptionToItem::Result& reply);
  Routine Eff(int newOptionSlot, int newOption);

  ItemType targetStoneType_{};
  Handle effect_;  // while it runs, the window isn't redrawn
};

}  // namespace Kelvo
