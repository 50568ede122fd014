#include "engine/ui/Plain.h"

#include <algorithm>
#include <set>

#include "engine/Classes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Control.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/PlainLayout.h"
#include "engine/ui/PlainShade.h"
#include "engine/ui/ScrollView.h"
#include "engine/view/Camera.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/util/Json.h"

namespace engine {

namespace {

// Words in the names of labels that show a number.
constexpr const char* numbers[] = {"amount", "cost",  "count", "exp",  "level", "num",
                                   "point",  "power", "price", "rank", "time",  "value"};

constexpr int maxLevels = 3;  // maximum nesting depth of component classes
constexpr int maxParts = 1000;
int partCount = 0;                                             // number of parts created for the current template
std::set<std::pair<const Node*, std::string>> excludedFields;  // fields excluded by skipPlainFields()

bool hasTextOrControl(const Node& node) {
  return !node.getBelow<PlainLabel>(true).empty() || !node.getBelow<Control>(true).empty();
}

// Creates the objects for those fields of a component that are still null.
class PlainFields : public JsonValues<PlainFields> {
 public:
  explicit PlainFields(Node& column) : column_(column) {}

  // The first pass finds the lists that hold objects. In the second pass, these get one element; others stay empty.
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
  Presence presence(bool here) override {
    return making_ ? Presence::Unchanged : here ? Presence::Present : Presence::Absent;
  }

  void record(RefBase& record, const RecordType& type) override {
    if (depth_ > 3) return;
    Ref<Record> one = record ? Ref(static_cast<Record*>(record.object())) : type.make();
    if (!one) return;
    beginStruct({});
    one->sync(*this);
    endStruct();
    if (making_ && holds_.contains(path_ + std::string(name()))) record.set(one.get());
  }
  Presence beginCollection(int& count, CollectionKind kind, int) override {
    bool isMap = kind == CollectionKind::Map || kind == CollectionKind::ByteMap;
    if (isMap || count > 0 || depth_ > 3 || (making_ && !holds_.contains(path_ + std::string(name()))))
      return Presence::Unchanged;
    count = 1;
    beginStruct({});
    return Presence::Present;
  }
  void customValue(std::string_view type, void* member) override {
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
  void endCollection() override { endStruct(); }

 private:
  friend class JsonValues<PlainFields>;
  template <class T>
  void member(T&) {}

  void make(LiveField& field) {
    if (field.get() || !isWanted(field)) return;
    std::string name(this->name());
    if (excludedFields.contains({&column_, name})) return;
    if (auto* type = field.type()) {
      auto& added = addPlain(column_, name, *type);
      field.set(&added);
      // Hides list elements without texts or controls, since the code decides how many images to show.
      if (!path_.empty() && !isEngineClass(*type) && !hasTextOrControl(added.node())) added.node().setActive(false);
      return;
    }
    auto& node = create(name, &column_);
    field.set(&node);
    node.add<Rect>().setSize({look.column, look.line});
    addPlainLook(node);
  }

  bool isWanted(LiveField& field) const {
    if (auto* type = field.type()) return isWanted(*type);
    auto* held = field.get();
    bool isNode = field.set(&column_);  // false for an interface, whose object the class itself must create
    field.set(held);
    return isNode;
  }

  // Leaves out classes that contain themselves, and limits the depth and the number of parts. Omitted fields stay null,
  // and using one throws an error that names its class.
  bool isWanted(const ComponentClass& type) const {
    // A camera would render more than this template.
    if (isEngineClass(type)) return &type != &componentClass<Camera>();
    if (type.needsArt) return false;
    int above = 0;
    for (auto* at = &column_; at; at = at->parent().get()) {
      bool isOurs = false;
      for (auto* component : at->components()) {
        if (&component->type() == &type) return false;
        isOurs |= !isEngineClass(component->type());
      }
      above += isOurs;
    }
    return above < maxLevels && partCount < maxParts;
  }

  Node& column_;
  std::string path_;  // records and lists that enclose the current member
  std::set<std::string> holds_;
  int depth_ = 0;
  bool making_ = false;
};

bool nameContains(const Node& node, std::string_view word) { return lower(node.name).find(word) != std::string::npos; }

// Moves a label such as "otherBtn" into its button "Btn_Other".
void addCaptions(Node& panel) {
  auto plainName = [](const Node& node) {
    auto name = lower(captionOf(node.name));
    if (auto at = name.find("btn"); at != name.npos) name.erase(at, 3);
    return std::string(trim(name));
  };
  for (auto* child : panel.children()) {
    if (!child->get<PlainLabel>() || !nameContains(*child, "btn")) continue;
    for (auto* button : panel.children()) {
      if (!button->get<Button>() || plainName(*button) != plainName(*child)) continue;
      auto text = button->findBelow("Text");
      child->setParent(button, false);
      child->rect()->fill();
      auto label = child->get<PlainLabel>();
      label->side = TextSide::Centre;
      label->setText(captionOf(button->name));
      label->hitTarget = false;
      if (text) destroyNow(*text);
      break;
    }
  }
}

// Highlights the main button of each group in a window. All others, including those in lists, get a neutral colour.
void highlightMainButton(PlainLayout& panel) {
  std::set<const Node*> groups;
  for (auto& button : panel.node().getBelow<Button>(true)) {
    auto& node = button->node();
    auto image = node.get<Image>();
    if (!image || panel.close == *node.rect() || image->bare != look.button) continue;
    auto name = lower(node.name);
    std::erase(name, '_');
    if (name.starts_with("btn")) name.erase(0, 3);
    auto* group = node.parent().get();
    bool isMain = std::ranges::find(mainActions, name) != mainActions.end() && !node.getAbove<ScrollView>() &&
                  groups.insert(group).second;
    if (isMain && group == &panel.node()) panel.main = node.rect();
    image->bare = isMain ? look.mainButton : look.otherButton;
  }
}

// Arranges the children in the plain look: as a row or panel, or for a window as a panel on a dimmed background.
void arrange(Node& node) {
  if (node.hasLayout()) return;
  for (auto* child : node.children()) {
    auto label = child->get<PlainLabel>();
    if (label &&
        std::any_of(std::begin(numbers), std::end(numbers), [&](auto* word) { return nameContains(*child, word); }))
      label->side = TextSide::Right;
  }
  if (!nameContains(node, "window")) {
    node.add<PlainLayout>();
    if (!node.get<Graphic>()) node.add<Image>().bare = look.row;
    if (auto image = node.get<Image>()) image->round = look.round;
    if (node.getBelow<Dropdown>(true).empty()) node.add<Mask>();
    return;
  }
  auto children = node.children();
  auto& panel = create("Panel", &node);
  panel.add<Rect>();
  panel.add<Image>().bare = look.panel;
  panel.get<Image>()->round = 2 * look.round;
  auto& layout = panel.add<PlainLayout>();
  for (auto* child : children) {
    child->setParent(&panel, false);
    if (!layout.close && child->get<Button>() && nameContains(*child, "close")) layout.close = child->rect();
    auto label = child->get<PlainLabel>();
    if (layout.title || !label || !nameContains(*child, "title")) continue;
    layout.title = child->rect();
  }
  if (layout.close)
    if (auto mark = layout.close->node().findBelow("Text")) {
      mark->get<PlainLabel>()->setText("×");
      mark->get<PlainLabel>()->setSize(look.large);
    }
  if (!layout.title) layout.title = addPlain<PlainLabel>(panel, "Title").rect();
  auto title = layout.title->node().get<PlainLabel>();
  title->setText(trim(captionOf(node.name.substr(0, lower(node.name).find("window")))));
  title->setSize(look.large);
  title->colour = look.title;
  title->node().add<PlainLine>();
  addCaptions(panel);
  highlightMainButton(layout);
  for (auto* child : panel.children()) {
    auto label = child->get<PlainLabel>();
    if (!label || label->side != TextSide::Right) continue;
    auto& name = create("Caption", child).add<PlainLabel>();
    name.rect().fill();
    name.setText(captionOf(child->name));
    name.setSize(look.normal);
    name.colour = look.faint;
    name.hitTarget = false;
    label->setText("");
  }
  node.add<PlainWindow>();
  node.rect()->fill();
  if (!node.get<Graphic>()) node.add<PlainShade>().bare = look.dim;
}

// Marks the initial texts of a template as captions to translate, unlike texts that code sets later. Button labels also
// get a PlainLine, so that longer translations fit.
void makeCaptions(Node& form) {
  for (auto& label : form.getBelow<PlainLabel>(true)) {
    label->makeCaption();
    auto& node = label->node();
    if (node.parent() && node.parent()->get<Button>() && !node.get<PlainLine>()) node.add<PlainLine>();
  }
}

Component& build(Node& column, std::string name, const ComponentClass& type) {
  auto& node = create(std::move(name), &column);
  auto& rect = node.add<Rect>();
  rect.setSize({look.column, look.line});
  auto& component = &type == &rect.type() ? rect : node.add(type);
  bool isControl = isEngineClass(type) || node.get<Control>() || node.get<Graphic>();
  if (isControl) addPlainLook(node);
  if (isEngineClass(type)) return component;

  int first = node.childCount();
  if (type.plain) type.plain(component, node);
  PlainFields(node).fill(component);
  std::erase_if(excludedFields, [&](auto& field) { return field.first == &node; });
  if (node.getBelow<Graphic>(true).empty()) return component;  // nothing visible
  if (node.childCount() > first)
    arrange(node);
  else if (!isControl)
    addPlainLook(node);
  // Adds a background that receives touches between the parts, so that they don't reach the nodes behind.
  if (!node.get<Graphic>()) node.add<Image>().bare = node.hasLayout() ? Colour{0, 0, 0, 0} : look.panel;
  return component;
}

}  // namespace

Component& addPlain(Node& column, std::string name, const ComponentClass& type) {
  static int within = 0;  // depth of nested calls; the outermost one resets `partCount`
  struct Call {
    Call() { partCount = within++ == 0 ? 1 : partCount + 1; }
    ~Call() { --within; }
  } call;
  auto& component = build(column, std::move(name), type);
  makeCaptions(component.node());
  return component;
}

void addPlainParts(Node& node) {
  for (auto* component : node.components())
    if (auto* plain = component->type().plain) plain(*component, node);
  std::erase_if(excludedFields, [&](auto& field) { return field.first == &node; });
  makeCaptions(node);
}

void skipPlainFields(Node& column, std::initializer_list<std::string_view> fields) {
  for (auto& field : fields) excludedFields.emplace(&column, std::string(field));
}

Rect& addPlainScroll(Node& column, std::string name) {
  auto& scroll = addPlain<ScrollView>(column, std::move(name));
  Rect::of(scroll.node()).setSize({look.column, 5 * look.line});
  return *scroll.content;
}

ScrollView& wrapInScrollView(Node& content) {
  if (!content.parent()) throw Error(content.name + " needs a parent to be put into a scroll view");
  auto& scroll = addPlain<ScrollView>(*content.parent(), content.name);
  scroll.node().setIndex(content.index());
  destroyNow(scroll.content->node());
  content.setParent(&scroll.node(), false);
  auto& rect = Rect::of(content);
  rect.setAnchors({0, 1}, {1, 1});
  rect.setPivot({0, 1});
  rect.setSizeDelta({});
  rect.setAnchoredPos({});
  scroll.content = rect;
  return scroll;
}

Ref<Node> plainTemplate(std::string_view path) {
  static Dict<const ComponentClass*, Ref<Node>> templates = empty;
  auto* type = findScreenClass(path);
  if (!type) return nullptr;
  if (auto known = templates.get(type)) return known;
  int outer = std::exchange(partCount, 0);  // this template may be created for a part of another one
  auto top = make<Node>("");
  Ref<Node> node = &addPlain(*top, std::string(type->name), *type).node();
  partCount = outer;
  return templates.set(type, node);
}

}  // namespace engine
