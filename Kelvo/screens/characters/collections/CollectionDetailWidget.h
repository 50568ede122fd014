#pragma once
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace Kelvo {

class CollectionImprintWidget;
class SmartGrid;

// Details of a collection: its abilities, its slots, and the button that completes it.
class CollectionDetailWidget : public WidgetBase {
 public:
  Live<Label> tmp_title, tmp_price;
  Live<SmartGrid> abilityGrid, matGrid;
  Live<Button> Btn_Complete;
  Live<CollectionImprintWidget> imprintWidget;  // covers this widget while the player fills a slot
  FIELDS(tmp_title, tmp_price, abilityGrid, matGrid, Btn_Complete, imprintWidget)
  void plain(Node& node);

  void Set(Ptr<const CollectionData> collection);  // null keeps the current collection
  void OnImprint(int matIdx);
  void OnComplete();

  void DoInvalidate() override;
  void onWake() override;

 private:
  Ref<AsyncOp> onCompleted(Ptr<const CollectionData> collection);
  Routine obtaining();
  Ptr<const CollectionData> collection_;
  TestClick cheatClick_{3, 1};
};

}  // namespace Kelvo
