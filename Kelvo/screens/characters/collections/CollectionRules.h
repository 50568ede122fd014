#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"

namespace KelvoBattleLib {
struct CollectionInfo;
}

// Rules of collections: which items a character can give, what that costs, and which abilities it raises.
namespace Kelvo::CollectionRules {

using Collection = Ptr<const CollectionData>;
using Collections = List<Collection>;

int countMissing(const TeamInfo& team, const CollectionData& collection, int matIdx);
int countOpenSlots(const TeamInfo& team, const CollectionData& collection);

// --- available items

// Returns whether the character has the full number that a slot requires, regardless of those already given. Of pets
// and vehicles, one is enough. Monster collections always return false.
bool hasMaterial(const TeamInfo& team, const CollectionData& collection, const CollectionMaterial& material);
// Returns whether a slot can be filled, or the whole collection completed.
bool hasCompletable(const TeamInfo& team, const CollectionData& collection);
int CalcHaveCount(const TeamInfo& team, const CollectionData& collection, const CollectionMaterial& material);

List<Ref<ItemSchema>> GetItemList(const TeamInfo& team, const CollectionData& collection,
                                  const CollectionMaterial& material);  // least valuable first
List<Ref<PetSchema>> GetPetList(const TeamInfo& team, const CollectionMaterial& material);
List<Ref<VehicleSchema>> GetVehicleList(const TeamInfo& team, const CollectionMaterial& material);
// Returns the ids of the first of these items, as many as the slot still needs.
List<uint64_t> FindItems(const TeamInfo& team, const CollectionData& collection, int matIdx);

// --- lists

// Collections that can be continued come first.
Collections listed(const TeamInfo& team, CollectionType type, bool includeCompleted);
// Price for everything that FindItems() finds now. An item that fits two slots counts twice.
int64_t CalcTotalPrice(const TeamInfo& team, const Collections& collections);

// --- bonuses of completed collections

struct Share {
  int collectionId;
  float value;
};
struct Buff {
  MonsterAbilityType ability;
  Amount::Type kind;  // points and percentages have separate entries
  List<Share> shares;
  Ref<Amount> total() const { return make<Amount>(kind, shares.sum(&Share::value)); }
};
List<Buff> buffsOf(const CollectionInfo& info);

// --- replies. These update the signed-in character and the badges, and give the player feedback.

void onImprinted(const CollectionData& collection, const List<uint64_t>& given, const CollectionImprint::Result& reply);
void onCompleted(const CollectionData& collection);

}  // namespace Kelvo::CollectionRules
