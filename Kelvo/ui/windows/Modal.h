#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Shows one thing in front of everything else; a press beside it closes it.
class Modal : public Component {
 public:
  Live<Image> bg;
  // The one in front stands below the latter, those behind it below the former. It has to stay switched on, since what
  // is switched off gets closed, and keeps them from being seen by other means.
  Live<Node> inactivePivot, activePivot;
  FIELDS(bg, inactivePivot, activePivot)

  // It closes, too, when what it is linked to goes away or is hidden.
  void Show(Node& window, Live<Node> linked, Callback<> onClose, bool resetPosition);
  void Close();
  void AllClose();
  bool isModalActive() const { return !wnds_.isEmpty(); }

  static void plain(Node& node);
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
