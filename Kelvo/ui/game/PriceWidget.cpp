#include "Kelvo/ui/game/PriceWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PriceWidget)

static TexturePath pictureOf(RewardType type) {
  static const Dict<RewardType, TexturePath> pictures = {
      {RewardType::Gold, TexturePath("Icon/Point_sprite/coin_nobg.png")},
      {RewardType::Crystal, TexturePath("Icon/Point_sprite/crystal_nobg.png")},
      {RewardType::Mileage, TexturePath("Icon/Point_sprite/mileage_nobg.png")},
      {RewardType::Topaz, TexturePath("Icon/Point_sprite/topaz_nobg.png")},
      {RewardType::WarpPoint, TexturePath("Icon/Point_sprite/warppoint_nobg.png")},
      {RewardType::ArenaPoint, TexturePath("Icon/Point_sprite/arena_nobg.png")},
      {RewardType::SkyLight, TexturePath("Icon/Point_sprite/skylight_nobg.png")},
  };
  return pictures.get(type);
}

// Its row decides how large the pictures are.
void PriceWidget::plain(Node& node) { node.get<PriceWidget>()->setIconNativeSize = false; }

// Pictures of materials stand at another height than those of points.
void PriceWidget::SaveInitValue() {
  if (!icon || std::exchange(isPosScaleInit_, true)) return;
  iconPosInit_ = icon->node().pos();
  iconScaleInit_ = icon->node().scale();
}

void PriceWidget::showIcon(Live<Image> image, const std::pair<TexturePath, TexturePath>& picture) const {
  if (!image) return;
  image->node().setActive(true);
  if (GUIHelper::setSprite(image, picture) && setIconNativeSize) image->setNativeSize();
}

void PriceWidget::showPoints(RewardType type) {
  for (auto& image : iconAdditionals) SceneHelper::setActive(image, false);
  showIcon(icon, {pictureOf(type), {}});
}

void PriceWidget::showMaterial(Live<Image> image, ItemType type) const {
  auto pictures = Data::table<ImgTable>();
  auto picture = pictures ? pictures->getFieldImg(format("price_{0}", type)) : TexturePath();
  auto item = Data::GetItemData(type);
  showIcon(image, picture.isNone() && item ? ItemDescTool::getIcon(*item) : std::pair(picture, TexturePath()));
}

void PriceWidget::SetIconByItemTypes(const List<ItemType>& itemTypes) {
  if (itemTypes.has(0)) showMaterial(icon, itemTypes[0]);
  for (int i = 0; i < iconAdditionals.size(); ++i) {
    if (itemTypes.has(i + 1))
      showMaterial(iconAdditionals[i], itemTypes[i + 1]);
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
  if (icon) {
    auto pos = icon->node().pos();
    icon->node().setPos({pos.x, isMaterial ? 0 : iconPosInit_.y, pos.z});
    if (!isMaterial) icon->node().setScale(iconScaleInit_);
  }
  GUIHelper::setLong(tmp_num, int64_t(price.price) * amount);
}

void PriceWidget::SetFree() {
  SceneHelper::setActive(icon, false);
  for (auto& image : iconAdditionals) SceneHelper::setActive(image, false);
  if (tmp_num) tmp_num->setText(LocalStringMgr::getString("points", "freecharge"));
}

}  // namespace Kelvo
