#pragma once
#include <map>
#include <string>
#include <vector>

#include "Kelvo/devtools/world/FieldMap.h"

// Makes the scenes of a field, so that nobody has to draw them: its ground with all that stands in the way, and its
// stage with what battles ask for.
namespace Kelvo {

using SceneFiles = std::map<std::string, std::vector<uint8_t>>;  // by the names that they have in archives
SceneFiles groundScene(const FieldData& field, const FieldMap& map);
SceneFiles stageScene(const Text& map, const List<Ptr<const FieldData>>& fields);  // all that lie on that map

// The grass on its meadows: low beside paths, and none where somebody stands.
std::vector<uint8_t> grassFile(const FieldData& field, const FieldMap& map);

}  // namespace Kelvo
