#pragma once
#include <memory>

#include "engine/scene/Node.h"
#include "TovakCoreLib/util/JsonForms.h"

namespace engine {

class AssetFile;
class TimelinePlayer;
class TimelineTrack;

// Clip of a timeline: its hooks run from its start to its end. Its fields are read as those of a component of the
// player's node.
struct TimelineClip : Record {
  float start = 0, length = 1;
  FIELDS(start, length)

  virtual void onBuild(TimelineTrack&) {}  // before the timeline plays for the first time
  virtual void onEnter(TimelineTrack&) {}
  virtual void onTime(TimelineTrack&, float /*since*/) {}  // in each frame from onEnter on; seconds since its start
  virtual void onJump(TimelineTrack&, float /*since*/) {}  // the timeline was set to another time within it
  virtual void onLeave(TimelineTrack&) {}                  // at its end, and when the timeline is stopped
};

// A word to the components of a node, when the timeline passes its time.
struct TimelineMarker : Record {
  float time = 0;
  Live<Node> receiver;  // none: the player's own node
  FIELDS(time, receiver)
};
struct SignalMarker : TimelineMarker {
  Text signal;
  FIELDS(base<TimelineMarker>(this), signal)
};
struct MarkerReceiver {
  virtual void onMarker(TimelinePlayer& from, TimelineMarker& marker) = 0;
};

// Clips and markers that files may name. Each folder lists its own in one table, as with components:
//   addTimelineClasses({&recordType<CameraShakeClip>(), &recordType<DialogMarker>()});
void addTimelineClasses(std::initializer_list<const RecordType*> table);
void forgetTimelineClasses();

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
  float length = 0;  // up to the last end when the file doesn't say
  List<Track> tracks = empty;
  std::shared_ptr<const Json> file;  // holds the fields of all
};

void loadTimelineFile(AssetFile& file);  // the loader of ".timeline"

}  // namespace engine
