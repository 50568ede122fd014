#include "engine/view/Window.h"

#include <SDL.h>

#include "engine/platform/Device.h"
#include "engine/platform/Mouse.h"
#include "engine/platform/TestDevice.h"
#include "engine/play/Particles.h"
#include "engine/scene/Template.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LightSweep.h"
#include "engine/ui/Look.h"
#include "engine/ui/ParticleImage.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TestFinger.h"
#include "engine/ui/TextInput.h"
#include "engine/view/ImageEffect.h"
#include "engine/view/Screenshot.h"
#include "engine/view/StandIn.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {
namespace {

constexpr Colour blue{0, 0, 1}, yellow{1, 1, 0}, black{0, 0, 0}, red{1, 0, 0};

struct MailCell : Component {
  Live<Image> icon;
  Live<Label> title, count;
  FIELDS(icon, title, count)
};
struct MailWindow : Component {
  Live<Label> text;
  Live<ScrollView> list;
  List<Live<MailCell>> cells = empty;
  Live<Button> Btn_Receive, Btn_Delete, Btn_Close;
  FIELDS(text, list, cells, Btn_Receive, Btn_Delete, Btn_Close)

  static void plain(Node& node) {
    auto& window = *node.get<MailWindow>();
    auto& content = addPlainScroll(node, "list").node();
    window.list = content.getAbove<ScrollView>();
    auto& grid = content.add<GridLayout>();
    grid.setCell({400, 72});
    grid.setStretches(true);
    content.add<FitContent>().setFit(Axis::Vertical, Fit::Preferred);
    for (int i = 0; i < 40; ++i) window.cells.add(addPlain<MailCell>(content, "cell"));
  }
};
RECORDS(MailCell, MailWindow)

struct WindowTest : FingerTest {
  WindowTest() {
    mainActions = {"receive"};
    addComponentClasses({{&componentClass<MailWindow>(), "ui/mail.template"}, &componentClass<MailCell>()});
  }
  ~WindowTest() override { screen = {}; }
  Window window{engine, {.headless = true}};
  static Colour at(const Texture& picture, const Vector2& place) {
    auto row = picture.height() - 1 - int(place.y);
    auto* pixel = picture.pixels().data() + (row * picture.width() + int(place.x)) * 4;
    return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255, float(pixel[3]) / 255};
  }
  // Compares with a tolerance, since lighting and the shading of buttons change colours slightly.
  static bool alike(const Colour& a, const Colour& b, float by = 0.06f) {
    return std::abs(a.r - b.r) < by && std::abs(a.g - b.g) < by && std::abs(a.b - b.b) < by;
  }
  Camera& addCamera() {
    auto& camera = create("Main Camera").add<Camera>();
    camera.node().setPos({0, 4, -8});
    camera.node().setRot(Quaternion::Euler(22, 0, 0));
    return camera;
  }
  static Node& unit(const Vector3& pos, const Colour& colour) {
    auto& node = create("unit");
    node.setPos(pos);
    node.setScale(Vector3::one * 1.8f);
    addStandIn(node, StandIn::Unit, colour);
    return node;
  }
  static void addBackground() {
    auto& ground = create("ground");
    ground.setPos({0, -0.1f, 10});
    ground.setScale({40, 0.1f, 40});
    addStandIn(ground, StandIn::Object, {0.36f, 0.5f, 0.3f}).castsShadows = false;
  }
};

TEST_F(WindowTest, ShowsCanvasesWithTheirMasksAndTexts) {
  auto& box = addGraphic("box", canvas.node(), {300, 200});
  box.get<Graphic>()->colour = blue;
  box.add<Mask>();
  auto& wide = addGraphic("wide", box, {1000, 40});
  wide.get<Graphic>()->colour = yellow;
  auto& text = create("text", &box).add<Label>();
  text.rect().fill();
  text.height = TextHeight::Top;
  text.setText("Mail");

  auto shown = screenshot();
  EXPECT_EQ(at(*shown, {640, 360}), yellow);
  EXPECT_EQ(at(*shown, {640, 300}), blue);
  EXPECT_EQ(at(*shown, {485, 360}), black);
  int bright = 0;
  for (float x = 490; x < 540; ++x)
    for (float y = 430; y < 460; ++y) bright += at(*shown, {x, y}).r > 0.9f;
  EXPECT_GT(bright, 50) << "the text must be drawn";
  EXPECT_EQ(at(*screenshot(720, 1280), {360, 640}), yellow);
}

// Counts how often it is drawn, as a part of the world.
struct NamePlate : Graphic {
  int drawn = 0;
  void draw(Pen&) override { ++drawn; }
};

// Drawing a world that nobody sees would drain the battery.
TEST_F(WindowTest, DrawsNothingBehindAnOpaqueCover) {
  addCamera();
  auto& sign = create("sign");
  sign.add<Canvas>().mode = CanvasMode::World;
  sign.setPos({});  // until now, the canvas was an overlay
  auto& plate = sign.add<NamePlate>();
  auto& button = addGraphic("button", canvas.node(), {100, 100}).add<NamePlate>();
  auto& shade = create("shade", &canvas.node());
  auto& cover = shade.add<Image>();
  cover.bare = blue;
  cover.rect().fill();
  auto isWorldDrawn = [&](int width = 1280, int height = 720) {
    plate.drawn = button.drawn = 0;
    auto shown = screenshot(width, height);
    EXPECT_EQ(plate.drawn > 0, button.drawn > 0);
    if (plate.drawn == 0) EXPECT_EQ(at(*shown, {float(width) - 1, float(height) - 1}), blue);
    return plate.drawn > 0;
  };
  EXPECT_FALSE(isWorldDrawn());
  EXPECT_FALSE(isWorldDrawn(721, 1281));

  // Each of these lets something of the world through.
  auto& fading = shade.add<CanvasGroup>();
  fading.alpha = 0.99f;
  EXPECT_TRUE(isWorldDrawn());
  fading.alpha = 1;
  cover.round = 10;
  EXPECT_TRUE(isWorldDrawn());
  cover.round = 0;
  shade.setScale({0.99f, 1, 1});
  EXPECT_TRUE(isWorldDrawn());
  shade.setScale(Vector3::one);
  shade.setRot(Quaternion::Euler(0, 0, 5));
  EXPECT_TRUE(isWorldDrawn());
  shade.setRot({});
  cover.bare.a = 0.9f;
  EXPECT_TRUE(isWorldDrawn());
  cover.bare.a = 1;
  EXPECT_FALSE(isWorldDrawn());
  auto& window = create("window", &canvas.node());
  window.add<Rect>().setSize({200, 100});
  window.add<Mask>();
  shade.setParent(&window, false);
  cover.rect().setSize({1280, 720});
  EXPECT_TRUE(isWorldDrawn()) << "a mask shows only a part of the cover";
  shade.setActive(false);
  EXPECT_TRUE(isWorldDrawn());
}

TEST_F(WindowTest, ShowsAWindowOverThreeUnitsOnTheGround) {
  auto& camera = addCamera();
  addBackground();
  auto& left = unit({-2, 0, 0}, red);
  auto& middle = unit({0, 0, 2}, blue);
  unit({0, 0, 6}, yellow);  // behind the blue one
  left.get<MeshRenderer>()->ownMaterial()->setKeyword("_HIGHLIGHT_MODE", true);
  auto chest = [&](const Node& node) { return Vector2(camera.worldToScreen(node.toWorld({0, 0.5f, 0}))); };

  auto world = screenshot();
  auto body = at(*world, chest(middle)), meadow = at(*world, {640, 100});
  EXPECT_GT(body.b, body.r + 0.3f);
  EXPECT_GT(meadow.g, meadow.b + 0.1f);
  EXPECT_GT(at(*world, chest(left)).r, 0.5f);
  EXPECT_LT(at(*world, chest(left)).b, 0.4f);
  auto sky = at(*world, {640, 715});
  EXPECT_GT(sky.b, sky.r);
  auto feet = Vector2(camera.worldToScreen({0.45f, 0, 2}));
  EXPECT_LT(at(*world, feet).g, meadow.g - 0.03f) << "the unit must cast a shadow";

  auto& window = *copy(*loadTemplate("ui/mail"), &canvas.node()).get<MailWindow>();
  window.text->setText("Rewards wait for you.");
  for (int i = 0; i < window.cells.size(); ++i) {
    window.cells[i]->title->setText("Letter " + std::to_string(i + 1));
    window.cells[i]->count->setText(std::to_string(i * 125));
  }
  window.Btn_Delete->interactable = false;
  for (auto [width, height] : {std::pair(1280, 720), {720, 1280}}) {
    screen = {width, height};
    for (int i = 0; i < 3; ++i) engine.step(fingerFrame);
    auto shown = screenshot(width, height);
    auto beside = [](const Node& node) { return screenPlace(node) + Vector2(0, 15); };  // avoids the text in the centre
    EXPECT_TRUE(alike(at(*shown, beside(window.Btn_Receive->node())), look.mainButton));
    EXPECT_TRUE(alike(at(*shown, beside(window.Btn_Delete->node())), look.disabled));
    EXPECT_TRUE(alike(at(*shown, screenPlace(window.cells[0]->icon->node())), look.field));
    auto first = screenPlace(window.cells[0]->node()), second = screenPlace(window.cells[1]->node());
    EXPECT_EQ(first.y == second.y, width > height) << "only a wide list must have two columns";
    EXPECT_LT(at(*shown, {2, 2}).g, 0.05f) << "a window that fills the screen must hide the world";
  }
  window.list->node().setActive(false);
  EXPECT_TRUE(alike(at(*screenshot(), {2, 2}), meadow * Colour{0.4f, 0.4f, 0.4f}, 0.15f))
      << "the world behind a small window must be dimmed";
}

TEST_F(WindowTest, AppliesMaterials) {
  auto& camera = addCamera();
  camera.clear = Clear::Colour;
  auto& node = unit({0, 0, 0}, red);
  auto material = node.get<MeshRenderer>()->ownMaterial();
  auto place = Vector2(camera.worldToScreen(node.toWorld({0, 0.5f, 0})));
  auto seen = [&] { return at(*screenshot(), place); };
  auto solid = seen();
  EXPECT_GT(solid.r, 0.5f);
  material->set("_Alpha", 0.5f);
  EXPECT_TRUE(alike(seen(), solid * Colour{0.5f, 0.5f, 0.5f}));
  material->shader = "shaders/Outline_Basic_Rim_OneLight_Alpha.shader";  // of units in stealth
  EXPECT_LT(seen().r, solid.r * 0.4f);
  material->shader = "Simple";
  material->set("_Alpha", 1.f);
  material->set("_Dissolved", 1.f);
  EXPECT_EQ(seen(), black);
  material->set("_Dissolved", 0.f);
  material->set("_TintColor", Colour{0, 0, 0});
  EXPECT_TRUE(alike(seen(), black));
  material->set("_TintColor", Colour());
  auto& globalValues = Material::globalValues();
  globalValues.set("_ColorMat0", blue);
  globalValues.set("_FinalRate", 1.f);
  EXPECT_GT(seen().b, solid.b + 0.2f) << "shadows must take on the colour of the battle";
  globalValues.set("_FinalRate", 0.f);
  material->set("_In_Glow", Colour{1, 1.5f, 1});
  EXPECT_GT(seen().g, solid.g + 0.4f);
  material->set("_In_Glow", Colour());
  auto bluePixels = [&] {
    auto shown = screenshot();
    int count = 0;
    for (float x = 0; x < 1280; ++x)
      for (float y = 0; y < 720; ++y) count += at(*shown, {x, y}).b > 0.5f;
    return count;
  };
  EXPECT_EQ(bluePixels(), 0);
  material->set("_RimColor", Colour{0, 0, 2});
  EXPECT_GT(bluePixels(), 100);
  EXPECT_LT(seen().b, 0.5f) << "only the outline must be lit";
  material->set("_Rimpow", 0.f);
  EXPECT_EQ(bluePixels(), 0);
  material->setKeyword("_HIGHLIGHT_MODE", true);
  EXPECT_GT(seen().g, solid.g + 0.05f);
  auto flash = make<Material>("Additive");  // more materials than mesh parts: drawn over the last part
  flash->set(Material::mainColour, blue);
  node.get<MeshRenderer>()->materials.add(flash);
  EXPECT_GT(seen().b, 0.9f);

  auto& icon = addGraphic("icon", canvas.node(), {100, 100});
  icon.get<Graphic>()->colour = yellow;
  icon.get<Graphic>()->material = loadAsset<Material>("Shaders/Material/Grayscale.mat");
  auto grey = at(*screenshot(), {640, 360});
  EXPECT_GT(grey.r, 0.5f);
  EXPECT_TRUE(grey.r == grey.g && grey.g == grey.b);
}

TEST_F(WindowTest, TexturesMoveTurnAndAreMasked) {
  auto& camera = create("Main Camera").add<Camera>();
  camera.clear = Clear::Colour;
  camera.node().setPos({0, 0, -5});
  auto halves = [](const Bytes& pixels) { return Material::Picture{make<Texture>(2, 1, pixels)}; };
  auto material = make<Material>("Unlit");
  auto picture = halves({255, 0, 0, 255, 0, 0, 255, 255});  // red on the left, blue on the right
  material->set(Material::mainPicture, picture);
  auto mesh = make<Mesh>();
  mesh->vertices = {{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}};
  mesh->uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  mesh->parts = {{{0, 1, 2, 0, 2, 3}}};
  mesh->measure();
  auto& surface = create("surface").add<MeshRenderer>();
  surface.mesh = mesh;
  surface.materials.add(material);
  auto& line = create("line").add<LineRenderer>();
  line.points = {{-1, 2, 0}, {1, 2, 0}};
  line.materials.add(material);
  auto shows = [&](const Colour& left, const Colour& right, float y = 0) {
    auto shown = screenshot();
    auto pixel = [&](float x) { return at(*shown, Vector2(camera.worldToScreen({x, y, 0}))); };
    return alike(pixel(-0.5f), left) && alike(pixel(0.5f), right);
  };
  EXPECT_TRUE(shows(red, blue));
  EXPECT_TRUE(shows(red, blue, 2));
  picture.offset = {0.5f, 0};
  material->set(Material::mainPicture, picture);
  EXPECT_TRUE(shows(blue, red));
  EXPECT_TRUE(shows(blue, red, 2));
  material->set("_Rotation", Material::Matrix{-1, 0, 0, 1, 0, -1, 0, 1, 0, 0, 1, 0, 0, 0, 0, 1});  // by 180 degrees
  EXPECT_TRUE(shows(red, blue));
  material->set("_UseClipRect", 1.f);
  material->set("_ClipRect", Colour{-9, -9, 0, 9});
  EXPECT_TRUE(shows(red, black, 2));
  material->set("_MaskTex", halves({255, 255, 255, 255, 0, 0, 0, 0}));
  EXPECT_TRUE(shows(red, black));
  material->values.remove("_MaskTex");
  material->set("_Dissolved", 0.5f);
  material->set("_NoiseTex", halves({0, 0, 0, 255, 255, 255, 255, 255}));
  EXPECT_TRUE(shows(black, blue)) << "dark parts of the pattern must dissolve first";
}

TEST_F(WindowTest, EffectsAreDrawnBetweenIconsAndPopUps) {
  auto& camera = addCamera();
  camera.clear = Clear::Colour;
  canvas.mode = CanvasMode::Camera;
  canvas.camera = camera;
  addGraphic("icon", canvas.node(), {400, 400}).get<Graphic>()->colour = blue;
  auto& popUp = addGraphic("pop-up", canvas.node(), {200, 400});
  popUp.get<Graphic>()->colour = yellow;
  popUp.add<Canvas>().order = 2;
  auto& effect = create("effect", &canvas.node()).add<LineRenderer>();
  effect.order = 1;
  effect.inWorld = false;
  effect.points = {{-300, 0, 0}, {300, 0, 0}};
  effect.startWidth = effect.endWidth = 20;
  effect.colours.colours = {{0, red}};
  auto shown = screenshot();
  EXPECT_EQ(at(*shown, {640, 360}), yellow);
  EXPECT_EQ(at(*shown, {500, 360}), red);
  EXPECT_EQ(at(*shown, {500, 450}), blue);
}

struct TestEffect : ImageEffect {
  Blur value;
  Blur blur() const override { return value; }
};

TEST_F(WindowTest, ImageEffectsChangeTheWorldButNotTheUi) {
  auto& camera = addCamera();
  camera.clear = Clear::Colour;
  auto beside = [&](const Vector3& pos) {  // just outside the outline of a unit
    return Vector2(camera.worldToScreen(unit(pos, {0, 0, 5}).toWorld({0, 0.5f, 0}))) +
           Vector2(camera.worldToScreen(pos + Vector3(0.5f, 0, 0)) - camera.worldToScreen(pos));
  };
  auto near = beside({-2, 0, 0}), far = beside({3, 0, 20});
  addGraphic("button", canvas.node(), {100, 100}).get<Graphic>()->colour = yellow;
  auto& effect = camera.node().add<TestEffect>();
  float focus = camera.worldToScreen({-2, 0.9f, 0}).z;
  struct Case {
    const char* name;
    ImageEffect::Blur blur;
    bool changesNear, changesFar;
  };
  for (int samples : {0, 4}) {
    quality.antialiasing = samples;
    for (auto& [name, blur, changesNear, changesFar] :
         {Case{"none", {}, false, false},
          {"blur", {.size = 0.01f}, true, true},
          {"glow", {.size = 0.01f, .threshold = 0.5f}, true, true},
          {"distance", {.size = 0.01f, .base = 0, .slope = 0.03f}, true, true},
          {"focus", {.size = 0.01f, .base = 2, .inverse = -2 * focus}, false, true}}) {
      effect.value = blur;
      auto shown = screenshot();
      EXPECT_EQ(at(*shown, near).b > 0.05f, changesNear) << name << samples << " " << at(*shown, near).b;
      EXPECT_EQ(at(*shown, far).b > 0.05f, changesFar) << name << samples << " " << at(*shown, far).b;
      EXPECT_EQ(at(*shown, {591, 360}), yellow) << name;
      EXPECT_EQ(at(*shown, {588, 360}), black) << name;
    }
  }
  quality = {};
}

TEST_F(WindowTest, CameraDrawsIntoATexture) {
  auto& camera = addCamera();
  camera.clear = Clear::Colour;
  camera.background = blue;
  camera.target = make<Texture>(200, 100);
  unit({0, 0, 0}, red);
  auto& view = create("view", &canvas.node()).add<RawImage>();
  view.rect().setSize({400, 200});
  view.texture = camera.target;
  auto shown = screenshot();
  EXPECT_EQ(at(*shown, {450, 270}), blue);
  auto head = camera.worldToScreen({0, 1.6f, 0}), above = camera.worldToScreen({0, 2.5f, 0});
  auto onScreen = [](const Vector3& p) { return Vector2(440, 260) + Vector2(p) * 2; };
  EXPECT_GT(at(*shown, onScreen(head)).r, 0.5f);
  EXPECT_EQ(at(*shown, onScreen(above)), blue) << "the image must not be upside down";

  auto& corner = create("corner", &canvas.node()).add<Image>();
  corner.rect().setSize({400, 300});
  corner.rect().setAnchoredPos({-440, -210});
  corner.bare = red;
  view.texture = make<Texture>(200, 100);
  EXPECT_NE(at(*screenshot(), {450, 270}), red) << "graphics in front of the image must not be drawn into it";
}

TEST_F(WindowTest, SkinnedMeshFollowsItsBones) {
  auto& camera = addCamera();
  camera.clear = Clear::Colour;
  auto& model = create("model");
  auto& hand = create("hand", &model);
  hand.setPos({0, 1, 0});
  auto& skin = create("skin", &model).add<SkinnedMeshRenderer>();
  auto mesh = make<Mesh>();
  mesh->vertices = {{-0.3f, 0.7f, 0}, {-0.3f, 1.3f, 0}, {0.3f, 1.3f, 0}, {0.3f, 0.7f, 0}};
  mesh->parts = {{{0, 1, 2, 0, 2, 3}}};
  mesh->skin = empty;
  for (int i = 0; i < 4; ++i) mesh->skin.add({});
  mesh->bones = {{"hand", {0, 1, 0}, {}}};
  mesh->measure();
  skin.mesh = mesh;
  auto before = Vector2(camera.worldToScreen({0, 1, 0})), after = Vector2(camera.worldToScreen({0, 2, 0}));
  EXPECT_GT(at(*screenshot(), before).r, 0.3f);
  hand.setPos({0, 2, 0});
  auto moved = screenshot();
  EXPECT_EQ(at(*moved, before), black);
  EXPECT_GT(at(*moved, after).r, 0.3f);

  hand.setRot(Quaternion::Euler(-90, 0, 0));
  auto lying = skin.bounds().size;
  EXPECT_NEAR(lying.y, 0, 1e-4f);
  EXPECT_NEAR(lying.z, 0.6f, 1e-4f);
}

TEST_F(WindowTest, OnlyDrawnMeshReleasesItsLists) {
  auto& camera = addCamera();
  auto mesh = make<Mesh>();
  mesh->vertices = {{-0.3f, 0.7f, 0}, {-0.3f, 1.3f, 0}, {0.3f, 1.3f, 0}, {0.3f, 0.7f, 0}};
  mesh->parts = {{{0, 1, 2, 0, 2, 3}}};
  mesh->measure();
  mesh->isOnlyDrawn = true;
  create("grass").add<MeshRenderer>().mesh = mesh;
  for (int i = 0; i < 2; ++i) {
    EXPECT_GT(at(*screenshot(), Vector2(camera.worldToScreen({0, 1, 0}))).r, 0.3f);
    EXPECT_TRUE(mesh->vertices.isEmpty() && mesh->parts[0].triangles.isEmpty());
  }
}

TEST_F(WindowTest, DrawsEachCopyOfAMesh) {
  auto& camera = addCamera();
  camera.clear = Clear::Colour;
  auto mesh = make<Mesh>();
  mesh->vertices = {{-0.1f, 0, 0}, {-0.1f, 1, 0}, {0.1f, 1, 0}, {0.1f, 0, 0}};
  mesh->parts = {{{0, 1, 2, 0, 2, 3}}};
  mesh->copies = empty;
  for (int i = 0; i < 1000; ++i) mesh->copies.add({{-1, 0, 0}});
  mesh->copies.add({{1, 0, 0}, 0, {1, 2, 1}});
  mesh->copies.add({{0, 0, 0}, 1.5708f});  // seen edge-on
  mesh->measure();
  EXPECT_NEAR(mesh->bounds.max().y, 2, 1e-5f);
  EXPECT_LT(mesh->bounds.min().x, -1);
  create("grass").add<MeshRenderer>().mesh = mesh;
  auto shown = screenshot();
  auto isThere = [&](float x, float y) { return at(*shown, Vector2(camera.worldToScreen({x, y, 0}))).r > 0.3f; };
  EXPECT_TRUE(isThere(-1, 0.5f));
  EXPECT_FALSE(isThere(-1, 1.5f));
  EXPECT_TRUE(isThere(1, 1.5f));
  EXPECT_FALSE(isThere(0.05f, 0.5f));
}

TEST_F(WindowTest, ShowsTheSameAfterAPhoneDroppedTheContext) {
  addCamera();
  addBackground();
  unit({0, 0, 0}, red);
  create("text", &canvas.node()).add<Label>().setText("Mail");
  auto before = screenshot();
  auto* shown = SDL_GL_GetCurrentWindow();
  SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
  SDL_GL_CreateContext(shown);
  SDL_Event resets{.type = SDL_RENDER_DEVICE_RESET}, quits{.type = SDL_QUIT};
  for (auto* event : {&resets, &quits}) SDL_PushEvent(event);
  window.run();
  application().quitting = false;
  EXPECT_EQ(screenshot()->pixels(), before->pixels());
}

TEST_F(WindowTest, ShowsTheKeyboardDuringTextInput) {
  auto top = make<Node>("");
  auto& field = copy(addPlain<TextInput>(*top, "name").node(), &canvas.node());
  for (bool typing : {false, true, false}) {
    events.select(typing ? &field : nullptr);
    frame();
    EXPECT_EQ(SDL_IsTextInputActive() == SDL_TRUE, typing);
  }
}

TEST_F(WindowTest, HandlesMouseWheelAndRightButton) {
  SDL_Event turns{}, presses{}, quits{};
  turns.type = SDL_MOUSEWHEEL;
  turns.wheel.preciseY = 1.5f;
  presses.type = SDL_MOUSEBUTTONDOWN;
  presses.button.button = SDL_BUTTON_RIGHT;
  quits.type = SDL_QUIT;
  for (auto* event : {&turns, &presses, &quits}) SDL_PushEvent(event);
  window.run();
  application().quitting = false;
  EXPECT_EQ(wheel.notches(), 1.5f);
  EXPECT_TRUE(input().key(rightMouseButton).wentDown);
  EXPECT_TRUE(input().touches().empty());
  frame();
  EXPECT_EQ(wheel.notches(), 0);
}

TEST_F(WindowTest, ReportsLowMemoryOnce) {
  TestPlatform platform;
  platform.device->memory = 0.01f;
  int reports = 0;
  auto listening = engine.onLowMemory.listen([&] { ++reports; });
  engine.draw = [&, frames = 0]() mutable { application().quitting = ++frames == 3; };
  window.run();
  EXPECT_EQ(reports, 1);
}

TEST_F(WindowTest, DrawsParticlesAndLightOnCanvases) {
  auto& frame = create("frame", &canvas.node());
  Rect::of(frame).setSize({200, 200});
  frame.add<Mask>();
  auto& sparks = create("sparks", &frame).add<Particles>();
  sparks.shape = ParticleShape::Box;
  sparks.shapeSize = {400, 20, 0};  // wider than the mask
  sparks.startSpeed = 0;
  sparks.startSize = Vector3::one * 60;
  sparks.rate = 1000;
  sparks.node().add<ParticleImage>().colour = red;
  sparks.simulate(0.5f);
  auto shown = screenshot();
  EXPECT_TRUE(alike(at(*shown, centre), red));
  EXPECT_EQ(at(*shown, centre + Vector2(0, 80)), black);
  EXPECT_EQ(at(*shown, centre + Vector2(120, 0)), black) << "a mask must clip particles, too";
  destroy(frame);

  // The left half of the picture is blue, the right half is transparent.
  auto& icon = create("icon", &canvas.node()).add<Image>();
  icon.rect().setSize({200, 200});
  Bytes pixels;
  for (int i = 0; i < 16; ++i)
    for (int channel : {0, 0, 255, i < 8 ? 255 : 0}) pixels.add(uint8_t(channel));
  icon.setSprite(make<Sprite>(make<Texture>(16, 1, pixels)));
  auto& light = icon.node().add<LightSweep>();
  float brightest = 0;
  for (int i = 0; i < 30; ++i) {
    shown = screenshot();
    brightest = std::max(brightest, at(*shown, centre - Vector2(70, 0)).r);
    EXPECT_EQ(at(*shown, centre + Vector2(70, 0)), black) << "light must only fall on the picture";
  }
  EXPECT_GT(brightest, 0.4f);
  light.setEnabled(false);
  EXPECT_TRUE(alike(at(*screenshot(), centre - Vector2(70, 0)), blue));
}

TEST_F(WindowTest, ReadsItsOptions) {
  auto read = [](std::vector<const char*> args) {
    args.insert(args.begin(), "game");
    return WindowOptions::read(int(args.size()), const_cast<char**>(args.data()));
  };
  auto options = read({"other", "--size", "720x1280", "--headless", "--shot", "a.png", "--after", "2.5"});
  EXPECT_EQ(options.width, 720);
  EXPECT_EQ(options.height, 1280);
  EXPECT_EQ(options.shot, "a.png");
  EXPECT_EQ(options.after, 2.5f);
  EXPECT_TRUE(options.headless && !options.times);
  for (auto& wrong : {std::vector{"--size"}, {"--size", "720"}, {"--size", "0x100"}, {"--after", "-1"}, {"--shoot"}})
    EXPECT_THROW(read(wrong), Error) << wrong.back();
}

}  // namespace
}  // namespace engine
