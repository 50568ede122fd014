#pragma once
#include "engine/ui/Control.h"
#include "engine/ui/Rect.h"
#include "engine/view/Colour.h"
#include "Kelvo/ui/controls/LongPressButton.h"
#include "Kelvo/ui/windows/Toast.h"

namespace KelvoBattleLib {
struct TexturePath;
}

// Helpers for buttons, pictures and sizes; GUIHelperText.h has those for texts and numbers. A null Live is ignored.
namespace Kelvo::GUIHelper {

// Returns the button's handler, which is created if missing, or null without a button.
Live<ButtonHandler> handlerOf(Live<Button> button, const Component& owner);
Live<Button> buttonOf(Node& node);          // created if missing
LongPressButton& longButtonOf(Node& node);  // created if missing; detects taps itself, without Button::onClick
void addClickSound(ButtonHandler& handler, std::string_view sound);
void clearActions(Live<Button> button);
void clearActions(Live<Node> node);

// Adds a click callback and a click sound. Call it once, in onWake, since each call adds another callback.
//   GUIHelper::AddButtonHandler(Btn_Ok, *this, &MessageWindow::OnOk);
template <class X, class F>
void AddButtonHandler(Live<Button> button, X& owner, F action, std::string_view sound = "btn") {
  auto handler = handlerOf(button, owner);
  if (!handler) return;
  handler->actions.add(owner, action);
  addClickSound(*handler, sound);
}
template <class X, class F>
Live<Button> AddButtonHandler(Live<Node> node, X& owner, F action, std::string_view sound = "btn") {
  if (!node) return nullptr;
  auto button = buttonOf(*node);
  AddButtonHandler(button, owner, action, sound);
  return button;
}
// Replaces all click callbacks of the button. For cells of lists, which are filled repeatedly:
//   GUIHelper::SetButtonHandler(cell.Btn_Buy, *this, [id](ShopWindow& self) { self.buy(id); });
template <class Target, class X, class F>
void SetButtonHandler(Target&& target, X& owner, F action, std::string_view sound = "btn") {
  clearActions(target);
  AddButtonHandler(target, owner, action, sound);
}
// Like AddButtonHandler(), but the callback receives the button's node.
template <class X, class F>
void AddButtonHandler2(Live<Button> button, X& owner, F action, std::string_view sound = "btn") {
  auto handler = handlerOf(button, owner);
  if (!handler) return;
  handler->actions2.add(owner, action);
  addClickSound(*handler, sound);
}
// Adds a callback for taps, and replaces those for holding and releasing.
template <class X, class Tap, class Hold, class Release>
void AddLongButtonHandler(Node& node, X& owner, Tap tap, Hold hold, Release release, std::string_view sound = "btn") {
  auto& handler = longButtonOf(node);
  handler.actions.add(owner, tap);
  addClickSound(handler, sound);
  handler.onHold.clear();
  handler.onHold.add(owner, hold);
  handler.onRelease.clear();
  handler.onRelease.add(owner, release);
}

// A disabled button still receives presses, and can show a toast that says why it is disabled.
void SetInteractable(Live<Node> button, bool val, const ToastKey& disableToast = {});
void SetInteractable(Live<Button> button, bool val, const ToastKey& disableToast = {});
void SetInteractable(Live<Node> button, List<Ref<ButtonHandler::IChecker>> checkers);
void SetInteractable(Live<Button> button, List<Ref<ButtonHandler::IChecker>> checkers);
void SetInteractable(Live<Slider> slider, bool val);
void SetInteractable(Live<TextInput> input, bool val);
void SetActiveAndInteractable(Live<Button> button, bool active, List<Ref<ButtonHandler::IChecker>> checkers);

// Returns whether the image now shows the picture.
bool setSprite(Live<Image> image, const TexturePath& path, bool addToCache = true);
// The second path is an overlay, drawn over the first picture.
bool setSprite(Live<Image> image, const std::pair<TexturePath, TexturePath>& paths, bool addToCache = true);
bool setSpriteWithVarient(Live<Image> image, const TexturePath& path, const Text& varient, bool addToCache = true);
bool setTexture(Live<Image> image, Ref<Texture> texture);
// Gives the image the size of its sprite, then scales it to fit into the holder (inscribed) or to cover it. The holder
// defaults to the parent.
void setNativeSizeWithScale(Live<Image> image, bool inscribed, Live<Rect> holder = nullptr);
void setGrayScale(Live<Image> image, bool val);

void setAlpha(Live<Graphic> graphic, float alpha);
void setAlphaRecursive(Live<Node> node, float alpha);
void setFadeOut(Component& component, float duration, Callback<> callback);
void setValue(Live<Slider> slider, float value);
void setColorWithoutAlpha(Live<Graphic> graphic, const Colour& colour);

inline void setSize(Rect& rect, const Vector2& size) { rect.setSize(size); }
struct ColRow {
  int col = 0, row = 0;
};
ColRow calcColRow(const GridLayout& grid, int childnum);  // returns one row too many if the last row is full
void spanSize(GridLayout& grid, int col, int row);        // resizes the grid to fit this many cells
// Resizes the parent to the text plus a margin.
void setTextStretchableParent(Label& label, const Text& txt, Axis axis);

}  // namespace Kelvo::GUIHelper
