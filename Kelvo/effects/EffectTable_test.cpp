/*
 * Checks how EffectTable finds, preloads and stores its entries, using a small archive with good,
 * broken and nameless effects. Two further tests go through the built-in archive instead: one
 * checks that the assets named by its effects exist, the other that skills have the effects they
 * need. The last test writes a path table to bytes and reads it back.
 */
#include "Kelvo/effects/EffectTable.h"

#include <gmock/gmock.h>

#include "host/World.h"
#include "Kelvo/effects/EffectsTest.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace Kelvo {
namespace {

struct EffectTableTest : EffectsTest {
  EffectTableTest() {
    // Burn#1 is listed before Burn#0 on purpose, so that the tests can tell the order of the files
    // from the order of the keys.
    withEffects({{"effectdata/a",
                  {{"assets/data/effectdata/a/Burn#1.effect", R"({"delay": 1, "cameraShakes": [{"time": 2}]})"},
                   {"assets/data/effectdata/a/Burn#0.effect", R"({"delay": 2, "lineEffectData": {"eff2": "a/b"}})"},
                   {"assets/data/effectdata/a/bad#0.effect", "{"},
                   {"assets/data/effectdata/a/nameless.effect", R"({"delay": 3})"}}}});
  }
  EffectTable& table = *EffectTable::instance;
};

TEST_F(EffectTableTest, FindsEffectsByPathAndKey) {
  EXPECT_EQ(table.findEffectData({"effectdata/a", "Burn", "0"})->delay, 2);
  // The count of opened bundles after the folder has been loaded; it must not grow with the next
  // request.
  int loaded = bundles.loaded;
  auto first = table.findEffectData({"effectdata/a", "Burn", "1"});
  EXPECT_EQ(first->cameraShakes[0].time, 2);
  EXPECT_EQ(bundles.loaded, loaded);  // the whole folder was loaded with the first effect
  auto& all = *table.findAllEffectData({"effectdata/a", "Burn"});
  ASSERT_EQ(all.size(), 2);
  EXPECT_EQ(all[0], first);
  EXPECT_TRUE(all[1]->lineEffectData);
  EXPECT_EQ(table.findAllEffectData({"effectdata/a", ""})->size(), 1);  // an effect without a key has no path, either

  // In turn: a key path in the wrong case, an unknown key, an unknown folder, a file that can't be
  // parsed, and an empty id.
  for (auto& id : {EffectId("effectdata/a", "burn", "0"), EffectId("effectdata/a", "Burn", "2"),
                   EffectId("effectdata/b", "Burn", "0"), EffectId("effectdata/a", "bad", "0"), EffectId()})
    EXPECT_FALSE(table.findEffectData(id));
  EXPECT_FALSE(table.findAllEffectData({"effectdata/a", "bad"}));
}

TEST_F(EffectTableTest, PreloadsOverSeveralFrames) {
  struct Host : Component {};
  auto& host = create("host").add<Host>();
  auto loading = host.start(table.reserveAsync("effectdata/a"));
  // Loads the whole folder at once while the routine is still waiting, so two lists of the same
  // effects compete.
  auto found = table.findEffectData({"effectdata/a", "Burn", "0"});  // needed before the preload has finished
  using Clock = std::chrono::steady_clock;
  // Limited by real time and not by a number of frames, because the loads may finish on another
  // thread.
  for (auto end = Clock::now() + std::chrono::seconds(60); !loading->done() && Clock::now() < end;) {
    std::this_thread::yield();
    frame();
  }
  EXPECT_TRUE(loading->done());
  // The same object as before: the finished preload must not replace data that is already in use.
  EXPECT_EQ(table.findEffectData({"effectdata/a", "Burn", "0"}), found);
}

TEST_F(EffectTableTest, SmallWorldHasAllAssetsOfItsEffects) {
  auto& files = Archive::builtIn();
  auto names = files.names();
  int effects = 0;
  for (auto& name : names) {
    if (!name.view().ends_with(".effect")) continue;
    ++effects;
    auto data = files.load<EffectData>(name);
    ASSERT_TRUE(data) << name.view();
    EXPECT_TRUE(data->eff.isEmpty() || files.load<Node>("assets/data/" + data->eff.path())) << name.view();
    for (auto& unit : data->sounds) EXPECT_TRUE(names.contains("assets/data/" + unit.sound.path())) << name.view();
    for (auto& voice : data->voices) EXPECT_TRUE(names.contains("assets/data/" + voice.path())) << name.view();
  }
  // Without any effects, the loop above would pass without having checked anything.
  EXPECT_GT(effects, 0);
  EXPECT_THAT(log.take(), testing::Not(testing::Contains(testing::HasSubstr("missing asset"))));
}

TEST_F(EffectTableTest, SmallWorldHasEffectsForItsSkillsAndStates) {
  host::loadWorld("build/world", "data/shields.json");
  auto names = Archive::builtIn().names();
  // For example, folder "effectdata/a", path "Burn" and key "0" give
  // "assets/data/effectdata/a/Burn#0.effect".
  auto has = [&](const EffectId& effect) {
    return names.contains(
        format("assets/data/{0}/{1}#{2}.effect", effect.folder->bundlename, effect.folder->path, effect.key));
  };
  for (auto [key, skill] : Data::table<SkillTable>()->GetAll())
    for (auto* oper : {&skill->oper0, &skill->oper1, &skill->operSelf}) {
      if (!*oper) continue;
      auto folder = skill->getEffPath(**oper);
      auto name = format("{0}/{1}", folder->bundlename, folder->path);
      if ((*oper)->damageOp || (*oper)->healOp) EXPECT_TRUE(has({folder, "hit"})) << name;
      // A state may have an effect of its own in the skill's folder or share the general one for
      // its type.
      if (auto& state = (*oper)->abnormalStateOp)
        EXPECT_TRUE(has({folder, "state"}) || has(EffectId::createState(state->abnormalStateType2))) << name;
    }
  Data::use(nullptr);
}

TEST(EffectPathTable, IsStored) {
  LogLines log;
  EffectPathTable table;
  table.Add("effectdata/a", "one");
  table.Add("effectdata/a", "two");
  table.Add("effectdata/b", "three");
  auto file = DataSet::saveBinary(table, false);
  auto read = DataSet::loadBinary(file, EffectPathTableLoader(), false).as<EffectPathTable>();
  EXPECT_EQ(read->pathTable, table.pathTable);
  file[4] = 200;  // more folders than the file contains
  EXPECT_FALSE(DataSet::loadBinary(file, EffectPathTableLoader(), false));
  log.take();
}

}  // namespace
}  // namespace Kelvo
