/*
 * Plays the way from the first screen into the game as a player would, by pressing nodes by name
 * and waiting for what appears. The tests of the first start load LoginScene and go through the
 * patch, the sign-in and the creation of a character, so their lists of buttons follow the order
 * of the screens. The tests of lost connections begin with enter(), cut the client off with
 * Disconnect, and then watch ReconnectWindow. Some of them first use SetStep to replace the
 * server's address, which decides where the new attempt goes.
 */
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "host/HostChecks.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/effects/sound/BGMusicPlayer.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/login/FishingGame.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/LoginScene.h"
#include "Kelvo/login/PatchWindow.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/login/SelectWindow.h"
#include "Kelvo/login/StoryWindow.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/options/OptionPages.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace Kelvo {
namespace {

struct RoadTest : PlayTest {
  using PlayTest::PlayTest;
  // Returns the text of the last toast.
  std::string toast() {
    auto label = seen("Room/Root/Text");
    return label ? label->get<Label>()->text().str() : "";
  }
  // Compares the whole text, including a space at its end. An equal toast that is still visible
  // from an earlier step satisfies it at once.
  void expectToast(const std::string& text) {
    EXPECT_TRUE(wait([&] { return toast() == text; })) << toast();
  }
  // End puts the cursor behind the last character. From the start of the text, Backspace would
  // delete nothing and the loop would never finish.
  void fill(const Text& name) {
    press("Input");
    type(Key::End);
    while (!seen("Input")->get<TextInput>()->text().isEmpty()) type(Key::Backspace);
    type(name);
  }
  // Returns for how many seconds the current piece of music has been playing, or infinity if there is none.
  static float musicTime() {
    // The first player that is playing decides. Infinity for silence makes a check such as "less
    // than 1" fail when there is no music at all.
    for (auto& player : findAll<BGMusicPlayer>())
      if (player->isPlay()) return player->node().get<SoundSource>()->time();
    return INFINITY;
  }
};

TEST_F(RoadTest, PlayerCanFishAndWatchTheStoryDuringThePatch) {
  LocalData::setCurNation(LanguageType::Portuguese);  // the story's table has no column for this language
  loadScene("LoginScene");
  // A single step, without wait, because the window has to be there in the first frame.
  engine.step(fingerFrame);
  EXPECT_TRUE(find<PatchWindow>()) << "must cover the first screen from the start";
  press("Btn_Yes");  // downloads the voices
  for (auto& line : log.take()) EXPECT_FALSE(line.starts_with("W ") || line.starts_with("E ")) << line;
  press("Btn_Ok");
  press("Btn_Start");
  EXPECT_TRUE(wait([] { return bool(seen("Cursor")); }));
  auto middle = [] { return std::abs(Rect::of(*seen("Cursor")).anchoredPos().x) < 20; };
  // The cursor must first be seen away from the middle and then within 20 units of it. This proves
  // that it moves, and times the pull for a catch that brings gold.
  EXPECT_TRUE(wait([&] { return !middle(); }));
  EXPECT_TRUE(wait(middle));
  press("Pull");
  EXPECT_GT(FishingGame::accumgold, 0);
  press("Btn_Story");
  // Each page is recognised by a node of its picture, and its text must contain a Portuguese word.
  // So the loop checks the order of the pages and the language together.
  for (auto& [sign, word] : {std::pair("Fire", "acampamento"), {"NearLeft", "lobos"}, {"Crown", "rei"}}) {
    EXPECT_TRUE(wait([&] { return bool(seen(sign)); })) << sign;
    EXPECT_THAT(find<StoryWindow>()->text->text().str(), testing::HasSubstr(word));
  }
  press("Btn_GotoLogin");
  EXPECT_LT(musicTime(), 1) << "the music must begin again";
  press("Btn_SelectLogin");
}

TEST_F(RoadTest, FirstStartWithoutANetworkSaysSo) {
  // Must come before the scene is loaded, so that the start finds no files from an earlier one.
  files::remove(status.folder);
  loadScene("LoginScene");
  // Stops the test if the button is missing, since the next line uses the node without asking.
  ASSERT_TRUE(wait([] { return bool(seen("Btn_Ok")); }));
  EXPECT_EQ(seen("Btn_Ok/Text")->get<Label>()->shown(), "OK") << "before any text is loaded";
}

TEST_F(RoadTest, FirstStartRequiresConsent) {
  loadScene("LoginScene");
  EXPECT_TRUE(wait([] { return bool(seen("Btn_Yes")); }));
  type(Key::Back);  // declines the voices
  press("Btn_Ok");
  wait([] { return bool(seen("Btn_GotoLogin")); });
  // The stage is changed once the patch offers its last button, and before that button is pressed,
  // so that the consent screen appears as it does for players.
  KelvoBuildSetting::getSetting(BuildStage::INTERNAL)->runtimeStage = BuildStage::STAGE3;  // a build for players
  for (auto* button : {"Btn_GotoLogin", "chkAgreeEula"}) press(button);
  // With only one of the two boxes ticked, the player can't confirm yet. The second box, ticked
  // below, must release the button.
  EXPECT_FALSE(seen("Btn_Confirm")->get<ButtonHandler>()->interactable());
  for (auto* button : {"chkAgreePrivacy", "Btn_Confirm", "Btn_SelectLogin"}) press(button);
}

TEST_F(RoadTest, MusicStaysOffUntilItIsTurnedOnAgain) {
  // Has to be stored before the scene is loaded, because the music of the first screen starts from
  // this setting.
  settings().set("loginbgm", 0);
  loadScene("LoginScene");
  press("Btn_Yes");
  EXPECT_EQ(SoundPlayer::Instance->MusicVolume(), 0);
  for (auto* button : {"Btn_Ok", "Btn_GotoLogin", "Music"}) press(button);
  EXPECT_GT(SoundPlayer::Instance->MusicVolume(), 0);
  // The first press of Music above turned it on, and this one turns it off again. The volume above
  // 0 at the end therefore can't come from the switch itself.
  for (auto* button : {"Music", "Btn_SelectLogin", "Btn_PlatformGuest", "Btn_SelectGameServer"}) press(button);
  EXPECT_TRUE(wait([] { return bool(seen("CreateWindow")); }));
  EXPECT_GT(SoundPlayer::Instance->MusicVolume(), 0) << "the switch is only for the first screen";
}

// Starts the server with a line of 20 places, so that choosing a game server leads to waiting
// instead of straight to the creation of a character.
struct WaitingLineTest : RoadTest {
  static constexpr int places = 20;
  WaitingLineTest() : RoadTest({.loginQueueLength = places}) {}
};

TEST_F(WaitingLineTest, PlayerCanLeaveItAndChooseAnotherServer) {
  loadScene("LoginScene");
  for (auto* button : {"Btn_Yes", "Btn_Ok", "Btn_GotoLogin", "Btn_SelectLogin", "Btn_PlatformGuest",
                       "Btn_SelectGameServer", "Btn_CancelSelectGameServer"})
    press(button);
  ASSERT_TRUE(wait([] { return bool(seen("Btn_SelectGameServer")); }));
  auto user = LoginModule::Instance->user();
  constexpr int other = 2;
  // Adds a second entry to the client's own list. It appears as Item_01, and its index 2 lets the
  // last check tell it from the server chosen first.
  user->gameServerList.add(make<GameServerStatus>())->idx = other;
  for (auto* button : {"Btn_ShowGameServerList", "Servers/Item_01", "Btn_SelectGameServer"}) press(button);
  EXPECT_TRUE(wait([] { return bool(seen("Waiting")); }));
  // Moves the server's loop on once per place, so 20 times here, instead of waiting for the line
  // to pass in real time.
  for (int place = places; place > 0; --place) server->loop.skip(1);
  EXPECT_TRUE(wait([] { return bool(seen("CreateWindow")); })) << lastLines();
  EXPECT_EQ(user->selectedGameServerIdx(), other);
}

// Everything that a new player does before entering the first field.
TEST_F(RoadTest, GuestCreatesACharacterAndEnters) {
  loadScene("LoginScene");
  press("Btn_Yes");  // downloads the voices
  press("Btn_Ok");   // confirms the download
  press("Btn_GotoLogin");
  press("Btn_SelectLogin");
  press("Btn_PlatformGuest");
  press("Btn_SelectGameServer");

  // Reads the first race on offer. A different name after another portrait shows that the races
  // follow the portrait, and the last name read is compared with the session's race at the end.
  auto race = [] { return seen("Races/Item_00/Name")->get<Label>()->text(); };
  press("Portraits/Item_00");
  auto first = race();
  press("Portraits/Item_01");
  EXPECT_TRUE(wait([&] { return race() != first; }));
  auto chosen = race();
  // Pressed too early on purpose: without an outfit the popup is refused, and the same button
  // works after one is chosen.
  press("Btn_ShowNamePopup");
  expectToast("Choose an outfit.");
  press("Clothes/Item_00");
  press("Btn_ShowNamePopup");
  // The name is still empty here. Later attempts cover a name with a space inside, and then one
  // that is accepted.
  press("Btn_Confirm");
  expectToast("Please choose another name. ");
  fill("A b");
  press("Btn_Confirm");
  expectToast("This name isn't allowed.");
  fill("Ann");
  press("Btn_Confirm");
  EXPECT_TRUE(wait([] { return bool(seen("SelectWindow")); }));
  press("Btn_Confirm");
  EXPECT_TRUE(wait([] { return Session::IsReady(); })) << lastLines(80);
  EXPECT_EQ(Session::teamName(), "Ann");
  EXPECT_EQ(MonsterDescTool::BuildName(Session::raceType()), chosen);
  // The outfit picked during the creation must arrive as a costume that the character wears.
  EXPECT_TRUE(Session::getTeamInfo()->inventory->equips.any([](auto& item) { return item->data()->isCostume(); }));
}

TEST_F(RoadTest, PlayerFindsTheCharacterAgainAfterSigningOut) {
  enter();
  // Kept before signing out, to compare it with the character that is found again.
  auto id = Session::teamId();
  OptionInfoWindow::DoGoToChrSelect();
  // Btn_PlatformGuest comes twice: the first press signs in, the logout undoes that, and the
  // second must lead to the same guest account and its character.
  for (auto* button : {"Btn_GotoLogin", "MessageWindow/Btn_Yes", "Btn_SelectLogin", "Btn_PlatformGuest",
                       "Btn_PlatformLogout", "Btn_PlatformGuest", "Btn_ShowMyChrList", "Characters/Btn_Select",
                       "Btn_SelectGameServer", "SelectWindow/Btn_Confirm"})
    press(button);
  EXPECT_TRUE(wait([] { return hero() != nullptr; })) << lastLines(80);
  EXPECT_EQ(Session::teamId(), id);
}

TEST_F(RoadTest, DeletingTheLastCharacterReturnsToItsCreation) {
  loadScene("LoginScene");
  for (auto* button :
       {"Btn_Yes", "Btn_Ok", "Btn_GotoLogin", "Btn_SelectLogin", "Btn_PlatformGuest", "Btn_SelectGameServer"})
    press(button);
  auto create = [&](const char* name) {
    for (auto* button : {"Clothes/Item_00", "Btn_ShowNamePopup"}) press(button);
    fill(name);
    press("Btn_Confirm");
  };
  // Gives an empty text while the window is absent, so the waits below simply go on until it
  // appears.
  auto chosen = [] {
    auto window = find<SelectWindow>();
    return window ? window->tmp_chrname->text().str() : "";
  };
  create("Ann");
  press("Slots/Item_01");
  // Uses the name again for the second slot. After the refusal, the player leaves the creation and
  // enters it anew before Bob is made.
  create("Ann");
  expectToast("This name is taken.");
  for (auto* button : {"Btn_Cancel", "Btn_Close", "Btn_Yes", "Slots/Item_01"}) press(button);
  create("Bob");
  press("Slots/Item_00");
  EXPECT_TRUE(wait([&] { return chosen() == "Ann"; })) << chosen();
  press("Btn_Delete");
  // Ann is selected, so typing the other character's name must not delete her.
  fill("Bob");
  press("Btn_DeleteConfirm");
  expectToast("The name doesn't match.");
  press("Btn_DeleteCancel");
  press("Btn_Delete");
  type(Key::Back);
  EXPECT_TRUE(wait([] { return !seen("Btn_DeleteConfirm"); }));
  EXPECT_FALSE(MessageWindow::isMessageWindowActive()) << "the back key must only close the deletion panel";
  // Nothing selects Bob after Ann is deleted, so the window itself has to move on to the remaining
  // character. Deleting him too leaves none, which opens the creation.
  for (auto* name : {"Ann", "Bob"}) {
    EXPECT_TRUE(wait([&] { return chosen() == name; })) << chosen();
    press("Btn_Delete");
    fill(name);
    press("Btn_DeleteConfirm");
  }
  EXPECT_TRUE(wait([] { return bool(seen("CreateWindow")); }));
  EXPECT_TRUE(wait([] { return bool(seen("Video/Movie")); }));
  for (bool isOpen : {true, false}) {  // the back key opens the question, and closes it again
    type(Key::Back);
    EXPECT_TRUE(wait([&] { return MessageWindow::isMessageWindowActive() == isOpen; }));
  }
  press("Btn_Close");
  press("Btn_Yes");
  for (auto* button : {"Btn_SelectLogin", "Btn_PlatformGuest", "Btn_SelectGameServer"}) press(button);
  EXPECT_TRUE(wait([] { return bool(seen("CreateWindow")); }));
  LoginModule::Instance->gameClient->Disconnect(DisconnectType::ByError);
  expectToast("The connection was lost.");  // there is no character to reconnect with
  press("Btn_SelectLogin");
}

TEST_F(RoadTest, ReconnectsWithoutAQuestion) {
  // While it is set, CheckReconnectable returns false and the login scene would open instead.
  // Entering the game therefore has to clear it.
  Session::KickFromServer = true;  // left over from an earlier reconnect
  enter();
  MessageWindow::ShowYesNo("tutorial.confirmskip", {});  // an open question of the game
  LoginModule::Instance->gameClient->Disconnect(DisconnectType::ByError);
  // The window must be seen open first. Otherwise the next wait could succeed at once, before the
  // reconnect has even begun.
  EXPECT_TRUE(wait([] { return bool(find<ReconnectWindow>()); }));
  EXPECT_TRUE(wait([] { return !find<ReconnectWindow>() && hero(); })) << lastLines(80);
  EXPECT_FALSE(MessageWindow::isMessageWindowActive());
  EXPECT_TRUE(LoginModule::Instance->gameClient->IsConnected(false));
}

TEST_F(RoadTest, ReconnectsToAServerThatRestarts) {
  enter();
  auto& client = *LoginModule::Instance->gameClient;
  // Port 0 lets the system pick an unused port. The temporary Loop is destroyed at the end of the
  // statement, which leaves the number known but nobody listening on it.
  auto port = host::Loop().listen("127.0.0.1", 0, {});  // free again
  LoginModule::Instance->SetStep(make<LoginStep::SelectedGameServer>("127.0.0.1:" + std::to_string(port)));
  client.Disconnect(DisconnectType::ByError);
  // Waits for an attempt that fails before the port is opened, so that the success below proves
  // the client tries more than once.
  ASSERT_TRUE(wait([&] { return !client.GetLastError(false).isEmpty(); })) << lastLines(80);
  server->loop.call([&] {
    server->loop.listen("127.0.0.1", port,
                        [this](auto& link) { return std::make_unique<host::ClientSession>(*server, link); });
  });
  EXPECT_TRUE(wait([] { return !find<ReconnectWindow>() && hero(); })) << lastLines(80);
  EXPECT_FALSE(MessageWindow::isMessageWindowActive());
}

TEST_F(RoadTest, FailedReconnectShowsItsErrorUntilItIsConfirmed) {
  enter();
  auto& client = *LoginModule::Instance->gameClient;
  LoginModule::Instance->SetStep(make<LoginStep::SelectedGameServer>("127.0.0.1:1"));  // no server listens there
  client.Disconnect(DisconnectType::ByError);
  ASSERT_TRUE(wait([&] { return !client.GetLastError(false).isEmpty(); })) << lastLines(80);
  hurries = true;  // until the last attempt
  ASSERT_TRUE(wait([] { return find<ReconnectWindow>() && MessageWindow::isMessageWindowActive(); })) << lastLines(80);
  // ReconnectWindow::onFrame has to show the message again, or the next press would find no
  // button.
  MessageWindow::CloseWnd();  // as the hero's death does
  press("MessageWindow/Btn_Ok");
  ASSERT_TRUE(wait([] { return bool(LoginScene::instance()); }));
  auto scene = LoginScene::instance();
  for (bool isPaused : {true, false}) engine.pause(isPaused);
  press("Btn_SelectLogin");
  // Asks for the scene that was kept before the pause. LoginScene::instance() would also be
  // satisfied by a new scene.
  EXPECT_TRUE(scene) << "resuming the app must not load the login scene again";
}

// The server still answers pings, so that the connection seems to work.
TEST_F(RoadTest, SilentServerLeadsBackToTheFirstScreen) {
  enter();
  ScriptedServer silent;
  silent.on<Ping>([](auto& request) {
    auto reply = make<Ping::Result>();
    reply->sendTime = request.sendTime;
    return reply;
  });
  silent.on<AuthToGameServer>([](auto&) {
    auto reply = make<AuthToGameServer::Result>();
    reply->authKey = 1;
    return reply;
  });
  silent.on<GetTeamList>([](auto&) { return make<GetTeamList::Result>(); });
  // The bytes of the team are captured now, while the session is intact, and played back as the
  // server's answer after the disconnect.
  silent.on<SelectTeam>([&, state = toBytes(*Session::getTeamInfo())](auto& request) {
    auto character = make<SelectTeam::ResultTeamInfo>();
    character->buf = Bytes(state.begin(), state.end());
    auto reply = make<SelectTeam::Result>();
    reply->reqPacketIdx = request.packetIdx;
    auto field = make<BattleStateNotifyToClient::Result>();
    field->fieldId = "camp";
    // The team's data goes out first, then the reply that names the request by its packetIdx, and
    // then the field. All three are pushed by hand, so the handler itself returns nothing.
    for (auto& message : {Ref<NetMsgResult>(character), Ref<NetMsgResult>(reply), Ref<NetMsgResult>(field)})
      silent.push(message);
    return nullptr;
  });
  LoginModule::Instance->SetStep(make<LoginStep::SelectedGameServer>("127.0.0.1:" + std::to_string(silent.port)));
  LoginModule::Instance->gameClient->Disconnect(DisconnectType::ByError);

  auto begun = frameTime.sinceStart;
  hurries = true;
  ASSERT_TRUE(wait([] { return MessageWindow::isMessageWindowActive(); })) << lastLines(80);
  // The client must notice the silence by itself within 120 on the frame clock, although its pings
  // are answered.
  EXPECT_LT(frameTime.sinceStart - begun, 120);
  // Shows that the client got far enough to ask for the time. The silent server has no handler for
  // that request.
  EXPECT_FALSE(silent.take<TimeSync>().empty());
  press("Btn_Ok");
  // Signing in from the start replaces the address set above, so the player reaches the working
  // server.
  for (auto* button : {"Btn_SelectLogin", "Btn_PlatformGuest", "Btn_SelectGameServer", "SelectWindow/Btn_Confirm"})
    press(button);
  hurries = false;
  EXPECT_TRUE(wait([] { return isIn("camp"); })) << lastLines(80);
}

TEST_F(RoadTest, LaterSignInReplacesTheEarlierOne) {
  enter();
  Auth who;
  who.userNid = LoginModule::Instance->user()->userNid;
  who.packetver = SerializerHelper::version;
  AuthToGameServer come;
  come.userNid = who.userNid;
  // The same two steps as a real sign-in: the login server gives a one-time password for the
  // account, and the game server exchanges it for the key that the second client uses from then
  // on.
  come.otp = host::PlainClient("127.0.0.1:" + std::to_string(server->loginPort)).ask(who)->otp;
  host::PlainClient other(server->gameAddress.str());
  other.authKey = other.ask(come)->authKey.reveal();
  ASSERT_TRUE(wait([] { return bool(seen("Btn_SelectLogin")); }));
  expectToast("Your account has been signed in on another device.");
  press("Btn_SelectLogin");
  // The first device is back at the sign-in by now, and the second must still be served.
  EXPECT_NO_THROW(other.ask(GetTeamList()));
}

}  // namespace
}  // namespace Kelvo
