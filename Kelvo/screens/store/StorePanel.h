#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace Kelvo {

class SmartGrid;

// A list of goods, of any store:
//
//   panel->onPicked.add(*this, &GuildStoreWindow::ask);  // once
//   panel->Set(Data::table<StoreTable>()->findGuildStore(level));
class StorePanel : public WidgetBase {
 public:
  using Goods = List<Ptr<const StoreData>>;
  Live<SmartGrid> grid;
  FIELDS(grid)

  Event<Ptr<const StoreData>> onPicked;
  void Set(const Goods& goods);                           // keeps the scroll position
  static Goods GetStoreItemList(StoreMenuCategory menu);  // what the game's own store currently sells in this menu

  void DoInvalidate() override;
};

}  // namespace Kelvo
