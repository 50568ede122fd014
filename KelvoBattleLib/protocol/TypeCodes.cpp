#include "KelvoBattleLib/protocol/TypeCodes.h"

#include <array>

#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

// The tables of the files of messages: each is declared here and has its line in `messageTables`.
TypeTable systemMessages();
TypeTable signInMessages();
TypeTable characterMessages();
TypeTable connectionMessages();
TypeTable noticeMessages();
TypeTable profileMessages();
TypeTable battleMessages();
TypeTable fieldMessages();
TypeTable skillMessages();
TypeTable chatMessages();
TypeTable friendMessages();
TypeTable partyMessages();
TypeTable familyMessages();
TypeTable mailMessages();
TypeTable datingMessages();

TypeTable serverRecords();
TypeTable battleParams();

static constexpr TypeTable (*messageTables[])() = {
    systemMessages,  signInMessages, characterMessages, connectionMessages, noticeMessages,
    profileMessages, battleMessages, fieldMessages,     skillMessages,      chatMessages,
    friendMessages,  partyMessages,  familyMessages,    mailMessages,       datingMessages,
};

namespace {

struct Types {
  struct Place {
    const RecordType* type = nullptr;
    TypeSet set{};
  };
  std::array<Place, 2048> byCode;

  Types() {
    for (auto table : messageTables) add(TypeSet::Messages, table());
    add(TypeSet::ServerRecords, serverRecords());
    add(TypeSet::BattleParams, battleParams());
  }
  void add(TypeSet set, TypeTable table) {
    for (auto [code, type] : table) {
      auto& place = byCode.at(code);
      if (place.type)
        Logger::error("idxTbl duplicated " + std::to_string(code));
      else
        place = {type, set};
    }
  }
  static const Types& instance() {
    static const Types types;
    return types;
  }
};

}  // namespace

const RecordType* findType(TypeSet set, int code) {
  auto& places = Types::instance().byCode;
  if (code < 0 || code >= int(places.size()) || places[code].set != set) return nullptr;
  return places[code].type;
}

int codeOf(const RecordType& type) {
  auto& places = Types::instance().byCode;
  for (size_t code = 0; code < places.size(); ++code)
    if (places[code].type == &type) return int(code);
  throw Error("no type code for " + std::string(type.name));
}

std::vector<TypeCode> typesOf(TypeSet set) {
  std::vector<TypeCode> types;
  for (int code = 0; code < int(Types::instance().byCode.size()); ++code)
    if (auto* type = findType(set, code)) types.push_back({code, type});
  return types;
}

}  // namespace KelvoBattleLib
