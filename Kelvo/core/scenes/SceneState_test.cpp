/*
 * Checks that a click on a scene state shows its objects in place of those of its category's
 * earlier state, and that a state manager runs its own actions around those of the states. The
 * fixture keeps each state on a node apart from its object, so the names of the active roots tell
 * what is shown.
 */
#include "Kelvo/core/scenes/SceneState.h"

#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

struct SceneStateTest : KelvoTest {
  SceneState& state(const char* name, const char* category) {
    auto& made = create(std::string(name) + " state").add<SceneState>();
    made.category = category;
    made.objects.add(create(name));
    return made;
  }
  static std::string seen() {
    // Counts one-letter names only, which leaves out the nodes that carry the states, such as "a
    // state".
    std::string names;
    for (auto* root : activeRoots())
      if (root->name.size() == 1) names += root->name;
    return names;
  }
};

TEST_F(SceneStateTest, ShowsOneStatePerCategory) {
  auto &a = state("a", "page"), &b = state("b", "page"), &c = state("c", "other");
  frame();
  a.OnClick();
  EXPECT_EQ(seen(), "ac");
  b.OnClick();
  EXPECT_EQ(seen(), "bc");
  c.setReturnMode();
  c.OnClick();  // returns to the previous page
  EXPECT_EQ(seen(), "ac");
  auto& manager = SceneStateManager::instance();
  manager.Enter(nullptr);
  EXPECT_EQ(seen(), "ac");
  manager.Leave("nowhere");
  EXPECT_EQ(manager.PrevState, Live(a));
  manager.Leave("page");
  EXPECT_EQ(seen(), "c");
}

ENUM(Weather, Sun, Rain);

TEST(StateManagerTest, RunsTheActionsOfBothStates) {
  std::string story;
  auto append = [&](const char* word) { return [&story, word] { story += word; }; };
  StateManager<Weather> weather;
  weather.preTransite = append("<");
  weather.postTransite = append("> ");
  weather.add(Weather::Sun, append("dry"), append("dark "));
  weather.transite(Weather::Sun);
  // Adds "<dark > ": Sun's second action runs on leaving, and Rain has none to run.
  weather.transite(Weather::Rain);  // a state without actions
  weather.transite(Weather::Sun);
  EXPECT_EQ(story, "<dry> <dark > <dry> ");
}

}  // namespace
}  // namespace Kelvo
