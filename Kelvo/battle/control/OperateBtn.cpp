/*
 * Lets the hero use nearby objects through buttons that float above them. create() loads a button
 * into a shared list, Set() gives it an icon, a callback and the proxy of its object, and
 * onFrame() then shows, hides or darkens it as that proxy allows. A click and PerformOperations()
 * both end in OnClickOperate(), the latter after searching the list for the nearest match.
 */
#include "Kelvo/battle/control/OperateBtn.h"

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/proxies/ClientProxy.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(OperateBtn)

Live<OperateBtn> OperateBtn::create(Node& parent) {
  // Without an AssetLoader instance the result is empty and nothing joins the list, so callers
  // must check it.
  static const ResourcePath operateBtnPath("UI/OperateBtn.template");
  auto made = AssetLoader::Instance ? AssetLoader::Instance->LoadUI<OperateBtn>(operateBtnPath, parent, true) : nullptr;
  btns.removeIf([](auto& button) { return !button; });  // onDestroy() isn't called for buttons that were never active
  if (made) btns.add(made);
  return made;
}

void OperateBtn::onWake() {
  if (!operateBtn) return;
  operateBtn->node().add(getComponentClass("PassDragToJoystick"));
  GUIHelper::AddButtonHandler(operateBtn, *this, &OperateBtn::OnClickOperate);
  GUIHelper::handlerOf(operateBtn, *this)->SetAutoRefreshGraphics(false);  // this class sets the colours itself
  // Matches the initial isOperatable_ == false. BtnOperateble() acts only on a change, so it
  // wouldn't hide the button itself.
  operateBtn->node().setActive(false);
}

void OperateBtn::onDestroy() {
  btns.remove(this);
  UIFollowTargetHandlerBase::onDestroy();
}

void OperateBtn::Set(const TexturePath& iconPath, Callback<> callback, Live<ClientProxy> proxy, NpcType type) {
  callback_ = std::move(callback);
  proxy_ = proxy;
  npcType_ = type;
  bool hasIcon = !iconPath.isEmpty();
  setShouldShow(hasIcon);
  if (hasIcon && GUIHelper::setSprite(operateBtnImg, iconPath)) operateBtnImg->setNativeSize();
}

void OperateBtn::setColor(const Colour& color) {
  if (operateBtnImg) operateBtnImg->colour = color;
}

Vector3 OperateBtn::getPos() const { return proxy_ ? proxy_->getPos() : Vector3(); }

void OperateBtn::OnClickOperate() {
  if (callback_) callback_();
}

// --- availability

void OperateBtn::onFrame() {
  if (operateBtn) BtnOperateble(proxy_ && proxy_->isOperatable());
}

// Requires operateBtn, which onFrame() checks. A fishing point also starts hidden and appears when
// it first becomes operatable; from then on it is only darkened.
void OperateBtn::BtnOperateble(bool operatable) {
  if (operatable == isOperatable_) return;
  isOperatable_ = operatable;
  bool staysSeen = npcType_ == NpcType::FishingPoint;
  operateBtn->node().setActive(operatable || staysSeen);
  if (!staysSeen) return;
  RefreshGraphics(operatable);
  operateBtn->interactable = operatable;
}

void OperateBtn::RefreshGraphics(bool operatable) {
  constexpr float disableC = 0.7f;
  float light = operatable ? 1 : disableC;
  for (auto& graphic : operateBtn->node().getBelow<Graphic>(true)) {
    // Remembers the colour before it is first changed, so that darkening doesn't add up: a red of
    // 0.5 becomes 0.35 and then 0.5 again, instead of 0.35 and then 0.245. Alpha isn't changed.
    if (!originalColors_.has(graphic)) originalColors_.set(graphic, graphic->colour);
    auto colour = originalColors_.get(graphic);
    graphic->colour = {colour.r * light, colour.g * light, colour.b * light, colour.a};
  }
}

bool OperateBtn::PerformOperations(Monster& hero, const std::function<bool(NpcType)>& typeFilter,
                                   const std::function<bool(ClientProxy&)>& proxyFilter) {
  // With includeMoving, walking counts as busy too, so the hero must stand still.
  if (!hero.isIdle({.includeMoving = true})) return false;
  Live<OperateBtn> nearest;
  float nearestSq = 0;
  // The index advances only past buttons that are kept. Those that are gone, have no proxy or
  // throw an exception leave the list.
  for (int i = 0; i < btns.size();) {
    auto button = btns[i];
    try {
      if (button && button->proxy_) {
        bool passes = typeFilter(button->npcType_) && proxyFilter(*button->proxy_);
        float distSq = MathHelper::CalcDist2DSq(button->getPos(), hero.getPos());
        // Squared distances are enough for comparing. With 9, 4 and 4, the second button wins,
        // since an equal distance doesn't replace an earlier button.
        if (passes && (!nearest || distSq < nearestSq)) nearest = button, nearestSq = distSq;
        ++i;
        continue;
      }
    } catch (...) {
      Logger::exception("Removed an operate button after an error");
    }
    btns.remove(button);  // the next button moves to this index
  }
  if (!nearest) return false;
  // Pressed after the loop, so that a callback that creates or destroys buttons can't disturb the
  // search.
  nearest->OnClickOperate();
  return true;
}

// --- plain template

void OperateBtn::plain(Node& node) {
  constexpr float size = 60;
  PlainParts::setFixedLayout(node, {size, size});
  auto& face = PlainParts::addPicture(node, "operateBtn", {}, {size, size}, {0.15f, 0.4f, 0.7f, 0.95f}, size / 2);
  face.hitTarget = true;
  operateBtn = face.node().add<Button>();
  auto& icon = PlainParts::addPicture(face.node(), "operateBtnImg", {}, {size, size}, {0, 0, 0, 0});
  icon.node().setScale(0.6f * Vector3::one);  // the icon has the native size of its sprite
  operateBtnImg = icon;
}

}  // namespace Kelvo
