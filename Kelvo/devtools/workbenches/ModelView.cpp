/*
 * Shows one character model with a chosen animation, in a scene that it builds itself. plain()
 * lays out the label and buttons, onWake() creates camera and light and attaches the button
 * handlers, and open() loads the game data before it creates the character. From then on
 * CameraOrbit moves the camera and CharacterTester advances the animation. Until open() has
 * finished, tester_ is empty, so the code that uses it checks it first.
 */
#include "Kelvo/devtools/workbenches/ModelView.h"

#include <algorithm>

#include "engine/view/Light.h"
#include "Kelvo/devtools/TestSelectWindow.h"
#include "Kelvo/devtools/workbenches/CameraClick.h"
#include "Kelvo/devtools/workbenches/CameraOrbit.h"
#include "Kelvo/devtools/workbenches/CharacterTester.h"
#include "Kelvo/devtools/workbenches/TestConnectWindow.h"
#include "Kelvo/devtools/workbenches/Workbenches.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ModelView)

void ModelView::onWake() {
  camera_ = create("Main Camera");
  auto& camera = camera_->add<Camera>();
  camera.clear = Clear::Colour;
  camera.background = {0.3f, 0.34f, 0.4f, 1};
  camera.order = 1;  // in front of the camera of SampleControl, which may still exist
  camera_->add<CameraOrbit>();
  camera_->add<CameraClick>();
  auto& sun = create("Sun");
  sun.setRot(Quaternion::Euler(50, 150, 0));  // shines on the front of the model
  sun.add<Light>();

  GUIHelper::AddButtonHandler(Btn_Animation, *this, &ModelView::chooseAnimation);
  GUIHelper::AddButtonHandler(Btn_Step, *this, &ModelView::step);
  GUIHelper::AddButtonHandler(Btn_Play, *this, [](ModelView& self) {
    if (self.tester_) self.tester_->playing = !self.tester_->playing;
  });
  GUIHelper::AddButtonHandler(Btn_Photo, *this,
                              [](ModelView& self) { self.camera_->get<CameraClick>()->ClickScreenShot(); });
}

void ModelView::onBegin() { start(open()); }

Routine ModelView::open() {
  co_await TestConnectWindow::InitializeModules();
  // Leaves chr_ and tester_ empty, which the handlers and onDestroy() allow for.
  if (ModuleManager::HasError()) co_return;
  RaceType race(Workbenches::arguments.get(0, "Crusader"));
  if (!Data::GetChrData(race)) {
    Workbenches::quitWithError(
        format("there is no model \"{0}\"; there are {1}", race, join(Data::table<ChrTable>()->getIds(), ", ")));
    co_return;
  }
  chr_ = Character::create(0, race, {}, {});
  auto& orbit = *camera_->get<CameraOrbit>();
  orbit.target = chr_->model;
  orbit.lookAtOffset = chr_->bodyCenter();
  constexpr float minDistance = 2;
  // The distance grows with the model but is at least 2. A headTopOffset() of 1.8 gives 3.6, so
  // the camera stands 3.6 in front of the centre and 1.08 above it.
  camera_->setWorldPos(chr_->centerPos() + Vector3(0, 0.3f, 1) * std::max(minDistance, chr_->headTopOffset() * 2));
  tester_ = chr_->model->add<CharacterTester>();
  tester_->chr = chr_;
  tester_->Set(Workbenches::arguments.get(1, "idle"));
  tester_->playing = true;
}

void ModelView::onFrame() {
  auto state = tester_ ? tester_->testani : nullptr;
  if (state) tmp_animation->setText(format("{0} {1:0.00} / {2:0.00}", state->name, state->time(), state->length()));
}

void ModelView::onDestroy() {
  if (chr_) chr_->destroy();
}

void ModelView::chooseAnimation() {
  if (!tester_) return;
  auto choices = chr_->GetAllAnimClips().convertAll([](auto& name) { return TestSelectWindow::Option{name, name}; });
  TestSelectWindow::getOrCreate()->Show(tester_->testani ? tester_->testani->name : Text(""), choices,
                                        [tester = tester_](Text name) {
                                          if (tester) tester->Set(name);
                                        });
}

// Advances the animation by one frame and pauses it.
void ModelView::step() {
  if (!tester_ || !tester_->testani) return;
  constexpr float frame = 1 / 30.f;
  auto& state = *tester_->testani;
  // Paused first, as CharacterTester::onFrame() would otherwise move the time on from the chosen
  // frame.
  tester_->playing = false;
  float next = state.time() + frame;
  // Starts over at the end: in a clip of 1 second, a step from 0.98 would lead to 1.013 and goes
  // to 0 instead.
  state.setTime(reached(next, state.length()) ? 0 : next);
}

// The buttons are at the right edge of the screen.
void ModelView::plain(Node& node) {
  using namespace PlainParts;
  Workbenches::addCanvas(node);
  constexpr Vector2 size{150, 40};
  // Distance from the top edge, negative because y points up. After each part it moves down by the
  // height of 40 and the gap, so the order of the calls is the order on the screen.
  float y = -look.margin;
  auto place = [&](Node& part) {
    pin(part, {1, 1}, {-look.margin, y});
    y -= size.y + look.gap;
  };
  tmp_animation = addText(node, "animation", {}, {260, size.y}, look.normal);
  tmp_animation->side = TextSide::Right;
  place(tmp_animation->node());
  // Fills the button fields through pointers to them; onWake() attaches the handlers to these
  // fields.
  for (auto [button, name, caption] : {std::tuple(&Btn_Animation, "Btn_Animation", "Animation"),
                                       {&Btn_Play, "Btn_Play", "Play / pause"},
                                       {&Btn_Step, "Btn_Step", "Step"},
                                       {&Btn_Photo, "Btn_Photo", "Photo"}}) {
    *button = addTextButton(node, name, {}, size, caption);
    place((*button)->node());
  }
}

}  // namespace Kelvo
