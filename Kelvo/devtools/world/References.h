#pragma once
#include <filesystem>

#include "Kelvo/devtools/world/FieldScenery.h"
#include "KelvoBattleLib/tables/LocalStringSet.h"

namespace KelvoBattleLib {
class LocalStringTable;
struct ITableBase;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Returns whether everything exists that the current tables refer to by name: other rows, fields, and assets in
// `files`. Missing names are logged with their location in the tables.
bool checkReferences(const std::filesystem::path& tables, const SceneFiles& files);
// The same for texts that the tables need, such as the names of items.
bool checkTexts(const std::filesystem::path& tables, LocalStringTable& texts);
// The same for a table of the folder "localdata". The pictures and names of speakers are in `files` and `texts`.
bool checkSpeakers(const std::filesystem::path& folder, const ITableBase& table, const SceneFiles& files,
                   LocalStringTable& texts);
// Returns whether every line of a dialog has a text in this language.
bool checkLines(const std::filesystem::path& folder, const ITableBase& table, LanguageType nation);

// Returns where a value first occurs in a file, as in "table/PetTable.csv:3:2", or only the path if it doesn't occur.
// In a table, the value is a cell or a part of one; in other files, it is in quotes. If the table has a row with this
// key, only searches there, and returns the place of the row if the value doesn't occur.
std::string placeOf(const std::filesystem::path& path, const Text& value, std::string_view row = {});

}  // namespace Kelvo
