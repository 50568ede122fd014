#include "Kelvo/ui/windows/Toast.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/motion/AlphaAnimation.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ToastBase)

void ToastBase::show(Live<ToastBase>& instance, const char* path, const Text& text) {
  if (text.isEmpty()) return;
  if (!instance && AssetLoader::Instance) {
    instance = AssetLoader::Instance->LoadUI<ToastBase>(ResourcePath(path), nullptr, true);
    if (instance) keepAcrossScenes(instance->node());  // it may give the reason for the change of the scene
    if (auto fade = instance ? instance->root->node().get<AlphaAnimation>() : nullptr)
      fade->onComplete.add(*instance, [](ToastBase& self) { self.node().setActive(false); });
  }
  if (instance) instance->begin(text);
}

void ToastBase::begin(const Text& text) {
  node().setActive(true);
  root->node().setActive(false);  // restarts the fade, which begins on activation
  root->node().setActive(true);
  tmp_msg->setText(text);
  if (auto fade = root->node().get<AlphaAnimation>()) {
    constexpr float speed = 7;  // em that slow readers read in a second; most Latin letters are half an em wide
    fade->pause = std::max(0.f, tmp_msg->preferredWidth() / tmp_msg->size() / speed - fade->duration());
  }
  // A long text wraps on narrow screens, into lines of similar length. AvoidOverlap finds no place for a strip that is
  // as wide as the screen.
  constexpr float spare = 1.2f;  // since lines end between words
  float widest = node().rect() ? node().rect()->size().x - 2 * look.margin - float(widthAdd) : INFINITY;
  float width = tmp_msg->preferredWidth(), lines = std::ceil(width / widest);
  if (lines > 1) width = std::min(spare * width / lines, widest);
  root->setSize(Axis::Horizontal, width + float(widthAdd));
  SoundPlayer::play("toast_message");
}

// A strip with a golden border in front of everything else, above the thumbs. It receives no touches.
void ToastBase::plain(Node& node) {
  constexpr float height = 0.2f, border = 2;
  auto& canvas = node.add<Canvas>();
  canvas.designWidth = canvas.designHeight = 720;
  canvas.order = 950;
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children

  auto& room = create("Room", &node);
  room.add<Rect>().fill();
  auto& strip = create("Root", &room);
  auto& rect = strip.add<Rect>();
  rect.setAnchors({0.5f, height}, {0.5f, height});
  rect.setPivot({0.5f, 0});
  // A SplashMessage is placed above a Toast.
  rect.setAnchoredPos({0, node.get<SplashMessage>() ? look.line + look.margin : 0});
  rect.setSize({look.column, look.line});
  PlainParts::addBackground(strip, look.title);
  auto& fade = strip.add<AlphaAnimation>();
  fade.alphaCurve.keys = {{0, 0, 0, 8}, {0.125f, 1, 8, 0}, {2, 1, 0, -2}, {2.5f, 0, -2, 0}};
  strip.add<LineLayout>().setPadding({.left = border, .right = border, .top = border, .bottom = border});
  auto& ground = PlainParts::addPicture(strip, "ground", {}, {}, look.field, look.round - border).node();
  constexpr float side = 15 - border, gap = look.gap;
  ground.add<LineLayout>().setPadding({.left = side, .right = side, .top = gap, .bottom = gap});
  auto& label = addPlain<Label>(ground, "Text");
  label.side = TextSide::Centre;
  label.setSize(look.normal * look.window);  // as large as the texts of windows
  strip.add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
  strip.add<AvoidOverlap>().waits = false;

  root = rect;
  tmp_msg = label;
}

static Text textOf(const ToastKey& key) {
  return LocalStringMgr::getString(key.category.isEmpty() ? "toasts" : key.category, key.key);
}

void Toast::ShowMsg(const ToastKey& key) {
  if (key) ShowMsg(key.param.empty() ? textOf(key) : GUIHelper::fillText(textOf(key), key.param));
}
void Toast::ShowMsg(std::string_view text) {
  static Live<ToastBase> instance;
  show(instance, "Ui/Toast.template", text);
}

void SplashMessage::ShowMsg(const ToastKey& key) {
  if (key) ShowMsg(key.param.empty() ? textOf(key) : Text(formatValues(textOf(key), key.param)));
}
void SplashMessage::ShowMsg(std::string_view text) {
  static Live<ToastBase> instance;
  show(instance, "Ui/SplashMessage.template", text);
}

}  // namespace Kelvo
