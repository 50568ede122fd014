/*
 * Exercises MinimapWidget through the map that the fixture's menu holds, and MinimapListStore on
 * its own in the last test. A typical test edits a field or places points, calls init() or
 * enterField(), lets game time pass with frame(), and then reads the mark nodes below iconPivot.
 * Positions are mostly judged by converting them back with calcWorldPosition() and the current
 * mapScale(), which keeps the expected values in world units whatever the size of the map. A new
 * entity list and the periodic updates take effect in a frame, so the order of calls and frames
 * matters.
 */
#include "Kelvo/world/maps/MinimapWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/view/Renderer.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/screens/social/party/PartyTest.h"
#include "Kelvo/world/maps/MapTest.h"
#include "Kelvo/world/maps/MinimapListStore.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/model/people/PartyRecords.h"

namespace Kelvo {
namespace {

using Type = MinimapMark::MarkType;
using Align = MinimapMark::LabelAlignment;

// The lookups search the node tree again on each call, so a list of marks taken before a frame can
// be outdated after it.
struct Minimap : MapTest {
  MinimapWidget& map() { return *menu().minimap; }
  // Returns the marks of a type. `withFree` includes the inactive ones, which are kept for reuse.
  std::vector<Live<MinimapMark>> marks(Type type, bool withFree = false) {
    std::vector<Live<MinimapMark>> found;
    for (auto& mark : map().iconPivot->node().getBelow<MinimapMark>(true))
      if (mark->type == type && (withFree || mark->node().active())) found.push_back(mark);
    return found;
  }
  Ref<Chaos> gate(const Vector3& pos) {
    auto made = make<Chaos>(simul->world(), "dungeon", 100.f);
    made->initPosRot(pos, 0);
    return made;
  }
};

TEST_F(Minimap, ConvertsPositionsInBothDirections) {
  for (auto [id, field] : fields->GetAll())
    for (float turn : {0.f, 90.f, 215.f}) {
      // The offsets differ from each other and 215 degrees is no multiple of 90, so swapped axes
      // or a wrong sign can't cancel out in the round trip.
      asMutable(field).minimapRot = turn;
      asMutable(field).minimapX = 7;
      asMutable(field).minimapY = -3;
      map().init(field.get(), true);
      for (float x : {-30.f, 30.f})
        for (float z : {-30.f, 30.f}) {
          // Each call replaces the previous temporary mark, so front() is the one just placed. No
          // frame runs in between, so neither its time nor an arrival of the hero can remove it.
          map().ShowTmpMark(Type::TmpTarget, {x, 0, z}, 1);
          auto place = marks(Type::TmpTarget).front()->node().pos();
          auto back = field->calcWorldPosition(place, map().mapScale());
          EXPECT_NEAR(back.x, x, 0.01f);
          EXPECT_NEAR(back.z, z, 0.01f);
        }
    }
}

TEST_F(Minimap, HeroMarkPointsWhereTheHeroWalks) {
  for (float turn : {0.f, 90.f}) {  // the camera is turned like the map
    auto& eye = create("eye").add<BattleCamera>();
    eye.setEnabled(false);
    // The angle is 90 for the unturned map and 0 for the one turned by 90 degrees.
    eye.defaultViewConfig.angle = 90 - turn;
    BattleCamera::instance = eye;
    asMutable(fields->Get("town")).minimapRot = turn;
    map().init(fields->Get("town"), true);
    auto& mark = marks(Type::Hero).front()->node();
    // Each way starts at the origin and is 5 long, also the slanted one: 3 and 4 give 5. The
    // mark's movement between the two frames is normalized and compared with its own upward
    // direction.
    for (auto& way : {Vector3{0, 0, 5}, {5, 0, 0}, {-3, 0, -4}}) {
      hero->setPos({});
      frame();
      auto start = mark.pos();
      hero->setDir(way);
      hero->setPos(way);
      frame();
      EXPECT_LT(Vector3::Distance(mark.rot() * Vector3::up, (mark.pos() - start).GetNormalized()), 0.01f)
          << turn << " " << way.x;
      // The parent of iconPivot is the visible part. The hero's mark must stay within one unit of
      // its origin although the hero has moved, because the map is moved instead.
      auto& view = *map().iconPivot->node().parent();
      EXPECT_LT(Vector2(view.toLocal(mark.worldPos())).magnitude(), 1) << "the map must follow the hero";
    }
  }
}

TEST_F(Minimap, NewListReplacesAllMarksAndReusesThem) {
  auto first = gate({1, 0, 0}), second = gate({2, 0, 0}), third = gate({3, 0, 0});
  map().setEntityList({first, second});
  EXPECT_TRUE(marks(Type::Chaos).empty());  // applied with the next frame
  frame();
  EXPECT_EQ(marks(Type::Chaos).size(), 2);
  map().setEntityList({third});
  frame();
  // Two marks were made for the first list. The third gate takes over one of them and the other
  // stays inactive, so the total remains 2; a newly created mark would make it 3.
  EXPECT_EQ(marks(Type::Chaos, true).size(), 2);
  ASSERT_EQ(marks(Type::Chaos).size(), 1);
  EXPECT_EQ(marks(Type::Chaos)[0]->entity(), third);

  // Marks other than the hero's are updated twice a second.
  third->setPos({10, 0, 0});
  auto before = marks(Type::Chaos)[0]->node().pos();
  // 0.05 s is far below the default UpdateInterval of 0.5 s, so the mark keeps its old place. The
  // next frame of 0.5 s exceeds the interval.
  frame(0.05f);
  EXPECT_EQ(marks(Type::Chaos)[0]->node().pos(), before);
  frame(0.5f);
  EXPECT_NE(marks(Type::Chaos)[0]->node().pos(), before);

  ui().RefreshMinimap(*third, false);
  EXPECT_TRUE(marks(Type::Chaos).empty());

  // Both calls return null: the hero already has its own mark, and this kind of object has none.
  EXPECT_FALSE(map().AddEntity(*hero));
  EXPECT_FALSE(map().AddEntity(*make<TempObject>(simul->world(), Vector3(), ItemType(1), 1.f)));
}

TEST_F(Minimap, LabelsOfNearbyGatesAreOnDifferentSides) {
  // Builds a field with one gate for each z and returns the label alignments in the order of
  // `places`. The image is borrowed from the town, since a field without one hides the map.
  auto alignments = [&](std::initializer_list<float> places) {
    auto field = make<FieldData>();
    field->id = "gates";
    field->minimap = fields->Get("town")->minimap;
    field->minimapScale = 1;
    for (float z : places) {
      auto& point = asMutable(field->npcs.add(make<NpcPointData>()));
      point.npcType = NpcType::WarpPointIn;
      point.arg = "road";
      point.pos = {0, 0, z};
    }
    map().init(field.get(), true);
    std::vector<Align> found;
    for (auto& point : field->npcs)
      for (auto& mark : marks(Type::WarpPointIn))
        if (mark->npc == point) found.push_back(mark->alignment());
    frame();  // removes the marks before `field` is destroyed
    map().init(fields->Get("town"), true);
    frame();
    return found;
  };
  using enum MinimapMark::LabelAlignment;
  EXPECT_EQ(alignments({0, 60}), std::vector({Top, Bottom}));
  // The third gate lies midway between the others, 30 from each, and has to move its label further
  // out. The results follow the order of the list, not of z.
  EXPECT_EQ(alignments({0, 60, 30}), std::vector({Top, Bottom, FarBottom}));
  // The last one is too close to the upper edge.
  EXPECT_EQ(alignments({-60, 0, 60, 100}), std::vector({Top, Bottom, Top, Bottom}));
}

TEST_F(Minimap, LabelsOfGatesStayVisibleAndFollowTheLanguage) {
  // The gate is at the edge of the visible part, which follows the hero.
  const std::pair<Vector3, Vector3> cases[] = {{{20, 0, 0}, {-17, 0, 0}}, {{}, {0, 0, 19}}};
  // All gates are placed before the field is entered, so both have marks in both rounds; the
  // comparison with `place` below picks the one under test.
  for (auto& [heroPlace, place] : cases) point("town", NpcType::WarpPointIn, "road", place);
  for (auto& [heroPlace, place] : cases) {
    enterField("town", heroPlace);
    map().init(fields->Get("town"), true);
    frame();
    auto& view = Rect::of(*map().iconPivot->node().parent());
    int seen = 0;
    for (auto& mark : marks(Type::WarpPointIn)) {
      if (mark->npc->pos != place) continue;
      ++seen;
      Vector2 centre = view.node().toLocal(mark->tmp_label->node().worldPos());
      float half = mark->tmp_label->preferredWidth() / 2;
      // The centre is measured from the middle of the view, so a label 80 wide with its centre at
      // 50 reaches 90 and needs a view at least 180 wide, apart from the tolerance.
      EXPECT_LE(std::abs(centre.x) + half, view.size().x / 2 + 0.1f);
      EXPECT_LE(std::abs(centre.y) + mark->alignTarget->size().y / 2, view.size().y / 2 + 0.1f);
    }
    // Without this count, the loop would also pass if no mark belonged to the gate.
    EXPECT_EQ(seen, 1);
  }
  auto label = marks(Type::WarpPointIn).front()->tmp_label;
  auto name = label->text();
  // The foreign text stands for a label of the previous language. Invalidate() and a frame must
  // write the name again.
  label->setText("in another language");
  map().Invalidate();
  frame();
  EXPECT_EQ(label->text(), name);
}

TEST_F(Minimap, LabelsOfGatesDoNotOverlapOrCoverTheHero) {
  for (auto& place : {Vector3{0, 0, -4}, {-4, 0, -6}, {3, 0, -5}}) point("town", NpcType::WarpPointIn, "road", place);
  enterField("town", {});
  map().init(fields->Get("town"), true);
  frame();
  std::vector<Box> seen;
  // Compares a box with all earlier ones and then stores it. All are in coordinates of iconPivot,
  // so they can be compared directly: a label 40 wide around x = 10 covers -10 to 30. Boxes that
  // merely touch don't count as overlapping.
  auto see = [&](const Node& node, const Vector2& size) {
    Vector2 middle = map().iconPivot->node().toLocal(node.worldPos());
    Box box{middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
    for (auto& other : seen)
      EXPECT_TRUE(box.x >= other.max().x || other.x >= box.max().x || box.y >= other.max().y || other.y >= box.max().y);
    seen.push_back(box);
  };
  see(marks(Type::Hero).front()->node(), {16, 16});
  for (auto& mark : marks(Type::WarpPointIn))
    if (mark->tmp_label->node().active())
      see(mark->tmp_label->node(), {mark->tmp_label->preferredWidth(), mark->tmp_label->preferredHeight()});
  // The hero's box is one of them, so at least two labels must be visible. Hiding all labels would
  // avoid overlaps, too, but fails here.
  EXPECT_GT(seen.size(), 2);
}

TEST_F(Minimap, TemporaryMarkEndsOnArrivalOrAfterItsTime) {
  map().ShowTmpMark(Type::TmpTarget, {20, 0, 0}, 3);
  // Five frames of 0.5 s make 2.5 s, less than the 3 s of the mark. The next frame brings it to
  // 3.5 s.
  for (float passed = 0; passed < 2.5f; passed += 0.5f) frame(0.5f);
  EXPECT_EQ(marks(Type::TmpTarget).size(), 1);
  frame(1);
  EXPECT_TRUE(marks(Type::TmpTarget).empty());

  map().ShowTmpMark(Type::TmpTarget, {20, 0, 0}, 999);
  // The hero is now about 4.5 from the target (4 and 2 along the axes), which counts as arrival.
  // The 999 s can't have run out.
  hero->setPos({16, 0, 2});
  frame(0.5f);
  EXPECT_TRUE(marks(Type::TmpTarget).empty());
}

TEST_F(Minimap, TemporaryMarkKeepsItsPositionWhenTheScreenIsRotated) {
  auto& view = create("view", &map().node());
  // The plain layout leaves mapViewport unset, so the test supplies its own.
  map().mapViewport = Rect::of(view);
  for (float width : {120.f, 480.f}) {
    map().mapViewport->setSize({width, width});
    // The mark is placed at the first width only. At 480 it must have been moved to fit the new
    // mapScale(), or it would convert back to another world position.
    if (width == 120) map().ShowTmpMark(Type::TmpTarget, {20, 0, 10}, 99);
    frame();
    auto back = map().fieldData()->calcWorldPosition(marks(Type::TmpTarget).front()->node().pos(), map().mapScale());
    EXPECT_NEAR(back.x, 20, 0.01f) << width;
    EXPECT_NEAR(back.z, 10, 0.01f) << width;
  }
}

TEST_F(Minimap, ShowsPathsForALimitedTime) {
  auto lines = [&] { return map().iconPivot->node().getBelow<LineRenderer>(true); };
  // Unlike temporary marks, paths don't replace each other: both lines exist until their second is
  // over, that is, at 0.5 s but no longer at 1.1 s.
  for (int way = 0; way < 2; ++way) map().ShowPath({{0, 0, 0}, {5, 0, 0}, {5, 0, 5}}, 1, Colour());
  ASSERT_EQ(lines().size(), 2);
  EXPECT_EQ(lines()[0]->points[2], fields->Get("town")->calcMinimapPosition({5, 0, 5}, map().mapScale()));
  frame(0.5f);
  EXPECT_EQ(lines().size(), 2);
  frame(0.6f);
  EXPECT_TRUE(lines().empty());
}

TEST_F(Minimap, ShowsPartyMembersInTheSameField) {
  auto& party = partyOf({hero->Id(), 2, 3});
  map().OnEnterHero(true);
  // Member 3 gets the id of another battle. Together with the hero, who isn't shown as a team
  // member, and the member without a state, that leaves member 2 alone.
  for (auto id : {hero->Id(), uint64_t(2), uint64_t(3)}) party.GetState(id)->battleStateId = simul->id() + (id == 3);
  auto members = party.GetMembers(PartyType::Field);
  members.add(make<PartyMember>());  // a member without a known state
  party.SetMembers(PartyType::Field, members);
  frame(1);
  ASSERT_EQ(marks(Type::TeamMember).size(), 1);
  party.GetState(2)->setOnline(false);
  frame(1);
  EXPECT_TRUE(marks(Type::TeamMember).empty());
}

TEST_F(Minimap, MarksTheNpcOfTheActiveQuest) {
  point("town", NpcType::Sell, "smith", {5, 0, 5});
  QuestManager quests;
  // The NPC is the same in both rounds and the map stays in the town, so the task's field alone
  // decides whether the mark is shown.
  for (auto* fieldId : {"town", "road"}) {
    QuestTask task;
    task.fieldId = fieldId;
    task.npcId = "town_smith";
    work(quests, task);
    frame(1);
    auto shown = marks(Type::QuestTarget);
    ASSERT_EQ(shown.size(), task.fieldId == "town" ? 1u : 0u);
    if (shown.empty()) continue;
    auto back = map().fieldData()->calcWorldPosition(shown[0]->node().pos(), map().mapScale());
    EXPECT_NEAR(back.x, 5, 0.01f);
  }
}

TEST_F(Minimap, TowersShowTheirTeam) {
  auto field = fields->Get("town");
  auto uid = point("town", NpcType::CastleBattleTowerPoint, "tower", {5, 0, 5});
  map().init(field.get(), true);
  auto& tower = *marks(Type::CastleBattleTowerPoint).front();
  auto red = MonsterTeamFlagType::getColor(0), neutral = MonsterTeamFlagType::getColor(-1);
  // The team is 0 in all three cases, but its colour appears only at rate 1. The slider is for a
  // tower in between, at 0.5, and not for one at 0.
  for (auto [rate, colour, building] : {std::tuple(1.f, red, false), {0.5f, neutral, true}, {0.f, neutral, false}}) {
    map().SetTowerState(uid, 0, rate);
    EXPECT_EQ(tower.img->colour, colour);
    EXPECT_EQ(tower.buildSlider->node().active(), building);
  }
}

TEST_F(Minimap, IsHiddenWithoutAMapImage) {
  EXPECT_TRUE(map().isActive());
  asMutable(fields->Get("road")).minimap = TexturePath();
  enterField("road");
  EXPECT_FALSE(map().isActive());
}

TEST_F(Minimap, ListStoreReportsEachChange) {
  auto store = make<MinimapListStore>();
  std::vector<int> heard;
  auto token = store->Subscribe([&](auto& list) { heard.push_back(list.size()); });
  auto one = gate({}), other = gate({});
  store->Add(nullptr, true);
  store->Add(one, false);
  store->Add(other, true);
  EXPECT_TRUE(store->Remove(*one, true));
  EXPECT_FALSE(store->Remove(*one, true));
  EXPECT_FALSE(store->Remove([](Entity&) { return false; }, true));
  EXPECT_TRUE(store->Apply([&](Entity& entity) { return &entity == other.get(); }, [](Entity&) {}, true));
  // There is no 1 before the 2, since `one` was added silently, and the null entity doesn't count
  // towards the size. After the first removal the size stays 1, yet two more reports follow.
  EXPECT_EQ(heard, std::vector({0, 2, 1, 1, 1}));
}

}  // namespace
}  // namespace Kelvo
