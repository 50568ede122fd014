/*
 * Turns a ".timeline" file into a Timeline whose tracks refer to parts of the parsed JSON, paired
 * with their registered record types. Classes must be registered before a file that names them is
 * loaded. Clips and markers are read here just for their times, to find the length; the player
 * makes its own records from the same JSON later.
 */
#include "engine/play/Timeline.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/assets/Archive.h"
#include "engine/scene/ClassRegistry.h"
#include "TovakCoreLib/base/ByteView.h"

namespace engine {

RECORDS(TimelineClip, TimelineMarker, SignalMarker)

namespace {

ClassRegistry<RecordType>& classes() {
  static ClassRegistry<RecordType> classes;
  return classes;
}

// An unknown class costs one part, not the whole file; the track keeps its known parts.
List<Timeline::Part> partsOf(const Json& track, const char* name, const Text& timeline) {
  List<Timeline::Part> parts = empty;
  if (!track.contains(name)) return parts;
  for (auto& part : track[name]) {
    auto type = part.value("class", "");
    if (auto* known = classes().find(type))
      parts.add({known, &part});
    else
      Logger::error("The timeline " + timeline.str() + " has a part of the unknown class " + type);
  }
  return parts;
}

struct TimelineForm : Record {
  float frameRate = 60, length = 0;
  FIELDS(frameRate, length)
};
struct MarkerForm : Record {
  float time = 0;
  FIELDS(time)
};
RECORDS(TimelineForm, MarkerForm)

template <class T>
T read(const Json& json) {
  T record;
  JsonReader reader(json);
  record.sync(reader);
  return record;
}

}  // namespace

void addTimelineClasses(std::initializer_list<const RecordType*> table) {
  for (auto* type : table) classes().add(type->name, *type);
}
void clearTimelineClasses() { classes().clear(); }

void loadTimelineFile(AssetFile& file) try {
  auto timeline = make<Timeline>();
  timeline->file = std::make_shared<const Json>(parseJson(textOf(file.content())));
  // Must stay a reference to the shared JSON: the tracks and parts keep pointers into it, which a
  // copy would leave dangling.
  auto& json = *timeline->file;
  auto form = read<TimelineForm>(json);
  timeline->name = file.title();
  timeline->frameRate = form.frameRate;
  if (json.contains("tracks"))
    for (auto& track : json["tracks"]) {
      auto clips = partsOf(track, "clips", file.name()), markers = partsOf(track, "markers", file.name());
      for (auto& part : clips) {
        auto clip = read<TimelineClip>(*part.fields);
        timeline->length = std::max(timeline->length, clip.start + clip.length);
      }
      for (auto& part : markers) timeline->length = std::max(timeline->length, read<MarkerForm>(*part.fields).time);
      timeline->tracks.add({&track, clips, markers});
    }
  // A length in the file replaces the computed one, even if it is shorter than the clips.
  if (form.length > 0) timeline->length = form.length;
  file.add(timeline);
} catch (const Json::exception& error) {
  throw Error(error.what());
}

}  // namespace engine
