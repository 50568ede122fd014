/*
 * Tests two results of creating a profile: the preview has room for five interests, and confirming
 * without a new photo sends the id of the current one.
 */
#include "Kelvo/screens/social/profile/RegisterLicensePages.h"

#include "engine/ui/Plain.h"
#include "Kelvo/screens/social/profile/LicenseWidget.h"
#include "Kelvo/screens/social/profile/RegisterLicenseWindow.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/LicenseAttrTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace Kelvo {
namespace {

// Measures the plain template, so frame has to run before the positions are read. The size is
// asserted, not just expected, because the next line accesses the fifth item.
TEST_F(ScreenTest, PreviewOfAProfileShowsAllPreferences) {
  WithTables tables;
  tables.put<LicenseAttrTable>("1,a\n2,b\n3,c\n4,d\n5,e\n");
  auto& card = *addPlain<RegisterLicense_Check>(canvas.node(), "page").license;
  auto profile = make<LicenseInfo>();
  profile->prefs = {1, 2, 3, 4, 5};
  card.Set(nullptr, profile);
  frame();
  auto rightEdge = [](Node& node) { return Rect::of(node).worldCorners()[2].x; };
  ASSERT_EQ(card.prefGrid->Objs().size(), 5u);
  EXPECT_LE(rightEdge(*card.prefGrid->Objs()[4]), rightEdge(card.prefGrid->scroll->node()));
}

// Presses the button of the last page directly, without turning the pages. No photo has been
// uploaded, so the page reports 0 and the request must fall back to the team's 5.
TEST_F(ScreenTest, NewProfileKeepsThePhotoUnlessAnotherOneIsChosen) {
  team->team->photoUid = 5;
  auto& window = open<RegisterLicenseWindow>("ui/windows/RegisterLicenseWindow");
  window.check->Btn_Confirm->node().get<ButtonHandler>()->onClick();
  EXPECT_EQ(sent<RegisterLicense>()->photoUid, 5u);
}

}  // namespace
}  // namespace Kelvo
