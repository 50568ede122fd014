#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// The latest entries of a log, such as a chat. Old entries are dropped one bucket at a time, so that adding an entry
// doesn't always move all others.
template <class T>
class ChatHistoryList {
 public:
  static constexpr int LatestChatCount = 20;  // entries per bucket
  static constexpr int MaxBucketCount = 10;
  static constexpr int MaxChatOnHold = LatestChatCount * MaxBucketCount;

  void Add(T chat) {
    if (Count() == MaxChatOnHold) chats_ = chats_.tail(MaxChatOnHold - LatestChatCount);
    chats_.add(std::move(chat));
  }
  void Clear() { chats_ = empty; }
  int Count() const { return chats_.size(); }

  // These return a default value if the index is out of range.
  T GetAt(int idx) const { return chats_.get(Count() - 1 - idx); }  // 0 is the newest one
  T GetAt02(int idx) const { return chats_.get(idx); }              // 0 is the oldest one
  // Returns the entries of the last two buckets, oldest first.
  List<T> GetLatestChats() const {
    int newest = Count() % LatestChatCount;
    return chats_.tail((newest ? newest : LatestChatCount) + LatestChatCount);
  }

 private:
  List<T> chats_ = empty;
};

}  // namespace KelvoBattleLib
