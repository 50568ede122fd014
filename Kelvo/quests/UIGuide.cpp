/*
 * Puts a touch or drag effect on a node and removes it again. Attach() first destroys the guide
 * that the node already has, then adds a new component, which loads the effect and switches on one
 * of its two sprites. UIGuideEffect::plain() builds these sprites, under the same names that
 * Create() looks up.
 */
#include "Kelvo/quests/UIGuide.h"

#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/ui/motion/PositionTween.h"
#include "Kelvo/ui/motion/ScaleTween.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"

namespace Kelvo {

void UIGuide::Attach(Node& target, bool independent, GuideType type) {
  if (auto before = target.get<UIGuide>()) before->Destroy();
  target.add<UIGuide>().Create(independent, type);
}

void UIGuide::Create(bool independent, GuideType type) {
  effect_ = ResourceLoadHelper::LoadByPath("ui/Effect_UIGuide.template", true, nullptr);
  // Without the template the component stays on the node and shows nothing; Destroy() allows for
  // the null effect.
  if (!effect_) return;
  auto& effect = *effect_;
  SceneHelper::setActive(SceneHelper::findChild(effect, "Sprite_Touch"), type != GuideType::Drag);
  SceneHelper::setActive(SceneHelper::findChild(effect, "Sprite_Drag"), type == GuideType::Drag);
  // A node at scale 2 gets an effect at 0.5. An independent effect has no scaled parent, so it
  // uses 1, and a scale of 0 can't be divided by, so it counts as 1 too.
  float size = independent ? 1 : node().scale().x;
  if (!independent) effect.setParent(&node(), false);
  // Keeps the effect's size regardless of the control's scale.
  effect.setScale(Vector3::one * (size == 0 ? 1 : 1 / size));
  effect.setRot({});
  if (independent)
    effect.setWorldPos(node().worldPos());
  else
    effect.setPos({});
  setLayer(effect, node().layer);
}

void UIGuide::Destroy() {
  if (effect_) destroy(*effect_);
  effect_ = nullptr;
  destroy(*this);
}

void UIGuideEffect::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {});
  auto addSpot = [&](const char* name) -> Node& {
    return addPicture(node, name, {}, {40, 40}, {1, 0.85f, 0.3f, 0.6f}, 20).node();
  };
  auto repeat = [](ValueTween& motion, EaseValue::Style style) {
    motion.duration = 0.6f;
    motion.hideOnFinish = false;
    motion.style = style;
  };
  auto& beat = addSpot("Sprite_Touch").add<ScaleTween>();
  beat.e = 1.4f;
  repeat(beat, EaseValue::Style::PingPong);
  auto& slide = addSpot("Sprite_Drag").add<PositionTween>();
  slide.e = {80, 0, 0};
  repeat(slide, EaseValue::Style::Loop);
}

}  // namespace Kelvo
