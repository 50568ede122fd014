#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The cover of the game, with its music: behind signing in, and over a game whose connection was lost.
class LogInWindow : public Component {
 public:
  static inline Live<LogInWindow> instance;
  Live<Label> tmp_msg;                       // a line of status
  List<Text> bgms = empty, bgms_19 = empty;  // paths; the second list is that of two editions
  Text logoPath = "";
  Live<Node> logoParents;
  FIELDS(tmp_msg, bgms, bgms_19, logoPath, logoParents)

  static void plain(Node& node);
  void Show();
  void onWake() override { instance = *this; }
};

}  // namespace Kelvo
