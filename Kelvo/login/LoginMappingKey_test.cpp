/*
 * Plays the entry of a transfer key against a local server, first with a refusal and then with a
 * success, and checks when the pop-up may be closed.
 */
#include "Kelvo/login/LoginMappingKey.h"

#include "engine/net/TestServer.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/windows/Layer.h"

namespace Kelvo {

TEST_F(ServerTest, RefusedTransferCodeCanBeCorrectedOrDropped) {
  // Atomic, since the server may answer on another thread while the test changes the code.
  std::atomic<int> resultCode = 3;
  TestServer service([&](auto&) {
    return TestServer::Response{TestServer::ok("{\"resultCode\": " + std::to_string(resultCode) + "}")};
  });
  VersionCheckModule::testGame = true;
  module<VersionCheckModule>().testPlatformServer = service.url("");
  module<WebPlatformClient>();
  // requestOf() reads the account from this step.
  module<LoginModule>().SetStep(make<LoginStep::PlatformSvr>());
  module<AssetLoader>();
  // There is no text for "resultCode3", so the refusal must show the general message.
  withTexts({{"errormsgs", "unknownerror", "Something went wrong."}});

  LoginMappingKeyLinkPopUp::Show();
  auto popUp = LoginMappingKeyLinkPopUp::instance;
  frame();
  popUp->input_mappingKey->onEnd.raise("ab-äcde");
  // The ä takes two bytes in UTF-8 but counts as one letter of its group.
  EXPECT_EQ(popUp->input_mappingKey->text(), "abäc-de");
  popUp->Btn_Confirm->node().get<ButtonHandler>()->onClick();
  // Acts like the back key while the request is pending, when Btn_Close is disabled.
  Layer::closeTop();
  frame();
  ASSERT_TRUE(popUp) << "must stay open until the reply";
  EXPECT_TRUE(wait([&] { return !popUp->errorMsg->text().isEmpty(); }));
  EXPECT_EQ(popUp->errorMsg->text(), "Something went wrong.");
  Layer::closeTop();
  frame();
  EXPECT_FALSE(popUp);

  // The server now accepts the key, and a newly loaded pop-up starts without the old error.
  resultCode = 0;
  LoginMappingKeyLinkPopUp::Show();
  popUp = LoginMappingKeyLinkPopUp::instance;
  frame();
  popUp->input_mappingKey->onEnd.raise("abcd");
  popUp->Btn_Confirm->node().get<ButtonHandler>()->onClick();
  EXPECT_TRUE(wait([&] { return popUp->Btn_Restart->node().active(); }));
  Layer::closeTop();
  frame();
  EXPECT_TRUE(popUp) << "the new account is only used after a restart";
}

}  // namespace Kelvo
