/*
 * Checks which picture and tip the loading screen takes from the transition tables. The fixture
 * fills both tables and an archive with two of the three pictures that they name. The test passes
 * one destination after another to look(), which builds a small canvas, runs setTransition and
 * describes the outcome as a string. Finally it removes the tables to see what is left without
 * them.
 */
#include "Kelvo/core/scenes/LoadingUI.h"

#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/tables/content/SceneTransitionTables.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {
namespace {

struct LoadingPictureTest : KelvoTest {
  LoadingPictureTest() {
    module<AssetLoader>();
    withTexts({{"loadingdescs", "tip", "tip"}});
    // Adds a row with a single choice, so the result can't depend on which choice is drawn.
    auto row = [&](const char* scene, const char* tag, const char* path) {
      auto made = make<SceneTransitionData>();
      made->sceneName = scene;
      made->descs = {"tip"};
      auto choice = make<TransitionPath>();
      choice->tag = tag;
      choice->path = ResourcePath(path);
      choice->prob = 1;
      made->transition = {choice};
      scenes->Add(made);
    };
    row("select", "", "ui/own.template");
    row("camp", "CommonTransition", "");
    // The archive has no such picture, so this row must end at the default view, with its tip.
    row("lake", "", "ui/missing.template");
    auto common = make<SceneTransitionCommonData>();
    common->tag = "CommonTransition";
    common->transitions = {ResourcePath("ui/common.template")};
    auto commons = make<SceneTransitionCommonTable>();
    commons->Add(common);
    auto set = make<DataSet>();
    set->tables[DataSet::positionOf("SceneTransitionTable")] = scenes;
    set->tables[DataSet::positionOf("SceneTransitionCommonTable")] = commons;
    Data::use(set);
  }
  // Takes the tables out again, because Data would otherwise keep this set after the test.
  ~LoadingPictureTest() override { Data::use(nullptr); }

  // Returns the visible view, its picture and the tip.
  std::string look(SceneType type, const char* fieldId = nullptr) {
    FieldData field;
    field.id = fieldId;
    LoadingUI::setLoadingLevel(type, "map", fieldId ? &field : nullptr, {});
    auto& canvas = create("canvas");
    auto& ui = create("ui").add<LoadingUI>();
    ui.setEnabled(false);
    ui.defaultView = create("default", &canvas);
    ui.additionalView = create("own", &canvas);
    ui.labelObject = create("label", &canvas);
    ui.label_front = ui.labelObject->add<Label>();
    // The return value must agree with the view that is shown: true only together with the
    // additional one.
    EXPECT_EQ(ui.setTransition(), ui.additionalView->active());
    std::string seen = ui.defaultView->active() ? "default " : "";
    if (ui.additionalView->active()) seen += ui.additionalView->child(0).name + " ";
    if (ui.labelObject->active()) seen += ui.label_front->text().str();
    destroyNow(canvas);
    return seen;
  }

  Ref<Archive> archive = pack({{"assets/data/ui/own.template", R"({"name": "own"})"},
                               {"assets/data/ui/common.template", R"({"name": "common"})"}});
  Ref<SceneTransitionTable> scenes = make<SceneTransitionTable>();
};

TEST_F(LoadingPictureTest, ChoosesPictureAndTipByTheTables) {
  // The id is "Camp" and the row "camp", so this also checks that the lookup ignores case.
  EXPECT_EQ(look(SceneType::Battle, "Camp"), "common(Clone) ");  // common pictures have no tip
  EXPECT_EQ(look(SceneType::Battle, "lake"), "default tip");
  EXPECT_EQ(look(SceneType::Battle, "dunes"), "own(Clone) tip");  // the same picture as before the character selection
  EXPECT_EQ(look(SceneType::SelectScene), "own(Clone) tip");
  Data::use(nullptr);
  // Without tables there is neither a picture nor a tip, so only the default view is left.
  EXPECT_EQ(look(SceneType::SelectScene), "default ");
}

}  // namespace
}  // namespace Kelvo
