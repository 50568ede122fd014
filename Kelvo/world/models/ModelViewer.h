#pragma once
#include "engine/play/AnimationPlayer.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

struct EffectData;
class Character;
class ModelViewerHelper;

// Shows a character, a pet or a mount in a window, where the player can rotate it by dragging. The model is on a stage
// of its own. The stage's camera draws it into an image in the window, or directly on the screen.
class ModelViewer : public Component, public DragBeginHandler {
 public:
  ENUM(ModelRenderType, RenderToTexture, Render3D);

  Text helperRes = "Ui/ModelViewerHelper.template";  // template of the stage
  bool autoRotate = false;                           // reset by onBegin(); code can turn it on afterwards
  float autoRotateSpeed = 30;                        // in degrees per second
  float ModelRotateSpeed = 250, ModelRotateSmoothTime = 0.2f;
  Colour ambientColor{0.5f, 0.5f, 0.5f, 1};  // ambient light of the whole scene while a viewer is visible
  ModelRenderType m_modelRenderType{};
  Vector3 addpos{5, 0, 0};  // offset between the stages of different viewers
  // For RenderToTexture:
  Live<Node> rawimageHolder;  // parent of the image; null to use this node
  Vector2 texSize{900, 900};
  bool dontStretch = true;
  Text shader2 = "UI/Default";
  // For Render3D:
  bool m_modelCameraOrthographic = false;
  Vector3 m_modelCameraPosition;
  Vector2 m_modelViewportRectXY, m_modelViewportRectWH{1, 1};
  int m_modelCameraDepth = 0;
  // A background from elsewhere in the scene that is moved to another parent, and shown together with the stage.
  bool m_isMovableBackground = false, m_isChainingBackground = true;
  Live<Node> m_movableSource;
  Text m_movableSourceName = "", m_movableDestinationPath = "";
  bool m_applyOriginalTransform = false;
  FIELDS(helperRes, autoRotate, autoRotateSpeed, ModelRotateSpeed, ModelRotateSmoothTime, ambientColor,
         m_modelRenderType, addpos, rawimageHolder, texSize, dontStretch, shader2, m_modelCameraOrthographic,
         m_modelCameraPosition, m_modelViewportRectXY, m_modelViewportRectWH, m_modelCameraDepth, m_isMovableBackground,
         m_isChainingBackground, m_movableSource, m_movableSourceName, m_movableDestinationPath,
         m_applyOriginalTransform)
  void plain(Node& node);

  // These keep the current model if it already looks like this.
  void LoadCharacter(const Ref<MonsterInfo>& monsterInfo, const Text& seq);
  void LoadPet(const Ref<PetSchema>& petInfo);
  void LoadVehicle(const Ref<VehicleSchema>& schema);
  void LoadNull();  // shows an empty stage
  void Cleanup();
  void Show();
  void Hide();
  // Returns whether the two look different.
  static bool HasModelChanged(const MonsterInfo* a, const MonsterInfo* b);

  void StartSequence(const Text& seq, const Ref<EffectData>& eff = nullptr);
  void SetIdleSeq(const Text& seq);
  bool HasSequence(const Text& seq) const;
  // Plays `stand`, and one of the poses in `idles` every few seconds. Ignores the list from the first pose that the
  // model doesn't have.
  void StartLobbyAni(const Text& stand, const List<Text>& idles);
  void StartLobbyAni(const Text& stand, const Text& idleFormat);  // for example "idle{0}" for idle1 to idle8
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
