// The plain template of HeroControlWidget.
#include <cmath>
#include <numbers>

#include "engine/ui/Joystick.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/HeroSkillBtn.h"
#include "Kelvo/battle/hud/CombatantStateHudWidget.h"
#include "Kelvo/battle/hud/ExpGainWidget.h"
#include "Kelvo/battle/hud/HPBarWidget.h"
#include "Kelvo/battle/hud/PickedPlayerHUD.h"
#include "Kelvo/battle/hud/ShadedLabel.h"
#include "Kelvo/quests/tutorial/TutorialInfoElement.h"
#include "Kelvo/screens/items/gathering/HarvestWidget.h"
#include "Kelvo/screens/pets/AutoFeedingWidget.h"
#include "Kelvo/screens/shortcuts/ShortcutItemWidget.h"
#include "Kelvo/ui/game/ChaoMarkWidget.h"
#include "Kelvo/ui/game/HeroPortraitWidget.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/parts/PositionByOrientation.h"

namespace Kelvo {

using namespace PlainParts;
using namespace HudLook;

// Distance of the switches from the lower edge. The highest skill is centred at 84 + 204 *
// sin(100°), about 285, and with half of its size of 80 it ends near 325, just below this row.
static constexpr float aboveSkills = 330;

// The joystick receives touches on all of the screen that nothing else covers. A tap there picks a target.
static void addStick(HeroControlWidget& panel) {
  constexpr float radius = 90;
  auto& area = addPlate(panel.node(), "joystick", {0, 0, 0, 0});
  area.hitTarget = true;
  auto& stick = area.node().add<Joystick>();
  auto disc = [](Node& parent, const char* name, float size, const Colour& colour) -> Rect& {
    // A corner radius of half the size turns the square into a circle.
    return addPicture(parent, name, {}, {size, size}, colour, size / 2).rect();
  };
  auto& pad = disc(area.node(), "pad", 2 * radius, glass * Colour{1, 1, 1, 0.5f});  // also visible on snow
  pad.setAnchors({0, 0}, {0, 0});
  pad.setAnchoredPos({130, 140});
  stick.pad = pad;
  stick.knob = disc(pad.node(), "knob", 76, {0.85f, 0.9f, 1, 0.4f});
  // The same value gives the pad its size, so the reach of the stick matches what the player sees.
  stick.radius = radius;
  panel.joystick = stick;
}

// Adds the attack button at the player's thumb, and the skills around it.
static void addSkills(HeroControlWidget& panel) {
  const Vector2 thumb{-80, 84};
  auto add = [&](ShortcutSlotIdx slot, const Vector2& pos, float size) {
    auto& button = addPlain<HeroSkillBtn>(panel.node(), "skill" + std::to_string(int(slot)));
    button.slotUIUnlock = slot;
    auto& rect = Rect::of(button.node());
    // Positions count from the lower right corner, so a negative x lies inside the screen.
    rect.setAnchors({1, 0}, {1, 0});
    rect.setAnchoredPos(pos);
    rect.setSize({size, size});
    panel.heroSkillBtns.add(button);
    // Among these buttons only the first skill slot is marked for the tutorial.
    if (slot == ShortcutSlotIdx::SkillSlot_1_0) TutorialInfoMagnet::add(button.node(), TutorialInfoType::Info_01_1, 1);
  };
  add(ShortcutSlotIdx::SkillSlotDefAttack, thumb, 112);
  // Places around the thumb in degrees, counted counterclockwise from the right: three on an inner
  // arc, three on an outer one. The first, 182 degrees at 116, comes to about (-196, 80), directly
  // left of the attack button.
  static constexpr struct {
    float angle, radius;
  } places[] = {{182, 116}, {136, 116}, {90, 116}, {172, 204}, {136, 204}, {100, 204}};
  for (int i = 0; i < int(std::size(places)); ++i) {
    auto& [angle, radius] = places[i];
    float turn = angle * std::numbers::pi_v<float> / 180;
    // Relies on six consecutive slot values starting at SkillSlot_1_0, in the order of the places.
    add(ShortcutSlotIdx(int(ShortcutSlotIdx::SkillSlot_1_0) + i),
        thumb + Vector2(std::cos(turn), std::sin(turn)) * radius, 80);
  }
}

// Adds the switches, in a row above the skills.
static void addSwitches(HeroControlWidget& panel) {
  int column = 0;
  // Reads `column` at the time of the call, so each switch stands one tile and one gap further
  // left than the one before.
  auto place = [&](Node& node) { pin(node, {1, 0}, {-edge - (tile.x + gap) * float(column), aboveSkills}); };
  auto add = [&](const char* name, const char* text, const char* picture) -> Live<TabMenu> {
    auto& tab = addPlain<TabMenu>(panel.node(), name);
    tab.setText(text);
    makeTile(tab.node(), picture);
    place(tab.node());
    ++column;
    return tab;
  };
  panel.autoBattle = add("autoBattle", "Fight", "fight");
  panel.autoCollect = add("autoCollect", "Gather", "gather");
  panel.vehicle = add("vehicle", "Ride", "ride");
  // Steps back by one column so that the disabled tile gets the same place as the vehicle switch.
  // HeroControlWidget::init shows just one of the two.
  --column;
  // A button rather than a TabMenu, since a tap on it doesn't switch anything but only shows a
  // message.
  auto& disabled = addTextButton(panel.node(), "vehicleDisabled", {}, tile, "Ride").node();
  makeTile(disabled, "ride");
  addShade(disabled, "shade");
  place(disabled);
  panel.vehicleDisabled = disabled;
  ++column;
  panel.skillPresetChange = add("skillPresetChange", "Skills", "skills");
  // Both skill sets are equal, so the number of the current one replaces the on and off look.
  auto& sets = *panel.skillPresetChange;
  // The selected look stands for the first preset, as in HeroControlWidget::init, and so gets
  // number 1. The old children must be destroyed at once: if they stayed until later, the loop
  // would never see the count drop.
  for (auto [ground, number] : {std::pair(sets.on[0], "1"), {sets.off[0], "2"}}) {
    while (ground->childCount() > 0) destroyNow(ground->child(0));
    ground->get<Image>()->bare = glass;
    auto& text = pin(addText(*ground, "number", {}, {16, 18}, textSize), {1, 1}, {-2, -1});
    text.setText(number);
    text.colour = gold;
  }
  // As a child of the switch, the shade disappears together with it.
  panel.skillPresetChangeDisabled = addShade(panel.skillPresetChange->node(), "disabled");
  panel.tabPK = add("tabPK", "PK", "pk");
}

static void addGauges(HeroControlWidget& panel) {
  auto& corner = addPart(panel.node(), "hero", {}, {320, 100});
  pin(corner, {0, 1}, {edge, -edge});
  auto& face = addPicture(corner, "portrait", {-128, 16}, {64, 64}, look.field, look.round);
  panel.portrait = face.node().add<HeroPortraitWidget>();
  auto& level = addPicture(corner, "level", {-128, -28}, {64, 20}, glass, 6);
  // Without this the plate wouldn't receive the taps that onWake connects to onPortrait.
  level.hitTarget = true;
  panel.levelBg = level.node();
  panel.tmp_level = addText(level.node(), "text", {}, {60, 20}, look.small);

  // Positions count from the middle of the corner part. With 222, barsAt is 111 - 88 = 23, so the
  // bars reach from -88 to 134. The portrait ends at -128 + 32 = -96, which leaves a gap of 8.
  constexpr float bars = 222, barsAt = bars / 2 - 88;  // leaves room for the menu in portrait
  panel.hpGauge = addPlain<HPBarWidget>(corner, "hp");
  Rect::of(panel.hpGauge->node()).setSize({bars, 20});
  Rect::of(panel.hpGauge->node()).setAnchoredPos({barsAt, 38});
  auto& mp = addPicture(corner, "mp", {barsAt, 18}, {bars, 16}, {0.02f, 0.03f, 0.05f, 0.8f}, 4);
  auto& mpGauge = addGauge(mp.node(), "gauge", {}, {}, {0.28f, 0.5f, 0.92f});
  Rect::of(mpGauge.node()).fill({2, 2});
  panel.mpGauge = mpGauge;
  panel.tmp_mp = addText<ShadedLabel>(mp.node(), "text", {}, {bars, 16}, 16);
  panel.stateHud = addPlain<CombatantStateHudWidget>(corner, "states");
  Rect::of(panel.stateHud->node()).setAnchoredPos({17, -51});  // below the gauges

  // The two marks lie in the upper corners of the portrait, which spans -160 to -96 and ends at 48
  // above. This one covers -112 to -96 on the right, the next -160 to -144 on the left.
  auto& peace = addPicture(corner, "peace", {-104, 40}, {16, 16}, {0.45f, 0.85f, 0.6f}, 8);
  panel.peaceMode = peace.node();
  auto& chao = addPicture(corner, "chao", {-152, 40}, {16, 16}, {0.9f, 0.25f, 0.3f}, 3);
  panel.chao = chao.node().add<ChaoMarkWidget>();
  panel.chao->sprite = chao;
  panel.chao->setNative = false;

  auto& exp = addPicture(panel.node(), "exp", {}, {0, 14}, {0.02f, 0.03f, 0.05f, 0.7f});
  // The pivot at the bottom and the anchors at both lower corners make the bar as wide as the
  // screen at any size. The size delta therefore adds nothing to the width and sets only the
  // height of 14.
  exp.rect().setPivot({0.5f, 0});
  exp.rect().setAnchors({0, 0}, {1, 0});
  exp.rect().setSizeDelta({0, 14});
  exp.rect().setAnchoredPos({});
  auto& expGauge = addGauge(exp.node(), "gauge", {}, {}, {0.85f, 0.7f, 0.3f});
  Rect::of(expGauge.node()).fill({0, 2});
  panel.expGauge = expGauge;
  panel.tmp_exp = addText(exp.node(), "text", {}, {120, 14}, 14);
  panel.expGain = addPlain<ExpGainWidget>(panel.node(), "expGain");
  pin(panel.expGain->node(), {0.5f, 0}, {});
  auto& gains = panel.expGain->node().add<PositionByOrientation>();
  gains.landscape = {20, 84};  // between the chat and the quick slots
  gains.portrait = {30, 288};  // above both
}

void HeroControlWidget::plain(Node& node) {
  Rect::of(node).fill();
  node.add<FitContent>();
  // The background is invisible and takes no touches, which would otherwise be lost to the
  // joystick area.
  auto& back = node.add<Image>();
  back.bare = {0, 0, 0, 0};
  back.hitTarget = false;
  // Must come first: what is added later lies above the joystick area and so gets its touches
  // before it.
  addStick(*this);
  addGauges(*this);
  addSkills(*this);
  addSwitches(*this);
  pickHUD = addPlain<PickedPlayerHUD>(node, "picked");
  pin(pickHUD->node(), {0.5f, 0.5f}, {0, 60});
  constexpr float badge = 28;
  // The badge is a child of the battle switch, so this has to follow addSwitches, which creates
  // that switch.
  autoFeed = addPlain<AutoFeedingWidget>(autoBattle->node(), "feeding");
  AutoFeedingWidget::plainBadge(*autoFeed, badge);
  Rect::of(autoFeed->node()).setSize({badge, badge});
  pin(autoFeed->node(), {1, 1}, {4, 4});  // on the corner of what he does by himself
  autoFeed->node().setActive(false);
  harvest = addPlain<HarvestWidget>(node, "harvest");
  pin(harvest->node(), {0.5f, 0.5f}, {0, -120});
  shortcutItemWidget = addPlain<ShortcutItemWidget>(node, "items");
  pin(shortcutItemWidget->node(), {1, 0}, {-327, 18});  // beside the skills, where both thumbs reach it
  // There is no plain click effect; makeClickEffect returns null without one.
  skipPlainFields(node, {"clickEffect"});
}

}  // namespace Kelvo
