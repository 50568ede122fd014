#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// A speech balloon inside a window. It is destroyed when it is closed or deactivated.
class MessageBalloon : public Component {
 public:
  Live<Label> tmp_label;
  Live<Image> bg;
  Vector2 margin;
  FIELDS(tmp_label, bg, margin)

  void ShowWindow(const Text& msg, float duration);  // duration in seconds; 0 keeps it open until Close()
  void Close();
  void onDisable() override { Close(); }

 private:
  Routine closeAfter(float duration);
  bool alive_ = false;
};

// A one-line system message, which stays until the next one.
class SystemMessage : public Component {
 public:
  Live<Label> tmp_LabelMsg;
  FIELDS(tmp_LabelMsg)

  static void Show(const Text& /*msg*/, float /*duration*/) {}  // no-op: the game shows no system messages
  void Show_Internal(const Text& msg, float duration);
};

}  // namespace Kelvo
