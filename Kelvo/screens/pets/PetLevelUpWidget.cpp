/*
 * Lets the player choose food for a pet or vehicle, previews the level it would reach, and feeds
 * it in one or more requests. Chosen food gathers in selectGrid->accumList, CalcAccumExp turns it
 * into accumExp_, and onFrame moves the gauge towards the eater's own experience plus that amount.
 * OnClickBtn_Ok freezes the selection in a Feeding; feed then sends one batch after the other,
 * onFed books each reply, and finish updates the team and the panel. Set has to name the eater
 * first, since the calculations dereference companion_.
 */
#include "Kelvo/screens/pets/PetLevelUpWidget.h"

#include "engine/play/Particles.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/items/filters/ItemFilterOptionWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/game/PetBtn.h"
#include "Kelvo/ui/game/VehicleBtn.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/motion/ScaleTween.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Belongings.h"
#include "KelvoBattleLib/model/items/FeedingExp.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemMaterialList.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PetLevelUpWidget, VehicleLevelUpWidget)

using SceneHelper::setActive;

template <class T>
void CompanionLevelUpWidget<T>::onWake() {
  GUIHelper::AddButtonHandler(btn_Ok, *this, &CompanionLevelUpWidget::OnClickBtn_Ok);
  GUIHelper::AddButtonHandler(btn_Reset, *this, &CompanionLevelUpWidget::OnClickBtn_Reset);
  // The callback holds the panel only through a Live reference and tests it, because the filter
  // widget could call after the panel is gone.
  if (filterWidget)
    filterWidget->containAction = [self = Live(*this)] {
      if (self) self->onClickAutoAllExp();
    };
}

template <class T>
void CompanionLevelUpWidget<T>::Set(const Owned& eater) {
  if (!eater) return Show(false);
  companion_ = eater;
  accumExp_ = 0;
  // Starting from the eater's own values keeps the gauge from running, and the level from pulsing,
  // merely because another eater was opened.
  shownExp_ = eater->exp;
  shownLevel_ = FeedingExp(*eater).levelAt(shownExp_);
  // A pulse cut short by closing the panel would leave the label enlarged, so it is stopped and
  // the scale restored.
  if (auto pulse = tmp_levelAfter ? tmp_levelAfter->node().template get<ScaleTween>() : nullptr) {
    pulse->setEnabled(false);
    pulse->node().setScale(Vector3::one);
  }
  if (selectGrid)
    selectGrid->Init(*this, [self = Live(*this)] {
      if (self) self->SetSelectItemList();
    });
  for (auto& effect : {levelUpEff, expUpEff}) setActive(effect, false);
  Show(true);
}

template <class T>
void CompanionLevelUpWidget<T>::DoInvalidate() {
  auto team = Session::getTeamInfo();
  if (!companion_ || !team) return;
  if (auto known = T::find(*team, companion_->Id)) companion_ = known;  // a reconnect creates new records
  // The gauge starts from what it shows at this moment, even in the middle of a movement, so a
  // changed selection doesn't make it jump.
  startExp_ = shownExp_;
  gaugeElapsed_ = 0;
  if (icon) {
    icon->Set(companion_);
    setActive(icon->riding, false);
  }
  if (selectGrid) selectGrid->InvalidateNow();
  InvalidateList();
}

// --- selecting food

template <class T>
void CompanionLevelUpWidget<T>::SetSelectItemList() {
  // Offers the food that isn't chosen yet: items as they are, stacks split into units of one so
  // that each unit can be chosen separately.
  auto team = Session::getTeamInfo();
  if (!team) return;
  auto& chosen = selectGrid->accumList;
  List<Ref<ItemSchema>> items = empty;
  for (auto& item : team->inventory->items)
    if (isFood(*item) && !chosen.contains(item)) items.add(item);

  Stacks::All taken = empty;
  for (auto& food : chosen)
    if (food->isStackable()) Stacks::add(taken, 0, food->itemType(), 1);
  List<Ref<MaterialSchema>> units = empty;
  for (auto& stack : team->inventory->stackables) {
    if (!isFood(*stack)) continue;
    // Takes the chosen units off the stack and returns what is left of it. With 2 units chosen
    // from a stack of 5, 3 are offered; units used up here no longer count against a later stack
    // of the same type.
    int left = Stacks::removeFromAll(taken, stack->type(), stack->num);
    for (int i = 0; i < left; ++i) units.add(make<MaterialSchema>(stack->teamId, stack->type(), 1));
  }
  selectGrid->SetListUpdate(items, units);
}

template <class T>
void CompanionLevelUpWidget<T>::InvalidateList() {
  if (!selectedGrid || !selectGrid) return;
  selectedGrid->show<ItemIconWidget>(
      *this, selectGrid->accumList,
      [](CompanionLevelUpWidget& self, const Ref<IBelongItem>& food, ItemIconWidget& cell) {
        // The callback keeps the food itself and not its position, so a tap still takes back the
        // right piece after the list has shifted.
        MaterialAccumGrid::Show(cell, food);
        cell.callback = whileAlive(self, [food](CompanionLevelUpWidget& self) { self.OnTakenBack(food); });
      });
}

// Taking food back can make room again, so isMaxExp is worked out anew and not just left set.
template <class T>
void CompanionLevelUpWidget<T>::OnTakenBack(const Ref<IBelongItem>& food) {
  selectGrid->accumList.remove(food);
  selectGrid->isMaxExp = !CalcAccumExp(selectGrid->accumList);
  Invalidate();
}

// Computes the whole meal afresh, so the result holds after additions and removals alike, and
// stores it in accumExp_ for the gauge. The sum is formed in 64 bits, as two large int values
// could overflow.
template <class T>
bool CompanionLevelUpWidget<T>::CalcAccumExp(const Food& chosen) {
  FeedingExp feeding(*companion_);
  accumExp_ = feeding.expOfMeal(chosen);
  return !feeding.isFull(int64_t(feeding.exp()) + accumExp_);
}

template <class T>
bool CompanionLevelUpWidget<T>::OnAccum(const Food& chosen) {
  Invalidate();
  return CalcAccumExp(chosen);
}

// The node is activated before its particles are restarted. Only the first particle system is
// played; an effect without one is merely made visible.
static void play(const Live<Node>& effect) {
  setActive(effect, true);
  if (!effect) return;
  if (auto particles = effect->getBelow<Particles>(true); !particles.empty())
    LevelEffects::playFromStart(particles.front());
}

template <class T>
void CompanionLevelUpWidget<T>::AccumFinish() {
  play(expUpEff);
}

template <class T>
void CompanionLevelUpWidget<T>::onClickAutoAllExp() {
  if (!companion_ || !selectGrid || selectGrid->isMaxExp) return;
  FeedingExp feeding(*companion_);
  // Starts with the experience of the food chosen so far, so that the new picks only fill the
  // remaining room.
  double gained = accumExp_;
  Food picked = empty;
  auto pick = [&](const auto& offered) {
    auto wanted = filterWidget->GetItemList(offered);
    return feeding.pick(Food(wanted.begin(), wanted.end()), picked, gained);
  };
  // Single units go first. The items are looked at only if the units didn't fill the eater, since
  // || stops at the first true.
  selectGrid->isMaxExp = pick(selectGrid->units()) || pick(selectGrid->items());
  if (picked.isEmpty()) return;
  selectGrid->accumList.addAll(picked);
  // Recomputes accumExp_ from the complete list; the running sum in gained served only the
  // picking.
  OnAccum(selectGrid->accumList);
  AccumFinish();
}

// The shown experience is left alone, so the gauge runs back to the eater's own value from where
// it stands.
template <class T>
void CompanionLevelUpWidget<T>::OnClickBtn_Reset() {
  accumExp_ = 0;
  if (selectedGrid) selectedGrid->setPos(0);
  selectGrid->ResetAccum();
  Invalidate();
}

// --- gauge

template <class T>
void CompanionLevelUpWidget<T>::onFrame() {
  constexpr float duration = 1;
  if (gaugeElapsed_ < 0 || !companion_) return;
  // The last step shows the exact target, without the rounding of the float interpolation.
  if (gaugeElapsed_ >= duration) return EffExpSliderFinish();
  // Negative when food was put back. With 180 shown, 100 owned and nothing chosen, the way is -80,
  // and after half a second the gauge stands at 140.
  int64_t way = int64_t(companion_->exp) + accumExp_ - startExp_;
  showExp(toLong(float(startExp_) + gaugeElapsed_ / duration * float(way)));
  gaugeElapsed_ += frameTime.delta;
}

// Also called by finish to end a movement at once: the negative time makes onFrame return early.
template <class T>
void CompanionLevelUpWidget<T>::EffExpSliderFinish() {
  gaugeElapsed_ = -1;
  showExp(int64_t(companion_->exp) + accumExp_);
}

template <class T>
void CompanionLevelUpWidget<T>::showExp(int64_t total) {
  FeedingExp feeding(*companion_);
  int before = feeding.levelAt(feeding.exp()), after = feeding.levelAt(total);
  shownExp_ = total;
  GUIHelper::setInt(tmp_levelBefore, before);
  GUIHelper::setInt(tmp_levelAfter, after);
  // Pulses only when the level rises above both the eater's own and the one shown last; exchange
  // stores the new level in the same step. From 6 to 7 with an own level of 5 it pulses, back from
  // 7 to 6 it doesn't.
  if (tmp_levelAfter && after > std::max(before, std::exchange(shownLevel_, after)))
    ScaleTween::Play(tmp_levelAfter->node(), 1.3f, 1, 0.3f, false, EaseValue::Method::EaseInOut,
                     EaseValue::Style::Once);
  // Once the food lifts the eater to another level, the gauge covers that level's span, in which
  // the experience it already had fills nothing.
  if (after == before)
    GUIHelper::SetExp(T::levelTable, feeding.grade(), feeding.exp(), nullptr, expSlider);
  else
    GUIHelper::setValue(expSlider, 0);
  GUIHelper::SetExp(T::levelTable, feeding.grade(), total, tmp_expLabel, expSliderAdded);
}

// --- feeding

template <class T>
struct CompanionLevelUpWidget<T>::Feeding : Object {
  // Filled once when the button is pressed. The batches are addressed by index into it, so it must
  // not change until finish.
  ItemMaterialList food;
  // The panel may be set to another eater while a request is under way; finish compares this id
  // before it touches the display.
  uint64_t eaterId = 0;
  // Level before the first batch, so that a rise spread over several batches is celebrated once.
  int levelBefore = 0;
  Owned fed;  // the record from the last reply
};

// An open request blocks a second press, which would otherwise send the same food again.
template <class T>
void CompanionLevelUpWidget<T>::OnClickBtn_Ok() {
  if (!companion_ || openRequest_ || selectGrid->accumList.isEmpty()) return;
  auto feeding = make<Feeding>();
  feeding->eaterId = companion_->Id;
  feeding->levelBefore = FeedingExp(*companion_).levelAt(companion_->exp);
  // The selection holds stackable food as units of one; here they are added up by type, so three
  // equal units become one stack of 3.
  Stacks::All stacks = empty;
  for (auto& food : selectGrid->accumList)
    if (food->isStackable())
      Stacks::add(stacks, 0, food->itemType(), 1);
    else
      feeding->food.AddItem(food.template as<ItemSchema>(), 0);
  for (auto& stack : stacks) feeding->food.AddMaterial(stack, stack->num, true, 0);
  feed(feeding, 0);
}

// Sends as much food as fits into one request. It leaves the selection when the reply arrives, so that an interrupted
// feeding can be continued.
template <class T>
void CompanionLevelUpWidget<T>::feed(const Ref<Feeding>& feeding, int firstIndex) {
  auto request = make<typename T::LevelUp>();
  (*request).*T::eaterId = feeding->eaterId;
  request->itemUids = empty;
  request->materials = empty;
  // Returns the index at which the next batch starts, or a negative number when nothing was left
  // to pack. The request made above is then dropped unsent.
  int next = feeding->food.pack(&request->itemUids, &request->materials, firstIndex,
                                Data::table<GameParameters>()->MaxSellItemCount);
  if (next < 0) return finish(*feeding);
  openRequest_ = request;
  // The next batch is sent only after this one's reply has been booked. Each reply replaces the
  // eater's record, so finish applies just the newest.
  auto onReply = [=](CompanionLevelUpWidget& self, typename T::LevelUp::Result& reply) {
    feeding->fed = reply.*T::eater;
    self.onFed(*request);
    self.feed(feeding, next);
  };
  NetMsgExtension::RequestWithLock(request, *this, onReply,
                                   [=](CompanionLevelUpWidget& self, const ReqError&) { self.finish(*feeding); });
}

// The bag is updated before the check for a destroyed panel, because the server has used up the
// food even if the player has closed the window.
template <class T>
void CompanionLevelUpWidget<T>::onFed(const typename T::LevelUp& request) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  auto& bag = *team->inventory;
  for (auto id : request.itemUids) bag.removeItem(id);
  for (auto& stack : request.materials) bag.payMaterial(stack->type(), stack->num);
  if (isDestroyed()) return;
  // Copies, because the counting below reduces the stacks and the request's own must stay as they
  // are.
  auto eaten = request.materials.convertAll([](auto& stack) { return make<MaterialSchema>(*stack); });
  selectGrid->accumList.removeIf([&](auto& food) {
    if (!food->isStackable()) return request.itemUids.contains(food->ID());
    // Each chosen unit tries to take one from what was eaten and leaves the selection if that
    // succeeds. With 5 units chosen and 3 eaten, three go and two stay.
    return Stacks::removeFromAll(eaten, food->itemType(), 1) == 0;
  });
}

template <class T>
void CompanionLevelUpWidget<T>::finish(const Feeding& feeding) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // The team gets the new record before the windows are refreshed, so that they draw the fed
  // state.
  if (feeding.fed) T::update(*team, *feeding.fed);
  WindowManager::Invalidate();  // also after an error, which keeps what was fed before
  if (isDestroyed() || companion_->Id != feeding.eaterId) return;
  selectGrid->isMaxExp = !CalcAccumExp(selectGrid->accumList);
  InvalidateNow();
  // The gain has moved from the selection into the eater's own experience, for example from 100 +
  // 80 to 180 + 0. The total hardly needs a movement, so the gauge is set directly.
  EffExpSliderFinish();
  if (FeedingExp(*companion_).levelAt(companion_->exp) > feeding.levelBefore) play(levelUpEff);
}

// The member functions are defined in this source file, so another kind of companion needs its own
// instantiation here to link.
template class CompanionLevelUpWidget<PetTraits>;
template class CompanionLevelUpWidget<VehicleTraits>;

// --- plain template

template <class T>
static void addParts(Node& node, CompanionLevelUpWidget<T>& panel) {
  using namespace PlainParts;
  // Builds the controls in code and stores each in the panel's matching field, which the methods
  // above work with.
  constexpr float side = 96;
  addBackground(node, look.panel);
  auto& title = addPlain<Label>(node, "title");
  title.colour = look.title;
  localize(title, "petstatus", "levelup");
  node.add<PlainLayout>().title = title.rect();

  Node& head = create("head", &node);
  setFixedLayout(head, {look.column, side});
  panel.icon = addPlain<typename T::Button>(head, "eater");
  pin(panel.icon->node(), {0, 0.5f}, {});
  auto addLevel = [&](const char* name, float x) -> Live<Label> {
    return pin(addText(head, name, {}, {60, look.line}, look.large), {0, 1}, {x, 0});
  };
  panel.tmp_levelBefore = addLevel("before", side + look.gap);
  addLevel("arrow", side + 60)->setText("→");
  panel.tmp_levelAfter = addLevel("after", side + 112);
  auto& bar = addPicture(head, "exp", {}, {}, look.field);
  stretch(bar.node(), {0, 0}, {1, 0}, {side + look.gap, look.gap}, {0, -look.gap - 30});
  panel.expSliderAdded = addGauge(bar.node(), "added", {}, {}, {0.25f, 0.62f, 0.32f, 1});
  panel.expSlider = addGauge(bar.node(), "own", {}, {}, look.button);
  panel.tmp_expLabel = addText(bar.node(), "text", {}, {}, look.small);
  // Both gauges and the text cover the whole bar, so the own and the added experience are measured
  // on the same length.
  for (auto* part : bar.node().children()) part->rect()->fill();
  panel.expUpEff = LevelEffects::addPlainFlash(panel.icon->node(), "grows", {1, 1, 1, 0.3f})->node();
  panel.levelUpEff = LevelEffects::addPlainFlash(panel.icon->node(), "risen", {1, 0.85f, 0.4f, 0.6f})->node();

  panel.filterWidget = addPlain<ItemFilterOptionWidget>(node, "filter");
  panel.filterWidget->widgetType = T::levelUpFilter;
  Rect::of(panel.filterWidget->node()).setSize({look.column, 360});
  auto& food = addPlainGrid(node, "food", Vector2::one * 80);
  // The accumulating grid sits on the scroll node of the food list and is told which list it
  // serves.
  panel.selectGrid = food.scroll->node().template add<MaterialAccumGrid>();
  panel.selectGrid->listGrid = food;
  panel.selectedGrid = addPlainGrid(node, "chosen", Vector2::one * 80);
  panel.btn_Reset = addPlain<Button>(node, "Btn_PutBack");
  panel.btn_Ok = addPlain<Button>(node, "Btn_FeedIt");
}

// The node must already carry the widget, as the result of get is dereferenced unchecked.
void PetLevelUpWidget::plain(Node& node) { addParts(node, *node.get<PetLevelUpWidget>()); }
void VehicleLevelUpWidget::plain(Node& node) { addParts(node, *node.get<VehicleLevelUpWidget>()); }

}  // namespace Kelvo
