#pragma once
#include "Kelvo/battle/widgets/DungeonUI.h"

namespace Kelvo {

// Shows instructions to a new player during the first battle.
class TutorialDungeonUI : public DungeonUI {
 public:
  Live<Node> dlg;
  Live<Label> text;
  FIELDS(base<DungeonUI>(this), dlg, text)
  void plain(Node& node);

  void SetTutorialText(const Text& category, const Text& id);
  void ClearTutorialText();
  void OnExit() override { confirmReturn("confirm_exit_dungeon"); }
};

}  // namespace Kelvo
