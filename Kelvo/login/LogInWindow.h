#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The title screen with its music, shown behind the sign-in, and in front of the game during a reconnect.
class LogInWindow : public Component {
 public:
  static inline Live<LogInWindow> instance;
  Live<Label> tmp_msg;                       // status line
  List<Text> bgms = empty, bgms_19 = empty;  // paths; the second list is for STAGE5 and STAGE7
  Text logoPath = "";
  Live<Node> logoParents;
  FIELDS(tmp_msg, bgms, bgms_19, logoPath, logoParents)

  void plain(Node& node);
  void Show();
  void onWake() override { instance = *this; }
};

}  // namespace Kelvo
