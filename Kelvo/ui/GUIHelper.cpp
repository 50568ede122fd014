/*
 * Wires buttons and sets pictures, colours and sizes of UI nodes. A click goes from
 * Button::onClick to the ButtonHandler on the same node, whose actions collect the callbacks as
 * well as the sound players; clearActions() empties them, and SetInteractable() hands checkers to
 * the handler. Pictures given by path go through show(), which stores the loaded sprite in the
 * path object, so a later call with that object needs no load. Two statics last for the whole run:
 * the classes already reported for a missing button, and the grayscale material.
 */
#include "Kelvo/ui/GUIHelper.h"

#include "engine/assets/Sprite.h"
#include "engine/assets/Texture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "engine/view/Material.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/effects/sound/UISound.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/parts/SubImgHolder.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo::GUIHelper {

// Buttons

Live<ButtonHandler> handlerOf(Live<Button> button, const Component& owner) {
  if (!button) {
    // The set keeps views and not copies, so the type names must outlive it.
    static Set<std::string_view> reported = empty;  // log it once per class, not for each cell of a list
    if (reported.add(owner.type().name)) Logger::log("Btn is null " + owner.hostName());
    return nullptr;
  }
  // An existing handler is reused, so all callbacks of a button end up in the same one.
  auto& handler = SceneHelper::GetOrAddComponent<ButtonHandler>(button->node());
  button->onClick.add(handler, &ButtonHandler::onClick);
  return handler;
}

Live<Button> buttonOf(Node& node) { return SceneHelper::GetOrAddComponent<Button>(node); }

LongPressButton& longButtonOf(Node& node) {
  // Called only so that the node has a Button; its onClick is not connected here, unlike in
  // handlerOf().
  buttonOf(node);
  return SceneHelper::GetOrAddComponent<LongPressButton>(node);
}

void addClickSound(ButtonHandler& handler, std::string_view sound) {
  if (sound.empty()) return;
  auto* player = &SceneHelper::GetOrAddComponent<UISound>(handler.node());
  // A player holds one sound id. Adding "btn" twice reuses the player, while a different sound
  // after "btn" gets a player of its own, so the first sound isn't overwritten.
  if (!player->soundid.isEmpty() && player->soundid != sound) player = &handler.node().add<UISound>();
  player->soundid = sound;
  player->EventType = UIEventType::Click;
  handler.actions.add(*player, &UISound::OnClick);
}

void clearActions(Live<Node> node) {
  auto handler = node ? node->get<ButtonHandler>() : nullptr;
  if (!handler) return;
  // This also drops the click sound, which addClickSound() registers as an action. Whoever refills
  // the handler has to add the sound again, as SetButtonHandler() does. Checkers are not touched.
  handler->actions.clear();
  handler->actions2.clear();
}
void clearActions(Live<Button> button) {
  if (button) clearActions(Live<Node>(button->node()));
}

void SetInteractable(Live<Node> button, List<Ref<ButtonHandler::IChecker>> checkers) {
  if (button) SceneHelper::GetOrAddComponent<ButtonHandler>(*button).setDisable(std::move(checkers));
}
void SetInteractable(Live<Node> button, bool val, const ToastKey& disableToast) {
  List<Ref<ButtonHandler::IChecker>> checkers = empty;
  // Enabled is expressed by an empty list, disabled by a single checker that is fixed to false and
  // carries the toast.
  if (!val) checkers.add(make<ButtonChecker>(false, disableToast));
  SetInteractable(button, std::move(checkers));
}
void SetInteractable(Live<Button> button, List<Ref<ButtonHandler::IChecker>> checkers) {
  if (button) SetInteractable(Live<Node>(button->node()), std::move(checkers));
}
void SetInteractable(Live<Button> button, bool val, const ToastKey& disableToast) {
  if (button) SetInteractable(Live<Node>(button->node()), val, disableToast);
}
void SetInteractable(Live<Slider> slider, bool val) {
  if (slider) slider->interactable = val;
}
void SetInteractable(Live<TextInput> input, bool val) {
  if (input) input->interactable = val;
}
void SetActiveAndInteractable(Live<Button> button, bool active, List<Ref<ButtonHandler::IChecker>> checkers) {
  SceneHelper::setActive(button, active);
  SetInteractable(button, std::move(checkers));
}

// Pictures

namespace {

// Returns false in every case, so that callers can pass it on as "no picture is shown".
bool clear(const Live<Image>& image) {
  if (image) image->setSprite(nullptr);
  return false;
}

bool hasImage(const Live<Image>& image) {
  if (!image) Logger::error("sprite is null");
  return bool(image);
}

// Shows the sprite that is cached in the path, or loads and caches it.
template <class F>
bool show(Image& image, const TexturePath& path, const Text& varient, F load) {
  // A cached object that isn't a sprite becomes null through the cast and is loaded again like a
  // missing one.
  auto sprite = Ref<Sprite>(dynamic_cast<Sprite*>(path.sprite.get(varient).get()));
  if (!sprite && AssetLoader::Instance) sprite = load(*AssetLoader::Instance);
  // Set even if it is null, so that a failed load doesn't leave the previous picture in a reused
  // cell.
  image.setSprite(sprite);
  if (sprite)
    path.sprite.set(sprite, varient);
  else
    Logger::error("Sprite is null : " + toText(path));
  return bool(sprite);
}

}  // namespace

bool setSprite(Live<Image> image, const std::pair<TexturePath, TexturePath>& paths, bool addToCache) {
  if (!hasImage(image)) return false;
  // The overlay is applied before the first path is examined, so it is set even if the main
  // picture is absent.
  SubImgHolder::SetSprite(*image, paths.second);
  auto& path = paths.first;
  if (path.isAbsent()) return clear(image);
  return show(*image, path, {}, [&](auto& loader) { return loader.LoadSprite(path, addToCache); });
}

bool setSprite(Live<Image> image, const TexturePath& path, bool addToCache) {
  if (!hasImage(image)) return false;
  // Resets the overlay that an earlier call with two paths may have left on this image.
  SubImgHolder::SetSprite(*image, {});
  if (path.isAbsent()) return clear(image);
  return show(*image, path, {}, [&](auto& loader) { return loader.LoadSprite(path, addToCache); });
}

bool setSpriteWithVarient(Live<Image> image, const TexturePath& path, const Text& varient, bool addToCache) {
  // Tested before the image, so an absent path with a null image logs no error. Unlike
  // setSprite(), this function leaves an overlay as it is.
  if (path.isAbsent()) return clear(image);
  if (!hasImage(image)) return false;
  return show(*image, path, varient,
              [&](auto& loader) { return loader.LoadSpriteWithVarient(path, varient, addToCache); });
}

bool setTexture(Live<Image> image, Ref<Texture> texture) {
  if (!texture) return clear(image);
  if (!hasImage(image)) return false;
  // Each call wraps the texture in a new sprite, and no path caches it.
  image->setSprite(make<Sprite>(std::move(texture), 0, 0));
  return true;
}

void setNativeSizeWithScale(Live<Image> image, bool inscribed, Live<Rect> holder) {
  if (!image || !image->sprite()) return;
  auto& shape = image->sprite()->shape();
  // Both are divisors below.
  if (shape.width <= 0 || shape.height <= 0) return;
  if (!holder && image->node().parent()) holder = Rect::of(*image->node().parent());
  if (!holder) return;
  float x = holder->size().x / shape.width, y = holder->size().y / shape.height;
  // A sprite of 200x100 in a holder of 100x100 gives the ratios 0.5 and 1. Inscribed takes 0.5 and
  // appears as 100x50; covering takes 1 and stays 200x100, beyond the sides of the holder. One
  // factor for both axes keeps the proportions.
  float scale = inscribed ? std::min(x, y) : std::max(x, y);
  image->rect().setSize({shape.width, shape.height});
  image->node().setScale({scale, scale, 1});
}

void setGrayScale(Live<Image> image, bool val) {
  static Ref<Material> grayScaleMaterial;
  if (!image) return;
  // Loaded at first use and then shared by all images. While there is no loader the material stays
  // null, the image keeps its colours, and the next call tries again.
  if (!grayScaleMaterial && AssetLoader::Instance)
    grayScaleMaterial = AssetLoader::Instance->LoadMaterial(MaterialPath("Shaders/Material/Grayscale.mat"), false);
  image->material = val ? grayScaleMaterial : nullptr;
}

// Colours

void setAlpha(Live<Graphic> graphic, float alpha) {
  if (graphic) graphic->colour.a = alpha;
}

void setAlphaRecursive(Live<Node> node, float alpha) {
  if (!node) return;
  for (auto& graphic : node->getBelow<Graphic>(false)) setAlpha(graphic, alpha);
}

void setColorWithoutAlpha(Live<Graphic> graphic, const Colour& colour) {
  if (graphic) graphic->colour = {colour.r, colour.g, colour.b, graphic->colour.a};
}

static Routine doFadeOut(Component& component, float duration, Callback<> callback) {
  // Collected once at the start, so graphics added during the fade are not included.
  auto graphics = component.node().getBelow<Graphic>(false);
  float left = duration;
  do {
    co_await nextFrame();
    left -= frameTime.delta;
    // With a duration of 1 and frames of 0.25 the alphas are 0.75, 0.5, 0.25 and 0. The alpha is
    // overwritten, not multiplied, so a graphic that was half transparent jumps up at first. A
    // duration of 0 goes straight to 0 after one frame, without a division.
    for (auto& graphic : graphics) setAlpha(graphic, left > 0 ? left / duration : 0);
  } while (left > 0);
  if (callback) callback();
}

void setFadeOut(Component& component, float duration, Callback<> callback) {
  component.start(doFadeOut(component, duration, std::move(callback)));
}

// Sizes

void setValue(Live<Slider> slider, float value) {
  if (!slider) return;
  // At exactly 0 the fill is switched off, so no remainder of it can be seen.
  SceneHelper::setActive(slider->fill, value != 0);
  slider->setValue(value);
}

ColRow calcColRow(const GridLayout& grid, int childnum) {
  // Without a fixed count, all children are taken to lie in a single line along the start axis.
  if (grid.fixed() == GridLines::Flexible)
    return grid.startAxis() == Axis::Vertical ? ColRow{1, childnum} : ColRow{childnum, 1};
  // The extra line holds the remainder: 7 children in 3 columns give 2 full rows plus 1, so 3.
  int fixed = grid.count(), others = TovakCoreLib::div(childnum, fixed) + 1;
  return grid.fixed() == GridLines::Columns ? ColRow{fixed, others} : ColRow{others, fixed};
}

void spanSize(GridLayout& grid, int col, int row) {
  auto cells = Vector2(float(col), float(row));
  auto size = [&](Axis axis) {
    float count = along(axis, cells);
    // There is one gap fewer than cells: 3 cells of 100 with a spacing of 10 and a total padding
    // of 20 need 300 + 20 + 20 = 340.
    return count * along(axis, grid.cell()) + (count - 1) * along(axis, grid.spacing()) + grid.padding().total(axis);
  };
  Rect::of(grid.node()).setSize({size(Axis::Horizontal), size(Axis::Vertical)});
}

void setTextStretchableParent(Label& label, const Text& txt, Axis axis) {
  // Must come first, because the preferred size below is measured from the new text.
  label.setText(txt);
  auto parent = label.node().parent();
  if (!parent) return;
  auto& rect = Rect::of(*parent);
  rect.setSize(axis, axis == Axis::Horizontal ? label.preferredWidth() + 40 : label.preferredHeight() + 20);
  // Lays the parent out at once, so the new size is in effect when the function returns.
  rebuildNow(rect);
}

}  // namespace Kelvo::GUIHelper
