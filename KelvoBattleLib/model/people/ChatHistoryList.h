#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// The latest entries of a running log. They are dropped by the bucket, so that not every new one moves all others.
template <class T>
class ChatHistoryList {
 public:
  static constexpr int LatestChatCount = 20;  // in a bucket
  static constexpr int MaxBucketCount = 10;
  static constexpr int MaxChatOnHold = LatestChatCount * MaxBucketCount;

  void Add(T chat) {
    if (Count() == MaxChatOnHold) chats_ = chats_.last(MaxChatOnHold - LatestChatCount);
    chats_.add(std::move(chat));
  }
  void Clear() { chats_ = empty; }
  int Count() const { return chats_.size(); }

  // None outside of what is held.
  T GetAt(int idx) const { return chats_.get(Count() - 1 - idx); }  // from the newest one
  T GetAt02(int idx) const { return chats_.get(idx); }              // from the oldest one
  // Those of the newest bucket and the one before it, the oldest first.
  List<T> GetLatestChats() const {
    int newest = Count() % LatestChatCount;
    return chats_.last((newest ? newest : LatestChatCount) + LatestChatCount);
  }

 private:
  List<T> chats_ = empty;
};

}  // namespace KelvoBattleLib
