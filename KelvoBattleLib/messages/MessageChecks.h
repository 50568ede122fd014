#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

// Converts messages to text, for tests that compare their fields.
namespace KelvoBattleLib {

constexpr auto howToRelease =
    "\nServers, and characters that they have stored, still use the first of these layouts. If the change is intended, "
    "follow docs/releases.md, then update the list in this test.";

inline std::string kindOf(const Message& message) {
  if (auto* request = dynamic_cast<const NetMsgBase*>(&message))
    return request->IsLobbyMsg() ? "request, lobby" : "request";
  if (dynamic_cast<const GuildMsgResult*>(&message)) return "guild result";
  return dynamic_cast<const NetMsgResponse*>(&message) ? "reply" : "push";
}

// Returns "1323 | CombineItem | request | combindId:string, materials:list<MaterialSchema>, useBoost:bool". A message
// without fields of its own has "none" in their place.
inline std::string printed(const TypeCode& entry) {
  auto record = entry.type->make();
  auto& message = static_cast<Message&>(*record);
  auto fields = Layout::of(message);
  return std::to_string(entry.code) + " | " + dotted(entry.type->name) + " | " + kindOf(message) + " | " +
         (fields.empty() ? "none" : fields);
}

}  // namespace KelvoBattleLib
