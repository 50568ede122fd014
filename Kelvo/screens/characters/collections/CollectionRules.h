#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace KelvoBattleLib {
struct CollectionInfo;
}

// Rules of collections: what the character can give to them, what that costs, and which abilities they give him.
namespace Kelvo::CollectionRules {

using Collection = Ptr<const CollectionData>;
using Collections = List<Collection>;

int countMissing(const TeamInfo& team, const CollectionData& collection, int matIdx);
int countOpenSlots(const TeamInfo& team, const CollectionData& collection);

// --- what can be given

// So many of an item, whatever was given already; of pets and vehicles any. Trophies don't count.
bool hasMaterial(const TeamInfo& team, const CollectionData& collection, const CollectionMaterial& material);
bool hasCompletable(const TeamInfo& team, const CollectionData& collection);  // a slot, or at last the whole
int CalcHaveCount(const TeamInfo& team, const CollectionData& collection, const CollectionMaterial& material);

List<Ref<ItemSchema>> GetItemList(const TeamInfo& team, const CollectionData& collection,
                                  const CollectionMaterial& material);  // the least valuable first
List<Ref<PetSchema>> GetPetList(const TeamInfo& team, const CollectionMaterial& material);
List<Ref<VehicleSchema>> GetVehicleList(const TeamInfo& team, const CollectionMaterial& material);
// The first of these that the slot still takes.
List<uint64_t> FindItems(const TeamInfo& team, const CollectionData& collection, int matIdx);

// --- lists of them

Collections listed(const TeamInfo& team, CollectionType type, bool includeCompleted);  // what can go on comes first
// For all that FindItems finds now. Two slots may count on the same thing.
int64_t CalcTotalPrice(const TeamInfo& team, const Collections& collections);

// --- what completed ones give

struct Share {
  int collectionId;
  float value;
};
struct Buff {
  MonsterAbilityType ability;
  Amount::Type kind;  // points and rates don't add up
  List<Share> shares;
  Ref<Amount> total() const { return make<Amount>(kind, shares.sum(&Share::value)); }
};
List<Buff> buffsOf(const CollectionInfo& info);

// --- what the server has agreed to. They change the signed-in character, and tell badges and the player.

void onImprinted(const CollectionData& collection, const List<uint64_t>& given, const CollectionImprint::Result& reply);
void onCompleted(const CollectionData& collection);

}  // namespace Kelvo::CollectionRules
