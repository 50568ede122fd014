#pragma once
#include <optional>

#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"

namespace Kelvo {

// Quick slots for items and skills, including automatic use of items.
class ShortcutSlotDataMgr : public Module<ShortcutSlotDataMgr> {
 public:
  struct ShortCutDataUnit : Object {
    int targetId = 0;  // item type or skill type
    bool autoUse = false;
    bool refused = false;  // can't be used automatically any more, and the server was asked to turn autoUse off
  };
  ENUM(UseResult, Success, UseFail, NotEnough, Cooltime, ReqLevel);

  void initShortcutList(const List<Ref<ShortcutSchema>>& shortcuts);
  void LoadSkillPreset();
  Ref<ShortCutDataUnit> getDataUnit(ShortcutSlotIdx slot) const { return apDatas_.get(slot); }
  bool IsSlotAutoUse(ShortcutSlotIdx slot) const;
  // If another slot of the same kind contains the target, moves it from there.
  void setSlot(ShortcutSlotIdx slot, int targetId);
  void removeSlotBySlotNum(ShortcutSlotIdx slot, bool refresh);
  void setSlotAutoUse(ShortcutSlotIdx slot, bool autoUse);  // takes effect when the server has confirmed it
  void removeSkillSlotsByReset();

  Event<> onShortcutChanged;
  void refreshSlotUI() { onShortcutChanged.raise(); }

  // With `buffCheck`, an item whose effect is still active is refused; otherwise the player is asked to confirm.
  // `useSuccess` runs when the server has confirmed the use.
  UseResult useSlotItem(ShortcutSlotIdx slot, bool buffCheck, bool showToast, int count);
  UseResult useSlotItem(ItemType itemType, Callback<> useSuccess, bool buffCheck, bool showToast, int count);

  uint8_t SkillPresetNumber() const;
  void setSkillPresetNumber(uint8_t number);
  void ChangeSkillPreset(Callback<> callback);
  // Whether the second preset is unlocked, and otherwise the condition for it.
  std::pair<bool, UnlockParamType> SkillPresetUnlock() const;
  ShortcutSlotIdx GetSlotDataIndex(ShortcutSlotIdx button, std::optional<uint8_t> preset = {}) const;
  bool IsSkillAutoEnabled(int skillType, std::optional<uint8_t> preset = {}) const;
  void SetSkillAutoEnabled(int skillType, bool on, std::optional<uint8_t> preset = {});
  bool IsSkillRegistered(int skillType, std::optional<uint8_t> preset = {}) const;
  std::function<std::optional<uint8_t>()> SkillWindowPresetNumer;  // returns the preset that the skill window shows
  std::optional<uint8_t> shownSkillPreset() const {
    return SkillWindowPresetNumer ? SkillWindowPresetNumer() : std::nullopt;
  }

  Routine Init() override;
  void onFrame() override;

 private:
  using Slots = Dict<ShortcutSlotIdx, Ref<ShortCutDataUnit>>;
  List<ShortcutSlotIdx> slotsOf(int skillType, std::optional<uint8_t> preset) const;
  UseResult doUseSlotItem(ItemType type, const Callback<>& useSuccess, bool buffCheck, int count);
  UseResult useTempObject(ItemType type, const Callback<>& useSuccess);
  UseResult useFatiguePotion(ItemType type, const Callback<>& useSuccess);
  UseResult useSkillItem(const ItemData& item, Monster& hero, const Callback<>& useSuccess, bool buffCheck);
  void sendUse(ItemType type, int count, const Callback<>& useSuccess, std::optional<float> cooltime);
  static void onUsed(ItemType type, int count, const Callback<>& useSuccess);
  void onAutoUseChanged(ChangeShortcutAuto::Result& reply);
  void checkAutoUse();
  bool checkAutoUse(ShortcutSlotIdx slot, const ItemData& item, Monster& hero);

  Slots apDatas_ = empty;
  float autoUseCheckPeriod_ = 0;
};

}  // namespace Kelvo
