/*
 * Shows received things as a short stack of pop-ups that move on and fade out. For each new thing,
 * AddItem first moves the existing pop-ups one place further, then copies the template and shows
 * the copy at the first place. A pop-up fades either when it reaches the last place or shortly
 * before its closing delay ends, whichever comes first. Its node is destroyed after the fade, and
 * the next move drops the entry it leaves in shown_.
 */
#include "Kelvo/screens/items/GetItemPopUp.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/motion/AlphaTween.h"
#include "Kelvo/ui/motion/PositionTween.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GetItemPopUp, GetItemPopupController)

static constexpr float width = 240, height = 44;

// --- GetItemPopUp

void GetItemPopUp::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {width, height});
  auto& panel = addPicture(node, "panel", {}, {width, height}, HudLook::glass, look.round);
  icon = addPlain<ItemIconWidget>(panel.node(), "icon");
  Rect::of(icon->node()).setSize(Vector2::one * (height - 6));
  pin(icon->node(), {0, 0.5f}, {4, 0});
  auto& text = addText(panel.node(), "desc", {}, {}, look.small);
  text.side = TextSide::Left;
  // The left inset is 44 + 4 = 48, which clears the 38 wide icon and its offset of 4.
  stretch(text.node(), {0, 0}, {1, 1}, {height + 4, 0}, {look.gap, 0});
  shrinkToFit(text);
  tmp_desc = text;
  Btn_EquipNow = addTextButton(panel.node(), "Btn_EquipNow", {}, {70, height - 12}, "Use");
  pin(Btn_EquipNow->node(), {1, 0.5f}, {-6, 0});
}

void GetItemPopUp::onWake() { GUIHelper::AddButtonHandler(Btn_EquipNow, *this, &GetItemPopUp::OnEquipNow); }

void GetItemPopUp::onFrame() {
  auto dialog = MainUI::instance ? MainUI::instance->dialog : nullptr;
  // Set before the base class runs, so that its timer sees the state of this frame. Without a main
  // UI or dialog the timer runs.
  isClosingDelayPlay = !dialog || !dialog->isPlaying();
  PopUpBase::onFrame();
}

void GetItemPopUp::Show(const Ref<IGetItemInfo>& item) {
  item_ = item;
  SceneHelper::setActive(Btn_EquipNow, item->checkEquipNow());
  if (icon) icon->clickable = false;
  item->setTo(icon, tmp_desc, false);
  DoShow();
  Close(closeDelay);
}

void GetItemPopUp::OnEquipNow() {
  // Hidden before the request goes out, so a second tap can't send it again.
  SceneHelper::setActive(Btn_EquipNow, false);
  if (item_) item_->equipNow();
}

// --- GetItemPopupController

// The gaps between the pop-ups let touches through.
void GetItemPopupController::plain(Node& node) {
  constexpr int places = 4;
  PlainParts::setFixedLayout(node, {width, height});
  auto& rect = Rect::of(node);  // above the joystick; the positions of the pop-ups are relative to the center
  rect.setAnchors({0, 0}, {0, 0});
  rect.setPivot({0.5f, 0.5f});
  // Half the width is added because the pivot is in the center, which leaves the gap between the
  // left edge and the pop-up.
  rect.setAnchoredPos({look.gap + width / 2, 262});
  node.add<AvoidOverlap>().growsTo = places * (height + look.gap);
  for (int i = 0; i < places; ++i)
    savePos.add(PlainParts::addPart(node, "place", {0, (height + look.gap) * float(i)}, {width, height}));
}

void GetItemPopupController::onWake() {
  // The template is only a source for copies and must not be visible itself.
  if (item) item->node().setActive(false);
}

void GetItemPopupController::AddItem(const Ref<IGetItemInfo>& got, int stillWaiting) {
  constexpr float slowest = 0.5f, forAll = 5;
  if (!item) return;
  // Moving comes before adding, so the new pop-up keeps index 0. With 20 waiting a move takes 5 /
  // 20 = 0.25 seconds, and with 10 or fewer it takes the full 0.5.
  UpMovePopup(stillWaiting > 0 ? std::min(forAll / float(stillWaiting), slowest) : slowest);
  auto& made = *copy(item->node(), &node()).get<GetItemPopUp>();
  made.Show(got);
  shown_.add({made});
  start(fadeLater(made));
}

void GetItemPopupController::UpMovePopup(float duration) {
  shown_.removeIf([](auto& shown) { return !shown.popup; });
  if (savePos.isEmpty()) return;
  auto placeOf = [](Node& node) {
    auto place = Rect::of(node).anchoredPos();
    return Vector3(place.x, place.y, 0);
  };
  for (auto& shown : shown_) {
    // With four places, a pop-up's third move takes it to index 3, where it also starts to fade.
    // Beyond that it stays where it is.
    if (++shown.index < savePos.size())
      PositionTween::Play(shown.popup->node(), placeOf(shown.popup->node()), placeOf(*savePos[shown.index]), duration,
                          false, EaseValue::Method::EaseInOut, EaseValue::Style::Once);
    if (shown.index >= savePos.size() - 1) AlphaStart(shown.popup);
  }
}

Routine GetItemPopupController::fadeLater(Live<GetItemPopUp> popup) {
  constexpr float before = 0.5f;
  // With the default delay of 5 the fade starts after 4.5 seconds and lasts 0.3, so it is over
  // before the delay ends.
  co_await seconds(popup->closeDelay - before);
  AlphaStart(popup);
}

void GetItemPopupController::AlphaStart(const Live<GetItemPopUp>& popup) {
  auto shown = std::ranges::find(shown_, popup, &GetItemPopupData::popup);
  // Both triggers can reach the same pop-up, and the exchange lets only the first one start the
  // fade. The end check must precede it, as it dereferences shown.
  if (!popup || shown == shown_.end() || std::exchange(shown->fades, true)) return;
  auto& tween = SceneHelper::GetOrAddComponent<AlphaTween>(popup->node());
  tween.duration = 0.3f;
  tween.Play([popup] {
    if (popup) destroy(popup->node());
  });
}

}  // namespace Kelvo
