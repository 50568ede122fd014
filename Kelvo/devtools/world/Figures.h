#pragma once
#include <filesystem>
#include <set>

#include "Kelvo/devtools/world/FieldScenery.h"

namespace Kelvo {

// Builds figures, their equipment and pictures from the .json files of a folder. Each file may have four parts:
//
//   "colours": {"steel": "#9aa3ad"}
//   "skeletons": {"bird": {"bones": [["Bip01", "", [0, 0.5, 0]], ["Wing*", "Bip01", [-0.2, 0, 0]]],
//                 "clips": {"idle": {"length": 1, "loop": true, "Wing*": [[0, 0, 0, 0], [0.5, 0, 0, 30]]}}}}
//   "models": {"figures/crow": {"skeleton": "bird", "like": ["crow body"], "colours": {"feathers": "steel"},
//              "shapes": [["ball", "Wing*", "feathers", [-0.2, 0, 0], [0.5, 0.05, 0.3]]]}}
//   "pictures": {"ui/pet/crow": {"like": ["figures/crow"], "turn": [0, 30, 0], "show": "Head", "plate": "#335577"}}
//
// A bone has a name, a parent, a position relative to the parent, and optionally a rotation. "Wing*" stands for WingL
// and its mirror image WingR; in clips, "Wing~" delays the right one by half the length. A key is a time with a
// rotation in degrees or, under "+Bip01", with an offset from the bone's position. Bones without keys don't move.
// "steps": [[0.1, 0], [0.4, 0]] lists the times when a foot touches the ground, and the sound: 0 for "run", 1 for
// "run1".
//
// A shape is a "ball", a "box", a "tube" or a "ring" on a bone, with a colour, a centre and a size, and optionally a
// rotation and the relative width of its upper end. "ball*" adds a mirrored copy on the same bone. A model also has the
// shapes of all models in its "like" list, in its own colours. Models without a folder in their names are only used
// that way. A model with a skeleton moves with the bones of the figure that it is attached to: "figures/bird" has the
// bones and clips of the skeleton "bird", and a model with "whole": true includes its own. A model without a skeleton
// is attached to a single bone.
//
// A picture shows a model from the front, optionally rotated by "turn", and on a "plate" or a "disc" of a colour. The
// shapes on the bone named by "show" fill it. "ui/pet/*" applies to all pictures without an entry of their own, and in
// its "like" list, "*" stands for the rest of the name. "sky" is a list of colours for a smooth background instead.
struct Figures {
  SceneFiles files;
  std::set<std::string> missing;  // pictures without an entry
  bool isSound;                   // false after an error, which is logged with its location
};
// Draws the given pictures, and all entries without a "*" in their names.
Figures buildFigures(const std::filesystem::path& folder, const std::set<std::string>& pictures);

}  // namespace Kelvo
