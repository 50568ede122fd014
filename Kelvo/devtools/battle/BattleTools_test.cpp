/*
 * Tests the balance data tool, the debug shapes, the grass button and the record of skill targets.
 * The data tests start background work through the tool and spin until it reports that it is done,
 * so they read results only afterwards. The shape tests compare the points of the line renderers
 * with hand-computed corners and let frames pass to see the shapes vanish.
 */
#include <gmock/gmock.h>

#include <thread>

#include "engine/assets/Zip.h"
#include "engine/platform/Files.h"
#include "engine/scene/Scene.h"
#include "engine/view/Renderer.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/devtools/battle/BalanceDataTool.h"
#include "Kelvo/devtools/battle/BattleDebugRenderer.h"
#include "Kelvo/devtools/battle/SkillRange.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/world/field/GrassMesh.h"
#include "KelvoBattleLib/battle/BattleChecks.h"

namespace Kelvo {
namespace {

Bytes bytesOf(std::string_view text) { return Bytes(text.begin(), text.end()); }

// --- design data

struct BalanceDataTest : KelvoTest {
  // Encryption takes its key from the build setting, so each test installs one. The destructor
  // takes it away again, because the instance is shared by the whole process.
  BalanceDataTest() {
    auto settings = make<KelvoBuildSetting>();
    settings->balanceDataKey = Text("tR4k9LwB");
    KelvoBuildSetting::setInstance(settings);
  }
  ~BalanceDataTest() override { KelvoBuildSetting::setInstance(nullptr); }
  // Takes the query as a member pointer, so that the same loop serves both updating and
  // decrypting. It has no time limit.
  static void waitFor(bool (BalanceDataTool::*runs)() const) {
    while ((BalanceDataTool::instance().*runs)()) std::this_thread::yield();
  }
  BalanceDataTool& tool = BalanceDataTool::instance();
};

TEST_F(BalanceDataTest, DecryptsWhatWasEncrypted) {
  constexpr int behind = 10'000;
  // Everything after the plain text has to be zero, so padding left over from decryption would
  // fail the test.
  auto isPlain = [](const Bytes& read, const Bytes& plain) {
    for (int i = 0; i < read.size(); ++i)
      if (read[i] != (i < plain.size() ? plain[i] : 0)) return false;
    return true;
  };
  // The sizes lie on both sides of the 8-byte block. A full block still gets padding: 7 bytes
  // become 8, but 8 become 16, and 0 become 8.
  for (int size : {0, 7, 8, 100, 2'048'001}) {
    Bytes plain = empty;
    for (int i = 0; i < size; ++i) plain.add(uint8_t(i * 7 + 1));
    auto cipher = BalanceDataTool::encrypt(plain);
    EXPECT_EQ(cipher.size(), (size / 8 + 1) * 8);
    auto read = BalanceDataTool::decrypt(cipher);
    // The result is longer than the text: it has the size of the cipher plus 10,000 zero bytes.
    EXPECT_EQ(read.size(), cipher.size() + behind);
    EXPECT_TRUE(isPlain(read, plain)) << size;
  }
  auto damaged = BalanceDataTool::encrypt(bytesOf("0123456789abcdefgh"));
  // The 18 characters fill three blocks of 8. Byte 20 lies in the third, so the first 16
  // characters survive and the rest reads as zeros.
  damaged[20] ^= 1;
  EXPECT_TRUE(isPlain(BalanceDataTool::decrypt(damaged), bytesOf("0123456789abcdef")));
  // Five bytes are no whole block, so nothing is decrypted and the result is 10,005 zeros.
  EXPECT_TRUE(isPlain(BalanceDataTool::decrypt(bytesOf("short")), empty));
  EXPECT_EQ(BalanceDataTool::decrypt(bytesOf("short")).size(), behind + 5);
  EXPECT_TRUE(BalanceDataTool::decrypt(nullptr).isAbsent());
  // Without a build setting there is no key, and the result is absent rather than empty.
  KelvoBuildSetting::setInstance(nullptr);
  EXPECT_TRUE(BalanceDataTool::encrypt(bytesOf("a")).isAbsent());
}

TEST_F(BalanceDataTest, ArchiveReplacesThePreviousFiles) {
  auto folder = tool.extractPath();
  files::write(folder + "/old.csv", std::string_view("old"));
  // Bytes that are no archive must leave an error and the old files untouched.
  BalanceDataTool::updateBalanceData(bytesOf("no archive"));
  waitFor(&BalanceDataTool::isUpdating);
  EXPECT_FALSE(tool.updateError().isEmpty());
  EXPECT_EQ(files::readText(folder + "/old.csv"), "old");

  ZipWriter zip;
  zip.add("a.csv", bytesOf("first"));
  zip.add("b.csv", bytesOf("second"));
  zip.add("deep/c.csv", bytesOf("third"));
  BalanceDataTool::updateBalanceData(zip.finish());
  waitFor(&BalanceDataTool::isUpdating);
  EXPECT_EQ(tool.updateError(), "");
  EXPECT_EQ(tool.updateProgress(), 1);
  // The folder is replaced, not merged: old.csv is gone, and the file in the subfolder is listed
  // with its path.
  EXPECT_EQ(files::list(folder, true), (List<Text>{"a.csv", "b.csv", "deep/c.csv"}));
  EXPECT_EQ(files::readText(folder + "/deep/c.csv"), "third");

  auto data = make<RawBalanceData>();
  for (auto* name : {"a.csv", "b.csv"}) data->files.set(name, files::read(folder + '/' + name));
  tool.decryptBalanceData(data);
  waitFor(&BalanceDataTool::isDecrypting);
  EXPECT_EQ(tool.decryptError(), "");
  EXPECT_EQ(tool.decryptStep(), 1);
  // Reads the bytes as a C string, which relies on a zero directly after the text.
  EXPECT_EQ(std::string(reinterpret_cast<const char*>(data->files["b.csv"].begin())), "second");
}

// --- debug shapes

TEST_F(KelvoTest, ShapesAreDrawnForThreeSeconds) {
  auto points = [](auto& primitive) { return primitive.node().template get<LineRenderer>()->points; };
  auto& circle = BattleDebugPrimitive::CreateCircle(10, 20, 5);
  auto ring = points(circle);
  ASSERT_EQ(ring.size(), 21);
  EXPECT_EQ(ring[0], ring[20]);
  // The first corner lies at 18 degrees, or 0.31416 radians. Corner 4 lies at 5 * 18 = 90 degrees,
  // which is straight along x.
  EXPECT_NEAR(ring[0].x, 10 + 5 * std::sin(0.31416f), 0.001f);
  EXPECT_NEAR(ring[4].x, 15, 0.001f);
  EXPECT_NEAR(ring[4].z, 20, 0.001f);
  // Only the first box is shifted. The second doesn't ask for it, the third is narrower than 40,
  // and the last is higher than wide.
  struct {
    float width, height;
    bool align;
    float left, right;
  } boxes[] = {{80, 10, true, -20, 60}, {80, 10, false, -40, 40}, {30, 10, true, -15, 15}, {80, 90, true, -40, 40}};
  for (auto& box : boxes) {
    auto corners = points(BattleDebugPrimitive::CreateBox(0, 0, box.width, box.height, 0, false, box.align));
    EXPECT_EQ(corners[0], (Vector3{box.left, 0.1f, -box.height / 2}));
    EXPECT_EQ(corners[2], (Vector3{box.right, 0.1f, box.height / 2}));
    EXPECT_EQ(corners[4], corners[0]);
  }
  // A centre of (1, 2, 3) and a size of (4, 2, 8) give x from -1 to 3 and y from 1 to 3, all at
  // the central z of 3.
  auto sides = points(BattleDebugPrimitive::CreateBounds({{1, 2, 3}, {4, 2, 8}}, {}));
  EXPECT_EQ(sides, (List<Vector3>{{-1, 1, 3}, {-1, 3, 3}, {3, 3, 3}, {3, 1, 3}, {-1, 1, 3}}));
  auto& renderer = BattleDebugRenderer::instance();
  renderer.DrawLine({}, {1, 0, 0});
  EXPECT_EQ(&BattleDebugRenderer::instance(), &renderer);
  frame(0.1f);
  // The frames add up to 2.9 seconds here, just short of the three, and the next one passes them.
  frame(2.8f);
  EXPECT_TRUE(findNode("Circle"));
  frame(0.2f);
  EXPECT_FALSE(findNode("Circle"));
  EXPECT_FALSE(findNode("Line"));
}

TEST_F(KelvoTest, GrassButtonTogglesEachBlock) {
  auto& grass = create("ui").add<TestGrassUI>();
  log.take();
  grass.ToggleGrass();
  EXPECT_TRUE(log.take().empty());
  // A block without a renderer must be skipped without disturbing the others.
  create("bare").add<GrassMeshComponent>();
  auto& block = create("block");
  block.add<GrassMeshComponent>();
  auto& renderer = block.add<MeshRenderer>();
  for (bool shown : {false, true}) {
    grass.ToggleGrass();
    EXPECT_EQ(renderer.enabled(), shown);
    EXPECT_EQ(log.take(), std::vector<std::string>{"ToggleGrass"});
  }
}

struct SkillRangeTest : KelvoTest {
  WithBattle battle;
};

TEST_F(SkillRangeTest, KeepsTheLastTargetsWhileTheirUnitsExist) {
  auto& hero = battle.add("Crusader");
  auto &wolf = battle.add("Wolf", 1, {3, 0, 0}), &other = battle.add("Wolf", 1, {4, 0, 0});
  auto& recorder = TestSkillRangeDisplayer::Create(*battle.world, create("root"));
  auto skill = make<Skill>(hero, Ref<const SkillData>(make<SkillData>()));
  // Raises the event directly, so no skill has to run.
  auto choose = [&](int timing, const List<Ref<Monster>>& targets) {
    battle.world->events.onGetSkillTargetMobs(hero, *skill, SkillTarget(&wolf), timing, targets);
  };
  choose(0, {&wolf});
  choose(1, {&wolf, &other});
  // The second call pushes out the first, as the record holds a single entry.
  ASSERT_EQ(recorder.histories().size(), 1);
  EXPECT_EQ(recorder.histories()[0].timingNum, 1);
  EXPECT_EQ(recorder.histories()[0].targetMobs.size(), 2);
  // A removed target disappears from the entry, while a removed user takes the whole entry with
  // it.
  battle.world->removeEntity(wolf.getUid());
  EXPECT_EQ(recorder.histories()[0].targetMobs.size(), 1);
  battle.world->removeEntity(hero.getUid());
  EXPECT_TRUE(recorder.histories().isEmpty());
}

}  // namespace
}  // namespace Kelvo
