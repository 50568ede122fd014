#pragma once
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

struct TeamInfo;

// Menus and pages of the stores.
ENUM(StoreMenuCategory, None, Package, Costume, CostumeEncore, Crystal, Gold, Summon, Material, Consumption, Mileage,
     Arena, Topaz, Guild, NpcShop1, NpcShop2, NpcShop3, NpcShop4, NpcShop5, NpcShop6, NpcShop7, NpcShop8, NpcShop9,
     NpcRecipe_Jewelcrafting_1, NpcRecipe_Jewelcrafting_2, NpcRecipe_Blacksmithing_1, NpcRecipe_Blacksmithing_2,
     NpcRecipe_Leatherworking_1, NpcRecipe_Leatherworking_2, NpcRecipe_Tailoring_1, NpcRecipe_Tailoring_2,
     NpcRecipe_Alchemy_1, NpcRecipe_Alchemy_2, NpcRecipe_Alchemy_3, NpcRecipe_Alchemy_4, NpcRecipe_Asist_Essense_1,
     NpcRecipe_Asist_Essense_2, NpcRecipe_Asist_Cook_1, NpcRecipe_Asist_Cook_2, NpcRecipe_Asist_Cook_3,
     NpcRecipe_Asist_Cook_4, NpcRecipe_Asist_Cook_5, CollectorShop_costumeset_exchange_th,
     CollectorShop_costumeacc_exchange_th, CollectorShop_th_event_starbox, CollectorShop_th_event_1year,
     CollectorShop_ko_event_1year, CollectorShop_gl_event_halloween, CollectorShop_th_shop_event_halloween,
     CollectorShop_th_shop_event_dec, CollectorShop_th_shop_event_newyear, CollectorShop_th_shop_event_valentine,
     NpcShop99 = 111, CrystalShop = 1000, GoldShop, Additive, CollectorShopBegin = 2000, CollectorShop_TH_KELVOM,
     CollectorShop_Snow_Flake, CollectorShop_HPY_2021, CollectorShop_Valentine, CollectorShop_Whiteday,
     CollectorShop_Songkran, CollectorShop_Event1, CollectorShop_Event2, CollectorShop_Event3, CollectorShop_Event4,
     CollectorShop_Event5, CollectorShop_2ndrequest, CollectorShopEnd = 2999, Sale = 4000, Event, Recommendation,
     DayPackage, WeekPackage, Cosmetic, Equipment, OptionStone, Pet, Vehicle, LegendSummon, PetWindowSummon,
     VehicleWindowSummon);

// The type of a reward entry.
ENUM(RewardItemType, None, Item, Pet, Vehicle, ItemGroup, PetGroup, VehicleGroup, ItemGroupQuest, ItemGroupStore,
     Reward, SystemSupport = 100, Gold = 1000, Crystal, WarpPoint, ArenaPoint, Topaz, Mileage, Exp, SkyLight);

// The period after which a purchase limit is reset.
ENUM(StoreRestrictResetType, None, Day, Week, Month);
bool isLimitReset(StoreRestrictResetType type, uint32_t boughtTime);  // whether the limit was reset since the purchase

// A material that is part of a price.
struct StorePriceMaterialElem : Record {
  ItemType itemType{};
  int reqNum = 0;
  StorePriceMaterialElem() = default;
  StorePriceMaterialElem(ItemType type, int price) : itemType(type), reqNum(price) {}
  FIELDS(itemType, reqNum)
};

// A price: an amount of points, or the same number of each material.
struct StorePriceInfo : Record {
  StorePriceInfo() = default;
  StorePriceInfo(RewardType type, int amount, List<ItemType> materials = empty)
      : paymentType(type), materialItemTypes(std::move(materials)), price(amount) {}

  RewardType paymentType = RewardType::None;
  List<ItemType> materialItemTypes;  // a type listed twice is charged twice
  int price = 0;
  FIELDS(paymentType, materialItemTypes, price)

  List<Ref<StorePriceMaterialElem>> GetPaymentMaterials() const;  // one per type; absent for a price in points
  int Check(const TeamInfo& teamInfo) const;                      // how many times the character can pay the price
};

}  // namespace KelvoBattleLib
