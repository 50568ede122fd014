#pragma once
#include "engine/view/Colour.h"

namespace engine {

// Colours and sizes shared by all plain screens, which have no drawn template yet.
struct Look {
  Colour dim{0.02f, 0.03f, 0.05f, 0.6f};       // covers the screen behind a window
  Colour panel{0.125f, 0.15f, 0.205f, 0.97f};  // background of windows
  Colour field{0.075f, 0.09f, 0.13f, 1};       // background of lists, inputs and empty images
  Colour row{0.185f, 0.22f, 0.29f, 1};         // list entries, and groups in windows
  Colour button{0.15f, 0.41f, 0.68f, 1};       // clickable controls
  Colour mainButton{0.57f, 0.37f, 0.07f, 1};   // main button of a window
  Colour otherButton{0.27f, 0.33f, 0.43f, 1};  // buttons beside the main button
  Colour disabled{0.33f, 0.35f, 0.39f, 1};     // disabled controls
  Colour title{1, 0.87f, 0.6f, 1};
  Colour text{0.93f, 0.94f, 0.96f, 1};
  Colour faint{0.66f, 0.71f, 0.78f, 1};

  float large = 26, normal = 20, small = 18;  // text sizes
  float line = 44;                            // height of a control
  float icon = 56;
  float view = 260;  // height of a video or a 3D model
  float gap = 8, margin = 16;
  float round = 10;      // corner radius
  float shine = 0.07f;   // how much rounded shapes are lighter at the top and darker at the bottom
  float column = 340;    // minimum width of a labelled control; wide windows have several columns
  float strip = 32;      // height at the top of the screen that windows leave free, since it shows what the player owns
  float window = 1.25f;  // scale of windows relative to the battle screen, since touch targets need about 7 mm
};
inline constexpr Look look;

}  // namespace engine
