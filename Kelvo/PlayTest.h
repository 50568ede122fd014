#pragma once
#include <filesystem>
#include <thread>

#include "engine/assets/Archive.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"
#include "engine/ui/TestFinger.h"
#include "host/fields/Field.h"
#include "host/Host.h"
#include "host/StatusFiles.h"
#include "host/World.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/login/CreateWindow.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "TovakCoreLib/time/ThreadClock.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

// Plays the whole game by simulated touches, from the first screen on, against a local server with a small test world.
struct PlayTest : KelvoTest {
  // With isTaught, the player has already seen all tutorials and hints, which would cover the buttons that tests press.
  explicit PlayTest(const host::HostOptions& options = {}, bool isTaught = true) {
    host::loadWorld("build/world", "data/shields.json");
    auto here = options;
    here.loginPort = here.gamePort = 0;
    here.passedTutorials = isTaught;
    if (isTaught) knowAllHints();
    here.folder = blankDevice.folder + "/accounts";
    server = std::make_unique<host::Host>(here);
    serverThread = std::thread([this] {
      TimeUtil::useThreadClock();  // the client adjusts the shared clock to the server's, so the server needs its own
      server->loop.run();
    });
    status = {.folder = blankDevice.folder + "/status",
              .archives = "build/world/archives",
              .loginAddress = "127.0.0.1:" + std::to_string(server->loginPort),
              .buildCode = KelvoVersion::buildCode};
    status.write();
    KelvoBuildSetting::load("data/build.json");
    KelvoBuildSetting::getSetting(BuildStage::INTERNAL)->feRegions[0]->cloudFrontBaseUrl = status.folder;
  }
  ~PlayTest() override {
    server->loop.stop();
    serverThread.join();
    KelvoBuildSetting::setInstance(nullptr);
    for (auto& archive : List(Archive::opened())) archive->unload();
    // Restores the clock, which the client has adjusted to the server's.
    TimeUtil::Init(ticks_, ticksKind_, timebasis_);
  }

  // Runs frames until isSo() returns true; returns false on timeout. Frames take real time, since client and server
  // simulate the same battle.
  bool wait(const std::function<bool()>& isSo, float seconds = 180) {
    for (auto end = Clock::now() + std::chrono::duration<float>(seconds); Clock::now() < end;) {
      engine.step(nextFrame());
      if (isSo()) return true;
    }
    return false;
  }
  // For wait(): a condition that is met after this game time, which runs late on slow machines.
  static auto after(double seconds) {
    return [end = frameTime.sinceStart + seconds] { return frameTime.sinceStart >= end; };
  }
  // Like wait(), but as fast as client and server can compute frames. For the end of a battle; see `rushes`.
  bool rush(const std::function<bool()>& isSo) {
    rushes = true;
    bool isReached = wait(isSo);
    rushes = false;
    return isReached;
  }
  // Returns the nodes of all buttons that can be pressed now.
  static std::vector<Live<Node>> pressable() {
    std::vector<Live<Node>> found;
    for (auto& button : findAll<Button>()) {
      auto& node = button->node();
      auto handler = node.get<ButtonHandler>();
      if (button->isActiveAndEnabled() && button->interactable && (!handler || handler->interactable()) &&
          findable(node))
        found.push_back(node);
    }
    return found;
  }
  // Returns a screen position where a touch hits the node, or none if it is covered. Tries the centre first, then a
  // place near each corner, since the centre of a window's background is usually covered.
  static std::optional<Vector2> findable(const Node& node) {
    auto isHere = [&](const Vector2& place) {
      auto hit = nodeAt(place);
      return hit && hit->isBelow(node);
    };
    auto middle = screenPlace(node);
    if (isHere(middle)) return middle;
    if (!node.rect()) return std::nullopt;
    auto canvas = node.getAbove<Canvas>();
    auto camera = canvas ? canvas->viewCamera() : nullptr;
    for (auto& corner : node.rect()->worldCorners()) {
      constexpr float inwards = 0.1f;
      auto place = Vector2::Lerp(camera ? camera->worldToScreen(corner) : corner, middle, inwards);
      if (isHere(place)) return place;
    }
    return std::nullopt;
  }
  // Returns the first active node of this name, or null. "Clothes/Item_00" finds an Item_00 anywhere below Clothes.
  static Live<Node> seen(std::string_view name) {
    for (auto* root : activeRoots())
      if (auto found = seenIn(*root, name)) return found;
    return nullptr;
  }
  static Live<Node> seenIn(Node& node, std::string_view name) {
    if (!node.active() || !node.isAlive()) return nullptr;
    auto slash = std::min(name.find('/'), name.size());
    if (node.name == name.substr(0, slash)) {
      if (slash == name.size()) return node;
      name.remove_prefix(slash + 1);
    }
    for (auto* child : node.children())
      if (auto found = seenIn(*child, name)) return found;
    return nullptr;
  }
  // Returns the newest lines of the log, for error messages.
  std::string lastLines(size_t count = 40) {
    auto lines = log.take();
    std::string text;
    for (size_t i = lines.size() > count ? lines.size() - count : 0; i < lines.size(); ++i) text += lines[i] + "\n";
    return text;
  }
  static constexpr Vector2 middle{640, 360};
  // Returns the path of the node that a touch at this position hits, for error messages.
  static std::string pathAt(const Vector2& place) {
    std::string path;
    for (auto node = nodeAt(place); node; node = node->parent()) path = "/" + node->name + path;
    return path;
  }
  // Waits until the node can be pressed, then taps it. Throws on timeout.
  void press(std::string_view name) {
    auto isReady = [&] {
      auto node = seen(name);
      auto button = node ? node->get<ButtonHandler>() : nullptr;
      return node && isFound(*node) && (!button || button->interactable());
    };
    do
      if (!wait(isReady)) throw Error(format("in {0}, {1}\n{2}", activeScene(), obstacleTo(name), lastLines()));
    while (!isTapped(*seen(name)));
  }
  // Hides engine::tap(). Like a player, it waits while the screen is locked or something covers the node.
  void tap(Live<Node> node) {
    auto isReady = [&] { return node && isFound(*node); };
    do
      if (!isReady() && !wait(isReady))
        throw Error(format("no finger finds what is to be tapped in {0}\n{1}", activeScene(), lastLines()));
    while (!isTapped(*node));
  }
  static void tap(const Vector2& place) { engine::tap(place); }

  // Signs in a new guest, creates a character and enters the first field. An empty race selects the first one.
  void enter(std::string_view race = {}, bool skipTutorial = true) {
    hurries = isPatient_ = true;
    loadScene("LoginScene");
    for (auto* button :
         {"Btn_Yes", "Btn_Ok", "Btn_GotoLogin", "Btn_SelectLogin", "Btn_PlatformGuest", "Btn_SelectGameServer"})
      press(button);
    wait([] { return bool(seen("Clothes/Item_00")); });
    find<CreateWindow>()->skipTutorial = skipTutorial;
    if (!race.empty()) find<CreateWindow>()->selectCharacter(RaceType(race));
    for (auto* button : {"Clothes/Item_00", "Btn_ShowNamePopup", "Input"}) press(button);
    type("Ann");
    press("Btn_Confirm");
    wait([] { return bool(seen("SelectWindow")); });
    press("Btn_Confirm");
    ASSERT_TRUE(wait([] { return hero() != nullptr; })) << lastLines(80);
    hurries = isPatient_ = false;
    if (server->news) press("NoticeEventWindow/closeBtn");  // the news open after signing in
  }
  // Calls the function on the server's thread, with the field and the hero of the player.
  void inField(const std::function<void(host::Field&, Monster& hero)>& action) {
    server->loop.call([&, id = Session::teamId()] {
      auto& field = *server->fieldOf(id);
      action(field, *field.hero(id));
    });
  }
  // Changes the player's character on the server and in the client.
  void onBothSides(const std::function<void(TeamInfo&)>& change) {
    server->loop.call([&] { change(*server->accounts.character(Session::teamId())); });
    change(*Session::getTeamInfo());
  }
  static Monster* hero() { return WorldProxy::getHero(); }
  static bool isIn(const char* field) { return hero() && WorldProxy::getFieldId() == field; }

  // Runs the client faster than real time. Not for battles, in which client and server need the same time.
  bool hurries = false;
  // Runs client and server as fast as they can compute frames, so that minutes of a battle take seconds.
  bool rushes = false;

  host::StatusFiles status;  // call status.write() after changing it
  std::unique_ptr<host::Host> server;
  std::thread serverThread;

 private:
  // Returns why a node can't be pressed.
  static std::string obstacleTo(std::string_view name) {
    auto node = seen(name);
    if (node && isFound(*node)) return format("{0} is disabled", name);
    if (node) return format("{0} is covered by {1}", name, pathAt(screenPlace(*node)));
    std::string buttons;
    for (auto& button : pressable()) buttons += ' ' + button->name;
    return format("there is no {0}, only the buttons{1}", name, buttons);
  }
  static bool isFound(const Node& node) {
    auto hit = nodeAt(screenPlace(node));
    return hit && hit->isBelow(node);
  }
  // Taps the node. Returns false if the screen was locked before the finger was lifted: such a tap doesn't count and
  // must be repeated.
  bool isTapped(const Node& node) {
    auto place = screenPlace(node);
    input().fingerDown(0, place);
    engine.step(fingerFrame);
    bool counts = !CustomRaycaster::IsLocked();
    input().fingerUp(0, place);
    engine.step(fingerFrame);
    return counts;
  }
  static void knowAllHints() {
    std::string names;
    for (auto& hint : enumNames<GameGuideType>().entries()) names += hint.name + ";";
    settings().set(GameGuideMgr::setting, Text(names));
    settings().set("firstQuestAutoStarted", 1);
  }

  using Clock = std::chrono::steady_clock;
  // Returns the length of the next frame in seconds. Taps run frames without waiting, so the game may be ahead of real
  // time; then this waits.
  float nextFrame() {
    constexpr float shortest = 0.01f, longest = 0.1f;
    if (hurries) {
      // The server answers in real time, so slow down during sign-in, or the client's time limit would expire first.
      bool isAsking = isPatient_ && LoginModule::Instance && LoginModule::Instance->isProcessing();
      float frame = isAsking ? shortest : longest;
      std::this_thread::sleep_for(std::chrono::milliseconds(isAsking ? 10 : 1));
      start_ = Clock::now();
      startOfGame_ = frameTime.sinceStart + frame;
      return frame;
    }
    auto behind = [&] {
      return std::chrono::duration<double>(Clock::now() - start_).count() - (frameTime.sinceStart - startOfGame_);
    };
    if (float missing = frameOfRush - float(behind()); rushes && missing > 0) {
      skip(missing);
      return frameOfRush;
    }
    while (behind() < shortest) std::this_thread::sleep_for(std::chrono::milliseconds(2));
    return std::min(float(behind()), longest);
  }
  // Advances the server by this time. The client advances by its frames.
  void skip(float seconds) {
    std::this_thread::sleep_for(std::chrono::microseconds(500));  // gives messages on their way time to arrive
    server->loop.post([seconds] { TimeUtil::GetTickProvider()->AddTestTick(TimeUtil::SecondsToTicks(seconds)); });
    server->loop.skip(seconds);
    start_ -= std::chrono::duration_cast<Clock::duration>(std::chrono::duration<float>(seconds));
  }
  static constexpr float frameOfRush = 1 / 30.f;
  bool isPatient_ = false;  // set while signing in; see nextFrame()
  Clock::time_point start_ = Clock::now();
  double startOfGame_ = frameTime.sinceStart;
  const Ref<TimeUtil::ITickProvider> ticks_ = TimeUtil::GetTickProvider();
  const DateKind ticksKind_ = TimeUtil::dateTimeKind();
  const DateTime timebasis_ = TimeUtil::timebasis();
};

}  // namespace Kelvo
