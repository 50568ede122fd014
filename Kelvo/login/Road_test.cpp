#include "Kelvo/PlayTest.h"

namespace Kelvo {
namespace {

// All that a new player does before he stands in the world.
TEST_F(PlayTest, AGuestMakesACharacterAndEnters) {
  loadScene("LoginScene");
  press("Btn_Ok");  // there is something to download
  press("Btn_GotoLogin");
  press("Btn_SelectLogin");
  press("Btn_PlatformGuest");
  press("Btn_SelectGameServer");

  press("Clothes/Item_00");
  press("Btn_ShowNamePopup");
  press("Input");
  type("Ann");
  press("Btn_Confirm");
  EXPECT_TRUE(wait([] { return bool(seen("SelectWindow")); }));
  press("Btn_Confirm");
  EXPECT_TRUE(wait([] { return Session::instance->IsReady(); })) << lastLines(80);
  EXPECT_EQ(Session::instance->teamName(), "Ann");
}

}  // namespace
}  // namespace Kelvo
