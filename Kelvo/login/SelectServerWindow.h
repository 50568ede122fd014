/*
 * Declares a window that lists game servers and a row for one server; the window takes the servers
 * together with a callback for an int, and its OnSelected takes a server's index, as kept in
 * serverIdx.
 */
#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct GameServerStatus;
}

namespace Kelvo {

class SmartGrid;

class SelectServerWindow : public Component {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)

  void Show(const List<Ref<GameServerStatus>>& gameServerList, Callback<int> callback);
  void OnSelected(int serverIdx);

 private:
  Callback<int> callback_;
};

class SelectServerItem : public Component {
 public:
  Live<Label> serverName, status;
  FIELDS(serverName, status)
  int serverIdx = 0;

  void Set(const GameServerStatus& server);
  void OnSelected();
  void onWake() override;
};

}  // namespace Kelvo
