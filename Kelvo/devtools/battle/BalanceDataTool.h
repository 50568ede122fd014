#pragma once
#include <mutex>
#include <thread>

#include "Kelvo/Base.h"

namespace Kelvo {

// Files by their names.
struct RawBalanceData : Object {
  Dict<Text, Bytes> files = empty;
};

// Brings enciphered design data into place and reads it, on threads of its own. Who starts a job asks once a frame
// whether it still runs, and then how it has ended. A second job of a kind waits for the first.
class BalanceDataTool {
 public:
  static BalanceDataTool& instance();
  ~BalanceDataTool();

  static inline bool _useEncrypt = true;
  const std::string& extractPath() const { return extractPath_; }

  // Unpacks a zip archive into extractPath, enciphered. The files that were there stay when it can't be read.
  static void updateBalanceData(Bytes buffer);
  // Deciphers all files in place. Nobody else may use them until it is done.
  void decryptBalanceData(Ref<RawBalanceData> rawData);

  bool isUpdating() const { return get(updating_) > 0; }
  bool isDecrypting() const { return get(decrypting_) > 0; }
  float updateProgress() const { return get(updateProgress_); }
  float decryptProgress() const { return get(decryptProgress_); }  // of the file at hand
  int decryptStep() const { return get(decryptStep_); }            // which one that is
  Text updateError() const { return get(updateError_); }           // of the last job; empty when all went well
  Text decryptError() const { return get(decryptError_); }

  // None when it fails, which the log tells, and without a key in the settings.
  static Bytes encrypt(const Bytes& sourceBytes);
  // What can't be read of the end is left out; 10,000 zeros and more stand behind the rest.
  static Bytes decrypt(const Bytes& sourceBytes);

 private:
  BalanceDataTool();
  template <class T>
  T get(const T& field) const {
    std::lock_guard lock(lock_);
    return field;
  }
  template <class T>
  void set(T& field, T value) {
    std::lock_guard lock(lock_);
    field = std::move(value);
  }
  template <class Work>
  void run(std::thread& worker, int& running, Text& error, Work work);
  void update(const Bytes& archive);
  void decryptAll(RawBalanceData& data);

  const std::string extractPath_;
  mutable std::mutex lock_;
  int updating_ = 0, decrypting_ = 0;  // jobs that aren't done
  float updateProgress_ = 0, decryptProgress_ = 0;
  int decryptStep_ = 0;
  Text updateError_ = "", decryptError_ = "";
  std::thread updater_, decrypter_;
};

}  // namespace Kelvo
