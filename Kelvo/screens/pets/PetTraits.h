#pragma once
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace KelvoBattleLib {
struct PetTable;
struct TeamInfo;
struct VehicleTable;
}  // namespace KelvoBattleLib

namespace Kelvo {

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

// What tells pets from vehicles. Their screens are alike, so each is written once, over one of these two:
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
  static constexpr auto wantedId = &ChangePet::petId;
  static constexpr auto changedId = &ChangePet::Result::petId;

  static constexpr auto notifyType = NotifierManager::NotifyType::Pet;
  static constexpr auto latestKey = "LatestPet";  // of the newest one that the player has seen
  static constexpr auto levelTable = "pet";       // its row of the LevelTable
  static constexpr auto combineLock = ContentLockType::PetCombine;
  static constexpr auto summonTexts = "summonpet";
  static constexpr auto fullKey = "store.petfull";
  static constexpr auto lackColour = "cc6600";

  static List<Ref<PetSchema>>& ownedBy(TeamInfo& team);
  static Ref<PetSchema> find(const TeamInfo& team, uint64_t id);
  static Ref<PetSchema> equippedOrFirst(const TeamInfo& team);
  static uint64_t& equippedId(TeamInfo& team);
  static void setLocked(PetSchema& pet, bool isLocked);
  static int most();  // that a character may have
  static List<Text> summons();
  static void load(ModelViewer& viewer, const Ref<PetSchema>& pet);
  static Event<>& expiry(PeriodItemManager& periods);
};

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

  static constexpr auto notifyType = NotifierManager::NotifyType::Vehicle;
  static constexpr auto latestKey = "LatestVehicle";
  static constexpr auto levelTable = "vehicle";
  static constexpr auto combineLock = ContentLockType::VehicleCombine;
  static constexpr auto summonTexts = "summonvehicle";
  static constexpr auto fullKey = "store.vehiclefull";
  static constexpr auto lackColour = "DC731B";

  static List<Ref<VehicleSchema>>& ownedBy(TeamInfo& team);
  static Ref<VehicleSchema> find(const TeamInfo& team, uint64_t id);
  static Ref<VehicleSchema> equippedOrFirst(const TeamInfo& team);
  static uint64_t& equippedId(TeamInfo& team);
  static void setLocked(VehicleSchema& vehicle, bool isLocked);
  static int most();
  static List<Text> summons();
  static void load(ModelViewer& viewer, const Ref<VehicleSchema>& vehicle);
  static Event<>& expiry(PeriodItemManager& periods);
};

}  // namespace Kelvo
