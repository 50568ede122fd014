/*
 * Static functions find the manager in the scene and pass requests to its root window, whose
 * children are the actual windows; overlays have a root of their own. A missing window is loaded
 * from a template and becomes a child of that root. open() then runs the checks, clears the stack
 * if asked, and leaves showing the window and hiding others to openChildWindow(). A refusal comes
 * before these steps, so it neither clears the stack nor hides other windows.
 */
#include "Kelvo/ui/windows/WindowManager.h"

#include <climits>

#include "engine/assets/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"
#include "engine/view/Camera.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/BGLayer.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(WindowManager)

namespace {

// Loads the window as an active child of the root. Returns null if there is no template with a window of this class.
Live<WidgetWindow> load(WidgetWindow& root, const ComponentClass& type, const Text& name) {
  if (!AssetLoader::Instance) return nullptr;
  // The name selects the template, while the class must still match. Two templates can thus hold
  // different designs of one class.
  auto file = name.isEmpty() ? Text(type.name) : name;
  auto made = AssetLoader::Instance->LoadUI(ResourcePath(Text("Ui/Windows/") + file + ".template"), root.node(), false);
  if (!made && !findComponentClass(type.name))
    Logger::error(std::string(type.name) + " has neither a template nor a line in a Classes.cpp");
  if (!made) return nullptr;
  for (auto* component : made->components()) {
    auto* window = dynamic_cast<WidgetWindow*>(component);
    // Compares the exact class, since dynamic_cast alone would also accept a subclass that
    // getWindow() wouldn't find later.
    if (!window || &window->type() != &type) continue;
    if (!name.isEmpty()) made->name = name.str();  // getWindow() finds it by this name later
    root.addChildWindow(*window);
    made->add<Layer>();
    // Hides the main screen's info bar, which would cover the title.
    SceneHelper::GetOrAddComponent<OpenInfoBar>(*made);
    return window;
  }
  // The template has no window of this class, so its nodes must not stay below the root.
  destroy(*made);
  return nullptr;
}

Live<WidgetWindow> find(Live<WidgetWindow> root, const ComponentClass& type, bool loadIfNotExists, const Text& name) {
  if (!root) return nullptr;
  auto window = root->getWindow(type, name);
  if (window || !loadIfNotExists) return window;
  window = load(*root, type, name);
  // A loaded window is active. It is hidden here so that a mere lookup doesn't show it; a window
  // that existed before keeps its state.
  if (window) window->node().setActive(false);
  return window;
}

// Like find(), but a newly loaded window stays active. One that already exists is returned as it
// is, even if hidden.
Live<WidgetWindow> findShown(Live<WidgetWindow> root, const ComponentClass& type, const Text& name) {
  if (!root) return nullptr;
  auto window = root->getWindow(type, name);
  return window ? window : load(*root, type, name);
}

Live<WidgetWindow> rootOf(const Live<WindowManager>& manager) { return manager ? manager->root : nullptr; }

// Takes its arguments by value, because the coroutine goes on after the caller has returned. The
// class is only a pointer and must outlive the wait. The delay passes first, and only then is the
// condition polled.
Routine openLater(const ComponentClass* type, float delay, bool clearWindowStack, std::any param,
                  Callback<WidgetWindow&> callback, std::function<bool()> waitUntil) {
  co_await seconds(delay);
  if (waitUntil) co_await until(waitUntil);
  auto window = WindowManager::open(*type, clearWindowStack, param, {});
  // A window that a check refused is also passed to the callback, but closed.
  if (window && callback) callback(*window);
}

}  // namespace

Live<WindowManager> WindowManager::instance() {
  // Searches again once the cached manager is gone, for example after a change of scene. The
  // background of a newly found manager starts hidden.
  if (!instance_ && (instance_ = engine::find<WindowManager>())) SceneHelper::setActive(instance_->bg, false);
  return instance_;
}

void WindowManager::onWake() {
  if (!Btn_ReportBug) return;
  GUIHelper::AddButtonHandler(Btn_ReportBug, *this, [](WindowManager&) {
    if (ErrorReportModule::Instance) ErrorReportModule::Instance->ShowReportUI();
  });
}

void WindowManager::setBg(const Ref<Sprite>& bgSprite) {
  bool shown = bool(bgSprite);
  // The world is hidden while a background covers the screen.
  MainUI::showWorld(!shown);
  SceneHelper::setActive(uiCameraBg, shown);
  if (bg) bg->Set(bgSprite);
}

void WindowManager::close() {
  auto manager = instance();
  if (!manager) return;
  if (manager->root) manager->root->closeChildAll();
  if (manager->overlayRoot) manager->overlayRoot->closeChildAll();
}

void WindowManager::Invalidate() {
  if (auto root = rootOf(instance())) root->Invalidate();
}
void WindowManager::InvalidateImmediate() {
  if (auto root = rootOf(instance())) root->InvalidateImmediate();
}
void WindowManager::InvalidateAt(uint32_t seconds) {
  if (auto root = rootOf(instance())) root->InvalidateAt(seconds);
}
void WindowManager::InvalidateAtTick(int64_t tick) {
  if (auto root = rootOf(instance())) root->InvalidateAtTick(tick);
}

Subscription WindowManager::RegisterWindowCheck(CheckWindowAvailable checker) {
  return checks_.listen([checker = std::move(checker)](const ComponentClass& window, bool& allowed) {
    // Each listener gets the same flag, which starts as true, so the result is true only if no
    // check refuses. Without checks, every window is allowed.
    if (allowed) allowed = checker(window);  // a refusal skips the remaining checks
  });
}

bool WindowManager::isAllowed(const ComponentClass& window) {
  bool allowed = true;
  checks_.raise(window, allowed);
  return allowed;
}

Live<WidgetWindow> WindowManager::get(const ComponentClass& type, bool loadIfNotExists, const Text& windowName) {
  return find(rootOf(instance()), type, loadIfNotExists, windowName);
}

Live<WidgetWindow> WindowManager::getOverlay(const ComponentClass& type, bool loadIfNotExists) {
  auto manager = instance();
  if (!manager) return nullptr;
  auto window = find(manager->overlayRoot, type, loadIfNotExists, {});
  // The button stays in front of all overlays.
  if (loadIfNotExists && manager->Btn_ReportBug) manager->Btn_ReportBug->node().setIndex(INT_MAX);
  return window;
}

Live<WidgetWindow> WindowManager::open(const ComponentClass& type, bool clearWindowStack, std::any param,
                                       const Text& windowName) {
  auto root = rootOf(instance());
  bool byName = !windowName.isEmpty();
  // By name, a loaded window may stay active, as it is shown in any case. By class it must start
  // hidden, because a check may still refuse it.
  auto window = byName ? findShown(root, type, windowName) : find(root, type, true, {});
  if (!window) return nullptr;
  // Windows opened by name skip the checks and don't raise onWindowOpened.
  if (!byName && !isAllowed(type)) {
    window->Close();
    auto& stack = CloseBtn::getWindowList();  // closing it may have hidden the background of the top window
    // An entry may be null if its window was destroyed. The world is shown then, as it is for a
    // window without a background.
    if (!stack.isEmpty()) instance()->setBg(stack.last() ? Ref<Sprite>(stack.last()->bgSprite) : nullptr);
    return window;
  }
  // Cleared only after the checks, so a refused window leaves the stack as it was.
  if (clearWindowStack) CloseBtn::Clear();
  root->openChildWindow(window, std::move(param), true);
  if (!byName) onWindowOpened.raise();
  return window;
}

Live<WidgetWindow> WindowManager::open(std::string_view className, bool clearWindowStack, std::any param) {
  return open(getComponentClass(className), clearWindowStack, std::move(param), {});
}

Live<WidgetWindow> WindowManager::openSimple(const ComponentClass& type) {
  // Neither asks the checks nor touches the stack, the other windows or the parameter.
  return findShown(rootOf(instance()), type, {});
}

void WindowManager::toggle(const ComponentClass& type, bool clearWindowStack, std::any param) {
  auto window = get(type, true, {});
  // A window hidden behind another doesn't count as open here, so toggling brings it to the front
  // instead of closing it.
  if (window && window->isOpened(true))
    window->Close();
  else
    open(type, clearWindowStack, std::move(param), {});
}

void WindowManager::delayedOpen(const ComponentClass& type, float delay, bool clearWindowStack, std::any param,
                                Callback<WidgetWindow&> callback, std::function<bool()> waitUntil) {
  if (auto root = rootOf(instance()))
    root->start(openLater(&type, delay, clearWindowStack, std::move(param), std::move(callback), std::move(waitUntil)));
}

}  // namespace Kelvo
