/*
 * Registers the workbench scenes and provides what they share: starting modules, a canvas and a
 * way to quit with a reason. An entry of the scenes table makes either a node with one component
 * or a panel. Scenes derived from Bench first start the modules through
 * TestConnectWindow::InitializeModules and then run open(), which may therefore use tables and
 * archives. StaticInit has to run before a scene is opened by name.
 */
#include "Kelvo/devtools/workbenches/Workbenches.h"

#include "engine/platform/Device.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/Classes.h"
#include "Kelvo/devtools/workbenches/AutoTester.h"
#include "Kelvo/devtools/workbenches/CameraClick.h"
#include "Kelvo/devtools/workbenches/CameraOrbit.h"
#include "Kelvo/devtools/workbenches/CharacterTester.h"
#include "Kelvo/devtools/workbenches/LifeCycleLogger.h"
#include "Kelvo/devtools/workbenches/ModelLoadTest.h"
#include "Kelvo/devtools/workbenches/ModelView.h"
#include "Kelvo/devtools/workbenches/SampleControl.h"
#include "Kelvo/devtools/workbenches/SoundTuneScene.h"
#include "Kelvo/devtools/workbenches/SyncTestor.h"
#include "Kelvo/devtools/workbenches/TestConnectWindow.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo::Workbenches {

// The list is taken by value because the coroutine outlives the caller's temporary; a reference
// would dangle after the first co_await. If add() gives nothing to await, one frame passes
// instead.
Routine startModules(std::vector<AddModule> modules) {
  for (auto add : modules) {
    if (auto adding = add())
      co_await adding;
    else
      co_await nextFrame();
  }
}

// Only stores the reason and sets a flag, so the caller goes on running and has to return by
// itself.
void quitWithError(std::string why) {
  quitReason = std::move(why);
  application().quitting = true;
}

void addCanvas(Node& node) {
  PlainParts::addCanvas(node, 950);
  node.add<EventSystem>();
  node.add<FitContent>();
}

namespace {

// Base of scenes that start the game's modules first, and then open().
struct Bench : Component {
  void onBegin() override { start(begin()); }
  Routine begin() {
    co_await TestConnectWindow::InitializeModules();
    // After a failed start the scene stays empty, since open() would use modules that may be
    // missing.
    if (!ModuleManager::HasError()) co_await open();
  }
  virtual Routine open() = 0;
};

Ptr<const FieldData> selectedField() {
  auto id = arguments.get(0, "");
  auto field = Data::row<FieldTable>(id);
  if (!field) {
    List<Text> ids = empty;
    for (auto [one, row] : Data::table<FieldTable>()->GetAll()) ids.add(one);
    // Callers get null and just return, as the reason is already stored here.
    quitWithError(format("there is no field \"{0}\"; there are {1}", id, join(ids, ", ")));
  }
  return field;
}

struct FieldView : Bench {
  void onBegin() override {
    // SampleControl keeps its node across scenes, so opening this scene again finds the old
    // camera. A new camera gets its pose before SampleControl is added, which takes it as the
    // start: from (0, 10, -10), 45 degrees down, it looks at the origin.
    if (!find<SampleControl>()) {
      auto& camera = create("Main Camera");
      camera.setPos({0, 10, -10});
      camera.setRot(Quaternion::Euler(45, 0, 0));
      camera.add<Camera>();
      camera.add<SampleControl>();
    }
    Bench::onBegin();
  }
  Routine open() override {
    if (auto field = selectedField()) find<SampleControl>()->gotoField(field->id);
    co_return;
  }
};

// Signs in and enters a field directly.
struct FieldStart : Bench {
  Routine open() override {
    auto field = selectedField();
    if (!field) co_return;
    auto archives = ResourceLoadHelper::bundleMgr();
    // A map named Forest gives the level Forest_battlestages in the archive
    // map/forest_battlestages.
    Text level = field->map + "_battlestages", archive = "map/" + lower(level);
    co_await archives->LoadBundleAsync(archive);
    co_await archives->LoadLevelAsync(archive, level, true);
    for (auto& stage : findAll<BattleStage>()) {
      // Picks the stage of the wanted field, as the search covers all loaded stages.
      if (stage->fieldId != field->id) continue;
      auto window = TestConnectWindow::Show(stage);
      if (window) stage->node().setParent(&window->node(), true);  // keeps the stage while other scenes are loaded
      co_return;
    }
    quitWithError("there is no stage for " + field->id.str());
  }
};

struct ModelLoad : Bench {
  Routine open() override {
    auto& test = node().add<ModelLoadTest>();
    // A name is tried as a template first and then as the path of a model. An unknown one doesn't
    // end the loop, so with several of them the last gives the reason for quitting.
    for (auto& name : arguments.isEmpty() ? List<Text>{"Crusader"} : arguments) {
      if (Data::GetChrData(RaceType(name)))
        test.races.add(RaceType(name));
      else if (auto original = ResourceLoadHelper::LoadAsset<Node>(ResourcePath(name)))
        test.res.add(original);
      else
        quitWithError(format("\"{0}\" is neither a template nor a model, which are {1}", name,
                             join(Data::table<ChrTable>()->getIds(), ", ")));
    }
    addCanvas(node());
    PlainParts::addText(node(), "hint", {}, {600, 120}, look.normal)
        .setText(
            "Left mouse button: makes one of each\n"
            "Right mouse button: makes a hundred of each template\n"
            "The log says how long it took");
    co_return;
  }
};

template <class T>
void makeScene() {
  create(std::string(typeName<T>())).add<T>();
}
void makePanel(const char* path) { ResourceLoadHelper::LoadByPath(path, true, nullptr); }

// The order matters: names() puts LoginScene in front, so SampleControl's digit keys select
// FieldView by 1, ModelView by 2 and AutoTest by 6.
constexpr std::pair<const char*, void (*)()> scenes[] = {
    {"FieldView", makeScene<FieldView>},
    {"ModelView", [] { makePanel("misc/ModelView"); }},
    {"SoundTune", [] { makePanel("misc/SoundTune"); }},
    {"ModelLoad", makeScene<ModelLoad>},
    {"FieldStart", makeScene<FieldStart>},
    {"AutoTest", makeScene<AutoTester>},
};

}  // namespace

const List<Text>& names() {
  static const List<Text> all = [] {
    // LoginScene, at index 0, and TestBattle, at index 7, are only listed here; StaticInit
    // registers just the scenes of the table.
    List<Text> names = {"LoginScene"};
    for (auto& [name, make] : scenes) names.add(name);
    names.add("TestBattle");
    return names;
  }();
  return all;
}

void StaticInit() {
  for (auto& [name, make] : scenes) addScene(name, make);
  // The paths have to match those given to makePanel and, for the panel of SampleControl, the one
  // in its onWake.
  addScreens<ModelView>("misc/");
  addScreenAt<SampleControl::Panel>("misc/SampleControl");
  addScreenAt<SoundTuneScene>("misc/SoundTune");
  addComponents<CameraClick, CameraOrbit, CharacterTester, LifeCycleLogger, ModelLoadTest, SampleControl,
                SoundTuneScene::Cell, SyncTestor>();
}

}  // namespace Kelvo::Workbenches
