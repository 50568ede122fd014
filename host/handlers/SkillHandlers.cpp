#include "host/Field.h"
#include "host/Handlers.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/world/SkillMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"

// Skills, and what lies in the slots.
namespace host {

// He fights with the skills in his slots.
static void renewHero(Visitor& visitor) {
  if (visitor.field) visitor.field->renewHero(visitor.team->team->Id);
}

static Ref<ShortcutSchema> shortcutAt(const TeamInfo& team, ShortcutSlotIdx slot) {
  return team.shortcuts.getIf([&](auto& shortcut) { return shortcut->slot() == int(slot); });
}

static Ref<ChangeShortcut::Result> changeShortcut(Visitor& visitor, const ChangeShortcut& request) {
  auto& team = *visitor.team;
  if (auto removed = shortcutAt(team, request.removeSlot)) team.shortcuts.remove(removed);
  if (request.addSlot != ShortcutSlotIdx::None) {
    auto shortcut = shortcutAt(team, request.addSlot);
    if (!shortcut) shortcut = team.shortcuts.add(make<ShortcutSchema>(team.team->Id, int(request.addSlot)));
    shortcut->value = request.value;
    shortcut->autouse = request.autouse;
  }
  renewHero(visitor);
  return make<ChangeShortcut::Result>();
}

static Ref<ChangeShortcutAuto::Result> changeShortcutAuto(Visitor& visitor, const ChangeShortcutAuto& request) {
  if (auto on = shortcutAt(*visitor.team, request.onslot)) on->autouse = true;
  if (auto off = shortcutAt(*visitor.team, request.offslot)) off->autouse = false;
  auto reply = make<ChangeShortcutAuto::Result>();
  reply->onslot = request.onslot;
  reply->offslot = request.offslot;
  return reply;
}

static Ref<ChangeSkillPreset::Result> changeSkillPreset(Visitor& visitor, const ChangeSkillPreset& request) {
  auto& team = *visitor.team;
  team.team->skillPresetNumber = request.skillPresetNumber;
  team.skillPresetChangeTime = request.skillPresetChangeTime;
  renewHero(visitor);
  auto reply = make<ChangeSkillPreset::Result>();
  reply->skillPresetNumber = request.skillPresetNumber;
  reply->skillPresetChangeTime = request.skillPresetChangeTime;
  return reply;
}

Handlers skillHandlers() { return handlers<changeShortcut, changeShortcutAuto, changeSkillPreset>(); }

}  // namespace host
