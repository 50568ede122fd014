/*
 * Defines the members of ShortcutSlotDataMgr with bodies that ignore their arguments and keep no
 * state. Queries return value-initialised results, such as false, 0 or a null reference, whatever
 * was set before. No function here raises onShortcutChanged or runs a callback it is given, so
 * callers can't rely on either as a signal.
 */
#include "Kelvo/core/ShortcutSlotDataMgr.h"

#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/world/SkillMessages.h"

namespace Kelvo {

void ShortcutSlotDataMgr::initShortcutList(const List<Ref<ShortcutSchema>>&) {}
void ShortcutSlotDataMgr::LoadSkillPreset() {}
// The result is null, so test it before reading targetId or autoUse.
Ref<ShortcutSlotDataMgr::ShortCutDataUnit> ShortcutSlotDataMgr::getDataUnit(ShortcutSlotIdx) const { return {}; }
bool ShortcutSlotDataMgr::IsSlotAutoUse(ShortcutSlotIdx) const { return {}; }
void ShortcutSlotDataMgr::setSlot(ShortcutSlotIdx, int) {}
void ShortcutSlotDataMgr::removeSlotBySlotNum(ShortcutSlotIdx, bool) {}
void ShortcutSlotDataMgr::setSlotAutoUse(ShortcutSlotIdx, bool) {}
void ShortcutSlotDataMgr::removeSkillSlotsByReset() {}
ShortcutSlotDataMgr::UseResult ShortcutSlotDataMgr::useSlotItem(ShortcutSlotIdx, bool, bool, int) { return {}; }
ShortcutSlotDataMgr::UseResult ShortcutSlotDataMgr::useSlotItem(ItemType, Callback<>, bool, bool, int) { return {}; }
uint8_t ShortcutSlotDataMgr::SkillPresetNumber() const { return {}; }
void ShortcutSlotDataMgr::setSkillPresetNumber(uint8_t) {}
void ShortcutSlotDataMgr::ChangeSkillPreset(Callback<>) {}
ShortcutSlotIdx ShortcutSlotDataMgr::GetSlotDataIndex(ShortcutSlotIdx, std::optional<uint8_t>) const { return {}; }
bool ShortcutSlotDataMgr::IsSkillAutoEnabled(int, std::optional<uint8_t>) const { return {}; }
void ShortcutSlotDataMgr::SetSkillAutoEnabled(int, bool, std::optional<uint8_t>) {}
bool ShortcutSlotDataMgr::IsSkillRegistered(int, std::optional<uint8_t>) const { return {}; }
// The co_return makes this a coroutine, which supplies the Routine without a return statement.
Routine ShortcutSlotDataMgr::Init() { co_return; }

}  // namespace Kelvo
