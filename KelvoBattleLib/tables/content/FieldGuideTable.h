#pragma once
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

// Target of the field guide: what has to be hunted or obtained, and how often.
struct FieldGuideThumbnail : Record {
  Text tid;  // a kind of monster, or the name of an item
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
  Text kind;  // of points, or the name of an item
  int count = 0;
  bool isNull() const { return kind.isEmpty() || count == 0; }
  FIELDS(isPointType, kind, count)

  // False and None for the other kind, and for an unknown name, which is logged.
  bool TryGetPointType(RewardType& type) const;
  bool TryGetItemType(ItemType& type) const;
  RewardType GetPointType() const;
  ItemType GetItemType() const;
};

// An entry that the field guide offers in its week.
struct FieldGuideData : CSVTableData {
  static constexpr int THUMBNAIL_COUNT = 5;

  int id = 0;
  int week = 0;
  bool disabled = false;
  FieldGuideType type{};
  bool specialreward = false;
  int specialrewardcollectcutline = 0;  // entries of its kind to complete before the special one
  List<Ref<const FieldGuideThumbnail>> thumbnails;
  List<Ref<const FieldGuideReward>> rewards;
  FIELDS(id, week, disabled, type, specialreward, specialrewardcollectcutline, thumbnails, rewards)
  COLUMNS(id, week, disabled, type, specialreward, specialrewardcollectcutline, upTo<THUMBNAIL_COUNT>(thumbnails),
          untilEmpty(rewards))

  bool IsCompleted(const List<int>& progress) const;  // by the places of the thumbnails
};

class FieldGuideTable : public DataTable<FieldGuideData> {
 public:
  using Entries = List<Ptr<const FieldGuideData>>;
  struct Position {
    int id = 0;
    int target = 0;  // the place among the entry's thumbnails
  };

  void OnPostLoadData(bool fromRawFiles) override;

  // Disabled entries are in none of these.
  Entries get(FieldGuideType type) const { return datasByType_.get(type); }  // the ordinary ones; none without any
  Entries getByWeek(FieldGuideType type, int week) const;
  Ptr<const FieldGuideData> getSpecialReward(FieldGuideType type, int week) const;
  List<Position> GetPositionIndices(FieldGuideType type, const Text& tid) const;  // none for one that nobody wants

 private:
  Dict<FieldGuideType, Entries> datasByType_ = empty, specialRewardType_ = empty;
  Dict<FieldGuideType, Dict<Text, List<Position>>> positionIndices_ = empty;
};

}  // namespace KelvoBattleLib
