/*
 * Fills a small notice with the avatars of both players and the points, slides it from a given
 * position and has it close after closeDelay. Show sets the contents first and opens the notice
 * last, so that it appears complete.
 */
#include "Kelvo/screens/guild/battles/PvpKillPopUp.h"

#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/AvatarWidget.h"
#include "Kelvo/ui/motion/PositionTween.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PvpKillPopUp)

void PvpKillPopUp::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{520, look.icon + 2 * look.gap};
  constexpr float points = 70;
  setFixedLayout(node, size);
  node.get<Image>()->bare = look.panel;
  node.get<Image>()->round = look.round;
  for (auto [avatar, name, left] : {std::tuple(&killer, "killer", 0.f), {&target, "target", 0.5f}}) {
    *avatar = addPlain<AvatarWidget>(node, name);
    (*avatar)->showOtherInfoWindow = false;
    (*avatar)->removePlainClass();
    float room = points / 2;
    // Each avatar takes half of the width, less 35 units at the inner edge: the killer on its
    // right, the target on its left. Together they leave the 70 units in the middle for the
    // points.
    stretch((*avatar)->node(), {left, 0}, {left + 0.5f, 1}, {left == 0 ? 0 : room, 0}, {left == 0 ? room : 0, 0});
  }
  tmp_killPoint = addText(node, "points", {}, {points, look.line}, look.large);
  tmp_killPoint->colour = look.title;
  tmp_killPoint->setText("+0");
  moveAni = node.add<PositionTween>();
  moveAni->duration = 0.5f;
  // The slide takes half a second, but by default the notice stays for five.
  moveAni->hideOnFinish = false;
}

void PvpKillPopUp::Show(uint64_t killerUid, uint64_t targetUid, const Vector3& startPos, int killPoint) {
  if (killer) killer->Set(killerUid, {}, true);
  if (target) target->Set(targetUid, {}, true);
  if (tmp_killPoint) tmp_killPoint->setText(format("+{0}", killPoint));
  if (moveAni) {
    moveAni->s = startPos;
    // With the default moveDir, the notice ends 40 units along y from startPos.
    moveAni->e = startPos + moveDir;
    moveAni->Play(false);
  }
  isClosingDelayPlay = true;
  DoShow();
  Close(closeDelay);
}

}  // namespace Kelvo
