/*
 * Animates a number from an old value to a new one. Set() starts a tween whose steps go through
 * setCur(), which writes the number and repeats the layout, since the text's width can change with
 * its digits.
 */
#include "Kelvo/ui/text/UpdownText.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UpdownText)

void UpdownText::Set(int before, int after, ArenaResult result) {
  // A tween still running would go on writing its own values between the new ones.
  tween_.kill();
  result_ = result;
  // Sets the start value, which the tween reads through getCur().
  setCur(before);
  tween_ = tween([this] { return getCur(); }, [this](int val) { setCur(val); }, after, duration)
               .ease(ease)
               .delay(delay)
               .boundTo(node());
}

void UpdownText::setCur(int val) {
  curval_ = val;
  GUIHelper::setInt(txt, val, withComma);
  Layout();
}

void UpdownText::Layout() {
  SceneHelper::setActive(up, result_ == ArenaResult::Win);
  SceneHelper::setActive(down, result_ == ArenaResult::Lose);
  SceneHelper::setActive(draw, result_ == ArenaResult::Draw);
  auto& mark = result_ == ArenaResult::Win ? up : result_ == ArenaResult::Lose ? down : draw;
  if (mark && txt)
    SceneHelper::layoutAandB(mark->rect(), txt->rect(), mark->rect().size().x, txt->preferredWidth(), space);
}

}  // namespace Kelvo
