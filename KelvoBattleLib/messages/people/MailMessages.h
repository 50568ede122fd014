/*
 * Defines the messages for listing, reading, deleting and sending mail and for collecting its
 * rewards. Mail_GetStatus gives a count and the time of the latest mail, and Mail_GetList fetches
 * the mails themselves. The requests to read, delete or collect name mails by uid and take a list,
 * so one request can cover several.
 */
#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/RewardRecords.h"

namespace KelvoBattleLib {

struct MailSchema;

struct Mail_GetStatus : Request<254> {
  FIELDS()

  struct Result : Reply<1049> {
    int totalCount = 0;
    uint32_t lastTime = 0;  // time of the latest mail, in Unix seconds
    FIELDS(totalCount, lastTime)
  };
};

struct Mail_GetList : Request<255> {
  uint32_t startTime = 0;  // Unix seconds; the list has only mails from before that time
  FIELDS(startTime)

  struct Result : Reply<1050> {
    List<Ref<MailSchema>> mails;
    FIELDS(mails)
  };
};

struct Mail_NewMail : Request<256> {
  FIELDS()

  struct Result : Push<1051> {
    uint32_t mailTimeSec = 0;  // Unix seconds
    FIELDS(mailTimeSec)
  };
};

struct Mail_Read : Request<257> {
  List<uint64_t> mailUids;
  FIELDS(mailUids)

  struct Result : Reply<1052> {
    FIELDS()
  };
};

struct Mail_Delete : Request<258> {
  List<uint64_t> mailUids;
  FIELDS(mailUids)

  struct Result : Reply<1053> {
    FIELDS()
  };
};

struct Mail_ReceiveReward : Request<259> {
  struct ResultElem : Record {
    uint64_t mailUid = 0;
    // Kept for each mail, so the mails of one request can have different outcomes.
    ApplyRewardResult result{};
    FIELDS(mailUid, result)
  };

  List<uint64_t> mailUids;
  FIELDS(mailUids)

  struct Result : Reply<1054> {
    List<Ref<ResultElem>> results;
    Ref<RewardInfo> reward;  // all rewards together
    FIELDS(results, reward)
  };
};

struct Mail_SendMsg : Request<260> {
  ENUM(Error, None, NoReceiver);
  Text title;
  Text msg;
  // The receiver is given by name, not by id, and the name may match nobody; NoReceiver stands for
  // that case.
  Text receiverName;
  FIELDS(title, msg, receiverName)

  struct Result : Reply<1055> {
    Error error{};
    FIELDS(error)
  };
};

struct Mail_SendGuild : Request<261> {
  ENUM(Error, None, NoGuild);
  Text title;
  Text msg;
  FIELDS(title, msg)

  struct Result : Reply<1056> {
    Error error{};
    FIELDS(error)
  };
};

}  // namespace KelvoBattleLib
