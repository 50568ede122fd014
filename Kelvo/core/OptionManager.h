/*
 * Declares the options with their storage keys and default values, and the module that applies
 * them at start. A SystemOption holds no value of its own: reading and writing go to the settings
 * under its key.
 */
#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// A numeric setting that the player can change.
class SystemOption {
 public:
  // The key is not copied, so its text must outlive the option, as string literals do.
  constexpr SystemOption(std::string_view key, int defval) : key(key), defval(defval) {}

  const std::string_view key;
  // Changing a default also changes the option for players who have nothing stored.
  const int defval;
  int get() const;
  void set(int value) const;  // stores the value and applies it
  void Apply() const;         // runs the action listed for the option in OptionManager.cpp
};

class OptionManager : public Module<OptionManager> {
 public:
  struct Options {
    SystemOption refreshRate{"refreshRate", 1};
    SystemOption shadow{"shadow", 1};
    SystemOption antialiasing{"antialiasing", 0};
    SystemOption myEffectOnly{"myEffectOnly", 2};
    SystemOption grapicQuality{"grapicQuality", 2};
    SystemOption bgm{"bgm", 100};
    SystemOption sfx{"sfx", 100};
    SystemOption voice{"voice", 100};
    // The key differs from the member's name. Values are found by key alone, so another key would
    // bring back the default of -1.
    SystemOption downloadvoice{"downloadvoice5", -1};
    SystemOption vibration{"vibration", 1};
    SystemOption notification{"notification", 1};
    SystemOption savingmode{"savingmode", 1};
    SystemOption hudvisible{"hudvisible", 2};
    SystemOption monsterHudVisible{"monsterHudVisible", 1};
    SystemOption petHudVisible{"petHudVisible", 1};
    SystemOption hidePlayer{"hidePlayer", 1};
    SystemOption dmgvisible{"dmgvisible", 2};
    SystemOption enableRenderTarget{"enable_render_target_2", 0};
    SystemOption fixedGamePad{"fixed_game_pad", 0};
    SystemOption skillVoice{"skillvoice", 1};
    SystemOption grassVisible{"grassvisible", 1};
    SystemOption cameraShake{"camerashake", 1};
    SystemOption miniChatWorldOn{"miniChatWorldOn", 0};
    SystemOption hideCompleteRewards{"hideCompleteRewards", 1};
    SystemOption hudstatevisible{"hudstatevisible", 1};
    SystemOption autoQuestProgress{"autoQuestProgress", 0};
    SystemOption monsterChatBalloon{"monsterChatBalloon", 0};
  };
  // Static, so that an option can be read without an OptionManager instance.
  static const Options& options();
  void applyAll();
  bool IsHidePlayer() const;

  Routine Init() override;
};

}  // namespace Kelvo
