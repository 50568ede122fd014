/*
 * Tests friend lists and contact options from the outside: guests connect to a local server,
 * create characters, start playing and send requests, and the tests check which messages arrive. A
 * friendship takes a request from each side, so the order in which two clients send decides who
 * sees a pending request and who sees a finished friendship. Messages that a test doesn't care
 * about have to be skipped on the way to the expected one.
 */
#include "host/Goals.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"

namespace host {

TEST_F(LocalServer, NotifiesFriendsOfLocationAndPresence) {
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  FriendListAddRequest wish;
  wish.friendId = benId;
  ann->send(wish);
  EXPECT_EQ(ben->next<FriendListAddNotify>()->friendInfo->id, annId);
  // Asking someone who has already asked accepts the friendship, so there is no separate message
  // for accepting.
  wish.friendId = annId;
  ben->send(wish);
  EXPECT_EQ(ann->next<SocialMemberEnterNotify>()->member->teamId, benId);
  ann->ask(EnterBattleState());
  ben->ask(EnterBattleState());
  auto place = ann->next<SocialMemberBattleStateNotify>()->member;
  EXPECT_EQ(place->teamId, benId);
  EXPECT_EQ(place->fieldId, "camp");
  EXPECT_TRUE(ann->ask(SocialMembers())->data->members.any([&](auto& one) { return one->teamId == benId; }));
  // Dropping the client ends its connection, which Ann must learn about as a friend.
  ben = nullptr;
  EXPECT_EQ(ann->next<SocialMemberLeaveNotify>()->teamId, benId);
}

TEST_F(LocalServer, AddsAndRemovesFriends) {
  auto ann = guest(5), ben = guest(6);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId;
  play(*ann, annId);
  play(*ben, benId);
  FriendListAddRequest wish;
  wish.friendId = benId;
  ann->send(wish);
  EXPECT_EQ(ben->next<FriendListAddNotify>()->friendInfo->type, FriendType::Requested);
  wish.friendId = annId;
  ben->send(wish);
  EXPECT_EQ(ben->next<FriendListAddNotify>()->friendInfo->type, FriendType::Friend);
  FriendListRemoveRequest end;
  end.friendId = benId;
  ann->send(end);
  EXPECT_EQ(ben->next<FriendListRemoveNotify>()->eventType, FriendEventType::Other);
}

// New characters already have two friends.
TEST_F(LocalServer, RefusesFriendsBeyondTheLimit) {
  // This refers to the loaded table itself, so the old value must go back at the end, or later
  // tests would run with a limit of 3.
  auto& limit = Data::table<GameParameters>()->friend_->maxFriendNum;
  auto old = std::exchange(limit, 3);
  auto ann = guest(5), ben = guest(6), cas = guest(7);
  auto annId = create(*ann, "Ann")->teamId, benId = create(*ben, "Ben")->teamId, casId = create(*cas, "Cas")->teamId;
  for (auto& [client, id] : {std::pair(ann.get(), annId), {ben.get(), benId}, {cas.get(), casId}}) play(*client, id);
  auto ask = [](PlainClient& client, uint64_t id) {
    FriendListAddRequest wish;
    wish.friendId = id;
    client.send(wish);
    // Skips news about others and the Requested entry caused by an earlier request of the other
    // side. Ben, for example, reads Ann's request first and only then his own result, Friend.
    while (true) {
      auto message = client.read();
      if (auto error = message.as<ServerError>()) return error->msg;
      auto news = message.as<FriendListAddNotify>();
      bool isOwn = news && news->friendInfo->id == id && news->friendInfo->type != FriendType::Requested;
      if (isOwn) return Text(toText(news->friendInfo->type));
    }
  };
  // With a limit of 3 and two friends from the start, each player has one place left. Ann fills
  // hers with Ben, so she can't accept Cas, and Cas can't ask her again after withdrawing his
  // first request.
  EXPECT_EQ(ask(*cas, annId), "Requesting");
  EXPECT_EQ(ask(*ann, benId), "Requesting");
  EXPECT_EQ(ask(*ben, annId), "Friend");
  EXPECT_EQ(ask(*ann, casId), "friend.full");
  FriendListRemoveRequest end;
  end.friendId = annId;
  cas->send(end);
  EXPECT_EQ(ask(*cas, annId), "friend.otherfull");
  limit = old;
}

TEST_F(LocalServer, PlayersDecideHowOthersMayContactThem) {
  auto ann = guest(5), ben = guest(6);
  play(*ann, create(*ann, "Ann")->teamId);
  auto benId = create(*ben, "Ben")->teamId;
  play(*ben, benId);
  ChangeOption option;
  option.options = make<OptionSchema>();
  for (auto allowed : {&OptionSchema::allowWhisper, &OptionSchema::allowFriend, &OptionSchema::allowInvite,
                       &OptionSchema::allowPropose})
    (*option.options).*allowed = false;
  ben->ask(option);

  // Passes over other messages until a refusal arrives, so it returns only if the server refuses.
  auto refusalOf = [&](auto request) {
    ann->send(request);
    while (true)
      if (auto error = ann->read().as<ServerError>()) return error->msg;
  };
  ChatWhisper whisper;
  whisper.receiver = benId;
  EXPECT_EQ(refusalOf(whisper), "player.notallowed");
  FriendListAddRequest wish;
  wish.friendId = benId;
  EXPECT_EQ(refusalOf(wish), "player.notallowed");
  GetDetailTeamInfo look;
  look.id = benId;
  EXPECT_FALSE(ann->ask(look)->teamInfo->avataFamilyStatus->isProposeRequestPossible);
  PartyCreate party;
  ann->send(party);
  PartyInvite call;
  call.targetId = benId;
  ann->send(call);
  // The invitation is refused by a notification with byOption set and not by a ServerError, so
  // refusalOf would not find it.
  EXPECT_TRUE(ann->next<PartyInviteRejectUser::Notify>()->byOption);
}

}  // namespace host
