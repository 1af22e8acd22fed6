#include "save/CloudMerge.h"

#include "platform/data/Base64.h"
#include "platform/data/Files.h"
#include "platform/system/Log.h"

namespace Talvo {

constexpr const char* Ended = ".ended";   // beside the file
constexpr SectionType Sections[] = {SectionType::Config, SectionType::Progress, SectionType::Persistent};

// --- this device -----------------------------------------------------------------------------------------------------

const std::string& CloudMerge::Save(SectionType type, Json& section) {
  CloudCopy::Version& newest = NewestVersion(type);
  newest = CloudCopy::CountSave(section, newest);
  return TextOf(type) = CloudCopy::Encode(section);
}

void CloudMerge::Load(SectionType type, const Json& section) { TextOf(type) = CloudCopy::Encode(section); }

// But not those that were ended here.
const std::string& CloudMerge::Inherit(SectionType type, Json section) {
  CloudCopy::Version& newest = NewestVersion(type);
  newest = CloudCopy::CountSave(section, {newest.Saves - 1, 0});
  return TextOf(type) = CloudCopy::Encode(section);
}

// In memory or in the file. One that cannot be read may be about to be replaced.
const std::string& CloudMerge::SavedText(SectionType type) {
  std::string& text = TextOf(type);
  if (!text.empty()) return text;
  const std::shared_ptr<SaveFile> file = m_Files.FileOf(type);
  const auto bytes = Files::ReadBytes(file->Path);
  const auto stored = bytes ? CloudCopy::Decode(Base64::Encode(*bytes)) : std::nullopt;
  if (stored) text = CloudCopy::Encode(*stored);
  else if (bytes) file->SetAside("it cannot be read");
  return text;
}

CloudCopy::Version& CloudMerge::NewestVersion(SectionType type) {
  const std::string path = m_Files.FileOf(type)->Path;
  const auto [newest, isNew] = m_Newest.try_emplace(path);
  if (isNew) {
    std::optional<Json> saved = SavedSection(type);
    if (!saved) saved = CloudCopy::Decode(Files::ReadText(path + Ended).value_or(""));
    if (saved) newest->second = CloudCopy::VersionOf(*saved);
  }
  return newest->second;
}

CloudMerge::Ending CloudMerge::End(SectionType type) {
  Json ended = Json::Object();
  CloudCopy::SetVersion(ended, NewestVersion(type));
  const std::string text = CloudCopy::Encode(ended);   // so it stands in the file
  return {std::make_shared<SaveFile>(m_Files.FileOf(type)->Path + Ended),
          Base64::Encode({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()})};
}

std::string CloudMerge::CloudText() {
  for (SectionType type : Sections) SavedText(type);
  return CloudCopy::Join(m_CachedSerializedSections);
}

// --- the cloud -------------------------------------------------------------------------------------------------------

CloudMerge::Sent CloudMerge::Take(std::string_view data) {
  Sent sent;
  std::optional<CloudCopy::Parts> parts = CloudCopy::Split(data);
  if (!parts) return sent;
  sent.IsWhole = true;
  for (SectionType type : Sections) {
    const auto i = static_cast<std::size_t>(type);
    if (parts->Lengths[i] == 0) continue;
    const std::string_view text = parts->TakeText(parts->Lengths[i]);
    std::optional<Json> section = CloudCopy::Decode(text);
    if (!section) {
      Log::Warning("The cloud copy of the section " + NameOf(type) + " is damaged");
      sent.IsWhole = false;
    } else if (IsNewer(type, text, *section)) {
      NewestVersion(type) = CloudCopy::VersionOf(*section);
      m_Files.FileOf(type)->KeepFirst(Base64::Decode(SavedText(type)).value());
      TextOf(type) = text;
      sent.Newer[i] = std::move(section);
    }
  }
  return sent;
}

bool CloudMerge::IsNewer(SectionType type, std::string_view text, const Json& sent) {
  const std::string& saved = SavedText(type);
  if (text == saved) return false;
  const CloudCopy::Version here = NewestVersion(type), there = CloudCopy::VersionOf(sent);
  // An earlier edition plays on without counting. But of a game that was ended here only the version is left.
  const bool isPlayedOn = !saved.empty() && there == here;
  return isPlayedOn || here.GivesWayTo(there);
}

// What comes twice is damaged in the cloud too, and not only on its way. It is kept.
bool CloudMerge::IsDamagedForGood(std::string_view data) const {
  const std::string folder = m_Files.GetSaveFolderPath(), kept = folder + "/Cloud.damaged";
  if (Files::ReadText(kept) == data) return true;
  Log::Warning("The refused cloud copy is kept in " + folder);
  if (Files::CreateFolders(folder)) Files::Write(kept, data);
  return false;
}

// What is missing here stays in the cloud: a new game ends the old one there with its first save.
std::string CloudMerge::MergedText(std::string_view data) {
  CloudText();
  CloudCopy::Texts texts = m_CachedSerializedSections;
  if (auto sent = CloudCopy::Split(data))
    for (std::size_t i = 0; i < texts.size(); ++i)
      if (const std::string_view text = sent->TakeText(sent->Lengths[i]); texts[i].empty()) texts[i] = text;
  return CloudCopy::Join(texts);
}

void CloudMerge::DeleteKeptCopies() {
  for (SectionType type : Sections) m_Files.FileOf(type)->RemoveKept();
  Files::Remove(m_Files.GetSaveFolderPath() + "/Cloud.damaged");
}

}  // namespace Talvo
