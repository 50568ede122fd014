/*
 * Builds small families from link records and checks their members, log lines, buffs and binary
 * form. The helpers give the first spouse as the source of the marriage and of the child links, as
 * the constructor expects, and mark at most one member as offline.
 */
#include "KelvoBattleLib/model/people/Family.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using enum FamilyMemberType;

Ref<FamilySchema> link(uint64_t from, uint64_t to, FamilyMemberType type) {
  auto schema = make<FamilySchema>();
  schema->char_nid = from;
  schema->family_nid = to;
  schema->memberType = type;
  schema->state = FamilyState::ACCEPTED;
  schema->wedding_ring_item_type = 77;
  return schema;
}

// The father has the id 1, the mother 2, and the children 3 and up.
Family familyOf(int children, uint64_t offline = 0) {
  List<Ref<FamilySchema>> links;
  for (int i = 0; i < children; ++i) links.add(link(1, 3 + i, CHILD));
  // Ids start at 1, so the default of 0 leaves everyone online.
  return Family(link(1, 2, FATHER), links, [=](uint64_t id) { return id != offline; });
}

TEST(Family, IsBuiltFromTheServersRecords) {
  auto family = familyOf(1, 2);
  EXPECT_EQ(family.familyId, 1u);
  EXPECT_EQ(family.GetMemberType(1), FATHER);
  EXPECT_EQ(family.GetMemberType(2), MOTHER);
  EXPECT_EQ(family.GetMemberType(3), CHILD);
  EXPECT_EQ(family.GetMemberType(4), NONE);
  EXPECT_FALSE(family.FindMember(2)->online);
  EXPECT_EQ(family.GetSpouse(1)->memberId, 2u);
  EXPECT_EQ(family.CountChildren(), 1);
  // With a mother as the first spouse, the second becomes the father.
  EXPECT_EQ(Family(link(1, 2, MOTHER), {}, [](uint64_t) { return true; }).GetMemberType(2), FATHER);
  // Without a marriage, neither the child record nor the null callback is used.
  EXPECT_TRUE(Family(nullptr, {link(1, 3, CHILD)}, nullptr).members.isEmpty());
}

TEST(Family, LogsInconsistentRecordsButKeepsThem) {
  LogLines log;
  // The foreign parent id 9 and the parent type of a child are both logged, in the order of the
  // checks.
  Family family(link(1, 2, FATHER), {link(9, 3, MOTHER)}, [](uint64_t) { return true; });
  EXPECT_EQ(family.GetMemberType(3), MOTHER);
  auto lines = log.take();
  ASSERT_EQ(lines.size(), 2);
  EXPECT_TRUE(lines[0].find("scheme.char_nid == _familyId") != std::string::npos) << lines[0];
  EXPECT_TRUE(lines[1].find("!scheme.memberType.IsParent()") != std::string::npos) << lines[1];
}

TEST(Family, GivesBuffsForOnlineMembers) {
  // In the last case the father is offline and character 3 has three siblings: 101 for the mother,
  // then 105, 106 and, running on past the range, 107.
  struct Case {
    uint64_t self;
    int children;
    uint64_t offline;
    List<int> buffs;
  } cases[] = {
      {1, 3, 0, {77, 104, 107, 108, 109}},
      {1, 4, 2, {77, 107, 108, 109, 110}},
      {3, 3, 0, {102, 101, 105, 106}},
      {3, 4, 1, {101, 105, 106, 107}},
  };
  for (auto& c : cases) {
    List<int> buffs = empty;
    familyOf(c.children, c.offline).GetFamilyBuffs(c.self, buffs);
    EXPECT_EQ(buffs, c.buffs) << c.self << " of " << c.children;
  }
}

TEST(Family, SetOnlineReturnsWhetherItChanged) {
  auto family = familyOf(1, 3);
  EXPECT_TRUE(family.SetOnline(3, true));
  EXPECT_FALSE(family.SetOnline(3, true));
  EXPECT_FALSE(family.SetOnline(8, true));
  // Adding to one empty family must not show up in the next.
  Family::Empty()->AddMember(make<FamilyMemberInfo>(5, CHILD, FamilyState::ACCEPTED, false));
  EXPECT_TRUE(Family::Empty()->members.isEmpty());
}

TEST(Family, SurvivesABinaryRoundTrip) {
  // That is 8 bytes for familyId and 4 each for the ring type and the count, all 0.
  EXPECT_EQ(toBytes(Family()), std::vector<uint8_t>(16));
  auto family = familyOf(1);
  auto bytes = toBytes(family);
  Family back;
  // Reading has to remove this one, or 4 members would be left.
  back.AddMember(make<FamilyMemberInfo>(50, CHILD, FamilyState::ACCEPTED, false));
  fromBytes(bytes, back);
  EXPECT_EQ(back.members.size(), 3);
  EXPECT_EQ(toBytes(back), bytes);

  // Key 9 isn't written, so the reader gets id 1 twice.
  family.members.set(9, family.FindMember(1));  // adds the same member twice
  EXPECT_THROW(fromBytes(toBytes(family), back), Error);
}

}  // namespace
}  // namespace KelvoBattleLib
