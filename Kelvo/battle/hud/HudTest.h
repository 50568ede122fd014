#pragma once
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/hud/UIFollowTarget.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/MainUI.h"

namespace Kelvo {

// A test with a battle's camera, which looks along z at a place 10 away, and a screen over it.
struct HudTest : KelvoTest {
  HudTest() {
    module<AssetLoader>();
    follow = module<UIFollowTarget>();
    eye.add<Camera>();
    BattleCamera::instance = eye.add<BattleCamera>();
    auto& uiCamera = create("uiCamera").add<Camera>();
    uiCamera.orthographic = true;
    uiCamera.clear = Clear::Depth;
    uiCamera.order = 1;
    canvas.mode = CanvasMode::Camera;
    canvas.camera = uiCamera;
    MainUI::instance = ui;
    ui->uiCamera = uiCamera;
    ui->hudTextRoot = create("texts", &canvas.node());
    ui->hudTextRoot->add<Rect>();
    frame();
  }

  Live<UIFollowTarget> follow;
  Node& eye = create("eye");
  Canvas& canvas = create("canvas").add<Canvas>();
  Live<MainUI> ui = create("ui").add<MainUI>();
};

}  // namespace Kelvo
