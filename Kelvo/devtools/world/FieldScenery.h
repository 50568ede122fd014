#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "Kelvo/devtools/world/FieldMap.h"

// Generates the scenes of a field: the ground with its obstacles, and the stage with the settings for battles.
//
// In scene files, a node that is "like" a figure becomes a copy of it. If it has a "clip", such as "human/idle", it
// plays that, and has the layer 1, so that cameras can leave it out.
namespace Kelvo {

using SceneFiles = std::map<std::string, std::vector<uint8_t>>;  // by their names in archives
inline std::vector<uint8_t> fileOf(ByteView bytes) { return {bytes.begin(), bytes.end()}; }
inline std::vector<uint8_t> fileOf(std::string_view text) { return fileOf(bytesOf(text)); }

SceneFiles groundScene(const FieldData& field, const FieldMap& map);
// For all fields on this map. A file "forest.stage" in the folder adds its nodes to the stage of the field "forest",
// such as a battle mode with cut-scenes, and its settings to the NPCs there. "fields.light" has the light of all
// fields.
SceneFiles stageScene(const Text& map, const List<Ptr<const FieldData>>& fields, const std::filesystem::path& folder,
                      const SceneFiles& figures);

// Generates the scene behind the first screens from a scene file, to which it adds the ground, trees and houses of the
// map.
SceneFiles campfireScene(std::string_view sceneFile, const FieldMap& map, const SceneFiles& figures);

// Generates the grass of a field: low beside paths, and none around NPCs.
std::vector<uint8_t> grassFile(const FieldData& field, const FieldMap& map);

}  // namespace Kelvo
