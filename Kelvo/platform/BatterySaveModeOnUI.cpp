/*
 * Builds the power-saving screen and keeps its clock, battery and network signs up to date.
 * plain() creates the parts and stores them in the fields that the other methods use. onFrame
 * refreshes the readings about once a second, while BatterySaver controls visibility, brightness
 * and the star through the setters. Parts can be absent, as the camera and the back board are
 * after plain(), so the methods check for them.
 */
#include "Kelvo/platform/BatterySaveModeOnUI.h"

#include <algorithm>

#include "engine/platform/Device.h"
#include "engine/ui/Plain.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(BatterySaveModeOnUI)

using SceneHelper::setActive;

void BatterySaveModeOnUI::setShow(bool show) {
  node().setActive(show);
  setBrightRate(1);
  setStarRate(0);
  if (show) initScreenCamera();
}

void BatterySaveModeOnUI::initScreenCamera() {
  // An existing target is kept, so the texture is made once and keeps the screen size of that
  // moment.
  if (!boardPanelCamera || !backBoard || boardPanelCamera->target) return;
  boardPanelCamera->target = make<Texture>(screen.width, screen.height);
  backBoard->texture = boardPanelCamera->target;
}

void BatterySaveModeOnUI::setBrightRate(float rate) {
  // The shade's opacity is the reverse of the brightness: a rate of 0.2 gives an alpha of 0.8.
  if (brightControl) brightControl->colour.a = 1 - std::clamp(rate, 0.f, 1.f);
}

void BatterySaveModeOnUI::setStarRate(float rate) {
  if (!starObj || !starParent) return;
  auto place = starObj->pos();
  // Positions count from the middle of the track: with a width of 320, rate 0 gives -160 and rate
  // 1 gives 160. The rate isn't clamped here.
  place.x = (rate - 0.5f) * starParent->size().x;
  starObj->setPos(place);
}

float BatterySaveModeOnUI::getStarMoveDistance() const {
  if (!starParent) return 0;
  auto corners = starParent->worldCorners();  // in pixels, since the canvas is an overlay
  // The finger's position is in pixels too, so BatterySaver can divide its way by this length.
  // size() in setStarRate is in canvas units instead.
  return corners[2].x - corners[0].x;
}

void BatterySaveModeOnUI::onFrame() {
  frameCheck_ -= frameTime.unscaledDelta;
  if (frameCheck_ >= 0) return;
  // Adding 1 instead of setting it keeps the overshoot, so the updates average one per second even
  // with uneven frames. As the value starts at 0, the first frame that takes any time updates at
  // once.
  frameCheck_ += 1;
  auto now = toLocal(TimeUtil::Now()).clock();
  if (timelog) timelog->setText(format("{0:00} : {1:00}", now.hour(), now.minute()));
  UpdateMobileStatus();
  UpdateBatteryCharging();
}

void BatterySaveModeOnUI::UpdateMobileStatus() {
  float level = device().battery();
  bool low = level < 0.2f;
  setActive(batteryRed, low);
  setActive(batteryNormal, !low);
  // A limit belongs to the higher step: 0.39 gives 1 bar, 0.4 gives 2 and 0.8 gives 4. Below 0.2
  // the result is also 1, but that bar stays invisible because plain() puts the bars inside
  // batteryNormal, which is hidden then.
  int bars = level < 0.4f ? 1 : level < 0.6f ? 2 : level < 0.8f ? 3 : 4;
  for (int i = 0; i < batteryBars.size(); ++i) setActive(batteryBars[i], i < bars);
}

void BatterySaveModeOnUI::UpdateBatteryCharging() {
  if (!netLTE) return;
  auto network = device().network();
  setActive(netLTE, network == NetworkKind::Mobile);
  setActive(netWIFI, network == NetworkKind::Local);
  auto charge = device().charge();
  setActive(batteryCharging, charge == Charge::Charging || charge == Charge::Full);
}

// Covers everything, so that the game receives no touches.
void BatterySaveModeOnUI::plain(Node& node) {
  using namespace PlainParts;
  addCanvas(node, 980);
  node.add<FitContent>();
  skipPlainFields(node, {"boardPanelCamera", "backBoard"});
  addPlate(node, "cover", look.field).hitTarget = true;

  timelog = addText(node, "clock", {0, 110}, {400, 90}, 72);
  netLTE = addText(node, "netLTE", {-70, 40}, {80, 30}, look.normal).node();
  netLTE->get<Label>()->setText("LTE");
  netWIFI = addText(node, "netWIFI", {-70, 40}, {80, 30}, look.normal).node();
  netWIFI->get<Label>()->setText("Wi-Fi");
  constexpr Colour good{0.8f, 1, 0.2f, 1}, low{1, 0.2f, 0.2f, 1}, frame{1, 1, 1, 0.2f};
  constexpr Vector2 place{20, 40}, size{64, 26};
  addPicture(node, "battery", place, size, frame);
  batteryRed = addPicture(node, "batteryRed", place - Vector2(24, 0), {10, 20}, low).node();
  batteryNormal = addPart(node, "batteryNormal", place, size);
  // The centres are at -22.5, -7.5, 7.5 and 22.5, which is symmetric. Bars 12 wide and 15 apart
  // leave gaps of 3. They must be added from left to right, since UpdateMobileStatus shows the
  // first ones.
  for (int i = 0; i < 4; ++i)
    batteryBars.add(addPicture(*batteryNormal, "bar", {15.f * i - 22.5f, 0}, {12, 20}, good).node());
  batteryCharging = addText(node, "batteryCharging", {80, 40}, {30, 30}, look.normal).node();
  batteryCharging->get<Label>()->setText("+");

  constexpr float star = 56;
  // The star's centre moves along 320, and half a star sticks out at either end, so the groove is
  // wider by one star: 376.
  auto& groove = addPicture(node, "track", {0, -110}, {320 + star, star}, look.row);
  groove.round = star / 2;
  auto& way = addText(groove.node(), "way", {}, {320, star}, look.large);
  way.setText("»  »  »");
  way.colour = look.faint;
  starParent = Rect::of(addPart(groove.node(), "starParent", {}, {320, star}));
  auto& picture = addPicture(starParent->node(), "star", {}, {star, star}, look.title);
  picture.round = star / 2;
  starObj = picture.node();
  auto& shade = addPlate(node, "brightControl", {1, 1, 1, 1});
  // Transparent at first, which is full brightness for setBrightRate.
  shade.colour = {0, 0, 0, 0};
  brightControl = shade;
}

}  // namespace Kelvo
