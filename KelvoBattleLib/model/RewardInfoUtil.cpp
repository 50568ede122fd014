/*
 * Answers questions about a reward by reading its parts, without changing them. Count() and get()
 * both flatten the reward through entriesOf(), so an index found with one fits the other while the
 * reward stays unchanged. IsEmpty() and IsGoldExpOnly() share the tests givesExp() and
 * givesItems() instead. These also cover purchases, opened contents and system supports, which
 * have no entry, so a reward can be non-empty and still have a count of 0.
 */
#include "KelvoBattleLib/model/RewardInfoUtil.h"

#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

// Looks at the gained amount alone: a level-up with a gain of 0 doesn't count as experience here.
static bool givesExp(const RewardInfo& reward) { return reward.exp && reward.exp->gainExp > 0; }

static bool opensContents(const RewardInfo& reward) { return reward.contentOpen && reward.contentOpen->hasContents(); }

// Returns whether the reward contains anything besides points and experience.
static bool givesItems(const RewardInfo& reward) {
  return reward.cashPurchased || !reward.items.isEmpty() || !reward.materials.isEmpty() ||
         !reward.questScroll.isEmpty() || !reward.vehicles.isEmpty() || !reward.pets.isEmpty() ||
         opensContents(reward) || !reward.craftRecipes.isEmpty() || !reward.systemSupports.isEmpty();
}

bool RewardInfoUtil::IsEmpty(const Ref<RewardInfo>& reward) {
  return !reward ||
         (!givesExp(*reward) && !(reward->points && !reward->points->vals.isEmpty()) && !givesItems(*reward));
}

bool RewardInfoUtil::IsGoldExpOnly(const Ref<RewardInfo>& reward) {
  if (!reward) return true;
  if (reward->exp && reward->exp->isLevelUp) return false;
  // Compares types, not amounts, so a crystal entry whose amount is back at 0 still makes the
  // result false.
  auto isOther = [](auto& entry) { return entry->type != RewardType::Gold; };
  return !(reward->points && reward->points->vals.any(isOther)) && !givesItems(*reward);
}

static List<RewardInfoUtil::Entry> entriesOf(const Ref<RewardInfo>& reward) {
  List<RewardInfoUtil::Entry> entries = empty;
  if (!reward) return entries;
  auto add = [&](auto& records) {
    for (auto& record : records) entries.add({record});
  };
  if (givesExp(*reward)) entries.add({reward->exp});
  if (reward->points) add(reward->points->vals);
  add(reward->items);
  add(reward->materials);
  add(reward->questScroll);
  add(reward->vehicles);
  add(reward->pets);
  for (auto recipe : reward->craftRecipes) entries.add({nullptr, recipe});
  return entries;
}

int RewardInfoUtil::Count(const Ref<RewardInfo>& reward) { return entriesOf(reward).size(); }

// Builds the whole list anew on every call, so keep that cost in mind when looping over indexes.
RewardInfoUtil::Entry RewardInfoUtil::get(const Ref<RewardInfo>& reward, int idx) { return entriesOf(reward).get(idx); }

// Each item takes a slot of its own, while a material needs one only if hasMaterial() denies its
// type. Vehicles, pets and quest scrolls aren't counted.
int RewardInfoUtil::NeedInventorySpace(const Ref<RewardInfo>& reward, FunctionRef<bool(ItemType)> hasMaterial) {
  return reward->items.size() + reward->materials.count([&](auto& material) { return !hasMaterial(material->type()); });
}

std::string RewardInfoUtil::BuildSummary(const Ref<RewardInfo>& reward) {
  if (!reward) return "null";
  std::string text;
  // Skips an absent list but prints 0 for one that is present and empty, so the log shows the
  // difference.
  auto count = [&](const char* pattern, auto& list) {
    if (!list.isAbsent()) text += format(pattern, list.size());
  };
  if (givesExp(*reward)) text += format("exp:{0} ", reward->exp->gainExp);
  if (reward->points) count("pointKinds:{0} ", reward->points->vals);
  count("items:{0} ", reward->items);
  count("materials:{0} ", reward->materials);
  count("questScrolls:{0} ", reward->questScroll);
  count("vehicles:{0} ", reward->vehicles);
  count("pets:{0} ", reward->pets);
  if (opensContents(*reward))
    for (auto& event : reward->contentOpen->eventSchemas) text += format("contentOpen:{0} ", event->eventId);
  if (!reward->craftRecipes.isEmpty()) count("craftRecipes:{0} ", reward->craftRecipes);
  count("support:{0} ", reward->systemSupports);
  return text;
}

}  // namespace KelvoBattleLib
