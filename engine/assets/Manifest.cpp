/*
 * Answers queries about single archives from the dictionary of a loaded manifest.
 */
#include "engine/assets/Manifest.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Manifest::Entry, Manifest)

List<Text> Manifest::dependencies(std::string_view archive) const {
  auto* entry = archives.find(archive);
  return entry ? entry->dependencies : empty;
}

Hash128 Manifest::hash(std::string_view archive) const {
  Hash128 hash;
  // An unknown archive is no error and leaves the default hash.
  if (auto* entry = archives.find(archive)) tryParse(entry->hash, hash);
  return hash;
}

}  // namespace engine
