/*
 * Draws the page of one entry: its title, targets, rewards and the button that hands it in. Set
 * stores the entry and the window, and DoInvalidate redraws the page from the entry and the team's
 * progress. A press on the button sends a request; the reply first marks the entry as rewarded in
 * the team, then hands out the reward, and last asks the window to redraw, so that the list
 * changes along with this page. Without a team or an entry, both drawing and requests are skipped.
 */
#include "Kelvo/screens/fieldguide/FieldGuideDetailWidget.h"

#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/characters/MonsterToolTip.h"
#include "Kelvo/screens/fieldguide/FieldGuideDescTool.h"
#include "Kelvo/screens/fieldguide/FieldGuideThumbnailWidget.h"
#include "Kelvo/screens/fieldguide/FieldGuideWindow.h"
#include "Kelvo/screens/items/details/ItemTooltip.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/messages/quests/FieldGuideMessages.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(FieldGuideRewardWidget, FieldGuideDetailWidget)

// --- FieldGuideRewardWidget

void FieldGuideRewardWidget::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {plainSide, plainSide}, look.field);
  icon = addPlate(node, "icon", {0, 0, 0, 0});
  tmp_count = addText(node, "count", {}, {}, look.small);
  tmp_count->side = TextSide::Right;
  stretch(tmp_count->node(), {0, 0}, {1, 0.35f});
}

void FieldGuideRewardWidget::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &FieldGuideRewardWidget::OnTab);
}

// Keeps the address of the reward, because OnTab needs it later for the tooltip.
void FieldGuideRewardWidget::Set(const FieldGuideReward& reward) {
  reward_ = &reward;
  FieldGuideDescTool::applyRewardInfo(icon, reward);
  GUIHelper::setInt(tmp_count, reward.count);
}

void FieldGuideRewardWidget::OnTab() {
  // A press before the first Set finds no reward and does nothing. Point rewards have no item type
  // to show in a tooltip.
  if (reward_ && !reward_->isPointType) ItemTooltip::Show(reward_->GetItemType(), node());
}

// --- FieldGuideDetailWidget

void FieldGuideDetailWidget::plain(Node& node) {
  tmp_title = addPlain<Label>(node, "title");
  tmp_title->colour = look.title;
  // Builds a strip of one row and returns its grid. The width counts one gap for each cell: three
  // rewards with a side of 64 take 3 * (64 + gap). The cell class is a template argument because
  // the side comes from it, hence the explicit operator() calls below.
  auto addIcons = [&]<class Cell>(Node& column, const char* name, int maxCount) {
    auto& things = create(name, &column);
    constexpr float side = Cell::plainSide;
    things.add<Rect>().setSize({(side + look.gap) * float(maxCount), side});
    auto& grid = addPlainStrip<Cell>(things, {side, side});
    things.get<GridLayout>()->setLines(GridLines::Rows, 1);
    return Live<SmartGrid>(grid);
  };
  thumbnailGrid = addIcons.operator()<FieldGuideThumbnailWidget>(node, "targets", FieldGuideData::THUMBNAIL_COUNT);
  thumbnailGridRTrans = thumbnailGrid->node().rect();
  rewardList = addIcons.operator()<FieldGuideRewardWidget>(PlainParts::addCaptionedRow(node, "Reward"), "rewards", 3);
  btnSubmitCompleted = addPlain<Button>(node, "Btn_HandIn");
  // With an alpha of 0 the picture can't be seen, but as a hit target filling the title it still
  // takes the clicks for onTestLineClicked.
  auto& hidden = PlainParts::addPicture(tmp_title->node(), "dummyImg", {}, {}, {0, 0, 0, 0});
  hidden.rect().fill();
  hidden.hitTarget = true;
  dummyImg = hidden;
}

void FieldGuideDetailWidget::onWake() {
  GUIHelper::AddButtonHandler(btnSubmitCompleted, *this, &FieldGuideDetailWidget::OnSubmitCompleted);
  if (dummyImg)
    GUIHelper::AddButtonHandler(Live<Node>(dummyImg->node()), *this, &FieldGuideDetailWidget::onTestLineClicked);
}

// The window passes the selected entry of its list, which is null as long as nothing has been
// offered.
bool FieldGuideDetailWidget::Set(Ptr<const FieldGuideData> entry, FieldGuideWindow& window) {
  if (!entry) return false;
  data_ = entry;
  pwindow_ = window;
  DoInvalidate();
  return true;
}

// The window calls this on each of its own redraws, so it can run before an entry has been set.
void FieldGuideDetailWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!team || !data_) return;
  if (tmp_title) tmp_title->setText(FieldGuideDescTool::BuildName(data_->id));
  if (rewardList) rewardList->show<FieldGuideRewardWidget>(data_->rewards);
  if (thumbnailGrid)
    thumbnailGrid->show<FieldGuideThumbnailWidget>(
        *this, data_->thumbnails, [](FieldGuideDetailWidget& self, auto& target, auto& widget) {
          widget.Set(*self.data_, *target, [self = Live(self)](auto& pressed, auto& entry, auto& wanted, int) {
            self->OnSelectedThumbnail(pressed, entry, wanted);
          });
        });
  SceneHelper::rebuildLayoutSafe(thumbnailGridRTrans);
  // The button works only between completion and hand-in. Otherwise the key tells the two reasons
  // apart: the reward was already received, or the entry isn't completed yet.
  bool isReported = team->isFieldGuideElementRewarded(data_->id);
  GUIHelper::SetInteractable(
      btnSubmitCompleted, team->isFieldGuideCompleted(data_->id) && !isReported,
      Toast::Key(isReported ? "fieldguide.already_elementrewarded" : "fieldguide.notreport_elementrewarded"));
}

void FieldGuideDetailWidget::OnSelectedThumbnail(FieldGuideThumbnailWidget& widget, const FieldGuideData& entry,
                                                 const FieldGuideThumbnail& target) {
  // The meaning of a target depends on the type of its entry: an item for Acquisition, otherwise a
  // monster whose tid is used as the race.
  if (entry.type == FieldGuideType::Acquisition) return ItemTooltip::Show(target.getItemType(), widget.node());
  if (auto tooltip = MainUI::monsterTooltip()) tooltip->Show(RaceType(target.tid), widget.node());
}

void FieldGuideDetailWidget::redrawWindow() {
  if (pwindow_) pwindow_->Invalidate();
}

void FieldGuideDetailWidget::OnSubmitCompleted() {
  if (ContentsLockManager::isLocked(ContentLockType::FieldGuide)) return;
  auto team = Session::getTeamInfo();
  // Repeats the conditions of the button, since the progress may have changed since the last
  // redraw.
  if (!team || !data_ || !team->isFieldGuideCompleted(data_->id) || team->isFieldGuideElementRewarded(data_->id))
    return;
  auto request = make<FieldGuide_SubmitCompleted>();
  request->type = data_->type;
  request->id = data_->id;
  // The id is captured by value: the page may show another entry by the time the reply arrives,
  // and self.data_ would then mark the wrong one.
  NetMsgExtension::RequestWithLock(
      request, *this, [id = data_->id](FieldGuideDetailWidget& self, FieldGuide_SubmitCompleted::Result& reply) {
        // Must come before redrawWindow, which reads this state to disable the button. The team is
        // fetched again because the session may have changed during the request.
        if (auto team = Session::getTeamInfo()) team->applyFieldGuideElementRewarded(id);
        FieldGuideDescTool::receive(reply.reward, reply.rewardMailSent);
        Toast::ShowMsg(Toast::Key("fieldguide.elementrewarded"));
        self.redrawWindow();
      });
}

// Cheat for managers: completes the entry after three quick clicks. The server checks the permission.
void FieldGuideDetailWidget::onTestLineClicked() {
  auto team = Session::getTeamInfo();
  // The order matters: click() counts a click, so it is reached only for managers with an entry on
  // the page. Completion is tested last, so clicks on a completed entry are counted too but send
  // nothing.
  if (!team || !data_ || !Session::IsManager() || !click_.click() || team->isFieldGuideCompleted(data_->id)) return;
  auto request = make<CheatFieldGuideClear>();
  request->id = data_->id;
  NetMsgExtension::Request(request, *this, [](FieldGuideDetailWidget& self, CheatFieldGuideClear::Result& reply) {
    auto team = Session::getTeamInfo();
    if (!team || !reply.fieldGuideInfo) return;
    // Uses the id in the reply rather than data_, which may have changed in the meantime.
    int id = reply.fieldGuideInfo->subId;
    Logger::log(format("Clear mission id - {0}", id));
    team->fieldGuideInfo->ClearMission(team->Id(), id);
    self.redrawWindow();
  });
}

}  // namespace Kelvo
