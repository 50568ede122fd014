#pragma once
#include "engine/scene/Node.h"
#include "TovakCoreLib/util/Json.h"

namespace engine {

class AssetFile;

// A template is a tree of nodes that serves as a model for copies. It belongs to no scene, so its hooks never run. Its
// instanceId() never changes, so it can serve as a key.
//
// Each template is a file "ui/window.template" of an archive, in this format:
//   {"name": "Window", "rect": {"size": {"x": 300, "y": 200}},
//    "components": [{"class": "MessageWindow", "ok": "Buttons/Ok", "sound": "sfx/open.wav"}],
//    "children": [{"name": "Buttons", "active": false, "children": [...]}]}
// A node has a transform (pos, rot in degrees, scale) or a rect (anchorMin, anchorMax, pivot, pos relative to the
// anchors, size in addition to the area between them). Omitted fields keep their default value. References are paths
// that start at the component's own node: "." is the node itself, ".." its parent, ":2" its third child, and
// "Buttons#1" the second component of Buttons. Assets are referred to by path. With "plain": true, a node also gets the
// plain parts of its component classes.
//
// A scene file has the same format; its children are the root nodes.

// Loads a template by its path, ignoring case and the extension. If no open archive has the file, the component class
// registered for the path provides a plain template. Returns null if there is neither.
Ref<Node> loadTemplate(std::string_view path);
std::string templateKey(std::string_view path);  // the same key for all spellings of a path

Ref<Node> readTemplate(std::string_view text);  // throws if the text isn't a valid template
std::string writeTemplate(const Node& top);

// Reads the fields of a record as if it were a component of the node: reference paths start there, and assets are
// referred to by path.
void readFields(const Json& json, const Node& node, Record& record);

void loadTemplateFile(AssetFile& file);  // loads ".template" and ".scene" files

}  // namespace engine
