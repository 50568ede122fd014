#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"
#include "TovakCoreLib/math/Vector3.h"

namespace Kelvo {

class AvatarWidget;
class PositionTween;

// Shows which player has defeated which, and the points for it. It is placed on the panel of the PvP battle.
class PvpKillPopUp : public PopUpBase {
 public:
  Live<AvatarWidget> killer, target;
  Live<Label> tmp_killPoint;
  Live<PositionTween> moveAni;
  float closeDelay = 5;  // seconds; a negative value keeps it open
  Vector3 moveDir{0, 40, 0};
  FIELDS(killer, target, tmp_killPoint, moveAni, closeDelay, moveDir)
  void plain(Node& node);

  void Show(uint64_t killerUid, uint64_t targetUid, const Vector3& startPos, int killPoint);
};

}  // namespace Kelvo
