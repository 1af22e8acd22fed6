#pragma once
// An Ogg Vorbis file that is decoded piece by piece. Each may be used from any one thread.

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace platform {

class SoundFile {
 public:
  explicit SoundFile(const std::string& path);   // throws DataError
  ~SoundFile();

  int Channels() const;
  int Rate() const;
  float Length() const;                          // seconds
  void Seek(float seconds);
  // Fills the samples, one after the other for each channel; fewer only at the file's end. The number written.
  std::size_t Read(std::span<std::int16_t> samples);

 private:
  struct Decoder;
  std::unique_ptr<Decoder> m_Decoder;
};

}  // namespace platform
