#pragma once
#include <filesystem>

#include "Kelvo/devtools/world/FieldScenery.h"
#include "KelvoBattleLib/tables/LocalStringSet.h"

namespace KelvoBattleLib {
class LocalStringTable;
struct ITableBase;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Whether everything that the tables in use name by a text exists: other rows, fields, and assets that `files` brings.
// What doesn't is logged with its place in the folder of the tables.
bool checkReferences(const std::filesystem::path& tables, const SceneFiles& files);
// The same for texts by keys of rows: tips of loading screens, names of races and of goods. And for who has lines in a
// table of the folder "localdata".
bool checkTips(const std::filesystem::path& tables, LocalStringTable& texts);
bool checkSpeakers(const std::filesystem::path& folder, const ITableBase& table);
// Whether nobody who reads them in that language misses a line of a conversation.
bool checkLines(const std::filesystem::path& folder, const ITableBase& table, LanguageType nation);

// "table/PetTable.csv:3:2", where a file says this first; its path alone when it doesn't. In table lines it is a cell
// or a part of one, elsewhere stands in quotes.
std::string placeOf(const std::filesystem::path& path, const Text& value);

}  // namespace Kelvo
