#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Friends.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/ISynchronizer.h"

// Friends, and which of them are online.
namespace host {

struct FriendBook : Record {
  static constexpr const char* file = "friends";
  List<Ref<FriendSchema>> ties = empty;
  List<uint64_t> welcomed = empty;  // characters who have received their initial friends
  FIELDS(ties, welcomed)
};

RECORDS(FriendBook)

static FriendBook& book(Host& host) { return host.books.open<FriendBook>(); }
static auto between(uint64_t one, uint64_t other) {
  return [one, other](const Ref<FriendSchema>& tie) {
    return (tie->teamId == one && tie->friendId == other) || (tie->teamId == other && tie->friendId == one);
  };
}

List<Ref<FriendInfo>> friendsOf(Host& host, uint64_t teamId) {
  auto& all = book(host);
  if (!all.welcomed.contains(teamId)) {
    all.welcomed.add(teamId);
    for (auto& person : host.people.all)
      if (person.tie == FriendType::Friend || person.tie == FriendType::Requested)
        all.ties.add(make<FriendSchema>(teamId, person.id(), person.tie));
  }
  List<Ref<FriendInfo>> friends = empty;
  for (auto& tie : all.ties)
    if (tie->teamId == teamId || tie->friendId == teamId) friends.add(make<FriendInfo>(*tie, teamId));
  return friends;
}

// --- presence and location

// Returns null if the character is offline.
static Ref<SocialMember> memberOf(Host& host, uint64_t id) {
  auto* person = host.people.find(id);
  auto* player = host.findTeam(id);
  auto team = person && person->online ? person->team : player ? player->team : nullptr;
  if (!team) return nullptr;
  auto* field = host.fieldOf(id);
  auto member = make<SocialMember>();
  member->teamId = id;
  member->teamName = team->Name();
  member->fieldId = field ? field->data().id : team->team->savedFieldId;
  member->battleStateId = field ? field->param()->id : 0;
  return member;
}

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

void tellFriends(Host& host, uint64_t teamId) {
  auto news = newsOf(host, teamId);
  for (auto& tie : friendsOf(host, teamId))
    if (tie->type == FriendType::Friend) host.tell(tie->id, news);
}

// Reports one server-controlled friend a moment later, so that a single player can see such a notification, too.
static Ref<SocialMembers::Result> socialMembers(Visitor& visitor, const SocialMembers&) {
  auto& host = visitor.host;
  auto reply = make<SocialMembers::Result>();
  reply->data = make<SocialGroupInfo>();
  for (auto& tie : friendsOf(host, visitor.team->Id()))
    if (auto member = tie->type == FriendType::Friend ? memberOf(host, tie->id) : nullptr)
      reply->data->members.add(member);
  auto late = reply->data->members.isEmpty() ? nullptr : reply->data->members.last();
  if (!late || !host.people.find(late->teamId)) return reply;
  reply->data->members.remove(late);
  host.people.later([&host, id = visitor.team->Id(), late] {
    auto come = make<SocialMemberEnterNotify>();
    come->member = late;
    host.tell(id, come);
  });
  return reply;
}

// --- adding friends

static void tie(Host& host, uint64_t from, uint64_t to, FriendType type) {
  auto& ties = book(host).ties;
  ties.removeIf(between(from, to));
  auto& made = *ties.add(make<FriendSchema>(from, to, type));
  host.books.save();
  for (auto id : {from, to}) {
    auto news = make<FriendListAddNotify>();
    news->friendInfo = make<FriendInfo>(made, id);
    host.tell(id, news);
    auto team = type == FriendType::Friend ? host.accounts.character(id) : nullptr;
    if (team) Goals::count(*team, AchievementTaskType::FriendAccept);
    if (type == FriendType::Friend) host.tell(id, newsOf(host, id == from ? to : from));
  }
}

// --- removing friends

static void untie(Host& host, uint64_t by, uint64_t other) {
  auto& ties = book(host).ties;
  auto old = ties.getIf(between(by, other));
  if (!old) return;
  ties.removeIf(between(by, other));
  host.books.save();
  bool isCancelled = FriendInfo(*old, by).type == FriendType::Requesting;
  for (auto id : {by, other}) {
    auto news = make<FriendListRemoveNotify>();
    news->friendId = id == by ? other : by;
    news->type = FriendInfo(*old, id).type;
    news->eventType = isCancelled ? FriendEventType::Cancel : id == by ? FriendEventType::Me : FriendEventType::Other;
    host.tell(id, news);
  }
}

void endFriendships(Host& host, uint64_t teamId) {
  for (auto& tie : friendsOf(host, teamId)) untie(host, teamId, tie->id);
}

// If the other player has already sent a request, accepts it.
static void friendListAddRequest(Visitor& visitor, const FriendListAddRequest& request) {
  auto& host = visitor.host;
  auto id = visitor.team->Id(), other = request.friendId;
  auto* person = host.people.find(other);
  if (other == id || (!person && !host.accounts.character(other))) throw Refusal("UnknownError");
  auto old = book(host).ties.getIf(between(id, other));
  auto type = old ? FriendInfo(*old, id).type : FriendType::None;
  if (type == FriendType::Requested) return tie(host, id, other, FriendType::Friend);
  if (type != FriendType::None) return;
  tie(host, id, other, FriendType::Requesting);
  if (!person) return;
  host.people.decide(*person, [&host, id, other](bool agrees) {
    if (!book(host).ties.any(between(id, other))) return;  // the request has been withdrawn
    if (agrees)
      tie(host, id, other, FriendType::Friend);
    else
      untie(host, other, id);
  });
}

static void friendListRemoveRequest(Visitor& visitor, const FriendListRemoveRequest& request) {
  untie(visitor.host, visitor.team->Id(), request.friendId);
}

Handlers friendHandlers() { return handlers<friendListAddRequest, friendListRemoveRequest, socialMembers>(); }

}  // namespace host
