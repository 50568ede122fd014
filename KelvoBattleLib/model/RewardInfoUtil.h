#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

struct RewardInfo;

// Queries about a reward. All except NeedInventorySpace() accept null.
struct RewardInfoUtil {
  // A part of a reward to display. Both members are empty if the index is out of range.
  struct Entry {
    Ref<Record> record;  // experience, points, item, stack, quest scroll, vehicle or pet
    ItemType recipe{};   // set instead for a craft recipe: the item it makes
    explicit operator bool() const { return record || recipe != ItemType{}; }
  };

  static bool IsEmpty(const Ref<RewardInfo>& reward);
  static bool IsGoldExpOnly(const Ref<RewardInfo>& reward);  // false if the character levels up
  static int Count(const Ref<RewardInfo>& reward);           // number of entries to display
  static Entry get(const Ref<RewardInfo>& reward, int idx);
  static int NeedInventorySpace(const Ref<RewardInfo>& reward, FunctionRef<bool(ItemType)> hasMaterial);
  static std::string BuildSummary(const Ref<RewardInfo>& reward);  // for logs
};

}  // namespace KelvoBattleLib
