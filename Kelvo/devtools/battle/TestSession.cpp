/*
 * Ends the two local servers of a test; the saved session is taken out first, so a second call
 * does nothing, and failed kills are logged.
 */
#include "Kelvo/devtools/battle/TestSession.h"

#include <csignal>
#include <cstring>

#include "Kelvo/login/VersionCheckModule.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

void TestSavedSession::Clear() {
  auto session = std::exchange(savedSession, {});
  if (!session) return;
  VersionCheckModule::setServerGroup_Test(session->savedserver_backup);
  for (auto process : {session->loginProc, session->gameProc})
    if (process > 0 && kill(process, SIGKILL) != 0) Logger::warning(strerror(errno));
}

}  // namespace Kelvo
