/*
 * Runs the client against a local TestServer and checks both what is sent and what the callbacks
 * receive. send() issues one request and runs frames until a callback has written a result, which
 * turns the asynchronous call into a plain function for the tests. A test sets the raw HTTP
 * response in answer beforehand, and finds the request as the server saw it in got. The last test
 * needs no server: it signs a player in and compares the token with a known one.
 */
#include "Kelvo/net/WebPlatformClient.h"

#include <chrono>

#include "engine/net/TestServer.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo {
namespace {

struct WebPlatformTest : KelvoTest {
  WebPlatformTest() {
    VersionCheckModule::testGame = true;
    // Members are initialised before this body runs, so the server already has its address.
    module<VersionCheckModule>().testPlatformServer = server.url("");
    module<WebPlatformClient>();
  }
  // The flag is static and would otherwise stay set for later tests.
  ~WebPlatformTest() override { VersionCheckModule::testGame = false; }

  // Returns the result code of the reply, or the reason if there was none.
  std::string send(bool asParam, const WebPlatformRequest& request) {
    // Empty means that no callback has run yet. Both callbacks write at least one character, so
    // the loop below can't miss them.
    std::string result;
    auto onReply = [&](PacketPlatformLogin& reply) { result = std::to_string(reply.resultCode); };
    auto onFailure = [&](const Text& why) { result = "failed: " + why.str(); };
    auto& client = *WebPlatformClient::Instance;
    if (asParam)
      client.PostParam<PacketPlatformLogin>(request, onReply, onFailure);
    else
      client.PostForm<PacketPlatformLogin>(request, onReply, onFailure);
    // This limit is in real time and only keeps a lost reply from hanging the test. The client's
    // own time limit follows the frame time instead.
    for (auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
         result.empty() && std::chrono::steady_clock::now() < end;) {
      frame(secondsPerFrame);
      std::this_thread::yield();
    }
    return result;
  }

  float secondsPerFrame = 0;  // without waiting, so that only a test can exceed the time limit
  // The 7 differs from the field's default of 0, so a result of "7" proves that the reply was
  // really parsed.
  std::string answer = TestServer::ok(R"({"resultCode": 7, "unknown": 1})");
  std::string got;  // last request that the server has received
  TestServer server{[this](const std::string& request) {
    got = request;
    // With an empty answer the flag is false, which GivesUpAServerThatNeverAnswers uses to get no
    // reply at all.
    return TestServer::Response{answer, !answer.empty()};
  }};
};

TEST_F(WebPlatformTest, EscapesFormsTwiceAndUrlsOnce) {
  auto request = WebPlatformRequest::Build(WebPlatformRequest::Url_CouponUse);
  EXPECT_EQ(send(true, request), "7");
  // The search starts after "POST ", which has 5 characters, and so finds the space behind the
  // address. Without parameters there is no "?".
  EXPECT_EQ(got.substr(0, got.find(' ', 5)), "POST /TovakPlatform/Exe/CouponUseVer2");
  request.insertParam("a", "x y");
  request.insertParam("b", "plain-1");
  // The refused value must leave the first one in place, as the next request shows with a=x+y.
  EXPECT_THROW(request.insertParam("a", "2"), Error);
  EXPECT_EQ(send(true, request), "7");
  EXPECT_EQ(got.substr(0, got.find(' ', 5)), "POST /TovakPlatform/Exe/CouponUseVer2?a=x+y&b=plain-1");
  EXPECT_EQ(send(false, request), "7");
  EXPECT_EQ(got.substr(got.find("\r\n\r\n") + 4), "a=x%2By&b=plain-1");
}

TEST_F(WebPlatformTest, ErrorsContainNoPlayerData) {
  auto request = WebPlatformRequest::Build(WebPlatformRequest::Url_AccountCheck);
  // The word travels in the URL, and the second reply contains it too, so it could get into a log
  // line from either side.
  request.insertParam("idToken", "sesame");
  const std::pair<const char*, const char*> cases[] = {
      {"HTTP/1.1 500 Lame\r\nContent-Length: 16\r\n\r\n{\"resultCode\": 0}", "failed: HTTP/1.1 500 Lame"},
      {"HTTP/1.1 200 OK\r\nContent-Length: 13\r\n\r\n{\"otp\":sesame", "failed: the reply can't be read"}};
  for (auto [reply, why] : cases) {
    answer = reply;
    // Drops earlier lines, so that the check below sees only those of this request.
    log.take();
    EXPECT_EQ(send(true, request), why);
    for (auto& line : log.take()) EXPECT_EQ(line.find("sesame"), line.npos) << line;
  }
}

TEST_F(WebPlatformTest, GivesUpAServerThatNeverAnswers) {
  answer = "";
  // Each frame counts as a second, so the client's time limit passes without a real wait.
  secondsPerFrame = 1;
  EXPECT_EQ(send(false, WebPlatformRequest::Build(WebPlatformRequest::Url_AccountCheck)),
            "failed: The request was aborted");
}

TEST_F(WebPlatformTest, SendsAccountDataOnlyToSafeAddresses) {
  auto& address = VersionCheckModule::Instance->testPlatformServer;
  // Searches from the end, since the first colon belongs to "http:".
  auto port = address.str().substr(address.str().rfind(':'));  // of a server that would accept the data
  // In turn: a foreign host, a foreign host whose name begins like the local address, a local
  // address behind a user name, and an address without a scheme.
  for (auto* host :
       {"http://example.com", "http://127.0.0.1.example.com", "http://localhost:1@127.0.0.1", "127.0.0.1"}) {
    address = host + port;
    EXPECT_EQ(send(false, {}), "failed: the platform's address isn't safe") << host;
  }
  EXPECT_EQ(got, "");
}

TEST_F(WebPlatformTest, TokenIdentifiesThePlayer) {
  Data::setShield(loadShieldSettings("data/shields.json"));
  module<LoginModule>();
  EXPECT_EQ(JsonWebToken::getEncodedParamForThai(), "");
  auto account = make<LoginStep::PlatformSvr>();
  account->accountType = 1;
  account->userNid = 12;
  LoginModule::Instance->SetStep(account);
  signIn(34);
  // {"alg":"HS256","typ":"JWT"}, {"account_type":1,"account_id":"","user_nid":"12","character_nid":"34"}, and signed
  EXPECT_EQ(JsonWebToken::getEncodedParamForThai(),
            "eyJhbGciOiJIUzI1NiIsInR5cCI6IkpXVCJ9."
            "eyJhY2NvdW50X3R5cGUiOjEsImFjY291bnRfaWQiOiIiLCJ1c2VyX25pZCI6IjEyIiwiY2hhcmFjdGVyX25pZCI6IjM0In0."
            "10vxpS-M2aHVPCejIT72BC_zUBE18kZbTfj-IfmtRqA");
}

}  // namespace
}  // namespace Kelvo
