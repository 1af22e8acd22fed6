/*
 * Decodes an Ogg Vorbis file to 16-bit samples through vorbisfile. The constructor opens it or
 * throws DataError; each Read then goes on from where the last Read or Seek left the one decoder,
 * so calls on the same object must not overlap.
 */
#include "platform/sound/SoundFile.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include "platform/system/Log.h"

namespace platform {

struct SoundFile::Decoder {
  explicit Decoder(const std::string& path) {
    if (ov_fopen(path.c_str(), &file) != 0) throw DataError("the sound \"" + path + "\" cannot be read");
  }
  ~Decoder() { ov_clear(&file); }
  OggVorbis_File file;
};

SoundFile::SoundFile(const std::string& path) : m_Decoder(std::make_unique<Decoder>(path)) {}
SoundFile::~SoundFile() = default;

int SoundFile::Channels() const { return ov_info(&m_Decoder->file, -1)->channels; }
int SoundFile::Rate() const { return static_cast<int>(ov_info(&m_Decoder->file, -1)->rate); }
float SoundFile::Length() const { return static_cast<float>(ov_time_total(&m_Decoder->file, -1)); }
void SoundFile::Seek(float seconds) { ov_time_seek(&m_Decoder->file, seconds); }

std::size_t SoundFile::Read(std::span<std::int16_t> samples) {
  constexpr int LittleEndian = 0, BytesOfSample = 2, Signed = 1;
  std::size_t done = 0;
  // ov_read often gives far less than was asked, so it is called until the span is full. It counts
  // bytes: 4096 of them move done on by 2048 samples.
  while (done < samples.size()) {
    int section = 0;
    const long bytes = ov_read(&m_Decoder->file, reinterpret_cast<char*>(samples.data() + done),
                               static_cast<int>((samples.size() - done) * BytesOfSample), LittleEndian, BytesOfSample,
                               Signed, &section);
    if (bytes == OV_HOLE) continue;   // damaged in one place
    if (bytes <= 0) break;
    done += static_cast<std::size_t>(bytes) / BytesOfSample;
  }
  return done;
}

}  // namespace platform
