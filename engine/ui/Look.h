#pragma once
#include "engine/view/Colour.h"

namespace engine {

// Colours and sizes of plain screens, until somebody has drawn them. Whatever is changed here changes in all of them.
struct Look {
  Colour dim{0.02f, 0.03f, 0.05f, 0.6f};       // over what lies behind a window
  Colour panel{0.125f, 0.15f, 0.205f, 0.97f};  // windows
  Colour field{0.075f, 0.09f, 0.13f, 1};       // lists, inputs, empty pictures
  Colour row{0.185f, 0.22f, 0.29f, 1};         // what stands in lists, and groups in windows
  Colour press{0.17f, 0.44f, 0.72f, 1};        // what can be pressed
  Colour main{0.72f, 0.5f, 0.16f, 1};          // the one button that a window is there for
  Colour other{0.27f, 0.33f, 0.43f, 1};        // those beside it
  Colour refused{0.33f, 0.35f, 0.39f, 1};      // what can't
  Colour title{1, 0.87f, 0.6f, 1};
  Colour text{0.93f, 0.94f, 0.96f, 1};
  Colour faint{0.6f, 0.65f, 0.72f, 1};

  float large = 26, normal = 20, small = 16;  // letters
  float line = 44;                            // height of a control
  float icon = 56;
  float view = 260;  // height of a film or a model
  float gap = 8, margin = 16;
  float round = 10;      // corners
  float shine = 0.07f;   // by which what is round is lighter above and darker below
  float column = 340;    // the least width of a control with its name; a wide window has several beside each other
  float strip = 32;      // at the upper edge of the screen, where no window stands: it shows what one owns
  float window = 1.25f;  // by which windows are larger than what stands over a fight: fingers want controls of 7 mm
};
inline constexpr Look look;

}  // namespace engine
