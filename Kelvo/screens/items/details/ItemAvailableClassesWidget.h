#pragma once
#include "engine/assets/Asset.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class MonsterClassWidget;
class SmartGrid;

// Tells whether the signed-in character can wear something. A press lists all classes.
class ItemAvailableClassesWidget : public WidgetBase {
 public:
  Live<Label> available;
  Asset<Sprite> spriteBtnBgAvailable, spriteBtnBgNotAvailable;
  FIELDS(available, spriteBtnBgAvailable, spriteBtnBgNotAvailable)
  static void plain(Node& node);

  using WidgetBase::Show;
  void Show(Ptr<const ItemData> item, bool isTooltip);  // hides it for what isn't worn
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

// The list of classes. There is one, which comes to whatever asks for it.
class ItemAvailableClassesDetailWindow : public Component {
 public:
  static inline Live<ItemAvailableClassesDetailWindow> instance;
  Live<SmartGrid> smartGrid;
  FIELDS(smartGrid)
  static void plain(Node& node);

  static void Show(Node& parent, const ItemData& item, bool isTooltip);
  void DoShow(const ItemData& item);

 private:
  void placeAt(const Node& badge, bool isTooltip);
};

}  // namespace Kelvo
