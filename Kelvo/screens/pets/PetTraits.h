/*
 * Gives the shared pet and vehicle screens their types, message fields, text keys and operations
 * at compile time. A template takes one of the two structs as T and reaches everything that
 * differs through it, so it needs no branches on the kind. The structs hold no data of their own;
 * what the functions change lives in the team or record that is passed in. Both must offer the
 * same names, because a template that uses a name fails to compile for the struct that lacks it.
 */
#pragma once
#include "Kelvo/core/contents/GlobalDropManager.h"
#include "Kelvo/screens/items/filters/ItemFilterRules.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {
// Declarations are enough here, since these types are only named in aliases and references. Code
// that uses their members must include the full definitions.
struct CombineInfo;
struct PetTable;
struct VehicleTable;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Declared instead of included, because the headers of such windows include this one to derive
// from a template with these traits. Including them here would make a circle.
class ModelViewer;
class PeriodItemManager;
class PetBtn;
class PetCombineWidget;
class PetDescPanel;
class PetDescWidget;
class PetSellWidget;
class PetSummonBtn;
class PetSummonWindow;
class PetWindow;
class VehicleBtn;
class VehicleCombineWidget;
class VehicleDescPanel;
class VehicleDescWidget;
class VehicleSellWidget;
class VehicleSummonBtn;
class VehicleSummonWindow;
class VehicleWindow;

// The differences between pets and vehicles. Their screens are alike, so they are templates that take one of these two:
//
//   template <class T>
//   class CompanionDescPanel : public WidgetBase { … T::equippedId(*team) … };
//   class PetDescPanel : public CompanionDescPanel<PetTraits> { … FIELDS(…) … };
struct PetTraits {
  using Schema = PetSchema;
  using Table = PetTable;
  using Button = PetBtn;
  using DescWidget = PetDescWidget;
  using DescPanel = PetDescPanel;
  using Window = PetWindow;
  using SellWidget = PetSellWidget;
  using CombineWidget = PetCombineWidget;
  using SummonWindow = PetSummonWindow;
  using SummonBtn = PetSummonBtn;

  using Lock = LockPet;
  using Change = ChangePet;
  // Pointers to members let a template fill a message without knowing its field names, as in
  // (*request).*T::wantedId. This one points into the request and changedId into the reply.
  static constexpr auto wantedId = &ChangePet::petId;
  static constexpr auto changedId = &ChangePet::Result::petId;
  using Sell = SellPet;
  // Points to a list, since one request can sell several. The sell panel fills it page by page and
  // reads it again when the reply arrives.
  static constexpr auto soldIds = &SellPet::petIds;
  using Combine = CombinePet;
  static constexpr auto combinedIds = &CombinePet::materialPets;
  using LevelUp = LevelUpPet;
  // The request names the pet by id, while the reply carries it as `eater`.
  static constexpr auto eaterId = &LevelUpPet::petId;
  static constexpr auto eater = &LevelUpPet::Result::pet;

  static constexpr auto notifyType = NotifierManager::NotifyType::Pet;
  static constexpr auto latestKey = "LatestPet";  // stores the id of the newest one that the player has seen
  static constexpr auto levelTable = "pet";       // row of the LevelTable
  static constexpr auto combineLock = ContentLockType::PetCombine;
  static constexpr auto combineHotTime = HotTimeType::PetCombine;
  // Tells the filter widget of the sell panel which kind of rules it works with; levelling up has
  // a value of its own.
  static constexpr auto sellFilter = ItemFilterRules::WidgetType::PetSell;
  static constexpr auto levelUpFilter = ItemFilterRules::WidgetType::PetLevelUp;
  static constexpr auto summonTexts = "summonpet";
  static constexpr auto combineTexts = "petcombine";
  // Key of the toast for trying to sell the equipped pet.
  static constexpr auto keepEquippedKey = "sellpet.cantsellselected";
  static constexpr auto specialKey = "sellspecialpet.rs";
  // Written to the log as it stands, so it isn't a text key like its neighbours.
  static constexpr auto unknownPrice = "UnSupport PetSellType";
  static constexpr auto fullKey = "store.petfull";
  static constexpr auto noneKey = "nopets";
  static constexpr auto lackColour = "cc6600";

  static List<Ref<PetSchema>>& ownedBy(TeamInfo& team);
  // The sell panel tests the result for null before it keeps the record.
  static Ref<PetSchema> find(const TeamInfo& team, uint64_t id);
  static Ref<PetSchema> equippedOrFirst(const TeamInfo& team);
  // Returned by reference so that callers can both compare and assign it.
  static uint64_t& equippedId(TeamInfo& team);
  static void setLocked(PetSchema& pet, bool isLocked);
  static void update(TeamInfo& team, const PetSchema& pet);  // copies the values to the owned one with the same id
  static void remove(TeamInfo& team, uint64_t id);
  static bool isSearching(const PetSchema& pet);
  static Ref<const CombineInfo> combineInfo(GradeType grade);  // null if the grade can't be combined
  static Text nameOf(const Text& type);
  static int maxCount();  // maximum number that a character can have
  static List<Text> summonStoreIds();
  static void load(ModelViewer& viewer, const Ref<PetSchema>& pet);
  static Event<>& expiry(PeriodItemManager& periods);
};

// Mirrors PetTraits name by name, so a member added to one belongs in the other as well, even if
// it has a trivial answer, as isSearching has here.
struct VehicleTraits {
  using Schema = VehicleSchema;
  using Table = VehicleTable;
  using Button = VehicleBtn;
  using DescWidget = VehicleDescWidget;
  using DescPanel = VehicleDescPanel;
  using Window = VehicleWindow;
  using SellWidget = VehicleSellWidget;
  using CombineWidget = VehicleCombineWidget;
  using SummonWindow = VehicleSummonWindow;
  using SummonBtn = VehicleSummonBtn;

  using Lock = LockVehicle;
  using Change = ChangeVehicle;
  static constexpr auto wantedId = &ChangeVehicle::vehicleId;
  static constexpr auto changedId = &ChangeVehicle::Result::vehicleId;
  using Sell = SellVehicle;
  // Holds a list of ids in spite of the singular name, just like petIds for pets.
  static constexpr auto soldIds = &SellVehicle::vehicleId;
  using Combine = CombineVehicle;
  static constexpr auto combinedIds = &CombineVehicle::materialVehicles;
  using LevelUp = LevelUpVehicle;
  static constexpr auto eaterId = &LevelUpVehicle::vehicleId;
  static constexpr auto eater = &LevelUpVehicle::Result::vehicle;

  static constexpr auto notifyType = NotifierManager::NotifyType::Vehicle;
  // Must differ from the key for pets, or seeing a new pet would overwrite the id of the latest
  // vehicle.
  static constexpr auto latestKey = "LatestVehicle";
  static constexpr auto levelTable = "vehicle";
  static constexpr auto combineLock = ContentLockType::VehicleCombine;
  static constexpr auto combineHotTime = HotTimeType::VehicleCombine;
  static constexpr auto sellFilter = ItemFilterRules::WidgetType::VehicleSell;
  static constexpr auto levelUpFilter = ItemFilterRules::WidgetType::VehicleLevelUp;
  static constexpr auto summonTexts = "summonvehicle";
  static constexpr auto combineTexts = "vehiclecombine";
  // The prefix differs from the one for pets, so these keys can't be built from a common pattern
  // and are written out in full.
  static constexpr auto keepEquippedKey = "vehicle.cantsellselected";
  static constexpr auto specialKey = "sellspecialvehicle.rs";
  static constexpr auto unknownPrice = "UnSupport vehicleSellType";
  static constexpr auto fullKey = "store.vehiclefull";
  static constexpr auto noneKey = "nomounts";
  static constexpr auto lackColour = "DC731B";

  static List<Ref<VehicleSchema>>& ownedBy(TeamInfo& team);
  static Ref<VehicleSchema> find(const TeamInfo& team, uint64_t id);
  static Ref<VehicleSchema> equippedOrFirst(const TeamInfo& team);
  static uint64_t& equippedId(TeamInfo& team);
  static void setLocked(VehicleSchema& vehicle, bool isLocked);
  static void update(TeamInfo& team, const VehicleSchema& vehicle);
  static void remove(TeamInfo& team, uint64_t id);
  // Keeps the signature of the pet version so that templates can call it without a special case.
  static bool isSearching(const VehicleSchema& vehicle);
  static Ref<const CombineInfo> combineInfo(GradeType grade);
  static Text nameOf(const Text& type);
  static int maxCount();
  static List<Text> summonStoreIds();
  static void load(ModelViewer& viewer, const Ref<VehicleSchema>& vehicle);
  static Event<>& expiry(PeriodItemManager& periods);
};

}  // namespace Kelvo
