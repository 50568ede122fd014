#pragma once
#include "Kelvo/ui/WidgetBase.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace engine {
class Image;
}

namespace Kelvo {

// A button of a feature that may still be closed.
class ContentsButton : public WidgetBase {
 public:
  ContentType contentType{};
  Live<Image> mainImg;
  Live<Node> block, blocklockicon, openEffect;
  bool checkTicket = false;
  FIELDS(contentType, mainImg, block, blocklockicon, openEffect, checkTicket)

  // The common gate: the conditions of the design table first, then the server's switch.
  static bool Check(ContentType type, bool checkTicket, bool showToast);
  static void ShowLockedMsg(ContentType type, UnlockParamType lockedBy);

  void Init();
  void SetClickAction(Callback<> action);
  void check();  // the look; windows do it on every show
};

}  // namespace Kelvo
