/*
 * Shows a skill's name and description in a panel on the half of the screen away from the pointer.
 * Show loads the window when there is none yet, keeps it in instance_ and places it anew at each
 * call. Hide just deactivates it, so that the next Show can use it again. The texts come from Set,
 * which has to be called on the window separately.
 */
#include "Kelvo/ui/game/SkillDescWindow.h"

#include "engine/platform/Input.h"
#include "engine/view/Screen.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/ui/game/SkillDescTool.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SkillDescWindow, SkillNameDisplayWidget)

// The window's own node has no size; the panel is centred on it.
void SkillDescWindow::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{300, 180};
  node.add<FitContent>();
  auto& panel = addPicture(node, "panel", {}, size, look.panel, look.round);
  tmp_name = addText(panel.node(), "name", {0, 68}, {size.x - 2 * look.margin, 30}, look.normal);
  tmp_name->colour = look.title;
  tmp_desc = addText(panel.node(), "desc", {0, -16}, size - Vector2::one * 3 * look.margin, look.small);
  tmp_desc->setWraps(true);
}

Live<SkillDescWindow> SkillDescWindow::Show() {
  auto scene = UnifiedSceneManager::instance();
  if (!instance_ && scene && AssetLoader::Instance) {
    auto canvases = scene->node().getBelow<Canvas>(false);
    if (!canvases.empty())
      instance_ = AssetLoader::Instance->LoadUI<SkillDescWindow>(ResourcePath("Ui/SkillDescWindow"),
                                                                 canvases.front()->node(), false);
  }
  // Without a scene, a canvas in it or the asset loader there is no window, so callers must check
  // for null.
  if (!instance_) return nullptr;
  instance_->node().setActive(true);
  // True if the window goes to the left, which is when the pointer is in the right half.
  bool isLeft = input().pointer().pos.x > screen.size().x / 2;
  auto& rect = Rect::of(instance_->node());
  float edge = isLeft ? 0 : 1, width = Rect::of(*instance_->node().parent()).size().x;
  rect.setAnchors({edge, 0.5f}, {edge, 0.5f});
  rect.setPivot({0.5f, 0.5f});
  rect.setSizeDelta({});
  // The centre ends up in the middle of its half: with a parent 1000 wide, 250 from the left or
  // right edge.
  rect.setAnchoredPos({isLeft ? width / 4 : -width / 4, 0});
  return instance_;
}

void SkillDescWindow::Hide() { SceneHelper::setActive(instance_, false); }

void SkillDescWindow::Set(const MonsterInfo& caster, const SkillData& skill) {
  if (tmp_name) tmp_name->setText(SkillDescTool::buildName(skill));
  if (tmp_desc) tmp_desc->setText(SkillDescTool::buildDesc(caster, skill));
}

}  // namespace Kelvo
