#pragma once
#include <filesystem>
#include <set>

#include "Kelvo/devtools/world/FieldScenery.h"

namespace Kelvo {

// Builds figures and what they hold from the files of a folder. Each file may have three parts:
//
//   "colours": {"steel": "#9aa3ad"}
//   "skeletons": {"bird": {"bones": [["Bip01", "", [0, 0.5, 0]], ["Wing*", "Bip01", [-0.2, 0, 0]]],
//                 "clips": {"idle": {"length": 1, "loop": true, "Wing*": [[0, 0, 0, 0], [0.5, 0, 0, 30]]}}}}
//   "models": {"figures/crow": {"skeleton": "bird", "like": ["crow body"], "colours": {"feathers": "steel"},
//              "shapes": [["ball", "Wing*", "feathers", [-0.2, 0, 0], [0.5, 0.05, 0.3]]]}}
//   "pictures": {"ui/pet/crow": {"like": ["figures/crow"], "turn": [0, 30, 0], "show": "Head", "plate": "#335577"}}
//
// A bone stands at its place in the one that is named second, and may be turned. "Wing*" means WingL and, mirrored,
// WingR; in clips, "Wing~" has the right one half a turn behind. Keys are a time and the turn in degrees then, or under
// "+Bip01" the way from the bone's place. What a clip doesn't name stands still.
//
// A shape is a "ball", a "box", a "tube" or a "ring" on a bone: its colour, its middle and its size, then perhaps its
// turn and how wide it is above. A "ball*" stands on both sides of its bone. A model has the shapes of all that it is
// like, in its own colours. Those without a folder in their names are only for that. A model with a skeleton moves with
// whatever bones it is put on; "figures/bird" of the skeleton "bird" has them and their clips, and a model that is
// "whole": true brings its own. One without hangs on a single bone.
//
// A picture is a model that is drawn from its front, turned and on a plate or a "disc" of a colour if it says so. What
// hangs on the bone that it shows fills it. "ui/pet/*" draws all that have no picture of their own, and in what it is
// like, "*" is the rest of the name.
struct Figures {
  SceneFiles files;
  std::set<std::string> missing;  // pictures that nobody has drawn
  bool isSound;                   // false after a fault, which is logged with its place
};
// Draws the pictures that are wanted, and all that say their whole name.
Figures buildFigures(const std::filesystem::path& folder, const std::set<std::string>& pictures);

}  // namespace Kelvo
