#pragma once
#include <optional>

#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {

// What lies in the quick slots of items and skills, and the items that are used by themselves.
class ShortcutSlotDataMgr : public Module<ShortcutSlotDataMgr> {
 public:
  struct ShortCutDataUnit : Object {
    int targetId = 0;  // an item type or a skill type
    bool autoUse = false;
  };
  ENUM(UseResult, Success, UseFail, NotEnough, Cooltime, ReqLevel);

  void initShortcutList(const List<Ref<ShortcutSchema>>& shortcuts);
  void LoadSkillPreset();
  Ref<ShortCutDataUnit> getDataUnit(ShortcutSlotIdx slot) const;
  bool IsSlotAutoUse(ShortcutSlotIdx slot) const;
  void setSlot(ShortcutSlotIdx slot, int targetId);
  void removeSlotBySlotNum(ShortcutSlotIdx slot, bool refresh);
  void setSlotAutoUse(ShortcutSlotIdx slot, bool autoUse);
  void removeSkillSlotsByReset();

  Event<> onShortcutChanged;
  void refreshSlotUI() { onShortcutChanged.raise(); }  // screens do it once they have changed the bag

  UseResult useSlotItem(ShortcutSlotIdx slot, bool buffCheck, bool showToast, int count);
  UseResult useSlotItem(ItemType itemType, Callback<> useSuccess, bool buffCheck, bool showToast, int count);

  uint8_t SkillPresetNumber() const;
  void setSkillPresetNumber(uint8_t number);
  void ChangeSkillPreset(Callback<> callback);
  ShortcutSlotIdx GetSlotDataIndex(ShortcutSlotIdx button, std::optional<uint8_t> preset = {}) const;
  bool IsSkillAutoEnabled(int skillType, std::optional<uint8_t> preset = {}) const;
  void SetSkillAutoEnabled(int skillType, bool on, std::optional<uint8_t> preset = {});
  bool IsSkillRegistered(int skillType, std::optional<uint8_t> preset = {}) const;

  Routine Init() override;
};

}  // namespace Kelvo
