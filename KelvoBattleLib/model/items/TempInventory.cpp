/*
 * Implements two containers for items and material stacks. TempInventory keeps them in two lists
 * and merges both into belongs, sorted by expiration time, which many lookups and the expiration
 * methods read. Every change to the two lists must therefore end with refreshBelongs().
 * TempInventoryScheme has no merged list and no expiration, but splits materials into stacks of
 * limited size.
 */
#include "KelvoBattleLib/model/items/TempInventory.h"

#include <algorithm>

#include "KelvoBattleLib/model/items/Belongings.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

RECORDS(TempInventory)

namespace {

auto hasId(uint64_t id) {
  return [id](auto& entry) { return entry->ID() == id; };
}
auto isOfType(ItemType type) {
  return [type](auto& entry) { return entry->itemType() == type; };
}
// Reads the clock only once, so that all entries of a list are compared with the same time.
auto isExpired() {
  // An entry has expired as soon as its expiration time is reached, not one second later.
  return [now = TimeUtil::GetCurrentUSec()](auto& entry) { return entry->ExpirationTime() <= now; };
}

}  // namespace

TempInventory::TempInventory(List<Ref<ItemSchema>> itemList, List<Ref<MaterialSchema>> materialList)
    : items(std::move(itemList)), materials(std::move(materialList)) {
  refreshBelongs();
}

void TempInventory::refreshBelongs() {
  items.removeAll(nullptr);  // null entries, if the sender left them out
  materials.removeAll(nullptr);
  belongs = empty;
  belongs.addAll(items);
  belongs.addAll(materials);
  // The earliest entry comes first, which getExpirationTime() relies on. Entries with equal times
  // keep their order, items before stacks.
  std::ranges::stable_sort(belongs, {}, [](auto& entry) { return entry->ExpirationTime(); });
}

Ref<IBelongItem> TempInventory::findItem(uint64_t id) const { return belongs.getIf(hasId(id)); }
Ref<MaterialSchema> TempInventory::findMaterial(ItemType type) const { return materials.getIf(isOfType(type)); }

bool TempInventory::hasItem(ItemType type, int count) const {
  int held = belongs.count(isOfType(type));
  return held > 0 && held >= count;
}

bool TempInventory::hasMaterial(ItemType type, int amt) const {
  auto* entry = belongs.find(isOfType(type));
  return entry && entry->as<MaterialSchema>()->num >= amt;
}

void TempInventory::addItem(const Ref<ItemSchema>& newItem) {
  // This check must come before the time is set; otherwise adding the same record again would
  // extend its life.
  if (items.any(hasId(newItem->Id))) return;
  newItem->expiredTick = getExpiredTick();
  items.add(newItem);
  refreshBelongs();
}

Ref<MaterialSchema> TempInventory::addMaterial(ItemType type, int num) {
  // The stack keeps its expiration time and so its place in belongs, which is why no refresh is
  // needed here.
  if (auto* entry = belongs.find(isOfType(type))) {
    auto stack = entry->as<MaterialSchema>();
    stack->addNum(num);
    return stack;
  }
  auto stack = materials.add(make<MaterialSchema>(teamId, type, num));
  // The time must be set before refreshBelongs() sorts by it.
  stack->expiredTick = getExpiredTick();
  refreshBelongs();
  return stack;
}

void TempInventory::add(const Ref<IBelongItem>& entry) {
  if (auto stack = entry.as<MaterialSchema>())
    materials.add(stack);
  else
    items.add(entry.as<ItemSchema>());
  refreshBelongs();
}

bool TempInventory::removeItem(uint64_t id) {
  // Stacks are only searched if no item matched. The ID of a stack is its type, so an item with id
  // 4 and a stack of type 4 need two calls.
  bool removed = items.removeIf(hasId(id)) > 0 || materials.removeIf(hasId(id)) > 0;
  if (removed) refreshBelongs();
  return removed;
}

void TempInventory::removeItems(const List<uint64_t>& ids) {
  // Unlike removeItem(), this removes both an item and a stack if they share a listed id.
  auto isListed = [&](auto& entry) { return ids.contains(entry->ID()); };
  items.removeIf(isListed);
  materials.removeIf(isListed);
  refreshBelongs();
}

void TempInventory::Clear() {
  items.clear();
  materials.clear();
  refreshBelongs();
}

void TempInventory::CopyFrom(const TempInventory& inven) {
  // New lists are built so that adding or removing entries in one inventory doesn't affect the
  // other. A change to a record shows in both. The team isn't copied.
  items = List<Ref<ItemSchema>>(inven.items.begin(), inven.items.end());
  materials = List<Ref<MaterialSchema>>(inven.materials.begin(), inven.materials.end());
  refreshBelongs();
}

// --- expiration

uint32_t TempInventory::getExpiredTick() {
  // Six hours of 3600 seconds, so an entry expires 21600 seconds after it is added.
  return TimeUtil::GetCurrentUSec() + ActiveLifeTime * TimeUtil::Const_SecPerHour;
}

uint32_t TempInventory::getExpirationTime() const { return belongs.isEmpty() ? 0 : belongs.first()->ExpirationTime(); }

uint64_t TempInventory::getExpiredBelong() const {
  auto* entry = belongs.find(isExpired());
  return entry ? (*entry)->ID() : 0;
}

List<uint64_t> TempInventory::getExpiredAll() const {
  List<uint64_t> ids = empty;
  auto expired = isExpired();
  for (auto& entry : belongs)
    if (expired(entry)) ids.add(entry->ID());
  return ids;
}

List<Ref<IBelongItem>> TempInventory::removeExpired() {
  // Deliberately not set to empty: the list stays absent until something is added, and the check
  // below depends on that.
  List<Ref<IBelongItem>> removed;
  // The same time is used for collecting and for both removals, so the returned entries are
  // exactly the removed ones even if the clock moves on.
  auto expired = isExpired();
  for (auto& entry : belongs)
    if (expired(entry)) removed.add(entry);
  if (removed.isAbsent()) return removed;
  items.removeIf(expired);
  materials.removeIf(expired);
  refreshBelongs();
  return removed;
}

// --- TempInventoryScheme

Ref<ItemSchema> TempInventoryScheme::findItem(uint64_t id) const { return Items::find(items, id); }

bool TempInventoryScheme::setItem(const ItemSchema& item) {
  auto own = findItem(item.Id);
  if (own) own->CopyFrom(item);
  return bool(own);
}

bool TempInventoryScheme::removeItem(uint64_t id) { return Items::remove(items, id); }

int64_t TempInventoryScheme::countMaterial(ItemType type) const { return Stacks::count(materials, type); }
int64_t TempInventoryScheme::countAllNumMaterials() const { return Stacks::countAll(materials); }
bool TempInventoryScheme::hasMaterial(ItemType type, int amt) const { return Stacks::has(materials, type, amt); }

bool TempInventoryScheme::removeMaterial(ItemType type, int amt) {
  auto stack = Stacks::find(materials, type);
  // Checked before anything is removed, so a refused call changes nothing. It can fail although
  // hasMaterial() is true, since that counts all stacks.
  if (!stack || stack->num < amt) return false;
  Stacks::removeFromFirst(materials, type, amt);
  return true;
}

static int freeSpaceIn(const MaterialSchema& stack) {
  // A stack above the maximum has no free space. A negative value would make addMaterial() take
  // from it.
  return std::max(TempInventoryScheme::MaxMaterialStackNum - stack.num, 0);
}

void TempInventoryScheme::addMaterial(ItemType type, int num) {
  for (auto& stack : materials) {
    if (stack->type() != type) continue;
    int part = std::min(num, freeSpaceIn(*stack));
    stack->num += part;
    num -= part;
  }
  // 25000 becomes stacks of 10000, 10000 and 5000; num then drops to -5000, which ends the loop.
  for (; num > 0; num -= MaxMaterialStackNum)
    materials.add(make<MaterialSchema>(0, type, std::min(num, MaxMaterialStackNum)));
}

int TempInventoryScheme::calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems,
                                                const List<Ref<MaterialSchema>>& addedMaterials) const {
  int need = addedItems.size();
  for (auto& added : addedMaterials) {
    int64_t rest = added->num;
    for (auto& stack : materials)
      if (stack->type() == added->type()) rest -= freeSpaceIn(*stack);
    // Rounds up to whole stacks: 25000 without any free space needs (25000 + 9999) / 10000 = 3. If
    // existing stacks can hold everything, nothing is added.
    if (rest > 0) need += int((rest + MaxMaterialStackNum - 1) / MaxMaterialStackNum);
  }
  return need;
}

}  // namespace KelvoBattleLib
