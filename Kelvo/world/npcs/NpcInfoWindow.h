#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class HeroPortraitWidget;
class LobbyNpc;

// Details of an NPC on the map: name, level and tribe, and a button that sends the hero there.
class NpcInfoWindow : public WidgetWindow {
 public:
  Live<HeroPortraitWidget> portrait;
  Live<Label> tmp_name, tmp_level, tmp_tribe, tmp_attproperty, tmp_specialability;
  Live<Button> btnAction;  // sends the hero to the NPC
  FIELDS(portrait, tmp_name, tmp_level, tmp_tribe, tmp_attproperty, tmp_specialability, btnAction)
  void plain(Node& node);

  void Set(Live<LobbyNpc> lobbyNpc);
  void linkAction();
  void onWake() override;

 private:
  Live<LobbyNpc> targetNpc_;
};

}  // namespace Kelvo
