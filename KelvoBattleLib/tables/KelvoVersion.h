#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

// Versions by which client and servers check that they are compatible. Set at startup, before anybody signs in.
struct KelvoVersion {
  static constexpr int buildCode = 986;
  static constexpr std::string_view buildVer = "1.0.604";
  static std::string_view packetver();
  static bool checkPacketVersion(const Text& ver);

  static int DataVersion();
  static void setDataVersion(int dataVersion);
  static bool checkDataVersion(int) { return true; }  // all versions are compatible

  static Text DataHash();  // defaults to the hash of the raw files
  static void setDataHash(Text hash);
  static void setTestDataVersion();  // marks the tables as built locally
};

}  // namespace KelvoBattleLib
