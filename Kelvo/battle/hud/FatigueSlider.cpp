/*
 * Shows how much strength is left as a gauge with an icon and a popup of details. refresh() runs
 * on every frame and on each click, and derives the icon, the popup text and the fill from the
 * team's fatigue and the parameter table. A click opens the popup and starts a routine that hides
 * it after three seconds; a tap on the popup ends that routine early.
 */
#include "Kelvo/battle/hud/FatigueSlider.h"

#include <algorithm>

#include "Kelvo/core/Session.h"
#include "Kelvo/platform/ErrorLineChecker.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(FatigueSlider)

void FatigueSlider::onWake() {
  GUIHelper::AddButtonHandler(Btn_showPopUp, *this, &FatigueSlider::OnFaigueSliderClicked);
  // A popup that already has a button gets no second handler.
  if (!objPopup || objPopup->get<Button>()) return;
  GUIHelper::AddButtonHandler(objPopup, *this, [](FatigueSlider& self) {
    // Without this stop, the old timer would go on and close a popup that is opened again within
    // its three seconds.
    self.stop(std::exchange(self.popupTimer_, nullptr));
    SceneHelper::setActive(self.objPopup, false);
  });
}

// Disabling the node ends the timer that would close the details.
void FatigueSlider::onDisable() { SceneHelper::setActive(objPopup, false); }

void FatigueSlider::OnFaigueSliderClicked() {
  // The popup must be active before refresh(), which fills the details only while it is shown.
  SceneHelper::setActive(objPopup, true);
  refresh();
  // Further clicks while the timer runs don't start a second one, so the popup closes three
  // seconds after the first click.
  if (!popupTimer_ || popupTimer_->done()) popupTimer_ = start(CoPopupTimer());
}

Routine FatigueSlider::CoPopupTimer() {
  co_await seconds(3);
  SceneHelper::setActive(objPopup, false);
}

static std::string toHex(const Colour& colour) {
  std::string text;
  for (float part : {colour.r, colour.g, colour.b, colour.a}) {
    // Adding 0.5 rounds to the nearest step: 0.5 gives 128, which is written as 80. The clamp
    // keeps each part at two digits.
    int value = std::clamp(toInt(part * 255 + 0.5f), 0, 255);
    for (int digit : {value / 16, value % 16}) text += "0123456789ABCDEF"[digit];
  }
  return text;
}

void FatigueSlider::refresh() {
  auto team = Session::getTeamInfo();
  auto parameters = Data::table<GameParameters>();
  // A maximum of 0 would make the division for the gauge fail.
  if (!team || !parameters || parameters->fatigueMax <= 0) return;
  ErrorLineChecker checker("FatigueSlider", "refresh", "");
  bool isBattle = fatigueType == FatigueType::Battle;
  float fatigue = isBattle ? team->team->battleFatigue : team->team->resrcFatigue;
  auto [index, state] = parameters->GetFatigueState(fatigue);

  // The picture is set only when the state changes. The index starts at -1, so the first valid
  // state sets it.
  if (std::exchange(fatigueStateIdx_, index) != index && checker.Check("headImg", headImg)) {
    constexpr int pictures = 4;
    // Index 0 in battle gives icon_fatigue_1.png, index 2 for gathering gives
    // icon_fatiguegather_3.png. Other indices keep the current picture.
    if (index >= 0 && index < pictures)
      GUIHelper::setSprite(headImg, TexturePath(format("Images/main_default/icon_fatigue{0}_{1}.png",
                                                       isBattle ? "" : "gather", index + 1)));
  }
  if (objPopup && objPopup->active() && checker.Check("colors", !colors.isEmpty()) && state && colors.has(index) &&
      checker.Check("popupDetailText", popupDetailText)) {
    auto coloured = [colour = toHex(colors[index])](const FormatValue& value) {
      return format("<color=#{0}>{1}</color>", colour, value);
    };
    GUIHelper::setParamToLocalString(popupDetailText,
                                     {coloured(toInt(parameters->fatigueMax - fatigue)),
                                      coloured(LocalStringMgr::getString("fatiguestate", std::to_string(index))),
                                      coloured(isBattle ? state->expRate : state->resrcProbRate), 0});
  }
  constexpr float minFill = 0.01f;  // keeps a small part of the gauge visible
  // Fatigue 30 of 100 fills 0.7 of the gauge.
  if (gaugeImg) gaugeImg->fill = std::max(1 - fatigue / parameters->fatigueMax, minFill);
  checker.Complete();
}

void FatigueSlider::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {44, 44});
  Btn_showPopUp = addTextButton(node, "show", {}, {44, 44}, "");
  HudLook::makeGlass(Btn_showPopUp->node());
  auto& fill = addPicture(node, "gauge", {}, {40, 40}, {0.42f, 0.78f, 0.3f, 0.5f}, look.round);
  fill.fillKind = FillKind::Vertical;
  gaugeImg = fill;
  headImg = addPicture(node, "head", {}, {28, 28}, {0, 0, 0, 0});
  auto& more = addPicture(node, "popup", {160, 0}, {260, 96}, look.panel, look.round);
  more.hitTarget = true;
  objPopup = more.node();
  auto& text = addText(more.node(), "detail", {}, {240, 80}, look.small);
  text.setWraps(true);
  popupDetailText = text;
  more.node().setActive(false);
  // The index of the fatigue state selects the colour.
  colors = {{0.5f, 0.9f, 0.5f}, {0.95f, 0.85f, 0.4f}, {1, 0.6f, 0.35f}, {1, 0.4f, 0.4f}};
}

}  // namespace Kelvo
