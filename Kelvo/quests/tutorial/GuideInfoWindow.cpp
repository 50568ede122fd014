/*
 * Opens a window with a title and a help text, and supplies the button that asks for it.
 * GuideInfoBtn hands its four keys to ShowOk(), which destroys the former window, loads a new one
 * and keeps it in a pointer shared by all buttons. The button remembers its window as well, to
 * close it when the button is disabled. Both buttons of the window and its layer end in OnOk().
 */
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"

#include <algorithm>
#include <climits>

#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuideInfoWindow, GuideInfoBtn)

void GuideInfoBtn::addPlain(Node& window, const char* page) {
  auto title = window.childAt("Title");
  if (!title) title = engine::addPlain<PlainLabel>(window, "Title").node();
  auto& button = PlainParts::addTextButton(*title, "Btn_Help", {}, Vector2::one * look.line, "?");
  // The shared close button covers the end of the title bar.
  bool hasClose =
      std::ranges::any_of(window.children(), [](Node* child) { return bool(child->get<CloseWindowBtn>()); });
  // Next to a window's own close button the help stays at the end of the title; otherwise it moves
  // left by one line and a gap. Only direct children that exist by now are considered.
  PlainParts::pin(button, {1, 0.5f}, {hasClose ? 0 : -look.line - look.gap, 0});
  auto& help = button.node().add<GuideInfoBtn>();
  help.titleCat = "windownames";
  // The node's name serves as the key, so a name without a text in "windownames" gives a help
  // window with an empty title.
  help.titleKey = window.name;
  help.bodyCat = "tutorialinfo";
  help.bodyKey = page;
}

void GuideInfoBtn::onWake() { GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &GuideInfoBtn::OnOpen); }

// Closes the help together with the window that it explains.
void GuideInfoBtn::onDisable() {
  // The pointer turns null when the window is destroyed, so a help that was closed or replaced
  // before needs no care here.
  if (opened_) opened_->Destroy();
}

void GuideInfoWindow::onWake() {
  for (auto& button : {Btn_Ok, Btn_Close}) GUIHelper::AddButtonHandler(button, *this, &GuideInfoWindow::OnOk);
  Layer::add(node(), *this, &GuideInfoWindow::OnOk);
}

Live<GuideInfoWindow> GuideInfoWindow::ShowOk(const Text& titleCat, const Text& titleKey, const Text& bodyCat,
                                              const Text& bodyKey) {
  if (wnd) wnd->Destroy();
  // Cleared before loading, so that a failure below leaves no pointer to the old window.
  wnd = nullptr;
  if (!AssetLoader::Instance) return nullptr;
  wnd = AssetLoader::Instance->LoadUI<GuideInfoWindow>(ResourcePath("ui/GuideInfoWindow.template"), nullptr, true);
  if (!wnd) return nullptr;
  wnd->node().setActive(true);
  for (auto& button : {wnd->Btn_Ok, wnd->Btn_Close}) SceneHelper::setActive(button, true);
  auto write = [](const Live<Label>& label, const Text& category, const Text& key) {
    if (label) label->setText(LocalStringMgr::hasString(category, key) ? LocalStringMgr::getString(category, key) : "");
  };
  write(wnd->tmp_title, titleCat, titleKey);
  write(wnd->tmp_msg, bodyCat, bodyKey);
  wnd->node().setIndex(INT_MAX);  // in front of all others
  SoundPlayer::play("message_box");
  return wnd;
}

// Adds its own canvas, since the window has no parent screen.
void GuideInfoWindow::plain(Node& node) {
  PlainParts::addCanvas(node, 890);  // messages are drawn in front of it
}

}  // namespace Kelvo
