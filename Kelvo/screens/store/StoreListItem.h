#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

class ItemIconWidget;
class PriceWidget;

// List cell with an item of a store.
class StoreListItem : public WidgetBase {
 public:
  Live<Label> tmp_name, tmp_desc, tmp_amount;
  Live<Label> tmp_extraDesc;  // written by the shop window
  Live<ItemIconWidget> itemIcon;
  Live<Image> img;  // used if there is no itemIcon
  Live<PriceWidget> price, price2;
  Live<Node> purchasedObj;  // contains tmp_purchase, which says how many can still be bought, or why none
  Live<Label> tmp_purchase;
  Live<Node> periodRemain;
  Live<Label> tmp_periodRemain, tmp_resetRemain;  // time until the sale ends, and until the limit is reset
  Live<Node> selected, iconPeriod, craftAlreadyLearned, iconCraftRecipe;
  Colour colorConsumtionCraftRecipe{1, 0.4f, 0.6f, 1}, colorDefault{0.4f, 0.4f, 0.4f, 1};  // colours of the name
  FIELDS(tmp_name, tmp_desc, tmp_amount, tmp_extraDesc, itemIcon, img, price, price2, purchasedObj, tmp_purchase,
         periodRemain, tmp_periodRemain, tmp_resetRemain, selected, iconPeriod, craftAlreadyLearned, iconCraftRecipe,
         colorConsumtionCraftRecipe, colorDefault)
  void plain(Node& node);

  Callback<Ptr<const StoreData>> callback;  // called when the item is clicked
  const Ptr<const StoreData>& data() const { return data_; }
  void Set(Ptr<const StoreData> data, bool isselected);
  // Marks the cell if it shows `data`. Shops call this for all cells:
  //   for (auto& cell : node().getBelow<StoreListItem>(false)) cell->onSelectedMsg(data);
  void onSelectedMsg(Ptr<const StoreData> data);

  // Returns how many can still be bought. The long form adds whether the limit applies to the account or to the
  // character.
  static Text getBuyableString(const StoreData& entry, bool shortForm);
  static Text getRemainTimeString(const DateOffset& time);  // only in the largest unit
  static USec endOfSale(const StoreData& entry);
  static Text getPeriodTimeString(const StoreData& entry);  // time until the sale ends; empty if it doesn't end
  static Text getResetTimeString(const StoreData& entry);   // time until the limit is reset

  void DoInvalidate() override;
  void onWake() override;
  void onFrame() override;

 private:
  void OnSelect();
  void InvalidateEffect();
  void showPicture();
  void showLimit();
  Ptr<const StoreData> data_;
  ResourcePath effectPath_;
  Live<Node> effect_;
  Live<Button> btn_;
  bool isLearned_ = false;        // whether the character knows the recipe for sale
  bool resetable_ = false;        // whether the limit is reached, but will be reset
  float resetInfoCheckTime_ = 0;  // seconds until the next check for a reset
};

}  // namespace Kelvo
