/*
 * Maps the code of a frame to its record type and back. The tables of messages, server records,
 * battle parameters and field data are merged once, on first use, into one array indexed by code,
 * and lookups then read that constant array. Since a slot holds one type, a code can belong to
 * only one set. findType() also compares the set, and codeOf() the exact class.
 */
#include "KelvoBattleLib/protocol/TypeCodes.h"

#include <array>

#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

// Tables of all message files.
#define MESSAGE_TABLES                                                                                               \
  systemMessages, signInMessages, characterMessages, connectionMessages, noticeMessages, profileMessages,            \
      battleMessages, fieldMessages, skillMessages, chatMessages, friendMessages, partyMessages, familyMessages,     \
      mailMessages, datingMessages, itemMessages, strengthenMessages, craftMessages, warehouseMessages, petMessages, \
      vehicleMessages, storeMessages, eventShopMessages, exchangeMessages, achievementMessages, eventMessages,       \
      fieldGuideMessages, questMessages, arenaMessages, rankMessages, showDownMessages, castleMessages,              \
      guildBattleMessages, guildDungeonMessages, guildLifeMessages, guildMessages, guildUnionMessages,               \
      dungeonMessages, dungeonRoomMessages, globalFieldMessages, resourceDungeonMessages, globalDungeonMessages,     \
      cheatItemMessages, cheatMessages

// The same list serves here as macro arguments, to declare the table functions, and in Types() as
// an array of function pointers.
#define DECLARE(table) TypeTable table();
FOR_EACH(DECLARE, MESSAGE_TABLES, serverRecords, battleParams, fieldRows)
#undef DECLARE

namespace {

struct Types {
  struct Place : TypeCode {
    TypeSet set{};
  };
  std::array<Place, endOfCodes> byCode{};

  Types() {
    for (auto* table : {MESSAGE_TABLES}) add(TypeSet::Messages, table());
    add(TypeSet::ServerRecords, serverRecords());
    add(TypeSet::BattleParams, battleParams());
    add(TypeSet::FieldData, fieldRows());
  }
  void add(TypeSet set, TypeTable table) {
    for (auto& entry : table) {
      // The array has slots 0 to 2047, and at() throws for a code outside. typeTable() already
      // checks the upper bound at compile time.
      auto& place = byCode.at(entry.code);
      // The first entry keeps the slot; a later one with the same code is logged and dropped.
      if (place.type)
        Logger::error("idxTbl duplicated " + std::to_string(entry.code));
      else
        place = {entry, set};
    }
  }
  // Null for a code out of range and for an unused slot, whose type is null.
  const Place* find(int code) const {
    return code >= 0 && code < int(byCode.size()) && byCode[code].type ? &byCode[code] : nullptr;
  }
  static const Types& instance() {
    static const Types types;
    return types;
  }
};

}  // namespace

const RecordType* findType(TypeSet set, int code) {
  auto* place = Types::instance().find(code);
  return place && place->set == set ? place->type : nullptr;
}

int codeOf(const Record& record) {
  int code = record.typeCode();
  auto* place = Types::instance().find(code);
  // The code alone doesn't prove the type: a class that reports the code of another one, such as
  // its base, fails the comparison and throws.
  if (!place || *place->exact != typeid(record)) throw Error("no type code for " + std::string(typeid(record).name()));
  return code;
}

std::vector<TypeCode> typesOf(TypeSet set) {
  std::vector<TypeCode> types;
  // Slots are visited in the order of their index, which is the code, so the result needs no
  // sorting.
  for (auto& place : Types::instance().byCode)
    if (place.type && place.set == set) types.push_back(place);
  return types;
}

}  // namespace KelvoBattleLib
