/*
 * Stores friendships and friend requests in a saved book and tells both sides about changes. A tie
 * is written from one side, and FriendInfo turns it into the view of whichever character is asked
 * about: a request is Requesting for its sender and Requested for its receiver. The handlers
 * change ties through setFriendship and removeFriendship, which save the book before they send
 * news. Presence isn't stored here; memberOf works it out from the host's current state whenever
 * it is needed.
 */
#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Friends.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/ISynchronizer.h"

// Friends, and which of them are online.
namespace host {

struct FriendBook : Record {
  static constexpr const char* file = "friends";
  // The type is meant from the side of teamId. Lookups have to consider both directions, because
  // either character may be the one who asked.
  List<Ref<FriendSchema>> ties = empty;
  List<uint64_t> welcomed = empty;  // characters who have received their initial friends
  FIELDS(ties, welcomed)
};

RECORDS(FriendBook)

static FriendBook& book(Host& host) { return host.books.open<FriendBook>(); }
// Matches the pair in either direction. The ids are captured by value, so the returned predicate
// stays valid after this call.
static auto between(uint64_t one, uint64_t other) {
  return [one, other](const Ref<FriendSchema>& friendship) {
    return (friendship->teamId == one && friendship->friendId == other) ||
           (friendship->teamId == other && friendship->friendId == one);
  };
}

// Even a plain query can change the book: the first one for a player's character adds the initial
// friends. The result consists of new FriendInfo objects, so callers may remove ties while they
// loop over it.
List<Ref<FriendInfo>> friendsOf(Host& host, uint64_t teamId) {
  auto& all = book(host);
  // Without this list, server-controlled friends whom the player has removed would come back with
  // the next query.
  if (!all.welcomed.contains(teamId) && !host.bots.find(teamId)) {
    all.welcomed.add(teamId);
    for (auto& bot : host.bots.all)
      if (bot.friendship == FriendType::Friend || bot.friendship == FriendType::Requested)
        all.ties.add(make<FriendSchema>(teamId, bot.id(), bot.friendship));
  }
  List<Ref<FriendInfo>> friends = empty;
  for (auto& friendship : all.ties)
    if (friendship->teamId == teamId || friendship->friendId == teamId)
      friends.add(make<FriendInfo>(*friendship, teamId));
  return friends;
}

// --- presence and location

// Returns null if the character is offline.
static Ref<SocialMember> memberOf(Host& host, uint64_t id) {
  auto* bot = host.bots.find(id);
  auto* player = host.findTeam(id);
  // A server-controlled character counts as online by its own flag, a player's character by being
  // found among the host's teams.
  auto team = bot && bot->online ? bot->team : player ? player->team : nullptr;
  if (!team) return nullptr;
  auto* field = host.fieldOf(id);
  auto member = make<SocialMember>();
  member->teamId = id;
  member->teamName = team->Name();
  // Outside a field, the last saved one is reported, and the battle state stays 0, which newsOf
  // relies on.
  member->fieldId = field ? field->data().id : team->team->savedFieldId;
  member->battleStateId = field ? field->param()->id : 0;
  return member;
}

// Picks one of three messages: leaving if the character is offline, a battle state if it is in a
// field with a non-zero state, otherwise entering.
static Ref<NetMsgResult> newsOf(Host& host, uint64_t teamId) {
  auto member = memberOf(host, teamId);
  if (!member) {
    auto left = make<SocialMemberLeaveNotify>();
    left->teamId = teamId;
    return left;
  }
  if (member->battleStateId != 0) {
    auto moved = make<SocialMemberBattleStateNotify>();
    moved->member = member;
    return moved;
  }
  auto come = make<SocialMemberEnterNotify>();
  come->member = member;
  return come;
}

// The news describes the moment of the call, so call this after the character's presence has
// changed. Characters with a merely pending request learn nothing.
void notifyFriends(Host& host, uint64_t teamId) {
  auto news = newsOf(host, teamId);
  for (auto& friendship : friendsOf(host, teamId))
    if (friendship->type == FriendType::Friend) host.send(friendship->id, news);
}

// Reports one server-controlled friend a moment later, so that a single player can see such a notification, too.
static Ref<SocialMembers::Result> socialMembers(ClientSession& session, const SocialMembers&) {
  auto& host = session.host;
  auto reply = make<SocialMembers::Result>();
  reply->data = make<SocialGroupInfo>();
  for (auto& friendship : friendsOf(host, session.team->Id()))
    if (auto member = friendship->type == FriendType::Friend ? memberOf(host, friendship->id) : nullptr)
      reply->data->members.add(member);
  // Only the last online friend is considered. If that is a player, the reply goes out complete,
  // even if server-controlled friends come before.
  auto late = reply->data->members.isEmpty() ? nullptr : reply->data->members.last();
  if (!late || !host.bots.find(late->teamId)) return reply;
  reply->data->members.remove(late);
  // Keeps the id instead of the session, which may have ended by the time this runs.
  host.bots.later([&host, id = session.team->Id(), late] {
    auto come = make<SocialMemberEnterNotify>();
    come->member = late;
    host.send(id, come);
  });
  return reply;
}

// --- adding friends

static void setFriendship(Host& host, uint64_t from, uint64_t to, FriendType type) {
  auto& ties = book(host).ties;
  // When a request is accepted, the old tie may run the other way. Removing it in both directions
  // keeps the pair from having two ties.
  ties.removeIf(between(from, to));
  auto& made = *ties.add(make<FriendSchema>(from, to, type));
  host.books.save();
  for (auto id : {from, to}) {
    auto news = make<FriendListAddNotify>();
    news->friendInfo = make<FriendInfo>(made, id);
    host.send(id, news);
    // Just a completed friendship counts towards the goals, and it does so for both sides. A
    // character without an account record is skipped.
    auto team = type == FriendType::Friend ? host.accounts.character(id) : nullptr;
    if (team) Goals::count(*team, AchievementTaskType::FriendAccept);
    // Each side receives the other's presence, because a new friend may already be online.
    if (type == FriendType::Friend) host.send(id, newsOf(host, id == from ? to : from));
  }
}

// --- removing friends

static void removeFriendship(Host& host, uint64_t by, uint64_t other) {
  auto& ties = book(host).ties;
  // Fetched before the removal, since the notifications below still need the old type.
  auto old = ties.getIf(between(by, other));
  if (!old) return;
  ties.removeIf(between(by, other));
  host.books.save();
  // If Ann has asked Ben and withdraws, her view is Requesting, and both get Cancel. If Ben
  // declines instead, his view is Requested, so he gets Me and Ann gets Other.
  bool isCancelled = FriendInfo(*old, by).type == FriendType::Requesting;
  for (auto id : {by, other}) {
    auto news = make<FriendListRemoveNotify>();
    news->friendId = id == by ? other : by;
    news->type = FriendInfo(*old, id).type;
    news->eventType = isCancelled ? FriendEventType::Cancel : id == by ? FriendEventType::Me : FriendEventType::Other;
    host.send(id, news);
  }
}

void endFriendships(Host& host, uint64_t teamId) {
  for (auto& friendship : friendsOf(host, teamId)) removeFriendship(host, teamId, friendship->id);
  // This has to come last: friendsOf above enters the id into the list again if it is absent.
  book(host).welcomed.remove(teamId);
}

// Server-controlled characters have no limit.
static bool hasMaxFriends(Host& host, uint64_t teamId) {
  // Pending requests don't count. With a limit of 3, a character with 2 friends may add another,
  // one with 3 may not.
  auto friends = friendsOf(host, teamId).count([](auto& friendship) { return friendship->type == FriendType::Friend; });
  return !host.bots.find(teamId) && friends >= Data::table<GameParameters>()->friend_->maxFriendNum;
}

// If the other player has already sent a request, accepts it.
static void friendListAddRequest(ClientSession& session, const FriendListAddRequest& request) {
  auto& host = session.host;
  auto id = session.team->Id(), other = request.friendId;
  auto* bot = host.bots.find(other);
  if (other == id || !avatarOf(host, other)) throw Refusal("UnknownError");
  auto old = book(host).ties.getIf(between(id, other));
  auto type = old ? FriendInfo(*old, id).type : FriendType::None;
  // Existing friends and repeated requests are passed over without an error, before the frequency
  // check.
  if (type != FriendType::None && type != FriendType::Requested) return;
  checkFrequency(session);
  if (hasMaxFriends(host, id)) throw Refusal("friend.full");
  if (hasMaxFriends(host, other)) throw Refusal("friend.otherfull");
  // Comes before checkAllowed, so the other player's option doesn't block the acceptance of a
  // request they sent themselves.
  if (type == FriendType::Requested) return setFriendship(host, id, other, FriendType::Friend);
  checkAllowed(host, other, &OptionSchema::allowFriend);
  setFriendship(host, id, other, FriendType::Requesting);
  // A player answers with a request of their own, which ends up in the acceptance above, or with a
  // removal.
  if (!bot) return;
  host.bots.decide(*bot, [&host, id, other](bool agrees) {
    if (!book(host).ties.any(between(id, other))) return;  // the request has been withdrawn
    // The limit is checked again because the player may have gained friends since asking. If the
    // list is full by now, the request is removed just like a declined one, with the
    // server-controlled character as the one who ended it.
    if (agrees && !hasMaxFriends(host, id))
      setFriendship(host, id, other, FriendType::Friend);
    else
      removeFriendship(host, other, id);
  });
}

static void friendListRemoveRequest(ClientSession& session, const FriendListRemoveRequest& request) {
  removeFriendship(session.host, session.team->Id(), request.friendId);
}

Handlers friendHandlers() { return handlers<friendListAddRequest, friendListRemoveRequest, socialMembers>(); }

}  // namespace host
