#pragma once
#include <optional>

#include "engine/play/Curve.h"
#include "Kelvo/core/ModuleManager.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

class UILinkActionElement;

// Draws attention to parts of a screen: animates all elements registered for a LinkUIType, one after another.
class UILinkActionManager : public Module<UILinkActionManager> {
 public:
  ENUM(LinkUIType, None, Select_NoWear);

  void registerUILink(UILinkActionElement& element);
  void unregisterUILink(UILinkActionElement& element);
  void actionUILink(LinkUIType eType);

  Routine Init() override { co_return; }

 private:
  using Elements = List<Live<UILinkActionElement>>;
  Routine play(LinkUIType eType, Elements elements);
  bool isRegistered(LinkUIType eType, const Live<UILinkActionElement>& element) const;
  Dict<LinkUIType, Elements> uiLinkActionElesDic_ = empty;  // sorted by delayTime
};

class UILinkActionElement : public Component {
 public:
  UILinkActionManager::LinkUIType curType{};
  float delayTime = -1;  // seconds after the previous element; no delay if 0 or less
  FIELDS(curType, delayTime)

  void ActionUI() { actionPlay(); }
  void StopUI() { actionStop(); }
  virtual void actionPlay() {}
  virtual void actionStop() {}

  void onEnable() override;
  void onDisable() override;
};

// An animation that restores the node's original state at its end. Playing it again restarts it.
class UILinkAction : public UILinkActionElement {
 public:
  float playTime = 1;  // seconds

  void actionPlay() override;
  void actionStop() override;
  void onBegin() override { rest(); }

 protected:
  virtual Vector3 get() const = 0;  // the animated property
  virtual void set(const Vector3& value) = 0;
  virtual Vector3 moved(const Vector3& rest, float progress) const = 0;

 private:
  const Vector3& rest();
  Routine run();
  std::optional<Vector3> rest_;
  Handle running_;
};

class UILinkAction_Scale : public UILinkAction {
 public:
  Curve animCurve;  // relative growth, over a progress from 0 to 1
  FIELDS(base<UILinkActionElement>(this), animCurve, playTime)

 protected:
  Vector3 get() const override { return node().scale(); }
  void set(const Vector3& value) override { node().setScale(value); }
  Vector3 moved(const Vector3& rest, float progress) const override { return rest * (1 + animCurve.at(progress)); }
};

class UILinkAction_Shake : public UILinkAction {
 public:
  Vector2 shakeOffset;  // largest offset in each direction
  FIELDS(base<UILinkActionElement>(this), shakeOffset, playTime)

 protected:
  Vector3 get() const override { return node().pos(); }
  void set(const Vector3& value) override { node().setPos(value); }
  Vector3 moved(const Vector3& rest, float progress) const override;
};

}  // namespace Kelvo
