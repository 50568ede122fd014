#pragma once
#include "Kelvo/screens/enhancement/Combining.h"
#include "Kelvo/screens/enhancement/picking/ItemSelectWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/items/CraftMessages.h"

namespace KelvoBattleLib {
struct ItemCombineData;
}

namespace Kelvo {

class PriceWidget;
class TabMenuGroupWidget;

// Combines materials for a chance of a better one. Every two materials make one attempt.
class ItemCombineWindow : public WidgetWindow, public ItemSelectWidget::Handler<MaterialSchema> {
 public:
  CombineMaterials materials;
  Live<TabMenuGroupWidget> tabs;  // one tab per recipe
  Live<ItemSelectWidget> itemSelect;
  Live<SmartGrid> selectedMaterialGrid;
  Live<ItemIconWidget> boostItem, targetIcon;
  Live<Label> boostItemNum, probability, combineCount;
  Live<PriceWidget> priceWidget;
  Live<Button> btnConfirm, Btn_AutoSelect;
  Live<Node> failedRoot, resultRoot, multiResultObj;  // result cards: failure, one attempt, several attempts
  Live<Button> Btn_CloseFailed, Btn_CloseResult;
  Live<ItemIconWidget> result;
  Live<Label> resultName;
  Live<GridLayout> multiResultGrid;
  Live<Node> successEff, itemCombineEff;
  Live<Image> itemCombineTouchBlock;  // blocks all input while the effect plays
  float combineEffDuration = 3.1f;    // a click ends the effect earlier
  bool closeWithWindow = false;       // if true, a click on successEff also closes the window
  FIELDS(base<WidgetWindow>(this), named("MatCountForTry", materials.MatCountForTry),
         named("MaxTryCount", materials.MaxTryCount), named("MaxMaterialType", materials.MaxMaterialType), tabs,
         itemSelect, selectedMaterialGrid, boostItem, targetIcon, boostItemNum, probability, combineCount, priceWidget,
         btnConfirm, Btn_AutoSelect, failedRoot, resultRoot, multiResultObj, Btn_CloseFailed, Btn_CloseResult, result,
         resultName, multiResultGrid, successEff, itemCombineEff, itemCombineTouchBlock, combineEffDuration,
         closeWithWindow)
  void plain(Node& node);

  int filter(const Ref<MaterialSchema>& stack) override;
  void onSelected(const Ref<MaterialSchema>& stack) override;
  bool isSelectedOnlyOne(const Ref<MaterialSchema>& stack) override { return stack->num == 1; }

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  void onDisable() override;

 private:
  void OnTabSelected(const ItemCombineData& recipe);
  void offerMaterials();
  void fillSelected(int idx, ItemIconWidget& icon);
  void OnAutoSelect();
  void OnBoostClicked();
  void OnConfirm();
  void OnCloseBtn();
  void onClickBlock();
  void removeUsedUp();
  void endEffect();
  Routine CoOnConfirm();
  void onReply(const CombineItem& request, int tries, CombineItem::Result& reply);
  void shortResult(const Ref<RewardInfo>& reward, bool multiple);

  Ptr<const ItemCombineData> selected_;  // the selected recipe
  bool useBoost_ = false;                // switched off when the player has no boost items left
  bool isRequesting_ = false;            // true from the click until the reply
};

}  // namespace Kelvo
