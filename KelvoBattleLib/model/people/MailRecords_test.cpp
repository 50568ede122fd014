/*
 * Runs mails through ParseReward() in both formats, checks the display values of single entries,
 * and compares what the mail senders write. LogLines catches the log, so that the quiet null of an
 * empty reward can be told from the logged null of broken JSON. FixedClock holds the time still,
 * so that the end time of an item can be compared exactly.
 */
#include "KelvoBattleLib/model/people/MailRecords.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/people/MailSenders.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

MailSchema mailWith(MailType type, Text reward) {
  MailSchema mail;
  mail.type = type;
  mail.reward = reward;
  return mail;
}

TEST(Mail, GivesItsItemsNewIds) {
  RewardInfo sent;
  for (uint64_t id : {3, 4}) sent.items.add(make<ItemSchema>(id, 7));
  sent.points->Add(RewardType::Gold, 5);
  sent.prepareToSendMail();
  auto mail = mailWith(MailType::EventReward, JsonSerialize::serializeToJson(sent, {.enumNumbers = true}));
  auto reward = mail.ParseReward(7);
  ASSERT_TRUE(reward);
  EXPECT_EQ(reward->points->Gold(), 5);
  ASSERT_EQ(reward->items.size(), 2);
  EXPECT_NE(reward->items[0]->Id, 0u);
  // Needed besides the checks for 0, since one new id given to both items would pass those.
  EXPECT_NE(reward->items[0]->Id, reward->items[1]->Id);

  LogLines lines;
  // One type for each format. take() also empties the lines, so each check sees only the parsing
  // since the last one.
  for (auto type : {MailType::EventReward, MailType::OperationTool}) {
    EXPECT_FALSE(mailWith(type, "").ParseReward(7));
    EXPECT_FALSE(mailWith(type, nullptr).ParseReward(7));
    EXPECT_TRUE(lines.take().empty());
    EXPECT_FALSE(mailWith(type, "{").ParseReward(7));
    EXPECT_FALSE(lines.take().empty());
  }
}

TEST(Mail, FromOutsideTheGameContainsEntries) {
  FixedClock clock;
  // A single entry without brackets, whose count is a text.
  auto gold = mailWith(MailType::OperationTool, R"({"type":"point","id":"1","count":"500"})").ParseReward(7);
  EXPECT_EQ(gold->points->Gold(), 500);
  EXPECT_TRUE(gold->items.isEmpty());

  LogLines lines;
  // The count of 4 still gives one equip, the message is dropped silently, and the unknown sword
  // is logged without stopping the rest.
  auto reward = mailWith(MailType::ThaiDelivery, R"([
      {"type":"equip","id":"11","strengthen":"5","tier":"2","optionSlotNum":"3","option3":"9","period":7,
       "isevent":true,"count":"4"},
      {"type":"material","id":"12","count":"30"}, {"type":"message"}, {"type":"sword","id":"1"}])")
                    .ParseReward(7);
  EXPECT_THAT(lines.take(), ElementsAre("E invalid mail reward type 7 sword 1"));
  ASSERT_EQ(reward->items.size(), 1);
  auto& item = *reward->items[0];
  // In order: type, strengthen, tier, slot grade, option3 and flag. 116 is 64 + 32 + 16 + 4, four
  // bits for the four flags that isevent sets.
  EXPECT_EQ(format("{0} {1} {2} {3} {4} {5}", item.type, int(item.strengthen), int(item.tier),
                   int(item.optionSlotGrade), int(item.option3), int(item.flag)),
            "11 5 2 3 9 116");
  EXPECT_EQ(item.teamId.value, 7u);
  EXPECT_EQ(item.periodEndTime, TimeUtil::GetCurrentUSec() + 604800);
  EXPECT_EQ(reward->materials[0]->num, 30);

  // An id that isn't a number must fail, not give an item of type 0.
  EXPECT_THROW(mailWith(MailType::PemmikCoupon, R"({"type":"item","id":"x"})").ParseReward(7), FormatError);
}

TEST(MailRewardItem, ReturnsTypesAndCountsForDisplay) {
  const struct {
    const char *type, *id;
    ItemType item;
    RewardType points;
  } cases[] = {
      {"material", "12", ItemType(12), RewardType::None},       {"item", "", ItemType::None, RewardType::None},
      {"point", "1", ItemType::Gold, RewardType::Gold},         {"point", "3", ItemType::None, RewardType::Mileage},
      {"point", "7", ItemType::SkyLight, RewardType::SkyLight}, {nullptr, "5", ItemType::None, RewardType::None}};
  for (auto& [type, id, item, points] : cases) {
    MailRewardItem entry;
    entry.type = type;
    entry.id = id;
    // Not a number on purpose: the count reads as 0, so the last check becomes 0 * 10 + 3.
    entry.count = "many";
    entry.tier = "3";
    EXPECT_EQ(entry.getItemType(), item) << id;
    EXPECT_EQ(entry.getRewardType(), points) << id;
    // Each point case above has a reward type, so None marks the entries that aren't points.
    EXPECT_EQ(entry.getRewardItemType(), points == RewardType::None ? RewardItemType::Item : RewardItemType::None);
    EXPECT_EQ(entry.getItemCount() * 10 + entry.getTier(), 3);
  }
}

TEST(MailSenders, FillInTheFieldsOfTheirMails) {
  std::vector<std::string> mails;
  auto add = [&](const IMailSender auto& sender) {
    MailSchema mail;
    sender.fillUpMail(mail);
    // Prints the type, log type, title, message, chest id and quest id in this order.
    mails.push_back(format("{0} [{1}] {2}|{3}|{4}|{5}", int(sender.mailType()), sender.logType(), mail.title, mail.msg,
                           mail.chestid, int(mail.questId)));
  };
  // Needs more than 32 bits, so an id that was cut short on its way into chestid would show.
  add(EventRewardMailSender{5'000'000'000, 3});
  add(CastleBattleParticipantRewardMailSender{"castle", 2});
  add(StoreMailSender{1, "Ann", 1, "gem"});
  // Only the third value differs from the mail above, and it turns StoreMail, 72, into Gift, 71.
  add(StoreMailSender{1, "Ann", 2, "gem"});
  add(ShowDownSingleRewardMailSender{4});
  add(GuildPvPRewardMailSender{true});
  add(QuestRewardMailSender{31});
  add(BattleRewardMailSender{"cave"});
  add(WeeklyQuestPresentRewardMailSender{});
  EXPECT_THAT(mails, ElementsAre("51 [EventData 5000000000 3] ||5000000000|0", "102 [castle.2] 2|castle||0",
                                 "72 [StoreMail] Ann|gem||0", "71 [StoreMail] Ann|gem||0",
                                 "62 [ShowDownSingleReward 4] |||0", "61 [GuildPvPReward True] |||0",
                                 "31 [Quest 31] |||31", "41 [cave] cave|||0", "32 [WeeklyQuestPresentReward] |||0"));
  // The type alone decides the page, so an empty reward is enough here.
  EXPECT_EQ(mailWith(MailType::GuildRaidReward, "").categoryType(), MailCategoryType::Guild);
  EXPECT_EQ(mailWith(MailType::GuildJoinRejected, "").categoryType(), MailCategoryType::General);
}

}  // namespace
}  // namespace KelvoBattleLib
