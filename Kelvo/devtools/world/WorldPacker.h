#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Kelvo/Base.h"
#include "TovakCoreLib/base/ByteView.h"

// Builds the files that the game loads from the source files in a folder such as data/: tables, texts, figures, screens
// and fields. A field has two files in table/FieldDatas: camp.json is its data row, and camp.map has its cells, see
// FieldMap.h.
namespace Kelvo {

using WorldFiles = std::map<std::string, std::vector<uint8_t>>;  // by their paths in the output folder

// Returns nothing if there are errors, which are logged with their location. Afterwards, the new tables are the current
// data. `onStep` receives the name of each step, since building takes a while.
WorldFiles buildWorld(const std::filesystem::path& folder, const std::function<void(std::string_view)>& onStep = {});

// Replaces the previous files in the output folder.
void writeWorld(const WorldFiles& files, const std::filesystem::path& output);

// Returns rows of a table file as text. An empty `table` or `key` selects all of them. Throws if the table is unknown.
std::string showTables(const std::string& file, std::string_view table, std::string_view key);

}  // namespace Kelvo
