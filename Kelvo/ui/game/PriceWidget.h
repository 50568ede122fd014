#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace Kelvo {

// A price with the icon of its currency, or of the materials that it requires.
class PriceWidget : public WidgetBase {
 public:
  Live<Image> icon;
  List<Live<Image>> iconAdditionals = empty;  // for the second and further materials
  Live<Label> tmp_num;
  bool setIconNativeSize = true;
  FIELDS(icon, iconAdditionals, tmp_num, setIconNativeSize)
  void plain(Node& node);

  void Set(RewardType priceType, int64_t price);
  void Set(const PriceInfo& price, int amount);
  void Set(const StorePriceInfo& price, int amount);
  void Set(ItemType ticketType, int price);                              // hides a price of 1
  void SetHas(ItemType ticketType, int price);                           // also shows how many the character has
  void SetStorePrice(const StoreData& entry, int priceIdx, int amount);  // priceIdx 0 is the first price
  void SetFree();                                                        // shows the text for "free"

  // Set only the icons, not the number.
  void SetIconByItemTypes(const List<ItemType>& itemTypes);
  static void DoSetIconByItemType(Live<Image> image, bool setNativeSize, ItemType type);
  void SetIconLocalPosY(float y);

  void onWake() override { SaveInitValue(); }

 private:
  void showPoints(RewardType type);
  void SaveInitValue();
  Vector3 iconPosInit_, iconScaleInit_;
  bool isPosScaleInit_ = false;
};

// A price with the name of its currency. Layout() places both side by side.
class PriceWidgetText : public Component {
 public:
  ENUM(Align, Left, Center, Right);
  Live<Label> icontext, tmp_num;
  int space = 5;
  Align align = Align::Center;
  FIELDS(icontext, tmp_num, space, align)

  void Layout();
};

}  // namespace Kelvo
