#pragma once
#include "Kelvo/ui/windows/PopUpBase.h"
#include "KelvoBattleLib/messages/guild/CastleMessages.h"

namespace Kelvo {

class LabelLocalFormat;

// Announces the owner of a castle after a siege.
class CastleBattleResultPopUp : public PopUpBase {
 public:
  Live<LabelLocalFormat> fmt;
  float closeDelay = 5;
  FIELDS(fmt, closeDelay)
  void plain(Node& node);

  void Show(const CastleStateNotify::Info& castle);
};

}  // namespace Kelvo
