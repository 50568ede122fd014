#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/ILoader.h"

namespace Kelvo {

// Maps each folder of effects to the full names of its files in the archive "effectdata".
struct EffectPathTable : ITableBase {
  Dict<Text, List<Text>> pathTable = empty;
  void Add(const Text& folder, const Text& path) { pathTable.getOrAdd(folder).add(path); }
  const List<Text>* Get(const Text& folder) const { return pathTable.find(folder); }  // null if there is no such folder
  FIELDS_BY_HAND
};

struct EffectPathTableLoader : ILoader {
  static constexpr std::string_view binbundle = "customassetbundles/bineffectpathtable",
                                    binfilename = "effectpathtable.bin", bundlename = "effectdata";
  EffectPathTableLoader() : ILoader(typeName<EffectPathTable>()) {}
  std::vector<std::string> files() const override { return {}; }
  // There are no raw files.
  Ref<ITableBase> loadFromRawFiles(const DataProviders&, bool) const override { return nullptr; }
  Ref<ITableBase> makeEmpty() const override { return make<EffectPathTable>(); }
};

}  // namespace Kelvo
