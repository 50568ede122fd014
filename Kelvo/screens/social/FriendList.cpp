/*
 * Keeps the player's relations in one list and tells subscribers when it changes. Friends,
 * relatives and requests are filtered out of that list on demand by the type of each entry. The
 * players met recently are kept apart: they store only an id, and their relation is looked up when
 * they are read. Subscriptions belong to the class and not to an instance, so they survive when
 * set() puts another list in place.
 */
#include "Kelvo/screens/social/FriendList.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"

namespace Kelvo {

using Friend = FriendList::Friend;

// Relies on the order of FriendType: whatever lies from Lover to Child counts as family.
static bool isFamilyType(FriendType type) { return type >= FriendType::Lover && type <= FriendType::Child; }
static auto is(uint64_t id) {
  return [id](const Friend& entry) { return entry->id == id; };
}
template <class Test>
static List<Friend> those(const List<Friend>& friends, Test test) {
  List<Friend> found = empty;
  for (auto& entry : friends)
    if (test(entry->type)) found.add(entry);
  return found;
}

// --- subscriptions

void FriendList::notify() { changed_.raise(instance ? instance->friends_ : List<Friend>(empty)); }

void FriendList::set(Ref<FriendList> list) {
  instance = std::move(list);
  notify();
}

Subscription FriendList::Subscribe(std::function<void(const List<Friend>&)> listener) {
  // Has to come before the next line, which moves the listener away. Without an instance the
  // listener gets an empty list.
  listener(instance ? instance->friends_ : List<Friend>(empty));
  return changed_.listen(std::move(listener));
}

// --- relations

List<Friend> FriendList::Friends() const {
  return those(friends_, [](auto type) { return type == FriendType::Friend; });
}
List<Friend> FriendList::Families() const { return those(friends_, isFamilyType); }
List<Friend> FriendList::Request() const {
  return those(friends_, [](auto type) { return type == FriendType::Requesting || type == FriendType::Requested; });
}

Friend FriendList::GetFriendInfo(uint64_t id) const { return friends_.getIf(is(id)); }
FriendType FriendList::IsFriend(uint64_t id) const {
  auto entry = GetFriendInfo(id);
  return entry ? entry->type : FriendType::None;
}
bool FriendList::isFamily(uint64_t id) const { return isFamilyType(IsFriend(id)); }

void FriendList::Add(const Friend& entry) {
  // An entry that is replaced keeps its place, so accepting a request doesn't reorder the list.
  if (int place = friends_.indexIf(is(entry->id)); place >= 0)
    friends_[place] = entry;
  else
    friends_.add(entry);
  notify();
}

void FriendList::Remove(uint64_t friendId) {
  int before = friends_.size();
  friends_.removeIf(is(friendId));
  if (friends_.size() != before) notify();
}

void FriendList::request(uint64_t teamId) {
  auto request = make<FriendListAddRequest>();
  request->friendId = teamId;
  NetMsgExtension::Request(request);
  LockUI::Lock(0.5f);  // the second tap of a double tap would reach what appears there now, such as the next player
}

void FriendList::end(uint64_t friendId) {
  // Subscribers see the entry disappear at once, before the server has answered.
  Remove(friendId);
  auto request = make<FriendListRemoveRequest>();
  request->friendId = friendId;
  NetMsgExtension::Request(request);
}

// --- recently met players

void FriendList::addMet(List<Friend>& met, uint64_t teamId) {
  auto entry = make<FriendInfo>();
  entry->id = teamId;
  // Somebody met again moves to the front without raising onMet. With 20 entries, a new player
  // makes 21 and the oldest, at index 20, is dropped.
  bool isKnown = met.removeIf(is(teamId));
  met.insert(0, entry);
  if (met.size() > maxMet) met.removeAt(maxMet);
  if (!isKnown) onMet.raise();
}

// Removes the player himself, who may have looked at his own details, and updates the relations.
const List<Friend>& FriendList::refreshed(List<Friend>& met) {
  met.removeIf(is(Session::teamId()));
  // Done at each reading, since a relation may have changed after the meeting.
  for (auto& entry : met) entry->type = IsFriend(entry->id);
  return met;
}

}  // namespace Kelvo
