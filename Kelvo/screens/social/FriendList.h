#pragma once
#include <functional>

#include "engine/ResetAtStart.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace Kelvo {

// Friends, friend requests, and players met recently. Each sign-in creates a new list, which is also reported to
// subscribers.
class FriendList : public Object {
 public:
  static constexpr int maxMet = 20;
  using Friend = Ref<FriendInfo>;

  static inline Ref<FriendList>& instance = resetAtStart();
  static void set(Ref<FriendList> list);
  static inline Event<> onMet;  // raised when a player is added to Recents or NearBys
  // Calls the listener at once with all entries, and again after each change until the returned Subscription is
  // destroyed.
  [[nodiscard]] static Subscription Subscribe(std::function<void(const List<Friend>&)> listener);

  explicit FriendList(List<Friend> friends) : friends_(friends.isAbsent() ? List<Friend>(empty) : std::move(friends)) {}

  List<Friend> Friends() const;
  List<Friend> Families() const;
  List<Friend> Request() const;  // friend requests, sent and received
  // Both are sorted from latest to oldest. The entries have their current relation to the player.
  const List<Friend>& Recents() { return refreshed(recents_); }
  const List<Friend>& NearBys() { return refreshed(nearBys_); }

  Friend GetFriendInfo(uint64_t id) const;  // null for a stranger
  FriendType IsFriend(uint64_t id) const;   // the relation, which may also be a request
  bool isUnknown(uint64_t id) const { return IsFriend(id) == FriendType::None; }
  bool isFamily(uint64_t id) const;

  void Add(const Friend& entry);  // replaces the player's previous entry
  void Remove(uint64_t friendId);
  static void request(uint64_t teamId);  // asks a player to be friends, or accepts their request
  void end(uint64_t friendId);           // like Remove(), but also ends the friendship or request on the server
  void AddRecents(uint64_t teamId, const Text& /*teamName*/) { addMet(recents_, teamId); }  // a player was looked at
  void AddNearBy(uint64_t teamId, const Text& /*teamName*/) { addMet(nearBys_, teamId); }   // a player came into view

 private:
  const List<Friend>& refreshed(List<Friend>& met);
  static void addMet(List<Friend>& met, uint64_t teamId);
  static void notify();

  static inline Event<const List<Friend>&> changed_;
  List<Friend> friends_, recents_ = empty, nearBys_ = empty;
};

}  // namespace Kelvo
