/*
 * Declares the character list and its rows; a row knows only its server index and leaves the
 * answer to the window.
 */
#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct GameServerStatus;
struct MyCharacter;
}  // namespace KelvoBattleLib

namespace Kelvo {

class SmartGrid;

// Lists the account's characters on all servers. Each of them selects its server.
class FindMyCharacterWindow : public Component {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)

  void Show(const List<Ref<MyCharacter>>& characterList, const List<Ref<GameServerStatus>>& servers,
            Callback<int> onGameServerSelected);
  // Called by the rows. Hides the window but doesn't destroy it, so Show can be used again with a
  // new callback.
  void OnSelected(int serverIdx);

 private:
  Callback<int> onGameServerSelected_;
};

class FindMyCharacterItem : public Component {
 public:
  Live<Label> chrName, serverName;
  Live<Button> Btn_Select;
  FIELDS(chrName, serverName, Btn_Select)
  int serverIdx = 0;

  void Set(const MyCharacter& character, const List<Ref<GameServerStatus>>& servers);
  // Does nothing if the row isn't below a FindMyCharacterWindow.
  void OnSelected();
  void onWake() override;
};

}  // namespace Kelvo
