/*
 * Fills the entries of a reward list: an icon for things, an icon with an amount for points, and a
 * line of text for monsters. The item setters all end at one ItemIconWidget and do nothing while
 * that field is empty. The setter for a RewardItem chooses by the entry's type and passes items,
 * pets and vehicles on to its siblings. The plain functions build the nodes and connect them to
 * the fields that the setters use.
 */
#include "Kelvo/ui/game/RewardWidgets.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LevelText.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(RewardWidget_Item, RewardWidget_Point, RewardWidget_Monster)

// Only an icon. Screens that show labels beside it have their own templates.
void RewardWidget_Item::plain(Node& node) {
  node.add<FitContent>();
  auto& icon = addPlain<ItemIconWidget>(node, "icon");
  icon.node().rect()->fill();
  // The local variable hides the field of the same name, so the field is set through the node's
  // component.
  node.get<RewardWidget_Item>()->icon = icon;
  // The setters use icon alone, so they work without these labels.
  skipPlainFields(node, {"tmp_labelName", "tmp_labelDesc"});
}

void RewardWidget_Item::Set(const Ref<ItemSchema>& item, int count) {
  if (!icon) return;
  // Above 1, just the type and the number reach the icon. A null item, or a count of 1 or less,
  // passes the record itself on.
  if (item && count > 1)
    icon->Set(item->itemType(), count);
  else
    icon->Set(item);
}
void RewardWidget_Item::Set(const Ref<MaterialSchema>& material) {
  if (icon) icon->Set(material);
}
void RewardWidget_Item::Set(const Ref<PetSchema>& pet) {
  if (icon) icon->Set(pet);
}
void RewardWidget_Item::Set(const Ref<VehicleSchema>& vehicle) {
  if (icon) icon->Set(vehicle);
}
void RewardWidget_Item::Set(ItemType itemType, int min, int max) {
  // A range of 3 to 3 passes 3, while 3 to 5 passes 0, as the icon takes a single number.
  if (icon) icon->Set(itemType, min == max ? min : 0, false);
}

void RewardWidget_Item::Set(const TexturePath& picture) {
  if (icon) icon->Set(picture, 0);
}

// With noCount, the amounts of points and items become 0. Pets, vehicles and groups pass no amount
// from the entry, so it makes no difference to them.
void RewardWidget_Item::Set(const RewardItem& item, bool noCount) {
  if (!icon) return;
  switch (item.type) {
    case RewardItemType::Crystal:
    case RewardItemType::WarpPoint:
    case RewardItemType::ArenaPoint:
    case RewardItemType::Topaz:
    case RewardItemType::Mileage:
    case RewardItemType::SkyLight:
      return icon->Set(ItemIconWidget::getPointRewardIconPath(RewardTypeUtil::Convert(item.type)),
                       noCount ? 0 : item.min);
    case RewardItemType::Item:
      return Set(item.itemType, noCount ? 0 : item.min, noCount ? 0 : item.max);
    case RewardItemType::Pet:
      // The setter wants a record, so a temporary one is made that carries the pet's id, with
      // zeros for the rest.
      return Set(make<PetSchema>(0, 0, item.petId));
    case RewardItemType::Vehicle:
      return Set(make<VehicleSchema>(0, 0, item.vehicleId));
    case RewardItemType::ItemGroupQuest:
      return showGroup(item);
    default:
      break;
  }
  // Types without a case of their own use the picture listed for their group. If the table or the
  // picture is missing, the icon is cleared, so a reused widget doesn't keep the picture of its
  // former entry.
  auto pictures = Data::table<ImgTable>();
  auto picture = pictures ? pictures->getFieldImg(item.group) : TexturePath();
  if (picture.isAbsent()) return icon->Clear();
  icon->SetCustom(ItemType::None, picture);
}

// Shows a single item of the group, which stands for all that the character may get.
void RewardWidget_Item::showGroup(const RewardItem& item) {
  // The query keeps to the race of the session's character. The last item found represents the
  // group, and an empty result clears the icon.
  auto items = Data::table<ItemTable>()->getItemsByGroupAndRace(item.group, Session::raceType());
  if (items.isEmpty())
    icon->Clear();
  else
    icon->Set(items.last()->id, 0, false);
  icon->SetStrengthen(item.strengthen);
  icon->SetTier(item.tier);
}

// Looks like an item's icon, with the amount at the lower edge of the picture.
void RewardWidget_Point::plain(Node& node) {
  using PlainParts::stretch;
  PlainParts::addBackground(node, look.field);
  node.add<FitContent>();
  icon = PlainParts::addPicture(node, "icon", {}, {}, {0, 0, 0, 0});
  // The corners are fractions of the widget, counted from the bottom left. The icon covers 20% to
  // 92% of the height and the amount 2% to 30%, so they overlap by 10%.
  stretch(icon->node(), {0.14f, 0.2f}, {0.86f, 0.92f});
  tmp_labelAmt = PlainParts::addText(node, "amount", {}, {}, look.small);
  tmp_labelAmt->side = TextSide::Right;
  PlainParts::shrinkToFit(*tmp_labelAmt);
  stretch(tmp_labelAmt->node(), {0.04f, 0.02f}, {0.96f, 0.3f});
  auto& received = PlainParts::addText(node, "received", {}, {}, look.large);
  received.setText("✓");
  stretch(received.node(), {0, 0}, {1, 1});
  received.node().setActive(false);
  // The local label has the same name, so this-> is needed to reach the field.
  this->received = received.node();
}

void RewardWidget_Point::Set(int64_t min, int64_t max) {
  if (min == max)
    GUIHelper::setLong(tmp_labelAmt, min);
  else
    GUIHelper::setRange(tmp_labelAmt, min, max);
  // Each call hides the check mark again, so code that marks a reward as received must do that
  // after Set.
  SceneHelper::setActive(received, false);
}

void RewardWidget_Monster::Set(const MonsterInfo& monster) {
  if (tmp_labelName)
    tmp_labelName->setText(format("{0} {1}", levelText(monster.level), MonsterDescTool::BuildName(monster.raceType)));
  SceneHelper::setActive(tmp_labelClassType, true);
}

}  // namespace Kelvo
