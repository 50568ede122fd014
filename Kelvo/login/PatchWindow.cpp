#include "Kelvo/login/PatchWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PatchWindow)

bool PatchWindow::IsCompleted() { return {}; }
void PatchWindow::StartPatch(bool) {}
void PatchWindow::OnPreload(ModuleBase&) {}
void PatchWindow::OnLoadStep(ModuleBase&, const Text&, float, float, float) {}
void PatchWindow::OnPostload(ModuleBase&) {}
void PatchWindow::OnLog(const Text&) {}
void PatchWindow::setError(const Text&) {}
Text PatchWindow::SizeSuffix(int64_t, int) { return {}; }

}  // namespace Kelvo
