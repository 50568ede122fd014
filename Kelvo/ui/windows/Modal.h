#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Shows a window in front of everything else. Pressing outside of it closes it.
class Modal : public Component {
 public:
  Live<Image> bg;
  // activePivot is the parent of the front window, inactivePivot that of the windows behind it. inactivePivot must stay
  // active, since deactivated windows are closed, so it hides them in another way, such as by a CanvasGroup.
  Live<Node> inactivePivot, activePivot;
  FIELDS(bg, inactivePivot, activePivot)

  // The window also closes when the linked node is destroyed or hidden.
  void Show(Node& window, Live<Node> linked, Callback<> onClose, bool resetPosition);
  void Close();
  void AllClose();
  bool isModalActive() const { return !wnds_.isEmpty(); }

  void plain(Node& node);
  void onWake() override;
  void onFrame() override;

 private:
  struct ModalWnd {
    Live<Node> wnd, parentBackup, linked;
    Callback<> onClose;
  };
  void closeAt(int index);
  static void DoClose(const ModalWnd& entry);
  void ShowLast();
  List<ModalWnd> wnds_ = empty;  // the last one is in front
};

}  // namespace Kelvo
