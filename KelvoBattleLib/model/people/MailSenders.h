#pragma once
#include <concepts>

#include "KelvoBattleLib/model/people/MailRecords.h"
#include "TovakCoreLib/base/Format.h"

// The senders of mails: one type for each reason why the game sends a mail.
namespace KelvoBattleLib {

// Provides the mail type and a label for the server's logs, and fills in the fields that are specific to the reason.
template <class T>
concept IMailSender = requires(const T& sender, MailSchema& mail) {
  { sender.mailType() } -> std::same_as<MailType>;
  { sender.logType() } -> std::same_as<std::string>;
  sender.fillUpMail(mail);
};

struct EventRewardMailSender {
  uint64_t eventId;
  int day;
  MailType mailType() const { return MailType::EventDataReward; }
  std::string logType() const { return format("EventData {0} {1}", eventId, day); }
  void fillUpMail(MailSchema& mail) const { mail.chestid = std::to_string(eventId); }
};

struct CastleBattleParticipantRewardMailSender {
  Text fieldId;
  uint32_t position;
  MailType mailType() const { return MailType::CastleBattleParticipantReward; }
  std::string logType() const { return format("{0}.{1}", fieldId, position); }
  void fillUpMail(MailSchema& mail) const {
    mail.title = std::to_string(position);
    mail.msg = fieldId;
  }
};

// Sends what was bought in the store, to the buyer or as a gift to another character.
struct StoreMailSender {
  uint64_t senderId;
  Text senderName;
  uint64_t receiverId;
  Text storeId;
  MailType mailType() const { return senderId != receiverId ? MailType::Gift : MailType::StoreMail; }
  std::string logType() const { return "StoreMail"; }
  void fillUpMail(MailSchema& mail) const {
    mail.title = senderName;
    mail.msg = storeId;
  }
};

struct ShowDownSingleRewardMailSender {
  int position;
  MailType mailType() const { return MailType::ShowDownSingleReward; }
  std::string logType() const { return format("ShowDownSingleReward {0}", position); }
  void fillUpMail(MailSchema&) const {}
};

struct GuildPvPRewardMailSender {
  bool win;
  MailType mailType() const { return MailType::GuildPvPReward; }
  std::string logType() const { return format("GuildPvPReward {0}", win); }
  void fillUpMail(MailSchema&) const {}
};

struct QuestRewardMailSender {
  int questId;
  MailType mailType() const { return MailType::QuestReward; }
  std::string logType() const { return format("Quest {0}", questId); }
  void fillUpMail(MailSchema& mail) const { mail.questId = questId; }
};

struct BattleRewardMailSender {
  Text fieldId;
  MailType mailType() const { return MailType::DungeonReward; }
  std::string logType() const { return fieldId.str(); }
  void fillUpMail(MailSchema& mail) const { mail.title = fieldId; }
};

struct WeeklyQuestPresentRewardMailSender {
  MailType mailType() const { return MailType::WeeklyQuestPresentReward; }
  std::string logType() const { return TovakCoreLib::toText(mailType()); }
  void fillUpMail(MailSchema&) const {}
};

}  // namespace KelvoBattleLib
