/*
 * Builds meshes, templates, animation clips and PNG pictures in memory from JSON files that
 * describe figures. The entries of the files are first gathered in one table, so that an entry can
 * refer to another in a different file. Skeletons are then built before the models and pictures
 * that place shapes on their bones. Pictures come last and are drawn by several threads, which
 * share the table and the skeletons for reading and take a lock to store results. An entry that
 * fails is logged and marks the result as unsound, while the work goes on with the next one.
 */
#include "Kelvo/devtools/world/Figures.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <fstream>
#include <mutex>
#include <nlohmann/json.hpp>
#include <thread>

#include "engine/play/AnimationPlayer.h"
#include "engine/scene/Template.h"
#include "engine/view/Renderer.h"
#include "Kelvo/devtools/world/Picture.h"
#include "Kelvo/devtools/world/References.h"
#include "Kelvo/effects/looks/MoodConfig.h"
#include "Kelvo/ui/parts/AnimationCallback.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Json.h"

namespace Kelvo {

namespace {

Vector3 vectorOf(const Json& json) { return {json.at(0), json.at(1), json.at(2)}; }

// The name isn't known. The error is reported at its place in the file.
struct UnknownName : Error {
  // The name is kept apart from the message so that placeOfFault can search the file for it.
  UnknownName(std::string_view kind, const std::string& name, std::string_view choice = "")
      : Error(format("there is no {0} {1}{2}", kind, name, choice)), name(name) {}
  std::string name;
};

// Both marks stand for a left and a right bone. With '~', clipOf also lets the right side run half
// a loop apart from the left.
bool isPair(std::string_view name) { return name.ends_with('*') || name.ends_with('~'); }
// Overwrites the last character, so the name must still have its mark: "arm*" with 'L' becomes
// "armL".
std::string sideOf(std::string name, char side) {
  name.back() = side;
  return name;
}
// Mirrors a position or a rotation from the left side to the right.
Vector3 mirroredPlace(const Vector3& v) { return {-v.x, v.y, v.z}; }
// In a mirror at x = 0, turns about the x axis keep their direction and those about y and z
// reverse: (10, 20, 30) becomes (10, -20, -30).
Vector3 mirroredTurn(const Vector3& v) { return {v.x, -v.y, -v.z}; }

// Holds the bones twice: as nodes for the template, and as a list whose indices are the bone
// numbers in a Body.
struct Skeleton {
  Ref<Node> top = make<Node>("");
  std::vector<Body::Bone> bones;
  // Position and rotation of each bone, relative to its parent.
  std::map<std::string, std::pair<Vector3, Vector3>> rest;

  // The parent must have been added before, or this throws. An empty `above` attaches the bone to
  // the top node.
  void add(const std::string& name, const std::string& above, const Vector3& pos, const Vector3& rot) {
    auto parent = above.empty() ? Live<Node>(*top) : top->findBelow(above);
    if (!parent) throw UnknownName("bone", above);
    auto& node = create(name, parent.get());
    node.setPos(pos);
    node.setRot(Quaternion::Euler(rot));
    // Read after the local position and rotation are set, as the world values depend on them and
    // on the parents.
    bones.push_back({name, node.worldPos(), node.worldRot().eulerAngles()});
    rest[name] = {pos, rot};
  }
  int find(const std::string& name) const {
    auto found = std::ranges::find(bones, name, &Body::Bone::name);
    if (found == bones.end()) throw UnknownName("bone", name);
    return int(found - bones.begin());
  }
};

struct Key {
  float time;
  Vector3 value;
};

// Adds a smooth curve through all keys.
void addTrack(AnimationClip& clip, const std::string& node, AnimatedValue value, const std::vector<Key>& keys) {
  auto& track = clip.tracks.add({});
  track.node = node;
  track.value = value;
  // In a closed curve the last key repeats the first, so each end can take its slope from the
  // neighbour across the seam. Two keys have no other key between them to serve as that neighbour.
  bool closed = clip.wrap == Wrap::Loop && keys.size() > 2;
  int count = int(keys.size());
  for (auto [curve, part] : {std::pair(&track.x, &Vector3::x), {&track.y, &Vector3::y}, {&track.z, &Vector3::z}})
    for (int i = 0; i < count; ++i) {
      float before = 0, after = 0;  // seconds to the neighbouring keys
      int left = i - 1, right = i + 1;
      // The neighbour before the first key is the last but one, because the last is the same pose
      // as the first.
      if (closed && i == 0) left = count - 2;
      if (closed && i == count - 1) right = 1;
      // Stays 0 at the ends of a curve that isn't closed, which therefore starts and stops gently.
      float slope = 0;
      if (left >= 0 && right < count) {
        // Across the seam, the time is counted through the end of the clip. With keys at 0, 0.25,
        // 0.75 and 1 in a clip of length 1, the first key gets before = 1 - 0.75 = 0.25 and after
        // = 0.25. The last key gets the same values, so the slopes match where the loop restarts.
        before = i > 0 ? keys[size_t(i)].time - keys[size_t(left)].time : clip.length - keys[size_t(left)].time;
        after = i < count - 1 ? keys[size_t(right)].time - keys[size_t(i)].time : keys[size_t(right)].time;
        slope = (keys[size_t(right)].value.*part - keys[size_t(left)].value.*part) / (before + after);
      }
      // The same slope on both sides of the key avoids a kink there.
      curve->keys.add({keys[size_t(i)].time, keys[size_t(i)].value.*part, slope, slope});
    }
}

// Call `read` for the files first and then `build` once, since that moves the files out.
class Builder {
 public:
  // Becomes false with each logged error, but not for names in `missing`.
  bool isSound = true;
  // Requested pictures for which there is neither an entry nor a matching pattern.
  std::set<std::string> missing;

  // Throws at the first unknown part or duplicate name. Entries read before that stay in the
  // table.
  void read(const std::filesystem::path& path) {
    std::ifstream file(path);
    auto json = parseJson(std::string(std::istreambuf_iterator<char>(file), {}));
    for (auto& [part, entries] : json.items())
      for (auto& [name, entry] : entries.items()) {
        if (!all_.contains(part)) throw Error("unknown part " + part);
        if (all_[part].contains(name)) throw Error(format("there are two {0} named {1}", part, name));
        checkKeys(path, part, name, entry);
        all_[part][name] = entry;
        sources_[name] = path;
      }
  }

  SceneFiles build(std::set<std::string> pictures) {
    files_["assets/data/figures/plain.material"] = fileOf(R"({"shader": "Simple"})");
    for (auto& [name, json] : all_["skeletons"].items()) runAndLogErrors(name, [&] { addSkeleton(name, json); });
    // Models without a slash in their names get no files of their own and serve as parts for the
    // "like" lists of others.
    for (auto& [name, json] : all_["models"].items())
      if (name.find('/') != name.npos) runAndLogErrors(name, [&] { addModel(name, json); });
    // Pictures with full names are drawn even if nobody asked for them. A pattern is drawn only
    // for the requested names that it matches.
    for (auto& [name, json] : all_["pictures"].items())
      if (name.find('*') == name.npos) pictures.insert(name);
    std::vector<Picture> found;
    for (auto& name : pictures) {
      auto [source, picture] = findPicture(name);
      if (source.empty())
        missing.insert(name);
      else
        found.push_back({name, source, picture});
    }
    // Returns when its threads have ended, so the files can be moved out below without the lock.
    drawPictures(found);
    return std::move(files_);
  }

 private:
  // Logs unknown members instead of throwing, so that one run reports them together and the entry
  // is still used. Entries that aren't objects, such as plain colour strings, have no members to
  // check.
  void checkKeys(const std::filesystem::path& path, const std::string& part, const std::string& name,
                 const Json& entry) {
    static const std::set<std::string> skeleton{"bones", "clips"},
        model{"colours", "disc", "like", "plate", "shapes", "show", "skeleton", "sky", "turn", "whole"};
    auto& known = part == "skeletons" ? skeleton : model;
    if (!entry.is_object()) return;
    for (auto& [key, value] : entry.items()) {
      if (known.contains(key)) continue;
      Logger::error(
          format("{0}: {1} has the unknown member {2}; choose {3}", placeOf(path, key), name, key, join(known, ", ")));
      isSound = false;
    }
  }
  // Returns the place of the unknown name, or else that of the entry.
  std::string placeOfFault(const std::string& entry, const std::exception& fault) {
    auto& path = sources_[entry];
    auto* unknown = dynamic_cast<const UnknownName*>(&fault);
    auto place = unknown ? placeOf(path, unknown->name) : path.string();
    // A name put together in the code, such as "armL" from "arm*", needn't stand in the file. If
    // only the path comes back, the place of the entry is more helpful.
    return place == path.string() ? placeOf(path, entry) : place;
  }

  struct Picture {
    std::string name, source;  // source is the name of its entry
    Json json;
  };
  // Uses all cores, since drawing takes most of the time that authors wait for a check of their data.
  void drawPictures(const std::vector<Picture>& pictures) {
    // Each thread takes the next free index from this counter, so no picture is drawn twice and
    // quick threads take over more of them.
    std::atomic<size_t> next = 0;
    auto draw = [&] {
      for (size_t i = next++; i < pictures.size(); i = next++)
        runAndLogErrors(pictures[i].source, [&] { addPicture(pictures[i].name, pictures[i].json); });
    };
    // Declared after `next` and `draw`, so the threads are joined before the variables they refer
    // to are destroyed.
    std::vector<std::jthread> threads;
    // hardware_concurrency may return 0, and then one thread must still do the work.
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) threads.emplace_back(draw);
  }

  // Also keeps exceptions inside the drawing threads, where an uncaught one would end the program.
  template <class F>
  void runAndLogErrors(const std::string& name, F&& work) {
    try {
      work();
    } catch (const std::exception& fault) {
      // Taken only after `work` has failed. addPicture locks the same mutex, which can't be locked
      // twice by one thread.
      std::lock_guard guard(results_);
      std::string_view text = fault.what();
      // Cuts off the prefix of the JSON library, such as "[json.exception.type_error.302] ".
      if (text.starts_with("[json.")) text.remove_prefix(text.find("] ") + 2);
      // Many pictures may show the same figure.
      if (reported_.insert(std::string(text)).second || !dynamic_cast<const UnknownName*>(&fault))
        Logger::error(format("{0}: {1}: {2}", placeOfFault(name, fault), name, text));
      files_["assets/data/" + name + ".template"];  // the empty file avoids further errors about references to it
      isSound = false;
    }
  }

  void addSkeleton(const std::string& name, const Json& json) {
    // The skeleton exists from here on, even if one of its bones fails, and then has the bones
    // added so far.
    auto& skeleton = skeletons_[name];
    // A bone is [name, parent, position, rotation], where the rotation may be left out. Parents
    // must come before their children.
    for (auto& bone : json.at("bones")) {
      std::string id = bone.at(0), above = bone.at(1);
      auto pos = vectorOf(bone.at(2)), rot = bone.size() > 3 ? vectorOf(bone.at(3)) : Vector3();
      if (!isPair(id)) {
        skeleton.add(id, above, pos, rot);
        continue;
      }
      // Under a parent that is a pair, each side stays on its own: "hand*" under "arm*" gives
      // "handL" under "armL" and "handR" under "armR". Under a single bone, both sides hang from
      // that one.
      skeleton.add(sideOf(id, 'L'), isPair(above) ? sideOf(above, 'L') : above, pos, rot);
      skeleton.add(sideOf(id, 'R'), isPair(above) ? sideOf(above, 'R') : above, mirroredPlace(pos), mirroredTurn(rot));
    }
    auto& player = skeleton.top->add<AnimationPlayer>();
    bool hasSteps = false;
    for (auto& [title, clip] : json.at("clips").items()) {
      auto path = "assets/data/figures/" + name + "/" + title + ".anim";
      auto made = clipOf(skeleton, clip);
      files_[path] = fileOf(toJson(*made));
      player.clips.add({made, path});
      hasSteps |= !made->events.isEmpty();
    }
    if (hasSteps) skeleton.top->add<AnimationCallback>();
    // Written last, when the nodes, clips and components are complete.
    files_["assets/data/figures/" + name + ".template"] = fileOf(writeTemplate(*skeleton.top));
  }

  // Apart from "length", "loop" and "steps", each member names a bone and has keys of the form
  // [time, x, y, z]. They are rotations, or movements if the name starts with '+', and are
  // relative to the rest pose.
  static Ref<AnimationClip> clipOf(const Skeleton& skeleton, const Json& json) {
    auto clip = make<AnimationClip>();
    clip->length = json.at("length");
    clip->wrap = json.value("loop", false) ? Wrap::Loop : Wrap::Clamp;
    std::map<std::string, std::vector<Key>> turns, ways;
    for (auto& [name, keys] : json.items()) {
      if (name == "length" || name == "loop") continue;
      if (name == "steps") {
        for (auto& step : keys) clip->events.add({step.at(0), "footsound", step.at(1), ""});
        continue;
      }
      bool moves = name.starts_with('+');
      // `moves` counts as 1 or 0 here, so "+hips" becomes "hips" and other names stay whole.
      auto bone = name.substr(moves);
      std::vector<Key> left, right;
      for (auto& key : keys) {
        Vector3 value{key.at(1), key.at(2), key.at(3)};
        left.push_back({key.at(0), value});
        right.push_back({key.at(0), moves ? mirroredPlace(value) : mirroredTurn(value)});
      }
      if (bone.ends_with('~')) right = shiftByHalf(right, clip->length);
      auto& tracks = moves ? ways : turns;
      if (isPair(bone)) {
        tracks[sideOf(bone, 'L')] = left;
        tracks[sideOf(bone, 'R')] = right;
      } else {
        tracks[bone] = left;
      }
    }
    // The loop below goes through the bones of the skeleton and would silently pass over tracks
    // for unknown ones. This lookup throws for them.
    for (auto& tracks : {turns, ways})
      for (auto& [bone, keys] : tracks) skeleton.find(bone);
    // Each bone gets a rotation and a position track, even if the clip doesn't mention it. A clip
    // thus sets the whole pose and doesn't depend on what was played before.
    for (auto& [bone, place] : skeleton.rest) {
      auto [pos, rot] = place;
      for (auto& [value, tracks, start] :
           {std::tuple(AnimatedValue::Rot, &turns, rot), {AnimatedValue::Pos, &ways, pos}}) {
        auto keys = (*tracks)[bone];
        if (keys.empty()) keys = {{0, {}}};
        // Turns offsets into absolute values: a bone resting at (0, 1, 0) with the key (0, 0.1, 0)
        // moves to (0, 1.1, 0). Rotations are added angle by angle in the same way.
        for (auto& key : keys) key.value += start;
        addTrack(*clip, bone, value, keys);
      }
    }
    return clip;
  }

  // Shifts the keys of a loop by half its length. The last key must repeat the first one.
  static std::vector<Key> shiftByHalf(std::vector<Key> keys, float length) {
    if (keys.size() < 2) return keys;
    // Otherwise the first and the last key would both land on the middle of the loop.
    keys.pop_back();
    // In a loop of length 1, the times 0, 0.25 and 0.75 become 0.5, 0.75 and 0.25, hence the
    // sorting.
    for (auto& key : keys) key.time = std::fmod(key.time + length / 2, length);
    std::ranges::sort(keys, {}, &Key::time);
    if (keys.front().time > 0) {  // interpolates between the last and the first key
      auto& a = keys.back();
      auto& b = keys.front();
      // In this example, a is at 0.75 and b at 0.25, so the way across the seam is 1 - 0.75 + 0.25
      // = 0.5. The new key at 0 is 0.25 / 0.5 = half way between them.
      float way = length - a.time + b.time;
      keys.insert(keys.begin(), {0, Vector3::Lerp(a.value, b.value, (length - a.time) / way)});
    }
    // Restores the repeated key at the end, on which addTrack relies for loops.
    keys.push_back({length, keys.front().value});
    return keys;
  }

  // The outermost model that has the name decides, so a figure can recolour the parts it includes.
  // The result may in turn be a name from the common colours, and must finally be a colour that
  // parseColour understands.
  Colour colourOf(std::string name, const std::vector<const Json*>& wearers) const {
    for (auto* wearer : wearers)
      if (auto found = wearer->find(name); found != wearer->end()) {
        name = *found;
        break;
      }
    if (auto& known = all_.at("colours"); known.contains(name)) name = known.at(name);
    auto colour = parseColour(name);
    if (!colour) throw UnknownName("colour", name);
    return *colour;
  }

  // Returns the entry for a picture and its content: the one with the same name, or else the longest pattern that
  // matches.
  std::pair<std::string, Json> findPicture(const std::string& name) const {
    auto& pictures = all_.at("pictures");
    if (pictures.contains(name)) return {name, pictures.at(name)};
    std::pair<std::string, Json> best;
    for (auto& [pattern, picture] : pictures.items()) {
      auto star = pattern.find('*');
      // The star stands for at least one character, since a pattern longer than the name is
      // refused. Among patterns of equal length, the first one stays.
      if (star == pattern.npos || pattern.size() > name.size() || pattern.size() <= best.first.size() ||
          !name.starts_with(pattern.substr(0, star)) || !name.ends_with(pattern.substr(star + 1)))
        continue;
      auto rest = name.substr(star, name.size() + 1 - pattern.size());
      auto filled = picture;
      bool isKnown = true;
      // If there is no "like", this adds a null one, over which loops run zero times.
      for (auto& like : filled["like"]) {
        auto text = like.get<std::string>();
        if (auto at = text.find('*'); at != text.npos) like = text.replace(at, 1, rest);
        // `text` already has the star filled in. A pattern that leads to an unknown model is
        // passed over, so that a shorter one can still match.
        isKnown &= all_.at("models").contains(text) || !findPicture(text).first.empty();
      }
      if (isKnown) best = {pattern, filled};
    }
    return best;
  }

  // Pictures can be included like models. Returns a copy, since a pattern has no stored entry with
  // its star filled in.
  Json findModel(const std::string& name) const {
    if (auto& models = all_.at("models"); models.contains(name)) return models.at(name);
    auto [source, picture] = findPicture(name);
    if (source.empty()) throw UnknownName("model", name);
    return picture;
  }

  // Returns a property of a model, or else of the first model in its "like" list that has it.
  Json findProperty(const Json& model, const char* what) const {
    if (model.contains(what)) return model.at(what);
    if (model.contains("like"))
      for (std::string name : model.at("like"))
        if (auto found = findProperty(findModel(name), what); !found.is_null()) return found;
    return nullptr;
  }

  // Returns null for a model without a skeleton, which is attached to a single bone.
  const Skeleton* findSkeleton(const Json& name) const {
    if (name.is_null()) return nullptr;
    auto found = skeletons_.find(name);
    if (found == skeletons_.end()) throw Error("there is no such skeleton");
    return &found->second;
  }

  // Returns a narrow picture, to be stretched, that blends the colours from top to bottom.
  Ref<Texture> skyOf(const Json& names) const {
    constexpr int height = 256;
    Bytes bytes;
    for (int row = 0; row < height; ++row) {
      float at = float(row) / (height - 1) * float(names.size() - 1);
      // With three colours, `at` runs from 0 to 2. Row 51 has 0.4, a blend of the first two
      // colours; the last row has 2, where `below` must stop at the last colour.
      auto above = size_t(at), below = std::min(above + 1, names.size() - 1);
      auto colour = mix(colourOf(names.at(above), {}), colourOf(names.at(below), {}), at - float(above));
      // The cast cuts off decimals, so adding 0.5 rounds to the nearest value.
      for (float part : {colour.r, colour.g, colour.b, colour.a}) bytes.add(uint8_t(part * 255 + 0.5f));
    }
    return make<Texture>(1, height, std::move(bytes));
  }

  void addPicture(const std::string& name, const Json& json) {
    // Drawn and encoded before the lock is taken, so that threads wait for each other only to
    // store the file.
    auto file = fileOf((json.contains("sky") ? skyOf(json.at("sky")) : pictureOf(json))->toPng());
    std::lock_guard guard(results_);
    files_[assetName(name + ".png")] = std::move(file);
  }

  Ref<Texture> pictureOf(const Json& json) const {
    // The skeleton and the turn may come from an included model, while "show", "plate" and "disc"
    // count only in the picture itself.
    auto skeleton = findSkeleton(findProperty(json, "skeleton"));
    Body body;
    addShapes(body, skeleton, json, {});
    PictureView sight;
    if (auto turn = findProperty(json, "turn"); !turn.is_null()) sight.turned = Quaternion::Euler(vectorOf(turn));
    if (json.contains("show") && skeleton) sight.bone = skeleton->find(json.at("show"));
    if (json.contains("plate")) sight.plate = colourOf(json.at("plate"), {});
    if (json.contains("disc")) sight.plate = colourOf(json.at("disc"), {}), sight.isDisc = true;
    return drawPicture(body, sight);
  }

  // `wearers` has the colours of all models that include this one, outermost first.
  void addShapes(Body& body, const Skeleton* skeleton, const Json& model, std::vector<const Json*> wearers) const {
    static const Json none = Json::object();
    // The pointer is valid as long as `model`, which lives until this call returns, even if it is
    // a temporary from findModel. The list is a copy, so models included side by side don't see
    // each other's colours.
    wearers.push_back(model.contains("colours") ? &model.at("colours") : &none);
    // Included models are put on the skeleton given here, whichever they name themselves.
    if (model.contains("like"))
      for (std::string name : model.at("like")) addShapes(body, skeleton, findModel(name), wearers);
    if (!model.contains("shapes")) return;
    // A shape is [kind, bone, colour, position, size, rotation, top], where the last two may be
    // left out.
    for (auto& shape : model.at("shapes")) {
      std::string bone = shape.at(1);
      body.colour = colourOf(shape.at(2), wearers);
      auto at = vectorOf(shape.at(3)), size = vectorOf(shape.at(4)),
           turn = shape.size() > 5 ? vectorOf(shape.at(5)) : Vector3();
      float top = shape.size() > 6 ? shape.at(6).get<float>() : 1;
      std::string kind = shape.at(0);
      // A star after the kind repeats the shape mirrored on the same bone: "ball*" at (0.1, 0, 0)
      // also appears at (-0.1, 0, 0). For a pair of bones it changes nothing.
      bool isTwice = kind.ends_with('*');
      if (isTwice) kind.pop_back();
      auto put = [&](const std::string& name, const Vector3& middle, const Vector3& rot) {
        Body::Place place{middle, size, Quaternion::Euler(rot)};
        // Shapes are given relative to their bone, but the mesh needs them in the space of the
        // whole figure. On an unturned bone at (0, 1, 0), the middle (0, 0.2, 0) becomes (0, 1.2,
        // 0). Without a skeleton, the bone isn't looked up and the shape stays where it is.
        if (skeleton) {
          body.bone = skeleton->find(name);
          auto& start = skeleton->bones[size_t(body.bone)];
          auto turned = Quaternion::Euler(start.rot);
          place = {start.pos + turned * middle, size, turned * place.turned};
        }
        if (kind == "ball")
          body.ball(place);
        else if (kind == "tube")
          body.tube(place, top);
        else if (kind == "box")
          body.box(place, top);
        else if (kind == "ring")
          body.ring(place);
        else
          throw UnknownName("shape", kind, "; choose ball, box, tube, ring");
      };
      if (isPair(bone)) {
        put(sideOf(bone, 'L'), at, turn);
        put(sideOf(bone, 'R'), mirroredPlace(at), mirroredTurn(turn));
      } else {
        put(bone, at, turn);
        if (isTwice) put(bone, mirroredPlace(at), mirroredTurn(turn));
      }
    }
  }

  void addModel(const std::string& name, const Json& json) {
    // Unlike in pictures, the skeleton must be named by the model itself and isn't taken from its
    // "like" list.
    auto skeleton = findSkeleton(json.value("skeleton", Json()));
    Body body;
    addShapes(body, skeleton, json, {});
    auto path = "assets/data/" + name;
    files_[path + ".mesh"] = fileOf(body.file(skeleton ? skeleton->bones : std::vector<Body::Bone>()));
    auto top = make<Node>("");
    MeshRenderer& renderer = skeleton ? top->add<SkinnedMeshRenderer>() : top->add<MeshRenderer>();
    renderer.mesh = {make<Mesh>(), path + ".mesh"};
    renderer.materials.add({make<Material>(), "assets/data/figures/plain.material"});
    renderer.castsShadows =
        skeleton && body.lowestHeight() < 0.3f;  // heads and hats are separate models above the ground
    if (skeleton) top->add<RimLightReceiver>().setType(json.at("skeleton") == "human" ? 0 : 1);
    auto text = writeTemplate(*top);
    // Makes a complete figure by adding the model to a copy of the skeleton's template. The copy
    // is made through JSON, so the shared skeleton stays unchanged for other models.
    if (json.value("whole", false)) {
      if (!skeleton) throw Error("a whole model needs a skeleton");
      auto whole = parseJson(writeTemplate(*skeleton->top));
      whole["children"].push_back(parseJson(text));
      text = whole.dump();
    }
    files_[path + ".template"] = fileOf(text);
  }

  // The four parts exist from the start: `read` refuses others, and the lookups rely on finding
  // these.
  std::map<std::string, Json> all_{{"colours", {}}, {"skeletons", {}}, {"models", {}}, {"pictures", {}}};
  std::map<std::string, std::filesystem::path> sources_;
  std::map<std::string, Skeleton> skeletons_;
  SceneFiles files_;
  std::set<std::string> reported_;  // messages of errors
  std::mutex results_;              // held to add a picture or an error
};

}  // namespace

// If the folder doesn't exist, nothing is read, and the requested pictures end up in `missing`.
Figures buildFigures(const std::filesystem::path& folder, const std::set<std::string>& pictures) {
  Builder builder;
  std::vector<std::filesystem::path> paths;
  if (std::filesystem::exists(folder))
    for (auto& entry : std::filesystem::directory_iterator(folder))
      if (entry.path().extension() == ".json") paths.push_back(entry.path());
  // The order of a directory listing isn't specified. Sorting makes the same file be blamed for a
  // duplicate each time.
  std::ranges::sort(paths);
  for (auto& path : paths) try {
      builder.read(path);
    } catch (const std::exception& fault) {
      Logger::error(format("{0}: {1}", path.string(), fault.what()));
      builder.isSound = false;
    }
  auto files = builder.build(pictures);
  return {std::move(files), std::move(builder.missing), builder.isSound};
}

}  // namespace Kelvo
