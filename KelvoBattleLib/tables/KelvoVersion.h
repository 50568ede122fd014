#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// By which client and servers tell whether they go together. Set while starting, before anybody signs in.
struct KelvoVersion {
  static constexpr int buildCode = 986;
  static constexpr std::string_view buildVer = "1.0.604";
  static std::string_view packetver();
  static bool checkPacketVersion(const Text& ver);

  static int DataVersion();
  static void setDataVersion(int dataVersion);
  static bool checkDataVersion(int) { return true; }  // any goes with any

  static Text DataHash();  // of the raw files, as long as no other was set
  static void setDataHash(Text hash);
  static void setTestDataVersion();  // tables that were built here
};

}  // namespace KelvoBattleLib
