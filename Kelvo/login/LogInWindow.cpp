#include "Kelvo/login/LogInWindow.h"

#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/effects/Soundtrack.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

RECORDS(LogInWindow)

void LogInWindow::Show() {
  StepTime::check("loginwindow", "refresh");
  auto stage = KelvoBuildSetting::currentSetting().buildStage;
  bool others = (stage == BuildStage::STAGE5 || stage == BuildStage::STAGE7) && !bgms_19.isEmpty();
  if (auto& music = others ? bgms_19 : bgms; !music.isEmpty()) Soundtrack::PlaySoundTrack("LoginWindow", music);
  if (!logoParents || logoPath.isEmpty() || !AssetLoader::Instance) return;
  SceneHelper::DestroyAllChilds(logoParents);
  AssetLoader::Instance->LoadUI(ResourcePath(logoPath), logoParents, false);
}

}  // namespace Kelvo
