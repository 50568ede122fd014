/*
 * Shows a bar for timed work, then the gathered item and the gained job experience. Both `show`
 * methods reset the widget through `begin` and pick one of two plates, whose bar `onFrame` moves
 * by the elapsed time. A successful `hide` shows the contents of `rewardInfo` and starts
 * `growJobExp`, which closes the widget when it is done. The resource and the job level stored at
 * the start are needed until then, because the animation compares them with the new state of the
 * team.
 */
#include "Kelvo/screens/items/gathering/HarvestWidget.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/battle/hud/NpcHud.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LevelText.h"
#include "KelvoBattleLib/battle/Npc.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(HarvestWidget)

using SceneHelper::setActive;
using Kind = ResourceData::ResourceType;

// At this level the experience bar is shown full, whatever the rate is.
static bool isLastLevel(int level) { return level == Data::table<LevelTable>()->GetMaxLevel("job"); }

// A plate below the hero, who stands still while he works. The gathered item is shown at its right end.
void HarvestWidget::plain(Node& node) {
  using namespace PlainParts;
  const Vector2 size{300, 64};
  constexpr float picture = 48, bar = 12, line = 20;
  constexpr Colour time{0.45f, 0.75f, 0.95f}, exp{0.85f, 0.7f, 0.3f};
  setFixedLayout(node, size);
  // Leaves room for a picture at both ends. `left` is -102 plus 2 gaps and `width` is 204 minus 4
  // gaps, so `middle` comes out as 0.
  const float left = -size.x / 2 + picture + 2 * look.gap, width = size.x - 2 * picture - 4 * look.gap;
  const float middle = left + width / 2;

  texPathFishing = TexturePath(NpcHud::IconPath_Fishing);
  texPathHerbalism = TexturePath(NpcHud::IconPath_Gathering);
  texPathMining = TexturePath(NpcHud::IconPath_Mining);

  auto& job = addPlate(node, "job", HudLook::glass, look.round).node();
  objJob = job;
  imgJobIcon =
      addPicture(job, "trade", {(left - look.gap - picture / 2), 0}, {picture, picture}, look.field, look.round);
  tmpJobSystemMsg = addText(job, "message", {middle, 20}, {width, line}, look.small);
  sliderJob = addGauge(job, "progress", {middle, 4}, {width, bar}, time);
  tmpJobLevel = addText(job, "level", {middle, -12}, {width, line}, look.small);
  tmpJobLevel->colour = look.faint;
  sliderJobExp = addGauge(job, "exp", {middle, -26}, {width, 4}, exp);

  auto& other = addPlate(node, "other", HudLook::glass, look.round).node();
  objOther = other;
  tmpOtherSystemMsg = addText(other, "message", {0, 12}, {size.x, line}, look.small);
  for (auto& label : {tmpJobSystemMsg, tmpJobLevel, tmpOtherSystemMsg}) shrinkToFit(*label);
  sliderOther = addGauge(other, "progress", {0, -12}, {width, bar}, time);

  auto& found =
      addPicture(node, "found", {size.x / 2 - look.gap - picture / 2, 0}, {picture, picture}, look.field, look.round);
  resourceIcon = found;
  tmpItemCount = addText(node, "count", {size.x / 2 - look.gap - picture / 2, -18}, {picture, line}, look.small);
  tmpItemCount->side = TextSide::Right;
  // The plain bar has a fixed width, so this field stays null and `showOther` must check it.
  skipPlainFields(node, {"rtSliderOhter"});
}

// --- start of the work

void HarvestWidget::show(float harvestTime, Entity* target, const Text& message) {
  auto* npc = dynamic_cast<Npc*>(target);
  // Only NPCs and flags have a bar. For any other target, or none, the widget stays as it was,
  // even if it is still showing earlier work.
  if (!npc && (!target || target->entityType() != EntityType::Flag)) return;
  begin(harvestTime);
  if (!npc) return showOther("");
  auto& point = *npc->npcPointData();
  data_ = Data::row<ResourceTable>(point.resourceId);
  auto text = message;
  // A message from the caller takes precedence over the text for the type of resource.
  if (text.isEmpty() && data_) text = LocalStringMgr::getString("toasts", "harvest." + toText(data_->type));
  if (text.isEmpty() && !data_ && point.npcType == NpcType::CastleBattleTowerPoint)
    text = LocalStringMgr::getString("toasts", "castlebattletower.buinding");
  if (hasJob())
    showJob(text);
  else
    showOther(text);
}

void HarvestWidget::show(float harvestTime, const Text& message) {
  begin(harvestTime);
  showOther(message);
}

void HarvestWidget::begin(float harvestTime) {
  // An animation left from earlier work would hide the widget in the middle of the new work.
  stop(growing_);
  staysOpen_ = false;
  for (auto& group : {objJob, objOther}) setActive(group, false);
  setActive(resourceIcon, false);
  setActive(tmpItemCount, false);
  // `hasJob` relies on this: without a resource, `onFrame` moves the bar of the other plate.
  data_ = nullptr;
  harvestTime_ = harvestTime;
  startedAt_ = frameTime.sinceStart;
  node().setActive(true);
}

// Resources of type `search` have a table row too, but they give no job experience.
bool HarvestWidget::hasJob() const { return data_ && data_->type != Kind::search; }

void HarvestWidget::showJob(const Text& message) {
  setActive(objJob, data_->type == Kind::harvest || data_->type == Kind::mine || data_->type == Kind::fishing);
  GUIHelper::setValue(sliderJob, 0);
  if (imgJobIcon)
    GUIHelper::setSprite(imgJobIcon, data_->type == Kind::fishing ? texPathFishing
                                     : data_->type == Kind::mine  ? texPathMining
                                                                  : texPathHerbalism);
  // Must come before the experience bar is set, since that step reads `jobLevel_`.
  showLevel();
  GUIHelper::setValue(sliderJobExp,
                      isLastLevel(jobLevel_) ? 1 : Session::getTeamInfo()->team->GetJobExpRate(data_->job));
  if (tmpJobSystemMsg) tmpJobSystemMsg->setText(message);
}

void HarvestWidget::showLevel() {
  // Remembers the level before the reward, so that `growJobExp` can tell whether a new one was
  // reached.
  jobLevel_ = Session::getTeamInfo()->team->GetJobLevel(data_->job);
  auto name = LocalStringMgr::getString("jobnames", toText(data_->job));
  if (tmpJobLevel) tmpJobLevel->setText(format("{0} {1}", name, levelText(jobLevel_)));
}

void HarvestWidget::showOther(const Text& message) {
  setActive(objOther, true);
  GUIHelper::setValue(sliderOther, 0);
  if (!tmpOtherSystemMsg) return;
  tmpOtherSystemMsg->setText(message);
  if (rtSliderOhter) rtSliderOhter->setSize(Axis::Horizontal, tmpOtherSystemMsg->preferredWidth() + textWidthMargin);
}

void HarvestWidget::onFrame() {
  float passed = float(frameTime.sinceStart - startedAt_);
  // After 1 of 2 seconds the bar is at 0.5. A time of 0 gives a full bar and avoids a division by
  // zero.
  GUIHelper::setValue(hasJob() ? sliderJob : sliderOther,
                      harvestTime_ > 0 ? MathHelper::Clamp01(passed / harvestTime_) : 1);
}

// --- end of the work

void HarvestWidget::hide(bool finished, bool success) {
  // `staysOpen_` isn't reset when the routine ends, so the handle is checked as well. After
  // `dropJobExp` this is false even while the routine runs, and an unsuccessful end closes the
  // widget.
  bool isGrowing = staysOpen_ && growing_ && !growing_->done();
  if (!finished || !success) {
    // A late report of a failure must not cut off the animation of a success that was already
    // shown.
    if (!isGrowing) node().setActive(false);
    return;
  }
  CharacterWindow::InvalidateWnd();
  node().setActive(true);
  harvestTime_ = 0;  // fills the bar, since the server may have finished earlier
  showGain();
  // A cutscene hides the parent, and the routine that closes the widget wouldn't run.
  if (!isActiveAndEnabled()) return node().setActive(false);
  // A repeated success lets the running animation go on instead of starting its time again.
  if (isGrowing) return;
  stop(growing_);
  growing_ = start(growJobExp());
  staysOpen_ = true;
}

// Shows only the first kind of item. Fishing points have no icon of their own, so the caught fish determines it.
void HarvestWidget::showGain() {
  auto gained = rewardInfo && !rewardInfo->materials.isEmpty() ? rewardInfo->materials.first() : nullptr;
  GUIHelper::setCount(tmpItemCount, gained ? gained->num : 0);
  setActive(tmpItemCount, true);
  setActive(resourceIcon, true);
  if (!data_ || !resourceIcon) return;
  // Other resources show the icon from their own table row, even if nothing was gained.
  if (data_->type != Kind::fishing) {
    GUIHelper::setSprite(resourceIcon, data_->icon);
  } else if (auto fish = gained ? gained->data() : nullptr) {
    GUIHelper::setSprite(resourceIcon, ItemDescTool::getIcon(*fish).first);
  }
  rewardInfo = nullptr;
}

// If the job has gained a level, the bar fills up and starts again, all within the same time.
Routine HarvestWidget::growJobExp() {
  constexpr float rest = 1, lastRest = 2;
  float time = 0.5f;
  bool isLast = false;
  if (auto team = Session::getTeamInfo(); team && hasJob() && sliderJobExp) {
    // Starts from the value on the screen, which still shows the experience before the reward.
    float from = sliderJobExp->value(), to = team->team->GetJobExpRate(data_->job);
    int level = team->team->GetJobLevel(data_->job);
    isLast = isLastLevel(level);
    // At the last level the bar only fills up. If it is full already, the loop ends before its
    // first step. A gain of several levels also passes the end of the bar only once.
    if (isLast || level > jobLevel_) {
      // The rest of the old level plus the part of the new one. From 0.8 to 0.1 this is 0.3, so
      // the bar is full after about 0.33 of the 0.5 seconds, and the remaining time moves it from
      // 0 to 0.1 at nearly the same speed.
      float way = to - from + 1, passed = 0;
      for (float at = from; at < 1; passed += frameTime.delta) {
        at = std::min(1.0f, from + way * passed / time);
        GUIHelper::setValue(sliderJobExp, at);
        co_await nextFrame();
      }
      showLevel();
      // After a long frame there may be no time left. The next loop then doesn't run, so it never
      // divides by zero.
      time -= passed;
      from = 0;
    }
    for (float passed = 0; passed < time && !isLast; passed += frameTime.delta) {
      GUIHelper::setValue(sliderJobExp, from + (to - from) * passed / time);
      co_await nextFrame();
    }
    // The loop stops short of the target, so the exact value is set here.
    if (!isLast) GUIHelper::setValue(sliderJobExp, to);
  }
  // A `search` resource skips the animation but still stays for 1 second, while work without a
  // resource closes at once.
  if (data_) co_await seconds(isLast ? lastRest : rest);
  node().setActive(false);
}

// Stays hidden when its parent is activated again.
void HarvestWidget::onDisable() { node().setActive(false); }

}  // namespace Kelvo
