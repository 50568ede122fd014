/*
 * Checks which traits a unit gets from its tables and how the icons show them. The fixture
 * provides one class row and one picture, and learn() writes a new skill table, so a test can
 * choose the effects its unit has. The first test reads the list itself, the second the separator
 * lines and the reuse of places, and the third the widths of a single place.
 */
#include "Kelvo/ui/game/MonsterAttributeIcon.h"

#include "engine/assets/Sprite.h"
#include "engine/assets/Texture.h"
#include "engine/ui/Image.h"
#include "Kelvo/KelvoTest.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/AbilityTables.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace Kelvo {
namespace {

struct Attributes : KelvoTest {
  Attributes() {
    withTexts();
    // The class has no picture in the ImgTable and falls back to "small" from this row; of the
    // skill effects, only Fire has a picture.
    tables.put<BaseAbilityTable>("Crusader,,small,Strength\n");
    tables.put<ImgTable>("damageAttr_Fire,ui/fire\n");
    chr.id = RaceType("Wolf");
    chr.classType = BaseAbilityClassType::Crusader;
  }
  // Gives the unit a skill with all of these effects.
  void learn(std::initializer_list<AttributeType> harms, MonsterStateType state, bool heals) {
    auto skills = make<SkillTable>();
    int type = 0;
    // Each harm gets its own skill. State and healing go into the first operation, ahead of the
    // harm, so the traits come out in the wrong order unless they are sorted.
    for (auto harm : harms) {
      auto skill = make<SkillData>();
      skill->raceType = chr.id;
      skill->skillType = type++;
      skill->oper0 = make<SkillOperation>();
      if (heals) skill->oper0->healOp = make<SkillHealOpData>();
      skill->oper0->abnormalStateOp = make<SkillAbnormalStateOpData>();
      skill->oper0->abnormalStateOp->abnormalStateType2 = state;
      skill->operSelf = make<SkillOperation>();
      skill->operSelf->damageOp = make<SkillDamageOpData>();
      skill->operSelf->damageOp->attrType = harm;
      skills->Add(skill);
    }
    skills->OnPostLoadData(false);
    tables.put(skills);
  }

  WithTables tables;
  ChrData chr;
};

TEST_F(Attributes, AreSortedByKind) {
  learn({AttributeType::Fire, AttributeType::NoDamage, AttributeType::Fire, AttributeType::Ice}, MonsterStateType::Stun,
        true);
  std::string all;
  for (auto& attribute : MonsterAttibuteUtil::GetAttributes(chr))
    all += format("{0}{1} ", attribute.str, attribute.tex.isAbsent() ? "" : "!");
  // "!" marks a picture. Fire occurs twice and the stun and the healing four times, yet each is
  // listed once. NoDamage gives nothing, and the race group is skipped because it has no picture.
  EXPECT_EQ(all,
            "<<classtypenames>>#crusader! <<monsterattibutes>>#damageattr_fire! <<monsterattibutes>>#damageattr_ice "
            "<<monsterattibutes>>#abnormalstateop_stun <<monsterattibutes>>#healop ");
}

TEST_F(Attributes, AreSeparatedByLines) {
  using enum AttributeType;
  learn({Fire, Ice, Lightning, Poison, Physical}, MonsterStateType::Stun, true);
  auto& row = create("row").add<MonsterAttributeIcon>();
  auto& place = create("place", &row.node());
  for (auto* name : {"img_target_info", "centerline"}) create(name, &place).add<Image>();
  // The pivot is enough, since Copy() finds the icon and the line by name.
  row.sampleAttribute.pivot = place;
  row.lineMaxIconCount = 3;
  row.DoSet(chr);
  std::string lines;
  // Child 0 is the sample, so the places start at 1. The 8 traits are the class, 5 harms, the stun
  // and the healing.
  for (int i = 1; i < row.node().childCount(); ++i) lines += row.node().child(i).child(1).active() ? '|' : '.';
  EXPECT_EQ(lines, "||.||||.");
  learn({Fire}, MonsterStateType::NoState, false);
  row.DoSet(chr);
  int shown = 0;
  for (auto* child : row.node().children()) shown += child->active() && child != &place;
  // The class and Fire remain; the other 6 places still exist but must be hidden.
  EXPECT_EQ(shown, 2);
}

TEST_F(Attributes, RestoreTheirWidthAfterAWideIcon) {
  auto& node = create("place");
  Rect::of(node).setSize({34, 28});
  auto& size = node.add<LayoutSize>();
  MonsterAttributeIcon::Attribute place;
  place.pivot = node;
  auto add = [&](const char* name, const Vector2& extent) -> Image& {
    auto& image = create(name, &node).add<Image>();
    image.rect().setSize(extent);
    return image;
  };
  place.icon = add("img_target_info", {28, 28});
  place.seperator = add("centerline", {2, 20});
  // Copy() measures the widths to return to: 34 for the place and 28 for the icon.
  place = place.Copy();
  auto& icon = *place.icon;
  auto wanted = [&] { return place.pivot->get<LayoutSize>()->preferredSize(Axis::Horizontal); };
  place.AlignImage();
  EXPECT_EQ(icon.rect().size().x, 28) << "an icon without a sprite must keep its size";
  Bytes pixels;
  // 20 x 10 pixels of 4 bytes, twice as wide as high, so an icon 28 high must become 56 wide, and
  // the place 58 with the line.
  pixels.resize(20 * 10 * 4);
  icon.setSprite(make<Sprite>(make<Texture>(20, 10, std::move(pixels))));
  place.AlignImage();
  EXPECT_EQ(icon.rect().size().x, 56);
  EXPECT_EQ(wanted(), 58);
  place.Set({}, true);
  EXPECT_EQ(icon.rect().size().x, 28);
  EXPECT_EQ(wanted(), 34);
  // The test set no width on the sample, so it must still read -1 although its copy was resized.
  EXPECT_EQ(size.preferredSize(Axis::Horizontal), -1) << "the sample must not change";
}

}  // namespace
}  // namespace Kelvo
