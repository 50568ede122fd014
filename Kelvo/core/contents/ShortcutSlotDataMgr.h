#pragma once
#include <optional>

#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"

namespace Kelvo {

// Quick slots of items and skills, and the items that are used by themselves.
class ShortcutSlotDataMgr : public Module<ShortcutSlotDataMgr> {
 public:
  struct ShortCutDataUnit : Object {
    int targetId = 0;  // an item type or a skill type
    bool autoUse = false;
    bool refused = false;  // it can't be used by itself any more, and the server has been asked to switch it off
  };
  ENUM(UseResult, Success, UseFail, NotEnough, Cooltime, ReqLevel);

  void initShortcutList(const List<Ref<ShortcutSchema>>& shortcuts);
  void LoadSkillPreset();
  Ref<ShortCutDataUnit> getDataUnit(ShortcutSlotIdx slot) const { return apDatas_.get(slot); }
  bool IsSlotAutoUse(ShortcutSlotIdx slot) const;
  void setSlot(ShortcutSlotIdx slot, int targetId);  // moves what lies in another slot of the kind
  void removeSlotBySlotNum(ShortcutSlotIdx slot, bool refresh);
  void setSlotAutoUse(ShortcutSlotIdx slot, bool autoUse);  // takes effect when the server agrees
  void removeSkillSlotsByReset();

  Event<> onShortcutChanged;
  void refreshSlotUI() { onShortcutChanged.raise(); }  // screens do it once they have changed the bag

  // `buffCheck` refuses an item whose effect still lasts, instead of asking. The action runs when the server agrees.
  UseResult useSlotItem(ShortcutSlotIdx slot, bool buffCheck, bool showToast, int count);
  UseResult useSlotItem(ItemType itemType, Callback<> useSuccess, bool buffCheck, bool showToast, int count);

  uint8_t SkillPresetNumber() const;
  void setSkillPresetNumber(uint8_t number);
  void ChangeSkillPreset(Callback<> callback);
  std::pair<bool, UnlockParamType> SkillPresetUnlock() const;  // whether there is a second one, and why not
  ShortcutSlotIdx GetSlotDataIndex(ShortcutSlotIdx button, std::optional<uint8_t> preset = {}) const;
  bool IsSkillAutoEnabled(int skillType, std::optional<uint8_t> preset = {}) const;
  void SetSkillAutoEnabled(int skillType, bool on, std::optional<uint8_t> preset = {});
  bool IsSkillRegistered(int skillType, std::optional<uint8_t> preset = {}) const;
  std::function<std::optional<uint8_t>()> SkillWindowPresetNumer;  // the one that the skill window shows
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
