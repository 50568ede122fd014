// The crafting itself: the request, the effects, and the experience gained.

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/enhancement/crafting/ItemCraftResultWindow.h"
#include "Kelvo/screens/enhancement/crafting/ItemCraftWindow.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace Kelvo {

using SceneHelper::setActive;

// --- request

void ItemCraftWindow::OnCraftButton() {
  // While openRequest_ holds a request, further clicks are ignored, so a double click sends a
  // single craft.
  if (openRequest_ || !selected_ || ContentsLockManager::isLocked(ContentLockType::Craft)) return;
  int times = toInt(count());
  // The button was enabled by the last onCountChanged(), so the same test runs again against the
  // team as it is now.
  if (Crafting::getRefusal(Session::getTeamInfo(), *selected_, times) != Crafting::Refusal::None)
    return Invalidate();  // the bag has changed; clicking the button again shows the reason
  auto request = make<CraftItem>();
  request->itemType = selected_->id;
  request->count = times;
  // True makes the progress bar run before the result is shown; the cheat passes false and goes
  // straight to the result.
  send(request, true);
}

// Works in manager sessions only. Unlike OnCraftButton() it asks neither the content lock nor
// getRefusal(), so a craft that the window would refuse is still sent.
void ItemCraftWindow::CheatCraftItem(bool forceCall) {
  if (!Session::IsManager() || !selected_ || openRequest_) return;
  auto request = make<CheatCraft>();
  request->itemType = selected_->id;
  request->count = toInt(count());
  request->forceCall = forceCall;
  send(request, false);
}

// Serves both CraftItem and CheatCraft: the two requests differ in type, but their replies are
// handled as the same CraftItem::Result.
template <class Request>
void ItemCraftWindow::send(const Ref<Request>& request, bool showsMaking) {
  // Stored before sending, because both callers test this field to refuse a second request.
  openRequest_ = request;
  // The count is copied here, so moving the slider while waiting doesn't change the number of
  // attempts reported later.
  auto onReply = [times = request->count, showsMaking](ItemCraftWindow& self, CraftItem::Result& reply) -> Handle {
    // The reply is booked before the window is checked: the items, payment and experience belong
    // to the team even if the window has gone or been hidden meanwhile. Only the effects depend on
    // the window.
    auto gained = applyResult(reply);
    if (self.isDestroyed() || !self.isActive()) return nullptr;
    return self.start(showsMaking ? self.CoEffSliderAction(times, &reply, gained)
                                  : self.doPlayEffect(times, &reply, gained));
  };
  NetMsgExtension::RequestWithLock(request, *this, onReply, [](ItemCraftWindow& self, const ReqError& error) {
    if (error.serverError && error.serverError->msg == "insufficient_inventory")
      Toast::ShowMsg(Toast::Key("craftitem.needinventoryspace"));
    self.Invalidate();  // the bag may contain less than the window shows
  });
}

// Books a reply in the session's team and returns what the experience animation needs. One source
// of gains is used: the reward if present, otherwise the added material, otherwise the added
// items. Without a team nothing is booked and the returned info is empty.
ItemCraftWindow::ExpAnimInfo ItemCraftWindow::applyResult(const CraftItem::Result& result) {
  auto team = Session::getTeamInfo();
  if (!team) return {};
  auto& bag = *team->inventory;
  if (result.reward)
    Session::applyReward(result.reward);
  else if (result.addedMaterial)
    bag.addMaterial(result.addedMaterial->type(), result.addedMaterial->num);
  else
    for (auto& item : result.addedItems) bag.addItem(item);

  auto job = result.job;
  auto& row = *team->team;
  int level = row.GetJobLevel(job);
  // result.exp is the new total, not the gain, so this has to be computed before SetJobExp()
  // overwrites the old total. With 120 before and 150 in the reply, the gain is 30.
  ExpAnimInfo gained{job, 0, result.exp - row.GetJobExp(job), row.GetJobExpRate(job), result.exp};
  row.SetJobExp(job, result.exp);
  // GetJobLevel() now sees the new experience, so the difference is the number of levels gained, 0
  // if none.
  gained.addJobLevel = row.GetJobLevel(job) - level;

  for (auto& paid : result.removed) bag.payMaterial(paid->type(), paid->num);
  // Fired last, so listeners see the bag with both the gains added and the materials paid.
  Session::fireInventoryModified();
  return gained;
}

// --- effects

Routine ItemCraftWindow::CoEffSliderAction(int tryCount, Ref<CraftItem::Result> result, ExpAnimInfo gained) {
  // The lock and the bar are switched on together and have to go off together on every way out:
  // here at the end, or in onDisable() if the routine is stopped halfway.
  for (auto& part : {makingEffect, objScreenLock}) setActive(part, true);
  for (float elapsed = 0; elapsed < effSliderTime; elapsed += frameTime.delta) {
    GUIHelper::setValue(effSlider, effSliderCurve.at(elapsed / effSliderTime));
    co_await nextFrame();
  }
  // The loop ends before the curve's end is reached. With a time of 1 and frames of 0.4 the last
  // value drawn is at 0.8, so the end is set separately.
  GUIHelper::setValue(effSlider, effSliderCurve.at(1));
  for (auto& part : {makingEffect, objScreenLock}) setActive(part, false);
  co_await doPlayEffect(tryCount, result, gained);
}

// A cut-scene hides all windows for a while, which stops their routines.
void ItemCraftWindow::onDisable() {
  // A stopped routine never reaches its own cleanup, and the screen lock would stay on when the
  // window returns.
  for (auto& part : {makingEffect, objScreenLock}) setActive(part, false);
}

// The parameters are taken by value because the routine may outlive the reply handler that started
// it.
Routine ItemCraftWindow::doPlayEffect(int tryCount, Ref<CraftItem::Result> result, ExpAnimInfo gained) {
  SoundPlayer::play("product_output");
  OnCraftResult(tryCount, *result, gained);
  co_await nextFrame();
}

void ItemCraftWindow::OnCraftResult(int tryCount, const CraftItem::Result& result, const ExpAnimInfo& gained) {
  showTrade(gained.job);  // the progress bar moves when the result closes
  // Selecting the same recipe again sets the count back to 1 and redraws the window from the
  // changed bag.
  select(selected_);
  if (!resultWindow) return ExpAnimationPlay(gained);
  auto items = result.reward ? result.reward->items : result.addedItems;
  auto materials = result.reward ? result.reward->materials : List<Ref<MaterialSchema>>();
  // A reward replaces the separate lists, just as in applyResult(). If no materials result, the
  // item list is shown, even when it is empty.
  if (!result.reward && result.addedMaterial) materials = {result.addedMaterial};
  if (materials.isEmpty())
    resultWindow->setItems(tryCount, items);
  else
    resultWindow->setMaterials(tryCount, materials);
  openChildWindow(resultWindow, {}, true);
  // The result window holds only a Live reference, since this window may be gone when it closes.
  resultWindow->onClosed = [self = Live(*this), gained] {
    if (!self) return;
    self->ExpAnimationPlay(gained);
    GUIHelper::setValue(self->effSlider, 0);
  };
}

// --- experience

void ItemCraftWindow::ExpAnimationPlay(const ExpAnimInfo& gained) {
  if (tmpExpText) tmpExpText->setText(format("Exp +{0}", gained.addJobExp));
  setActive(tmpExpText, true);
  auto team = Session::getTeamInfo();
  bool isTop = Crafting::IsJobMaxLevel(team, gained.job);
  // At the top level with a full bar there is nothing left to animate, so only the level text is
  // updated.
  if (isTop && imgSliderJobExp && imgSliderJobExp->fill >= 1) {
    int level = Data::table<LevelTable>()->GetLevel("job", gained.resultExp, GradeType::None);
    if (tmpJobLevel) tmpJobLevel->setText(format("lv.{0}", level));
    return;
  }
  // Measured in levels from the start of the old one: a rise from 0.8 of a level to 0.3 of the
  // next gives 1 + 0.3, so the animation runs from 0.8 to 1.3. At the top level no fraction is
  // added.
  float end = float(gained.addJobLevel) + (isTop ? 0 : Crafting::getJobFill(team, gained.job));
  // Two routines running at once would both write the same bar.
  stop(coExpAnimetion_);
  coExpAnimetion_ = start(CoExpAnimationPlay(gained.job, gained.prevRate, end, 1));
}

Routine ItemCraftWindow::CoExpAnimationPlay(JobType job, float start, float end, float time) {
  for (float elapsed = 0; elapsed <= time; elapsed += frameTime.delta) {
    float levels = start + curveExp.at(std::clamp(elapsed / time, 0.f, 1.f)) * (end - start);
    if (imgExpGauge) imgExpGauge->fill = Crafting::getFill(levels);
    co_await nextFrame();
  }
  // The last frame can fall short of the end, so the exact fill is set here, and the level text
  // changes only once the bar has arrived.
  showJobExp(job);
}

bool ItemCraftWindow::Close() {
  // The way back is dropped as well, so recipes stored in this visit don't bring up the back
  // button in the next.
  setActive(eff, false);
  if (resultWindow) resultWindow->Close();
  craftMaterialStackList_.clear();
  return WidgetWindow::Close();
}

}  // namespace Kelvo
