#pragma once
#include "Kelvo/Base.h"

// Players whose messages, invitations and other requests are hidden, without telling them. The server stores them with
// the character.
namespace Kelvo::BlockedUsers {

bool isBlocked(uint64_t teamId);
// Both call back once the server has confirmed. Blocking a player also removes the whispers with him, and ends a
// friendship, since friends see where the player is.
void block(uint64_t teamId, const Text& teamName, Callback<> onDone = {});
void unblock(uint64_t teamId, Callback<> onDone = {});

}  // namespace Kelvo::BlockedUsers

namespace Kelvo {

// Names of blocked players, kept until the game closes.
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
