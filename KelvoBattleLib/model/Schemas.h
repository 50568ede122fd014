#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Base of all rows that the game server stores and sends.
struct ISchema : Record {
  virtual std::string QueryWhere() const = 0;  // condition that selects the row in the server's database

 protected:
  // Conditions on one column. Text values are quoted, since they may come from players.
  static std::string where(std::string_view column, uint64_t value);
  static std::string where(std::string_view column, int value);
  static std::string where(std::string_view column, std::string_view value);
  static std::string whereOneOf(std::string_view column, const List<uint64_t>& values);
};

// Columns that the server's database indexes.
struct DbIndex {
  std::string_view columns;
  bool unique = false;
};

// This and the following base classes define how a row is identified. Their key fields come first on the wire.

struct SchemaBase : ISchema {
  static constexpr DbIndex dbIndexes[] = {{"Id", true}};

  uint64_t Id = 0;
  FIELDS(Id)

  static std::string BuildWhere(uint64_t id);
  std::string QueryWhere() const override { return BuildWhere(Id); }
};

// Base of rows that exist once per character.
struct TeamComponentSchemaBase : ISchema {
  static constexpr DbIndex dbIndexes[] = {{"teamId", true}};

  TeamId teamId;
  TeamComponentSchemaBase() = default;
  explicit TeamComponentSchemaBase(uint64_t team) : teamId(team) {}
  FIELDS(teamId)

  static std::string BuildWhere(uint64_t team);
  std::string QueryWhere() const override { return BuildWhere(teamId); }
};

// Base of rows that a character can have many of, each with its own id.
struct TeamUniqueElementSchemaBase : ISchema {
  static constexpr DbIndex dbIndexes[] = {{"Id", true}, {"teamId"}};

  uint64_t Id = 0;
  TeamId teamId;
  TeamUniqueElementSchemaBase() = default;
  TeamUniqueElementSchemaBase(uint64_t id, uint64_t team) : Id(id), teamId(team) {}
  FIELDS(Id, teamId)

  static std::string BuildUniqueWhere(uint64_t id);
  static std::string BuildAllWhere(uint64_t team);
  static std::string BuildMultipleIds(const List<uint64_t>& ids);  // needs at least one id
  std::string QueryWhere() const override { return BuildUniqueWhere(Id); }
};

// Base of rows that exist once per character and sub key, such as a skill type, material type or shortcut slot.
struct TeamCombinedElementSchemaBase : ISchema {
  static constexpr DbIndex dbIndexes[] = {{"teamId, subId"}};

  TeamId teamId;
  int subId = 0;
  TeamCombinedElementSchemaBase() = default;
  TeamCombinedElementSchemaBase(uint64_t team, int sub) : teamId(team), subId(sub) {}
  FIELDS(teamId, subId)

  static std::string BuildUniqueWhere(uint64_t team, int sub);
  static std::string BuildAllWhere(uint64_t team);
  std::string QueryWhere() const override { return BuildUniqueWhere(teamId, subId); }
};

struct TeamCombinedElementSchemaBase_String : ISchema {
  static constexpr DbIndex dbIndexes[] = {{"teamId, subId"}};

  TeamId teamId;
  Text subId;
  TeamCombinedElementSchemaBase_String() = default;
  TeamCombinedElementSchemaBase_String(uint64_t team, Text sub) : teamId(team), subId(std::move(sub)) {}
  FIELDS(teamId, subId)

  static std::string BuildUniqueWhere(uint64_t team, std::string_view sub);
  static std::string BuildAllWhere(uint64_t team);
  std::string QueryWhere() const override { return BuildUniqueWhere(teamId, subId); }
};

// Base of rows that exist once per guild. The guild's id is a plain number on the wire, unlike TeamId.

struct GuildComponentSchemaBase : ISchema {
  static constexpr DbIndex dbIndexes[] = {{"guildId", true}};

  uint64_t guildId = 0;
  GuildComponentSchemaBase() = default;
  explicit GuildComponentSchemaBase(uint64_t guild) : guildId(guild) {}
  FIELDS(guildId)

  static std::string BuildWhere(uint64_t guild);
  std::string QueryWhere() const override { return BuildWhere(guildId); }
};

struct GuildUniqueElementSchemaBase : ISchema {
  static constexpr DbIndex dbIndexes[] = {{"guildId"}, {"Id", true}};

  uint64_t Id = 0;
  uint64_t guildId = 0;
  GuildUniqueElementSchemaBase() = default;
  GuildUniqueElementSchemaBase(uint64_t id, uint64_t guild) : Id(id), guildId(guild) {}
  FIELDS(Id, guildId)

  static std::string BuildUniqueWhere(uint64_t id);
  static std::string BuildAllWhere(uint64_t guild);
  static std::string BuildMultipleIds(const List<uint64_t>& ids);  // needs at least one id
  std::string QueryWhere() const override { return BuildUniqueWhere(Id); }
};

struct GuildCombinedElementSchemaBase : ISchema {
  static constexpr DbIndex dbIndexes[] = {{"guildId, subId"}};

  uint64_t guildId = 0;
  int subId = 0;
  GuildCombinedElementSchemaBase() = default;
  GuildCombinedElementSchemaBase(uint64_t guild, int sub) : guildId(guild), subId(sub) {}
  FIELDS(named("teamId", guildId), subId)

  static std::string BuildUniqueWhere(uint64_t guild, int sub);
  static std::string BuildAllWhere(uint64_t guild);
  std::string QueryWhere() const override { return BuildUniqueWhere(guildId, subId); }
};

}  // namespace KelvoBattleLib
