/*
 * Loads the console and the frame rate display and keeps both nodes across scenes. The console
 * starts hidden; the display is loaded when a stage begins or the player switches it on, and an
 * existing one is reused.
 */
#include "Kelvo/core/MiscModule.h"

#include "engine/scene/Scene.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/devtools/console/Console.h"

namespace Kelvo {

Routine MiscModule::Init() {
  if (console_) co_return;
  console_ = ResourceLoadHelper::LoadByPath("misc/Console", true, nullptr);
  if (!console_) co_return;
  keepAcrossScenes(*console_);
  Console::SetInstance(console_->get<Console>());
  Console::Show(false);
}

void MiscModule::showHud() {
  if (hud_) return;
  hud_ = ResourceLoadHelper::LoadByPath("misc/HUDFPS", true, nullptr);
  if (hud_) keepAcrossScenes(*hud_);
}

void MiscModule::OnBattleStageInit(Ptr<const FieldData>) {
  if (ClientSaveData::ShowFPS.get()) showHud();
}

void MiscModule::ToggleFPS() {
  bool on = !ClientSaveData::ShowFPS.get();
  // Stored first, so the choice also holds for later stages if the display can't be loaded now.
  ClientSaveData::ShowFPS.set(on);
  if (on)
    showHud();
  else if (hud_)
    destroyNow(*hud_);
}

void MiscModule::Release() {
  if (hud_) destroyNow(*hud_);
  if (console_) destroyNow(*console_);
}

}  // namespace Kelvo
