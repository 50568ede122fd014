#pragma once
#include <filesystem>

#include "Kelvo/Base.h"
#include "TovakCoreLib/base/ByteView.h"

// Makes what the game loads of what authors write. A field is two texts of the folder FieldDatas: camp.json has its
// row, and camp.map its cells, see FieldScenery.h.
namespace Kelvo {

// From here on tables find the fields sealed, as they need them.
void sealFieldsOnTheWay();

// Fills the folder `output` with the grids of all fields, the texts in each language, and the archives. The tables
// stand in the folder `tables` and are the data in use; texts, scenes and materials stand beside it. Throws for a
// fault, which is logged with its place.
void packWorld(const std::filesystem::path& tables, ByteView compiledTables, const std::filesystem::path& output);

void writeFile(const std::filesystem::path& path, ByteView bytes);

}  // namespace Kelvo
