/*
 * Tests the notices that fly from a button, drawn from a pool of reusable objects, and the form
 * for reporting another player. The fixtures provide the server replies and the player's data; the
 * tests then fire notices or tap buttons, and wait until the outcome shows. ReportTest changes
 * state that outlives a test, the testGame flag and the screen capture, so its destructor sets
 * both back.
 */
#include "Kelvo/screens/social/SocialWidget.h"

#include "engine/assets/Texture.h"
#include "engine/net/TestServer.h"
#include "engine/play/Tween.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/screens/social/BadUserReportUI.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/people/ChatMessages.h"

namespace Kelvo {
namespace {

struct FriendNoticeTest : ScreenTest {
  FriendNoticeTest() {
    AvatarManager::OnLogIn();
    // Replies with a bare avatar that carries just the requested teamId, which is enough for a
    // notice to show its player.
    server.on<GetAvatarGuild>([](auto& request) {
      auto reply = make<GetAvatarGuild::Result>();
      reply->teamId = request.teamId;
      reply->avatar = make<AvatarGuildSchema>();
      reply->avatar->teamId = request.teamId;
      return reply;
    });
    Ref<Node> top = make<Node>("");
    // The widget built under `top` is a template; the tests work with its copy under the canvas.
    notifier =
        copy(addPlain<SocialMemberNotifier>(*top, "notifier").node(), &canvas.node()).get<SocialMemberNotifier>();
  }
  int flying() const { return int(std::ranges::count_if(notifier->objs(), &SocialMemberNotifier::PooledObj::bUsed)); }
  Live<SocialMemberNotifier> notifier;
  Node& button = create("button", &canvas.node());
};

TEST_F(FriendNoticeTest, PoolGrowsWithTheNumberOfNotices) {
  EXPECT_EQ(notifier->objs().size(), 3u);
  // No frame runs between these calls, so the first three notices still hold their objects when
  // the fourth needs one. The pool then grows from 3 to 6, with 4 in use.
  for (uint64_t id = 1; id <= 4; ++id) {
    auto member = make<SocialMember>();
    member->teamId = id;
    notifier->fireOne(button, member);
  }
  EXPECT_EQ(notifier->objs().size(), 6u);
  EXPECT_EQ(flying(), 4);
  EXPECT_TRUE(wait([&] { return flying() == 0; }));
  // Objects go back to the pool rather than being destroyed, so they must be inactive once their
  // flight is over.
  for (auto& row : notifier->objs()) EXPECT_FALSE(row.obj->active());
}

struct ReportTest : ScreenTest {
  ReportTest() {
    VersionCheckModule::testGame = true;
    // A reference to the field itself, so the assignment below changes what the module sees.
    auto& info = module<VersionCheckModule>().serverstatus->ServerInfo;
    info = make<ServerInfoStatus>();
    info->ErrorReportUrl = inbox.url("report");
    module<ErrorReportModule>();
    setScreenCapture([] {
      Bytes grey;
      grey.resize(8 * 8 * 4);
      return make<Texture>(8, 8, grey);
    });
    team->team->teamName = "Ann";
  }
  ~ReportTest() override {
    VersionCheckModule::testGame = false;
    setScreenCapture(nullptr);
  }
  // Protects `got`, which the server's handler writes while the test may read it. Both are
  // declared before `inbox`, so they are destroyed after it.
  std::mutex guard;
  std::string got;
  TestServer inbox{[this](const std::string& request) {
    std::lock_guard lock(guard);
    got = request;
    return TestServer::Response{TestServer::ok("")};
  }};
};

TEST_F(ReportTest, SendsAScreenshotAndOutlivesTheForm) {
  // Either the name or the id is enough: "Ann" matches with the foreign id 8, and 7 matches with
  // the foreign name "Bea".
  EXPECT_TRUE(BadUserReportUI::IsMyUserInfo("Ann", 8));
  EXPECT_TRUE(BadUserReportUI::IsMyUserInfo("Bea", 7));
  EXPECT_FALSE(BadUserReportUI::IsMyUserInfo("Bea", 8));
  int reported = 0, cancelled = 0;
  auto ask = [&] {
    // The routine runs on ErrorReportModule, not on the form, so it can finish the upload after
    // the form has gone.
    ErrorReportModule::Instance->start(BadUserReportUI::Show("Bea", 8, [&] { ++reported; }, [&] { ++cancelled; }));
    EXPECT_TRUE(wait([] { return find<BadUserReportUI>() && find<BadUserReportUI>()->isActiveAndEnabled(); }));
    frame();
    return find<BadUserReportUI>();
  };
  tap(ask()->btnCancel->node());
  EXPECT_EQ(cancelled, 1);
  auto form = ask();
  tap(form->btnSubmit->node());
  EXPECT_TRUE(form) << "the form must stay open without a reason";
  finishTweens();
  // A single space already counts as a reason.
  form->description->setText(" ");
  tap(form->btnSubmit->node());
  EXPECT_FALSE(form);
  EXPECT_EQ(sent<BadUserReport>()->badUserId, 8u);
  EXPECT_TRUE(wait([&] { return reported == 1; }));
  std::lock_guard lock(guard);
  for (auto* part : {"[BAD USER] Bea", "Ann", "image/jpeg"}) EXPECT_NE(got.find(part), got.npos) << part;
}

TEST_F(ReportTest, ReportsAFailedUpload) {
  // An address where no server is expected to listen, so that the upload fails.
  VersionCheckModule::Instance->serverstatus->ServerInfo->ErrorReportUrl = "http://127.0.0.1:1/";
  int cancelled = 0;
  BadUserReportUI::Show("Ann", 7, "Bea", 8, {}, {}, [&] { ++cancelled; })->description->setText("He shouts");
  frame();
  tap(find<BadUserReportUI>()->btnSubmit->node());
  // The failed upload must end in the last callback, besides showing the toast.
  EXPECT_TRUE(wait([&] { return cancelled == 1; }));
  ASSERT_TRUE(find<Toast>());
  EXPECT_NE(find<Toast>()->tmp_msg->text().view().find("bugreport.failed"), std::string_view::npos);
}

}  // namespace
}  // namespace Kelvo
