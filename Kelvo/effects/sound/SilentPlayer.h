#pragma once
#include "Kelvo/effects/sound/SoundPlayer.h"

namespace Kelvo {

// Sound player for tests. It plays nothing; tests override the functions whose calls they check.
struct SilentPlayer : SoundPlayer {
  Live<SfxHandle> PlaySfx(const Text&, bool) override { return nullptr; }
  Live<SfxHandle> PlaySfx(const SoundPath&, float, bool, float, float) override { return nullptr; }
  Live<SfxHandle> PlaySfx3D(const Text&, const Vector3&, bool) override { return nullptr; }
  Live<SfxHandle> PlaySfx3D(const SoundPath&, const Vector3&, float, bool, float, float) override { return nullptr; }
  void reserveSound(const SoundPath&) override {}
  void OnBattleStageInit(Ptr<const FieldData>) override {}
  Routine Init() override { co_return; }
};

}  // namespace Kelvo
