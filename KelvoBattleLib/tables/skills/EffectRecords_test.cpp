/*
 * Checks how effect paths and ids are built from states, shields, skills and names, and how three
 * optional records behave in the cells of a table row. That row is read and written again, so the
 * text that comes out shows which defaults are filled in and which cells are dropped.
 */
#include "KelvoBattleLib/tables/skills/EffectRecords.h"

#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

TEST(EffectPath, NamesFolders) {
  RaceType crusader("Crusader");
  // 77 has no name, so its digits become the folder. Names from an enum are lower-cased, while a
  // custom name keeps its capitals: Stun gives stun in one case and Stun in the other.
  const struct {
    Ref<EffectPath> path;
    std::string_view bundlename, folder;
  } cases[] = {
      {EffectPath::createState(MonsterStateType::Stun), "effectdata/_state", "stun"},
      {EffectPath::createState(MonsterStateType(77)), "effectdata/_state", "77"},
      {EffectPath::createStateCustom("Stun"), "effectdata/_state", "Stun"},
      {EffectPath::createShield(ShieldType::All), "effectdata/_shield", "all"},
      {EffectPath::createShieldHit(ShieldType::Magic), "effectdata/_shield", "magic_hit"},
      {EffectPath::createDot(AttributeType::Fire), "effectdata/_dot", "fire"},
      {EffectPath::createProjectile("Arrow01"), "effectdata/_projectile", "Arrow01"},
      {EffectPath::createEtc("LevelUp"), "effectdata/_etc", "LevelUp"},
      {EffectPath::createItemSkill(7), "effectdata/_itemskill", "7"},
      {EffectPath::createSkill(crusader, 3, "Self"), "effectdata/crusader", "skill3_Self"},
      {EffectPath::createSeq(crusader, "Run"), "effectdata/crusader", "seq_Run"},
      {EffectPath::createAlive(crusader), "effectdata/crusader", "alive"},
  };
  for (auto& c : cases) {
    EXPECT_EQ(c.path->bundlename, c.bundlename);
    EXPECT_EQ(c.path->path, c.folder);
  }
  // The bundle directory is lower-cased, but Arrow01 keeps its capital.
  EXPECT_EQ(EffectId("effectdata/_Projectile", "Arrow01", "hit").toAbsPath(),
            "Assets/Data/effectdata/_projectile/Arrow01#hit.asset");
  EXPECT_THROW(EffectPath::toBundleDir("effects"), Error);
}

TEST(EffectId, IsValidOnlyWithAllItsParts) {
  auto stun = EffectId::createState(MonsterStateType::Stun);
  EXPECT_EQ(stun, EffectId("effectdata/_state", "stun", "0"));
  EXPECT_EQ(stun.folder, EffectId::createState(MonsterStateType::Stun).folder);
  EXPECT_FALSE(stun == EffectId::createState(MonsterStateType::Sleep));
  // An empty part counts as present; a null part makes the id invalid.
  EXPECT_TRUE(EffectId("a", "", ""));
  for (auto& id : {EffectId(), EffectId("a", nullptr, "0"), EffectId(nullptr, "b", "0"), EffectId("a", "b", nullptr)})
    EXPECT_FALSE(id);
}

struct Row : CSVTableData {
  int id = 0;
  Ref<CameraShake> shake;
  Ref<EffectDataOld> effect;
  Ref<CameraEffectData> camera;
  FIELDS(id, shake, effect, camera)
};
RECORDS(Row)

TEST(EffectRecords, RoundTripInTableCells) {
  // The first cell of each record decides whether it exists: in row 1 these are cells 2, 6 and 18,
  // and the filled cells after them are ignored. In row 2, the incomplete vector 1;2 becomes
  // 0;0;0, the empty one after it 1;1;1, and the repeated ground flag is written once.
  auto rows = readLines<Row>(
      "1,,3,3,1;2,,9,9,9,9,x,,,,ground,5,6,\n"
      "2,1,,,,Eff/a,0.5,,,,hand,1;2;3,1;2,,ground;shouldBeDestroyed;Ground,,,Camera002\n");
  EXPECT_EQ(writeRows(rows, ""),
            "\n1,,,,,,,,,,,,,,,,,\n"
            "2,1,0,0,,Eff/a.template,0.5,0,0,0,hand,1;2;3,0;0;0,1;1;1,ground;shouldBeDestroyed,0,10,Camera002\n");
  EXPECT_FALSE(rows[0]->shake || rows[0]->effect || rows[0]->camera);
  EXPECT_TRUE(rows[1]->shake->timings.isAbsent());
  EXPECT_TRUE(rows[1]->effect->isLoop());
}

}  // namespace
}  // namespace KelvoBattleLib
