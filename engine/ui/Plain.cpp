#include "engine/ui/Plain.h"

#include <algorithm>
#include <set>

#include "engine/Classes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/ScrollView.h"
#include "engine/view/Camera.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/util/JsonForms.h"

namespace engine {

namespace {

constexpr float lineHeight = 44, columnWidth = 320, gap = 4;
constexpr int columnLines = 16;  // that fit on the screen

// Gives a component the objects that its field list names and that aren't there yet.
class PlainFields : public JsonValues<PlainFields> {
 public:
  explicit PlainFields(Node& column) : column_(column) {}

  // The first visit only finds the lists that hold objects: these get an element, others stay empty.
  void fill(Component& component) {
    component.type().sync(component, *this);
    making_ = true;
    component.type().sync(component, *this);
  }

  bool reading() const override { return making_; }
  using JsonValues::value;
  void value(Segment&) override {}
  void enumeration(int32_t&, NamesOf) override {}
  void enumerations(List<int32_t>&, NamesOf) override {}
  Held presence(bool here) override { return making_ ? Held::Same : here ? Held::Here : Held::None; }

  void record(RefBase& record, const RecordType& type) override {
    if (depth_ > 3) return;
    Ref<Record> one = record ? Ref(static_cast<Record*>(record.object())) : type.make();
    if (!one) return;
    beginStruct({});
    one->sync(*this);
    endStruct();
    if (making_ && holds_.contains(path_ + std::string(name()))) record.set(one.get());
  }
  Held beginMany(int& count, Many kind, int) override {
    bool isMap = kind == Many::Map || kind == Many::ByteMap;
    if (isMap || count > 0 || depth_ > 3 || (making_ && !holds_.contains(path_ + std::string(name()))))
      return Held::Same;
    count = 1;
    beginStruct({});
    return Held::Here;
  }
  void foreign(std::string_view type, void* member) override {
    if (type != "Live") return;
    auto& field = *static_cast<LiveField*>(member);
    if (making_)
      make(field);
    else if (isWanted(field))
      for (size_t end = path_.find('/'); end != path_.npos; end = path_.find('/', end + 1))
        holds_.insert(path_.substr(0, end));
  }

 protected:
  void beginStruct(std::string_view) override {
    path_.append(name()).append("/");
    ++depth_;
  }
  void endStruct() override {
    path_.erase(path_.rfind('/', path_.size() - 2) + 1);
    --depth_;
  }
  void endMany() override { endStruct(); }

 private:
  friend class JsonValues<PlainFields>;
  template <class T>
  void member(T&) {}

  void make(LiveField& field) {
    if (field.get() || !isWanted(field)) return;
    std::string name(this->name());
    if (auto* type = field.type()) {
      field.set(&addPlain(column_, name, *type));
      return;
    }
    auto& node = create(name, &column_);
    field.set(&node);
    node.add<Rect>().setSize({columnWidth, lineHeight});
    addPlainLook(node);
  }

  bool isWanted(LiveField& field) const {
    if (auto* type = field.type()) return isWanted(*type);
    auto* held = field.get();
    bool isNode = field.set(&column_);  // or an interface: the class has to say what stands behind it
    field.set(held);
    return isNode;
  }

  // A class within itself would have no end, and one that leads to many others a very late one.
  bool isWanted(const ComponentClass& type) const {
    if (isEngineClass(type)) return &type != &componentClass<Camera>();  // that would see more than this
    int above = 0;
    for (auto* at = &column_; at; at = at->parent().get())
      for (auto* component : at->components()) {
        if (&component->type() == &type) return false;
        above += !isEngineClass(component->type());
      }
    return above <= 5;
  }

  Node& column_;
  std::string path_;  // of the records and lists around the member at hand
  std::set<std::string> holds_;
  int depth_ = 0;
  bool making_ = false;
};

int linesOf(const Rect& rect) { return std::max(1, int(rect.size().y / lineHeight + 0.5f)); }

// Puts the children from `first` on into columns. They are shares of its rectangle, so all of it shows at any size.
void arrange(Node& node, int first) {
  struct Place {
    Rect* rect;
    int column, line, lines;
  };
  std::vector<Place> places;
  int total = 0;
  for (int i = first; i < node.childCount(); ++i) {
    auto* rect = node.child(i).rect();
    if (!rect || !rect->anchorMin().Equals(rect->anchorMax())) continue;  // it has a place of its own
    places.push_back({rect, 0, 0, linesOf(*rect)});
    total += places.back().lines;
  }
  int columns = (total + columnLines - 1) / columnLines, highest = 1, column = 0, line = 0;
  int wanted = columns ? (total + columns - 1) / columns : 0;
  for (auto& place : places) {
    if (line > 0 && line + place.lines > std::max(wanted, 1)) {
      ++column;
      line = 0;
    }
    place.column = column;
    place.line = line;
    line += place.lines;
    highest = std::max(highest, line);
  }
  columns = column + 1;
  Rect::of(node).setSize({std::min(columns, 4) * columnWidth, highest * lineHeight});
  for (auto& place : places) {
    Vector2 cell(1.0f / columns, 1.0f / highest);
    Vector2 low = Vector2(float(place.column), float(highest - place.line - place.lines)) * cell;
    place.rect->setAnchors(low, low + cell * Vector2(1, float(place.lines)));
    place.rect->setSizeDelta({-gap, -gap});
    place.rect->setAnchoredPos({});
  }
}

}  // namespace

Component& addPlain(Node& column, std::string name, const ComponentClass& type) {
  auto& node = create(std::move(name), &column);
  auto& rect = node.add<Rect>();
  rect.setSize({columnWidth, lineHeight});
  auto& component = &type == &rect.type() ? rect : node.add(type);
  bool isControl = isEngineClass(type) || node.get<Control>() || node.get<Graphic>();
  if (isControl) addPlainLook(node);
  if (isEngineClass(type)) return component;

  int first = node.childCount();
  if (type.plain) type.plain(node);
  PlainFields(node).fill(component);
  if (node.childCount() > first)
    arrange(node, first);
  else if (!isControl)
    addPlainLook(node);
  return component;
}

Rect& addPlainScroll(Node& column, std::string name) {
  auto& scroll = addPlain<ScrollView>(column, std::move(name));
  Rect::of(scroll.node()).setSize({columnWidth, 5 * lineHeight});
  return *scroll.content;
}

Ref<Node> plainTemplate(std::string_view path) {
  static Dict<const ComponentClass*, Ref<Node>> templates = empty;
  auto* type = findScreenClass(path);
  if (!type) return nullptr;
  auto& made = templates.getOrAdd(type);
  if (!made) {
    auto top = make<Node>("");
    auto& node = addPlain(*top, std::string(type->name), *type).node();
    if (!node.get<Graphic>()) node.add<Image>().colour = {0.1f, 0.11f, 0.13f, 0.9f};
    made = &node;
  }
  return made;
}

}  // namespace engine
