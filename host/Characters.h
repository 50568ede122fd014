#pragma once
#include <functional>
#include <vector>

#include "host/Accounts.h"
#include "KelvoBattleLib/model/people/MailSenders.h"

namespace KelvoBattleLib {
struct GuildJoinStateSchema;
struct ItemData;
struct MonsterInfo;
struct RewardData;
struct RewardInfo;
}  // namespace KelvoBattleLib

// Creates characters and their heroes, and gives them rewards.
namespace host {

bool isGoodName(const Text& name);
bool isPlainName(const Text& name, int maxLength);  // for guilds and pets, whose names may contain spaces
bool hasInvisibleLetters(const Text& name);         // apart from spaces
// Returns whether players could confuse two names, such as "Alice" and "AIice" with a capital I.
bool lookAlike(const Text& name, const Text& other);
bool isHero(const RaceType& race);
Ref<MonsterInfo> heroOf(TeamInfo& team, const Ref<GuildJoinStateSchema>& guild);  // the character's unit in a field
Ref<TeamInfo> newCharacter(const Account& account, const Text& name, const RaceType& race,
                           const List<ItemType>& costumes, uint64_t id = 0);  // 0 generates a new id
void fillBag(TeamInfo& team);                                                 // adds some of every item, for testing
void completeRecords(TeamInfo& team);  // creates missing records, also for characters stored by an older version

// Why goods are mailed, which determines the texts of the mail. Pass one of MailSenders.h. Without a reason, the mail
// is just a parcel.
class MailReason {
 public:
  MailReason() = default;
  template <IMailSender Sender>
  MailReason(Sender sender)
      : fillUp_([sender](MailSchema& mail) {
          mail.type = sender.mailType();
          sender.fillUpMail(mail);
        }) {}
  void fillUp(MailSchema& mail) const {
    if (fillUp_) fillUp_(mail);
  }

 private:
  std::function<void(MailSchema&)> fillUp_;
};

// Returns the item in a random grade, if it exists in several. Crafted items and loot have different probabilities.
// `luck` raises them by a fraction, such as 0.2 for 20% more.
ItemType drawGrade(const ItemData& item, bool isCrafted, float luck = 0);
// Rolls a preset for the character, including its quest scrolls. Returns null if the preset is missing.
Ref<RewardInfo> rollReward(const TeamInfo& team, Ptr<const RewardData> preset);
// Adds the reward to the character and sets `reward` to what was added. Anything that exceeds the limits is mailed
// before the next reply.
void takeReward(TeamInfo& team, Ref<RewardInfo>& reward, const MailReason& reason = {});
// Like takeReward(), but mails the whole reward if there is no room for a part of it. Returns whether it did, since
// some replies tell the player.
bool mailOrTakeReward(TeamInfo& team, Ref<RewardInfo>& reward, const MailReason& reason = {});
struct Parcel {
  uint64_t teamId;
  Ref<RewardInfo> goods;
  MailReason reason;
};
std::vector<Parcel> takeParcels();  // returns what didn't fit since the last call, for all characters

}  // namespace host
