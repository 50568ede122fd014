#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

struct RewardInfo;

// Questions about a reward, which may be none.
struct RewardInfoUtil {
  // Part of a reward to show; neither member is set where there is nothing.
  struct Entry {
    Ref<Record> record;  // the experience, an entry of points, an item, a stack, a scroll, a vehicle or a pet
    ItemType recipe{};   // or what a recipe makes
    explicit operator bool() const { return record || recipe != ItemType{}; }
  };

  static bool IsEmpty(const Ref<RewardInfo>& reward);
  static bool IsGoldExpOnly(const Ref<RewardInfo>& reward);  // and no new level
  static int Count(const Ref<RewardInfo>& reward);           // of entries to show
  static Entry get(const Ref<RewardInfo>& reward, int idx);
  static int NeedInventorySpace(const Ref<RewardInfo>& reward, FunctionRef<bool(ItemType)> hasMaterial);
  static std::string BuildSummary(const Ref<RewardInfo>& reward);  // for logs
};

}  // namespace KelvoBattleLib
