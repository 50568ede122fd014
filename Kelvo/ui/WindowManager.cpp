/*
 * Answers each request with an empty result: instance(), the lookups and the opening methods
 * return a handle to nothing, and the commands have no effect. Callers have to test a handle
 * before they use it.
 */
#include "Kelvo/ui/WindowManager.h"

#include "engine/assets/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/ui/Control.h"
#include "engine/view/Camera.h"
#include "Kelvo/ui/BGLayer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(WindowManager)

Live<WindowManager> WindowManager::instance() { return {}; }
void WindowManager::setBg(const Ref<Sprite>&) {}
void WindowManager::close() {}
void WindowManager::Invalidate() {}
void WindowManager::InvalidateImmediate() {}
void WindowManager::InvalidateAt(uint32_t) {}
void WindowManager::InvalidateAtTick(int64_t) {}
Subscription WindowManager::RegisterWindowCheck(CheckWindowAvailable) { return {}; }
Live<WidgetWindow> WindowManager::get(const ComponentClass&, bool, const Text&) { return {}; }
Live<WidgetWindow> WindowManager::getOverlay(const ComponentClass&, bool) { return {}; }
// Ignores the argument for the window and returns an empty handle, so that a caller can't take the
// call itself as proof that a window is open.
Live<WidgetWindow> WindowManager::open(const ComponentClass&, bool, std::any, const Text&) { return {}; }
Live<WidgetWindow> WindowManager::openSimple(const ComponentClass&) { return {}; }
void WindowManager::toggle(const ComponentClass&, bool, std::any) {}
void WindowManager::delayedOpen(const ComponentClass&, float, bool, std::any, Callback<WidgetWindow&>,
                                std::function<bool()>) {}

}  // namespace Kelvo
