/*
 * Shows one ability as a name, a number and a gauge that starts over in another colour whenever
 * the value passes a multiple of maxGauge. Set() reads the value and SetSlider() turns it into a
 * colour and a filled share through lapOf(), while the text gets the unwrapped value. The bar is
 * drawn by a copy of the template's slider, so Set() runs addSecondGauge() before anything else.
 */
#include "Kelvo/screens/characters/CharacterStatsWidget.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SetStateColor, CharacterStatsWidget)

static constexpr auto fillName = "Foreground", backName = "Background_fo";

// Without a positive maxGauge the gauge stays empty, which also avoids a division by zero.
float SetStateColor::calcRate(float value) const {
  return maxGauge > 0 ? std::clamp(value / float(maxGauge), 0.f, 1.f) : 0;
}

// With maxGauge 100, a value of 250 leaves 50, so the gauge is half full in colour 2. An exact
// multiple counts as a full gauge, not an empty one: 200 leaves 0, which becomes share 1, and
// subtracting 1 before the division keeps it in lap 1 instead of 2.
SetStateColor::Lap SetStateColor::lapOf(float value) const {
  float whole = float(maxGauge);
  if (maxGauge <= 0 || value <= whole) return {calcRate(value), 0};
  float rest = std::fmod(value, whole);
  return {calcRate(rest == 0 ? whole : rest), CalcColorIndex(toInt((value - 1) / whole))};
}

// Name and value, with the gauge below.
void CharacterStatsWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{300, 30};
  setFixedLayout(node, size);
  auto& gauge = addPart(node, "slider", {}, {}).add<Slider>();
  gauge.interactable = false;
  stretch(gauge.node(), {0, 0}, {1, 0.2f});
  addPlate(gauge.node(), backName, look.field);
  auto& fill = addPlate(gauge.node(), fillName, {1, 1, 1, 1});
  gauge.fill = fill.rect();
  slider = gauge;
  tmp_typetxt = addLine(node, "tmp_typetxt", {0, 0.2f}, {0.7f, 1}, 0, look.gap / 2);
  tmp_typetxt->colour = look.faint;
  shrinkToFit(*tmp_typetxt);
  tmp_val = addLine(node, "tmp_val", {0.7f, 0.2f}, {1, 1}, 0, 0, TextSide::Right);
  setStateColors.stateColors = {{0.35f, 0.62f, 0.9f, 1},
                                {0.4f, 0.8f, 0.55f, 1},
                                {0.93f, 0.75f, 0.4f, 1},
                                {0.9f, 0.5f, 0.4f, 1},
                                {0.75f, 0.5f, 0.9f, 1}};
}

static Live<Image> fillOf(const Slider& gauge) {
  auto fill = gauge.node().findBelow(fillName);
  return fill ? fill->get<Image>() : nullptr;
}

void CharacterStatsWidget::addSecondGauge() {
  if (!slider || sliderForeground_) return;
  // Looked up before the copy becomes a child of the slider, since the copy brings a second node
  // with the same name.
  firstForeground_ = fillOf(*slider);
  auto& second = copy(slider->node(), &slider->node());
  second.setPos({});
  // The original slider's back plate stays visible behind the copy.
  if (auto back = second.findBelow(backName)) destroyNow(*back);
  sliderForeground_ = second.get<Slider>();
  secondForeground_ = fillOf(*sliderForeground_);
}

void CharacterStatsWidget::Set(const MonsterAbilityContext* context) {
  addSecondGauge();
  if (context) {
    float value = context->getAbilityDisp(type);
    SetSlider(value);
    MonsterDescTool::SetText(tmp_typetxt, tmp_val, type, value, false, true);
    return;
  }
  GUIHelper::setValue(slider, 0);
  GUIHelper::setValue(sliderForeground_, 0);
  GUIHelper::setInt(tmp_val, 0);
}

void CharacterStatsWidget::SetSlider(float value) {
  SceneHelper::setActive(firstForeground_, false);
  auto [share, colour] = setStateColors.lapOf(value);
  if (secondForeground_ && setStateColors.stateColors.has(colour))
    secondForeground_->colour = setStateColors.stateColors[colour];
  GUIHelper::setValue(sliderForeground_, share);
}

}  // namespace Kelvo
