/*
 * Shows a reward as a grid of cards, after an optional intro, and turns them one after another.
 * `showCards` picks a template, fills the grid and either lets the intro play or calls
 * `turnCards`, which opens the first card; the animation events set up in `SetStoreResultList`
 * pass the turn along. High-grade cards stay closed in that round. `OnCompleteFlipAnimation` then
 * lets each tap open one of them through the large card, and is called again when that card has
 * moved back, until none is left and the bottom panel appears. `introEnded_` decides whether a
 * click ends the intro or may close the window.
 */
#include "Kelvo/screens/store/StoreResultWindow.h"

#include <algorithm>

#include "engine/play/TimelinePlayer.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/screens/store/FullScreenBlockButton.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/motion/PositionTween.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(StoreResultWindow, StoreResultWindow::CardTable)

using SceneHelper::setActive;

// --- plain template

void StoreResultWindow::CardTable::onFrame() {
  // The template cell is inactive, so it isn't counted.
  int count = SceneHelper::GetActiveChildCount(cards->node());
  auto room = Rect::of(node()).size(), step = cards->cell() + cards->spacing();
  // Rounds up: 7 cards in 3 columns need (7 + 2) / 3 = 3 rows.
  auto rowsIn = [&](int columns) { return (count + columns - 1) / columns; };
  auto sizeIn = [&](int columns) {
    constexpr float maxScale = 1.6f;
    return std::min({room.x / step.x / float(columns), room.y / step.y / float(rowsIn(columns)), maxScale});
  };
  int columns = 1;
  // Keeps the number of columns that allows the largest scale, and the smaller number on a tie.
  // For 6 cards, a step of 160 x 210 and a room of 960 x 420, one to six columns give 0.33, 0.67,
  // 1, 1, 1 and 1, so 3 columns are used.
  for (int more = 2; more <= count; ++more)
    if (sizeIn(more) > sizeIn(columns)) columns = more;
  if (cards->count() != columns) cards->setLines(GridLines::Columns, columns);
  // The lower bound keeps the scale positive while the table has no room.
  cards->node().setScale(Vector3::one * std::max(sizeIn(columns), 0.01f));
  // The last column and row have no spacing after them: 3 columns with a step of 160 and a spacing
  // of 10 are 470 wide.
  Rect::of(cards->node()).setSize(Vector2(float(columns), float(rowsIn(columns))) * step - cards->spacing());
}

void StoreResultWindow::plain(Node& node) {
  using namespace PlainParts;
  coverScreen(node);
  auto& back = *node.get<Image>();
  back.bare = {0.03f, 0.04f, 0.07f, 0.96f};
  back.hitTarget = true;
  constexpr float below = 0.2f;  // fraction of the height for the panel below the cards

  auto& table = addPart(node, "table", {}, {});
  stretch(table, {0, below}, {1, 1}, {look.margin, 0}, {look.margin, 3 * look.margin});
  auto& cards = addPart(table, "cards", {}, {});
  auto& layout = cards.add<GridLayout>();
  layout.setCell({150, 200});
  layout.setSpacing({look.margin, look.margin});
  layout.setLines(GridLines::Columns, 1);
  table.add<CardTable>().cards = layout;
  auto& cell = addPart(cards, "Cell", {}, {});
  cell.setActive(false);
  grid = cards.add<SmartGrid>();
  grid->cell = cell;
  grid->keepInitialSize = false;

  auto addLine = [](Node& parent, const char* key) -> Node& {
    auto& label = addText(parent, key, {}, {600, look.line}, look.normal);
    localize(label, "StoreResultWindow_Small", key);
    return label.node();
  };
  auto& mail = addPart(node, "mail", {}, {600, look.line});
  pin(mail, {0.5f, 1}, {0, 0});
  mailSentObj = mail;
  mailSentToMe = addLine(mail, "mail.mine");
  mailSendToOthers = addLine(mail, "mail.others");

  auto& bottom = addPart(node, "bottom", {}, {});
  stretch(bottom, {0, 0}, {1, below});
  auto& panel = addPart(bottom, "panel", {}, {720, 140});
  bottomPanelObj = bottom;
  bottomAni = panel.add<PositionTween>();
  bottomAni->s = {0, -200, 0};
  bottomAni->e = {};
  bottomAni->duration = 0.3f;
  bottomAni->hideOnFinish = false;
  pin(addLine(panel, "close"), {0.5f, 0}, {});
  panel.add<FitContent>();  // keeps PlainLayout from rearranging the children
  auto place = [](auto& offer) {
    Rect::of(offer.node()).setSize({420, 104});
    pin(offer.node(), {0.5f, 1}, {});
    return &offer;
  };
  rebuyPanel = place(addPlain<StoreRebuyWidget>(panel, "again"));
  recombinePanel = place(addPlain<StoreRecombineWidget>(panel, "combine"));
  animationStoreResultItem = addPlain<StoreResultMoveAnimation>(node, "large");
  fullScreenBlockButton = addPlain<FullScreenBlockButton>(node, "taps");
  // These fields stay empty in the plain template, so code that uses the viewer, the director or
  // the event has to check for null.
  skipPlainFields(node, {"bg", "modelViewer", "director", "timeEvent"});
}

// --- opening

void StoreResultTimelineEvent::onEnable() {
  if (auto handler = callback) handler();
  // Deactivates itself so that the next activation raises the event again.
  node().setActive(false);
}

void StoreResultWindow::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &StoreResultWindow::onClick);
  SceneHelper::GetOrAddComponent<OpenInfoBar>(node());  // hides the info bar while the cards are visible
  if (modelViewer) modelViewer->LoadNull();
  if (!timeEvent) return;
  // The event acts like a click, so whichever comes first, tap or event, ends the intro.
  timeEvent->callback = whileAlive(*this, &StoreResultWindow::onClick);
}

void StoreResultWindow::onEnable() { StoreResultMoveAnimation::setOrthographic(true); }

void StoreResultWindow::onDisable() {
  StoreResultMoveAnimation::setOrthographic(false);
  if (auto sounds = SoundPlayer::Instance) sounds->endControlWithTimeline();
  // The list is emptied before the cards are reset, so nothing called from here finds old cards in
  // it.
  for (auto& card : std::exchange(storeResultList_, List<Live<StoreResultItem>>(empty))) {
    if (!card || !card->anim) continue;
    // `OnClickItemCard` may have hidden this node, if the window goes away while the large card is
    // out.
    card->anim->node().setActive(true);
    card->anim->ResetAnimation();
  }
  if (animationStoreResultItem) animationStoreResultItem->Clear();
  if (fullScreenBlockButton) fullScreenBlockButton->ClearBlock();
}

Live<StoreResultWindow> StoreResultWindow::showResultEff(const Ref<RewardInfo>& reward, uint64_t mailSentTarget,
                                                         GradeType highGradeEffect, const Ref<SystemMsgConfig>& config,
                                                         Callback<> onClosed) {
  // Target 0 means that the reward wasn't mailed, so it is added to the session now. A mailed
  // reward isn't applied here.
  if (mailSentTarget == 0) Session::applyReward(reward);
  return showCards(reward, mailSentTarget, highGradeEffect, config, std::move(onClosed));
}

Live<StoreResultWindow> StoreResultWindow::showCards(const Ref<RewardInfo>& reward, uint64_t mailSentTarget,
                                                     GradeType highGradeEffect, const Ref<SystemMsgConfig>& config,
                                                     Callback<> onClosed) {
  int things = 0;  // points have cards, too, but don't affect the choice of the template
  if (reward) things = reward->items.size() + reward->materials.size() + reward->vehicles.size() + reward->pets.size();
  // 12 items and 3 kinds of points still use the small template, 13 items the extra small one. A
  // null reward counts as 0 and gets the big one.
  Text name = things <= 1    ? "StoreResultWindow_Big"
              : things <= 12 ? "StoreResultWindow_Small"
                             : "StoreResultWindow_XSmall";
  for (auto* other : {"StoreResultWindow_Big", "StoreResultWindow_Small", "StoreResultWindow_XSmall"}) {
    auto before = WindowManager::get<StoreResultWindow>(false, other);
    if (!before || !before->isActive()) continue;
    // Dropped first, so that replacing a window doesn't run the callback of its earlier caller.
    before->onClosed = {};
    name == other ? before->Show(false) : void(before->Close());
  }
  auto window = WindowManager::open<StoreResultWindow>(false, {}, name);
  if (!window) return nullptr;
  window->systemMsgConfig_ = config;
  window->onClosed = std::move(onClosed);
  window->Set(reward, mailSentTarget, highGradeEffect);
  // `turnCards` shows the background and the mail text again, `OnCompleteFlipAnimation` the bottom
  // panel.
  for (auto& later : {window->bottomPanelObj, window->bg, window->mailSentObj}) setActive(later, false);
  setActive(window->bottomAni, false);
  // Both offers start hidden, so `SetRebuy` and `SetRecombine` take effect only when called after
  // this method.
  setActive(window->rebuyPanel, false);
  setActive(window->recombinePanel, false);
  if (window->animationStoreResultItem) window->animationStoreResultItem->Init();
  // Must be reset before `turnCards`, which sets it; a window that is shown again would otherwise
  // skip its intro state.
  window->introEnded_ = false;
  auto film = window->director;
  // While the intro plays, the grid stays hidden until a tap or the timeline event calls
  // `turnCards`. Without an intro, the cards start at once.
  if (film && film->isPlaying()) {
    setActive(window->grid, false);
    if (auto sounds = SoundPlayer::Instance) sounds->volumeControlWithTimeline(*film);
  } else {
    window->turnCards();
  }
  return window;
}

void StoreResultWindow::Set(const Ref<RewardInfo>& reward, uint64_t mailSentTarget, GradeType highGradeEffect) {
  // Stored before the grid is filled, because the lambda below reads it for each card.
  highGradeEffect_ = highGradeEffect;
  if (grid)
    grid->show<StoreResultItem>(*this, Elem::of(reward), [](StoreResultWindow& self, const Elem& elem, auto& card) {
      card.Set(elem, self.highGradeEffect_, whileAlive(self, &StoreResultWindow::OpenCard));
    });
  // With target 0 both lines are hidden; the player's own team id shows the first, any other id
  // the second.
  bool isMine = mailSentTarget == Session::teamId();
  setActive(mailSentToMe, mailSentTarget != 0 && isMine);
  setActive(mailSendToOthers, mailSentTarget != 0 && !isMine);
  Invalidate();
}

void StoreResultWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  if (grid) grid->Refresh(true);
}

// In the plain template the offer lies inside the bottom panel, so it isn't visible until the
// cards are done.
void StoreResultWindow::SetRebuy(const StoreData& storeData) {
  if (!rebuyPanel) return;
  setActive(rebuyPanel, true);
  rebuyPanel->Set(storeData);
}

void StoreResultWindow::SetRecombine(Live<IRecombineWidget> recombineWidget) {
  if (!recombinePanel) return;
  setActive(recombinePanel, true);
  recombinePanel->Set(recombineWidget);
}

// --- the cards

static bool isOpen(const Live<StoreResultItem>& card) { return !card || card->IsOpen; }

void StoreResultWindow::onClick() {
  if (!introEnded_) return turnCards();  // the intro may still be running, or have ended by itself
  // Missing cards count as open, and an empty list passes too, so a window without cards closes on
  // this click.
  if (std::ranges::all_of(storeResultList_, isOpen)) Close();
}

void StoreResultWindow::setTapHandler(Callback<> action) {
  if (fullScreenBlockButton) fullScreenBlockButton->SetBlock(std::move(action));
}

// Opens the cards one after another, except for the best ones.
void StoreResultWindow::turnCards() {
  introEnded_ = true;
  if (director) {
    director->stop();
    for (auto* child : director->node().children()) child->setActive(false);
  }
  setActive(grid, true);
  setActive(mailSentObj, true);
  setActive(bg, true);
  auto rig = modelViewer ? modelViewer->getPlayableDirector() : nullptr;
  // Only jumps forward: a rig that is already past this time keeps playing from where it is.
  if (rig && rig->time() < rewardJumpTime) rig->setTime(rewardJumpTime);
  SetStoreResultList();
  if (storeResultList_.isEmpty()) return OnCompleteFlipAnimation();
  // The empty action catches taps while the cards turn, so they don't reach `onClick`.
  setTapHandler([] {});
  storeResultList_[0]->OpenCard();
}

// Chains the cards. With three of them, "next" of the first opens the second, and "next" of the
// second opens the third, whether or not they are high-grade. The last one calls
// `OnCompleteFlipAnimation`.
void StoreResultWindow::SetStoreResultList() {
  storeResultList_ = empty;
  for (auto& cell : grid ? grid->Objs() : std::vector<Live<Node>>()) {
    auto card = cell && cell->active() ? cell->get<StoreResultItem>() : nullptr;
    if (!card) continue;
    card->SetFront(false);
    card->IsOpen = false;
    storeResultList_.add(card);
  }
  auto finish = whileAlive(*this, &StoreResultWindow::OnCompleteFlipAnimation);
  for (int i = 0; i < storeResultList_.size(); ++i) {
    auto& card = *storeResultList_[i];
    if (!card.anim) continue;
    // Cards can be collected again for another reward, so handlers of the earlier chain are
    // removed first.
    card.anim->onNextEvent = card.anim->onComplete = {};
    if (storeResultList_.has(i + 1))
      card.anim->onNextEvent = [next = storeResultList_[i + 1]] {
        if (next) next->OpenCard();
      };
    else  // a high-grade card isn't flipped yet, so it never raises "end"
      (card.isHigh() ? card.anim->onNextEvent : card.anim->onComplete) = finish;
  }
}

void StoreResultWindow::OnCompleteFlipAnimation() {
  // With two high-grade cards this method runs three times: after the chain, after the first card
  // and after the second. Only the last run gets past this check.
  if (!std::ranges::all_of(storeResultList_, isOpen))
    return setTapHandler(whileAlive(*this, &StoreResultWindow::NextHighGradeCardOpen));
  setActive(bottomPanelObj, true);
  if (bottomAni) bottomAni->Play(false);
  // From here on taps reach `onClick` again, which closes the window.
  if (fullScreenBlockButton) fullScreenBlockButton->ClearBlock();
}

// Opens one card per tap, in the order of the grid. It finds it by its visible back, so a card
// that is done must have its back inactive.
void StoreResultWindow::NextHighGradeCardOpen() {
  for (auto& card : storeResultList_)
    if (card && card->back && card->back->active()) return card->OnClickItemCard();
}

void StoreResultWindow::OpenCard(StoreResultItem& card) {
  if (!animationStoreResultItem || !card.anim) return;
  // A single card has nothing to return to, so a tap on the large card closes the window instead
  // of moving it back. This works because `OnClickItemCard` has already set `IsOpen`.
  bool isOnly = storeResultList_.size() == 1;
  setTapHandler([self = Live(*this), isOnly] {
    if (!self) return;
    auto& large = *self->animationStoreResultItem;
    if (!isOnly) return large.OnClick();
    large.OnClickExit([self] {
      if (self) self->onClick();
    });
  });
  // Copied, so the announcement after the flip doesn't depend on the small card or the window
  // still being there.
  auto elem = card.elem();
  auto config = systemMsgConfig_;
  animationStoreResultItem->MoveAndOpen(
      elem, card.anim->node().worldPos(), false, highGradeEffect_, [elem, config] { elem.announce(config); },
      [self = Live(*this), small = Live(card)] {
        // Turns the small card's front up before the next step, so `NextHighGradeCardOpen` passes
        // over it.
        if (small) small->OnMoveComplete();
        if (self) self->OnCompleteFlipAnimation();
      });
}

}  // namespace Kelvo
