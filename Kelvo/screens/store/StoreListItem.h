#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

class ItemIconWidget;
class PriceWidget;

// Offer of a store, as a cell of a list.
class StoreListItem : public WidgetBase {
 public:
  Live<Label> tmp_name, tmp_desc, tmp_amount;
  Live<Label> tmp_extraDesc;  // for the shop that shows it
  Live<ItemIconWidget> itemIcon;
  Live<Image> img;  // in place of the icon
  Live<PriceWidget> price, price2;
  Live<Node> purchasedObj;  // with the text below it: how often one may buy it, or why not
  Live<Label> tmp_purchase;
  Live<Node> periodRemain;
  Live<Label> tmp_periodRemain, tmp_resetRemain;  // until the sale ends, and until the limit begins anew
  Live<Node> selected, iconPeriod, craftAlreadyLearned, iconCraftRecipe;
  Colour colorConsumtionCraftRecipe{1, 0.4f, 0.6f, 1}, colorDefault{0.4f, 0.4f, 0.4f, 1};  // of names
  FIELDS(tmp_name, tmp_desc, tmp_amount, tmp_extraDesc, itemIcon, img, price, price2, purchasedObj, tmp_purchase,
         periodRemain, tmp_periodRemain, tmp_resetRemain, selected, iconPeriod, craftAlreadyLearned, iconCraftRecipe,
         colorConsumtionCraftRecipe, colorDefault)
  static void plain(Node& node);

  Callback<Ptr<const StoreData>> callback;  // a press
  const Ptr<const StoreData>& data() const { return data_; }
  void Set(Ptr<const StoreData> data, bool isselected);
  // Shops tell all their cells: for (auto& cell : node().getBelow<StoreListItem>(false)) cell->onSelectedMsg(data);
  void onSelectedMsg(Ptr<const StoreData> data);

  // How often one may still buy it. The long form says who is counted.
  static Text getBuyableString(const StoreData& entry, bool shortForm);
  static Text getRemainTimeString(const DateOffset& time);  // in its largest unit
  static USec endOfSale(const StoreData& entry);
  static Text getPeriodTimeString(const StoreData& entry);  // until the sale ends; empty when it doesn't
  static Text getResetTimeString(const StoreData& entry);   // until its limit begins anew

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
  bool isLearned_ = false;        // the recipe that it sells
  bool resetable_ = false;        // its limit is reached, and will begin anew
  float resetInfoCheckTime_ = 0;  // seconds until it looks for that
};

}  // namespace Kelvo
