#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class Image;
}

namespace Kelvo {

// Shows one thing in front of everything else; a press beside it closes it.
class Modal : public Component {
 public:
  Live<Image> bg;
  Live<Node> inactivePivot, activePivot;
  FIELDS(bg, inactivePivot, activePivot)

  // It closes, too, when what it is linked to goes away.
  void Show(Node& window, Live<Node> linked, Callback<> onClose, bool resetPosition);
  void Close();
  void AllClose();
  bool isModalActive() const;
};

}  // namespace Kelvo
