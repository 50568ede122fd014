/*
 * Turns the JSON attached to a mail into a RewardInfo. The mail type picks the format: mails from
 * outside the game carry MailRewardItem entries, which addTo() sorts into points, items and
 * materials, while other mails carry a RewardInfo itself. Building a reward reads numbers
 * strictly, but the counts and grades for display fall back to 0.
 */
#include "KelvoBattleLib/model/people/MailRecords.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

RECORDS(MailSchema, MailRewardItem, MailStatusInfo)

// --- mails

MailCategoryType MailSchema::categoryType() const {
  bool isGuild = type.value == MailType::GuildMessage || type.value == MailType::GuildRaidReward;
  return isGuild ? MailCategoryType::Guild : MailCategoryType::General;
}

static bool isFromOutside(MailType type) {
  return type == MailType::ThaiDelivery || type == MailType::OperationTool || type == MailType::PemmikCoupon;
}

Ref<RewardInfo> MailSchema::ParseReward(uint64_t owner) const {
  if (reward.isEmpty()) return nullptr;
  if (isFromOutside(type)) {
    auto entries = ParseMailReward();
    // Having no entries gives null, like having no attachment. A list with only unknown types
    // gives an empty reward instead.
    return entries.isEmpty() ? nullptr : convertToRewardInfo(entries, owner);
  }
  auto info = JsonSerialize::deserializeFromJson<RewardInfo>(reward);
  if (info) info->prepareToReceiveMail();
  return info;
}

List<Ref<MailRewardItem>> MailSchema::ParseMailReward() const {
  // The first character decides, so a list must start with its bracket, without a space before it.
  if (reward.view().starts_with('[')) return JsonSerialize::deserializeListFromJson<MailRewardItem>(reward);
  auto entry = JsonSerialize::deserializeFromJson<MailRewardItem>(reward);
  return entry ? List{entry} : empty;
}

Ref<RewardInfo> MailSchema::convertToRewardInfo(const List<Ref<MailRewardItem>>& mailRewardItems, uint64_t teamId) {
  auto info = make<RewardInfo>();
  for (auto& entry : mailRewardItems) entry->addTo(*info, teamId);
  return info;
}

// --- MailRewardItem

static int number(const Text& text) { return text.isEmpty() ? 0 : parse<int>(text); }

// Unlike number(), which throws on a text such as "many", this keeps a bad value from breaking the
// display.
int MailRewardItem::numberOrZero(const Text& text) {
  int value = 0;
  return tryParse(text, value) ? value : 0;
}

static bool isItem(const Text& type) { return type == "equip" || type == "costume" || type == "item"; }

static Ref<ItemSchema> itemOf(const MailRewardItem& entry, uint64_t teamId) {
  auto item = make<ItemSchema>(Uid::genUnique(), teamId);
  item->type = number(entry.id);
  // The casts keep the low 8 bits, so 256 would become 0.
  item->strengthen = uint8_t(number(entry.strengthen));
  item->optionSlotGrade = uint8_t(number(entry.optionSlotNum));
  item->tier = uint8_t(number(entry.tier));
  item->option0 = number(entry.option0);
  item->option1 = number(entry.option1);
  item->option2 = number(entry.option2);
  item->option3 = number(entry.option3);
  // The end is stored in seconds: a period of 7 adds 604800. Below 1, periodEndTime keeps its
  // default.
  if (entry.period >= 1) item->periodEndTime = TimeUtil::GetCurrentUSec() + TimeUtil::DayToUSec(entry.period);
  if (entry.isevent)
    for (auto flag : {ItemFlag::Belong, ItemFlag::NoSell, ItemFlag::NoTrade, ItemFlag::NoImprint}) item->SetFlag(flag);
  return item;
}

void MailRewardItem::addTo(RewardInfo& reward, uint64_t teamId) const {
  if (isPoint()) {
    // Made once, so that several point entries add up in one object.
    if (!reward.points) reward.points = make<PointReward>();
    reward.points->Add(RewardType(number(id)), number(count));
  } else if (isItem(type)) {
    reward.items.add(itemOf(*this, teamId));  // always a single item; ignores `count`
  } else if (type == "material") {
    reward.materials.add(make<MaterialSchema>(teamId, number(id), number(count)));
  } else if (type != "message" && type != "mail") {
    // The types message and mail don't get here: they add nothing and are skipped without a log
    // line.
    Logger::error(format("invalid mail reward type {0} {1} {2}", teamId, type, id));
  }
}

RewardType MailRewardItem::getRewardType() const { return isPoint() ? RewardType(number(id)) : RewardType::None; }

ItemType MailRewardItem::getItemType() const {
  // These types hold the item type directly in id. A point's id is a RewardType, which has to be
  // mapped to its currency item.
  if (isItem(type) || type == "material") return ItemType(number(id));
  return RewardTypeUtil::itemOf(getRewardType());
}

}  // namespace KelvoBattleLib
