/*
 * Shows a price as a number next to the picture of what is paid: points, or one or more materials.
 * The Set variants first choose the pictures, through showPoints or SetIconByItemTypes, and then
 * write the number. One widget can switch between kinds of price, so store prices restore the
 * icon's position and scale that were saved earlier. Layout works apart from this and places a
 * word and a number within the width of its node.
 */
#include "Kelvo/ui/game/PriceWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PriceWidget, PriceWidgetText)

// The row that contains it sets the size of the icons.
void PriceWidget::plain(Node& node) { node.get<PriceWidget>()->setIconNativeSize = false; }

// Saves the icon's position for points; icons of materials are placed at another height.
void PriceWidget::SaveInitValue() {
  // The flag is set only once an icon exists, so a call without one does not block a later save.
  // After that, a moved icon cannot overwrite the saved values.
  if (!icon || std::exchange(isPosScaleInit_, true)) return;
  iconPosInit_ = icon->node().pos();
  iconScaleInit_ = icon->node().scale();
}

static void showIcon(Live<Image> image, bool setNativeSize, const std::pair<TexturePath, TexturePath>& picture) {
  if (!image) return;
  image->node().setActive(true);
  if (GUIHelper::setSprite(image, picture) && setNativeSize) image->setNativeSize();
}

void PriceWidget::SetIconLocalPosY(float y) {
  if (!icon) return;
  auto pos = icon->node().pos();
  icon->node().setPos({pos.x, y, pos.z});
}

void PriceWidget::showPoints(RewardType type) {
  for (auto& image : iconAdditionals) SceneHelper::setActive(image, false);
  showIcon(icon, setIconNativeSize, {ItemIconWidget::getPointRewardIconPath(type, false), {}});
}

void PriceWidget::DoSetIconByItemType(Live<Image> image, bool setNativeSize, ItemType type) {
  auto pictures = Data::table<ImgTable>();
  auto picture = pictures ? pictures->getFieldImg(format("price_{0}", type)) : TexturePath();
  auto item = Data::GetItemData(type);
  showIcon(image, setNativeSize,
           picture.isAbsent() && item ? ItemDescTool::getIcon(*item) : std::pair(picture, TexturePath()));
}

void PriceWidget::SetIconByItemTypes(const List<ItemType>& itemTypes) {
  if (itemTypes.has(0)) DoSetIconByItemType(icon, setIconNativeSize, itemTypes[0]);
  // Slot i shows material i + 1, as the main icon has material 0: three materials fill the icon
  // and slots 0 and 1. Further slots are hidden, so none keeps a picture from an earlier price.
  for (int i = 0; i < iconAdditionals.size(); ++i) {
    if (itemTypes.has(i + 1))
      DoSetIconByItemType(iconAdditionals[i], setIconNativeSize, itemTypes[i + 1]);
    else
      SceneHelper::setActive(iconAdditionals[i], false);
  }
}

void PriceWidget::Set(RewardType priceType, int64_t price) {
  showPoints(priceType);
  GUIHelper::setLong(tmp_num, price);
}

void PriceWidget::Set(const PriceInfo& price, int amount) { Set(price.type, price.point * amount); }

void PriceWidget::Set(const StorePriceInfo& price, int amount) {
  SaveInitValue();
  bool isMaterial = price.paymentType == RewardType::Material;
  if (isMaterial)
    SetIconByItemTypes(price.materialItemTypes);
  else
    showPoints(price.paymentType);
  // An earlier material price may have moved the icon to 0, so points have to put the saved height
  // back.
  SetIconLocalPosY(isMaterial ? 0 : iconPosInit_.y);
  if (icon && !isMaterial) icon->node().setScale(iconScaleInit_);
  // Widened before multiplying: 50000 times 50000 is 2500000000, too large for a 32-bit int.
  GUIHelper::setLong(tmp_num, int64_t(price.price) * amount);
}

void PriceWidget::SetStorePrice(const StoreData& entry, int priceIdx, int amount) {
  Set(entry.GetPrice(priceIdx), amount);
}

void PriceWidget::Set(ItemType ticketType, int price) {
  SetIconByItemTypes({ticketType});
  SceneHelper::setActive(tmp_num, price > 1);
  GUIHelper::setInt(tmp_num, price);
}

void PriceWidget::SetHas(ItemType ticketType, int price) {
  SetIconByItemTypes({ticketType});
  // Set with a price of 1 may have hidden the label.
  SceneHelper::setActive(tmp_num, true);
  auto team = Session::getTeamInfo();
  auto owned = team ? team->inventory->countMaterial(ticketType) : 0;
  // Owning 2 of 5 shows a coloured 2 before "/5"; with 5 or more, both numbers are plain. Without
  // a team, the count is 0.
  if (tmp_num) tmp_num->setText(format(owned < price ? "<color=#cc3300>{0}</color>/{1}" : "{0}/{1}", owned, price));
}

void PriceWidget::SetFree() {
  SceneHelper::setActive(icon, false);
  for (auto& image : iconAdditionals) SceneHelper::setActive(image, false);
  if (tmp_num) tmp_num->setText(LocalStringMgr::getString("points", "freecharge"));
}

void PriceWidgetText::Layout() {
  // Positions are centres, measured from the middle of the node. With a width of 200, a word of
  // 40, a number of 60 and a gap of 5, Right puts the number at 100 - 30 = 70 and the word at 100
  // - 60 - 5 - 20 = 15; Left puts the word at -80 and the number at -25.
  float half = Rect::of(node()).size().x / 2, word = icontext->rect().size().x, number = tmp_num->preferredWidth();
  auto gap = float(space), left = -half;
  auto put = [](Label& label, float x) { label.rect().setAnchoredPos({x, label.rect().anchoredPos().y}); };
  if (align == Align::Right) {
    put(*icontext, half - number - gap - word / 2);
    return put(*tmp_num, half - number / 2);
  }
  bool isCentred = align == Align::Center;
  if (isCentred) left = -(word + number + gap) / 2;
  put(*icontext, left + word / 2 - (isCentred ? gap / 2 : 0));
  put(*tmp_num, left + word + gap + number / 2);
}

}  // namespace Kelvo
