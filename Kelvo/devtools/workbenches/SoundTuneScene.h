#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct SoundData;
}

namespace Kelvo {

class OptionSlider;
class SfxHandle;
class SmartGrid;

// Workbench for sounds, to try out their volume and pitch before changing the data.
class SoundTuneScene : public Component {
 public:
  struct Cell : Component {
    Live<Label> text;
    FIELDS(text)
  };
  Live<OptionSlider> volume, pitch;  // in percent of the sound's own value
  Live<SmartGrid> sounds;
  FIELDS(volume, pitch, sounds)
  void plain(Node& node);

  void onBegin() override { start(begin()); }

 private:
  Routine begin();
  void play(const SoundData& sound);
  Live<SfxHandle> playing_;
};

}  // namespace Kelvo
