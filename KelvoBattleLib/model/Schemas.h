#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// A row that the game server stores and sends.
struct ISchema : Record {
  virtual std::string QueryWhere() const = 0;  // selects the row in the server's storage

 protected:
  // Conditions on one column. Texts may come from players.
  static std::string where(std::string_view column, uint64_t value);
  static std::string where(std::string_view column, int value);
  static std::string where(std::string_view column, std::string_view value);
  static std::string whereOneOf(std::string_view column, const List<uint64_t>& values);
};

// Columns that the server's storage indexes.
struct DbIndex {
  std::string_view columns;
  bool unique = false;
};

// The bases say what identifies a row. These keys come first on the wire.

struct SchemaBase : ISchema {
  static constexpr DbIndex dbIndexes[] = {{"Id", true}};

  uint64_t Id = 0;
  FIELDS(Id)

  static std::string BuildWhere(uint64_t id);
  std::string QueryWhere() const override { return BuildWhere(Id); }
};

// The one row of its kind that a character has.
struct TeamComponentSchemaBase : ISchema {
  static constexpr DbIndex dbIndexes[] = {{"teamId", true}};

  TeamId teamId;
  TeamComponentSchemaBase() = default;
  explicit TeamComponentSchemaBase(uint64_t team) : teamId(team) {}
  FIELDS(teamId)

  static std::string BuildWhere(uint64_t team);
  std::string QueryWhere() const override { return BuildWhere(teamId); }
};

// Base of things of which a character owns many, each with an id of its own.
struct TeamUniqueElementSchemaBase : ISchema {
  static constexpr DbIndex dbIndexes[] = {{"Id", true}, {"teamId"}};

  uint64_t Id = 0;
  TeamId teamId;
  TeamUniqueElementSchemaBase() = default;
  TeamUniqueElementSchemaBase(uint64_t id, uint64_t team) : Id(id), teamId(team) {}
  FIELDS(Id, teamId)

  static std::string BuildUniqueWhere(uint64_t id);
  static std::string BuildAllWhere(uint64_t team);
  static std::string BuildMultipleIds(const List<uint64_t>& ids);  // at least one
  std::string QueryWhere() const override { return BuildUniqueWhere(Id); }
};

// Base of what a character has once for each sub key: a skill type, a material type, a shortcut slot.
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

// Base of what a guild owns; its id is a plain number on the wire.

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
  static std::string BuildMultipleIds(const List<uint64_t>& ids);  // at least one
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
