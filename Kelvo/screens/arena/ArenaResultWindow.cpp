/*
 * Shows how a duel ended: a headline for the outcome, the change of the rating as a signed number,
 * and a widget that receives both ratings. plain() builds the nodes and onWake() connects the
 * button. Set() fills in the outcome and keeps the callback, which stays unused until OnReturn()
 * passes it on for the way back to the field.
 */
#include "Kelvo/screens/arena/ArenaResultWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ArenaResultWindow)

void ArenaResultWindow::plain(Node& node) {
  using namespace PlainParts;
  showCloseBtn = false;
  localize(addPlain<Label>(node, "title"), "windownames", "arenaresultwindow");
  // The pairs hold the addresses of the fields, so that the loop can assign each new node to its
  // field.
  for (auto [word, key] : {std::pair(&win, "victory"), {&lose, "defeat"}, {&draw, "nobodywins"}})
    *word = addHeadline(node, "arena", key).node();
  gained = addPlain<Label>(node, "gained");
  auto& box = create("rating", &node);
  Rect::of(box).setSize({look.column, 64});
  box.add<FitContent>();
  auto& rating = box.add<UpdownText>();
  rating.txt = addText(box, "points", {}, {200, 64}, 2 * look.normal);
  for (auto [mark, name, colour] : {std::tuple(&rating.up, "up", Colour{0.35f, 0.75f, 0.4f, 1}),
                                    {&rating.down, "down", Colour{0.85f, 0.35f, 0.3f, 1}},
                                    {&rating.draw, "same", look.faint}}) {
    auto& picture = addPicture(box, name, {}, {20, 20}, colour);
    picture.round = 10;
    *mark = picture;
  }
  tmp_rating = rating;
  Btn_Return = addPlain<Button>(node, "Btn_Return");
}

void ArenaResultWindow::onWake() { GUIHelper::AddButtonHandler(Btn_Return, *this, &ArenaResultWindow::OnReturn); }

void ArenaResultWindow::Set(ArenaResult arenaResult, int ratingBefore, int ratingAfter, Callback<> onReturn) {
  onReturnToField_ = std::move(onReturn);
  SceneHelper::setActive(win, arenaResult == ArenaResult::Win);
  SceneHelper::setActive(lose, arenaResult == ArenaResult::Lose);
  SceneHelper::setActive(draw, arenaResult == ArenaResult::Draw);
  // std::to_string writes a minus but no plus, so the plus is added for zero and above: 1000 to
  // 1016 gives "+16", 1000 to 984 gives "-16", and an unchanged rating gives "+0".
  int gain = ratingAfter - ratingBefore;
  if (gained)
    gained->setText(LocalStringMgr::getFormat("arena", "yourpoints", {(gain < 0 ? "" : "+") + std::to_string(gain)}));
  if (tmp_rating) tmp_rating->Set(ratingBefore, ratingAfter, arenaResult);
}

void ArenaResultWindow::OnReturn() { FieldBattleSceneParam::GoBackToField(onReturnToField_); }

}  // namespace Kelvo
