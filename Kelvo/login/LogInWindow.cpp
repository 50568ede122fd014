/*
 * Builds a plain version of the title screen in code, and starts the music and loads the logo when
 * the screen is shown.
 */
#include "Kelvo/login/LogInWindow.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Pointer.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/effects/sound/Soundtrack.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

RECORDS(LogInWindow)

// Covers the game during a reconnect and blocks its input. Messages are shown in front of it.
void LogInWindow::plain(Node& node) {
  PlainParts::addCanvas(node, 850);
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  auto& sky = create("Sky", &node).add<Image>();
  sky.bare = look.field;
  sky.rect().fill();
  auto& line = create("Status", &node).add<Label>();
  line.rect().fill();
  line.side = TextSide::Centre;
  line.setSize(look.large);
  line.hitTarget = false;
  node.get<LogInWindow>()->tmp_msg = line;
  // logoParents stays unset in the plain look, so Show() ends there before it loads a logo.
  skipPlainFields(node, {"logoParents"});
}

void LogInWindow::Show() {
  StepTime::check("loginwindow", "refresh");
  auto stage = KelvoBuildSetting::currentSetting().buildStage;
  // An empty bgms_19 falls back to bgms, even in these two stages.
  bool others = (stage == BuildStage::STAGE5 || stage == BuildStage::STAGE7) && !bgms_19.isEmpty();
  if (auto& music = others ? bgms_19 : bgms; !music.isEmpty()) Soundtrack::PlaySoundTrack("LoginWindow", music);
  // The music has been started by now, so it plays without a logo too.
  if (!logoParents || logoPath.isEmpty() || !AssetLoader::Instance) return;
  // Show() may run again on the same window, and the logos would pile up.
  SceneHelper::DestroyAllChilds(logoParents);
  AssetLoader::Instance->LoadUI(ResourcePath(logoPath), logoParents, false);
}

}  // namespace Kelvo
