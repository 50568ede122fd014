#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Thousands of names, which a catalogue file brings. ItemNames.h has those that the code mentions.
enum class ItemType : int32_t;
std::string_view declarationOf(ItemType);
constexpr bool isCatalogue(ItemType) { return true; }

constexpr std::string_view itemTypeFile = "ItemType.csv";
// Reads all names from the lines "name,number" of a text that begins with a header.
void readItemTypes(std::string_view csv, bool thorough = false);
// Names of items from the catalogue file. Tables name items, so it comes before the first of them. A missing file is
// logged.
void loadItemTypes(bool thorough = false);

ENUM(ItemKindCategory, Equippment, Costume, Consumption, Material);

ENUM(ItemKindType, None, Equip, Accessory, Rune, Costume, ExpPotion, TovakStone, Material, Treasure, Box, Reel,
     OptionStone, StrengthenStone, RuneStone, HPPotion, MPPotion, Quest, GuildRaidStone, Consumption, RecoverDurable,
     GaurdDurable, Praysuccess, Blueprint, SummonPet, StrengthenPet, ExpPet, PresentPet, PromoteStonePet, GuildGive,
     Rename, UseItem, TempObject, TicketStore, TicketChaosDungeon, SummonVehicle, MoreTimeDeongeon, FatiguePotion,
     WeddingRing, SlotExpand, ReidentifyStone, MaxCount);

ENUM(StrengthenType, None, Weapon, Cloth, Accessory);

// The families by which players filter their materials.
ENUM(MaterialType, None, Additive, Plant, Jewel, Ore, Fish, Cloth, Leather);

// Whether a character may wear or use an item.
ENUM(ApplyResult, Success, Err_NeedMoreLevel, Err_NoShieldCharacter, Err_RaceType, Err_WeaponType, Err_NotEquip,
     Err_NeedLowerLevel);

// Points, money and other things to gain, in which prices are paid, too.
ENUM(RewardType, None = -1, Exp, Gold, Crystal, Mileage, Topaz, WarpPoint, ArenaPoint, SkyLight, Cash = 900, Material,
     Level = 1000);

ENUM(GradeType, None, C, B, A, S, RS, U, UR, URS, P, CashAcc1_Belt_1, CashAcc1_Earing_1, CashAcc1_Ring_1,
     CashAcc1_Necklace_1, CashAcc1_Bracelet_1, CashWeapon1_1, CashWeapon1_2, CashWeapon1_3, CashWeapon1_2_craft, Max);
// Tables with a value for each grade have them in this order.
inline constexpr GradeType SupportedGrades[] = {GradeType::C,  GradeType::B, GradeType::A, GradeType::S,
                                                GradeType::RS, GradeType::U, GradeType::UR};

// The bit of its family, and the place within the family.
ENUM(ItemSlotType, None, Mask_Costume = 4096, Mask_Equip = 8192, Mask_Accessory = 16384, Mask_Rune = 32768,
     Costume_Set = 4097, Costume_Face, Costume_Glasses, Costume_Mask, Costume_Waist, Costume_Wing, Costume_Hair,
     Costume_Hat, Costume_HeadUp, Costume_Set_Sub = 4353, Costume_Face_Sub, Costume_Glasses_Sub, Costume_Mask_Sub,
     Costume_Waist_Sub, Costume_Wing_Sub, Costume_Hair_Sub, Costume_Hat_Sub, Costume_HeadUp_Sub, Equip_Boots = 8193,
     Equip_Arm, Equip_Body, Equip_Weapon, Equip_Shield, Acc_Ring = 16385, Acc_Necklace, Acc_Earring, Acc_Belt,
     Wedding_Ring, Acc_Ring_cash_1, Acc_Necklace_cash_1, Acc_Earring_cash_1, Acc_Belt_cash_1, ACC_Bracelet_cash_1,
     Rune1 = 32769, Rune2, Rune3, Rune4, Rune5, Rune6);

// Bits that the item's row and the owned item have in common.
ENUM(ItemFlag, None, Damaged = 2, Belong = 4, InitialCostume = 8, NoSell = 16, NoTrade = 32, NoImprint = 64,
     Unidentified = 128, Locked = 256, HideCostume = 512, NoStrengthen = 1024, NoInherit = 2048, NoStorage = 4096,
     NoWrapping = 8192, Gotcha = 16384, NoFilter = 32768);

ENUM(JobType, None, Mining, Miner = 1, Fishing, Herbalism, Blacksmithing, Tailoring, Alchemy, Assistant, Jewelcrafting,
     Leatherworking, Costume, Event);

ENUM(ExtractType, Item, Costume, Pet, Vehicle);

// How many option slots an item has; the value is one less.
ENUM(OptionSlotNum, Num1, Num2, Num3, Num4);

}  // namespace KelvoBattleLib
