/*
 * Lists the jobs with the team's level in each, describes one job with the price of raising it,
 * and announces a new level in a popup. JobListWidget holds the selection, and a click refreshes
 * the whole SkillWindow around it. JobDescWidget keeps the job it gets through Set() and reads the
 * level anew at each refresh.
 */
#include "Kelvo/screens/characters/JobListWidget.h"

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/skills/SkillWindow.h"
#include "Kelvo/ui/controls/Progress.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/JobTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(JobListItem, JobListWidget, JobDescWidget, JobLevelUpPopUp)

using SceneHelper::setActive;

static void describe(const JobData& job, Live<Label> name, Live<Label> desc, Live<Image> icon) {
  // The labels are optional, so a layout may leave out the name or the description.
  if (name) name->setText(MonsterDescTool::BuildJobName(job.type));
  if (desc) desc->setText(MonsterDescTool::BuildJobDesc(job.type));
  GUIHelper::setSprite(icon, job.icon);
}

void JobListItem::Set(const Ref<TeamInfo>& teamInfo, const JobData& job, bool isSelected) {
  if (!teamInfo) throw Error("teamInfo is missing");
  int level = teamInfo->team->GetJobLevel(job.type);
  describe(job, tmp_name, tmp_desc, icon);
  GUIHelper::setParamToLocalString(tmp_lv, {level});
  setActive(upgradable, false);
  setActive(selected, isSelected);
  if (levelGauge) levelGauge->Set(level, Data::table<GameParameters>()->maxJobLevel);
}

void JobListWidget::onEnable() {
  auto jobs = Data::table<JobTable>();
  // The selection starts at the first job each time the list is enabled, or at null if the table
  // is empty.
  selected = jobs->Count() > 0 ? jobs->getAt(0) : nullptr;
  // Called directly rather than through Invalidate(), so that the grid has its data before the
  // scroll position is reset below.
  DoInvalidate();
  if (grid && grid->HasData()) grid->setPos(0);
}

void JobListWidget::selectJob(Ptr<const JobData> job) {
  selected = job;
  // Without a SkillWindow around it, the list stores the selection but isn't redrawn.
  if (auto window = getParent<SkillWindow>()) window->Invalidate();
}

void JobListWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!team || !grid) return;
  auto jobs = Data::table<JobTable>();
  grid->show<JobListItem>(*this, jobs->Count(), [team, jobs](JobListWidget& self, int idx, JobListItem& cell) {
    auto job = jobs->getAt(idx);
    // The selection is read when the cell is filled, so a refresh shows the current one. Jobs are
    // compared by the address of their table row.
    cell.Set(team, *job, job == self.selected);
    SmartGridItem::Set(cell.node(), idx, self, [job](JobListWidget& list, int) { list.selectJob(job); });
  });
}

void JobDescWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_LevelUp, *this, [](JobDescWidget&) {}, "skill_up");
}

void JobDescWidget::Set(Ptr<const JobData> job) {
  data_ = job;
  Invalidate();
}

void JobDescWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  // Without a job or a team, the widget keeps what it showed before.
  if (!data_ || !team) return;
  int level = team->team->GetJobLevel(data_->type);
  auto costs = Data::table<SettingsTable>();
  describe(*data_, tmp_name, tmp_desc, icon);
  // Both prices are looked up with the current level and the job's own type of points.
  GUIHelper::setInt(tmp_pricePoint, costs->getReqJob(data_->reqPointType.view(), level));
  GUIHelper::setInt(tmp_priceCoin, costs->getReqJobGold(data_->reqPointType.view(), level));
  GUIHelper::setParamToLocalString(tmp_level, {level});
}

static const char* pictureOf(JobType job) {
  using enum JobType;
  switch (job) {
    case Mining:
      return "mining";
    case Fishing:
      return "fishing";
    case Herbalism:
      return "farming";
    case Assistant:
      return "cook";
    case Blacksmithing:
    case Tailoring:
    case Alchemy:
    case Jewelcrafting:
    case Leatherworking:
      // These five jobs share one picture.
      return "chrlevel";
    default:
      return nullptr;
  }
}

void JobLevelUpPopUp::Show(JobType job, int level) {
  auto* picture = pictureOf(job);
  // Herbalism, for example, gives icon/etc/icon_upbringing_farming.png. A job without a picture
  // gets an empty path instead of the name of a missing file.
  GUIHelper::setSprite(icon,
                       picture ? TexturePath(format("icon/etc/icon_upbringing_{0}.png", picture)) : TexturePath());
  GUIHelper::setInt(tmp_level, level);
  DoShow();
  // The popup closes by itself after the delay, so the caller needs to do nothing more.
  Close(closeDelay);
}

}  // namespace Kelvo
