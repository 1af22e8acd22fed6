#include "platform/drawing/VideoPlayer.h"

#include "platform/data/Json.h"
#include "platform/scene/Scene.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

namespace platform {

FIELDS(VideoPlayer, clip, target, speed);

std::shared_ptr<VideoClip> VideoClip::Load(const std::string& path) {
  const Json data = Scenes::ReadData(path);
  auto clip = std::make_shared<VideoClip>();
  try {
    for (const auto& [key, value] : data.Pairs()) {
      if (key == "frameRate") clip->frameRate = value.ToFloat();
      else if (key == "length") clip->length = value.ToFloat();
      else if (key == "drift") clip->drift = {value[0].ToFloat(), value[1].ToFloat()};
      else if (key == "frames") for (const Json& frame : value.Items()) clip->frames.push_back(Texture::Load(frame.ToString()));
      else throw DataError("unknown field \"" + key + "\"");
    }
    if (!(clip->frameRate > 0)) throw DataError("frameRate must be above 0");
  } catch (const DataError& e) {
    throw DataError(path + ": " + e.what());
  }
  return clip;
}

void VideoPlayer::Prepare() {
  m_IsAsked = clip != nullptr;
  m_IsPrepared = m_IsPlaying = false;
  m_Time = 0;
}

void VideoPlayer::Play(bool loop) {
  if (!m_IsPrepared && !m_IsAsked) Prepare();
  m_IsPlaying = clip != nullptr;
  m_IsLooping = loop;
  m_Time = 0;
}

void VideoPlayer::Stop() { m_IsAsked = m_IsPrepared = m_IsPlaying = false; }

int VideoPlayer::Frame() const { return clip ? ToIntSaturated(m_Time * clip->frameRate) : 0; }

void VideoPlayer::OnUpdate() {
  if (!clip) return;
  m_IsPrepared |= m_IsAsked;
  if (!m_IsPlaying) return;
  ShowFrame();
  m_Time += Clock::UnscaledDelta() * speed;
  if (m_Time < clip->length) return;
  m_Time = m_IsLooping ? Repeat(m_Time, clip->length) : clip->length;
  m_IsPlaying = m_IsLooping;
}

void VideoPlayer::ShowFrame() {
  static const int MainTexId = PropertyId("_MainTex");
  if (!target || clip->frames.empty()) return;
  Material& material = target->GetMaterial();
  material.SetTexture(MainTexId, clip->frames[static_cast<std::size_t>(Frame()) % clip->frames.size()]);
  material.SetTextureOffset(MainTexId, clip->drift * m_Time);
}

}  // namespace platform
