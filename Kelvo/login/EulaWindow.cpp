/*
 * Shows the consent window until the player has agreed once, which is remembered in the settings.
 * Show loads the window, ShowWindow resets both checkboxes and connects the buttons, and OnCheck
 * enables the confirm button only while both are ticked. OnConfirm saves the consent and destroys
 * the window.
 */
#include "Kelvo/login/EulaWindow.h"

#include "engine/platform/Device.h"
#include "engine/Settings.h"
#include "engine/ui/Control.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainCanvas.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(EulaWindow)

static constexpr std::string_view accepted = "EulaAccept";

// Needs a canvas of its own, since it isn't part of another screen.
void EulaWindow::plain(Node& node) { PlainParts::addCanvas(node, 870); }

Live<EulaWindow> EulaWindow::Show() {
  // Null also means that no AssetLoader exists yet, so it isn't proof of consent.
  if (settings().get(accepted, 0) == 1 || !AssetLoader::Instance) return nullptr;
  auto window = AssetLoader::Instance->LoadUI<EulaWindow>(ResourcePath("ui/EulaWindow"), nullptr, false);
  if (window) window->ShowWindow();
  return window;
}

void EulaWindow::ShowWindow() {
  for (auto& tab : {chkAgreeEula, chkAgreePrivacy}) {
    tab->setSelected(false);
    tab->callback.add(*this, &EulaWindow::OnCheck);
  }
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &EulaWindow::OnConfirm);
  connect(Btn_ShowEula, false);
  connect(Btn_ShowPrivacy, true);
  GUIHelper::SetInteractable(Btn_Confirm, false);
  instance = *this;
}

void EulaWindow::OnCheck(TabMenu& tab) {
  // The tab doesn't switch itself here; the handler inverts its state before both are compared.
  tab.setSelected(!tab.selected());
  GUIHelper::SetInteractable(Btn_Confirm, chkAgreeEula->selected() && chkAgreePrivacy->selected());
}

void EulaWindow::OnConfirm() {
  settings().set(accepted, 1);
  // Writes the consent out at once, so that it doesn't depend on a later save.
  settings().flush();
  instance = nullptr;
  destroy(node());
}

// Each region has its own pages, and development builds have none.
const Text* EulaWindow::page(bool privacy) const {
  int stage = int(KelvoBuildSetting::runtimeStage());
  const Text* pages[][2] = {{&url_eula, &url_privacy},
                            {&url_eula_9, &url_privacy_9},
                            {&url_eula_10, &url_privacy_10},
                            {&url_eula_11, &url_privacy_11}};
  if (stage < 3 || stage > 11) return nullptr;
  // Stages 3 to 8 share row 0, and 9, 10 and 11 use rows 1, 2 and 3 (10 - 8 = 2). The bool picks
  // the column: 0 for the terms, 1 for privacy.
  auto* address = pages[stage < 9 ? 0 : stage - 8][privacy];
  return address->isEmpty() ? nullptr : address;
}

void EulaWindow::connect(Live<Button> button, bool privacy) {
  auto* address = page(privacy);
  SceneHelper::setActive(button, address);
  // The pointer refers to a field of this window, so it is valid only as long as the window
  // exists.
  if (address) GUIHelper::AddButtonHandler(button, *this, [address](EulaWindow&) { device().openAddress(*address); });
}

}  // namespace Kelvo
