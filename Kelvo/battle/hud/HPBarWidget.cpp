/*
 * Draws the health and shields of a unit as sliders that lie over each other. Set() compares the
 * new shares with those last shown and, on a change, draws them either as parts of the total or,
 * in value mode, as one of several gauges that are emptied in turn. It remembers the shares only
 * after a successful draw, so a failed one is tried again on the next call.
 */
#include "Kelvo/battle/hud/HPBarWidget.h"

#include <algorithm>
#include <iterator>

#include "engine/assets/Texture.h"
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/hud/ShadedLabel.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(HPBarWidget)

static Text nameOf(const Asset<Sprite>& sprite) { return sprite ? sprite->shape().name : Text(""); }

// Sorting makes the index in the list the number of the gauge, whatever order the template has.
// Names are compared as text, so "hp10" would come before "hp2", and missing sprites come first.
void HPBarWidget::onWake() {
  std::stable_sort(hpBarResList.begin(), hpBarResList.end(),
                   [](auto& x, auto& y) { return nameOf(x).str() < nameOf(y).str(); });
}

// Relies on the classes of each group standing together in the enum, from Archer to Healer.
int HPBarWidget::getBossGaugeCount(BaseAbilityClassType classType) {
  using enum BaseAbilityClassType;
  auto isFrom = [classType](BaseAbilityClassType first, BaseAbilityClassType last) {
    return classType >= first && classType <= last;
  };
  if (isFrom(MiniBoss_Archer, MiniBoss_Healer)) return 4;
  if (isFrom(Boss_Archer, Boss_Healer)) return 6;
  return isFrom(BigBoss_Archer, BigBoss_Healer) ? 9 : 3;
}

void HPBarWidget::Set(const Monster* monster) {
  if (!monster) return;
  auto shares = monster->getCurHpRatios();
  float maxHp = monster->getMaxHp();
  // The maximum is compared too, because a full unit keeps the share 1 when its maximum grows,
  // while the text must change. The initial values of -1 make the first call draw.
  if (maxHp == maxHp_ && shares.hp == shown_.hp && shares.none == shown_.none && shares.magical == shown_.magical &&
      shares.physical == shown_.physical)
    return;
  if (!(useValueMode ? showValues(*monster) : showRates(shares))) return;
  GUIHelper::setRate(hpText, monster->getCurHp(), maxHp);
  shown_ = shares;
  maxHp_ = maxHp;
}

void HPBarWidget::showShields(const Monster::HpAndShields& shields) {
  SceneHelper::setActive(none, shields.none > 0);
  SceneHelper::setActive(magical, shields.magical > 0);
  SceneHelper::setActive(physical, shields.physical > 0);
}

bool HPBarWidget::showRates(const Monster::HpAndShields& shares) {
  showShields(shares);
  auto ends = CombatantHud::toCumulative(shares);
  GUIHelper::setValue(hp, ends.hp);
  GUIHelper::setValue(none, ends.none);
  GUIHelper::setValue(magical, ends.magical);
  GUIHelper::setValue(physical, ends.physical);
  return true;
}

// Returns false if there are fewer sprites than bars.
bool HPBarWidget::showValues(const Monster& monster) {
  float maxHp = monster.getMaxHp();
  // Holds on the first call with a positive maximum and whenever the maximum changes.
  if (maxHp != maxMonsterHp_) {
    maxMonsterHp_ = maxHp;
    auto classType = monster.getInfo().classType;
    // The class in the unit's own info has priority; the table is asked only if that is None.
    if (auto row = monster.getInfo().data(); row && classType == BaseAbilityClassType::None) classType = row->classType;
    maxGaugeCount_ = getBossGaugeCount(classType);
    SceneHelper::setActive(hp, true);
    // No gauge has the index -1, so the sprite is set again below.
    curHpGauge_ = -1;
  }
  // Guards the division by hpPerGauge and the indices into the sprite list.
  if (hpBarResList.size() < maxGaugeCount_ || maxHp <= 0) return false;

  auto values = monster.getCurHpValue();
  float hpPerGauge = maxHp / float(maxGaugeCount_);
  // With 900 health in 3 gauges of 300 each, 700 lies in gauge 2. Full health would give 3, which
  // the clamp turns into 2, a full top gauge.
  int gauge = std::clamp(toInt(values.hp / hpPerGauge), 0, maxGaugeCount_ - 1);
  if (bgGage) {
    bgGage->node().setActive(gauge > 0);
    if (gauge > 0) bgGage->setSprite(hpBarResList[gauge - 1]);
  }
  if (std::exchange(curHpGauge_, gauge) != gauge && hp && hp->fill)
    if (auto fill = hp->fill->node().get<Image>()) fill->setSprite(hpBarResList[gauge]);

  showShields(values);
  // The shields widen the scale, so that a full gauge and its shields still end at 1. For 700 of
  // 900 and a "none" shield of 100, the whole is 400: hp ends at 100 / 400 = 0.25 and none at 200
  // / 400 = 0.5.
  float whole = hpPerGauge + values.none + values.magical + values.physical;
  float end = values.hp - hpPerGauge * float(gauge);
  GUIHelper::setValue(hp, end / whole);
  GUIHelper::setValue(none, (end += values.none) / whole);
  GUIHelper::setValue(magical, (end += values.magical) / whole);
  GUIHelper::setValue(physical, (end += values.physical) / whole);
  return true;
}

// --- plain template

void HPBarWidget::createPlainBars() {
  // Nine colours, as many as the largest result of getBossGaugeCount().
  static constexpr uint8_t colours[][3] = {{214, 64, 64},  {226, 126, 48}, {222, 182, 52},
                                           {120, 186, 70}, {58, 176, 132}, {62, 156, 214},
                                           {92, 104, 222}, {156, 90, 214}, {214, 84, 164}};
  for (auto& [red, green, blue] : colours) {
    auto texture = make<Texture>(1, 1, Bytes{red, green, blue, 255});
    // One digit is enough here, so the sort in onWake() keeps this order.
    auto name = "hp" + std::to_string(hpBarResList.size());
    hpBarResList.add(make<Sprite>(texture, SpriteShape{.name = name, .width = 1, .height = 1}));
  }
  hp->fill->node().get<Image>()->colour = {};  // white, which keeps the colours of the sprites
  useValueMode = true;
}

void HPBarWidget::plain(Node& node) {
  using namespace PlainParts;
  Rect::of(node).setSize({240, 20});
  node.add<FitContent>();
  auto& back = addBackground(node, {0.02f, 0.03f, 0.05f, 0.8f}, 4);
  back.hitTarget = false;
  auto& behind = addPicture(node, "bgGage", {}, {}, {});
  behind.rect().fill({2, 2});
  behind.node().setActive(false);
  bgGage = behind;
  auto addBar = [&](const char* name, const Colour& colour) {
    auto& gauge = addGauge(node, name, {}, {}, colour);
    Rect::of(gauge.node()).fill({2, 2});
    return Live<Slider>(gauge);
  };
  // Added from the longest reach to the shortest, so that each shorter bar lies over the longer
  // ones.
  physical = addBar("physical", {1, 0.72f, 0.3f});
  magical = addBar("magical", {0.45f, 0.6f, 1});
  none = addBar("none", {0.45f, 0.68f, 0.74f});
  hp = addBar("hp", {0.42f, 0.78f, 0.3f});
  auto& text = addText<ShadedLabel>(node, "hpText", {}, {}, look.small);
  text.rect().fill();
  hpText = text;
}

}  // namespace Kelvo
