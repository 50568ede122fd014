#pragma once
#include "engine/assets/Asset.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class MonsterClassWidget;
class SmartGrid;

// Shows whether the player's character can wear an item. A press lists all classes.
class ItemAvailableClassesWidget : public WidgetBase {
 public:
  Live<Label> available;
  Asset<Sprite> spriteBtnBgAvailable, spriteBtnBgNotAvailable;
  FIELDS(available, spriteBtnBgAvailable, spriteBtnBgNotAvailable)
  void plain(Node& node);

  using WidgetBase::Show;
  void Show(Ptr<const ItemData> item, bool isTooltip);  // hides the widget for items that can't be worn
  void OnClick();

  void onWake() override;

 private:
  Ptr<const ItemData> itemData_;
  bool isTooltip_ = false;
};

class ItemAvailableClassesDetailElem : public Component {
 public:
  Live<MonsterClassWidget> classWidget;
  Live<Label> tmp_available;
  FIELDS(classWidget, tmp_available)
  void Set(const RaceType& race, bool available);
};

// The list of classes. The only instance moves to the badge that opens it.
class ItemAvailableClassesDetailWindow : public Component {
 public:
  static inline Live<ItemAvailableClassesDetailWindow> instance;
  Live<SmartGrid> smartGrid;
  FIELDS(smartGrid)
  void plain(Node& node);

  static void Show(Node& parent, const ItemData& item, bool isTooltip);
  void DoShow(const ItemData& item);

 private:
  void placeAt(const Node& badge, bool isTooltip);
};

}  // namespace Kelvo
