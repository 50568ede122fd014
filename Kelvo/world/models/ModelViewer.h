#pragma once
#include "engine/play/AnimationPlayer.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

struct EffectData;
class Character;
class ModelViewerHelper;

// Shows a character, a pet or a mount in a window, where a finger turns it. The model stands on a stage of its own;
// what the stage's camera sees becomes a picture in the window, or lies right over the screen.
class ModelViewer : public Component, public DragBeginHandler {
 public:
  ENUM(ModelRenderType, RenderToTexture, Render3D);

  Text helperRes = "Ui/ModelViewerHelper.template";  // the stage
  bool autoRotate = false;                           // until it begins; code may switch it on
  float autoRotateSpeed = 30;                        // degrees a second
  float ModelRotateSpeed = 250, ModelRotateSmoothTime = 0.2f;
  Colour ambientColor{0.5f, 0.5f, 0.5f, 1};  // of the whole scene, while a viewer is seen
  ModelRenderType m_modelRenderType{};
  Vector3 addpos{5, 0, 0};  // from one stage to the next
  // For a picture:
  Live<Node> rawimageHolder;  // none: its own node
  Vector2 texSize{900, 900};
  bool dontStretch = true;
  Text shader2 = "UI/Default";
  // For the screen:
  bool m_modelCameraOrthographic = false;
  Vector3 m_modelCameraPosition;
  Vector2 m_modelViewportRectXY, m_modelViewportRectWH{1, 1};
  int m_modelCameraDepth = 0;
  // A background that lies elsewhere in the scene, and is shown with the stage.
  bool m_isMovableBackground = false, m_isChainingBackground = true;
  Live<Node> m_movableSource;
  Text m_movableSourceName = "", m_movableDestinationPath = "";
  bool m_applyOriginalTransform = false;
  FIELDS(helperRes, autoRotate, autoRotateSpeed, ModelRotateSpeed, ModelRotateSmoothTime, ambientColor,
         m_modelRenderType, addpos, rawimageHolder, texSize, dontStretch, shader2, m_modelCameraOrthographic,
         m_modelCameraPosition, m_modelViewportRectXY, m_modelViewportRectWH, m_modelCameraDepth, m_isMovableBackground,
         m_isChainingBackground, m_movableSource, m_movableSourceName, m_movableDestinationPath,
         m_applyOriginalTransform)
  static void plain(Node& node);
  static void StaticInit();

  // What is shown already stays as it is.
  void LoadCharacter(const Ref<MonsterInfo>& monsterInfo, const Text& seq);
  void LoadPet(const Ref<PetSchema>& petInfo);
  void LoadVehicle(const Ref<VehicleSchema>& schema);
  void LoadNull();  // an empty stage
  void Cleanup();
  void Show();
  void Hide();
  // Whether one looks otherwise than the other.
  static bool HasModelChanged(const MonsterInfo* a, const MonsterInfo* b);

  void StartSequence(const Text& seq, const Ref<EffectData>& eff = nullptr);
  void SetIdleSeq(const Text& seq);
  bool HasSequence(const Text& seq) const;
  // Stands, and takes one of the poses every few seconds. They count up to the first that the model lacks.
  void StartLobbyAni(const Text& stand, const List<Text>& idles);
  void StartLobbyAni(const Text& stand, const Text& idleFormat);  // "idle{0}" for idle1 to idle8
  void PlayRandomLobbyAni(float remainTime);
  void changeStandAnimation();
  Live<TimelinePlayer> getPlayableDirector() const;
  Live<AnimationPlayer> GetAnimator() const;

  void startDrag();
  void onDragBegin(PointerEvent&) override { startDrag(); }
  void onEnable() override;
  void onBegin() override;
  void onFrame() override;
  void onDisable() override;
  void onDestroy() override { Cleanup(); }

 private:
  class IModel;
  class ChrModel;
  class VehicleModel;

  void Init();
  void renderToTexture();
  void render3D();
  void moveBackground();
  void showStage(bool show);
  Ref<Character> createCharacter(const MonsterInfo& info);
  void turnModel(float yaw);
  Routine drag();
  Routine playLobbyAnis();

  bool init_ = false, modelDragging_ = false;
  Live<ModelViewerHelper> helper_;
  Ref<IModel> model_;
  Live<Node> uiTextureHolder_;
  Handle anicoroutine_;
  Text randomLobbySeq_ = "";
  float randomLobbySeqRemainTime_ = 0;
  List<Text> randomLobbySeqIdles_ = empty;
};

}  // namespace Kelvo
