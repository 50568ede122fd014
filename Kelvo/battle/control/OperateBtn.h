#pragma once
#include <functional>

#include "engine/view/Colour.h"
#include "Kelvo/battle/hud/UIFollowTarget.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

namespace KelvoBattleLib {
class Monster;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ClientProxy;

// The button above something that the hero can use, seen only while he can.
class OperateBtn : public UIFollowTargetHandlerBase {
 public:
  static Live<OperateBtn> create(Node& parent);
  // Presses the nearest one that passes, as if the player had.
  static bool PerformOperations(Monster& hero, const std::function<bool(NpcType)>& typeFilter,
                                const std::function<bool(ClientProxy&)>& proxyFilter);

  void Set(const TexturePath& iconPath, Callback<> callback, Live<ClientProxy> proxy, NpcType type);
  void setColor(const Colour& color);
  Vector3 getPos() const;
  void OnClickOperate();
};

}  // namespace Kelvo
