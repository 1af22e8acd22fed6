/*
 * Turns the command line into an Options value and prints the list of options. One table drives
 * both: a row holds the name, the placeholder of its argument, the help text and a small function
 * that stores the value. ReadOptions looks up each name, hands the row's function the word that
 * follows if the row wants one, and checks combinations only when all words are read. Wrong input
 * ends in a UsageError whose text names the option.
 */
#include "platform/system/Options.h"

#include <charconv>
#include <cstdio>

namespace platform {
namespace {

// Takes the text only as a whole: "30fps" fails because reading stops before the end, though 30
// was read. Empty text and numbers too large for an int come back as an error from from_chars, so
// they end in the same message as a number outside the limits, which themselves are allowed.
int ToNumber(const std::string& option, std::string_view text, int least, int most) {
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || number < least || number > most)
    throw UsageError(option + " needs a whole number from " + std::to_string(least) + " to " + std::to_string(most) +
                     ", not \"" + std::string(text) + "\"");
  return number;
}

struct OptionRow {
  const char* name;
  const char* argument;   // "" for a switch
  const char* help;
  // Lambdas without captures turn into this plain pointer, which lets the whole table be
  // constexpr.
  void (*set)(Options& options, const std::string& name, const std::string& value);
};

constexpr OptionRow OptionTable[] = {
    {"--help", "", "show this list", [](Options& o, auto&, auto&) { o.help = true; }},
    {"--headless", "", "run without a window, in fixed steps", [](Options& o, auto&, auto&) { o.headless = true; }},
    {"--frames", "N", "end after N frames",
     [](Options& o, auto& n, auto& v) { o.frames = ToNumber(n, v, 1, 100000000); }},
    {"--fps", "N", "frames a second of a headless run (30)",
     [](Options& o, auto& n, auto& v) { o.framesPerSecond = ToNumber(n, v, 1, 1000); }},
    {"--size", "WxH", "size of the picture in pixels (1280x720)",
     [](Options& o, auto& n, auto& v) {
       // Splits at the first x: "1280x720" has it at 4 and gives "1280" and "720". A second x
       // stays in the height, so "640x480x2" fails in ToNumber on "480x2".
       std::size_t x = v.find('x');
       if (x == std::string::npos) throw UsageError(n + " needs a size such as 1280x720, not \"" + v + "\"");
       o.width = ToNumber(n, std::string_view(v).substr(0, x), 16, 8192);
       o.height = ToNumber(n, std::string_view(v).substr(x + 1), 16, 8192);
     }},
    {"--draw-by", "WHO", "card or processor; without it the card if there is one",
     [](Options& o, auto& n, auto& v) {
       if (v != "card" && v != "processor") throw UsageError(n + " needs card or processor, not \"" + v + "\"");
       // Without this option the filler stays at Best, which is neither of the two words.
       o.filler = v == "card" ? Graphics::Filler::Card : Graphics::Filler::Processor;
     }},
    {"--touches", "FILE", "play recorded touches", [](Options& o, auto&, auto& v) { o.touches = v; }},
    {"--screenshot", "FILE.png", "save the last frame", [](Options& o, auto&, auto& v) { o.screenshot = v; }},
    {"--screenshot-every", "N", "save every Nth frame too, with its number in the file name",
     [](Options& o, auto& n, auto& v) { o.screenshotEvery = ToNumber(n, v, 1, 100000000); }},
    {"--sound", "FILE.wav", "save what is heard in a headless run", [](Options& o, auto&, auto& v) { o.sound = v; }},
    {"--trace", "FILE", "write one JSON object a line about each frame", [](Options& o, auto&, auto& v) { o.trace = v; }},
    {"--log", "", "write the log of developers too, not only warnings and errors",
     [](Options& o, auto&, auto&) { o.log = true; }},
    {"--scene", "NAME", "begin in another scene", [](Options& o, auto&, auto& v) { o.scene = v; }},
    {"--chapter", "NAME", "begin a new game at another chapter", [](Options& o, auto&, auto& v) { o.chapter = v; }},
    {"--menu", "", "begin with the menu, whatever else is asked for", [](Options& o, auto&, auto&) { o.beginning = Beginning::Menu; }},
    {"--start", "", "begin as players do, whatever else is asked for",
     [](Options& o, auto&, auto&) { o.beginning = Beginning::Start; }},
    {"--seed", "N", "seed of the random numbers (1)",
     [](Options& o, auto& n, auto& v) { o.seed = ToNumber(n, v, 0, 2147483647); }},
    {"--data", "DIR", "folder of the level data", [](Options& o, auto&, auto& v) { o.data = v; }},
    {"--save-dir", "DIR", "folder of the player's files; without it headless runs and --chapter keep nothing",
     [](Options& o, auto&, auto& v) { o.save = v; }},
};

}  // namespace

Options ReadOptions(int argc, char** argv) {
  Options options;
  for (int i = 1; i < argc; ++i) {
    std::string name = argv[i];
    const OptionRow* row = nullptr;
    for (const OptionRow& r : OptionTable)
      if (name == r.name) row = &r;
    // Names must match in full, so "--frames=10" is unknown; the value has to be a word of its
    // own.
    if (!row) throw UsageError("there is no option \"" + name + "\"");
    std::string value;
    if (*row->argument) {
      // The step onto the value happens here, so the loop does not read it as an option again. It
      // is taken whatever it looks like, even with leading dashes.
      if (++i == argc) throw UsageError(name + " needs " + row->argument);
      value = argv[i];
    }
    // An option given twice is set twice and the last one wins; the same goes for --menu and
    // --start, which share one field.
    row->set(options, name, value);
  }
  // These checks wait for the end of the loop so that the order of the options does not matter.
  // Frames of 0 mean that none were given, since ToNumber refuses anything below 1 for them.
  if (options.headless && !options.help && !options.frames) throw UsageError("--headless needs --frames N");
  // Only an explicit wish for the card is refused; Best passes.
  if (options.headless && options.filler == Graphics::Filler::Card) throw UsageError("--draw-by card needs a window");
  if (!options.sound.empty() && !options.headless) throw UsageError("--sound needs --headless");
  if (options.screenshotEvery && options.screenshot.empty()) throw UsageError("--screenshot-every needs --screenshot FILE.png");
  return options;
}

void PrintHelp(const std::string& program) {
  std::printf("%s [options]\n", program.c_str());
  // Name and placeholder are joined first so that both are padded as one column of 30 characters.
  for (const OptionRow& r : OptionTable)
    std::printf("  %-30s %s\n", (std::string(r.name) + " " + r.argument).c_str(), r.help);
}

}  // namespace platform
