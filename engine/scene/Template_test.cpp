/*
 * Tests templates from JSON text to trees and back, including references, plain parts, faulty
 * input, records in files of their own, unloading and scenes. The tests pass text to
 * readTemplate() or pack small files into an archive, then look at the resulting objects and often
 * at the number of logged messages. A class must be registered before JSON can name it: the
 * fixture does this for Everything and Probe, and tests with other classes do it themselves.
 */
#include "engine/scene/Template.h"

#include "engine/assets/Asset.h"
#include "engine/assets/Texture.h"
#include "engine/play/Curve.h"
#include "engine/scene/SceneTest.h"
#include "engine/ui/Rect.h"
#include "engine/view/Colour.h"
#include "TovakCoreLib/base/DateTime.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/Values.h"

namespace engine {
namespace {

// The gap gives Ring the value 7 at position 2, so confusing value and position would show.
ENUM(SlotKind, None, Weapon, Ring = 7);

// A record within a list. Its icon shows that paths in nested records start at the component's
// node too.
struct Slot {
  SlotKind kind{};
  int number = 0;
  Live<Node> icon;
  FIELDS(kind, number, icon)
};

// As this derives from Probe, it also fits a Live<Probe>. A bare path to a node with both can
// therefore lead to the wrong one, which makes the writer add an index.
struct Everything : Probe {
  Live<Node> node, absent;
  Live<Probe> probe, second;
  Asset<Node> cell;
  Asset<Texture> picture;
  bool on = true;
  int8_t small = 0;
  uint64_t large = 0;
  int64_t low = 0;
  float width = 1;
  double exact = 0;
  // title starts absent and hint starts empty, so the tests can tell null from "".
  Text title, hint = "";
  SlotKind kind = SlotKind::Weapon;
  Vector2 corner;
  Vector3 place;
  Vec3 whole;
  Colour colour;
  Curve curve;
  List<SlotKind> kinds;
  List<Slot> slots = empty;
  List<Live<Node>> nodes = empty;
  List<Text> names;
  Dict<int, Text> labels = empty;
  std::optional<float> perhaps;
  FIELDS(node, absent, probe, second, cell, picture, on, small, large, low, width, exact, title, hint, kind, corner,
         place, whole, colour, curve, kinds, slots, nodes, names, labels, perhaps)
};
RECORDS(Slot, Everything)

struct MailWindow : Component {
  // PetWindow has an Item as well, so only the name with the outer class tells the two apart.
  struct Item : Component {};
};
struct PetWindow : Component {
  struct Item : Component {};
};

// The width shows which step came last: 1 is the default, 5 comes from plain(), and 7 is given in
// the JSON of the test.
struct Framed : Component {
  int width = 1;
  Live<Node> frame;
  FIELDS(width, frame)
  static void plain(Node& node) {
    // get() requires that the component is already on the node when plain() runs.
    node.get<Framed>()->width = 5;
    node.get<Framed>()->frame = create("frame", &node);
  }
};
RECORDS(Framed)

struct TemplateTest : SceneTest {
  TemplateTest() { addComponentClasses({&componentClass<Everything>(), &componentClass<Probe>()}); }
  static std::string picture() { return std::string(textOf(make<Texture>(1, 1, Bytes{1, 2, 3, 4})->toPng())); }
};

TEST_F(TemplateTest, FindsClassesByNameAndScreensByPath) {
  // One path has capitals and an extension, the other has neither. Both must be found by the short
  // lower-case form.
  addComponentClasses({{&componentClass<MailWindow>(), "Ui/Mail.template"},
                       &componentClass<MailWindow::Item>(),
                       {&componentClass<PetWindow>(), "ui/pet"},
                       &componentClass<PetWindow::Item>()});
  EXPECT_EQ(findComponentClass("PetWindow::Item"), &componentClass<PetWindow::Item>());
  EXPECT_EQ(findScreenClass("ui/mail"), &componentClass<MailWindow>());
  log.take();
  // Registering PetWindow again is no conflict, since it is the same class under the same name.
  // The one message comes from the path, which is already taken by another class.
  addComponentClasses({&componentClass<PetWindow>(), {&componentClass<PetWindow::Item>(), "UI/PET.template"}});
  EXPECT_EQ(log.take().size(), 1u) << "a duplicate path must be logged";
  EXPECT_EQ(findScreenClass("ui/pet"), &componentClass<PetWindow>()) << "the first entry must remain";
}

TEST_F(TemplateTest, NodeCanGetThePlainPartsOfItsClasses) {
  addComponentClasses({&componentClass<Framed>()});
  // The text goes inside the component's object, so it must be empty or begin with a comma.
  auto read = [](const std::string& fields) {
    return readTemplate(R"({"plain": true, "components": [{"class": "Framed")" + fields + "}]}");
  };
  auto as = read("");
  EXPECT_TRUE(as->get<Framed>()->frame);
  EXPECT_EQ(as->get<Framed>()->width, 5);
  EXPECT_EQ(read(R"(, "width": 7)")->get<Framed>()->width, 7) << "the value in the file must override plain()";
}

TEST_F(TemplateTest, PreservesEveryKindOfField) {
  pack({{"assets/data/ui/dot.png", picture()}, {"assets/data/ui/Cell.template", R"({"name": "Cell"})"}});
  auto top = make<Node>("Window");
  auto& twin = create("Twin", top.get());
  auto& other = create("Twin", top.get());
  // This name contains characters that have a meaning in paths, so the node is written as ":0".
  // The second Twin can't be found by its name either and becomes ":1".
  auto& odd = create("a/b#1", &twin);
  other.setActive(false);
  other.setPos({0.1f, -2, 1e-20f});
  other.setRot(Quaternion::Euler(0, 90, 0));
  other.setScale({2, 2, 2});
  twin.add<Rect>().setAnchors({0, 0}, {1, 0.3f});
  twin.rect()->setSizeDelta({-0.1f, 7});
  twin.layer = 5;

  auto& all = odd.add<Everything>();
  odd.add<Probe>().setEnabled(false);
  odd.add<Probe>();
  all.node = other;
  all.probe = all;
  // Components 0 to 2 are Everything, the disabled Probe and this one. The path "." alone would
  // stop at Everything, the first that fits, so the reference is written as ".#2".
  all.second = static_cast<Probe*>(odd.components()[2]);
  all.cell = {loadTemplate("ui/cell"), "ui/cell"};
  all.picture = {loadAsset<Texture>("ui/dot.png"), "ui/dot.png"};
  all.on = false;
  all.small = -128;
  // This value has no exact double, so it survives only if it is read as an integer.
  all.large = UINT64_MAX;
  all.low = INT64_MIN;
  all.width = 0.1f;
  all.exact = 0.1;
  all.title = "Größe \"1\"\n";
  // Null differs from the default "", so it must be written and must not come back as "".
  all.hint = nullptr;
  all.kind = SlotKind::Ring;
  all.corner = {0.3f, -1};
  all.place = {1, 2, 0.7f};
  all.whole = {0, 0, 3};
  all.colour = {0.5f, 1, 0, 0.2f};
  // Infinite slopes go through the strings "inf" and "-inf".
  all.curve.keys = {{0, 1, 0, INFINITY}, {0.3f, 2, -INFINITY, 0}};
  all.kinds = {SlotKind::Ring, SlotKind::None};
  all.slots = {{SlotKind::Ring, 3, *top}, {SlotKind::None, 0, nullptr}};
  // The empty reference in the middle must keep its place in the list.
  all.nodes = {Live<Node>(twin), Live<Node>(), Live<Node>(odd)};
  all.names = {Text(), "", "x"};
  all.labels = {{7, "seven"}, {-1, "less"}};
  // Zero differs from having no value, so it must not be dropped as a default.
  all.perhaps = 0;

  // Added last here, but build() adds the Rect first. In the tree that is read, the two Probes
  // therefore move from 1 and 2 to 2 and 3 in components(), while the "#" indices, which skip the
  // Rect, stay the same.
  odd.add<Rect>();

  auto text = writeTemplate(*top);
  auto read = readTemplate(text);
  // Equal text wouldn't reveal a field that is left out both times, so the values are compared
  // below as well.
  EXPECT_EQ(writeTemplate(*read), text);
  EXPECT_EQ(read->name, "Window");
  auto& twin2 = read->child(0);
  auto& other2 = read->child(1);
  EXPECT_EQ(twin2.rect()->sizeDelta(), Vector2(-0.1f, 7));
  EXPECT_EQ(twin2.layer, 5);
  EXPECT_FALSE(other2.active());
  EXPECT_EQ(other2.pos().z, 1e-20f);
  EXPECT_EQ(other2.rot(), other.rot());
  auto& odd2 = twin2.child(0);
  EXPECT_FALSE(odd2.components()[2]->enabled());

  // Takes the top node as a parameter because references must lead into the same tree as the
  // component, whether it was read or copied.
  auto same = [&](Everything& e, Node& top2) {
    EXPECT_EQ(e.node, &top2.child(1));
    EXPECT_FALSE(e.absent);
    EXPECT_THROW(e.absent->setActive(true), Error);
    EXPECT_EQ(e.probe, &e);
    EXPECT_EQ(e.second.get(), top2.child(0).child(0).components()[3]);
    EXPECT_EQ(e.cell, all.cell);
    EXPECT_EQ(e.picture, all.picture);
    EXPECT_EQ(e.picture.path(), "ui/dot.png");
    EXPECT_TRUE(!e.on && e.small == -128 && e.large == UINT64_MAX && e.low == INT64_MIN);
    EXPECT_TRUE(e.width == 0.1f && e.exact == 0.1 && e.title == all.title && e.hint.isAbsent());
    EXPECT_TRUE(e.kind == all.kind && e.kinds == all.kinds && e.names == all.names && e.perhaps == 0.0f);
    EXPECT_TRUE(e.corner.Equals(all.corner) && e.place.Equals(all.place) && e.whole == all.whole);
    EXPECT_TRUE(e.colour == all.colour && e.curve == all.curve);
    ASSERT_EQ(e.slots.size(), 2);
    EXPECT_EQ(e.slots[0].icon, &top2);
    EXPECT_EQ(e.slots[0].number, 3);
    EXPECT_EQ(e.nodes, (List<Live<Node>>{top2.child(0), nullptr, top2.child(0).child(0)}));
    EXPECT_EQ(e.labels.get(-1), "less");
  };
  same(*odd2.get<Everything>(), *read);
  // So far there are only templates, whose hooks must not have run.
  EXPECT_EQ(takeStory(), "");
  auto& copied = copy(*read);
  // The references of the copy must lead to its own nodes, not back to the template.
  same(*copied.child(0).child(0).get<Everything>(), copied);
  EXPECT_FALSE(copied.child(0).child(0).components()[2]->enabled());
  EXPECT_EQ(copied.child(0).layer, 5);
  EXPECT_TRUE(log.take().empty());
}

TEST_F(TemplateTest, StretchedChildFillsItsParentWithAnyPivot) {
  auto top = readTemplate(R"({"rect": {"pivot": {"x": 0, "y": 1}, "size": {"x": 120, "y": 44}}, "children": [{
      "rect": {"anchorMin": {"x": 0, "y": 0}, "anchorMax": {"x": 1, "y": 1}, "size": {"x": 0, "y": 0}}}]})");
  EXPECT_EQ(top->child(0).rect()->size(), (Vector2{120, 44}));
  // The parent's pivot is its upper left corner and the child's is its centre, so the child lies
  // at 120 / 2 = 60 and -44 / 2 = -22.
  EXPECT_EQ(top->child(0).pos(), (Vector3{60, -22, 0}));
}

TEST_F(TemplateTest, PathIgnoresCaseFolderAndExtension) {
  auto archive = pack({{"assets/data/UI/Window.template", R"({"layer": 3})"}});
  auto window = loadTemplate("ui/window");
  ASSERT_TRUE(window);
  // The JSON gives no name, so it comes from the file name, with its capitals, and not from the
  // lower-case key.
  EXPECT_EQ(window->name, "Window");
  EXPECT_EQ(window->layer, 3);
  for (auto* path : {"UI/Window.template", "Ui/WINDOW", "Assets/Data/ui/window.Template"})
    EXPECT_EQ(loadTemplate(path), window) << path;
  EXPECT_FALSE(loadTemplate("ui/other"));
  EXPECT_FALSE(loadTemplate(""));
  EXPECT_TRUE(log.take().empty());
}

TEST_F(TemplateTest, InvalidFieldDoesNotAffectTheOthers) {
  auto top = readTemplate(R"({"name": "Window", "childs": [], "rect": {"sise": 3}, "components": [
      {"class": "Unheard"},
      {"class": "Everything", "width": "wide", "on": false},
      {"class": "Everything", "node": "Nowhere", "picture": "none.png", "widht": 3, "kind": "ring"}]})");
  // The seven are "childs", "sise", the class Unheard, the wrong type of width, the missing node,
  // the missing picture and "widht".
  EXPECT_EQ(log.take().size(), 7u);
  // These are the Rect, which comes first, and two Everythings. The one whose width is wrong is
  // kept as well.
  ASSERT_EQ(top->components().size(), 3u);
  auto* all = static_cast<Everything*>(top->components()[2]);
  EXPECT_EQ(all->kind, SlotKind::Ring);
  EXPECT_FALSE(all->node);
  EXPECT_EQ(all->picture.path(), "none.png");
  EXPECT_THROW(readTemplate("[]"), Error);
  EXPECT_THROW(readTemplate(R"({"children": 3})"), Error);

  // ":-1" is no child, and ".#7" is beyond the only component. Both just leave null, and "on",
  // which is read after them, still gets its value.
  auto odd = readTemplate(R"({"components": [{"class": "Everything", "node": ":-1", "probe": ".#7", "on": false}]})");
  EXPECT_FALSE(odd->get<Everything>()->on);
  EXPECT_EQ(log.take().size(), 2u) << "a reference to a missing node or component must only be reported";
  std::string deep;
  // 200 levels exceed the limit in build(), which must throw instead of recursing further.
  for (int i = 0; i < 200; ++i) deep += R"({"children": [)";
  deep += "{}";
  for (int i = 0; i < 200; ++i) deep += "]}";
  EXPECT_THROW(readTemplate(deep), Error);
}

struct CameraSettings : Record {
  // Not in FIELDS, so it can't come from the JSON. The test expects the file's name without its
  // extension.
  Text name = "";
  float distance = 12;
  Asset<Texture> picture;
  FIELDS(distance, picture)
};
RECORDS(CameraSettings)

TEST_F(TemplateTest, LoadsRecordsFromTheirOwnFiles) {
  fileLoaders().set(".settings", loadRecordFile<CameraSettings>);
  pack({{"assets/data/dot.png", picture()},
        {"assets/data/near.settings", R"({"distance": 3, "picture": "dot.png"})"},
        {"assets/data/far.settings", R"({"distance": "far"})"},
        {"assets/data/bad.settings", "[]"}});
  auto near = loadAsset<CameraSettings>("near");
  ASSERT_TRUE(near);
  EXPECT_EQ(near->name, "near");
  EXPECT_EQ(near->distance, 3);
  EXPECT_EQ(near->picture, loadAsset<Texture>("dot.png"));
  // One has a field of the wrong type, the other is a list. Either makes the whole record fail,
  // whereas a component would keep what it has read.
  for (auto* wrong : {"far", "bad"}) EXPECT_FALSE(loadAsset<CameraSettings>(wrong));
  EXPECT_EQ(log.take().size(), 2u);
  fileLoaders().remove(".settings");
}

// Counts its living instances, so a test can see when the asset is really freed.
struct Heavy : Object {
  static inline int inMemory = 0;
  Heavy() { ++inMemory; }
  ~Heavy() override { --inMemory; }
};
struct Holder : Component {
  Asset<Heavy> heavy;
  FIELDS(heavy)
};
RECORDS(Holder)

TEST_F(TemplateTest, UnloadingATemplateFreesItsAssets) {
  addComponentClasses({&componentClass<Holder>()});
  fileLoaders().set(".heavy", [](AssetFile& file) { file.add(make<Heavy>()); });
  pack({{"assets/data/a.heavy", ""},
        {"assets/data/b.template", R"({"components": [{"class": "Holder", "heavy": "a.heavy"}]})"}});
  auto used = loadTemplate("b");
  // This must free nothing: `used` holds the template, whose Holder holds the asset. Only after
  // `used` is dropped may the second call free both.
  unloadUnused();
  frame();
  EXPECT_EQ(Heavy::inMemory, 1);
  used = nullptr;
  auto unload = unloadUnused();
  frame();
  EXPECT_TRUE(unload->done());
  EXPECT_EQ(Heavy::inMemory, 0);
  fileLoaders().remove(".heavy");
}

TEST_F(TemplateTest, OpensScenesOfArchivesByName) {
  auto archive = pack({{"assets/data/map/Harbour.scene", R"({"children": [
      {"name": "gate", "components": [{"class": "Everything", "node": "../tower/top"}]},
      {"name": "tower", "children": [{"name": "top"}], "components": [{"class": "Probe"}]}]})"}});
  // Runs while gate wakes, before tower does, and so shows that references are set before the
  // first hook, even those to nodes later in the file.
  Probe::acts["gate.wake"] = [](Probe& p) { EXPECT_EQ(static_cast<Everything&>(p).node->parent()->name, "tower"); };
  EXPECT_FALSE(loadSceneNow("nowhere"));
  ASSERT_TRUE(loadSceneNow("harbour"));
  EXPECT_EQ(takeStory(), "gate.wake gate.enable tower.wake tower.enable ");
  EXPECT_EQ(sceneRoots().size(), 2u);
  auto load = loadScene(archive->scenes()[0], true);
  // The archive is unloaded while the scene is still waiting for the next frame. The load must
  // finish nevertheless and add two roots to the two that are there.
  archive->unload();
  frame();
  EXPECT_TRUE(load->done());
  EXPECT_EQ(sceneRoots().size(), 4u);
}

}  // namespace
}  // namespace engine
