/*
 * Reads a bank's JSON file into a SoundBank with its sound files looked up. Load goes through the
 * top-level keys, and each event starts as a copy of the defaults or of an event above it, then
 * takes over what its own entry says. Names become hashes, and file patterns become samples that
 * one Samples object shares between the events of the bank. Data that does not fit ends in the
 * context's Fail.
 */
#include "platform/sound/SoundBank.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "platform/data/FileContext.h"
#include "platform/data/Files.h"
#include "platform/data/Hash.h"
#include "platform/scene/Scene.h"
#include "platform/sound/SoundFile.h"

namespace platform {

FIELDS(SoundBend, parameter, bends, points);
FIELDS(SoundInState, state, volume, brightness);
FIELDS(SoundMix, name, bus, volume, brightness, only, bends, states);
FIELDS(SoundReverb, name, seconds, volume, brightness);
FIELDS(SoundChoice, when, files);
FIELDS(SoundEvent, files, choices, pitch, loops, fadeIn, fadeOut, marker, reach, also, stops, pauses, resumes);

void detail::Value<SoundName>::Read(SoundName& name, const Json& data, ReadContext& context) {
  if (!data.IsString() || data.ToString().empty()) context.Fail("expected a name of the sound project");
  name.id = SoundHash(data.ToString());
}

float SoundBend::At(float value) const {
  if (points.empty()) return 1;
  auto after = std::ranges::find_if(points, [&](Vector2 p) { return p.x > value; });
  // Points have to rise in x. Between (0, 1) and (10, 0.5) a value of 4 gives 0.8; outside the
  // points the nearest end holds.
  if (after == points.begin()) return points.front().y;
  if (after == points.end()) return points.back().y;
  const Vector2 a = after[-1], b = *after;
  // The divisor is above 0, since a.x is at most the value and b.x lies beyond it.
  return Lerp(a.y, b.y, (value - a.x) / (b.x - a.x));
}

namespace {

// The files of a bank, each looked into once.
class Samples {
 public:
  std::vector<std::shared_ptr<SoundSample>> Find(const std::vector<std::string>& names, const ReadContext& context) {
    std::vector<std::shared_ptr<SoundSample>> found;
    for (const std::string& name : names) {
      const std::size_t before = found.size();
      if (!name.ends_with("*")) {
        found.push_back(Get(m_Folder / (name + ".ogg")));
        continue;
      }
      // For water/drop_* this lists the folder water and takes the files whose names start with
      // drop_.
      const std::filesystem::path start = m_Folder / name.substr(0, name.size() - 1);
      // A folder that is not there yields no files, so the failure below can name the pattern.
      std::error_code ignored;
      for (const auto& file : std::filesystem::directory_iterator(start.parent_path(), ignored))
        if (file.path().filename().string().starts_with(start.filename().string())) found.push_back(Get(file.path()));
      if (found.size() == before) context.Fail("there is no sound \"" + name + "\"");
      // Directories come in no set order; sorting the part that this name added gives the same
      // list each time and leaves earlier names in front.
      std::sort(found.begin() + static_cast<std::ptrdiff_t>(before), found.end(),
                [](auto& a, auto& b) { return a->path < b->path; });
    }
    return found;
  }

 private:
  std::shared_ptr<SoundSample> Get(const std::filesystem::path& path) {
    std::shared_ptr<SoundSample>& sample = m_Known[path.string()];
    if (sample) return sample;
    const SoundFile file(path.string());
    sample = std::make_shared<SoundSample>();
    sample->path = path.string();
    sample->length = file.Length();
    sample->channels = file.Channels();
    return sample;
  }

  std::filesystem::path m_Folder = Scenes::DataFolder() + "/sounds";
  std::map<std::string, std::shared_ptr<SoundSample>> m_Known;
};

}  // namespace

std::shared_ptr<const SoundBank> SoundBank::Load(const std::string& name) {
  const std::string path = "sounds/" + name + ".json";
  if (!Files::Exists(Scenes::DataFolder() + "/" + path)) return nullptr;
  const Json data = Scenes::ReadData(path);
  FileContext context(path);
  auto bank = std::make_shared<SoundBank>();
  Samples samples;
  SoundEvent defaults;
  std::map<std::string, std::shared_ptr<const SoundEvent>> known;

  auto readEvent = [&](const Json& item, const std::string& eventName) {
    ReadContext::Step step(context, eventName);
    const Json* like = item.Find("like");
    auto original = like ? known.find(like->ToString()) : known.end();
    if (like && original == known.end()) context.Fail("there is no \"" + like->ToString() + "\" above");
    // With like, the original brings along the defaults it was made from; Play_Big_Drop in the
    // header's example keeps volume 0.5 and changes its pitch to 0.6.
    auto event = std::make_shared<SoundEvent>(like ? *original->second : defaults);
    SoundEvent::StaticType().Read(event.get(), item, context, {"like", "name"});
    // The substr below needs at least four letters; an entry without a name arrives here as an
    // empty one.
    if (eventName.size() < 5) context.Fail("an event needs a name");
    event->name.id = SoundHash(eventName);
    event->stop = SoundHash("Stop" + eventName.substr(4));   // in place of "Play"
    // Looked up again after a copy, as the entry may have brought other files.
    event->samples = samples.Find(event->files, context);
    for (SoundChoice& choice : event->choices) choice.samples = samples.Find(choice.files, context);
    known[eventName] = event;
    bank->events.push_back(std::move(event));
  };

  for (const auto& [key, value] : data.Pairs()) {
    ReadContext::Step step(context, key);
    if (key == "buses") detail::Value<decltype(buses)>::Read(bank->buses, value, context);
    else if (key == "reverbs") detail::Value<decltype(reverbs)>::Read(bank->reverbs, value, context);
    else if (key == "defaults") SoundEvent::StaticType().Read(&defaults, value, context);
    else if (key != "events") context.Fail("a bank has buses, reverbs, defaults and events");
    else for (const Json& item : value.Items()) {
      const Json* names = item.Find("name");
      // Each name in a list gets an event of its own, with its own id and stop.
      if (names && names->IsArray()) for (const Json& one : names->Items()) readEvent(item, one.ToString());
      else readEvent(item, names ? names->ToString() : "");
    }
  }
  return bank;
}

}  // namespace platform
