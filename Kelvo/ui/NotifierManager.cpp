/*
 * Gives the badges and their manager a neutral behaviour: both ways of counting return 0, and
 * registering or notifying changes no state. The virtual methods of NotifierWidget do nothing here
 * either, so what a derived badge shows comes from its own overrides.
 */
#include "Kelvo/ui/NotifierManager.h"

#include "engine/ui/Label.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/messages/people/FamilyMessages.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NotifierWidget)

void NotifierManager::StaticInit() {}
void NotifierManager::init() {}
void NotifierManager::registerNotifier(NotifyType, Ref<Notifier>) {}
void NotifierManager::RegisterWidget(NotifyType, NotifierWidget&) {}
int NotifierManager::check(const List<NotifyType>&) { return {}; }
void NotifierManager::Notify(NotifyType) {}
void NotifierWidget::Register() {}
int NotifierWidget::Check() { return {}; }
void NotifierWidget::Invalidate() {}
void NotifierWidget::SetOff() {}
void NotifierWidget::DoRegister() {}
namespace LocalSavedNotifier {
void RemoveSaved(uint64_t, std::string_view) {}
}  // namespace LocalSavedNotifier

}  // namespace Kelvo
