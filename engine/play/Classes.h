#pragma once

namespace engine {

void addPlayClasses();  // what plays and what is drawn, and their files

}  // namespace engine
