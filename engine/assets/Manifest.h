#pragma once
#include "engine/Base.h"
#include "TovakCoreLib/util/Hash.h"

namespace engine {

// Lists all archives of a build. It is an asset of the manifest archive.
struct Manifest : Record {
  struct Entry {
    Text hash;  // 32 hexadecimal digits
    List<Text> dependencies = empty;
    FIELDS(hash, dependencies)
  };
  Dict<Text, Entry> archives = empty;
  List<Text> withVariant = empty;  // "name.variant"
  FIELDS(archives, withVariant)

  List<Text> dependencies(std::string_view archive) const;  // direct dependencies only
  Hash128 hash(std::string_view archive) const;             // all zeros if the archive is unknown
};

}  // namespace engine
