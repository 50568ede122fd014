#pragma once
#include <mutex>
#include <thread>

#include "engine/ResetAtStart.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Files by name.
struct RawBalanceData : Object {
  Dict<Text, Bytes> files = empty;
};

// Installs and reads encrypted design data in background threads. After starting a job, poll whether it is still
// running, and then check its error. A second job of the same kind waits for the first.
class BalanceDataTool {
 public:
  static BalanceDataTool& instance();
  ~BalanceDataTool();

  static inline bool& _useEncrypt = resetAtStart(true);
  const std::string& extractPath() const { return extractPath_; }

  // Replaces the files in extractPath() with those of a zip archive, and encrypts them. Keeps the old files if the
  // archive can't be read.
  static void updateBalanceData(Bytes buffer);
  // Decrypts all files in place. Don't access them until the job is done.
  void decryptBalanceData(Ref<RawBalanceData> rawData);

  bool isUpdating() const { return get(updating_) > 0; }
  bool isDecrypting() const { return get(decrypting_) > 0; }
  float updateProgress() const { return get(updateProgress_); }
  float decryptProgress() const { return get(decryptProgress_); }  // of the current file, from 0 to 1
  int decryptStep() const { return get(decryptStep_); }            // index of the current file
  Text updateError() const { return get(updateError_); }           // of the last job; empty if it succeeded
  Text decryptError() const { return get(decryptError_); }

  // Returns null if encryption fails, for example because the settings have no key. The log contains the reason.
  static Bytes encrypt(const Bytes& sourceBytes);
  // Leaves out a last block that can't be decrypted. At least 10,000 zeros follow the decrypted data.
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
  int updating_ = 0, decrypting_ = 0;  // number of unfinished jobs
  float updateProgress_ = 0, decryptProgress_ = 0;
  int decryptStep_ = 0;
  Text updateError_ = "", decryptError_ = "";
  std::thread updater_, decrypter_;
};

}  // namespace Kelvo
