/*
 * Stores the player's options and carries their values over to the engine and the game. `rows`
 * pairs an option with the action that applies it; SystemOption::set stores a value and then runs
 * that action through Apply(). At start `applyAll` goes through the whole table and logs an action
 * that throws, so the others still run. Values are read from the settings each time and not cached
 * here.
 */
#include "Kelvo/core/OptionManager.h"

#include <algorithm>

#include "engine/platform/Device.h"
#include "engine/Settings.h"
#include "engine/ui/Joystick.h"
#include "engine/view/Screen.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/hud/HUDVisibleManager.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/platform/BatterySaver.h"
#include "Kelvo/platform/NotificationSystem.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/world/field/MakeTerrainMesh.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

namespace {

void showPlates(HUDVisibleManager::HudObjectType type) {
  if (auto plates = HUDVisibleManager::Instance) plates->SetState(type);
}

void hidePlayers(int) {
  if (WorldProxy::instance && OptionManager::Instance)
    WorldProxy::instance->SetHidePlayer(!OptionManager::Instance->IsHidePlayer());
  showPlates(HUDVisibleManager::HudObjectType::none);
  showPlates(HUDVisibleManager::HudObjectType::pet);
}

void fixGamePad(int value) {
  // Set before the joysticks are reset, so that they see the new value. Without a hero control the
  // flag alone is changed.
  Joystick::fixedPlace = value == 1;
  auto control = MainUI::heroControlWidget();
  if (!control) return;
  for (auto& joystick : control->node().getBelow<Joystick>(true)) joystick->reset();
}

using Options = OptionManager::Options;
// Refers to the option by member pointer, so the table can be a compile-time constant without an
// Options object. The default action does nothing, which lets Apply() call it without a check.
struct Row {
  const SystemOption Options::* option;
  void (*apply)(int value) = [](int) {};
};

// An action skips objects that don't exist yet; they read their option when they are created. Options without an action
// are only read.
constexpr Row rows[] = {
    {&Options::refreshRate, [](int value) { application().frameRate = value != 0 ? 60 : 30; }},
    {&Options::shadow, [](int value) { quality.shadows = value != 0; }},
    {&Options::antialiasing, [](int value) { quality.antialiasing = value; }},
    {&Options::myEffectOnly, [](int value) { EffectSpawner::visibleEffectState = VisibleEffect(value); }},
    {&Options::grapicQuality,
     [](int value) {
       // Guards against stored values out of range: 7 counts as 2. The levels 0, 1 and 2 give a
       // shader detail of 200, 300 and 400 and an effect LOD of 1, 2 and 3.
       value = std::clamp(value, 0, 2);
       quality.shaderDetail = 200 + 100 * value;
       BattleResourcePool::SetEffectLOD(value + 1);
     }},
    {&Options::bgm,
     [](int value) {
       // Options hold volumes in percent, the player takes a fraction: 100 becomes 1.0, 50 becomes
       // 0.5.
       if (auto sounds = SoundPlayer::Instance) sounds->setDefaultMusicVolume(float(value) * 0.01f);
     }},
    {&Options::sfx,
     [](int value) {
       if (auto sounds = SoundPlayer::Instance) sounds->setDefaultFxVolume(float(value) * 0.01f);
     }},
    {&Options::voice,
     [](int value) {
       if (auto sounds = SoundPlayer::Instance) sounds->setDefaultVoiceVolume(float(value) * 0.01f);
     }},
    {&Options::downloadvoice, [](int value) { ClientSaveData::DownloadVoice.set(value); }},
    {&Options::vibration, [](int value) { EffectSpawner::vibration = value == 1; }},
    {&Options::notification,
     [](int value) {
       if (auto messages = NotificationSystem::Instance) messages->optionControl(value == 1);
     }},
    {&Options::savingmode,
     [](int value) {
       if (auto saver = BatterySaver::Instance) saver->setOptionEnabled(value);
     }},
    {&Options::hudvisible, [](int) { showPlates(HUDVisibleManager::HudObjectType::none); }},
    {&Options::monsterHudVisible, [](int) { showPlates(HUDVisibleManager::HudObjectType::monster); }},
    {&Options::petHudVisible, [](int) { showPlates(HUDVisibleManager::HudObjectType::pet); }},
    {&Options::hidePlayer, hidePlayers},
    {&Options::dmgvisible},
    {&Options::enableRenderTarget,
     [](int value) {
       if (BattleCamera::instance) BattleCamera::setEnabledRenderTarget(value == 1);
     }},
    {&Options::fixedGamePad, fixGamePad},
    {&Options::skillVoice},
    {&Options::grassVisible, [](int value) { MakeTerrainMesh::OnChangeOption(value == 1); }},
    {&Options::cameraShake},
    {&Options::miniChatWorldOn},
    {&Options::hideCompleteRewards},
    {&Options::hudstatevisible},
    {&Options::autoQuestProgress},
    {&Options::monsterChatBalloon},
};

}  // namespace

// Returns the default as long as nothing is stored under the key.
int SystemOption::get() const { return settings().get(key, defval); }

void SystemOption::set(int value) const {
  settings().set(key, value);
  // Written out before the action runs, so the new value is kept even if the action throws. Unlike
  // in `applyAll`, the exception then reaches the caller.
  settings().flush();
  Apply();
}

void SystemOption::Apply() const {
  // Finds the row by comparing keys, so keys must be unique: with two equal ones, the first row
  // would be used for both. An option without a row is stored but has no action.
  auto row = std::ranges::find_if(rows, [&](auto& one) { return (OptionManager::options().*one.option).key == key; });
  if (row != std::end(rows)) row->apply(get());
}

const OptionManager::Options& OptionManager::options() {
  // Built on first use, so options can be read before the module exists.
  static const Options options;
  return options;
}

void OptionManager::applyAll() {
  for (auto& row : rows) {
    auto& option = options().*row.option;
    // Inside the loop, so that one failing action costs only its own option.
    try {
      option.Apply();
    } catch (...) {
      Logger::exception(option.key);
    }
  }
}

// Players are never hidden where they can fight each other.
bool OptionManager::IsHidePlayer() const {
  if (options().hidePlayer.get() != 0) return false;
  auto field = WorldProxy::getFieldData();
  // Without field data there is no fighting area to consider, so the option alone decides.
  return !field ||
         !(field->isPKArea() || field->pkMode || field->isPvP() || field->type == BattleType::ShowDown_Single);
}

Routine OptionManager::Init() {
  // Reaches only what exists by now. ModuleManager applies the options again after the default
  // modules have been added.
  applyAll();
  co_return;
}

}  // namespace Kelvo
