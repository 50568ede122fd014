#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "Kelvo/Base.h"
#include "TovakCoreLib/base/ByteView.h"

// Makes what the game loads of what authors write, a folder such as data/: its tables, texts, figures, screens and
// fields. A field is two texts in table/FieldDatas: camp.json has its row, and camp.map its cells, see FieldScenery.h.
namespace Kelvo {

using WorldFiles = std::map<std::string, std::vector<uint8_t>>;  // by their places below the output folder

// Nothing comes out when there is a fault; every one is logged with its place. Its tables are the data in use from then
// on. `tell` hears what is being done, since it takes a while.
WorldFiles buildWorld(const std::filesystem::path& folder, const std::function<void(std::string_view)>& tell = {});

// Takes the place of what stood in the output folder before.
void writeWorld(const WorldFiles& files, const std::filesystem::path& output);

// Rows of a table set as text: of one table, or all; of one key, or all. Throws for an unknown table.
std::string showTables(const std::string& file, std::string_view table, std::string_view key);

}  // namespace Kelvo
