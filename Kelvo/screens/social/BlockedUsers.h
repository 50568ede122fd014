#pragma once
#include "Kelvo/Base.h"

// Blocked players, whose lines the player doesn't want to read. The server keeps them with the character.
namespace Kelvo::BlockedUsers {

bool isBlocked(uint64_t teamId);
// Both call back once the server has agreed. The conversation with somebody who is blocked ends.
void block(uint64_t teamId, const Text& teamName, Callback<> onDone = {});
void unblock(uint64_t teamId, Callback<> onDone = {});

}  // namespace Kelvo::BlockedUsers

namespace Kelvo {

// Names that this run of the game remembers.
class BlockUserList {
 public:
  const List<Text>& BlockList() const { return blockList_; }
  bool IsBlocked(const Text& teamName) const { return blockList_.contains(teamName); }
  void Block(const Text& teamName) { blockList_.add(teamName); }
  void Unblock(const Text& teamName) { blockList_.remove(teamName); }

 private:
  List<Text> blockList_ = empty;
};

}  // namespace Kelvo
