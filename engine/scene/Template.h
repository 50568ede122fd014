#pragma once
#include "engine/scene/Node.h"
#include "TovakCoreLib/util/JsonForms.h"

namespace engine {

class AssetFile;

// A tree of nodes from which copies are made. It stands in no scene, so its hooks never run; its id never changes.
//
// Each is a file "ui/window.template" of an archive, written like this:
//   {"name": "Window", "rect": {"size": {"x": 300, "y": 200}},
//    "components": [{"class": "MessageWindow", "ok": "Buttons/Ok", "sound": "sfx/open.wav"}],
//    "children": [{"name": "Buttons", "active": false, "children": [...]}]}
// A node has a place (pos, rot in degrees, scale) or a rectangle (anchorMin, anchorMax, pivot, pos seen from the
// anchors, size beyond them). What is left out keeps its first value. References are paths from the component's own
// node on: "." is the node itself, ".." the one above, ":2" its third child, and "Buttons#1" the second component of
// Buttons. Assets are named by their path. With "plain": true a node has the plain parts of its classes.
//
// A scene file has the same form; its children are the roots.

// By path, however it is spelt: in any case, with or without ".template". Where no open archive has the file, the
// class that belongs to the path gives a plain one. None when there is neither.
Ref<Node> loadTemplate(std::string_view path);
std::string templateKey(std::string_view path);  // the same for all spellings

Ref<Node> readTemplate(std::string_view text);  // throws when the text can't be read
std::string writeTemplate(const Node& top);

// Fills a record as if it were a component of the node: references lead from there, and assets are named by their path.
void readFields(const Json& json, const Node& node, Record& record);

void loadTemplateFile(AssetFile& file);  // the loader of ".template" and ".scene"

}  // namespace engine
