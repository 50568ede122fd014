#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// Speech balloon within a window, for a time. Once closed or switched off it is gone.
class MessageBalloon : public Component {
 public:
  Live<Label> tmp_label;
  Live<Image> bg;
  Vector2 margin;
  FIELDS(tmp_label, bg, margin)

  void ShowWindow(const Text& msg, float duration);  // 0 until somebody closes it
  void Close();
  void onDisable() override { Close(); }

 private:
  Routine closeAfter(float duration);
  bool alive_ = false;
};

// A line of the system, which stays until the next.
class SystemMessage : public Component {
 public:
  Live<Label> tmp_LabelMsg;
  FIELDS(tmp_LabelMsg)

  static void Show(const Text& /*msg*/, float /*duration*/) {}  // the game shows none by itself
  void Show_Internal(const Text& msg, float duration);
};

}  // namespace Kelvo
