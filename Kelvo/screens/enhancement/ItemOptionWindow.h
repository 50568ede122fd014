#pragma once
#include "Kelvo/screens/enhancement/ItemUpgradeWindow.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"

namespace Kelvo {

class ItemOptionWidget;
class SmartGrid;

// Puts abilities into an item's free slots, by stones that give one of a kind, and takes them out again.
class ItemOptionWindow : public ItemUpgradeWindow {
 public:
  List<Live<Canvas>> canvas_array = empty;  // effects over the screen
  Live<Label> itemName, tmp_maxOptionNum, optionStoneName;
  Live<ItemIconWidget> stoneIcon;  // a tap takes the choice back
  Live<ItemOptionWidget> ability;
  Live<SmartGrid> optionItems;  // the stones that the player has
  List<Live<Node>> resultEffs = empty;
  Live<Node> btnEff, stoneEff;                                      // seen one after the other
  float delayBtnEff = 0.5f, delayStoneEff = 1, delayPerOption = 1;  // seconds
  FIELDS(base<ItemUpgradeWindow>(this), canvas_array, itemName, tmp_maxOptionNum, optionStoneName, stoneIcon, ability,
         optionItems, resultEffs, btnEff, stoneEff, delayBtnEff, delayStoneEff, delayPerOption)
  static void plain(Node& node);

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
  Handle effect_;  // while it runs, the window stays as it is
};

}  // namespace Kelvo
