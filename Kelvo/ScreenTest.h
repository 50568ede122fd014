#pragma once
#include "engine/ui/TestFinger.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"

namespace Kelvo {

// Fixture for tests of a single screen: a canvas that receives touches, texts, a signed-in character, and a server with
// scripted replies.
//
//   auto& window = open<PetWindow>("ui/windows/PetWindow");
//   server.on<LevelUpPet>([](auto&) { return make<LevelUpPet::Result>(); });
//   tap(window.feed->node());
struct ScreenTest : ServerTest {
  ScreenTest() {
    create("events").add<EventSystem>();
    canvas.node().add<CustomRaycaster>();
    module<AssetLoader>();
    withTexts();
    team = signIn(7);
    team->options = make<OptionSchema>();
  }
  template <class W>
  W& open(const Text& path) {
    auto window = AssetLoader::Instance->LoadUI<W>(ResourcePath(path), canvas.node(), false);
    window->Show(true);
    frame();
    return *window;
  }
  Canvas& canvas = create("canvas").add<Canvas>();
  Ref<TeamInfo> team;
};

}  // namespace Kelvo
