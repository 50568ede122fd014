#pragma once
#include <functional>

#include "engine/view/Colour.h"
#include "Kelvo/battle/hud/UIFollowTarget.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

namespace Kelvo {

class ClientProxy;

// The button above something that the hero can use, seen only while he can. That of a fishing point stays once it was
// seen, and is dark while nobody can fish there.
class OperateBtn : public UIFollowTargetHandlerBase {
 public:
  Live<Image> operateBtnImg;
  Live<Button> operateBtn;
  FIELDS(operateBtnImg, operateBtn)
  static void plain(Node& node);

  static Live<OperateBtn> create(Node& parent);
  // Presses the nearest one that passes, as if the player had, whether it is seen or not.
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

  static inline List<Live<OperateBtn>> btns = empty;  // as they came
  Callback<> callback_;
  Live<ClientProxy> proxy_;
  bool isOperatable_ = false;
  NpcType npcType_{};
  Dict<Live<Graphic>, Colour> originalColors_ = empty;
};

}  // namespace Kelvo
