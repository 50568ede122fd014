/*
 * Registers the sign-in records and messages, and serializes ServerInfo by hand as a count
 * followed by that many pairs of key and value.
 */
#include "KelvoBattleLib/messages/session/SignInMessages.h"

#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

RECORDS(GameServerStatus, MyCharacter)
MESSAGES(signInMessages, Auth, Auth::Result, AuthToGameServer, AuthToGameServer::Result, AuthToGlobalServer,
         AuthToGlobalServer::Result, GetGameServer, GetGameServer::Result, SelectGameServer, SelectGameServer::Result,
         CancelSelectGameServer, CancelSelectGameServer::Result, ServerInfo)

void ServerInfo::fieldList(ISynchronizer& s) {
  int count = values.size();
  s("count", count);
  if (s.reading()) {
    // Drops earlier entries, so that reading into a used message replaces them; a count of 0 or -1
    // leaves the dictionary empty.
    values = empty;
    for (int i = 0; i < count; ++i) {
      Text key, val;
      s.all("key, val", key, val);
      Add(std::move(key), std::move(val));
    }
  } else {
    for (auto [key, val] : values) {
      Text name = key;
      s.all("key, val", name, val);
    }
  }
}

}  // namespace KelvoBattleLib
