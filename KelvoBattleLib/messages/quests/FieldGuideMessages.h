#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

// The field guide and the collections.
namespace KelvoBattleLib {

struct RewardInfo;

struct FieldGuide_GetSpecialReward : Request<1404> {
  FieldGuideType type{};
  int id = 0;
  FIELDS(type, id)

  struct Result : Reply<1406> {
    Ref<RewardInfo> reward;
    bool rewardMailSent = false;  // to the mailbox, not into the bag
    FIELDS(reward, rewardMailSent)
  };
};

struct FieldGuide_SubmitCompleted : Request<1405> {
  FieldGuideType type{};
  int id = 0;
  FIELDS(type, id)

  struct Result : Reply<1407> {
    Ref<RewardInfo> reward;
    bool rewardMailSent = false;
    FIELDS(reward, rewardMailSent)
  };
};

struct FieldGuide_UpdateCompletingCount : Push<1401> {
  FieldGuideType type{};
  Text tid = "";  // the monster or the item
  int addCount = 1;
  bool reset = false;
  FIELDS(type, tid, addCount, reset)
  friend std::string toText(const FieldGuide_UpdateCompletingCount& message);
};

struct FieldguideStateNotify : Push<1425> {
  struct Info : Record {
    FIELDS()
  };

  int phase = 0;
  uint32_t phaseEndSec = 0;  // Unix seconds
  FIELDS(phase, phaseEndSec)
};

// --- collections

struct CollectionComplete : Request<140> {
  int collectionId = 0;
  FIELDS(collectionId)

  struct Result : Reply<966> {
    FIELDS()
  };
};

// Gives items up for one of a collection's places.
struct CollectionImprint : Request<139> {
  int collectionId = 0;
  int matIdx = 0;
  List<uint64_t> itemIds;
  FIELDS(collectionId, matIdx, itemIds)

  struct Result : Reply<965> {
    int collectionId = 0;
    List<int> counts;  // of all places
    FIELDS(collectionId, counts)
  };
};

}  // namespace KelvoBattleLib
