#pragma once
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

// A target of the field guide: what to hunt or obtain, and how often.
struct FieldGuideThumbnail : Record {
  Text tid;  // kind of a monster, or name of an item
  int count = 0;
  bool isNull() const { return tid.isEmpty() || count == 0; }
  FIELDS(tid, count)

  ItemType getItemType() const { return itemType_; }
  bool checkItemType(ItemType type) const { return type == itemType_; }

 private:
  friend class FieldGuideTable;
  ItemType itemType_{};
};

struct FieldGuideReward : Record {
  bool isPointType = false;
  Text kind;  // type of points, or name of an item
  int count = 0;
  bool isNull() const { return kind.isEmpty() || count == 0; }
  FIELDS(isPointType, kind, count)

  // Return false or None if the reward is of the other kind or has an unknown name, which is logged.
  bool TryGetPointType(RewardType& type) const;
  bool TryGetItemType(ItemType& type) const;
  RewardType GetPointType() const;
  ItemType GetItemType() const;
};

// An entry of the field guide, which is available in its week.
struct FieldGuideData : CSVTableData {
  static constexpr int THUMBNAIL_COUNT = 5;

  int id = 0;
  int week = 0;
  bool disabled = false;
  FieldGuideType type{};
  bool specialreward = false;
  int specialrewardcollectcutline = 0;  // number of completed entries required for the special reward
  List<Ref<const FieldGuideThumbnail>> thumbnails;
  List<Ref<const FieldGuideReward>> rewards;
  FIELDS(id, week, disabled, type, specialreward, specialrewardcollectcutline, thumbnails, rewards)
  COLUMNS(id, week, disabled, type, specialreward, specialrewardcollectcutline, upTo<THUMBNAIL_COUNT>(thumbnails),
          untilEmpty(rewards))

  bool IsCompleted(const List<int>& progress) const;  // `progress` has one count per thumbnail
};

class FieldGuideTable : public DataTable<FieldGuideData> {
 public:
  using Entries = List<Ptr<const FieldGuideData>>;
  struct Position {
    int id = 0;
    int target = 0;  // index of the thumbnail
  };

  void OnPostLoadData(bool fromRawFiles) override;

  // Disabled entries are omitted, and get() also omits special rewards.
  Entries get(FieldGuideType type) const { return datasByType_.get(type); }
  Entries getByWeek(FieldGuideType type, int week) const;
  Ptr<const FieldGuideData> getSpecialReward(FieldGuideType type, int week) const;
  List<Position> GetPositionIndices(FieldGuideType type, const Text& tid) const;  // empty if no entry has this target

 private:
  Dict<FieldGuideType, Entries> datasByType_ = empty, specialRewardType_ = empty;
  Dict<FieldGuideType, Dict<Text, List<Position>>> positionIndices_ = empty;
};

}  // namespace KelvoBattleLib
