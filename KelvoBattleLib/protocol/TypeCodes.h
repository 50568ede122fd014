#pragma once
#include <span>
#include <typeinfo>

#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/ISynchronizer.h"

// Compiles the field lists of the messages in a file and adds the messages to the table of that file:
//   MESSAGES(itemMessages, CombineItem, CombineItem::Result)
// The table must also be listed in MESSAGE_TABLES in TypeCodes.cpp. Records that are only sent inside messages belong
// in RECORDS.
#define MESSAGES(table, ...) \
  RECORDS(__VA_ARGS__)       \
  TYPE_TABLE(table, __VA_ARGS__)
// Defines only the table.
#define TYPE_TABLE(table, ...) \
  TypeTable table() { return typeTable<__VA_ARGS__>(); }

namespace KelvoBattleLib {

// Frames are read as members of one set, so code that expects a message can't receive a battle.
enum class TypeSet : uint8_t { Messages = 0, ServerRecords = 1, BattleParams = 3, FieldData = 5 };

// Type that is sent as a frame of its own. Codes are unique across all sets.
struct TypeCode {
  int code;
  const RecordType* type;
  const std::type_info* exact;
};
using TypeTable = std::span<const TypeCode>;
constexpr int endOfCodes = 2048;

template <class... T>
TypeTable typeTable() {
  static_assert(((T::Code < endOfCodes) && ...));
  static const TypeCode codes[] = {{T::Code, &recordType<T>(), &typeid(T)}...};
  return codes;
}

// Returns null if the set doesn't have the code.
const RecordType* findType(TypeSet set, int code);
// Returns the code of the exact type of the object. Throws if it has none.
int codeOf(const Record& record);
// Sorted by code.
std::vector<TypeCode> typesOf(TypeSet set);

}  // namespace KelvoBattleLib
