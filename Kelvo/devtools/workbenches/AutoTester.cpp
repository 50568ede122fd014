/*
 * Drives the game's interface from a single routine that polls once per frame. run() goes through
 * login, optional character creation, character selection and quests in this order, and each stage
 * finds scene nodes by name and raises their buttons' click events. The waits for scenes and
 * objects share waitFor(), which destroys the tester's node on a timeout and thereby ends the
 * whole run.
 */
#include "Kelvo/devtools/workbenches/AutoTester.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/login/CreateWindow.h"
#include "Kelvo/login/PatchWindow.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/quests/QuestWidgetList.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Cipher.h"

namespace Kelvo {

static bool isIn(std::string_view scene) { return equalsIgnoreCase(activeScene(), scene); }

// Only the first slash separates: "CreateWindow/Btn_Confirm" looks for "Btn_Confirm" below the
// node "CreateWindow". The result is empty if either is missing.
static Live<Node> seen(const Text& name) {
  auto slash = name.view().find('/');
  auto found = findNode(name.view().substr(0, slash));
  return found && slash != std::string_view::npos ? found->findBelow(name.view().substr(slash + 1)) : found;
}

static void click(const Node& node) {
  auto buttons = node.getBelow<Button>(true);
  if (!buttons.empty()) buttons.front()->onClick.raise();
}

// The routine depends on this node, which would otherwise go away when login() or the game loads
// another scene.
void AutoTester::onWake() { keepAcrossScenes(node()); }

Routine AutoTester::run() {
  co_await login();
  if (isIn("CreateScene")) co_await createCharacter();
  co_await WaitScene("SelectScene");
  co_await selectCharacter();
  co_await WaitObject("MainUI");
  co_await quest();
}

// On a timeout, destroying the node also stops this routine.
Routine AutoTester::waitFor(std::function<bool()> isSo, Text what) {
  constexpr double timeout = 600;  // seconds; enough to download the game on the first start
  // The condition is tested before the first wait, so a step that is already fulfilled costs no
  // frame.
  for (double begun = frameTime.sinceStart; !isSo(); co_await nextFrame()) {
    if (frameTime.sinceStart - begun < timeout) continue;
    Logger::error("The automatic test timed out waiting for: " + what.str());
    destroy(node());
  }
}

Routine AutoTester::WaitScene(Text scene) {
  co_await waitFor([scene] { return isIn(scene); }, scene);
}

Routine AutoTester::WaitObject(Text name) {
  co_await waitFor([name] { return bool(seen(name)); }, name);
}

Routine AutoTester::press(Text name) {
  co_await WaitObject(name);
  click(*seen(name));
}

// Which of these buttons appear depends on earlier starts on the device.
Routine AutoTester::login() {
  if (!isIn("LoginScene")) co_await loadScene("LoginScene");
  co_await seconds(2);
  // waitFor() calls this once per frame. The scene is checked first, so that leaving is noticed at
  // once, but clicks are at least 0.5 seconds apart: after one at 10.0, frames before 10.5 do
  // nothing. One click per turn gives the window time to react.
  auto advanceToLobby = [next = 0.0]() mutable {
    if (isIn("SelectScene") || isIn("CreateScene")) return true;
    if (frameTime.sinceStart < next) return false;
    constexpr double pause = 0.5;
    next = frameTime.sinceStart + pause;
    for (auto* button : {"Btn_Yes", "Btn_Ok", "Btn_GotoLogin", "Btn_SelectLogin", "Btn_PlatformGuest"})
      if (auto found = seen(button)) {
        click(*found);
        return false;
      }
    auto enter = seen("Btn_SelectGameServer");
    if (enter && PatchWindow::IsCompleted()) click(*enter);  // characters can't be loaded before
    return false;
  };
  co_await waitFor(advanceToLobby, "the way out of LoginScene");
}

Routine AutoTester::createCharacter() {
  co_await press("Clothes/Item_00");
  find<CreateWindow>()->skipTutorial = true;
  co_await press("Btn_ShowNamePopup");
  co_await WaitObject("Input");
  std::string name = "Test";
  // Random letters make it unlikely that a repeated run asks for a name already taken. A byte of
  // 27, for example, gives 'b'.
  for (auto byte : secureRandom<4>()) name += char('a' + byte % 26);
  seen("Input")->get<TextInput>()->setText(name);
  co_await press("CreateWindow/Btn_Confirm");
}

Routine AutoTester::selectCharacter() {
  co_await seconds(1);
  co_await press("SelectWindow/Btn_Confirm");
}

Routine AutoTester::quest() {
  co_await seconds(5);
  co_await nextFrame();
  co_await waitFor([] { return bool(find<QuestWidgetList>()); }, "the list of quests");
  for (;; co_await nextFrame()) {
    TutorialMgr::skipAll();
    auto manager = QuestManager::instance;
    // The list stays null while a quest is active, so a card is clicked only when there is none.
    // This loop has no timeout and runs until the node is destroyed.
    auto list = manager && !manager->activeQuest() ? find<QuestWidgetList>() : nullptr;
    auto cards = list ? list->grid->node().getBelow<QuestWidget>(false) : std::vector<Live<QuestWidget>>();
    if (!cards.empty()) click(cards.front()->node());
  }
}

}  // namespace Kelvo
