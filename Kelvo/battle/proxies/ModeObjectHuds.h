/*
 * Declares the HUDs of mode objects as a small hierarchy: the base follows its owner, OperateHud
 * adds a button, and the classes below it vary the icon or add a slider. The owner's init() call
 * must come before the button is used.
 */
#pragma once
#include "engine/view/Colour.h"
#include "Kelvo/battle/hud/HudBase.h"
#include "Kelvo/battle/proxies/ModeObjectProxies.h"

namespace Kelvo {

class OperateBtn;

// HUD of an object that belongs to a battle mode.
class ModeObjectHud : public HudBase<ModeObjectProxy> {
 public:
  void init(ModeObjectProxy& owner) override;
};

class ChaosHud final : public ModeObjectHud {
 public:
  void plain(Node& node);
};

// HUD with a button that makes the hero use the object.
class OperateHud : public ModeObjectHud {
 public:
  Live<Node> operateBtnPivot;
  FIELDS(operateBtnPivot)
  void plain(Node& node);

  void init(ModeObjectProxy& owner) override;
  void showOperateButton(bool show);
  void setColor(const Colour& color);
  Live<OperateBtn> operateBtn() const { return operateBtn_; }

 protected:
  // Read by createOperateBtn() each time the HUD is set up, so an override must not depend on the
  // button.
  virtual std::string_view iconPath() const { return "images/main_default/fishing.png"; }

 private:
  void createOperateBtn(ModeObjectProxy& owner);
  void OnOperateBtn();
  // Null until init() and also afterwards if no pivot is set, so users of operateBtn() must check
  // it.
  Live<OperateBtn> operateBtn_;
};

class FlagHud final : public OperateHud {
  std::string_view iconPath() const override { return "images/main_default/gathering.png"; }
};

class SkyLightTowerHud final : public OperateHud {
 public:
  Live<Slider> remainCountSlider;
  // Names the fields of the base too, so that operateBtnPivot isn't left out.
  FIELDS(base<OperateHud>(this), remainCountSlider)
  void plain(Node& node);
  void Invalidate() override;
};

class DropBoxHud final : public OperateHud {};

}  // namespace Kelvo
