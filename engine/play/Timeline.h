#pragma once
#include <memory>

#include "engine/scene/Node.h"
#include "TovakCoreLib/util/Json.h"

namespace engine {

class AssetFile;
class TimelinePlayer;
class TimelineTrack;

// Base class of timeline clips. Their hooks run from start to end, and their fields are read like those of a component
// on the player's node.
struct TimelineClip : Record {
  float start = 0, length = 1;
  FIELDS(start, length)

  virtual void onBuild(TimelineTrack&) {}  // before the timeline plays for the first time
  virtual void onEnter(TimelineTrack&) {}
  // Called each frame from onEnter on, with the seconds since the start of the clip.
  virtual void onTime(TimelineTrack&, float /*since*/) {}
  virtual void onJump(TimelineTrack&, float /*since*/) {}  // the timeline has jumped to another time within the clip
  virtual void onLeave(TimelineTrack&) {}                  // at the end of the clip, and if the timeline is stopped
};

// Sent to the components of a node when the timeline reaches its time.
struct TimelineMarker : Record {
  float time = 0;
  Live<Node> receiver;  // null for the player's own node
  FIELDS(time, receiver)
};
struct SignalMarker : TimelineMarker {
  Text signal;
  FIELDS(base<TimelineMarker>(this), signal)
};
struct MarkerReceiver {
  virtual void onMarker(TimelinePlayer& from, TimelineMarker& marker) = 0;
};

// Registers clips and markers for use in files. Each folder lists its own in one table, as with components:
//   addTimelineClasses({&recordType<CameraShakeClip>(), &recordType<DialogMarker>()});
void addTimelineClasses(std::initializer_list<const RecordType*> table);
void clearTimelineClasses();

// Tracks of clips and markers for a TimelinePlayer, from a file "x.timeline".
//   {"frameRate": 30, "tracks": [
//     {"name": "cameras", "clips": [{"class": "ActivationClip", "start": 0, "length": 2.5, "node": "Camera1"}]},
//     {"name": "voice", "source": "Speaker", "clips": [{"class": "SoundPart", "sound": "voice/hello.ogg"}],
//      "markers": [{"class": "SignalMarker", "time": 2, "signal": "Bow"}]}]}
class Timeline : public Object {
 public:
  struct Part {
    const RecordType* type;
    const Json* fields;
  };
  struct Track {
    const Json* fields;
    List<Part> clips = empty, markers = empty;
  };
  Text name = "";
  float frameRate = 60;
  float length = 0;  // in seconds; defaults to the end of the last clip or marker
  List<Track> tracks = empty;
  std::shared_ptr<const Json> file;  // owns the JSON that the `fields` refer to
};

void loadTimelineFile(AssetFile& file);  // loads ".timeline" files

}  // namespace engine
