/*
 * Builds the SQL conditions by which the server's database finds rows. The row types' Build
 * functions choose the key columns and combine the where() helpers, which format each value by its
 * type. QueryWhere() of a row passes its own keys to these functions, so a single row and a lookup
 * by key use the same text.
 */
#include "KelvoBattleLib/model/Schemas.h"

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(SchemaBase, TeamComponentSchemaBase, TeamUniqueElementSchemaBase, TeamCombinedElementSchemaBase,
        TeamCombinedElementSchemaBase_String, GuildComponentSchemaBase, GuildUniqueElementSchemaBase,
        GuildCombinedElementSchemaBase)

// --- conditions for the server's database

static std::string equals(std::string_view column, std::string_view value) {
  // The value is inserted as it is, so callers must pass a finished SQL literal. Quoting the
  // column keeps the case of names such as teamId.
  return '"' + std::string(column) + "\" = " + std::string(value);
}

std::string ISchema::where(std::string_view column, uint64_t value) { return equals(column, std::to_string(value)); }
std::string ISchema::where(std::string_view column, int value) { return equals(column, std::to_string(value)); }
std::string ISchema::where(std::string_view column, std::string_view value) {
  std::string quoted = "'";
  // Doubling a quote keeps it inside the literal: a'b becomes 'a''b'.
  for (char c : value) quoted.append(c == '\'' ? 2 : 1, c);
  return equals(column, quoted + '\'');
}
std::string ISchema::whereOneOf(std::string_view column, const List<uint64_t>& values) {
  // Ids 3 and 4 give "Id" IN (3, 4). An empty list would leave empty parentheses, which standard
  // SQL does not accept.
  return '"' + std::string(column) + "\" IN (" + join(values, ", ") + ")";
}

std::string SchemaBase::BuildWhere(uint64_t id) { return where("Id", id); }

std::string TeamComponentSchemaBase::BuildWhere(uint64_t team) { return where("teamId", team); }

std::string TeamUniqueElementSchemaBase::BuildUniqueWhere(uint64_t id) { return where("Id", id); }
std::string TeamUniqueElementSchemaBase::BuildAllWhere(uint64_t team) { return where("teamId", team); }
std::string TeamUniqueElementSchemaBase::BuildMultipleIds(const List<uint64_t>& ids) { return whereOneOf("Id", ids); }

std::string TeamCombinedElementSchemaBase::BuildUniqueWhere(uint64_t team, int sub) {
  // Both keys are needed, since teamId alone matches all rows of the character.
  return where("teamId", team) + " AND " + where("subId", sub);
}
std::string TeamCombinedElementSchemaBase::BuildAllWhere(uint64_t team) { return where("teamId", team); }

std::string TeamCombinedElementSchemaBase_String::BuildUniqueWhere(uint64_t team, std::string_view sub) {
  return where("teamId", team) + " AND " + where("subId", sub);
}
std::string TeamCombinedElementSchemaBase_String::BuildAllWhere(uint64_t team) { return where("teamId", team); }

std::string GuildComponentSchemaBase::BuildWhere(uint64_t guild) { return where("guildId", guild); }

std::string GuildUniqueElementSchemaBase::BuildUniqueWhere(uint64_t id) { return where("Id", id); }
std::string GuildUniqueElementSchemaBase::BuildAllWhere(uint64_t guild) { return where("guildId", guild); }
std::string GuildUniqueElementSchemaBase::BuildMultipleIds(const List<uint64_t>& ids) { return whereOneOf("Id", ids); }

std::string GuildCombinedElementSchemaBase::BuildUniqueWhere(uint64_t guild, int sub) {
  // The column is guildId, although FIELDS names this key teamId.
  return where("guildId", guild) + " AND " + where("subId", sub);
}
std::string GuildCombinedElementSchemaBase::BuildAllWhere(uint64_t guild) { return where("guildId", guild); }

}  // namespace KelvoBattleLib
