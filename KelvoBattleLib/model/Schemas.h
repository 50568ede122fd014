#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// The bases of the rows that the game server stores and sends; they say what identifies a row. The keys come first on
// the wire.

struct SchemaBase : Record {
  uint64_t Id = 0;
  FIELDS(Id)
};

// The one row of its kind that a character has.
struct TeamComponentSchemaBase : Record {
  TeamId teamId;
  TeamComponentSchemaBase() = default;
  explicit TeamComponentSchemaBase(uint64_t team) : teamId(team) {}
  FIELDS(teamId)
};

// One of many that a character owns, with an id of its own.
struct TeamUniqueElementSchemaBase : Record {
  uint64_t Id = 0;
  TeamId teamId;
  TeamUniqueElementSchemaBase() = default;
  TeamUniqueElementSchemaBase(uint64_t id, uint64_t team) : Id(id), teamId(team) {}
  FIELDS(Id, teamId)
};

// One for each character and sub key: a skill type, a material type, a shortcut slot.
struct TeamCombinedElementSchemaBase : Record {
  TeamId teamId;
  int subId = 0;
  TeamCombinedElementSchemaBase() = default;
  TeamCombinedElementSchemaBase(uint64_t team, int sub) : teamId(team), subId(sub) {}
  FIELDS(teamId, subId)
};

struct TeamCombinedElementSchemaBase_String : Record {
  TeamId teamId;
  Text subId;
  TeamCombinedElementSchemaBase_String() = default;
  TeamCombinedElementSchemaBase_String(uint64_t team, Text sub) : teamId(team), subId(std::move(sub)) {}
  FIELDS(teamId, subId)
};

// The same for what a guild owns; its id is a plain number on the wire.

struct GuildComponentSchemaBase : Record {
  uint64_t guildId = 0;
  GuildComponentSchemaBase() = default;
  explicit GuildComponentSchemaBase(uint64_t guild) : guildId(guild) {}
  FIELDS(guildId)
};

struct GuildUniqueElementSchemaBase : Record {
  uint64_t Id = 0;
  uint64_t guildId = 0;
  GuildUniqueElementSchemaBase() = default;
  GuildUniqueElementSchemaBase(uint64_t id, uint64_t guild) : Id(id), guildId(guild) {}
  FIELDS(Id, guildId)
};

struct GuildCombinedElementSchemaBase : Record {
  uint64_t guildId = 0;
  int subId = 0;
  GuildCombinedElementSchemaBase() = default;
  GuildCombinedElementSchemaBase(uint64_t guild, int sub) : guildId(guild), subId(sub) {}
  FIELDS(named("teamId", guildId), subId)
};

}  // namespace KelvoBattleLib
