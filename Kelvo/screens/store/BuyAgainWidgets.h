#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class ItemGradeWidget;
class PriceWidget;

// Buys the same item again.
class StoreRebuyWidget : public Component {
 public:
  Live<Label> storeName;
  Live<Button> Btn_Confirm, Btn_Confirm2;
  Live<PriceWidget> price, price2;
  FIELDS(storeName, Btn_Confirm, price, Btn_Confirm2, price2)
  void plain(Node& node);

  void Set(const StoreData& storeData);
  void onWake() override;

 private:
  void buy(int priceIdx);
  Ptr<const StoreData> storeData_;
};

// Combines more items of the same grade.
class StoreRecombineWidget : public Component {
 public:
  // Implemented by the window that has combined the items.
  struct IRecombineWidget {
    virtual ~IRecombineWidget() = default;
    virtual GradeType GetGrade() = 0;
    virtual int GetCombineableCount() = 0;  // how many more combinations are possible
    virtual void DoRecombine() = 0;
  };
  Live<ItemGradeWidget> grade;
  Live<Label> remainCount;
  Live<Button> Btn_Confirm;
  FIELDS(grade, remainCount, Btn_Confirm)
  void plain(Node& node);

  void Set(Live<IRecombineWidget> recombineWidget);
  void onWake() override;

 private:
  Live<IRecombineWidget> recombineWidget_;
};

}  // namespace Kelvo
