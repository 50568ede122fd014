#pragma once
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"
#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/content/Nationality.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

struct DetailTeamInfo;
struct GuildJoinStateSchema;
struct ItemSchema;
struct LicenseInfo;
struct MonsterInfo;

// The stored row of a character. In the code and on the servers, a character is called a team.
struct TeamTable : SchemaBase {
  TYPE_CODE(345)
  static constexpr DbIndex dbIndexes[] = {{"Id", true}, {"userNid"}};

  Text teamName;
  uint64_t userNid = 0;
  uint32_t created = 0;
  uint32_t lastLoginTime = 0;

  Text savedFieldId;
  float savedFieldPosX = 0, savedFieldPosZ = 0, savedFieldAngle = 0;
  float savedHp = 0, savedMp = 0;
  bool ridingVehicle = false;

  int64_t gold = 0;
  int warppoint = 0;
  int topaz = 0;
  int arenapoint = 0;
  int skylight = 0;

  uint64_t selectedVehicleId = 0;
  uint64_t selectedPetId = 0;
  int dailyMissionDay = 0;

  int job_Mining = 0, job_Fishing = 0, job_Herbalism = 0, job_Blacksmithing = 0, job_Tailoring = 0, job_Alchemy = 0,
      job_Assistant = 0, job_Jewelcrafting = 0, job_Leatherworking = 0;  // experience in each job

  int maxInventory = 0, purchaseInventory = 0;  // slots added to the base size: by expansions, and by purchases
  int maxWarehouse = 0, purchaseWarehouse = 0;

  Text license = "";
  uint64_t photoUid = 0;
  int8_t gender = -1;
  int8_t nation = -1;
  uint8_t age = 0;
  Text address = "";
  uint8_t pref0 = 0, pref1 = 0, pref2 = 0, pref3 = 0, pref4 = 0;

  Text raceType;
  int level = 1;
  int64_t exp = 0;
  int64_t tutorialState = 0;  // bit 0: the tutorial scene is cleared
  int killedPlayerCount = 0;
  uint32_t killedPlayerTimestamp = 0;
  int guildPvPRewardReceivedSeason = 0;
  float battleFatigue = 0;
  float resrcFatigue = 0;
  uint8_t skillPresetNumber = 0;

  // Not on the wire.
  bool deleted = false;
  int oldLevel = 0;
  int64_t oldExp = 0;
  uint8_t fieldguideStartLevelNumber = 0;
  uint64_t spouseId = 0;
  Text expTableId;  // the level table that exp refers to; "monster" if empty

  FIELDS(base<SchemaBase>(this), teamName, userNid, created, lastLoginTime, savedFieldId, savedFieldPosX,
         savedFieldPosZ, savedFieldAngle, savedHp, savedMp, ridingVehicle, gold, warppoint, topaz, arenapoint, skylight,
         selectedVehicleId, selectedPetId, dailyMissionDay, job_Mining, job_Fishing, job_Herbalism, job_Blacksmithing,
         job_Tailoring, job_Alchemy, job_Assistant, job_Jewelcrafting, job_Leatherworking, maxInventory,
         purchaseInventory, maxWarehouse, purchaseWarehouse, license, named("photoUrl", photoUid), gender, nation, age,
         address, pref0, pref1, pref2, pref3, pref4, raceType, level, exp, tutorialState, killedPlayerCount,
         killedPlayerTimestamp, named("guildPvPRewardReceivedWeek", guildPvPRewardReceivedSeason), battleFatigue,
         resrcFatigue, skillPresetNumber)

  int CurrentInventorySize() const;
  int CurrentWarehouseSize() const;
  static int CurrentCraftInventorySize();  // the same for all characters
  // Returns the level that the field guide was chosen for. Defaults to the character's level if the server hasn't set
  // it.
  int GetFieldGuideStartLevel() const { return fieldguideStartLevelNumber ? fieldguideStartLevelNumber : level; }

  // Only crafting and gathering jobs have experience. JobType::Event is always at level 1.
  int GetJobExp(JobType job) const;
  void SetJobExp(JobType job, int exp);
  int AddJobExp(JobType job, int exp);  // no effect at the maximum level; returns the new total
  int GetJobLevel(JobType job) const;
  float GetJobExpRate(JobType job) const;  // progress within the current level, from 0 to 1
  int GetTotalJobLevel() const;
};

struct OptionSchema : TeamComponentSchemaBase {
  TYPE_CODE(348)
  using TeamComponentSchemaBase::TeamComponentSchemaBase;

  float useHpPotionRate = 0.5f;
  float useMpPotionRate = 0.5f;
  bool autoSkill = true;
  bool allowWhisper = true;
  bool allowFriend = true;
  bool allowInvite = true;
  bool allowAdopt = true;
  bool allowPropose = true;
  bool allowProposePopup = true;
  bool allowCheckStat = true;
  FIELDS(base<TeamComponentSchemaBase>(this), useHpPotionRate, useMpPotionRate, autoSkill, allowWhisper, allowFriend,
         allowInvite, allowAdopt, allowPropose, allowProposePopup, allowCheckStat)
};

ENUM(ShortcutSlotIdx, None = -1, QuickSlot0, QuickSlotStartIdx = 0, QuickSlot1, QuickSlot2, QuickSlot3, QuickSlot4,
     QuickSlot5, QuickSlot6, QuickSlot7, QuickSlot8, QuickSlot9, QuickSlot10, QuickSlot11, QuickSlot12, QuickSlot13,
     QuickSlot14, QuickSlot15, QuickSlot16, QuickSlot17, SkillSlotDefAttack = 99, SkillSlot_1_0,
     SkillSlot_1_StartIdx = 100, SkillSlot_1_1, SkillSlot_1_2, SkillSlot_1_3, SkillSlot_1_4, SkillSlot_1_5,
     SkillSlot_2_0 = 200, SkillSlot_2_StartIdx = 200, SkillSlot_2_1, SkillSlot_2_2, SkillSlot_2_3, SkillSlot_2_4,
     SkillSlot_2_5);

namespace ShortcutSlotIdxUtil {
constexpr bool IsSkillSlot(int slot) { return slot > int(ShortcutSlotIdx::SkillSlotDefAttack); }
constexpr bool IsSkillSlot(int slot, int skillPresetIdx) {
  int first = int(skillPresetIdx == 0 ? ShortcutSlotIdx::SkillSlot_1_StartIdx : ShortcutSlotIdx::SkillSlot_2_StartIdx);
  return slot >= first && slot <= first + 50;
}
constexpr int GetSkillSlotIdx(int slot) { return slot % 100; }  // index within its preset
}  // namespace ShortcutSlotIdxUtil

struct ShortcutType {
  static constexpr int NotAutoGroup = 1;  // shortcut type of items that may be in several auto-use slots at once
};

// Content of the slot subId in the quick bar or in a skill preset.
struct ShortcutSchema : TeamCombinedElementSchemaBase {
  TYPE_CODE(359)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;

  int value = 0;  // item or skill type
  bool autouse = false;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), value, autouse)

  int& slot() { return subId; }
  int slot() const { return subId; }
};

// Text values that the servers store for a character.
struct CharValuesSchema : TeamComponentSchemaBase {
  TYPE_CODE(1422)
  using TeamComponentSchemaBase::TeamComponentSchemaBase;

  Text value01, value02, value03, value04, value05, value06, value07, value08, value09, value10;
  FIELDS(base<TeamComponentSchemaBase>(this), value01, value02, value03, value04, value05, value06, value07, value08,
         value09, value10)
};

// --- a character as other players see it

struct AvatarGuildSchema : Record {
  uint64_t teamId = 0;
  Text teamName;
  OmitIfZero<uint64_t> photoUid;
  RaceType raceType;
  int level = 0;
  int8_t gender = 0;
  int8_t nation = 0;
  uint32_t lastLoginTime = 0;
  OmitIfZero<uint64_t> guildId;
  Text guildName;
  OmitIfZero<uint64_t> guildMark;
  bool online = false;
  ChaoticDefinition::ChaoGrade chaoGrade{};
  int hash = 0;  // hash of the visible values; clients send it when they ask for a newer copy
  int worldIdx = 0;
  uint32_t expiration = 0;  // when a cached copy expires
  FIELDS(teamId, teamName, photoUid, raceType, level, gender, nation, lastLoginTime, guildId, guildName, guildMark,
         online, hash, chaoGrade)

  AvatarGuildSchema() = default;
  // For a character that is online.
  AvatarGuildSchema(const TeamTable& team, const Ref<GuildJoinStateSchema>& guildState);
  // For a character that is offline.
  AvatarGuildSchema(const DetailTeamInfo& team, const Ref<GuildJoinStateSchema>& guildState);
  static Ref<AvatarGuildSchema> CreateDeleted(uint64_t teamId);

  void Set(const TeamTable& team, const Ref<GuildJoinStateSchema>& guild);  // updates everything that can change
  void SetGuild(const Ref<GuildJoinStateSchema>& guildState);
  void RecalcHash();  // never sets 0, which stands for having no copy
  Nationality GetNation() const;
};

// An entry of the account's list of characters.
struct SimpleTeamInfo : Record {
  uint64_t teamId = 0;
  Text teamName;
  RaceType race;
  int level = 0;
  uint32_t lastLoginTime = 0;
  Text lastSavedField;
  List<ItemType> equips;  // visible equipment
  int64_t tutorialState = 0;
  FIELDS(teamId, teamName, race, level, lastLoginTime, lastSavedField, equips, tutorialState)

  static Ref<SimpleTeamInfo> create(const TeamTable& team, const List<Ref<ItemSchema>>& items);
};

// Another player's profile.
struct DetailTeamInfo : Record {
  struct AvataFamilyStatus : Record {
    int WeddingRingItemType = 0;
    bool isProposeRequestPossible = false;
    bool isAdoptRequestPossible = false;
    FIELDS(WeddingRingItemType, isProposeRequestPossible, isAdoptRequestPossible)

    AvataFamilyStatus() = default;
    AvataFamilyStatus(int ringType, bool proposeAvailable, bool adoptAvailable)
        : WeddingRingItemType(ringType),
          isProposeRequestPossible(proposeAvailable),
          isAdoptRequestPossible(adoptAvailable) {}
  };

  uint64_t teamId = 0;
  Ref<MonsterInfo> monsterInfo;
  Ref<LicenseInfo> license;
  Ref<GuildJoinStateSchema> guildJoinState;  // null if the character isn't a guild member
  uint32_t lastLoginTime = 0;
  Ref<AvataFamilyStatus> avataFamilyStatus;
  bool allowCheckStat = false;
  FIELDS(teamId, monsterInfo, license, guildJoinState, lastLoginTime, avataFamilyStatus, allowCheckStat)

  DetailTeamInfo() = default;
  DetailTeamInfo(const TeamTable& team, List<int> collected, List<Ref<ItemSchema>> equips,
                 const Ref<GuildJoinStateSchema>& guildState, const AvataFamilyStatus& familyStatus);
  const Text& teamName() const;
};

}  // namespace KelvoBattleLib
