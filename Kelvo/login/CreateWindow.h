#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo {

class CharacterDescWidget;
class ModelViewer;
class SmartGrid;
class VideoClip;

// A portrait that selects one or more races.
class LobbyChrBtn : public WidgetBase {
 public:
  Live<Image> img;
  Live<Node> selected;
  FIELDS(img, selected)
  void Set(const TexturePath& texture, bool isSelected, Callback<const TexturePath&> onChrSelected);
  void OnClick();
  void onWake() override;

 private:
  Callback<const TexturePath&> callback_;
  TexturePath tex_;
};

class SelectRaceTypeBtn : public Component {
 public:
  Live<Label> txt, txt_selected;
  Live<Node> selected;
  FIELDS(txt, txt_selected, selected)
  void Set(Ptr<const ChrData> row, bool isSelected, Callback<Ptr<const ChrData>> onSelected);
  void onWake() override;

 private:
  Ptr<const ChrData> chrData_;
  Callback<Ptr<const ChrData>> callback_;
};

// Selects the first costumes of a new character, one for each slot.
class CreatePreviewWidget : public WidgetBase {
 public:
  struct Cell : Component {
    Live<Image> picture;
    Live<Label> name;
    Live<Node> mark;
    FIELDS(picture, name, mark)
    Event<> onPressed;
    void onWake() override;
  };

  Live<Button> Btn_ResetCostume;
  Live<SmartGrid> previewGrid;
  FIELDS(Btn_ResetCostume, previewGrid)

  Callback<> callback;  // called whenever the selection changes
  void init(const MonsterInfo& monster);
  const List<Ptr<const ItemData>>& Selecteds() const { return selecteds_; }  // in the order of selection
  void onWake() override;

 protected:
  void DoInvalidate() override;

 private:
  void choose(Ptr<const ItemData> item);
  void Reset();

  RaceType raceType_;
  List<Ptr<const ItemData>> costumeList_ = empty, selecteds_ = empty;
};

// Creates a character: portrait, race, first costumes and name.
class CreateWindow : public WidgetWindow {
 public:
  static constexpr int maxNameLength = 12;

  Live<CreatePreviewWidget> preview;
  Live<Button> Btn_ShowNamePopup, Btn_Confirm, Btn_Close;
  Live<SmartGrid> chrs, raceTypes;
  Live<CharacterDescWidget> desc;
  Live<Node> namePopup;
  Live<TextInput> teamnameInput;
  Live<ModelViewer> modelViewer;
  Live<VideoClip> videoClip;
  Live<Image> imgBg;
  FIELDS(base<WidgetWindow>(this), preview, Btn_ShowNamePopup, Btn_Confirm, Btn_Close, chrs, raceTypes, desc, namePopup,
         teamnameInput, modelViewer, videoClip, imgBg)
  bool skipTutorial = false;

  void selectCharacter(RaceType raceType);
  bool isValidTeamname(const Text& name, Text& filtered);  // sets `filtered` to the forbidden word, if there is one
  void Show(bool show) override;
  void onWake() override;
  // Redraws in onFrame(), since WidgetWindow only does so for a signed-in character.
  void Invalidate() override { stale_ = true; }
  void onFrame() override;

 protected:
  void DoInvalidate() override;

 private:
  const List<Ptr<const ChrData>>& AllChrs();
  void OnChrSelected(const TexturePath& texture);
  void OnRaceTypeSelected(Ptr<const ChrData> chrData);
  void OnShowNamePopup();
  void OnConfirm();
  void afterCreate(CreateTeam::Result& reply);
  void OnClose();
  void createTempModel();

  bool stale_ = false;
  List<Ptr<const ChrData>> allChrs_, selectedRaceTypes_ = empty;
  TexturePath selectedTex_;
  Ref<MonsterInfo> selected_;
};

}  // namespace Kelvo
