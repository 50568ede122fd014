#pragma once
#include "KelvoBattleLib/messages/Message.h"

namespace KelvoBattleLib {

struct GameServerStatus : Record {
  int idx = 0;
  uint8_t busy = 0;  // load from 0 to 3; 255 if locked
  Text addr;         // not serialized, like "users"
  int users = 0;
  FIELDS(idx, busy)

  bool locked() const { return busy == 255; }
};

// A character of the account, on any server.
struct MyCharacter : Record {
  Text name;
  int serverIdx = 0;
  FIELDS(name, serverIdx)
};

struct Auth : LobbyRequest<241> {
  uint64_t userNid = 0;
  Secret<int64_t> platformOtp;  // one-time password from the platform's sign-in
  Text clientver;               // version of the application
  Text packetver;               // version of the protocol
  Text datahash;                // hash of the loaded design data
  FIELDS(userNid, platformOtp, clientver, packetver, datahash)

  struct Result : Reply<1038> {
    Text result;           // error key; empty on success
    uint64_t userNid = 0;  // 0 also means failure
    Secret<int64_t> otp;   // for use in AuthToGameServer
    uint32_t loginLockType = 0;
    uint32_t loginLockEndDate = 0;  // Unix seconds
    uint32_t loginLockReason = 0;   // selects the text "loginlockreason.N"
    List<Ref<GameServerStatus>> gameServerList;
    int recommendServerIdx = 0;
    List<Ref<MyCharacter>> myCharacters;  // on all servers
    bool isManager = false;
    FIELDS(result, userNid, otp, loginLockType, loginLockEndDate, loginLockReason, gameServerList, recommendServerIdx,
           myCharacters, isManager)
  };
};

struct AuthToGameServer : LobbyRequest<243> {
  int accountType = 0;
  Text accountId;
  uint64_t userNid = 0;
  Secret<int64_t> otp;  // the one from Auth::Result
  Text clientver;
  Text packetver;
  Text datahash;
  FIELDS(accountType, accountId, userNid, otp, clientver, packetver, datahash)

  struct Result : Reply<1040> {
    Secret<int> authKey;  // sent with each later request
    int duplicateGameSvrIdx = 0;
    Text errmsg;  // empty on success
    int ServerLocaleType = 0;
    int ServerIdx = 0;
    FIELDS(authKey, duplicateGameSvrIdx, errmsg, ServerLocaleType, ServerIdx)
  };
};

struct AuthToGlobalServer : LobbyRequest<1509> {
  uint64_t teamId = 0;
  int localeType = 0;
  int serverIdx = 0;
  Text clientver;
  Text packetver;
  Text datahash;
  FIELDS(teamId, localeType, serverIdx, clientver, packetver, datahash)

  struct Result : Reply<1510> {
    Text errmsg;  // empty on success
    FIELDS(errmsg)
  };
};

struct GetGameServer : LobbyRequest<246> {
  FIELDS()

  struct Result : Reply<1043> {
    Text gameServerAddr;
    Text battleStateId;
    Text fieldId;
    FIELDS(gameServerAddr, battleStateId, fieldId)
  };
};

struct SelectGameServer : LobbyRequest<242> {
  int gameServerIdx = 0;
  FIELDS(gameServerIdx)

  struct Result : Reply<1039> {
    Text error;            // empty on success
    int waitingOrder = 0;  // position in the waiting line
    Text gameServerAddr;
    FIELDS(error, waitingOrder, gameServerAddr)
  };
};

struct CancelSelectGameServer : Request<1363> {
  FIELDS()

  struct Result : Reply<1365> {
    Text error;  // empty on success
    FIELDS(error)
  };
};

// Settings of the server, by name.
struct ServerInfo : Push<252> {
  Dict<Text, Text> values = empty;

  void Add(Text key, Text val) { values.add(std::move(key), std::move(val)); }
  FIELDS_BY_HAND
};

}  // namespace KelvoBattleLib
