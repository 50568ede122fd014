#include "Kelvo/battle/modes/FieldBattleSceneParam.h"

#include "Kelvo/core/ContentsLockManager.h"
#include "Kelvo/core/UnifiedSceneBase.h"
#include "Kelvo/net/ScriptedServer.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"

namespace Kelvo {
namespace {

using Ways = FieldBattleSceneParam;

struct FieldTravelTest : ServerTest {
  void close(const char* fieldId) {
    auto info = make<ContentsLockInfoScheme>();
    info->contentLockType = ContentLockType::Map;
    info->lockSubInfo = fieldId;
    info->lockType = ContentsLockInfoScheme::LockType::Lock;
    module<ContentsLockManager>().updateLockInfo(info);
  }
  std::string asked() {
    auto request = sent<WarpToField>();
    if (!request) return "nothing";
    return format("{0} {1}{2}{3}", request->fieldId, request->portalId, request->questWarp ? " quest" : "",
                  request->useWarpPoint ? " paid" : "");
  }
};

TEST_F(FieldTravelTest, EveryWayAsksTheServer) {
  int arrived = 0;
  auto count = [&] { ++arrived; };
  EXPECT_TRUE(Ways::GoBackToField(count));
  EXPECT_EQ(asked(), " ");
  EXPECT_TRUE(Ways::GoToBattle("lake", true, "pier", count));
  EXPECT_EQ(asked(), "lake pier paid");
  EXPECT_TRUE(Ways::WarpToBattle("lake", false, "smith", count));
  EXPECT_EQ(asked(), "lake smith quest");
  EXPECT_TRUE(Ways::GoToLocalWarp("lake", "pier", count));
  EXPECT_EQ(sent<WarpToPortal>()->portalId, "pier");
  EXPECT_EQ(arrived, 0);
  UnifiedSceneManager::postLoadCallback();
  EXPECT_EQ(arrived, 1);
  UnifiedSceneManager::postLoadCallback = {};
}

TEST_F(FieldTravelTest, AClosedFieldIsLeftAloneOrReplacedByATown) {
  close("lake");
  auto town = ContentsLockManager::Instance->getSafeField("lake");
  EXPECT_FALSE(Ways::GoToBattle("lake", false, {}, {}));
  EXPECT_FALSE(Ways::GoToLocalWarp("lake", "pier", {}));
  EXPECT_TRUE(Ways::WarpToBattle("lake", false, "smith", {}));
  EXPECT_EQ(asked(), format("{0} smith quest", town));
}

TEST_F(FieldTravelTest, ARefusalIsToldToWhoAsked) {
  server.on<WarpToField>([](const WarpToField& request) -> Ref<NetMsgResult> {
    auto error = make<KelvoBattleLib::ServerError>();
    error->reqPacketIdx = request.packetIdx;
    return error;
  });
  bool refused = false;
  EXPECT_TRUE(Ways::GoToBattle("lake", false, {}, {}, [&] { refused = true; }));
  EXPECT_TRUE(wait([&] { return refused; }));
}

}  // namespace
}  // namespace Kelvo
