/*
 * Builds a stage with a camera for each viewer and puts one model on it. The Load methods first
 * ask the current model whether it already looks as requested. If not, they clean up, build a new
 * stage and wrap the new character or mount in an IModel, through which the rest of the code
 * reaches it. onFrame() then updates the model and turns it, while routines handle dragging and
 * the idle poses. The stage can be missing if its template couldn't be loaded, so `helper_` is
 * checked before use. All viewers share the ambient light of the scene and a counter that places
 * their stages.
 */
#include "Kelvo/world/models/ModelViewer.h"

#include "engine/platform/Mouse.h"
#include "engine/play/ShowRandom.h"
#include "engine/play/TimelinePlayer.h"
#include "engine/play/Timing.h"
#include "engine/ResetAtStart.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Look.h"
#include "engine/view/Camera.h"
#include "engine/view/Light.h"
#include "engine/view/Screen.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/world/models/Character.h"
#include "Kelvo/world/models/ModelViewerHelper.h"
#include "Kelvo/world/models/Vehicle.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/random/RandomPicks.h"

namespace Kelvo {

RECORDS(ModelViewer)

namespace {

// The light is saved when this rises from 0 and restored when it is back at 0.
int& enabledViewers = resetAtStart(0);
Colour& ambient = resetAtStart();  // ambient light of the scene, saved by the first visible viewer
// Not lowered when a stage is destroyed, so a rebuilt stage gets a new place. With the default
// `addpos`, the third stage is moved by 10 along x.
int& stages = resetAtStart(0);     // number of stages created so far

// Disables the pool, which isn't used for models in windows.
struct WithoutPool {
  // Works for as long as the object lives, so it must cover the whole creation. The destructor
  // turns the pool on, whatever the setting was before.
  WithoutPool() { BattleResourcePool::usePool = false; }
  ~WithoutPool() { BattleResourcePool::usePool = true; }
};

}  // namespace

// --- kinds of models

class ModelViewer::IModel : public Object {
 public:
  // The empty defaults are for mounts, which have no sequences here. As hasSequence() returns
  // false for them, StartLobbyAni() ends early.
  virtual void setActive(bool val) = 0;
  virtual void destroy() = 0;
  virtual void update() {}
  virtual void setIdleSeq(const Text&) {}
  virtual void playSequence(const Text&, const Ref<EffectData>&) {}
  virtual bool hasSequence(const Text&) const { return false; }
  virtual void onLoaded() {}
  virtual bool shows(const Record& info) const = 0;  // whether the model already looks like this
};

class ModelViewer::ChrModel : public IModel {
 public:
  // Keeps a copy of the record, so that shows() notices when the caller changes the items in the
  // original and loads it again.
  ChrModel(Ref<Character> shown, const Ref<MonsterInfo>& info) : chr(std::move(shown)), prevMonsterInfo(clone(info)) {}

  void setActive(bool val) override { chr->setActive(val); }
  void destroy() override { chr->destroy(); }
  void update() override { chr->update(); }
  void setIdleSeq(const Text& seq) override { chr->setIdleSeq(seq); }
  void playSequence(const Text& seq, const Ref<EffectData>& eff) override {
    chr->StartSequence(seq, {.priority = 30, .effect = eff, .playNow = true});
  }
  bool hasSequence(const Text& seq) const override { return chr->HasSequence(seq); }
  bool shows(const Record& info) const override {
    // The cast gives null for a record of another kind, so going from a character to a mount loads
    // a new model.
    auto* monster = dynamic_cast<const MonsterInfo*>(&info);
    return monster && chr->isValidModel() && !HasModelChanged(monster, prevMonsterInfo.get());
  }

 private:
  const Ref<Character> chr;
  const Ref<MonsterInfo> prevMonsterInfo;
};

class ModelViewer::VehicleModel : public IModel {
 public:
  // `shown` can be null if there is no such mount. shows() then returns false, and the next
  // request tries again.
  explicit VehicleModel(Live<Vehicle> shown) : vehicle(shown) {}

  void setActive(bool val) override {
    if (vehicle) vehicle->node().setActive(val);
  }
  void destroy() override {
    if (vehicle) vehicle->destroy();
  }
  // Called by the callback in LoadVehicle(), because the settings for windows apply to the loaded
  // model.
  void onLoaded() override {
    vehicle->setLightProbe(false);
    vehicle->node().setScale(Vector3::one * vehicle->data->windowScale);
    vehicle->node().setPos(vehicle->data->windowPos);
  }
  bool shows(const Record& info) const override {
    auto* schema = dynamic_cast<const VehicleSchema*>(&info);
    return schema && vehicle && vehicle->id() == schema->type;
  }

 private:
  const Live<Vehicle> vehicle;
};

// Compares the race and the Ids of the items, position by position, so the same items in another
// order count as a change. The sizes are compared first, which keeps the index valid for both
// lists. A missing record counts as different.
bool ModelViewer::HasModelChanged(const MonsterInfo* a, const MonsterInfo* b) {
  if (!a || !b || a->raceType != b->raceType || a->items.size() != b->items.size()) return true;
  for (int i = 0; i < a->items.size(); ++i)
    if (a->items[i]->Id != b->items[i]->Id) return true;
  return false;
}

// --- stage

// Uses the height that plain screens provide. The references to optional nodes are set to its own node, so that no
// parts are created for them.
void ModelViewer::plain(Node& node) {
  // Must be called before the stage is built, because renderToTexture() reads the size and the
  // holder just once.
  node.add<RawImage>();
  texSize = {look.column, look.view};
  rawimageHolder = m_movableSource = node;
}

void ModelViewer::Init() {
  // Further calls do nothing until Cleanup() resets the flag. It is set even if loading the stage
  // fails, so a new attempt needs Cleanup() first, as in onEnable().
  if (std::exchange(init_, true)) return;
  if (!helper_ && AssetLoader::Instance)
    helper_ = AssetLoader::Instance->LoadUI<ModelViewerHelper>(ResourcePath(helperRes), nullptr, true);
  if (!helper_) return;
  helper_->node().setPos(helper_->node().pos() + addpos * float(stages++));
  if (m_modelRenderType == ModelRenderType::Render3D)
    render3D();
  else
    renderToTexture();
  // A model can be loaded while the window is closed. Its stage then stays off until onEnable()
  // shows it.
  if (!isActiveAndEnabled()) showStage(false);
}

void ModelViewer::render3D() {
  auto& camera = *helper_->viewerCamera;
  camera.node().setPos(m_modelCameraPosition);
  // Clearing just the depth keeps what was drawn before, so the model appears in front of it.
  camera.clear = Clear::Depth;
  camera.orthographic = m_modelCameraOrthographic;
  camera.viewport = {m_modelViewportRectXY.x, m_modelViewportRectXY.y, m_modelViewportRectWH.x,
                     m_modelViewportRectWH.y};
  camera.order = float(m_modelCameraDepth);
  if (m_isMovableBackground) moveBackground();
}

// Moves the background only once: m_movableSourceName is set afterwards.
void ModelViewer::moveBackground() {
  // m_movableSourceName is also a field of the template, so a name entered there prevents the move
  // as well.
  if (!m_movableSource || !m_movableSourceName.isEmpty() || trim(m_movableDestinationPath).empty()) return;
  auto destination = findNode(m_movableDestinationPath);
  if (!destination) return;
  m_movableSource->setParent(destination.get(), !m_applyOriginalTransform);
  m_movableSource->name += "_temp";
  m_movableSourceName = m_movableSource->name;
}

void ModelViewer::renderToTexture() {
  auto& camera = *helper_->viewerCamera;
  // Width divided by height: a size of 900 x 600 gives 1.5.
  if (dontStretch) camera.fixedAspect = texSize.x / texSize.y;
  camera.target = make<Texture>(int(texSize.x), int(texSize.y));
  auto& holder = engine::create("TextureHolder", rawimageHolder ? rawimageHolder.get() : &node());
  auto& image = holder.add<RawImage>();
  // Touches must reach the viewer's own node, which starts the dragging.
  image.hitTarget = false;
  image.texture = camera.target;
  image.material = make<Material>(shader2.isEmpty() ? "UI/Default" : shader2);
  image.rect().setSize(texSize);
  holder.layer = node().layer;
  uiTextureHolder_ = holder;
}

void ModelViewer::showStage(bool show) {
  if (helper_) helper_->node().setActive(show);
  if (m_isChainingBackground && m_isMovableBackground && m_movableSource) m_movableSource->setActive(show);
}

// Can be called at any time, also without a model or a stage. `model_` is cleared before the model
// is destroyed, so code that runs meanwhile doesn't find it. The model goes before the stage,
// which holds its parent node.
void ModelViewer::Cleanup() {
  init_ = false;
  if (auto model = std::exchange(model_, nullptr)) model->destroy();
  if (uiTextureHolder_) engine::destroy(*uiTextureHolder_);
  if (helper_) engine::destroy(helper_->node());
  helper_ = nullptr;
}

void ModelViewer::onEnable() {
  // A second viewer must not save the light, since it would save the colour set by the first. With
  // two viewers open, closing one leaves the count at 1 and the light as it is; closing the other
  // restores the scene's own.
  if (enabledViewers++ == 0) {
    ambient = environment.ambient;
    environment.ambient = ambientColor;
  }
  // The stage is missing at first use, after a failed attempt, or when it was destroyed from
  // elsewhere. Cleanup() also drops a model that was left from it.
  if (!helper_) {
    Cleanup();
    Init();
  }
  showStage(true);
}

void ModelViewer::onDisable() {
  if (--enabledViewers == 0) environment.ambient = ambient;
  showStage(false);
}

void ModelViewer::onBegin() {
  // A graphic that is already on the node is used and becomes transparent too. The picture of the
  // model isn't affected, as it is on a node of its own.
  auto touched = node().get<Graphic>();  // invisible, but receives touches
  if (!touched) touched = node().add<Image>();
  touched->colour = {1, 1, 1, 0};
  autoRotate = false;
}

void ModelViewer::Show() {
  node().setActive(true);
  if (model_) model_->setActive(true);
}

void ModelViewer::Hide() {
  node().setActive(false);
  if (model_) model_->setActive(false);
}

// --- loading models

void ModelViewer::LoadNull() {
  // Callers must check `helper_` afterwards, because Init() can fail to load the stage.
  Cleanup();
  Init();
}

Ref<Character> ModelViewer::createCharacter(const MonsterInfo& info) {
  // Stays in effect until the method returns, so it covers the creation of the character and its
  // parts.
  WithoutPool whileBuilding;
  auto chr = Character::create(info, {.myChr = true, .parent = helper_->modelPos});
  chr->setLayer(helper_->node().layer);
  chr->setLightProbe(false);
  return chr;
}

void ModelViewer::LoadCharacter(const Ref<MonsterInfo>& monsterInfo, const Text& seq) {
  // If the model is kept, `seq` is ignored and the current sequence goes on.
  if (model_ && model_->shows(*monsterInfo)) return;
  LoadNull();
  if (!helper_) return;
  model_ = make<ChrModel>(createCharacter(*monsterInfo), monsterInfo);
  model_->setIdleSeq(seq);
  StartSequence(seq);
}

void ModelViewer::LoadPet(const Ref<PetSchema>& petInfo) {
  // A pet is turned into a monster record, so it can use ChrModel and the same comparison. If that
  // fails, the current model stays.
  auto info = MonsterGenerator::generatePet(petInfo->teamId, "", petInfo);
  if (!info || (model_ && model_->shows(*info))) return;
  LoadNull();
  if (!helper_) return;
  auto chr = createCharacter(*info);
  if (auto row = petInfo->data()) {
    chr->model->setScale(row->windowScale);
    chr->model->setPos(row->windowPos);
  }
  model_ = make<ChrModel>(chr, info);
  StartSequence("LobbyAni_stand");
}

void ModelViewer::LoadVehicle(const Ref<VehicleSchema>& schema) {
  if (model_ && model_->shows(*schema)) return;
  LoadNull();
  if (!helper_) return;
  // The mount is loaded over several frames, and the viewer may be gone by then. The Live
  // reference is null in that case, and the callback does nothing.
  auto vehicle = Vehicle::create(schema->type, *helper_->modelPos, {}, true, [self = Live(*this)] {
    if (self && self->model_) self->model_->onLoaded();
  });
  if (vehicle) setLayer(vehicle->node(), helper_->node().layer);
  model_ = make<VehicleModel>(vehicle);
}

// --- sequences

void ModelViewer::StartSequence(const Text& seq, const Ref<EffectData>& eff) {
  if (model_) model_->playSequence(seq, eff);
}

void ModelViewer::SetIdleSeq(const Text& seq) {
  if (model_) model_->setIdleSeq(seq);
}

bool ModelViewer::HasSequence(const Text& seq) const { return model_ && model_->hasSequence(seq); }

void ModelViewer::StartLobbyAni(const Text& stand, const List<Text>& idles) {
  // The old routine is stopped before the list changes, even if the new model turns out not to
  // have `stand`.
  stop(anicoroutine_);
  if (!HasSequence(stand)) return;
  StartSequence(stand);
  SetIdleSeq(stand);
  randomLobbySeqIdles_ = empty;
  for (auto& idle : idles) {
    if (!HasSequence(idle)) break;
    randomLobbySeqIdles_.add(idle);
  }
  if (!randomLobbySeqIdles_.isEmpty() && isActiveAndEnabled()) anicoroutine_ = start(playLobbyAnis());
}

// Passing all eight names is fine for a model with fewer poses: if it has three, the list ends
// before the fourth.
void ModelViewer::StartLobbyAni(const Text& stand, const Text& idleFormat) {
  List<Text> idles = empty;
  for (int i = 1; i <= 8; ++i) idles.add(format(idleFormat, i));
  StartLobbyAni(stand, idles);
}

// Just chooses the next pose and its delay. playLobbyAnis() starts it when the time is up.
void ModelViewer::PlayRandomLobbyAni(float remainTime) {
  randomLobbySeq_ = Pick(randomLobbySeqIdles_, showRandom());
  randomLobbySeqRemainTime_ = remainTime;
}

// Picks a pose before the first wait, so `stand` is seen for some seconds before the first one
// plays. The next delay counts from the start of a pose, not from its end. A delay of 5 seconds
// takes about 250 frames of 0.02 seconds.
Routine ModelViewer::playLobbyAnis() {
  auto pick = [this] { PlayRandomLobbyAni(float(showRandom().Next(5, 10))); };
  for (pick();; co_await nextFrame()) {
    if (randomLobbySeqRemainTime_ <= 0) {
      StartSequence(randomLobbySeq_);
      pick();
    }
    randomLobbySeqRemainTime_ -= frameTime.delta;
  }
}

Live<TimelinePlayer> ModelViewer::getPlayableDirector() const { return helper_ ? helper_->director : nullptr; }

// Takes the first player on the visible part of the stage, or null if there is none.
Live<AnimationPlayer> ModelViewer::GetAnimator() const {
  auto players = helper_ ? helper_->node().getBelow<AnimationPlayer>(false) : std::vector<Live<AnimationPlayer>>();
  return players.empty() ? nullptr : players.front();
}

void ModelViewer::changeStandAnimation() {
  if (auto animator = GetAnimator()) animator->play("Stand_1");
}

void ModelViewer::onFrame() {
  if (model_) model_->update();
  // Starts from the current angle each time, so the rotation goes on from where a drag left it. At
  // 30 degrees per second, a frame of 0.02 seconds turns the model by 0.6 degrees.
  if (autoRotate && !modelDragging_ && helper_)
    turnModel(helper_->modelPos->rot().eulerAngles().y - autoRotateSpeed * frameTime.delta);
}

void ModelViewer::turnModel(float yaw) { helper_->modelPos->setRot(Quaternion::Euler(0, yaw, 0)); }

// Dragging stops the idle poses for good.
void ModelViewer::startDrag() {
  if (!model_ || !helper_) return;
  // Also ends an earlier drag, so two routines don't turn the model at the same time.
  stopAll();
  start(drag());
}

// The movement is scaled to a screen width of 1500, so a drag feels the same at any resolution.
// Moving by 1% of the width gives 15, and with a speed of 250 a target 75 degrees away; with the
// left mouse button it is 150. `velocity` must be kept between the frames, because smoothDamp()
// continues from it.
Routine ModelViewer::drag() {
  float yaw = helper_->modelPos->rot().eulerAngles().y, velocity = 0;
  // The model and the stage are checked again in each frame, since loading another model during a
  // drag can remove them.
  for (modelDragging_ = true; input().pointer().held && model_ && helper_; co_await nextFrame()) {
    float moved = input().pointer().moved.x / float(screen.width) * 1500;
    float speed = input().key(leftMouseButton).held ? 2 * ModelRotateSpeed : ModelRotateSpeed;
    yaw = smoothDamp(yaw, yaw - speed * moved * 0.02f, velocity, ModelRotateSmoothTime);
    turnModel(yaw);
  }
  modelDragging_ = false;
}

}  // namespace Kelvo
