/*
 * Tests the skill icon, the level effects and the skill tooltip. The effects are plain samples,
 * which a helper switches off before each step; whether they are active afterwards tells if they
 * were played.
 */
#include "Kelvo/ui/game/SkillIconWidget.h"

#include "engine/assets/Texture.h"
#include "engine/play/Particles.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/game/SkillDescWindow.h"
#include "Kelvo/ui/UiTest.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace Kelvo {
namespace {

struct SkillIcons : UiTest {
  // The widget keeps only a Ptr, so the list holds a Ref to each skill until the test ends.
  Ptr<const SkillData> skill(int type) {
    auto& made = skills.add(make<SkillData>());
    made->raceType = RaceType("Saint");
    made->skillType = type;
    made->skillicon = TexturePath("ui/skill.png");
    made->skillicon.sprite.set(make<Sprite>(make<Texture>(1, 1)));
    return made.get();
  }
  List<Ref<SkillData>> skills = empty;
};

TEST_F(SkillIcons, FlashWhenTheSkillChanges) {
  auto& widget = addPlainCopy<SkillIconWidget>(canvas.node());
  widget.fx_ui_skill_equip = LevelEffects::addPlainFlash(widget.node(), "equip", {});
  auto& light = widget.fx_ui_skill_equip->node();
  auto flashes = [&](int type) {
    light.setActive(false);
    widget.Set(skill(type), 1, false);
    return light.active();
  };
  EXPECT_TRUE(flashes(1));
  // flashes() makes a new SkillData each time, so this holds only if ids are compared and not
  // pointers.
  EXPECT_FALSE(flashes(1));
  EXPECT_TRUE(flashes(2));
  // The skill stays at type 2, so only this request can cause the next flash.
  widget.PlayEffectSkillEquipReady();
  EXPECT_TRUE(flashes(2));
  widget.Set(nullptr, 0, false);
  EXPECT_FALSE(widget.icon->node().active());
}

TEST_F(SkillIcons, ShakeUntilStopped) {
  auto& widget = addPlainCopy<SkillIconWidget>(canvas.node());
  auto place = widget.node().pos();
  widget.shake(true);
  // 15 frames of 0.1 add up to 1.5, longer than one tween of 1, so the shaking must have restarted
  // itself.
  for (int i = 0; i < 15; ++i) frame(0.1f);
  EXPECT_NE(widget.node().pos(), place);
  widget.shake(false);
  frame(0.1f);
  EXPECT_EQ(widget.node().pos(), place);
}

TEST_F(SkillIcons, PlayEffectsWhenTheLevelRisesOrIsReset) {
  auto& icon = create("icon", &canvas.node()).add<Image>();
  LevelEffects effects;
  effects.init(LevelEffects::addPlainSample(canvas.node(), "up", {}),
               LevelEffects::addPlainSample(canvas.node(), "reset", {}), icon);
  // Relies on init() putting the samples under the icon, first the one for a rise, then the one
  // for a reset.
  auto& up = *icon.node().child(0).findBelow("Ptcls");
  auto& reset = *icon.node().child(1).findBelow("Ptcls");
  auto played = [&](int level) {
    up.setActive(false);
    reset.setActive(false);
    effects.setLevel(level);
    effects.play();
    return std::pair(up.active(), reset.active());
  };
  EXPECT_EQ(played(3), std::pair(true, false)) << "the first level must play the effect of a level-up";
  EXPECT_EQ(played(3), std::pair(false, false));
  // A fall from 3 to 2 plays nothing; the fall to 0 counts as a reset.
  EXPECT_EQ(played(2), std::pair(false, false));
  EXPECT_EQ(played(0), std::pair(false, true));
}

TEST_F(SkillIcons, TooltipIsOppositeTheFinger) {
  module<AssetLoader>();
  withTexts();
  auto& scene = create("scene").add<UnifiedSceneManager>();
  canvas.node().setParent(&scene.node(), false);
  // A finger at x = 100 puts the window at anchor 1, the right edge; one at 1200 puts it at anchor
  // 0.
  for (auto [finger, edge] : {std::pair(100.f, 1.f), {1200.f, 0.f}}) {
    tap(Vector2(finger, 300));
    auto window = SkillDescWindow::Show();
    ASSERT_TRUE(window);
    EXPECT_EQ(Rect::of(window->node()).anchorMin().x, edge);
  }
  auto window = SkillDescWindow::Show();
  SkillDescWindow::Hide();
  EXPECT_FALSE(window->node().active());
}

}  // namespace
}  // namespace Kelvo
