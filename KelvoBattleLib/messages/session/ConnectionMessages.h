#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "TovakCoreLib/base/DateTime.h"

namespace KelvoBattleLib {

// --- connection and time

struct Ping : LobbyRequest<247> {
  int64_t sendTime = 0;  // game tick
  uint32_t mobileCode = 0;
  FIELDS(sendTime, mobileCode)

  struct Result : Reply<1044> {
    int64_t sendTime = 0;
    int64_t serverTick = 0;
    FIELDS(sendTime, serverTick)
  };
};

struct TimeSync : LobbyRequest<248> {
  int count = 0;  // number of attempts before this one
  int64_t clienttick = 0;
  FIELDS(count, clienttick)

  struct Result : Reply<1045> {
    int count = 0;
    int64_t clienttick = 0;
    int64_t servertick = 0;
    DateTime timebasis;
    int64_t testTick = 0;
    FIELDS(count, clienttick, servertick, timebasis, testTick)
  };

  struct TestTickNotify : Push<1330> {
    int64_t testTick = 0;
    FIELDS(testTick)
  };
};

struct AppPauseState : LobbyRequest<253> {
  bool pauseStatus = false;
  bool switchingApp = false;  // paused because the player has switched to another application
  FIELDS(pauseStatus, switchingApp)
};

// --- data store

struct DataStore_Subscribe : Request<143> {
  int storeType = 0;
  Text key;
  Text version;
  FIELDS(storeType, key, version)
};

struct DataStore_Unsubscribe : Request<144> {
  int storeType = 0;
  Text key;
  FIELDS(storeType, key)
};

struct DataStore_DataNotify : Push<145> {
  int storeType = 0;
  Text key;
  Bytes buf;
  int length = 0;
  FIELDS(storeType, key, buf, length)

  ByteView data() const { return counted(buf, length); }
};

}  // namespace KelvoBattleLib
