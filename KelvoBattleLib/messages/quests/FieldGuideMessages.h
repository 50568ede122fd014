#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

// Field guide and collections.
namespace KelvoBattleLib {

struct RewardInfo;

struct FieldGuide_GetSpecialReward : Request<1404> {
  FieldGuideType type{};
  int id = 0;
  FIELDS(type, id)

  struct Result : Reply<1406> {
    Ref<RewardInfo> reward;
    bool rewardMailSent = false;  // the reward is in the mailbox, not in the bag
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
  Text tid = "";  // ID of the monster or item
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

// Uses up items for one of the materials that a collection needs.
struct CollectionImprint : Request<139> {
  int collectionId = 0;
  int matIdx = 0;
  List<uint64_t> itemIds;
  FIELDS(collectionId, matIdx, itemIds)

  struct Result : Reply<965> {
    int collectionId = 0;
    List<int> counts;  // of all materials of the collection
    FIELDS(collectionId, counts)
  };
};

}  // namespace KelvoBattleLib
