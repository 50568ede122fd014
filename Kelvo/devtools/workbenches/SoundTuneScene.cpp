/*
 * Lists the sounds of the data table and plays the chosen one with the volume and pitch set by two
 * sliders. plain() builds the sliders and the grid, which begin() fills once modules, archives and
 * data are ready. A click on a cell ends in play(), which reads the sliders at that moment, so
 * moving one later doesn't change the sound that is playing.
 */
#include "Kelvo/devtools/workbenches/SoundTuneScene.h"

#include "engine/ui/Plain.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/core/data/DataModule.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/devtools/workbenches/Workbenches.h"
#include "Kelvo/effects/sound/AudioListenerManager.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/presentation/SoundTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SoundTuneScene, SoundTuneScene::Cell)

Routine SoundTuneScene::begin() {
  co_await Workbenches::startModules({
      &ModuleManager::AddModule<VersionCheckModule>,  // provides the addresses of the archives
      &ModuleManager::AddModule<AssetBundleModule>,
      &ModuleManager::AddModule<LocalData>,
      &ModuleManager::AddModule<AudioListenerManager>,
      &ModuleManager::AddModule<SoundPlayer>,
      &ModuleManager::AddModule<OptionManager>,
  });
  // Without its modules the scene stays empty, since the next line already needs
  // AssetBundleModule::Instance.
  if (ModuleManager::HasError()) co_return;
  co_await AssetBundleModule::Instance->DownloadAssetBundles();
  if (!Data::current() || !Data::current()->isLoaded()) DataModule::loadDataFromCSV();

  for (auto& slider : {volume, pitch}) {
    // 100 leaves a sound as its row says, and the lower limit keeps the factor from falling below
    // 0.1.
    slider->setRange(10, 200);
    slider->setValue(100);
  }
  List<Ptr<const SoundData>> rows = empty;
  for (auto [id, row] : Data::table<SoundTable>()->GetAll()) rows.add(row.get());
  sounds->show<Cell>(*this, rows, [](SoundTuneScene& self, auto& row, Cell& cell) {
    cell.text->setText(format("{0}  {1}", row->id, row->volume));
    // The lambda holds its own copy of the row pointer, since a click comes after the cell was
    // filled.
    SmartGridItem::Set(cell.node(), 0, self, [row](SoundTuneScene& self, int) { self.play(*row); });
  });
}

// Stops the previous sound, since music may be long.
void SoundTuneScene::play(const SoundData& sound) {
  if (playing_) playing_->Stop(true);
  auto share = [](const Live<OptionSlider>& slider) { return float(slider->value()) / 100; };
  // A row volume of 0.5 with the slider at 150 plays at 0.75. The handle is kept so that the next
  // call can stop this sound.
  playing_ = SoundPlayer::Instance->PlaySfx(sound.path, sound.delay, false, sound.volume * share(volume), share(pitch));
}

void SoundTuneScene::plain(Node& node) {
  Workbenches::addCanvas(node);
  constexpr float margin = look.margin, low = 90;
  float left = 0;
  for (auto [slider, name] : {std::pair(&volume, "volume"), {&pitch, "pitch"}}) {
    *slider = addPlain<OptionSlider>(node, name);
    (*slider)->pointKind = OptionSlider::PointKind::percent;
    // The sliders take the left and the right half of one row; the list starts a margin beyond it.
    PlainParts::stretch((*slider)->node(), {left, 0}, {left + 0.5f, 0}, {margin, margin}, {margin, -low});
    left += 0.5f;
  }
  sounds = addPlain<SmartGrid>(node, "sounds");
  PlainParts::stretch(sounds->scroll->node(), {}, {1, 1}, {margin, low + margin}, {margin, margin});
}

}  // namespace Kelvo
