#pragma once
#include <span>
#include <typeinfo>

#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/ISynchronizer.h"

// Compiles the field lists of a file's messages and names them in the file's table:
//   MESSAGES(itemMessages, CombineItem, CombineItem::Result)
// MESSAGE_TABLES in TypeCodes.cpp names the table, too. Records that only travel inside of messages stand in RECORDS.
#define MESSAGES(table, ...) \
  RECORDS(__VA_ARGS__)       \
  TYPE_TABLE(table, __VA_ARGS__)
// The table alone.
#define TYPE_TABLE(table, ...) \
  TypeTable table() { return typeTable<__VA_ARGS__>(); }

namespace KelvoBattleLib {

// A frame is read as one of a set: who waits for a message doesn't get a battle.
enum class TypeSet : uint8_t { Messages = 0, ServerRecords = 1, BattleParams = 3, FieldData = 5 };

// A type that travels as a frame of its own. All sets share one space of codes.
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

// Null for a code that the set doesn't have.
const RecordType* findType(TypeSet set, int code);
// Of the object's exact type; throws when that has none of its own.
int codeOf(const Record& record);
// By code.
std::vector<TypeCode> typesOf(TypeSet set);

}  // namespace KelvoBattleLib
