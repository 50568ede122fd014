/*
 * Works out from a character's belongings and progress what each collection slot still lacks, what
 * can fill it, what that costs and in which order collections are listed. Most queries rest on
 * countMissing(), which compares the required number with the number already given, and on the
 * lists of matching items, pets and vehicles. They only read the character that is passed in. The
 * two reply handlers instead change the signed-in character, and belong after a request that the
 * server has accepted.
 */
#include "Kelvo/screens/characters/collections/CollectionRules.h"

#include <algorithm>

#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/screens/items/BagList.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo::CollectionRules {

int countMissing(const TeamInfo& team, const CollectionData& collection, int matIdx) {
  // Clamped at 0, so a slot with 4 given of 3 required counts as full. FindItems() also uses the
  // result as a list size, which must not be negative.
  return std::max(0, collection.materials[matIdx]->count - team.getCollectionImprinted(collection, matIdx));
}

int countOpenSlots(const TeamInfo& team, const CollectionData& collection) {
  int open = 0;
  for (int i = 0; i < collection.materials.size(); ++i) open += countMissing(team, collection, i) > 0;
  return open;
}

// --- available items

bool hasMaterial(const TeamInfo& team, const CollectionData& collection, const CollectionMaterial& material) {
  switch (collection.type) {
    case CollectionType::Item:
    case CollectionType::Costume:
      // The two lookups are alternatives. Each has to find the full count by itself; what they
      // find isn't added up.
      return material.getItemType() != ItemType::None &&
             (team.inventory->hasMaterial(material.getItemType(), material.count) ||
              team.inventory->hasCollectionMaterialItem(collection, material, material.count));
    case CollectionType::Pet:
      return !GetPetList(team, material).isEmpty();
    case CollectionType::Vehicle:
      return !GetVehicleList(team, material).isEmpty();
    case CollectionType::Monster:
      return false;
  }
  return false;
}

bool hasCompletable(const TeamInfo& team, const CollectionData& collection) {
  if (team.isCollectionCompleted(collection.id)) return false;
  for (int i = 0; i < collection.materials.size(); ++i)
    if (countMissing(team, collection, i) > 0 && hasMaterial(team, collection, *collection.materials[i])) return true;
  // Getting here means that no open slot can be filled now. The result is true only if there is no
  // open slot at all, which includes a collection without slots: it can be completed right away.
  return countOpenSlots(team, collection) == 0;
}

int CalcHaveCount(const TeamInfo& team, const CollectionData& collection, const CollectionMaterial& material) {
  auto count = [&](auto& items) {
    return items.count([&](auto& item) { return material.CheckItem(*item, collection); });
  };
  // Monster collections count matching items here although hasMaterial() refuses them, so a count
  // above 0 doesn't mean that the slot can be filled.
  switch (collection.type) {
    case CollectionType::Item:
    case CollectionType::Monster:
      return count(team.inventory->items);
    case CollectionType::Costume:
      return count(team.inventory->costumes);
    case CollectionType::Pet:
      return GetPetList(team, material).size();
    case CollectionType::Vehicle:
      return GetVehicleList(team, material).size();
  }
  return 0;
}

List<Ref<ItemSchema>> GetItemList(const TeamInfo& team, const CollectionData& collection,
                                  const CollectionMaterial& material) {
  auto items = team.inventory->FindAllItems([&](auto& item) { return material.CheckItem(item, collection); }, false);
  // The order decides what the player loses, since FindItems() keeps only the front of this list.
  BagList::sort(items, team.level(), false);
  return items;
}

// Keeps the order of the source list. Pets and vehicles aren't sorted by value afterwards, so
// FindItems() takes those that come first in the character's own list.
template <class T, class Check>
static List<Ref<T>> filtered(const List<Ref<T>>& all, Check takes) {
  List<Ref<T>> found = empty;
  for (auto& one : all)
    if (takes(*one)) found.add(one);
  return found;
}
List<Ref<PetSchema>> GetPetList(const TeamInfo& team, const CollectionMaterial& material) {
  return filtered(team.petList, [&](auto& pet) { return material.CheckPet(pet, team); });
}
List<Ref<VehicleSchema>> GetVehicleList(const TeamInfo& team, const CollectionMaterial& material) {
  return filtered(team.vehicleList, [&](auto& vehicle) { return material.CheckVehicle(vehicle, team); });
}

List<uint64_t> FindItems(const TeamInfo& team, const CollectionData& collection, int matIdx) {
  auto& material = *collection.materials[matIdx];
  auto first = [&](auto found) {
    // The minimum keeps resize() from ever growing the list. With 5 found and 2 missing the first
    // 2 remain, with 1 found and 2 missing that one, and a full slot gets an empty list.
    found.resize(std::min(found.size(), countMissing(team, collection, matIdx)));
    return found.convertAll([](auto& one) { return one->Id; });
  };
  if (collection.type == CollectionType::Pet) return first(GetPetList(team, material));
  if (collection.type == CollectionType::Vehicle) return first(GetVehicleList(team, material));
  return first(GetItemList(team, collection, material));
}

// --- lists

static int placeOf(const TeamInfo& team, const CollectionData& collection) {
  // Lower places come first, and the offsets form groups within which the id decides. Id 4, with
  // items given and something to add, gets 4 - 100,000 - 1,000,000 = -1,099,996 and precedes an
  // untouched id 3 at -999,997. The groups stay apart only while ids are small compared with
  // 100,000.
  int place = collection.id;
  if (team.isCollectionCompleted(collection.id)) place += 100'000;
  if (!team.getCollectionImprinteds(collection.id).isAbsent()) place -= 100'000;
  if (hasCompletable(team, collection)) place -= 1'000'000;
  return place;
}

Collections listed(const TeamInfo& team, CollectionType type, bool includeCompleted) {
  // Each place is computed once before sorting, because placeOf() searches the character's
  // belongings; the sort then only compares numbers.
  std::vector<std::pair<int, Collection>> found;
  for (auto& collection : Data::table<CollectionTable>()->get(type))
    if (includeCompleted || !team.isCollectionCompleted(collection->id))
      found.emplace_back(placeOf(team, *collection), collection);
  std::ranges::stable_sort(found, {}, [](auto& entry) { return entry.first; });
  Collections sorted = empty;
  for (auto& [place, collection] : found) sorted.add(collection);
  return sorted;
}

int64_t CalcTotalPrice(const TeamInfo& team, const Collections& collections) {
  int64_t price = 0;
  for (auto& collection : collections) {
    if (team.isCollectionCompleted(collection->id)) continue;
    // Stays true only if every slot finds all it lacks; a full slot passes as 0 == 0. With one
    // slot of 2 cats at 10 each and 1000 for completion, 5 cats make 2 * 10 + 1000 = 1020, but a
    // single cat makes just 10.
    bool fillsAll = true;
    for (int i = 0; i < collection->materials.size(); ++i) {
      int found = FindItems(team, *collection, i).size();
      // Widened before the multiplication, since 3 items at 2,000,000,000 each already exceed an
      // int.
      price += int64_t(found) * collection->materials[i]->imprintCost;
      fillsAll &= found == countMissing(team, *collection, i);
    }
    if (fillsAll) price += collection->collectCost;
  }
  return price;
}

// --- bonuses of completed collections

List<Buff> buffsOf(const CollectionInfo& info) {
  List<Buff> buffs = empty;
  for (int id : info.collected) {
    auto collection = Data::row<CollectionTable>(id);
    if (!collection) continue;
    for (auto& own : collection->buffs) {
      // Both ability and kind must match, so 10 points and 5% of the same ability become two
      // entries. New entries are appended, which leaves the result in the order in which the
      // completed collections first mention them.
      auto* known =
          buffs.find([&](auto& buff) { return buff.ability == own->abilityType && buff.kind == own->amount->type; });
      auto& buff = known ? *known : buffs.add({own->abilityType, own->amount->type, empty});
      buff.shares.add({id, own->amount->val});
    }
  }
  return buffs;
}

// --- replies

void onImprinted(const CollectionData& collection, const List<uint64_t>& given,
                 const CollectionImprint::Result& reply) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // The ids are those that were sent with the request. They leave the character only here, so a
  // refused request costs nothing.
  for (auto id : given) {
    if (collection.type == CollectionType::Pet)
      team->removePet(id);
    else if (collection.type == CollectionType::Vehicle)
      team->removeVehicle(id);
    else
      team->inventory->removeItem(id);
  }
  // Takes over the server's counts for the whole collection instead of adding to the local ones.
  // This comes before the notification, so that badges are judged by the new state.
  team->setCollectionImprinteds(reply.collectionId, reply.counts);
  NotifierManager::Notify(NotifierManager::NotifyType::Collection);
  SoundPlayer::play("carving_result");
}

void onCompleted(const CollectionData& collection) {
  // The helper's lifetime spans the change: it is constructed before the collection is added and
  // destroyed after it.
  BattlePowerUpHelper strength(false);
  if (auto team = Session::getTeamInfo()) team->addCollectionsCompleted(collection.id);
}

}  // namespace Kelvo::CollectionRules
