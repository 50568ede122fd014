/*
 * Looks up effect data by folder, path and key. The path table tells which files a folder has; the
 * first request loads them through the bundle manager into an EffectList, which is kept for later
 * requests. The same list can be filled over several frames by reserveAsync(), and whichever load
 * finishes first is the one that stays.
 */
#include "Kelvo/effects/EffectTable.h"

#include "Kelvo/effects/EffectPathTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(EffectPathTable)

void EffectPathTable::fieldList(ISynchronizer& s) {
  int count = pathTable.size();
  s("count", count);
  if (s.reading()) {
    pathTable = empty;
    for (int i = 0; i < count; ++i) {
      Text key;
      List<Text> list;
      SYNC(s, key, list);
      pathTable.add(key, list);
    }
  } else {
    for (auto [folder, list] : pathTable) {
      Text key = folder;
      SYNC(s, key, list);
    }
  }
}

void EffectList::add(const Ref<EffectData>& data) {
  // Files that fail to load arrive as null and are skipped.
  if (data) dic.getOrAdd(data->path()).add(data);
}

Ref<EffectData> EffectList::get(const EffectId& id) const {
  auto* all = getAll(*id.folder);
  return all ? all->getIf([&](auto& data) { return id.key == data->key(); }) : nullptr;
}

const List<Ref<EffectData>>* EffectList::getAll(const EffectPath& path) const { return dic.find(path.path); }

void EffectTable::StaticInit() {
  // Holds the table alive, since instance alone doesn't own it.
  static Ref<EffectTable> own;
  own = make<EffectTable>();
  instance = *own;
}

void EffectTable::init(Live<IAssetBundleManager> bundleMgr) {
  using Loader = EffectPathTableLoader;
  auto file = FileSystemDataProvider::loadBinary(Loader::binbundle, Loader::binfilename);
  auto table = file.empty() ? nullptr : DataSet::loadBinary(std::move(file), Loader(), false);
  init(bundleMgr, table.as<EffectPathTable>());
}

void EffectTable::init(Live<IAssetBundleManager> bundleMgr, Ref<EffectPathTable> table) {
  bundleMgr_ = bundleMgr;
  pathTable_ = std::move(table);
}

const List<Text>& EffectTable::filesOf(const Text& bundlename) const {
  static const List<Text> none;
  auto* files = pathTable_ && bundleMgr_ ? pathTable_->Get(bundlename) : nullptr;
  return files ? *files : none;
}

Ref<EffectList> EffectTable::findList(const Text& bundlename) {
  if (auto known = effectDataTable_.get(bundlename)) return known;
  auto list = make<EffectList>();
  for (auto& file : filesOf(bundlename))
    list->add(bundleMgr_->LoadAsset<EffectData>(EffectPathTableLoader::bundlename, file, true));
  // Even an empty list is stored, so an unknown folder isn't tried again until clear().
  return effectDataTable_.set(bundlename, list);
}

Routine EffectTable::reserveAsync(Text bundlename) {
  if (effectDataTable_.has(bundlename)) co_return;
  auto list = make<EffectList>();
  // Copied, because init() may replace the path table while this waits for a load.
  for (auto& file : List(filesOf(bundlename))) {
    auto load = bundleMgr_ ? bundleMgr_->LoadAssetAsync(EffectPathTableLoader::bundlename, file, true) : nullptr;
    if (!load) continue;
    co_await load;
    list->add(load->asset<EffectData>());
  }
  effectDataTable_.getOrAdd(bundlename, [&] { return list; });  // findList() may have loaded the folder in the meantime
}

Ref<EffectData> EffectTable::findEffectData(const EffectId& id) {
  return id ? findList(id.folder->bundlename)->get(id) : nullptr;
}

// The result points into the stored list; don't keep it beyond clear().
const List<Ref<EffectData>>* EffectTable::findAllEffectData(const EffectPath& path) {
  return path ? findList(path.bundlename)->getAll(path) : nullptr;
}

}  // namespace Kelvo
