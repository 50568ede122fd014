/*
 * Keeps the lasting progress of a character: purchases, content tickets, events, collections,
 * recipes and the field guide. Purchases and tickets are lists searched by key, where methods that
 * change something add a missing row first and most plain reads fall back to a default.
 * Collections, recipes and the field guide are held by their own records, to which many methods
 * here simply forward. The field guide methods also compare those records with table rows that
 * state how much is required.
 */
#include <algorithm>
#include <limits>

#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"
#include "KelvoBattleLib/tables/content/FieldGuideTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

// --- purchases

Ref<PurchaseSchema> TeamInfo::findPurchase(const Text& storeId) const {
  return purchases.getIf([&](auto& purchase) { return purchase->storeId() == storeId; });
}

int TeamInfo::GetPurchaseCount(const Text& storeId, StoreRestrictResetType restrictResetType) const {
  auto purchase = findPurchase(storeId);
  if (!purchase) return 0;
  // Although the method is const, it clears the held row once its limit period is over, so a read
  // can change the stored purchase.
  if (isLimitReset(restrictResetType, purchase->time)) purchase->clear();
  return purchase->count;
}

Ref<PurchaseSchema> TeamInfo::AddPurchase(const Text& storeId, StoreRestrictResetType restrictResetType, int count) {
  auto purchase = findPurchase(storeId);
  if (!purchase) purchase = purchases.add(make<PurchaseSchema>(Id(), storeId));
  // The count has to be read before the time is updated, since the reset is judged by the time of
  // the previous purchase. With 3 held and no reset due, buying 2 more gives 5.
  purchase->count = GetPurchaseCount(storeId, restrictResetType) + count;
  purchase->time = TimeUtil::GetCurrentUSec();
  return purchase;
}

// --- tickets

Ref<TicketSchema> TeamInfo::FindTicket(ContentType contentType) const {
  return tickets.getIf([&](auto& ticket) { return ticket->contentType() == contentType; });
}

Ref<TicketSchema> TeamInfo::AddTicket(ContentType contentType, int currentDay) {
  // Adds a row without looking for an existing one. ticketOf does that check first, so changes
  // should go through it to keep one row per content type.
  return tickets.add(make<TicketSchema>(Id(), contentType, currentDay));
}

Ref<TicketSchema> TeamInfo::ticketOf(ContentType contentType, int currentDay) {
  auto ticket = FindTicket(contentType);
  return ticket ? ticket : AddTicket(contentType, currentDay);
}

int TeamInfo::GetTicketRemain(ContentType contentType, int currentDay) const {
  auto ticket = FindTicket(contentType);
  // Asking doesn't create a ticket: content without a row reports its default number.
  return ticket ? ticket->getRemain(currentDay) : TicketSchema::getDefault(contentType);
}

int TeamInfo::GetTicketRechargedCount(ContentType contentType, int currentDay) const {
  auto ticket = FindTicket(contentType);
  return ticket ? ticket->getPaidCount(currentDay) : 0;
}

Ref<TicketSchema> TeamInfo::AddTicketPaid(ContentType contentType, int currentDay, int val) {
  auto ticket = ticketOf(contentType, currentDay);
  ticket->AddPaid(val, currentDay);
  return ticket;
}

Ref<TicketSchema> TeamInfo::UseSimpleTicket(ContentType contentType, int currentDay, int val) {
  auto ticket = ticketOf(contentType, currentDay);
  ticket->useSimple(val, currentDay);
  return ticket;
}

bool TeamInfo::IsOutOfTimedTicket(ContentType contentType, uint32_t startUsec, uint32_t endUsec) {
  // Unlike GetTicketRemain, this query adds a missing ticket, starting at day 0, because the check
  // needs the fields of a row.
  auto ticket = ticketOf(contentType, 0);
  return TicketSchema::IsOutOfTimedTicket(startUsec, endUsec, contentType, ticket->changedDay, ticket->remainFree,
                                          ticket->remainPaid);
}

std::pair<Ref<TicketSchema>, int> TeamInfo::UseTimedTicket(ContentType contentType, uint32_t startUsec,
                                                           uint32_t endUsec) {
  // A new ticket starts at day 0, as in IsOutOfTimedTicket. The caller gets the row together with
  // the result of useTimedTicket.
  auto ticket = ticketOf(contentType, 0);
  int used = ticket->useTimedTicket(startUsec, endUsec);
  return {ticket, used};
}

void TeamInfo::SetTicket(const Ref<TicketSchema>& ticket) {
  // A held row is updated field by field and stays the same object, so references returned earlier
  // see the new values. Only a content type without a row takes over the given ticket.
  auto held = FindTicket(ticket->contentType());
  if (!held) {
    tickets.add(ticket);
    return;
  }
  held->changedDay = ticket->changedDay;
  held->paidCount = ticket->paidCount;
  held->remainFree = ticket->remainFree;
  held->remainPaid = ticket->remainPaid;
}

// --- events

Ref<EventDataSchema> TeamInfo::findEventDataSchema(uint64_t eventId) const {
  return findEventData(teamEvents, eventId);
}
Ref<EventDataSchema> TeamInfo::updateEventDataSchema(const Ref<EventDataSchema>& eventSchema) {
  return updateEventData(teamEvents, eventSchema);
}

// --- collections and recipes

bool TeamInfo::isCollectionCompleted(int collectionId) const { return collection->IsCollected(collectionId); }
void TeamInfo::addCollectionsCompleted(int collectionId) { collection->AddCollected(collectionId); }

List<int> TeamInfo::getCollectionImprinteds(int collectionId) const {
  return collection->GetCollectionImprinteds(collectionId);
}
void TeamInfo::setCollectionImprinteds(int collectionId, List<int> counts) {
  collection->SetCollectionImprinteds(collectionId, std::move(counts));
}

int TeamInfo::getCollectionImprinted(const CollectionData& collectionData, int matIdx) const {
  // A completed collection answers with the full number its table row requires, without consulting
  // the collecting count. An index without a material gives 0.
  if (!isCollectionCompleted(collectionData.id)) return collection->GetCollectingCount(collectionData.id, matIdx);
  auto material = collectionData.getMaterial(matIdx);
  return material ? material->count : 0;
}

int TeamInfo::getCollectionImprinted(const CollectionData& collectionData, const CollectionMaterial& material) const {
  // Finds the position by material id, since progress is stored by position. A material that isn't
  // part of the collection counts as 0.
  int matIdx = collectionData.materials.indexIf([&](auto& other) { return other->matId == material.matId; });
  return matIdx < 0 ? 0 : getCollectionImprinted(collectionData, matIdx);
}

List<int> TeamInfo::setCollectionImprint(int collectionId, int matIdx, int count) {
  auto counts = getCollectionImprinteds(collectionId);
  // The count is added to what is already imprinted: 2 at this position and a count of 3 give 5.
  // The whole list is then written back and returned.
  counts.set(matIdx, counts.get(matIdx) + count);
  setCollectionImprinteds(collectionId, counts);
  return counts;
}

void TeamInfo::AddCraftAvailable(int craftId) { craft->AddAvailable(craftId); }
bool TeamInfo::IsCraftAvailable(int craftId) const { return craft->IsAvailable(craftId); }

// --- field guide

bool TeamInfo::isFieldGuideCompleted(int id) const { return fieldGuideInfo->IsCompleted(id); }

bool TeamInfo::tryGetFieldGuideCompletedCount(FieldGuideType type, int week, int& total, int& completed) const {
  auto special = Data::table<FieldGuideTable>()->getSpecialReward(type, week);
  // Without a reward row the required total is 0, and the check below then returns false however
  // many entries are completed. Both output values are set in either case.
  total = special ? special->specialrewardcollectcutline : 0;
  completed = getFieldGuideCompletedCount(type);
  return total > 0 && completed >= total;
}

bool TeamInfo::isFieldGuideCompleted(int week, FieldGuideType type) const {
  // The two numbers are needed only for the call. This overload differs from the others by its
  // argument order, week before type.
  int total, completed;
  return tryGetFieldGuideCompletedCount(type, week, total, completed);
}

int TeamInfo::getFieldGuideCompletingCount(int id, int index) const {
  return fieldGuideInfo->GetCompletingCount(id, index);
}

bool TeamInfo::isFieldGuideCompleted(int id, int index, const FieldGuideThumbnail& thumb, int& completing) const {
  // Set whether or not the target is reached, so the caller can show partial progress.
  completing = getFieldGuideCompletingCount(id, index);
  return completing >= thumb.count;
}

int TeamInfo::getFieldGuideCompletedCount(FieldGuideType type) const { return fieldGuideInfo->GetCompletedCount(type); }

int TeamInfo::getFieldGuideCompletedCount(int id, const List<Ref<const FieldGuideThumbnail>>& thumbs) const {
  auto counts = fieldGuideInfo->GetCompletings(id);
  int reached = 0;
  // Stops at the shorter list, so a guide with fewer stored counts than thumbnails is no problem.
  // Counts 3 and 1 against required 3 and 2 give 1.
  for (int i = 0; i < std::min(counts.size(), thumbs.size()); ++i) reached += counts[i] >= thumbs[i]->count;
  return reached;
}

// Adds progress to each guide entry in which tid appears. Entries that can't take the full amount,
// belong to another week or are completed already are passed over one by one, without stopping the
// rest.
bool TeamInfo::applyFieldGuideCompletingCount(FieldGuideType type, const Text& tid, int addCount,
                                              const OnFieldGuideCompleting& onCompleting,
                                              const OnFieldGuideCompleted& onCompleted) {
  // The check of the thumbnail's count below already bounds the sum, so AddCompletings gets a
  // limit far above it.
  constexpr int noLimit = std::numeric_limits<int>::max() / 2;
  auto table = Data::table<FieldGuideTable>();
  auto positions = table->GetPositionIndices(type, tid);
  auto guide = fieldGuideInfo;
  for (auto [id, target] : positions) {
    auto row = table->Get(id);
    // A missing row or thumbnail allows 0, so a positive addCount never fits there.
    auto thumbnail = row ? row->thumbnails.get(target) : nullptr;
    // The sum is formed in 64 bits so that it can't overflow. An amount that is too large is not
    // cut down: at 4 of 5, adding 1 fits, but adding 2 skips the entry and leaves it at 4.
    bool fits = int64_t(guide->GetCompletingCount(id, target)) + addCount <= (thumbnail ? thumbnail->count : 0);
    if (!fits || !guide->IsMatchWeek(id) || guide->IsCompleted(id)) continue;

    auto counts = guide->AddCompletings(id, target, addCount, noLimit, 0);
    // Asked after the counts were added, because this addition may be the one that finishes the
    // entry.
    bool isUnfinished = guide->IsCompleting(id);
    // Marked as completed before the callback runs, so the callback already sees the final state.
    if (!isUnfinished) guide->AddCompleted(id);
    // Exactly one of the two callbacks applies to an entry, and an empty one is skipped.
    if (auto& notify = isUnfinished ? onCompleting : onCompleted) notify(id, type, guide->weeks, counts);
  }
  // True means that tid belongs to some entry of this type, even if every one of them was passed
  // over; it doesn't prove that progress was made.
  return !positions.isEmpty();
}

// No check for completion is made at this level, so callers should ask isFieldGuideCompleted
// before they record a reward.
void TeamInfo::applyFieldGuideElementRewarded(int id) { fieldGuideInfo->AddElementRewarded(id); }
bool TeamInfo::isFieldGuideElementRewarded(int id) const { return fieldGuideInfo->IsElementRewarded(id); }
int TeamInfo::getFieldGuideElementRewardedCount(FieldGuideType type) const {
  return fieldGuideInfo->GetElementRewardedCount(type);
}
void TeamInfo::applyFieldGuideSpecialRewarded(int id) { fieldGuideInfo->AddSpecialRewarded(id); }
bool TeamInfo::isFieldGuideSpecialRewarded(int id) const { return fieldGuideInfo->IsSpecialRewarded(id); }
bool TeamInfo::checkFieldGuideWeeks() const { return fieldGuideInfo->CheckWeeks(); }
int TeamInfo::getFieldGuideWeeks() const { return fieldGuideInfo->weeks; }

}  // namespace KelvoBattleLib
