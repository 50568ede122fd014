/*
 * A small window with a list is driven through a whole round trip: it draws pets from the team
 * info, a tap sends a request to a scripted server, and the reply changes the selected pet. The
 * next redraw then disables the button of that pet. The cells hold no state of their own, so what
 * they show must come from the team info each time.
 */
#include "Kelvo/ui/windows/WidgetWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/TestFinger.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/Classes.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {
namespace {

// The example in ARCHITECTURE.md.
class StableWindow : public WidgetWindow {
 public:
  struct Cell : Component {
    Live<Label> tmp_name, tmp_level;
    Live<Button> Btn_Choose;
    FIELDS(tmp_name, tmp_level, Btn_Choose)
  };
  Live<SmartGrid> grid;
  FIELDS(base<WidgetWindow>(this), grid)

  void DoInvalidate() override {
    auto team = Session::getTeamInfo();
    grid->show<Cell>(*this, team->petList, [team](StableWindow& self, auto& pet, Cell& cell) {
      cell.tmp_name->setText(pet->customName);
      cell.tmp_level->setText(format("{0}", pet->level));
      // The handler captures the pet of this cell, so it must be set again whenever the cell is
      // filled. It gets the window as an argument instead of capturing it.
      GUIHelper::SetButtonHandler(cell.Btn_Choose, self, [pet](StableWindow& self) { self.choose(pet->Id); });
      GUIHelper::SetInteractable(cell.Btn_Choose, team->team->selectedPetId != pet->Id);
    });
  }
  void choose(uint64_t id) {
    auto request = make<ChangePet>();
    request->petId = id;
    NetMsgExtension::RequestWithLock(request, *this, &StableWindow::onChosen);
  }
  void onChosen(ChangePet::Result& reply) {
    Session::getTeamInfo()->team->selectedPetId = reply.petId;  // the window redraws by itself
  }
};
RECORDS(StableWindow, StableWindow::Cell)

TEST_F(ServerTest, WindowShowsAListAndSendsRequests) {
  addWindows<StableWindow>();
  // The grid creates its cells by class, so Cell is registered apart from the window.
  addComponents<StableWindow::Cell>();
  module<AssetLoader>();
  create("events").add<EventSystem>();
  auto& canvas = create("canvas").add<Canvas>();
  canvas.node().add<CustomRaycaster>();
  auto& manager = create("manager").add<WindowManager>();
  manager.root = create("windows", &canvas.node()).add<WidgetWindow>();
  Rect::of(manager.root->node()).fill();
  auto team = signIn();
  for (int id : {1, 2, 3}) {
    auto pet = make<PetSchema>();
    pet->Id = uint64_t(id);
    // Levels are 10, 20 and 30, so that a level can't be mistaken for an id. The second cell must
    // show "20".
    pet->level = 10 * id;
    pet->customName = format("Pet {0}", id);
    team->addPet(pet);
  }
  server.on<ChangePet>([](auto& request) {
    auto reply = make<ChangePet::Result>();
    reply->petId = request.petId;
    return reply;
  });

  auto stable = WindowManager::open<StableWindow>();
  ASSERT_TRUE(stable);
  // The grid may need several frames until its cells exist.
  for (int i = 0; i < 5; ++i) frame();
  auto cells = stable->node().getBelow<StableWindow::Cell>(false);
  ASSERT_EQ(cells.size(), 3u);
  EXPECT_EQ(cells[1]->tmp_name->text(), "Pet 2");
  EXPECT_EQ(cells[1]->tmp_level->text(), "20");
  // No pet is selected at first, so the button of pet 2 can be tapped. Choosing pet 3 afterwards
  // shows that the callbacks still work after a redraw.
  for (uint64_t id : {2, 3}) {  // each redraw sets the button callbacks again
    tap(cells[size_t(id) - 1]->Btn_Choose->node());
    // Waits for the end of the lock as well, since the next tap would otherwise be blocked.
    EXPECT_TRUE(wait([&] { return team->team->selectedPetId == id && !CustomRaycaster::IsLocked(); }));
    EXPECT_EQ(server.take<ChangePet>().size(), 1u);
    // The reply only changes the data, and the button follows when the window redraws in this
    // frame.
    frame();
    EXPECT_FALSE(cells[size_t(id) - 1]->Btn_Choose->node().get<ButtonHandler>()->interactable()) << "not redrawn";
  }
}

}  // namespace
}  // namespace Kelvo
