#pragma once
#include <functional>

#include "engine/view/Colour.h"
#include "Kelvo/battle/hud/UIFollowTarget.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

namespace Kelvo {

class ClientProxy;

// The button above an object that the hero can use, visible only while that is possible. At a fishing point it stays
// visible afterwards, but is darkened and disabled.
class OperateBtn : public UIFollowTargetHandlerBase {
 public:
  Live<Image> operateBtnImg;
  Live<Button> operateBtn;
  FIELDS(operateBtnImg, operateBtn)
  void plain(Node& node);

  static Live<OperateBtn> create(Node& parent);
  // Presses the nearest button that passes both filters, even if it isn't visible. Returns false if there is none, or
  // if the hero is busy.
  static bool PerformOperations(Monster& hero, const std::function<bool(NpcType)>& typeFilter,
                                const std::function<bool(ClientProxy&)>& proxyFilter);

  void Set(const TexturePath& iconPath, Callback<> callback, Live<ClientProxy> proxy, NpcType type);
  void setColor(const Colour& color);
  Vector3 getPos() const;
  void OnClickOperate();

  void onWake() override;
  void onFrame() override;
  void onDestroy() override;

 private:
  void BtnOperateble(bool operatable);
  void RefreshGraphics(bool operatable);

  static inline List<Live<OperateBtn>> btns = empty;  // in order of creation
  Callback<> callback_;
  Live<ClientProxy> proxy_;
  bool isOperatable_ = false;
  NpcType npcType_{};
  Dict<Live<Graphic>, Colour> originalColors_ = empty;
};

}  // namespace Kelvo
