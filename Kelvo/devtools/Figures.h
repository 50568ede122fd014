#pragma once
#include <filesystem>

#include "Kelvo/devtools/FieldScenery.h"

namespace Kelvo {

// Builds figures and what they hold from the files of a folder. Each file may have three parts:
//
//   "colours": {"steel": "#9aa3ad"}
//   "skeletons": {"bird": {"bones": [["Bip01", "", [0, 0.5, 0]], ["Wing*", "Bip01", [-0.2, 0, 0]]],
//                 "clips": {"idle": {"length": 1, "loop": true, "Wing*": [[0, 0, 0, 0], [0.5, 0, 0, 30]]}}}}
//   "models": {"figures/crow": {"skeleton": "bird", "like": ["crow body"], "colours": {"feathers": "steel"},
//              "shapes": [["ball", "Wing*", "feathers", [-0.2, 0, 0], [0.5, 0.05, 0.3]]]}}
//
// A bone stands at its place in the one that is named second, and may be turned. "Wing*" means WingL and, mirrored,
// WingR; in clips, "Wing~" has the right one half a turn behind. Keys are a time and the turn in degrees then, or under
// "+Bip01" the way from the bone's place. What a clip doesn't name stands still.
//
// A shape is a "ball", a "box" or a "tube" on a bone: its colour, its middle and its size, then perhaps its turn and
// how wide it is above. A "ball*" stands on both sides of its bone. A model has the shapes of all that it is like, in
// its own colours. Those without a folder in their names are only for that. A model with a skeleton moves with whatever
// bones it is put on; "figures/bird" of the skeleton "bird" has them and their clips, and a model that is "whole": true
// brings its own. One without hangs on a single bone.
struct Figures {
  SceneFiles files;
  bool isSound;  // false after a fault, which is logged with its place
};
Figures buildFigures(const std::filesystem::path& folder);

}  // namespace Kelvo
