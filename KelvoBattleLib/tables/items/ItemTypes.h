#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Thousands of item names, which are read from a file. ItemNames.h declares only those that the code uses.
enum class ItemType : int32_t;
std::string_view declarationOf(ItemType);
constexpr bool isCatalogue(ItemType) { return true; }

constexpr std::string_view itemTypeFile = "ItemType.csv";
// Reads all names from a CSV text with a header and lines of the form "name,number".
void readItemTypes(std::string_view csv, bool strict = false);
// Reads the names from itemTypeFile. Must be called before any table is loaded, since tables contain item names. Logs
// an error if the file is missing.
void loadItemTypes(bool strict = false);

ENUM(ItemKindCategory, Equippment, Costume, Consumption, Material);

ENUM(ItemKindType, None, Equip, Accessory, Rune, Costume, ExpPotion, TovakStone, Material, Treasure, Box, Reel,
     OptionStone, StrengthenStone, RuneStone, HPPotion, MPPotion, Quest, GuildRaidStone, Consumption, RecoverDurable,
     GaurdDurable, Praysuccess, Blueprint, SummonPet, StrengthenPet, ExpPet, PresentPet, PromoteStonePet, GuildGive,
     Rename, UseItem, TempObject, TicketStore, TicketChaosDungeon, SummonVehicle, MoreTimeDeongeon, FatiguePotion,
     WeddingRing, SlotExpand, ReidentifyStone, MaxCount);

ENUM(StrengthenType, None, Weapon, Cloth, Accessory);

// Categories for filtering materials.
ENUM(MaterialType, None, Additive, Plant, Jewel, Ore, Fish, Cloth, Leather);

// Whether a character can wear or use an item.
ENUM(ApplyResult, Success, Err_NeedMoreLevel, Err_NoShieldCharacter, Err_RaceType, Err_WeaponType, Err_NotEquip,
     Err_NeedLowerLevel);

// Points, money and other things that players gain, and pay prices with.
ENUM(RewardType, None = -1, Exp, Gold, Crystal, Mileage, Topaz, WarpPoint, ArenaPoint, SkyLight, Cash = 900, Material,
     Level = 1000);

ENUM(GradeType, None, C, B, A, S, RS, U, UR, URS, P, CashAcc1_Belt_1, CashAcc1_Earing_1, CashAcc1_Ring_1,
     CashAcc1_Necklace_1, CashAcc1_Bracelet_1, CashWeapon1_1, CashWeapon1_2, CashWeapon1_3, CashWeapon1_2_craft, Max);
// The order of values in tables that have one value per grade.
inline constexpr GradeType SupportedGrades[] = {GradeType::C,  GradeType::B, GradeType::A, GradeType::S,
                                                GradeType::RS, GradeType::U, GradeType::UR};

// A slot combines the mask of its family with its number within the family.
ENUM(ItemSlotType, None, Mask_Costume = 4096, Mask_Equip = 8192, Mask_Accessory = 16384, Mask_Rune = 32768,
     Costume_Set = 4097, Costume_Face, Costume_Glasses, Costume_Mask, Costume_Waist, Costume_Wing, Costume_Hair,
     Costume_Hat, Costume_HeadUp, Costume_Set_Sub = 4353, Costume_Face_Sub, Costume_Glasses_Sub, Costume_Mask_Sub,
     Costume_Waist_Sub, Costume_Wing_Sub, Costume_Hair_Sub, Costume_Hat_Sub, Costume_HeadUp_Sub, Equip_Boots = 8193,
     Equip_Arm, Equip_Body, Equip_Weapon, Equip_Shield, Acc_Ring = 16385, Acc_Necklace, Acc_Earring, Acc_Belt,
     Wedding_Ring, Acc_Ring_cash_1, Acc_Necklace_cash_1, Acc_Earring_cash_1, Acc_Belt_cash_1, ACC_Bracelet_cash_1,
     Rune1 = 32769, Rune2, Rune3, Rune4, Rune5, Rune6);

// Flags of both ItemData and owned items.
ENUM(ItemFlag, None, Damaged = 2, Belong = 4, InitialCostume = 8, NoSell = 16, NoTrade = 32, NoImprint = 64,
     Unidentified = 128, Locked = 256, HideCostume = 512, NoStrengthen = 1024, NoInherit = 2048, NoStorage = 4096,
     NoWrapping = 8192, Gotcha = 16384, NoFilter = 32768);

ENUM(JobType, None, Mining, Miner = 1, Fishing, Herbalism, Blacksmithing, Tailoring, Alchemy, Assistant, Jewelcrafting,
     Leatherworking, Costume, Event);

ENUM(ExtractType, Item, Costume, Pet, Vehicle);

// Number of option slots of an item; the value is one less.
ENUM(OptionSlotNum, Num1, Num2, Num3, Num4);

}  // namespace KelvoBattleLib
