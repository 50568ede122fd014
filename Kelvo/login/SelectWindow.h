#pragma once
#include "Kelvo/ui/game/HeroPortraitWidget.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct SimpleTeamInfo;
}

namespace Kelvo {

class CharacterDescWidget;
class ModelViewer;
class MonsterClassWidget;
class SmartGrid;

// A slot in the account's list of characters, used or free.
class SelectChrSlot : public WidgetBase {
 public:
  Live<Node> chr, empty, update, selected;  // for a character, a free slot, a slot beyond the limit, and the selection
  Live<HeroPortraitWidget> portrait;
  HeroPortraitWidget::IconType icon_type{};
  Live<Label> tmp_race, tmp_lv, tmp_chrname;
  Live<MonsterClassWidget> classtype;
  FIELDS(chr, empty, update, selected, portrait, icon_type, tmp_race, tmp_lv, tmp_chrname, classtype)
  void plain(Node& node);

  Event<SelectChrSlot&> OnClicked;
  int idx = 0;
  Ref<SimpleTeamInfo> teamInfo;

  void Set(int place, Ref<SimpleTeamInfo> team, bool isSelected);
  void select(bool on);
  void onWake() override;

 protected:
  void DoInvalidate() override;

 private:
  bool isSelected_ = false;
};

// The account's characters on this server, which the player can view, play or delete.
class SelectWindow : public WidgetWindow {
 public:
  static constexpr auto FirstSeqName = "LobbyAni_stand";

  Live<SmartGrid> slotGrid;
  Live<CharacterDescWidget> desc;
  Live<Label> tmp_chrname, tmp_lastSavedField, tmp_deletename;
  Live<Button> Btn_Delete, Btn_DeleteConfirm, Btn_Confirm, Btn_GotoLogin;
  Live<Node> lockObj, wndDeleteConfirm;
  Live<TextInput> deletenameInput;
  Live<ModelViewer> modelViewer;
  FIELDS(base<WidgetWindow>(this), slotGrid, desc, tmp_chrname, tmp_lastSavedField, tmp_deletename, Btn_Delete,
         Btn_DeleteConfirm, Btn_Confirm, Btn_GotoLogin, lockObj, wndDeleteConfirm, deletenameInput, modelViewer)

  bool Locked() const { return locked_; }
  void setLocked(bool locked);  // while the server prepares the selected character
  const Ref<SimpleTeamInfo>& selectedTeam() const { return selectedTeam_; }
  std::vector<Live<SelectChrSlot>> slots() const;

  void OnSelected(SelectChrSlot& slot);
  void OnConfirm();
  void OnDelete();
  void OnDeleteConfirm();
  void OnGoToLogin();
  void OnTeamSelectCompleted();

  void Show(bool show) override;
  void onWake() override;
  void onFrame() override;

 protected:
  void DoInvalidate() override;

 private:
  void selectTeam(Ref<SimpleTeamInfo> team);
  void afterDelete(const List<Ref<SimpleTeamInfo>>& left, uint64_t deleted);

  bool locked_ = false;
  Text loadFirstSeqName_ = FirstSeqName;
  Ref<SimpleTeamInfo> selectedTeam_;
  Ref<MonsterInfo> selected_;
};

}  // namespace Kelvo
