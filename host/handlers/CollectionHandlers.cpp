/*
 * Lets players fill the slots of a collection with pets, vehicles or items and then complete it
 * for gold. Imprinting uses up the given things and raises the count of one slot; completion
 * requires every slot to be full, refreshes the hero and announces the event. Both work on
 * session.team and finish their checks before they change it, so a Refusal leaves the team as it
 * was. Managers can also add or remove collected entries directly.
 */
#include <algorithm>

#include "host/Announcements.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"
#include "KelvoBattleLib/tables/Data.h"

// Collections, for which players give up items.
namespace host {

// Refuses a completed collection as well as an unknown one, so nothing more can be given to it and
// it can't be completed twice.
static const CollectionData& openCollection(const TeamInfo& team, int id) {
  auto collection = Data::row<CollectionTable>(id);
  if (!collection || team.isCollectionCompleted(id)) throw Refusal("UnknownError");
  return *collection;
}

// Throws before it changes anything, so callers pay first and make their other changes afterwards.
// An amount of 0 leaves reply.points untouched.
static void pay(TeamInfo& team, int64_t gold, NetMsgResponse& reply) {
  if (!team.hasPoint(RewardType::Gold, gold)) throw Refusal("UnknownError");
  if (gold > 0) team.reducePoint(RewardType::Gold, gold, reply.points);
}

// The collection's type decides whether the id is looked up among the pets, the vehicles or the
// items in the bag. An id that isn't found there counts as unsuitable.
static bool takes(const TeamInfo& team, const CollectionData& collection, const CollectionMaterial& slot, uint64_t id) {
  if (collection.type == CollectionType::Pet) {
    auto pet = team.findPet(id);
    return pet && slot.CheckPet(*pet, team);
  }
  if (collection.type == CollectionType::Vehicle) {
    auto vehicle = team.findVehicle(id);
    return vehicle && slot.CheckVehicle(*vehicle, team);
  }
  auto item = team.inventory->findItem(id);
  return item && slot.CheckItem(*item, collection);
}

static Ref<CollectionImprint::Result> collectionImprint(ClientSession& session, const CollectionImprint& request) {
  auto& team = *session.team;
  auto& collection = openCollection(team, request.collectionId);
  auto slot = collection.getMaterial(request.matIdx);
  // The set exposes ids that were sent twice: 101 and 101 leave one id for a list of two, and the
  // request is refused.
  Set<uint64_t> ids = empty;
  for (auto id : request.itemIds) ids.add(id);
  int count = ids.size();
  // The slot is tested first because the later conditions dereference it. A slot for 2 things with
  // 1 already imprinted takes at most 2 - 1 = 1 more.
  if (!slot || count == 0 || count != request.itemIds.size() ||
      count > slot->count - team.getCollectionImprinted(collection, request.matIdx) ||
      request.itemIds.any([&](auto id) { return !takes(team, collection, *slot, id); }))
    throw Refusal("UnknownError");
  auto reply = make<CollectionImprint::Result>();
  pay(team, int64_t(count) * slot->imprintCost, *reply);
  for (auto id : ids) {
    if (collection.type == CollectionType::Pet)
      team.removePet(id);
    else if (collection.type == CollectionType::Vehicle)
      team.removeVehicle(id);
    else
      team.inventory->removeItem(id);
  }
  reply->collectionId = collection.id;
  reply->counts = team.setCollectionImprint(collection.id, request.matIdx, count);
  // Gives the reply one count for each slot, so that slots still without imprints are reported
  // too, as in 2, 0.
  reply->counts.resize(collection.materials.size());
  return reply;
}

static Ref<CollectionComplete::Result> collectionComplete(ClientSession& session, const CollectionComplete& request) {
  auto& team = *session.team;
  auto& collection = openCollection(team, request.collectionId);
  for (int i = 0; i < collection.materials.size(); ++i)
    if (team.getCollectionImprinted(collection, i) < collection.materials[i]->count) throw Refusal("UnknownError");
  auto reply = make<CollectionComplete::Result>();
  pay(team, collection.collectCost, *reply);
  team.addCollectionsCompleted(collection.id);
  session.refreshHero();
  auto event = make<GetCollection>();
  event->avt = session.avatar();
  event->collectionId = collection.id;
  announce(event);
  return reply;
}

static Ref<CheatCollection::Result> cheatCollection(ClientSession& session, const CheatCollection& request) {
  auto& progress = *session.team->collection;
  for (int id : request.collections) request.add ? progress.AddCollected(id) : progress.RemoveCollected(id);
  session.refreshHero();
  return make<CheatCollection::Result>();
}

Handlers collectionHandlers() {
  return handlers<collectionImprint, collectionComplete, forManagers<cheatCollection>>();
}

}  // namespace host
