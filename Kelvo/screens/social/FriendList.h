#pragma once
#include <functional>

#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"

namespace Kelvo {

// Friends, requests, and players met lately. Each sign-in brings another list; who listens hears of it, too.
class FriendList : public Object {
 public:
  static constexpr int mostMet = 20;
  using Friend = Ref<FriendInfo>;

  static inline Ref<FriendList> instance;
  static void set(Ref<FriendList> list);
  static inline Event<> onMet;  // Recents or NearBys have one more
  // The listener hears of all ties at once, and then of each change for as long as the token lives.
  [[nodiscard]] static Subscription Subscribe(std::function<void(const List<Friend>&)> listener);

  explicit FriendList(List<Friend> friends) : friends_(friends.isNone() ? List<Friend>(empty) : std::move(friends)) {}

  List<Friend> Friends() const;
  List<Friend> Families() const;
  List<Friend> Request() const;  // asked for, by either
  // These two from the latest on. Who is known among them reads as such.
  const List<Friend>& Recents() { return others(recents_); }
  const List<Friend>& NearBys() { return others(nearBys_); }

  Friend GetFriendInfo(uint64_t id) const;  // none for a stranger
  FriendType IsFriend(uint64_t id) const;   // the tie, whatever it is
  bool isUnknown(uint64_t id) const { return IsFriend(id) == FriendType::None; }
  bool isFamily(uint64_t id) const;

  void Add(const Friend& entry);  // in place of the former tie
  void Remove(uint64_t friendId);
  void AddRecents(uint64_t teamId, const Text& /*teamName*/) { meet(recents_, teamId); }  // somebody was looked at
  void AddNearBy(uint64_t teamId, const Text& /*teamName*/) { meet(nearBys_, teamId); }   // or came into sight

 private:
  const List<Friend>& others(List<Friend>& met);
  static void meet(List<Friend>& met, uint64_t teamId);
  static void tell();

  static inline Event<const List<Friend>&> changed_;
  List<Friend> friends_, recents_ = empty, nearBys_ = empty;
};

}  // namespace Kelvo
