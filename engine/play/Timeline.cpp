#include "engine/play/Timeline.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/JsonForms.h"

namespace engine {

RECORDS(TimelineClip, TimelineMarker, SignalMarker)

namespace {

Dict<std::string_view, const RecordType*>& classes() {
  static Dict<std::string_view, const RecordType*> classes;
  return classes;
}

List<Timeline::Part> partsOf(const Json& track, const char* name, const Text& timeline) {
  List<Timeline::Part> parts = empty;
  if (!track.contains(name)) return parts;
  for (auto& part : track[name]) {
    auto type = part.value("class", "");
    if (auto* known = classes().get(type))
      parts.add({known, part.dump()});
    else
      Logger::error("The timeline " + timeline.str() + " has a part of the unknown class " + type);
  }
  return parts;
}

struct TimelineForm : Record {
  float frameRate = 60, length = 0;
  FIELDS(frameRate, length)
};
RECORDS(TimelineForm)

}  // namespace

void addTimelineClasses(std::initializer_list<const RecordType*> table) {
  for (auto* type : table) classes().set(type->name, type);
}

void loadTimeline(AssetFile& file) try {
  auto json = parseJson(textOf(file.content()));
  TimelineForm form;
  JsonReader reader(json);
  form.sync(reader);
  auto timeline = make<Timeline>();
  timeline->name = file.title();
  timeline->frameRate = form.frameRate;
  for (auto& track : json.value("tracks", Json::array())) {
    Timeline::Track read{track.dump(), partsOf(track, "clips", file.name()), partsOf(track, "markers", file.name())};
    for (auto& part : read.clips) {
      TimelineClip clip;
      fromJson(part.fields, clip);
      timeline->length = std::max(timeline->length, clip.start + clip.length);
    }
    timeline->tracks.add(std::move(read));
  }
  if (form.length > 0) timeline->length = form.length;
  file.add(timeline);
} catch (const Json::exception& error) {
  throw Error(error.what());
}

}  // namespace engine
