/*
 * Checks unit ids and the loading of the tables around units: kinds, models, states, sequences and
 * facial animations. Tests pass loadTable short raw rows together with the same rows written in
 * full, where defaults are filled in and unusable entries are gone. They then query the loaded
 * table for what the row text can't show, such as hero numbers, inherited ids and linked models.
 */
#include "KelvoBattleLib/tables/units/ChrTable.h"

#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/presentation/FacialAniTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"

namespace KelvoBattleLib {
namespace {

TEST(RaceType, IsACaseSensitiveNameOrEmpty) {
  EXPECT_EQ(RaceType("Crusader"), RaceType(std::string("Crusader")));
  EXPECT_FALSE(RaceType("Crusader") == RaceType("crusader"));
  EXPECT_EQ(RaceType(""), RaceType());
  EXPECT_EQ(RaceType("Crusader").rtype(), "Crusader");
  // The base ends at the first @, so a name with two suffixes leads to Wolf and not to Wolf@ice.
  EXPECT_EQ(RaceType("Wolf@ice@big").base(), RaceType("Wolf"));
  EXPECT_TRUE(RaceType("Wolf").base().isAbsent());
  EXPECT_TRUE(RaceType("random").isRandom());
  EXPECT_FALSE(RaceType("Random").isRandom());
  EXPECT_EQ(GetHeroFlag(RaceType("Saint")), 512);
  EXPECT_EQ(GetHeroFlag(RaceType("Wolf")), 0);
  EXPECT_EQ(GetHeroFlag(RaceType()), 0);
  EXPECT_THROW(RaceType(std::string(1000, 'x')), Error);  // limited, since clients and servers may send any name
}

// The full form of the rows in the next test. An empty sight cell becomes 0 here, not the 5 that a
// default ChrData holds, because the column has its own default.
const std::string heroes =
    "Saint,TRUE,Saint,,,,a;b,Human,7,0,TRUE,1.5,0,0.5,Ice,MaxHp,5,,,,,0,2\n"
    "Wolf@ice,FALSE,None,None,,Bear,,None,0,0,FALSE,0,0,0,None,,,,,,,0,0\n"
    "Archer,TRUE,None,,,,,None,0,0,FALSE,0,0,0,None,Strength,1,MaxMp,2,,,0,0\n";

// The row without an id is dropped and uses up no number, which is why Archer is 2 and not 3. Gaps
// inside lists close up: a;;b becomes a;b, and Archer's MaxMp moves to the second place.
TEST(ChrTable, NumbersHeroesAndCompletesVariants) {
  auto table = loadTable<ChrTable>(
      "Saint,true,saint,,,,a;;b,Human,7,,TRUE,1.5,,0.5,Ice,,3,MaxHp,5,,,,2\n"
      ",true,Archer\n"
      "Wolf@ice,,,None,,Bear\n"
      "Archer,TRUE,,,,,,,,,,,,,,Strength,1,,,MaxMp,2\n",
      heroes);
  RaceType saint("Saint"), archer("Archer"), wolf("Wolf"), ice("Wolf@ice");
  EXPECT_EQ(table->heroDatas, (List<RaceType>{saint, archer}));
  EXPECT_EQ(table->Get(archer)->heroIdx, 2);
  EXPECT_EQ(table->Get(archer)->GetSeqId(), archer);
  // Wolf@ice leaves only skillId empty, so Wolf is filled in there, while Bear and the explicit
  // None survive.
  EXPECT_EQ(table->Get(ice)->GetSkillId(), wolf);
  EXPECT_EQ(table->Get(ice)->GetModelId(), RaceType("Bear"));
  EXPECT_TRUE(table->Get(ice)->GetSeqId().isAbsent());
  EXPECT_FALSE(table->Get(RaceType()));

  auto again = loadTable<ChrTable>(heroes, heroes);
  EXPECT_EQ(toBytes(*again), toBytes(*table));  // loading again doesn't change the numbers
}

// FindModels is called directly with the models of this test. Saint has different files for body
// and animations; Wolf has only a body, which then serves as the animation file with an empty
// mesh.
TEST(ChrTable, FindsModels) {
  auto models = loadTable<ChrModelTable>(
      "Wolf,,Monster/Wolf/Wolf,,,,true,,,,,,,bone,,Monster/Wolf/Tail,,,,,,,,,,,,,,,3,,,,1;2\n"
      "Saint,happy,characters/s/a,characters/s/b,,,,Characters/s/Head,,,,,,,Weapon,Weapon/a/Sword,0,true,1;2;3,,,1,2,"
      "Bip01,1,SwordTH,TRUE,,,,3;5,2,,,2;2;2,\n",
      "Wolf,,Monster/Wolf/Wolf.template,,,,TRUE,,,,,,,,,,,,,,,0,0,,0,None,FALSE,,,,3;3,0,,0;2;0,1;1;1,0;0;0\n"
      "Saint,happy,characters/s/a.template,characters/s/b.template,,,FALSE,Characters/s/Head.template,,,,,,,Weapon,"
      "Weapon/a/Sword.template,,TRUE,1;2;3,0;0;0,1;1;1,1,2,Bip01,1,SwordTH,TRUE,,,,3;5,2,,0;2;0,2;2;2,0;0;0\n");
  auto table = loadTable<ChrTable>(heroes, heroes);
  table->FindModels(*models);
  auto& saint = table->Get(RaceType("Saint"))->model();
  EXPECT_EQ(saint.hudHeight, 2);
  EXPECT_TRUE(saint.defaultmeshes->hasMeshs());
  EXPECT_EQ(saint.GetBaseModelPaths().animation.path(), "characters/s/b.template");
  EXPECT_EQ(saint.GetBaseModelPaths().mesh.path(), "characters/s/a.template");

  auto& wolf = *models->Get(RaceType("Wolf"));
  // The row does name a bone, but weaponAttachTo alone doesn't keep DefaultMeshes from being null.
  // The weapon is null as well, since the cell before its path is empty.
  EXPECT_FALSE(wolf.defaultmeshes);
  EXPECT_FALSE(wolf.defaultWeapon);
  EXPECT_EQ(wolf.GetBaseModelPaths().animation, wolf.defaultbody);
  EXPECT_TRUE(wolf.GetBaseModelPaths().mesh.isAbsent());

  // Archer has no row among the models, so model() returns the shared default object. Its values
  // are the member defaults, such as 1.5 for hudHeight, whereas an empty cell in a row would load
  // as 0.
  auto& none = table->Get(RaceType("Archer"))->model();
  EXPECT_EQ(none.hudHeight, 1.5f);
  EXPECT_EQ(none.centerBone, "Bip01");
  EXPECT_FALSE(none.scale);
}

TEST(EquipInfo, ReadsAMeshOrAFacialAnimation) {
  auto rows = readLines<ChrModelData>("A,,,,,,,,,,,,,,FacialAni,smile,b;c\n");
  EXPECT_EQ(rows[0]->defaultWeapon->facialAni, "smile");
  EXPECT_TRUE(rows[0]->defaultWeapon->resrcPath.isAbsent());
  EXPECT_EQ(rows[0]->defaultWeapon->attachto, (List<Text>{"b", "c"}));
  EXPECT_EQ(writeRows(readLines<ChrModelData>(writeRows(rows, "").substr(1)), ""), writeRows(rows, ""));
}

// The row for None is dropped, and the lower-case name sleep is still read as Sleep.
TEST(MonsterStateTable, Loads) {
  auto table = loadTable<MonsterStateTable>("Stun,Icon/s/stun,true,TRUE,,true,,glow\nNone,x/y\nsleep,Icon/s/b\n",
                                            "Stun,Icon/s/stun.png,TRUE,TRUE,FALSE,TRUE,FALSE,glow,,\n"
                                            "Sleep,Icon/s/b.png,FALSE,FALSE,FALSE,FALSE,FALSE,,,\n");
  EXPECT_TRUE(table->Get(MonsterStateType::Stun)->stopMove);
  EXPECT_TRUE(table->Get(MonsterStateType::Sleep)->rendererEffect.isAbsent());
  EXPECT_FALSE(table->Get(MonsterStateType::None));
}

// Lines with an empty first cell belong to the Wolf line above them. Of the two Attack rows the
// later one wins, and the row without a sequence name is dropped, which leaves two.
TEST(SeqTable, KeepsSequencesByName) {
  auto table = loadTable<SeqTable>(
      "Wolf\n,Attack,old\n,,,,,,,,no number\n,Run,run,,true,move,TRUE\n,Attack,bite,grin,,Action,,true,2,Sound/a,0.5\n",
      "Wolf\n,Attack,bite,grin,FALSE,Action,FALSE,TRUE,2,Sound/a.wav,0.5,,0,,0,,0\n"
      ",Run,run,,TRUE,Move,TRUE,FALSE,1,,0,,0,,0,,0\n");
  auto seqs = table->GetSeqs(RaceType("Wolf"));
  ASSERT_EQ(seqs->size(), 2);
  EXPECT_EQ((*seqs)["Attack"]->effPath->bundlename, "effectdata/wolf");
  EXPECT_EQ((*seqs)["Attack"]->effPath->path, "seq_Attack");
  EXPECT_FALSE(table->GetSeqs(RaceType("Bear")));
}

// The middle entry has the number 3 but no texture, so two of three entries remain. The second
// blink row, with x in place of a number, doesn't replace the first.
TEST(FacialAni, OmitsMissingTextures) {
  auto table = loadTable<FacialAniTable>("hero,blink,Face/a,0.5,,3,Face/b\n,blink,Face/a,x\n",
                                         "hero,blink,Face/a.png,0.5,Face/b.png,0,,\n");
  EXPECT_EQ(table->Get("hero.blink")->texlist.size(), 2);
}

TEST(ChrTable, RoundTripsInBinaryForm) {
  expectOnWire<ChrData, ChrModelData, MonsterStateData, SeqData, FacialAni, CameraShake, EffectDataOld>();
}

}  // namespace
}  // namespace KelvoBattleLib
