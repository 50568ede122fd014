/*
 * Wraps common work on nodes, experience sliders, simple layouts and dropdowns in free functions.
 * The experience part looks levels up in LevelTable on each call and keeps nothing itself.
 * AddExp() and showDropdownOnLayer() only start a coroutine on their component and return at once;
 * the work then goes on frame by frame.
 */
#include "Kelvo/ui/SceneHelper.h"

#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "Kelvo/ui/GUIHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace Kelvo::SceneHelper {

void setActive(Live<Component> component, bool on) {
  if (component) component->node().setActive(on);
}
void setActive(Live<Node> node, bool on) {
  if (node) node->setActive(on);
}

Live<Node> findChild(Node& node, std::string_view name) { return node.findBelow(name, true); }
Live<Node> findTransform(Node& node, std::string_view name) { return node.findBelow(name); }

void SetEnable(Live<Node> node, bool val) {
  if (!node) return;
  float light = val ? 1 : 0.5f;
  // Inactive images are passed over, so one that is switched on later keeps its old shade until
  // the next call. The colour is replaced, not multiplied: a tint set elsewhere is lost, and alpha
  // becomes 1.
  for (auto& image : node->getBelow<Image>(false)) image->colour = {light, light, light, 1};
}

void InvalidateBtn(Node& node, bool show, bool enable) {
  node.setActive(show);
  // The node has to be active by now, because SetEnable() skips inactive images.
  if (show) SetEnable(node, enable);
}

void DestroyAllChilds(Live<Node> node) {
  if (!node) return;
  auto children = node->children();
  for (size_t i = children.size(); i-- > 0;) {
    // Switched off before destroy(), so that GetActiveChildCount() leaves the child out even while
    // it is still attached.
    children[i]->setActive(false);
    destroy(*children[i]);
  }
}

Node& createChild(Node& parent, std::string name, const Vector3& pos, float angle) {
  auto& made = create(std::move(name), &parent);
  made.setPos(pos);
  made.setRot(Quaternion::AngleAxis(angle, Vector3::up));
  return made;
}

void addChild(Live<Node> parent, Live<Node> child) {
  if (!parent || !child) return;
  child->setParent(parent.get(), false);
  // Reset after the change of parent, so the child sits at the parent's origin wherever it was
  // before. Only the child's own layer follows; setLayer() is the one for whole subtrees.
  child->setPos({});
  child->setRot({});
  child->setScale(Vector3::one);
  child->layer = parent->layer;
}

void setLayer(int layer, Live<Node> node) {
  if (node) engine::setLayer(*node, layer);
}

void rebuildLayoutSafe(Live<Rect> rect) {
  if (rect) rebuildNow(*rect);
}

int GetActiveChildCount(const Node& node) {
  auto children = node.children();
  return int(std::count_if(children.begin(), children.end(), [](auto* child) { return child->active(); }));
}

std::string getPath(const Node& node, std::string_view separator) {
  auto parent = node.parent();
  // The recursion reaches the root first, so names run from the top down: C below B below A gives
  // "A/B/C" with "/". The root gets no separator in front.
  return parent ? getPath(*parent, separator) + std::string(separator) + node.name : node.name;
}

Routine delayed(float delay, Callback<> callback) {
  co_await seconds(delay);
  if (callback) callback();
}

// Experience

namespace {

// Without the table the level is 0 for any experience, so an animation then reports no level-up.
int levelOf(int exp, const Text& expType, GradeType grade) {
  auto table = Data::table<LevelTable>();
  return table ? table->GetLevel(expType, exp, grade) : 0;
}

// Takes the type by value, since the coroutine runs on after the caller's argument may be gone.
Routine DoAddExp(Slider& slider, int cur, int gain, Text expType, GradeType grade, Callback<int> onLevelUp,
                 float duration) {
  int level = levelOf(cur, expType, grade);
  SetExpRate(slider, cur, expType, grade);
  float elapsed = 0;
  do {
    co_await nextFrame();
    elapsed += frameTime.delta;
    // Clamped, so the last pass shows exactly cur + gain even when a frame overshoots. A duration
    // of 0 gets there in the first frame.
    float t = duration > 0 ? std::clamp(elapsed / duration, 0.0f, 1.0f) : 1;
    // From 100 with a gain of 50, a quarter of the way gives 112.5, cut to 112. The double keeps
    // large amounts exact where a float would round them.
    int exp = int(cur + double(gain) * t);
    int now = levelOf(exp, expType, grade);
    // The exchange stores the new level while comparing the old one. Several levels passed within
    // one frame make a single call, with the last of them.
    if (std::exchange(level, now) != now && onLevelUp) onLevelUp(now);
    SetExpRate(slider, exp, expType, grade);
  } while (elapsed < duration);
}

}  // namespace

void SetExpRate(Slider& slider, int cur, const Text& expType, GradeType grade) {
  if (auto table = Data::table<LevelTable>()) GUIHelper::setValue(slider, table->GetExpRate(expType, cur, grade));
}

void AddExp(Slider& slider, int cur, int gain, const Text& expType, GradeType grade, Callback<int> onLevelUp,
            float duration) {
  if (auto labels = slider.node().getBelow<PlainLabel>(false); !labels.empty())
    labels.front()->setText("+" + std::to_string(gain));
  slider.start(DoAddExp(slider, cur, gain, expType, grade, std::move(onLevelUp), duration));
}

// Layout

static void setX(Rect& rect, float x) { rect.setAnchoredPos({x, rect.anchoredPos().y}); }

void layoutAandB(Rect& a, Rect& b, float aw, float bw, float space) {
  float left = -(aw + bw + space) / 2;
  setX(a, left + aw / 2 - space / 2);
  setX(b, left + aw + bw / 2 + space);
}

void layoutAandBleft(Rect& a, Rect& b, float aw, float bw, float space) {
  float left = -(aw + bw + space) / 2;
  setX(a, left + aw / 2 - space / 2);
  // Uses the real width of b instead of bw. With aw 100, bw 60, space 10 and b 40 wide, b goes to
  // 45; with a centred pivot its left edge is then at 25, where the slot begins.
  setX(b, left + aw + space + b.size().x / 2);
}

// Looks for the list's canvas again each frame, so a list that is closed and opened anew gets the
// layer too.
static Routine keepOnLayer(Dropdown& dropdown, Text sortingLayer) {
  while (dropdown.node().active()) {
    if (auto opened = dropdown.node().getBelow<Canvas>(false); !opened.empty())
      opened.front()->sortingLayer = sortingLayer;
    co_await nextFrame();
  }
}

void showDropdownOnLayer(Dropdown& dropdown, const Text& sortingLayer) {
  if (dropdown.node().activeInScene()) dropdown.start(keepOnLayer(dropdown, sortingLayer));
}

}  // namespace Kelvo::SceneHelper
