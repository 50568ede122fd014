#pragma once
#include "Kelvo/battle/hud/HUDTextEntry.h"

namespace Kelvo {

// Keeps unused HUDTextEntry nodes for reuse. They belong to the main screen, which outlives the fields.
class HudTextEntryPool : public Module<HudTextEntryPool> {
 public:
  static constexpr std::string_view resrcPath = "Ui/Combat/HUDTextEntry.template";

  void reserve(int size);
  Live<HUDTextEntry> Alloc();  // returns an unused entry, or a new one; null without a main screen
  void Free(HUDTextEntry& entry);

  Routine Init() override;
  void Release() override;
  void OnBattleStageInit(Ptr<const FieldData> fieldData) override;
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) override;

 private:
  static Live<HUDTextEntry> DoCreate();
  List<Live<HUDTextEntry>> mUnused = empty;
  bool reserved = false;
};

}  // namespace Kelvo
