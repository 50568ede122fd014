/*
 * Tests what a click checker answers, which toast a refused click shows, and when a web link
 * offers its button. refusal() treats a checker as a click would, with Check() first and
 * OnFailed() only after a refusal, and reduces the outcome to one text. The tests compare it with
 * missing(), which builds the expected toast from the string table.
 */
#include "Kelvo/ui/controls/ButtonChecker.h"

#include "engine/platform/TestDevice.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/controls/WebLinkAction.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"

namespace Kelvo {
namespace {

struct ButtonCheckerTest : KelvoTest {
  ButtonCheckerTest() {
    module<AssetLoader>();
    withTexts();
  }
  // Ends the session that a test may have signed in to, since the next test may expect to start
  // signed out.
  ~ButtonCheckerTest() override { Session::release(); }

  // Returns "counts" if the checker allows a click, else the text of its toast, or none without a toast.
  static Text refusal(ButtonHandler::IChecker&& checker) {
    if (checker.Check()) return "counts";
    // Hides the toast of an earlier call; otherwise a refusal without a toast would return the old
    // text.
    if (auto before = findNode("Toast")) before->setActive(false);
    checker.OnFailed();
    auto toast = findNode("Toast");
    return toast && toast->active() ? toast->get<Toast>()->tmp_msg->text() : Text();
  }
  static Text missing(const char* key, const Text& name = {}) {
    auto text = LocalStringMgr::getString("toasts", key);
    return name.isAbsent() ? text : Text(format(text, name));
  }
  const ItemType wood = ItemType(7), stone = ItemType(8);
};

TEST_F(ButtonCheckerTest, RefusedClickOffersTheShopOrShowsAToast) {
  bool taken = true;
  // Returning true means that the shop took the click, which suppresses the toast; false lets the
  // toast appear.
  auto shop = [&] { return taken; };
  EXPECT_EQ(refusal(ButtonChecker(true)), "counts");
  EXPECT_EQ(refusal(ButtonChecker(false)), nullptr);
  EXPECT_EQ(refusal(ButtonChecker(false, Toast::Key("why"), shop)), nullptr);
  taken = false;
  EXPECT_EQ(refusal(ButtonChecker(false, Toast::Key("why"), shop)), missing("why"));
}

TEST_F(ButtonCheckerTest, ChecksWhatTheCharacterHas) {
  StorePriceInfo inWood(RewardType::Material, 2, {wood}), inGold(RewardType::Gold, 5), cash(RewardType::Cash, 5);
  EXPECT_EQ(refusal(ButtonChecker(inGold, 1)), nullptr);  // not signed in
  auto team = signIn();
  team->inventory = make<Inventory>(1);
  // With 4 wood, a requirement of 4 passes and 5 fails. At 2 wood each, buying inWood twice costs
  // 4 and passes, while three times costs 6 and fails.
  team->inventory->stackables.add(make<MaterialSchema>(1, wood, 4));
  auto noWood = missing("insufficientmaterial_automsg", ItemDescTool::BuildName(wood, true, false));
  auto noGold = missing("insufficientpoint_automsg", StoreDescTool::BuildPointName(RewardType::Gold));
  // The checkers look at the team while this array is built, so the inventory has to be filled
  // before. No gold was added, so 1 gold is refused but 0 passes. The cash price passes although
  // no cash was set up.
  const std::pair<ButtonChecker, Text> cases[] = {
      {{wood, 4, {}}, "counts"},
      {{wood, 5, {}}, noWood},
      {{wood, 5, Toast::Key("own"), {}}, missing("own")},
      {{List<ItemType>{stone, wood}, 4, {}}, "counts"},
      {{List<ItemType>{wood, stone}, 5, {}}, noWood},
      {{List<ItemType>(empty), 0, [] { return false; }}, nullptr},
      {{RewardType::Gold, 1, {}}, noGold},
      {{RewardType::Gold, 0, {}}, "counts"},
      {{inWood, 2}, "counts"},
      {{inWood, 3}, missing("InsufficientMaterial")},
      {{inGold, 1}, noGold},
      {{cash, 1}, "counts"},
  };
  // Copies the checker, because refusal() takes an rvalue and the array is const.
  for (auto& [checker, expected] : cases) EXPECT_EQ(refusal(ButtonChecker(checker)), expected);
}

TEST_F(ButtonCheckerTest, WebLinkNeedsItsBuildStagePeriodAndLevel) {
  TimeUtil::TestTickProvider clock;
  auto now = TimeUtil::GetCurrentUSec();
  auto phone = make<TestDevice>();
  setDevice(phone);
  struct Case {
    List<BuildStage> stages;
    USec start, end;
    bool checkLevel, offered;
  };
  auto here = KelvoBuildSetting::currentSetting().buildStage;
  // In order: no limits, another build stage, a period that has not begun, a period that is
  // running, and a level check with nobody signed in. A start and end of 0 mean no limit in time.
  for (auto& [stages, start, end, checkLevel, offered] : {Case{{here}, 0, 0, false, true},
                                                          {{BuildStage::STAGE9}, 0, 0, false, false},
                                                          {{here}, now + 9, now + 99, false, false},
                                                          {{here}, now - 9, now + 99, false, true},
                                                          {{here}, 0, 0, true, false}}) {
    auto& node = create("link");
    // Keeps the node inactive until the fields are set, so that the component doesn't start with
    // their defaults.
    node.setActive(false);
    auto& link = node.add<WebLinkAction>();
    link.ApplyBuildStages = stages;
    link.startUSec = start;
    link.endUSec = end;
    link.useCheckLevel = checkLevel;
    link.linkUrl = "https://example.org/news";
    link.linkBtn = create("button");
    node.setActive(true);
    EXPECT_EQ(link.linkBtn->active(), offered);
    if (offered) link.linkBtn->get<Button>()->onClick.raise();
  }
  // Two of the five cases offer the button, and each click opens the link once.
  EXPECT_EQ(phone->opened, (List<Text>{"https://example.org/news", "https://example.org/news"}));
  // Replaces the test device, which would otherwise stay in use after this test.
  setDevice(make<Device>());
}

}  // namespace
}  // namespace Kelvo
