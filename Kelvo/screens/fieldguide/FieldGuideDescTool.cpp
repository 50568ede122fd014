/*
 * Turns data of the field guide into what its screen shows, namely texts and icons, and books
 * received rewards. A failed lookup gives empty icon paths or leaves the image as it was.
 */
#include "Kelvo/screens/fieldguide/FieldGuideDescTool.h"

#include "engine/ui/Image.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/ui/game/IconManager.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace Kelvo::FieldGuideDescTool {

Text BuildName(int id) { return LocalStringMgr::getString("fieldguidenames", std::to_string(id)); }
Text BuildTypeName(FieldGuideType type) { return LocalStringMgr::getString("fieldguidetypes", toText(type)); }

// The type decides how the target is read: as an item type for Acquisition, as a race for Hunt. A
// monster fills only the first path.
std::pair<TexturePath, TexturePath> getIconTex(FieldGuideType type, const FieldGuideThumbnail& target) {
  if (type == FieldGuideType::Acquisition) {
    auto item = Data::GetItemData(target.getItemType());
    if (item) return ItemDescTool::getIcon(*item);
  } else if (type == FieldGuideType::Hunt) {
    auto monster = Data::GetChrData(RaceType(target.tid));
    if (monster) return {monster->model().chricon, {}};
  }
  return {};
}

void applyRewardInfo(Live<Image> image, const FieldGuideReward& reward) {
  if (!image) return;
  if (reward.isPointType) {
    RewardType points;
    if (reward.TryGetPointType(points)) ItemIconWidget::SetPoint(points, image);
  } else if (auto item = Data::GetItemData(reward.GetItemType())) {
    IconManager::setIcon(image, *item);
  }
}

void receive(const Ref<RewardInfo>& reward, bool isInMailbox) {
  // Goods sent to the mailbox aren't applied to the session here; only the mail status is
  // refreshed.
  if (isInMailbox)
    MailStock::refreshMailStatus();
  else
    Session::applyReward(reward);
}

}  // namespace Kelvo::FieldGuideDescTool
