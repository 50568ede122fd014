/*
 * Accumulates rewards and converts them for mails. Merge() sums amounts, combines points and
 * stacks by type and appends the other records, which both rewards then share. For a mail,
 * prepareToSendMail() strips ids, owners and empty parts before the reward is stored, and
 * prepareToReceiveMail() gives new ids after it is read back. Such a reward may lack whole parts,
 * so Merge() creates them as needed.
 */
#include "KelvoBattleLib/model/RewardRecords.h"

#include <algorithm>

#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

RECORDS(PointElem, PointReward, GainExpInfo, ContentOpen, SystemSupport, RewardInfo)

// --- PointReward

void PointReward::Add(RewardType type, int64_t nval) {
  // A change of 0 creates no entry, but an entry that drops to 0 stays: adding 5 and then -5
  // leaves one with 0 points.
  if (nval == 0) return;
  if (auto* held = vals.find([&](auto& entry) { return entry->type == type; }))
    (*held)->point += nval;
  else
    vals.add(make<PointElem>(type, nval));
}

int64_t PointReward::Get(RewardType type) const {
  auto* held = vals.find([&](auto& entry) { return entry->type == type; });
  return held ? (*held)->point : 0;
}

// Since the entries are shared, Add() on the copy also changes the original if the type is already
// listed. A new type goes into the copy's list alone.
Ref<PointReward> PointReward::Clone() const {
  auto copy = make<PointReward>();
  copy->vals.addAll(vals);
  return copy;
}

// --- ContentOpen and SystemSupport

void ContentOpen::Merge(const Ref<ContentOpen>& newContents) {
  if (newContents) newContents->eventSchemas.forEach([&](auto& event) { insertEventSchemas(event); });
}

void ContentOpen::insertEventSchemas(const Ref<EventDataSchema>& insertEventSchema) {
  if (!insertEventSchema || eventSchemas.isAbsent()) return;
  if (!findEventData(eventSchemas, insertEventSchema->eventId)) eventSchemas.add(insertEventSchema);
}

SystemSupport::SupportType SystemSupport::getSupportType(std::string_view srcValue) {
  auto text = lower(srcValue);
  if (text == "expandinventory") return SupportType::ExpandInventory;
  if (text == "expandwarehouse") return SupportType::ExpandWarehouse;
  return SupportType::None;
}

// --- RewardInfo

// Creates a missing part. Rewards from JSON may lack any of them.
template <class T>
static T& present(Ref<T>& part) {
  if (!part) part = make<T>();
  return *part;
}

// Adds each stack to the existing one of the same type, or as a new one.
template <class T>
static void mergeStacks(List<Ref<T>>& own, const List<Ref<T>>& others) {
  // With 2 of type 100 and 1 of type 200, merging 3 of type 100 and 4 of type 300 gives 5, 1 and
  // 4. A newly added stack is the other reward's own record, so a later merge raises its num there
  // too.
  for (auto& other : others) {
    if (auto* held = own.find([&](auto& stack) { return stack->subId == other->subId; }))
      (*held)->num += other->num;
    else
      own.add(other);
  }
}

void RewardInfo::Merge(const Ref<RewardInfo>& reward) {
  if (!reward) return;
  // The platform of the latest purchase wins and the crystals add up. No other field is carried
  // over.
  if (auto& bought = reward->cashPurchased) {
    auto& own = present(cashPurchased);
    own.platform = bought->platform;
    own.crystal += bought->crystal;
  }
  // gainExp is summed, while newLevel and newExp keep the larger value, each compared on its own.
  if (auto& gained = reward->exp) {
    auto& own = present(exp);
    own.isLevelUp |= gained->isLevelUp;
    own.newLevel = std::max(own.newLevel, gained->newLevel);
    own.newExp = std::max(own.newExp, gained->newExp);
    own.gainExp += gained->gainExp;
  }
  if (reward->points)
    for (auto& entry : reward->points->vals) present(points).Add(entry->type, entry->point);
  items.addAll(reward->items);
  vehicles.addAll(reward->vehicles);
  pets.addAll(reward->pets);
  present(contentOpen).Merge(reward->contentOpen);
  systemSupports.addAll(reward->systemSupports);
  mergeStacks(materials, reward->materials);
  mergeStacks(questScroll, reward->questScroll);
  // An absent recipe list stays absent unless the other reward has one. The check below runs
  // against the growing list, so it also drops repeats within the other reward.
  if (!reward->craftRecipes.isAbsent() && craftRecipes.isAbsent()) craftRecipes = empty;
  for (auto recipe : reward->craftRecipes)
    if (!craftRecipes.contains(recipe)) craftRecipes.add(recipe);
  checkProbMaterials |= reward->checkProbMaterials;
}

void RewardInfo::prepareToSendMail() {
  // Changes the records themselves, so rewards that share them through Merge() lose their ids and
  // owners as well.
  auto disown = [](auto& records) {
    for (auto& record : records) record->Id = record->teamId = 0;
  };
  disown(items);
  disown(vehicles);
  disown(pets);
  for (auto& material : materials) material->teamId = 0;

  // Turns empty lists into absent ones, which a serializer that ignores nulls then leaves out.
  auto clearIfEmpty = [](auto&... lists) { ((lists.isEmpty() ? void(lists = nullptr) : void()), ...); };
  clearIfEmpty(items, materials, vehicles, pets, questScroll, craftRecipes, systemSupports);
  if (exp && exp->gainExp == 0) exp = nullptr;
  if (points && points->vals.isEmpty()) points = nullptr;
}

void RewardInfo::prepareToReceiveMail() {
  auto identify = [](auto& records) {
    // Ids that are already set are kept, so a second call changes nothing.
    for (auto& record : records)
      if (record->Id == 0) record->Id = Uid::genUnique();
  };
  identify(items);
  identify(vehicles);
  identify(pets);
}

}  // namespace KelvoBattleLib
