/*
 * Builds the title and the message of a mail for display. The mail type chooses the way: some
 * types have their own builder, which unpacks values from the title, message or attached item, and
 * the others use a text stored under the name of the type. If there is none, the mail's own text
 * is shown after written has treated it according to its origin. The functions keep no state and
 * only read the mail.
 */
#include "Kelvo/screens/social/mail/MailDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/data/Translated.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/screens/pets/PetDescTool.h"
#include "Kelvo/screens/pets/VehicleDescTool.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/TextLinkHandler.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/model/people/MailRecords.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo::MailDescTool {

static constexpr auto titles = "mailtitle", messages = "mailmsg";

// Mails from outside the game have their texts in the first attached item.
static Ref<MailRewardItem> firstItem(const MailSchema& mail) {
  // A mail without a reward is normal, so it returns before the parser and logs nothing.
  if (mail.reward.isEmpty()) return nullptr;
  try {
    return mail.ParseMailReward().get(0);
  } catch (...) {
    // Any error in parsing counts as a missing item, so one damaged mail doesn't stop the others
    // from being shown.
    Logger::exception("Can't parse the reward of a mail");
    return nullptr;
  }
}

// Splits a text with two values, such as "I/1203".
static std::pair<Text, Text> unpack(const Text& packed) {
  auto text = packed.view();
  auto end = text.find('/');
  // Without a slash both values are absent, which ofRaid tests for.
  if (end == text.npos) return {};
  auto second = text.substr(end + 1);
  // The second value ends at the next slash, so "I/1203/5" also gives "I" and "1203".
  return {Text(text.substr(0, end)), Text(second.substr(0, second.find('/')))};
}

// Translates mails of the server. Removes all tags but links from those written by players, which could otherwise
// disturb the mailbox of others.
static Text written(const MailSchema& mail, const Text& text) {
  switch (mail.type.value) {
    case MailType::Normal:
    case MailType::GuildMessage:
      return TextLinkHandlerHelper::onlyLinks(text);
    case MailType::GuildJoinRejected:
    case MailType::ProposeRejected:
      // Not translated, because a name that happens to match a text key would be replaced.
      return text;  // the name of a guild or player
    default:
      return translated(text);
  }
}

// --- titles

static Text ofCoupon(const MailSchema& mail) {
  // Falls back in two steps: the mail's own title without an item, and a fixed text when the item
  // has no title.
  auto item = firstItem(mail);
  if (!item) return mail.title;
  if (item->title.isEmpty()) return LocalStringMgr::getString(titles, "Pemmik.notitle");
  return LocalStringMgr::getFormat(titles, "Pemmik.message", {item->title, item->sender});
}

static Text ofDelivery(const MailSchema& mail) {
  auto item = firstItem(mail);
  return item ? LocalStringMgr::getFormat(titles, "ThaiDelivery.message", {item->title, item->sender}) : mail.title;
}

Text BuildTitle(const MailSchema& mail) {
  // The name of the type is the key in both text categories, so renaming a type also changes which
  // text is found.
  Text key = toText(mail.type.value);
  auto filled = [&](const Text& name) { return LocalStringMgr::getFormat(titles, key, {name}); };
  switch (mail.type.value) {
    case MailType::QuestReward:
      return filled(QuestDescTool::BuildTitle(mail.questId));
    case MailType::DungeonReward:
      return filled(FieldDescTool::buildFieldName(mail.title));
    case MailType::GuildJoinRejected:
      return filled(mail.title);
    case MailType::ThaiDelivery:
      return ofDelivery(mail);
    case MailType::PemmikCoupon:
      return ofCoupon(mail);
    default:
      break;
  }
  auto own = LocalStringMgr::getString(titles, key, true);
  auto title = written(mail, mail.title);
  if (own.isEmpty()) return title;
  // A stored text with "{0}" gets the mail's title filled in, and one without it is used as it is.
  return own.view().find("{0}") == std::string_view::npos ? own : filled(title);
}

// --- messages

// The title contains the kind of item and its id, and the message the time when it expired, which isn't shown.
static Text ofExpired(const MailSchema& mail, const Text& key) {
  auto [kind, id] = unpack(mail.title);
  int64_t when = 0;
  int item = 0;
  // The time must be a number even though it isn't shown. Only ids of kind "I" are parsed, since
  // those of pets and vehicles stay texts.
  if (!tryParse(mail.msg, when) || (kind == "I" && !tryParse(id, item))) return "";
  Text name = "";
  if (kind == "I") name = ItemDescTool::BuildName(ItemType(item));
  if (kind == "P") name = PetDescTool::buildName(id);
  if (kind == "V") name = VehicleDescTool::buildName(id);
  // An unknown kind leaves the name empty, but the message is still shown.
  return LocalStringMgr::getFormat(messages, key, {name});
}

// The message contains the date and the boss.
static Text ofRaid(const MailSchema& mail, const Text& key) {
  auto [date, boss] = unpack(mail.msg);
  // Without a date and a boss the same text is used with three blanks, whereas a date that can't
  // be read gives no message at all.
  if (date.isAbsent()) return LocalStringMgr::getFormat(messages, key + "2", {"", "", ""});
  int64_t ticks = 0;
  if (!tryParse(date, ticks)) return "";
  auto day = TimeUtil::ConvertToDateTime(ticks).clock();
  return LocalStringMgr::getFormat(messages, key + "2", {day.month(), day.day(), MonsterDescTool::BuildName(boss)});
}

static Text ofStore(const MailSchema& mail, const Text& key) {
  auto entry = Data::row<StoreTable>(mail.msg);
  Text name = entry ? StoreDescTool::BuildName(*entry) : Text("");
  // Repeated until the function reports that nothing was left to remove, since one call may not
  // remove everything. The loop needs no body, because the call itself changes the name.
  while (GUIHelper::RemoveTagAndCRLF(name)) {
  }
  return LocalStringMgr::getFormat(messages, key, {name});
}

Text BuildMessage(const MailSchema& mail) {
  Text key = toText(mail.type.value);
  switch (mail.type.value) {
    case MailType::ExpiredInfo:
    case MailType::ExpiredInitialCostume:
      return ofExpired(mail, key);
    case MailType::GuildRaidReward:
      return ofRaid(mail, key);
    case MailType::Gift:
    case MailType::StoreMail:
    case MailType::StorePayments:
      return ofStore(mail, key);
    case MailType::ThaiDelivery: {
      auto item = firstItem(mail);
      return item ? item->message : "";
    }
    default:
      break;
  }
  // Checks first whether a stored text exists. It is filled with the mail's title and not its
  // message, which is shown only when there is no stored text.
  bool hasOwn = !LocalStringMgr::getString(messages, key, true).isEmpty();
  return hasOwn ? LocalStringMgr::getFormat(messages, key, {written(mail, mail.title)}) : written(mail, mail.msg);
}

}  // namespace Kelvo::MailDescTool
