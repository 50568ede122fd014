/*
 * Shows short messages that fade out by themselves, as a Toast or a SplashMessage. ShowMsg() turns
 * a key into text, get() loads the template on first use and links the end of the fade to hiding,
 * and show() writes the text and restarts the fade. Each class reuses its one instance. If loading
 * fails the message is dropped, and the next one tries to load again.
 */
#include "Kelvo/ui/Toast.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/effects/SoundPlayer.h"
#include "Kelvo/ui/AlphaAnimation.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ToastBase)

namespace {

template <class T>
Live<T> load(const char* path) {
  return AssetLoader::Instance ? AssetLoader::Instance->LoadUI<T>(ResourcePath(path), nullptr, true) : nullptr;
}

Text textOf(const ToastKey& key) {
  return LocalStringMgr::getString(key.category.isEmpty() ? "toasts" : key.category, key.key);
}

}  // namespace

void ToastBase::show(const Text& text) {
  node().setActive(true);
  root->node().setActive(false);  // the fading begins when it is switched on
  root->node().setActive(true);
  tmp_msg->setText(text);
  // Measured after the text is set, so the strip fits this message: a text 200 wide with a
  // widthAdd of 30 gives 230.
  root->setSize(Axis::Horizontal, tmp_msg->preferredWidth() + float(widthAdd));
  if (SoundPlayer::Instance) SoundPlayer::Instance->PlaySfx("toast_message", false);
}

// To be called once for each loaded instance, as every call adds another handler. Without an
// AlphaAnimation on the root nothing hides the toast.
void ToastBase::hideAtEnd() {
  if (auto fade = root->node().get<AlphaAnimation>())
    fade->onComplete.add(*this, [](ToastBase& self) { self.node().setActive(false); });
}

// A dark strip in the upper part of the screen, over everything, and no finger finds it.
void ToastBase::plain(Node& node) {
  auto& canvas = node.add<Canvas>();
  canvas.designWidth = canvas.designHeight = 720;
  canvas.order = 950;
  node.add<FitContent>();  // keeps the strip out of the usual rows

  auto& strip = create("Root", &node);
  auto& rect = strip.add<Rect>();
  rect.setAnchors({0.5f, 0.75f}, {0.5f, 0.75f});
  rect.setSize({look.column, look.line});
  auto& back = strip.add<Image>();
  back.bare = look.panel;
  back.round = look.round;
  auto& fade = strip.add<AlphaAnimation>();
  // Each key is time, value, slope in and slope out. Alpha rises to 1 within 0.125 (slope 1 /
  // 0.125 = 8), holds until 2 and falls to 0 at 2.5 (slope -1 / 0.5 = -2). Whoever moves a key has
  // to adapt the slopes, or the lines become curves.
  fade.alphaCurve.keys = {{0, 0, 0, 8}, {0.125f, 1, 8, 0}, {2, 1, 0, -2}, {2.5f, 0, -2, 0}};
  auto& label = addPlain<Label>(strip, "Text");
  label.side = TextSide::Centre;
  // show() widens the strip to the text, so the text has to stay on one line.
  label.setWraps(false);
  label.rect().fill();

  // The toast component has to be on the node already; it is looked up here, not added.
  auto toast = node.get<ToastBase>();
  toast->root = rect;
  toast->tmp_msg = label;
}

Live<Toast> Toast::get() {
  if (instance) return instance;
  instance = load<Toast>("Ui/Toast.template");
  if (instance) instance->hideAtEnd();
  return instance;
}

void Toast::ShowMsg(const ToastKey& key) {
  if (!key) return;
  auto toast = get();
  if (toast) toast->show(key.param.empty() ? textOf(key) : GUIHelper::fillText(textOf(key), key.param));
}

void Toast::ShowMsg(std::string_view text) {
  if (text.empty()) return;
  if (auto toast = get()) toast->show(text);
}

Live<SplashMessage> SplashMessage::get() {
  if (instance) return instance;
  instance = load<SplashMessage>("Ui/SplashMessage.template");
  if (instance) instance->hideAtEnd();
  return instance;
}

void SplashMessage::ShowMsg(const ToastKey& key) {
  // The view may point into a temporary text, which lives until this call returns, so it mustn't
  // be kept for longer.
  if (key) ShowMsg(key.param.empty() ? textOf(key).view() : formatValues(textOf(key), key.param));
}

void SplashMessage::ShowMsg(std::string_view text) {
  if (text.empty()) return;
  if (auto message = get()) message->show(text);
}

}  // namespace Kelvo
