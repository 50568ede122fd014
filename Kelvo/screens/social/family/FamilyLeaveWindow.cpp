/*
 * Handles the two ways to end a family tie for a price. OpenWidget checks that the tie exists and
 * shows the matching question; each tick there calls Invalidate, and DoInvalidate enables the yes
 * button once all lines are ticked and the price can be paid. That button runs leave, which checks
 * again and sends the request. Both ways share this code and differ just in their entry of
 * leaveKinds, which holds pointers to the fields and methods to use.
 */
#include "Kelvo/screens/social/family/FamilyLeaveWindow.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/screens/social/family/ConsentWidget.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(FamilyLeaveWindow)

struct FamilyLeaveWindow::LeaveKind {
  Live<ConsentWidget> FamilyLeaveWindow::* popup;
  Ref<PointElem> SettingsTable::* price;
  // Tells whether the tie still exists. It is the gate before opening and before sending, and in
  // DoInvalidate the sign to close the question.
  bool (FamilyList::*isOpen)(uint64_t teamId) const;
  uint64_t (FamilyList::*family)() const;
  const char *refusal, *success;
  bool isDivorce;

  // Looks the price up on each call, so the settings table must be loaded by then.
  const PointElem& cost() const { return *((*Data::table<SettingsTable>()).*price); }
};
// A new kind needs its entry at the position of its enum value; the loops over the table then
// handle its popup without further code.
const FamilyLeaveWindow::LeaveKind FamilyLeaveWindow::leaveKinds[] = {
    {&FamilyLeaveWindow::divorcePopupWidget, &SettingsTable::crystalToFamilyDivorce, &FamilyList::isMarried,
     &FamilyList::MyFamilyId, "not.married", "divorce.success", true},
    {&FamilyLeaveWindow::familyLeavePopupWidget, &SettingsTable::crystalToFamilyLeave, &FamilyList::IsChild,
     &FamilyList::ParentFamilyId, "not.child", "leavefamily.success", false}};

static FamilyList& families() { return *Session::familyList(); }

void FamilyLeaveWindow::plain(Node& node) {
  CloseWindowBtn::addPlain(node);  // the shared close button would cover the questions
  dialog = addPlainGreeting(node);
  btn_applyDivorce = addPlain<Button>(node, "Btn_Divorce");
  btn_applyLeaveFamily = addPlain<Button>(node, "Btn_LeaveMyParents");
  divorcePopupWidget = addPlain<ConsentWidget>(node, "DivorceWindow");
  divorcePopupWidget->setPlainTexts(
      {"I want to part", "Our children will lose both parents", "The cost is not refunded"});
  familyLeavePopupWidget = addPlain<ConsentWidget>(node, "LeavingWindow");
  familyLeavePopupWidget->setPlainTexts(
      {"I want to leave", "I will lose the bonus from my parents", "The cost is not refunded"});
  node.add<OpenInfoBar>().cash = true;
  skipPlainFields(node, {"btn_cancel", "btnClose", "grid", "detailWnd"});
}

void FamilyLeaveWindow::onWake() {
  ShopWindow::onWake();
  GUIHelper::AddButtonHandler(btn_applyDivorce, *this,
                              [](FamilyLeaveWindow& self) { self.OpenWidget(FamilyLeaveType::Divorce); });
  GUIHelper::AddButtonHandler(btn_applyLeaveFamily, *this,
                              [](FamilyLeaveWindow& self) { self.OpenWidget(FamilyLeaveType::FamilyLeave); });
  GUIHelper::AddButtonHandler(btn_cancel, *this, [](FamilyLeaveWindow& self) { self.Close(); });
  for (auto& kind : leaveKinds) {
    auto popup = this->*kind.popup;
    if (!popup) continue;
    popup->node().setParent(&node(), false);  // covers the whole window
    popup->onTicked.add(*this, &FamilyLeaveWindow::Invalidate);
    // The reference to kind outlives the loop, because it points into the static table.
    GUIHelper::AddButtonHandler(popup->btn_apply, *this, [&kind](FamilyLeaveWindow& self) { self.leave(kind); });
  }
}

bool FamilyLeaveWindow::FilterError(LobbyNpc& seller) { return seller.npcPoint()->npcType != NpcType::FamilyShop; }

void FamilyLeaveWindow::Show(bool show) {
  // Runs on opening and closing alike, so a question left open last time doesn't come back with
  // the window.
  hidePopups();
  ShopWindow::Show(show);
}

void FamilyLeaveWindow::hidePopups() {
  for (auto& kind : leaveKinds)
    if (auto popup = this->*kind.popup) popup->Close();
}

void FamilyLeaveWindow::OpenWidget(FamilyLeaveType type) {
  // Comes before the checks, so a refused choice doesn't leave the other question open either.
  hidePopups();
  auto& kind = leaveKinds[int(type)];
  auto popup = this->*kind.popup;
  if (!Session::getTeamInfo() || !popup) return;
  if (!(families().*kind.isOpen)(Session::teamId())) return Toast::ShowMsg(Toast::Key(kind.refusal));
  popup->Show(true);
  if (popup->priceWidget) popup->priceWidget->Set(kind.cost().type, kind.cost().point);
  if (kind.isDivorce) nameSpouse();
  // Show has just cleared the ticks, so the state of the yes button has to be worked out again.
  Invalidate();
}

void FamilyLeaveWindow::nameSpouse() {
  auto title = divorcePopupWidget->title_msg;
  auto name = [title](const Text& spouse) {
    if (title) title->setText(LocalStringMgr::getFormat("FamilyWindow", "divorcewithname.txt", {spouse}));
  };
  // A placeholder until the name arrives. It stays if there is no spouse or his name is empty.
  name("xxx");
  if (auto spouse = families().GetSpouse(Session::teamId()))
    AvatarManager::Get(spouse->memberId, node(), [name](uint64_t, auto& info) {
      if (info && !info->teamName.isEmpty()) name(info->teamName);
    });
}

void FamilyLeaveWindow::DoInvalidate() {
  for (auto& kind : leaveKinds) {
    auto popup = this->*kind.popup;
    if (!popup) continue;
    bool isOver = !(families().*kind.isOpen)(Session::teamId());  // the other side may have ended it first
    if (isOver && popup->isActive()) popup->Close();
    auto type = kind.cost().type;
    // Captures the type by value, since the offer may run after this step of the loop has ended.
    auto offer = [type] { return GoToShop::Point("notenough_point", type); };
    GUIHelper::SetInteractable(popup->btn_apply,
                               List<Ref<ButtonHandler::IChecker>>{
                                   make<ButtonChecker>(popup->AllChecked()),
                                   make<ButtonChecker>(type, kind.cost().point, Toast::Key("notenough_point"), offer)});
  }
  ShopWindow::DoInvalidate();
}

void FamilyLeaveWindow::leave(const LeaveKind& kind) {
  // The tie may have ended while the question was open, and openRequest_ keeps a second tap from
  // sending another request while the first is still open.
  if (!(families().*kind.isOpen)(Session::teamId()) || openRequest_) return;
  // The balance may have dropped since the button was last refreshed.
  if (!Session::getTeamInfo()->hasPoint(kind.cost())) {
    (this->*kind.popup)->Close();
    return Toast::ShowMsg(Toast::Key("insufficientcrystal"));
  }
  auto request = make<FamilyLeaveRequest>();
  // A divorce names the player's own family, while leaving names the family of his parents.
  request->familyId = (families().*kind.family)();
  request->isDivorce = kind.isDivorce;
  openRequest_ = request;
  NetMsgExtension::Request(request, *this, [&kind](FamilyLeaveWindow& self, FamilyLeaveRequest::Result&) {
    Toast::ShowMsg(Toast::Key(kind.success));
    // The window may be gone by the time the answer arrives, but the toast and the refreshes are
    // due in either case.
    if (!self.isDestroyed()) self.Close();
    WindowManager::Invalidate();
    MainUI::InvalidateChatWindow();
  });
}

}  // namespace Kelvo
