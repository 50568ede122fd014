/*
 * Turns template text into trees of nodes and back, and finds templates by path. Reading takes two
 * passes: build() makes the tree with its components, then read() fills in their fields, so a
 * reference may lead to a node that comes later in the text. Writing walks the tree once and
 * leaves out what equals a new node or component. Components pass their fields through sync() to
 * TemplateReader or TemplateWriter, which handle assets and references. Both count components with
 * componentsOf(), so an index after "#" means the same in both directions.
 */
#include "engine/scene/Template.h"

#include <nlohmann/json.hpp>

#include "engine/assets/Asset.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/Rect.h"
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Json.h"

namespace engine {

namespace {

// Fields of a node in a template file, except for its Rect, components and children.
struct NodeForm {
  Text name = "";
  bool active = true;
  int layer = 0;
  // rot holds Euler angles, though the node has a Quaternion. The defaults here also decide which
  // fields write() leaves out.
  Vector3 pos, rot, scale = Vector3::one;
  FIELDS(name, active, layer, pos, rot, scale)
};
RECORDS(NodeForm)

const Json* find(const Json& object, const char* name) {
  auto found = object.find(name);
  return found == object.end() ? nullptr : &*found;
}

// A missing list counts as empty, so callers can loop without a check, but a value of another
// type, even null, throws. The empty list is static because a reference to it is returned.
const Json& listOf(const Json& object, const char* name) {
  static const Json none = Json::array();
  auto* list = find(object, name);
  if (!list) return none;
  if (!list->is_array()) throw Error(format("\"{0}\" must be a list", name));
  return *list;
}

// --- references

Node* step(const Node& from, std::string_view name) {
  if (name == ".") return const_cast<Node*>(&from);
  if (name == "..") return from.parent().get();
  int index;
  // ":2" gives index 2, the third child. An index out of range gives null, while text after the
  // colon that isn't a number is looked up as a name.
  if (name.starts_with(':') && tryParse(name.substr(1), index))
    return index >= 0 && index < from.childCount() ? &from.child(index) : nullptr;
  return from.childAt(name).get();
}

Node* follow(const Node& from, std::string_view path) {
  auto* at = const_cast<Node*>(&from);
  while (at && !path.empty()) {
    // For "../Ok" the first round takes ".." and removes three characters. The second finds no
    // slash, so end is 2, and min() keeps remove_prefix() within the two characters left.
    auto end = std::min(path.find('/'), path.size());
    at = step(*at, path.substr(0, end));
    path.remove_prefix(std::min(end + 1, path.size()));
  }
  return at;
}

// Returns the components in the order of a template file, which stores the Rect as part of the node.
std::vector<Component*> componentsOf(const Node& node) {
  auto components = node.components();
  std::erase(components, node.rect());
  return components;
}

// Sets the field to the node at the path, or to its first component that fits. Returns false if there is none.
bool setReference(LiveField& field, const Node& from, std::string_view path) {
  auto* node = follow(from, path);
  int index;
  // The whole path is tried first, so a node with "#" in its name can still be reached. Only if
  // that fails does the part after the last "#" count as a component index.
  if (auto mark = path.rfind('#'); !node && mark != path.npos && tryParse(path.substr(mark + 1), index)) {
    node = follow(from, path.substr(0, mark));
    auto components = node ? componentsOf(*node) : std::vector<Component*>();
    // An index out of range sets the field to null, and the check of get() then makes that a
    // failure.
    return field.set(index >= 0 && index < int(components.size()) ? components[index] : nullptr) && field.get();
  }
  if (!node) return field.set(nullptr), false;
  if (field.type() == &componentClass<Rect>()) return field.set(&Rect::of(*node));
  if (field.set(node)) return true;
  auto components = node->components();
  // any_of() stops at the first component that set() accepts, so later ones don't replace it.
  return std::any_of(components.begin(), components.end(), [&](auto* component) { return field.set(component); });
}

// The node must have a parent. Its name is used only if step() leads from the parent back to this
// very node. Otherwise, as for the second of two children called "Twin", the index is written,
// here ":1". Names with characters that mean something in a path also get the index.
std::string segment(const Node& node) {
  auto& name = node.name;
  bool plain = !name.empty() && name[0] != ':' && name[0] != '.' && name.find_first_of("/#") == name.npos;
  if (plain && step(*node.parent(), name) == &node) return name;
  return ":" + std::to_string(node.index());
}

// Returns an absent Text if `to` isn't `top` or one of its descendants.
Text pathTo(const Node& to, const Node& from, const Node& top) {
  if (!to.isBelow(top)) return nullptr;
  std::string up, down;
  auto* meeting = &from;
  // Both nodes must be in one tree, or the climb would run past its root. From Window/List/Item to
  // Window/Buttons/Ok it climbs twice, to Window, and the next loop puts "Ok" and then "Buttons"
  // in front, which gives "../../Buttons/Ok".
  for (; !to.isBelow(*meeting); meeting = meeting->parent().get()) up += up.empty() ? ".." : "/..";
  for (auto* at = &to; at != meeting; at = at->parent().get()) down = segment(*at) + (down.empty() ? "" : "/") + down;
  if (up.empty() && down.empty()) return ".";
  return up + (up.empty() || down.empty() ? "" : "/") + down;
}

// --- reading

// Returns how a message about the file begins, as in "data/ui/bag.template: ".
std::string placeOf(const AssetFile* file) {
  constexpr std::string_view above = "assets/";
  if (!file) return "";
  auto name = file->name().view();
  return std::string(name.substr(name.starts_with(above) ? above.size() : 0)) + ": ";
}

// Reads the fields of one component or record. Reference paths start at `node`, which must outlive
// the reader. `file` may be null, and messages then name no file.
class TemplateReader : public JsonReader {
 public:
  TemplateReader(const Json& fields, const Node& node, const AssetFile* file)
      : JsonReader(fields), node_(node), file_(file) {}

  using JsonReader::value;
  void value(float& v) override {  // curves may have infinite slopes, stored as strings
    auto* json = find();
    if (json && (*json == "inf" || *json == "-inf"))
      v = *json == "inf" ? INFINITY : -INFINITY;
    else
      JsonReader::value(v);
  }

  void customValue(std::string_view type, void* member) override {
    auto* json = find();
    // A field missing from the JSON leaves the member alone, so defaults and values from plain
    // parts survive. A null, in contrast, clears it.
    if (!json) return;
    Text path;
    if (json->is_string())
      path = json->get_ref<const std::string&>();
    else if (!json->is_null())
      throwWrongType();

    if (type == "Asset") {
      auto& field = *static_cast<AssetField*>(member);
      if (path.isEmpty()) return field.set(nullptr, nullptr);
      field.load(path, file_);
      // A missing asset is only reported. The field keeps the path, so writing the template again
      // doesn't lose it.
      if (!field.object()) warn(format("the missing asset {0}", path));
    } else if (type == "Live") {
      auto& field = *static_cast<LiveField*>(member);
      if (path.isAbsent())
        field.set(nullptr);
      else if (!setReference(field, node_, path))
        warn(format("{0}, which is missing or has the wrong type", path));
    } else {
      ISynchronizer::customValue(type, member);
    }
  }

 private:
  void warn(const std::string& target) const {
    Logger::warning(format("{0}{1} of {2} refers to {3}", placeOf(file_), name(), node_.name, target));
  }

  const Node& node_;
  const AssetFile* file_;
};

// Writes references as paths from `node`. A target outside `top` has no path in the file and
// becomes null.
class TemplateWriter : public JsonWriter {
 public:
  TemplateWriter(Json& fields, const Node& node, const Node& top) : JsonWriter(fields, {}), node_(node), top_(top) {}

  using JsonWriter::value;
  void value(float& v) override {
    // JSON has no infinity, and dump() would turn it into null, so it is stored as a string that
    // TemplateReader::value() converts back.
    if (std::isinf(v))
      put(v > 0 ? "inf" : "-inf");
    else
      JsonWriter::value(v);
  }

  void customValue(std::string_view type, void* member) override {
    if (type == "Asset") {
      auto& path = static_cast<AssetField*>(member)->path();
      put(path.isAbsent() ? Json() : Json(path.str()));
    } else if (type == "Live") {
      put(reference(*static_cast<LiveField*>(member)));
    } else {
      ISynchronizer::customValue(type, member);
    }
  }

 private:
  Json reference(LiveField& field) const {
    auto* target = field.get();
    if (!target) return {};
    auto* component = dynamic_cast<Component*>(target);
    auto& to = component ? component->node() : dynamic_cast<Node&>(*target);
    auto path = pathTo(to, node_, top_);
    if (path.isAbsent()) return {};
    // The path alone may lead to another component of that node, so add the index.
    if (!setReference(field, node_, path) || field.get() != target) {
      // The Rect isn't counted, as it isn't in the file's list either: on a node with a Rect and
      // two more components, the last one is "#1".
      auto all = componentsOf(to);
      path += "#" + std::to_string(std::find(all.begin(), all.end(), component) - all.begin());
    }
    // The trial above was made with the field itself and may have left another target in it, so
    // the right one is put back. Writing must not change the component.
    field.set(target);
    return path.str();
  }

  const Node& node_;
  const Node& top_;
};

Json fieldsOf(Component& component, const Node& top) {
  Json fields;
  TemplateWriter writer(fields, component.node(), top);
  component.type().sync(component, writer);
  return fields;
}

// The result serves as the values to store and also as the list of field names that
// reportUnknown() accepts.
template <class T>
Json jsonOf(T& record) {
  Json json;
  JsonWriter writer(json, {});
  record.sync(writer);
  return json;
}

// Warns about unknown fields, such as misspelt names.
void reportUnknown(const Json& fields, const Json& known, std::initializer_list<std::string_view> others,
                   const std::string& owner) {
  // Only the names in `known` matter, not the values. They are compared ignoring case, but those
  // in `others` must match exactly.
  auto& members = known.get_ref<const Json::object_t&>();
  for (auto& [name, value] : fields.items())
    if (std::ranges::none_of(members, [&](auto& member) { return equalsIgnoreCase(member.first, name); }) &&
        std::ranges::find(others, name) == others.end())
      Logger::warning(format("{0} has no field {1}", owner, name));
}

// A component made by build() and the JSON that read() fills it from. The pointer into the JSON
// requires the parsed document to stay alive until the second pass is over.
struct Fields {
  Component* component;
  const Json* json;
};

// Applies the node's own fields and its rect at once, but only collects the other components in
// `all`. Mistakes in the structure throw and end the whole reading, while unknown classes and
// fields are only logged.
void build(Node& node, const Json& json, std::vector<Fields>& all, const std::string& place, int depth = 0) {
  if (!json.is_object()) throw Error("A node must be a JSON object");
  // The top node has depth 0, so 101 levels are allowed. The limit keeps deep input from
  // exhausting the stack.
  if (depth > 100) throw Error("Nodes are nested too deeply");
  NodeForm form;
  // Without a "name" in the JSON, the node keeps the name it already has, such as the one
  // loadTemplateFile() takes from the file name.
  form.name = node.name;
  JsonReader reader(json);
  form.sync(reader);
  node.name = form.name;
  node.layer = form.layer;
  node.setPos(form.pos);
  node.setRot(Quaternion::Euler(form.rot));
  node.setScale(form.scale);
  node.setActive(form.active);
  // Made once, from the first node that is read. Its values don't matter, as only the names are
  // used.
  static const Json nodeFields = jsonOf(form);
  reportUnknown(json, nodeFields, {"rect", "components", "plain", "children"}, place + node.name);
  if (auto* rect = find(json, "rect")) {
    JsonReader fields(*rect);
    auto& added = node.add<Rect>();
    added.setAnchoredPos({});  // adding a Rect has kept the node's position
    added.sync(fields);
    static const Json rectFields = jsonOf(added);
    reportUnknown(*rect, rectFields, {}, place + "the rect of " + node.name);
  }
  for (auto& component : listOf(json, "components")) {
    auto* name = component.is_object() ? find(component, "class") : nullptr;
    if (!name || !name->is_string()) throw Error(format("A component of {0} has no class", form.name));
    auto* type = findComponentClass(name->get_ref<const std::string&>());
    if (type == &componentClass<Rect>())
      all.push_back({&Rect::of(node), &component});
    else if (type)
      all.push_back({&node.add(*type), &component});
    else
      Logger::error(
          format("{0}{1} has a component of the unknown class {2}", place, form.name, name->get<std::string>()));
  }
  // This must come after the components have been added, since the plain parts belong to their
  // classes, and before read() fills the fields, so that values in the file override those set
  // here. Anything but a literal true is ignored.
  if (auto* plain = find(json, "plain"); plain && *plain == Json(true)) addPlainParts(node);
  for (auto& child : listOf(json, "children")) build(create("", &node), child, all, place, depth + 1);
}

void read(Node& top, std::string_view text, const AssetFile* file) {
  auto json = parseJson(text);
  std::vector<Fields> all;
  auto place = placeOf(file);
  build(top, json, all, place);
  for (auto& fields : all) {
    auto& component = *fields.component;
    // An exception ends the reading of this component only. Fields read before the wrong one keep
    // their new values, and the next components are still filled.
    try {
      // Anything but a literal false enables the component.
      if (auto* enabled = find(*fields.json, "enabled")) component.setEnabled(*enabled != Json(false));
      TemplateReader reader(*fields.json, component.node(), file);
      component.type().sync(component, reader);
      // The component is written again just to learn its field names, so it doesn't matter that
      // references out of its node become null here.
      reportUnknown(*fields.json, fieldsOf(component, component.node()), {"class", "enabled"},
                    place + std::string(component.type().name));
    } catch (const std::exception& wrong) {
      Logger::error(format("{0}{1} of {2}: {3}", place, component.type().name, component.node().name, wrong.what()));
    }
  }
}

// --- writing

// Removes fields that have their default value.
void removeSame(Json& json, const Json& fresh) {
  // Only the top level is compared: a vector with one changed coordinate is kept whole.
  for (auto& [name, value] : fresh.items())
    if (json.contains(name) && json[name] == value) json.erase(name);
}

Json write(const Node& node, const Node& top) {
  NodeForm form{node.name, node.active(), node.layer, node.pos(), node.rot().eulerAngles(), node.scale()}, fresh;
  // With a Rect, x and y follow from its own fields, so only z is kept. If z is 0 too, "pos"
  // equals the default and is dropped.
  if (node.rect()) form.pos = {0, 0, node.pos().z};
  auto json = jsonOf(form);
  removeSame(json, jsonOf(fresh));
  if (node.rect()) {
    auto blank = make<Node>("");
    auto rect = jsonOf(*node.rect());
    removeSame(rect, jsonOf(blank->add<Rect>()));
    // Stored even if no field is left, because the presence of "rect" makes build() add the Rect.
    json["rect"] = rect;
  }
  for (auto* component : componentsOf(node)) {
    Json entry{{"class", component->type().name}};
    if (!component->enabled()) entry["enabled"] = false;
    auto blank = make<Node>("");
    auto fields = fieldsOf(*component, top);
    // A new component of the same class shows the values that reading starts from, so just the
    // differences need storing.
    removeSame(fields, fieldsOf(blank->add(component->type()), *blank));
    entry.update(fields);
    json["components"].push_back(entry);
  }
  for (auto* child : node.children())
    if (child->isAlive()) json["children"].push_back(write(*child, top));
  return json;
}

// Like Json::dump(), but keeps values on one line if they fit.
std::string print(const Json& json, size_t indent = 0) {
  auto line = json.dump(-1, ' ', false, Json::error_handler_t::replace);
  // A line of 97 characters stays whole at indent 2 (99) but is split at indent 4 (101). Strings
  // and numbers are never split.
  if (json.empty() || !json.is_structured() || line.size() + indent < 100) return line;
  std::string text, margin(indent + 2, ' ');
  for (auto& [name, value] : json.items()) {
    text += text.empty() ? "\n" : ",\n";
    // For a list, items() gives the indices as names, so names are printed for objects only.
    text += margin + (json.is_object() ? Json(name).dump() + ": " : "") + print(value, indent + 2);
  }
  margin.resize(indent);
  return (json.is_object() ? "{" : "[") + text + "\n" + margin + (json.is_object() ? "}" : "]");
}

}  // namespace

std::string templateKey(std::string_view path) {
  constexpr std::string_view folder = "assets/data/", extension = ".template";
  // Lower case comes first, as the folder and extension are compared in lower case:
  // "Assets/Data/ui/Window.Template" becomes "ui/window".
  auto key = lower(path);
  if (key.starts_with(folder)) key.erase(0, folder.size());
  if (key.ends_with(extension)) key.erase(key.size() - extension.size());
  return key;
}

Ref<Node> loadTemplate(std::string_view path) {
  auto key = templateKey(path);
  if (key.empty()) return nullptr;
  auto name = assetName(key) + ".template";
  // The first archive that has the file wins, so opened archives take precedence over the built-in
  // one, and a plain template is the last resort.
  for (auto& archive : Archive::opened())
    if (auto found = archive->load<Node>(name)) return found;
  if (auto found = Archive::builtIn().load<Node>(name)) return found;
  return plainTemplate(key);
}

Ref<Node> readTemplate(std::string_view text) {
  auto top = make<Node>("");
  read(*top, text, nullptr);
  return top;
}

std::string writeTemplate(const Node& top) { return print(write(top, top)) + "\n"; }

// Unlike read(), this lets exceptions reach the caller and doesn't report unknown fields.
void readFields(const Json& json, const Node& node, Record& record) {
  if (!json.is_object()) throw Error("Expected a JSON object with fields");
  TemplateReader reader(json, node, nullptr);
  record.sync(reader);
}

void readRecord(const AssetFile& file, Record& record) {
  auto json = parseJson(textOf(file.content()));
  if (!json.is_object()) throw Error("The file must contain a JSON object with fields");
  // The reader needs a node where paths start. This one has no parent or children, so a path to
  // another node leads nowhere. Its name appears in warnings.
  auto alone = make<Node>(file.title().str());
  TemplateReader reader(json, *alone, &file);
  record.sync(reader);
}

void loadTemplateFile(AssetFile& file) {
  auto name = file.name().view();
  // Without a slash, rfind() returns npos, and adding 1 wraps to 0, so the whole name stays.
  // "assets/data/ui/Window.template" gives a node called "Window".
  name = name.substr(name.rfind('/') + 1);
  auto top = make<Node>(std::string(name.substr(0, name.rfind('.'))));
  // The node belongs to the file before its content is read, so it is already there while read()
  // loads the assets it refers to.
  file.add(top);
  read(*top, textOf(file.content()), &file);
}

}  // namespace engine
