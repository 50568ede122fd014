/*
 * Defines the messages of a dating invitation. DatingInvite names a player, its Notify brings the
 * invitationId and the inviting player, and DatingAccept sends that id back with the answer.
 * Neither of these two requests has a reply; the news travels as pushes.
 */
#pragma once
#include "KelvoBattleLib/messages/Message.h"

namespace KelvoBattleLib {

struct AvatarGuildSchema;
struct RewardInfo;

struct DatingRequestRecommends : Request<1430> {
  FIELDS()

  struct Result : Reply<1434> {
    List<Ref<AvatarGuildSchema>> recommends;
    FIELDS(recommends)
  };
};

struct DatingInvite : Request<1431> {
  uint64_t targetId = 0;
  FIELDS(targetId)

  struct Notify : Push<1435> {
    uint64_t invitationId = 0;
    Ref<AvatarGuildSchema> invitor;
    FIELDS(invitationId, invitor)
  };
};

struct DatingAccept : Request<1432> {
  uint64_t invitationId = 0;
  // False declines the invitation, so a refusal uses the same message.
  bool accept = false;
  FIELDS(invitationId, accept)

  struct Notify : Push<1436> {
    Ref<AvatarGuildSchema> target;
    bool accept = false;
    FIELDS(target, accept)
  };
};

struct DatingDungeon_Result : Push<1469> {
  int area = 0;
  int winTeamFlag = 0;
  Ref<RewardInfo> reward;
  bool rewardMailSent = false;  // the reward is in the mailbox, not in the bag
  FIELDS(area, winTeamFlag, reward, rewardMailSent)
};

}  // namespace KelvoBattleLib
